/*
 * Tests how a KarNode colours the letters of a song's line and how many of them are lit at a given
 * moment. Node builds a line of ten letters from a short notation by calling SetColor once per
 * range, in the order written, since later colours replace earlier ones. The tests then read the
 * resulting ranges, the marked-up text or the lit count.
 */
using System.Numerics;
using Xunit;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Tests.MiniGames;

public sealed class KaraokeTests
{
    /// <summary>
    /// Red and blue as KarNode writes them in hex; Node passes the same two colours as vectors.
    /// </summary>
    private const string A = "#FF0000FF";
    private const string B = "#0000FFFF";

    // "0-10 A, 2-5 B" colours letters 0 to 9, then 2 to 4
    [Theory]
    [InlineData("0-10 A, 2-5 B", "0-2 A, 2-5 B, 5-10 A")]
    [InlineData("0-5 A, 3-20 B", "0-3 A, 3-20 B")]
    [InlineData("0-5 A, 0-10 B", "0-10 B")]
    [InlineData("4-8 A, 0-5 B", "0-5 B, 5-8 A")]
    [InlineData("0-2 A, 2-4 A, 4-6 A, 1-5 B", "0-1 A, 1-5 B, 5-6 A")]
    [InlineData("0-2 A, 2-5 A, 0-2 B", "0-2 B, 2-5 A")]
    public void ANewColourWinsOverOlderOnes(string set, string ranges)
    {
        var node = Node(set);

        Assert.Equal(
            ranges,
            string.Join(", ", node.textColors.Select(r => $"{r.start}-{r.end} {(r.colorHex == A ? "A" : "B")}"))
        );
    }

    /// <summary>
    /// A range is cut where the lit letters end: with 4 lit, 2-5 B covers only "cd". Lit letters
    /// after a range keep its colour until the next one, as "efg" does after 2-4 A, while letters
    /// before the first range stay plain.
    /// </summary>
    [Theory]
    [InlineData("0-10 A, 2-5 B", 4, "[Aab][Bcd]efghij")]
    [InlineData("0-10 A, 2-5 B", 0, "abcdefghij")]
    [InlineData("0-10 A, 2-5 B", 10, "[Aab][Bcde][Afghij]")]
    [InlineData("2-4 A", 7, "ab[Acd][Aefg]hij")]
    [InlineData("0-2 A, 5-7 B", 6, "[Aab][Acde][Bf]ghij")]
    [InlineData("0-99 A", 99, "[Aabcdefghij]")]
    [InlineData("", 4, "abcdefghij")]
    public void LitLettersTakeTheirColours(string set, int lit, string text) =>
        Assert.Equal(
            text,
            Node(set)
                .GetColoredText(lit)
                .Replace($"<color={A}>", "[A")
                .Replace($"<color={B}>", "[B")
                .Replace("</color>", "]")
        );

    /// <summary>
    /// The count follows the share of time passed: at 2, halfway from 1 to 3, it is 5 of 10
    /// letters. It is -1 at the start itself, and one more than the length once the end has passed.
    /// </summary>
    [Theory]
    [InlineData(1, 3, 1, -1)]
    [InlineData(1, 3, 2, 5)]
    [InlineData(1, 3, 3, 10)]
    [InlineData(1, 3, 3.5, 11)]
    [InlineData(2, 2, 9, -1)] // takes no time: it never lights
    public void LettersLightUpInTime(float from, float to, double now, int lit) =>
        Assert.Equal(
            lit,
            new KarNode
            {
                text = "abcdefghij",
                startTime = from,
                endTime = to,
            }.GetState(now)
        );

    private static KarNode Node(string set)
    {
        var node = new KarNode { text = "abcdefghij" };
        foreach (var range in set.Split(", ", StringSplitOptions.RemoveEmptyEntries))
        {
            // Drops the space and the colour's letter, so "2-5 B" leaves "2-5". The end is
            // exclusive.
            var bounds = range[..^2].Split('-');
            node.SetColor(
                int.Parse(bounds[0]),
                int.Parse(bounds[1]),
                range[^1] == 'A' ? new Vector4(1, 0, 0, 1) : new Vector4(0, 0, 1, 1)
            );
        }
        return node;
    }
}
