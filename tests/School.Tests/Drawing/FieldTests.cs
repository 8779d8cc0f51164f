/*
 * Checks how a colouring picture is split into fields, how a child's painting is measured against
 * them, and how the bucket fills. Draw turns small texts into pixels, so each case can be read as
 * a picture. ColoringResultSearcher finds the fields when it is built and Measure then gives each
 * one its share; Fill.Spread names the points that the test itself paints.
 */
using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.Drawing;

namespace Zorvishek.School.Tests.Drawing;

/// <summary>Pictures are written as they are seen: r, g, b and p (nearly r) paint, # the outline, space the background.</summary>
public class FieldTests
{
    private static readonly Color Mask = new(53, 38, 94);
    private static readonly Color Background = new(255, 255, 255, 0);
    /// <summary>
    /// Red and p differ by 38 in blue, which still counts as one field; v differs by 39 and
    /// doesn't.
    /// </summary>
    private static readonly Dictionary<char, Color> s_colours = new()
    {
        ['r'] = new(240, 90, 100),
        ['p'] = new(240, 90, 138), // as far from red as a field bears
        ['v'] = new(240, 90, 139), // and a little farther
        ['g'] = new(46, 160, 79),
        ['#'] = Mask,
        [' '] = Background,
    };

    /// <summary>
    /// The sizes are pixel counts in the order found. A field of 5 counts and one of 3 doesn't. In
    /// the third case v is 1 away from its neighbour p, but 39 from the red where the field began,
    /// so it starts a new one.
    /// </summary>
    [Theory]
    [InlineData("rrr#rrr|rrr#rrr", "6 6", "an outline parts them")]
    [InlineData("rrrggg", "", "too small: nobody could hit them")]
    [InlineData("rrrpppvvvvvv", "6 6", "likeness is measured from where the field began")]
    [InlineData("rrrr r|rrrrrr", "11", "around the background")]
    [InlineData("rrr#ggg|rr##ggg", "5 6", "from the left")]
    public void FieldsAreFound(string picture, string sizes, string why)
    {
        var pixels = Draw(picture);
        var searcher = new ColoringResultSearcher(pixels, Whole(pixels), Mask, Background, anyColor: false);
        // The reason stands on both sides, so it can't fail the test but shows up in the message.
        Assert.Equal((sizes, why), (string.Join(' ', searcher.Fields.Select(field => field.Points.Length)), why));
    }

    /// <summary>
    /// Each field has 5 pixels, so one that is blank or wrongly painted lowers its share to 0.8.
    /// </summary>
    [Theory]
    [InlineData("rrrrr#ggggg", false, "1 1")]
    [InlineData("rrrr #ggggr", false, "0.8 0.8")]
    [InlineData("rrrrp#gggg ", true, "1 0.8")]
    public void OnlyTheRightPaintCounts(string drawing, bool anyColor, string shares)
    {
        var picture = Draw("rrrrr#ggggg");
        var searcher = new ColoringResultSearcher(picture, Whole(picture), Mask, Background, anyColor);
        var found = searcher.Measure(Draw(drawing), new bool[drawing.Length], CancellationToken.None);
        // Written invariantly, as some languages would put a comma into 0.8.
        Assert.Equal(
            shares,
            string.Join(' ', found.Fields.Select(field => FormattableString.Invariant($"{field.Status}")))
        );
    }

    [Theory]
    [InlineData("  #  |  #  |     ", "gg#gg|gg#gg|ggggg")] // around an outline
    [InlineData("  #  |  #rr|  ###", "gg#  |gg#rr|gg###")] // not through it, even where paint has the same colour
    [InlineData("gggg |     ", "ggggg|ggggg")]
    public void TheBucketFillsUpToTheOutlines(string drawing, string filled)
    {
        // One text gives two layers: the outlines without paint, and the canvas without outlines.
        // The expected picture loses its # for the same reason.
        var outlines = Draw(drawing.Replace('r', ' ').Replace('g', ' '));
        var canvas = Draw(drawing.Replace('#', ' '));
        var sheet = new DrawingSheet(outlines, Background, Mask);
        foreach (var point in Fill.Spread(canvas, sheet, new Point(0, 0), s_colours['g']))
            canvas.Data[point] = s_colours['g'];
        Assert.Equal(Draw(filled.Replace('#', ' ')).Data, canvas.Data);
    }

    /// <summary>Rows from above.</summary>
    private static Pixels Draw(string picture)
    {
        // Row 0 of the text goes to the highest y, so the point (0, 0) is the lower left. The
        // first row sets the width, and no later row may be longer.
        var rows = picture.Split('|');
        var pixels = new Pixels(rows[0].Length, rows.Length);
        for (var y = 0; y < rows.Length; y++)
        for (var x = 0; x < rows[y].Length; x++)
            pixels[x, rows.Length - 1 - y] = s_colours[rows[y][x]];
        return pixels;
    }

    private static Rectangle Whole(Pixels pixels) => new(0, 0, pixels.Width, pixels.Height);
}
