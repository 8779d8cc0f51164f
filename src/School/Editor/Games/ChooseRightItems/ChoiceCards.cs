using Zorvishek.Records;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>
/// The cards among which a child chooses, as staff lay them out. The record keeps captions and right answers by picture:
/// cards of the same picture share a caption, and of them as many are right as the picture's number is listed.
/// </summary>
public sealed class ChoiceCards(ChooseRightItems game)
{
    public const int MaxCards = 8;

    public IReadOnlyList<TextureData?> Pictures => game.ItemsData;

    public void Add()
    {
        if (game.ItemsData.Count < MaxCards)
            game.ItemsData.Add(new TextureData());
    }

    public void Remove(int place)
    {
        Forget(place);
        game.ItemsData.RemoveAt(place);
    }

    /// <summary>The new picture is no right answer until somebody says so.</summary>
    public void SetPicture(int place, TextureData picture)
    {
        Forget(place);
        game.ItemsData[place] = picture;
        CaptionOf(picture.ID);
    }

    public bool IsCorrect(int place)
    {
        var id = IdAt(place);
        return id > 0
            && game.ItemsData.Take(place).Count(other => other?.ID == id) < game.CorrectIDs.Count(right => right == id);
    }

    public void SetCorrect(int place, bool isCorrect)
    {
        if (isCorrect)
            game.CorrectIDs.Add(IdAt(place));
        else
            game.CorrectIDs.Remove(IdAt(place));
    }

    public string NameOf(int place) => game.ItemsNames?.Find(name => name.ImageId == IdAt(place))?.Name ?? "";

    public void SetName(int place, string name) => CaptionOf(IdAt(place)).Name = name;

    private int IdAt(int place) => game.ItemsData[place]?.ID ?? 0;

    private ChooseItemData CaptionOf(int id)
    {
        var captions = game.ItemsNames ??= [];
        if (captions.Find(name => name.ImageId == id) is { } known)
            return known;
        var added = new ChooseItemData { ImageId = id };
        captions.Add(added);
        return added;
    }

    /// <summary>Takes this card's mark, and the caption unless another card has the same picture.</summary>
    private void Forget(int place)
    {
        var id = IdAt(place);
        if (IsCorrect(place))
            game.CorrectIDs.Remove(id);
        if (game.ItemsData.Count(picture => (picture?.ID ?? 0) == id) == 1)
            game.ItemsNames?.RemoveAll(name => name.ImageId == id);
    }
}
