using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// Choosing pictures: "это: корова" says a new word and shows it, "найди: корова, кошка" asks for words that were named,
/// "тень: корова" says a new word and asks for its shadow, "лишнее" stands beside the newest word of the lesson and its
/// like, "все" asks for everything that is called as it is, "вопрос: Чем едят суп?" comes from riddles.txt or tales.txt,
/// "выбери: Где большой мяч?" from choose.csv.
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
    public IReadOnlyList<string> Words => ["это", "найди", "тень", "лишнее", "все", "вопрос", "выбери"];

    public SampleGame Make(GameLine line) =>
        line.Word switch
        {
            "это" => Name(line),
            "найди" => Find(line),
            "тень" => FindShadow(line),
            "лишнее" => FindStranger(line),
            "все" => FindAll(line),
            "вопрос" => Answer(line),
            _ => Written(line),
        };

    /// <summary>Several pictures of the new thing: a child hears its name and finds it more than once.</summary>
    private static SampleGame Name(GameLine line)
    {
        var right = line.PictureOf(line.Text);
        var copies = line.Age < 4 ? 2 : 3;
        return Choose(
            line,
            "Новое слово",
            $"Это {right.Asked}! Найди такие же картинки!",
            [.. Enumerable.Repeat(right, copies)],
            Wrong(line, [right], line.Age < 3 ? 2 : 3),
            right
        ) with
        {
            Tile = right,
            Named = right.Word,
        };
    }

    private static SampleGame FindShadow(GameLine line)
    {
        var right = line.PictureOf(line.Text);
        var his = right.Gender switch
        {
            "ж" => "её",
            "мн" => "их",
            _ => "его",
        };
        return Choose(
            line,
            "Найди тень",
            $"Это {right.Asked}! Где {his} тень?",
            [Shadow(right)],
            [.. Wrong(line, [right], int.MaxValue).Where(Pictures.HasShadow).Take(line.Choices - 1).Select(Shadow)],
            right
        ) with
        {
            Tile = right,
            Named = right.Word,
        };

        static Picture Shadow(Picture picture) => GameLine.Drawn($"тень {picture.Drawing}", picture.Word);
    }

    private static SampleGame Find(GameLine line)
    {
        var right = Tasks.Words(line.Text).Select(line.PictureOf).ToList();
        return Choose(
            line,
            "Найди картинку",
            $"Где {Spoken.List(right.ConvertAll(picture => picture.Asked))}?",
            right,
            Wrong(line, right, Math.Max(2, line.Choices - right.Count)),
            null
        ) with
        {
            Tile = right[0],
        };
    }

    /// <summary>From five years on the odd one out is from the same world: a fish among birds.</summary>
    private static SampleGame FindStranger(GameLine line)
    {
        var newest = line.PictureOf(line.Lesson[^1]);
        var theme = line.Shuffle(line.Pictures.Theme(newest.Group, line.Age)).Take(line.Choices - 1).ToList();
        if (theme.Count < line.Choices - 1)
            throw new InvalidDataException($"Too few pictures are like «{newest.Word}» for «лишнее».");
        var near = line.Age < 5 ? [] : line.Shuffle(line.Pictures.Cousins(newest, line.Age));
        return Choose(
            line,
            "Найди лишнее",
            "Что здесь лишнее?",
            [near.FirstOrDefault() ?? line.Shuffle(line.Pictures.Strangers(theme, line.Age))[0]],
            theme,
            null
        );
    }

    private static SampleGame FindAll(GameLine line)
    {
        var newest = line.PictureOf(line.Lesson[^1]);
        var name =
            Names.FirstOrDefault(name => name == newest.Group || name == newest.Kind)
            ?? throw new InvalidDataException($"Children have no name for all that is like «{newest.Word}».");
        var right = line.Shuffle(line.Pictures.Theme(name, line.Age)).Take(line.Age < 3 ? 2 : 3).ToList();
        return Choose(
            line,
            "Найди все",
            $"Где здесь {name.ToLowerInvariant()}? Найди все картинки!",
            right,
            [.. line.Shuffle(line.Pictures.Strangers(right, line.Age)).Take(line.Age < 4 ? 2 : 3)],
            null
        );
    }

    private static SampleGame Answer(GameLine line)
    {
        var question = line.Questions.Asked(line.Text);
        var wrong = line.Shuffle(question.Wrong.Where(picture => picture.Age <= line.Age)).Take(line.Choices - 1);
        return Choose(line, "Отгадай", question.Text, [question.Right], [.. wrong], null);
    }

    private static SampleGame Written(GameLine line)
    {
        var task = line.Tasks.Find("choose", line.Text);
        return Choose(
            line,
            "Выбери картинки",
            task.Spoken,
            [.. Tasks.Words(task.Columns[1]).Select(line.Named)],
            [.. Tasks.Words(task.Columns[2]).Select(line.Named)],
            task.Columns[0] == "" ? null : line.Named(task.Columns[0])
        );
    }

    /// <summary>At first little ones choose among quite different things, later among things of the same kind.</summary>
    private static List<Picture> Wrong(GameLine line, IReadOnlyList<Picture> right, int count)
    {
        var first = right[0];
        var group = line.Age >= 4 || first.Kind == "знаки" ? line.Pictures.Theme(first.Group, line.Age) : [];
        var kind = line.Age >= 4 || line.IsLate ? line.Pictures.Theme(first.Kind, line.Age) : [];
        return
        [
            .. line.Shuffle(group)
                .Concat(line.Shuffle(kind.Where(picture => picture.IsThing == first.IsThing)))
                .Concat(line.Shuffle(line.Pictures.Strangers(right, line.Age)))
                .Distinct()
                .Where(picture => !right.Any(asked => line.Pictures.AreAlike(picture, asked)))
                .Take(count),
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
            [
                .. target is null ? Array.Empty<Part>() : [new(Part.Target, [target])],
                new(Part.Right, right),
                new(Part.Wrong, wrong),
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
                game.Add("Use_Two_Rows", items.Count + (target is null ? 0 : 1) > 4);
            }
        )
        {
            Steps = right.Count,
        };

    private const string ItemClass = "MiniGames.ChooseRightItems.ChooseItemData";

    /// <summary>No words under the pictures: they would give the answer away to those who read.</summary>
    private static GraphObject Caption(int picture) =>
        new(ItemClass) { { "<Name>k__BackingField", "" }, { "<ImageId>k__BackingField", picture } };
}
