using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// Choosing pictures: "найди: корова" among others, "такой же: корова" with the picture shown, "лишнее" beside the
/// newest word of the lesson and its like, "все" for everything that is called as it is, "буква: мяч" for what begins as
/// it does, "вопрос: Чем едят суп?" from riddles.txt or tales.txt.
/// </summary>
public sealed class ChooseGame : IGameKind
{
    /// <summary>Groups and kinds by whose names children call their things.</summary>
    private static readonly HashSet<string> Names =
    [
        "Домашние животные",
        "Лесные звери",
        "Птицы",
        "Насекомые",
        "Овощи",
        "Фрукты и ягоды",
        "Сладости",
        "Посуда",
        "Одежда",
        "Обувь",
        "Инструменты",
        "Игрушки",
        "Музыкальные инструменты",
        "животные",
        "еда",
        "транспорт",
    ];

    public int Type => 4;
    public IReadOnlyList<string> Words => ["найди", "такой же", "лишнее", "все", "буква", "вопрос"];

    public SampleGame Make(GameLine line) =>
        line.Word switch
        {
            "найди" => Find(line),
            "такой же" => FindSame(line),
            "лишнее" => FindStranger(line),
            "все" => FindAll(line),
            "буква" => FindLetter(line),
            _ => Answer(line),
        };

    private static SampleGame Find(GameLine line)
    {
        var right = line.PictureOf(line.Text);
        return Choose(line, "Найди картинку", $"Где {right.Asked}?", [right], Wrong(line, right), null);
    }

    private static SampleGame FindSame(GameLine line)
    {
        var right = line.PictureOf(line.Text);
        return Choose(line, "Найди такую же", "Найди такую же картинку!", [right], Wrong(line, right), right);
    }

    private static SampleGame FindStranger(GameLine line)
    {
        var newest = line.PictureOf(line.Lesson[^1]);
        var theme = line.Shuffle(line.Pictures.Theme(newest.Group, line.Age)).Take(line.Choices - 1).ToList();
        if (theme.Count < line.Choices - 1)
            throw new InvalidDataException($"Too few pictures are like «{newest.Word}» for «лишнее».");
        var stranger = line.Shuffle(line.Pictures.Strangers(theme, line.Age))[0];
        return Choose(line, "Найди лишнее", "Что здесь лишнее?", [stranger], theme, null);
    }

    private static SampleGame FindAll(GameLine line)
    {
        var newest = line.PictureOf(line.Lesson[^1]);
        var name =
            Names.FirstOrDefault(name => name == newest.Group || name == newest.Kind)
            ?? throw new InvalidDataException($"Children have no name for all that is like «{newest.Word}».");
        var right = line.Shuffle(line.Pictures.Theme(name, line.Age)).Take(line.Choices / 2).ToList();
        var wrong = line.Shuffle(line.Pictures.Strangers(right, line.Age)).Take(line.Choices - right.Count).ToList();
        return Choose(
            line,
            "Найди все",
            $"Где здесь {name.ToLowerInvariant()}? Найди все картинки!",
            right,
            wrong,
            null
        );
    }

    private static SampleGame FindLetter(GameLine line)
    {
        var right = line.PictureOf(line.Text);
        var letter = char.ToUpperInvariant(right.Word[0]);
        var others = line.Pictures.ByLetter(line.Age).Where(words => words.Key != letter).SelectMany(words => words);
        return Choose(
            line,
            $"Буква {letter}",
            $"Что начинается на букву {letter}?",
            [right],
            [.. line.Shuffle(others).Take(line.Choices - 1)],
            null
        );
    }

    private static SampleGame Answer(GameLine line)
    {
        var question = line.Questions.Asked(line.Text);
        var wrong = line.Shuffle(question.Wrong.Where(picture => picture.Age <= line.Age)).Take(line.Choices - 1);
        return Choose(line, "Отгадай", question.Text, [question.Right], [.. wrong], null);
    }

    /// <summary>At first little ones choose among quite different things, later among things of the same kind.</summary>
    private static List<Picture> Wrong(GameLine line, Picture right)
    {
        var group = line.Age >= 4 || right.Kind == "знаки" ? line.Pictures.Theme(right.Group, line.Age) : [];
        var kind = line.Age >= 4 || line.IsLate ? line.Pictures.Theme(right.Kind, line.Age) : [];
        return
        [
            .. line.Shuffle(group)
                .Concat(line.Shuffle(kind.Where(picture => picture.IsThing == right.IsThing)))
                .Concat(line.Shuffle(line.Pictures.Strangers([right], line.Age)))
                .Distinct()
                .Where(p => !line.Pictures.AreAlike(p, right))
                .Take(line.Choices - 1),
        ];
    }

    internal static SampleGame Choose(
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
            // mostly any of them, so that the tile does not tell the answer
            [
                .. target is not null ? [target]
                : line.Word == "найди" ? right
                : [],
                .. line.Shuffle(right.Concat(wrong)),
            ],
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
