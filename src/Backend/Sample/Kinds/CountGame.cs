using System.Globalization;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>
/// Counting: "счёт: мяч 3" asks for the picture with three balls, "сколько: мяч 3" shows them and asks for the digit,
/// "плюс: 2+1" asks for the sum.
/// </summary>
public sealed class CountGame : IGameKind
{
    public int Type => 4;
    public IReadOnlyList<string> Words => ["счёт", "сколько", "плюс"];

    public SampleGame Make(GameLine line)
    {
        var numbers = line.Text.Split(' ', '+').Where(part => char.IsDigit(part[0])).Select(Parse).ToList();
        var (right, wrong) = (numbers.Sum(), Near(line, numbers.Sum()));
        if (line.Word == "плюс")
        {
            var (one, other) = (line.Pictures.Digit(numbers[0]), line.Pictures.Digit(numbers[1]));
            return ChooseGame.Choose(
                line,
                "Сложи числа",
                $"Сколько будет {one.Word} плюс {other.Word}?",
                [line.Pictures.Digit(right)],
                [.. wrong.Select(line.Pictures.Digit)],
                null
            );
        }

        var thing = line.Text.Split(' ')[0];
        var shown = line.Pictures.Several(thing, right);
        return line.Word == "счёт"
            ? ChooseGame.Choose(
                line,
                "Посчитай",
                $"Где {shown.Say}?",
                [shown],
                [.. wrong.Select(number => line.Pictures.Several(thing, number))],
                null
            )
            : ChooseGame.Choose(
                line,
                "Сколько?",
                "Сколько здесь? Найди цифру!",
                [line.Pictures.Digit(right)],
                [.. wrong.Select(line.Pictures.Digit)],
                shown
            );
    }

    /// <summary>Wrong numbers: the nearest, of those that the child has met.</summary>
    private static List<int> Near(GameLine line, int right) =>
        [
            .. line.Shuffle(Enumerable.Range(1, line.Age < 4 ? 5 : 10).Where(number => number != right))
                .OrderBy(number => Math.Abs(number - right))
                .Take(line.Choices - 1),
        ];

    private static int Parse(string number) => int.Parse(number, CultureInfo.InvariantCulture);
}
