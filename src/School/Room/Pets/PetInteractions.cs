using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>Gives a hungry pet some of the feed that the child has for its kind.</summary>
public sealed class FeedPet(RoomPet pet, string sprite, LifeServices services) : IRoomLifeInteraction
{
    private IRoomLife Life => services.Life.Value;

    public IRoomObjectLife GetTarget() => pet;

    public bool IsReady() => pet.IsPetHungry();

    /// <summary>Says so when the feed is used up.</summary>
    public bool CanInteract()
    {
        if (Life.GetAvailableFeed(pet.GetLifeType()).Count > 0)
            return true;
        services.PopUp.Show(
            new("У тебя закончился корм!", "Чтобы покормить питомца, нужно купить ему корм в магазине.")
            {
                Phrase = AudioDictors.Modal_18,
            }
        );
        return false;
    }

    public void SetInteraction() => pet.ShowHunger();

    public string GetSprite() => sprite;

    public void Interact()
    {
        if (!CanInteract())
            return;
        var feeds = Life.GetAvailableFeed(pet.GetLifeType());
        var feed = feeds[services.Random.Next(feeds.Count)].GetFeedType();
        Life.TakeFeed(pet.GetLifeType(), feed);
        pet.Eat(feed);
        Life.SaveAll(); // the feed, too: who closes the program now must not find the portion again
        AmplitudeService.LogEvent("Feed_Pet", ("pet_type", pet.GetName()));
    }
}

/// <summary>Plays with a sad pet.</summary>
public sealed class PlayPet(RoomPet pet) : IRoomLifeInteraction
{
    public IRoomObjectLife GetTarget() => pet;

    public bool IsReady() => pet.IsPetBored();

    public bool CanInteract() => IsReady();

    public void SetInteraction() => pet.ShowBoredom();

    public string GetSprite() => RoomResources.PlaySprite;

    public void Interact()
    {
        if (!IsReady())
            return;
        pet.Play();
        AmplitudeService.LogEvent("Play_Pet", ("pet_type", pet.GetName()));
    }
}
