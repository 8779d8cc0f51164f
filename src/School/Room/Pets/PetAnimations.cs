using Zorvishek.Engine.World;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>Rests as it feels.</summary>
public sealed class PetIdle(RoomPet pet) : RoomLifeAnimation(pet, "idle")
{
    public override void Play()
    {
        var mood = pet.TakeMood();
        pet.Animate(mood, 0.5f);
        pet.Sound(mood);
    }
}

/// <summary>For the length of a clip, things of the pet's model are there that are hidden else.</summary>
public abstract class PetShow(RoomPet pet, string tag, string clip) : RoomLifeAnimation(pet, tag)
{
    private readonly List<Node> _props = [];

    protected RoomPet Pet => pet;

    public override void Play()
    {
        if (pet.GetRoomObject()?.GetTransform() is { } body)
            _props.AddRange(Props(body).OfType<Node>());
        foreach (var prop in _props)
        {
            prop.Active = true;
            prop.Animation?.PlayAnimationWithTagAsNew(clip, crossFade: 0);
        }
        pet.Animate(clip, 0.5f);
        pet.LockInteraction();
        pet.Sound(clip);
        Stop(pet.GetMaxAnimationLength(clip));
    }

    public override void Exit(RoomLifeAnimation? next)
    {
        pet.UnlockInteraction();
        _props.ForEach(prop => prop.Active = false);
        _props.Clear();
    }

    /// <summary>Those that a model lacks are left out.</summary>
    protected abstract IEnumerable<Node?> Props(Node body);
}

public sealed class PetPlay(RoomPet pet) : PetShow(pet, "play", "play")
{
    protected override IEnumerable<Node?> Props(Node body) => [body.Find("Toy"), body.Find("Hand")];
}

/// <param name="foodIndex">The type of the feed. Clips and things of the model count from 1.</param>
public sealed class PetEat(RoomPet pet, int foodIndex) : PetShow(pet, TagOf(foodIndex), $"eat{foodIndex + 1}")
{
    public static string TagOf(int foodIndex) => $"eat{foodIndex}";

    protected override IEnumerable<Node?> Props(Node body)
    {
        var number = foodIndex + 1;
        var hand = body.Find("Hand");
        var crumbs = hand?.Tree().FirstOrDefault(part => part.Name.Contains($"food_vfx_{number}"));
        return [body.Find($"Food{number}"), body.Find($"FoodBox{number}"), hand, crumbs];
    }

    protected override void End()
    {
        Pet.Joyfull = true;
        base.End();
    }
}
