using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// Choosing pictures: "найди: корова" among others, "такой же: корова" with the picture shown, "лишнее" among the
/// lesson's theme, "все: еда" for everything of a kind, "буква: М" for what begins with a letter. Without a text the
/// lesson's theme gives the word.
/// </summary>
public sealed class ChooseGame : IGameKind
{
    public int Type => 4;
    public IReadOnlyList<string> Words => ["найди", "такой же", "лишнее", "все", "буква"];

    public SampleGame Make(GameLine line)
    {
        var choices = line.Age switch
        {
            <= 2 => 3,
            <= 4 => 4,
            _ => 6,
        };
        return line.Word switch
        {
            "найди" => Find(line, choices),
            "такой же" => FindSame(line, choices),
            "лишнее" => FindStranger(line, choices),
            "все" => FindAll(line, choices),
            _ => FindLetter(line, choices),
        };
    }

    private static SampleGame Find(GameLine line, int choices)
    {
        var right = Right(line);
        return Choose(
            line,
            "Найди картинку",
            $"Где {right.Asked}?",
            [right],
            Wrong(line, right, choices - 1),
            null
        ) with
        {
            Spoken = $"Где {right.AskedAloud}?",
        };
    }

    private static SampleGame FindSame(GameLine line, int choices)
    {
        var right = Right(line);
        return Choose(
            line,
            "Найди такую же",
            "Найди такую же картинку!",
            [right],
            Wrong(line, right, choices - 1),
            right
        );
    }

    private static SampleGame FindStranger(GameLine line, int choices)
    {
        var theme = line.Shuffle(line.Pictures.Theme(line.Theme, line.Age, choices - 1)).Take(choices - 1).ToList();
        var stranger = line.Shuffle(line.Pictures.Strangers(theme, line.Age))[0];
        return Choose(line, "Найди лишнее", "Что здесь лишнее?", [stranger], theme, null);
    }

    private static SampleGame FindAll(GameLine line, int choices)
    {
        var kind = line.Text == "" ? line.Pictures.Theme(line.Theme, line.Age, 1)[0].Kind : line.Text;
        var right = line.Shuffle(line.Pictures.Theme(kind, line.Age, choices / 2)).Take(choices / 2).ToList();
        var wrong = line.Shuffle(line.Pictures.Strangers(right, line.Age)).Take(choices - right.Count).ToList();
        return Choose(line, "Найди все", $"Где здесь {kind}? Найди все картинки!", right, wrong, null);
    }

    private static SampleGame FindLetter(GameLine line, int choices)
    {
        var known = line.Pictures.All.Where(p => p.Age <= line.Age && IsPlain(p)).ToLookup(p => Begins(p, line.Text));
        var right = line.Shuffle(known[true])[0];
        // A puppy is a dog as well: what may be called otherwise is no safe wrong answer.
        var wrong = line.Shuffle(known[false].Where(p => !known[true].Any(other => line.Pictures.AreAlike(p, other))));
        return Choose(
            line,
            $"Буква {line.Text}",
            $"Что начинается на букву {line.Text}?",
            [right],
            [.. wrong.Take(choices - 1)],
            null
        );
    }

    /// <summary>Everybody calls it by the same word; a feeling or a sport has several.</summary>
    private static bool IsPlain(Picture picture) =>
        picture.Kind is "животные" or "еда" or "вещи" or "транспорт" or "природа" && picture.Group != "Спорт";

    private static bool Begins(Picture picture, string letter) =>
        picture.Word.StartsWith(letter, StringComparison.CurrentCultureIgnoreCase);

    private static Picture Right(GameLine line) =>
        line.Text == "" ? line.Shuffle(line.Pictures.Theme(line.Theme, line.Age, 1))[0] : line.Pictures.Word(line.Text);

    /// <summary>Little ones choose among quite different things, older ones among things of the same kind.</summary>
    private static List<Picture> Wrong(GameLine line, Picture right, int count)
    {
        var near = line.Age < 4 ? [] : line.Shuffle(line.Pictures.Theme(right.Group, line.Age, count));
        var far = line.Shuffle(line.Pictures.Strangers([right], line.Age));
        return [.. near.Concat(far).Where(p => !line.Pictures.AreAlike(p, right)).Take(count)];
    }

    private static SampleGame Choose(
        GameLine line,
        string title,
        string task,
        IReadOnlyList<Picture> right,
        IReadOnlyList<Picture> wrong,
        Picture? target
    ) =>
        new(
            "MiniGames.ChooseRightItems.ChooseRightItems",
            title,
            task,
            target ?? right[0],
            game =>
            {
                var items = right.Concat(wrong).Select(line.RecordOf).ToList();
                var shown = target is null ? 0 : line.RecordOf(target);
                game.AddRecord("TargetImage", target is null ? null : shown);
                game.Add("targetName", Caption(shown));
                game.AddRecords("ItemsData", items);
                var captions = new GraphList(ItemClass);
                captions.AddRange(items.Select(Caption));
                game.Add("ItemsNames", captions);
                game.Add("CorrectIDs", GraphList.Of(right.Select(line.RecordOf)));
                game.Add("Use_Two_Rows", items.Count > 4);
            }
        );

    private const string ItemClass = "MiniGames.ChooseRightItems.ChooseItemData";

    /// <summary>No words under the pictures: they would give the answer away to those who read.</summary>
    private static GraphObject Caption(int picture) =>
        new(ItemClass) { { "<Name>k__BackingField", "" }, { "<ImageId>k__BackingField", picture } };
}
