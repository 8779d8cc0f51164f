/*
 * Checks the rules behind the parent's fields: numbers written in words for the gate, and typed
 * birthdays moved to the nearest possible date. Correct works on the three texts, and Write then
 * joins them into a date or gives null when they aren't one yet.
 */
using Xunit;
using Zorvishek.School.Account;

namespace Zorvishek.School.Tests.Account;

public class ParentFieldsTests
{
    /// <summary>Every word that the gate can write, as a foreign library spells them.</summary>
    [Theory]
    [InlineData(121, "сто двадцать один")]
    [InlineData(232, "двести тридцать два")]
    [InlineData(343, "триста сорок три")]
    [InlineData(454, "четыреста пятьдесят четыре")]
    [InlineData(565, "пятьсот шестьдесят пять")]
    [InlineData(676, "шестьсот семьдесят шесть")]
    [InlineData(787, "семьсот восемьдесят семь")]
    [InlineData(898, "восемьсот девяносто восемь")]
    [InlineData(929, "девятьсот двадцать девять")]
    public void TheGateWritesNumbersInWords(int number, string words) => Assert.Equal(words, NumberInWords.Of(number));

    [Fact]
    public void TheGateDrawsOnlyNumbersOfThreeWords()
    {
        // The fixed seed makes a failure repeatable.
        var random = new Random(5);
        for (var i = 0; i < 5000; i++)
            Assert.Equal(3, NumberInWords.Of(NumberInWords.Draw(random)).Split(' ').Length);
    }

    /// <summary>
    /// With 2026 as this year, 3000 becomes 2025 and 1985 becomes 2018. A day too large falls to
    /// the month's last, so 31 April gives 30.
    /// </summary>
    [Theory]
    [InlineData("5", "3", "2021", "2021-03-05")]
    [InlineData("31", "4", "2021", "2021-04-30")]
    [InlineData("29", "2", "2023", "2023-02-28")]
    [InlineData("29", "2", "2024", "2024-02-29")]
    [InlineData("", "13", "3000", "2025-12-01")] // last year is the newest
    [InlineData("0", "0", "", "2025-01-01")]
    [InlineData("1", "1", "20", null)] // unfinished
    [InlineData("7", "5", "1985", "2018-05-07")] // the parent's own
    public void ABirthdayBecomesTheNearestOne(string day, string month, string year, string? expected)
    {
        var fields = BirthFields.Correct(day, month, year, thisYear: 2026);
        Assert.Equal(expected, BirthFields.Write(fields.Day, fields.Month, fields.Year));
    }

    /// <summary>
    /// The birthday passed last lets 2016 stand, though the typed day differs from it.
    /// </summary>
    [Fact]
    public void AChildThatHasGrownUpHereKeepsItsYear() =>
        Assert.Equal(("2", "5", "2016"), BirthFields.Correct("2", "5", "2016", thisYear: 2026, new(2016, 5, 1)));
}
