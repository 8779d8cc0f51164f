using System.Globalization;

namespace Zorvishek.Backend.Sample;

/// <summary>One line of pictures.csv.</summary>
/// <param name="Say">The word for the narrator, with its stress where the voice gets it wrong.</param>
/// <param name="Age">From this age most children know the word.</param>
public sealed record Picture(string File, string Word, string Say, string Gender, string Group, string Kind, int Age)
{
    /// <summary>The picture in a question after "где", so that the word stands as it is.</summary>
    public string Asked =>
        (Group, Word) switch
        {
            ("Цвета", _) => $"{Say} цвет",
            ("Цифры", "десять") => $"число {Say}",
            ("Цифры", _) => $"цифра {Say}",
            _ => Say,
        };

    /// <summary>The file is a drawing that is made when somebody asks for it.</summary>
    public bool IsDrawn { get; init; }

    /// <param name="size">The stem of its adjective.</param>
    public Picture Sized(string size)
    {
        var ending = (Gender, size) switch
        {
            ("ж", "средн") => "яя",
            ("ж", _) => "ая",
            ("с", "средн") => "ее",
            ("с", _) => "ое",
            ("мн", _) => "ие",
            (_, "больш") => "ой",
            _ => "ий",
        };
        return this with { File = $"{size}{ending} {Drawing}", Word = $"{size}{ending} {Word}", IsDrawn = true };
    }

    /// <summary>By which <see cref="Drawings.Art.Draw"/> knows it.</summary>
    public string Drawing => IsDrawn ? File : Word;

    /// <summary>A colour or a nose among cows and cars would only puzzle a child.</summary>
    public bool IsThing => Group is not ("Цвета" or "Цифры" or "Фигуры" or "Тело" or "Чувства" or "Спорт");
}

public sealed class Pictures
{
    /// <summary>So begin the files of words that the school draws itself.</summary>
    public const string Drawn = "words/";

    private static readonly string[] Numerals =
    [
        "ноль",
        "один",
        "два",
        "три",
        "четыре",
        "пять",
        "шесть",
        "семь",
        "восемь",
        "девять",
        "десять",
    ];

    private readonly List<Picture> _all;
    private readonly List<HashSet<string>> _alike;

    /// <summary>One, two and five of a thing.</summary>
    private readonly List<string[]> _counted;

    public Pictures(string folder)
    {
        _alike = [.. Lists("alike.txt").Select(words => words.ToHashSet())];
        _counted = [.. Lists("counting.txt")];
        _all =
        [
            .. File.ReadLines(Path.Combine(folder, "pictures.csv"))
                .Skip(1)
                .Select(line => line.Split(','))
                .Select(c => new Picture(
                    c[0],
                    c[1],
                    c[2],
                    c[3],
                    c[4],
                    c[5],
                    int.Parse(c[6], CultureInfo.InvariantCulture)
                ))
                .Select(picture =>
                    picture.File.StartsWith(Drawn, StringComparison.Ordinal)
                        ? picture with
                        {
                            File = picture.Word,
                            IsDrawn = true,
                        }
                        : picture
                ),
        ];

        IEnumerable<string[]> Lists(string name) =>
            File.ReadLines(Path.Combine(folder, name)).Where(line => line[0] != '#').Select(line => line.Split(", "));
    }

    public IReadOnlyList<Picture> All => _all;

    /// <summary>Words that <see cref="Several"/> can count.</summary>
    public IEnumerable<string> Countable => _counted.Select(forms => forms[0]);

    public Picture Word(string word) =>
        _all.Find(picture => picture.Word == word)
        ?? throw new InvalidDataException($"There is no picture of «{word}».");

    public Picture Digit(int number) => Word(Numerals[number]);

    /// <summary>One picture with several of a thing: "два мяча".</summary>
    public Picture Several(string thing, int number)
    {
        var one = Word(thing);
        var forms =
            _counted.Find(forms => forms[0] == thing)
            ?? throw new InvalidDataException($"counting.txt does not tell how to count «{thing}».");
        var numeral = (number, one.Gender) switch
        {
            (1, "ж") => "одна",
            (1, "с") => "одно",
            (2, "ж") => "две",
            _ => Numerals[number],
        };
        var say = $"{numeral} {forms[number == 1 ? 0 : number < 5 ? 1 : 2]}";
        return one with
        {
            File = $"{thing}*{number}",
            IsDrawn = true,
            Word = say.Replace("+", "", StringComparison.Ordinal),
            Say = say,
        };
    }

    /// <summary>What children of this age know of a group or a whole kind.</summary>
    public IEnumerable<Picture> Theme(string theme, int age) =>
        _all.Where(p => (p.Group == theme || p.Kind == theme) && p.Age <= age);

    /// <summary>Whether a child who is asked for one may rightly choose the other.</summary>
    public bool AreAlike(Picture one, Picture other) =>
        one == other || _alike.Exists(words => words.Contains(one.Word) && words.Contains(other.Word));

    /// <summary>Surely wrong answers: groups of one kind overlap, kinds do not.</summary>
    public List<Picture> Strangers(IEnumerable<Picture> right, int age)
    {
        var kinds = right.Select(p => p.Kind).ToHashSet();
        return [.. _all.Where(p => p.Age <= age && p.IsThing && !kinds.Contains(p.Kind) && !Traps.Contains(p.Word))];
    }

    /// <summary>Of the same kind, and yet surely no such thing: a fish is no bird.</summary>
    public IEnumerable<Picture> Cousins(Picture picture, int age)
    {
        var own = FamilyOf(picture);
        return own == null
            ? []
            : _all.Where(other =>
                other.Age <= age
                && other.Kind == picture.Kind
                && FamilyOf(other) is { } family
                && family != own
                && !Traps.Contains(other.Word)
            );

        static string? FamilyOf(Picture picture) =>
            Array.Find(Families, family => family.Contains(picture.Group, StringComparison.Ordinal));
    }

    /// <summary>Whether its shadow shows what it is.</summary>
    public static bool HasShadow(Picture picture) =>
        picture.Group is not ("Семья" or "Профессии" or "Чувства" or "Времена года")
        && !Shapeless.Contains(picture.Word);

    /// <summary>Heads from the front and mere rectangles.</summary>
    private static readonly HashSet<string> Shapeless =
    [
        "щенок",
        "медведь",
        "лиса",
        "волк",
        "енот",
        "лев",
        "панда",
        "коала",
        "сова",
        "лягушка",
        "глаза",
        "молоко",
        "банка",
        "дверь",
        "окно",
        "картина",
        "телефон",
        "фотоаппарат",
        "батарейка",
        "книга",
        "тетрадь",
        "пианино",
        "автобус",
        "светофор",
        "снег",
        "салют",
    ];

    /// <summary>Groups that children tell apart at a glance; those on one line overlap.</summary>
    private static readonly string[] Families =
    [
        "Домашние животные, Лесные звери, Звери далёких стран",
        "Птицы",
        "Морские жители",
        "Насекомые",
        "Овощи",
        "Сладости",
        "Посуда",
        "Одежда, Обувь",
        "Инструменты",
        "Музыкальные инструменты",
        "Наземный транспорт",
        "Водный транспорт",
        "Воздушный транспорт",
    ];

    /// <summary>Things that children rightly put with another kind too.</summary>
    private static readonly HashSet<string> Traps =
    [
        "рыба",
        "курица",
        "гриб",
        "машина",
        "замок",
        "креветка",
        "краб",
        "школа",
        "яйцо",
        "перо",
        "гнездо",
        "врач",
        "пожарный",
        "полицейский",
        "лётчик",
        "космонавт",
    ];
}
