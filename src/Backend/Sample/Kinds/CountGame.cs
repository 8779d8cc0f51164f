using System.Globalization;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// Counting: "вот: мяч 3" shows three balls and says so, "счёт: мяч 3" asks for the picture with three balls, "столько: 3" for all pictures with three of anything,
/// "сколько: мяч 3" shows them and asks for the digit, "плюс: 2+1" asks for the sum.
/// </summary>
public sealed class CountGame : IGameKind
{
    public int Type => 4;
    public IReadOnlyList<string> Words => ["вот", "счёт", "столько", "сколько", "плюс"];

    public SampleGame Make(GameLine line)
    {
        var numbers = line.Text.Split(' ', '+').Where(part => char.IsDigit(part[0])).Select(Parse).ToList();
        var (right, wrong) = (numbers.Sum(), Near(line, numbers.Sum()));
        var thing = line.Text.Split(' ')[0];
        return line.Word switch
        {
            "вот" => Show(line, thing, right),
            "счёт" => ChooseGame.Choose(
                line,
                "Посчитай",
                $"Где {line.Pictures.Several(thing, right).Say}?",
                [line.Pictures.Several(thing, right)],
                [.. wrong.Select(number => line.Pictures.Several(thing, number))],
                null
            ),
            "столько" => AllWith(line, right, wrong),
            "сколько" => ChooseGame.Choose(
                line,
                "Сколько?",
                right == 10 ? "Сколько здесь? Найди число!" : "Сколько здесь? Найди цифру!",
                [line.Pictures.Digit(right)],
                [.. wrong.Select(line.Pictures.Digit)],
                line.Pictures.Several(thing, right)
            ),
            _ => ChooseGame.Choose(
                line,
                "Сложи числа",
                $"Сколько будет {line.Pictures.Digit(numbers[0]).Word} плюс {line.Pictures.Digit(numbers[1]).Word}?",
                [line.Pictures.Digit(right)],
                [.. wrong.Select(line.Pictures.Digit)],
                null
            ),
        };
    }

    private static SampleGame Show(GameLine line, string thing, int number)
    {
        var shown = line.Pictures.Several(thing, number);
        int[] others = number == 1 ? [3, 5] : [number - 1, number == 10 ? 7 : number + 1];
        return ChooseGame.Choose(
            line,
            "Новое число",
            $"Это {shown.Say}! Найди такие же картинки!",
            [.. Enumerable.Repeat(shown, line.Age < 4 ? 2 : 3)],
            [.. others.Select(other => line.Pictures.Several(thing, other))],
            shown
        ) with
        {
            Tile = shown,
            Named = $"{number}",
        };
    }

    private static SampleGame AllWith(GameLine line, int number, List<int> others)
    {
        var things = line.Shuffle(line.Pictures.Countable);
        var right = things.Take(line.Age < 3 ? 2 : 3).Select(thing => line.Pictures.Several(thing, number));
        var wrong = things.Skip(3).Zip(others.Take(3), line.Pictures.Several);
        var each = number == 1 ? "одному" : line.Pictures.Digit(number).Word;
        return ChooseGame.Choose(line, "Посчитай", $"Где по {each}? Найди все картинки!", [.. right], [.. wrong], null);
    }

    /// <summary>Wrong numbers: the nearest, of those that the child has met.</summary>
    private static List<int> Near(GameLine line, int right) =>
        [
            .. line.Shuffle(Enumerable.Range(1, line.Age < 4 ? 5 : 10).Where(number => number != right))
                .OrderBy(number => Math.Abs(number - right))
                .Take(line.Choices - 1),
        ];

    internal static int Sum(string numbers) => numbers.Split('+').Sum(Parse);

    private static int Parse(string number) => int.Parse(number, CultureInfo.InvariantCulture);
}
