/*
 * Checks how a given picture becomes the outlines of a colouring sheet, and which points are
 * closed to paint. ProcessTexture keeps the dark lines and reports a point of the background;
 * GenerateCantDrawPoints spreads from that point and marks what it reaches. Read and Write turn
 * texts into pixels and back.
 */
using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.Editor;

namespace Zorvishek.School.Tests.Editor;

public sealed class ColoringAdminImageTests
{
    /// <summary>A grey pot, open above, with a lid that doesn't touch it, and a fleck that is clear already.</summary>
    private const string Pot = """
        ..........
        ..####....
        ..........
        ..#...#...
        ..#...#...
        ..#####...
        ..........
        """;

    [Fact]
    public void DarkLinesRemainAndWhatLiesAroundThemIsClosed()
    {
        // Brown on cream, so the lines must be found by darkness and come out pure black.
        var picture = Read(Pot, line: new Color(90, 60, 30), ground: new Color(250, 240, 230));
        picture[9, 0] = new Color(0, 0, 0, 0); // dark, yet clear

        var outlines = new ColoringAdminImage().ProcessTexture(picture, out var background);
        var closed = ColoringAdminImage.GenerateCantDrawPoints(outlines, background)!;

        Assert.Equal(new Point(0, 0), background);
        Assert.Equal(Pot, Write(outlines, (x, y) => outlines[x, y] == Color.Black ? '#' : '.'));
        // the pot is open, so the ground goes into it
        Assert.Equal(Pot, Write(outlines, (x, y) => closed[x, y] ? '.' : '#'));
    }

    [Fact]
    public void WhatTheLinesEncloseStaysOpen()
    {
        // Both rows of the pot's walls become solid, and the next line clears one pixel within
        // them, with lines on all four sides.
        var outlines = Read(Pot.Replace("..#...#", "..#####"), Color.Black, Color.Transparent);
        outlines[3, 2] = Color.Transparent;

        var start = new ColoringAdminImage().GetFirstBackgroundPixel(outlines)!.Value;
        var closed = ColoringAdminImage.GenerateCantDrawPoints(outlines, start)!;

        Assert.True(closed[0, 0]);
        // The spreading can't get to the hole, so it stays open to paint.
        Assert.False(closed[3, 2]);
    }

    private static Pixels Read(string rows, Color line, Color ground)
    {
        // Line ends are made alike first, so that how this source was saved doesn't matter.
        var lines = rows.ReplaceLineEndings("\n").Split('\n');
        var picture = new Pixels(lines[0].Length, lines.Length);
        // The last row of text is y = 0, the bottom of the picture.
        for (var y = 0; y < picture.Height; y++)
        for (var x = 0; x < picture.Width; x++)
            picture[x, y] = lines[^(y + 1)][x] == '#' ? line : ground;
        return picture;
    }

    /// <summary>
    /// Goes from the highest y down, undoing the turn made in Read. The picture gives the size
    /// alone; the letter may come from other data, such as the closed points.
    /// </summary>
    private static string Write(Pixels picture, Func<int, int, char> letter) =>
        string.Join(
            '\n',
            Enumerable
                .Range(0, picture.Height)
                .Reverse()
                .Select(y => string.Concat(Enumerable.Range(0, picture.Width).Select(x => letter(x, y))))
        );
}
