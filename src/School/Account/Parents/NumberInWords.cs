namespace Zorvishek.School.Account;

/// <summary>Numbers that a small child can't read: three digits in three words.</summary>
public static class NumberInWords
{
    private static readonly string[] s_hundreds =
    [
        "сто",
        "двести",
        "триста",
        "четыреста",
        "пятьсот",
        "шестьсот",
        "семьсот",
        "восемьсот",
        "девятьсот",
    ];

    private static readonly string[] s_tens =
    [
        "двадцать",
        "тридцать",
        "сорок",
        "пятьдесят",
        "шестьдесят",
        "семьдесят",
        "восемьдесят",
        "девяносто",
    ];

    private static readonly string[] s_units =
    [
        "один",
        "два",
        "три",
        "четыре",
        "пять",
        "шесть",
        "семь",
        "восемь",
        "девять",
    ];

    /// <summary>Without a zero, and without a teen, which would be one word less.</summary>
    public static int Draw(Random random) => 100 * random.Next(1, 10) + 10 * random.Next(2, 10) + random.Next(1, 10);

    /// <param name="number">One that <see cref="Draw"/> could give.</param>
    public static string Of(int number) =>
        $"{s_hundreds[number / 100 - 1]} {s_tens[number / 10 % 10 - 2]} {s_units[number % 10 - 1]}";
}
