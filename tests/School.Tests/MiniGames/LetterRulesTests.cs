/*
 * Tests when a traced or painted letter counts as right, and what paint survives a wrong answer.
 * Open puts a DrawLetter or PaintLetter into a played lesson with an empty Sheet, the helpers
 * paint on that sheet in place of a finger, and IsWon asks for the verdict. Most expectations are
 * counts of pixels on either side of a limit, so they depend on the sizes that Dots and Wide draw.
 * Open sets the colours and the background threshold itself, so a test that wants another
 * threshold has to set it afterwards.
 */
using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Tests.Programme;

namespace Zorvishek.School.Tests.MiniGames;

/// <summary>
/// A letter of 200 x 50 pixels: ten dots of 10 x 10 in its lowest rows, and around them a wide zone of 200 x 20.
/// </summary>
public sealed class LetterRulesTests
{
    private static readonly Color s_dot = new(169, 141, 255);
    /// <summary>
    /// The same colour as the MaskColor #F25C69FF that Open gives the game.
    /// </summary>
    private static readonly Color s_paint = new(242, 92, 105);

    /// <summary>
    /// A dot has 100 pixels, so two rows cover 20 of them and one row only 10, which is too little.
    /// The ten dots take 1000 of the sheet's 10000 pixels, and the threshold of 0.1 allows 900 of
    /// the other 9000.
    /// </summary>
    [Theory]
    [InlineData(8, 2, 0, true)] // eight dots of ten, each a fifth covered
    [InlineData(7, 10, 0, false)]
    [InlineData(8, 1, 0, false)]
    [InlineData(10, 10, 900, true)] // a tenth of the 9000 pixels beside the dots
    [InlineData(10, 10, 901, false)]
    public void ATracedLetterNeedsItsDotsAndACleanSheet(int dots, int rows, int beside, bool isWin)
    {
        var game = new DrawLetter(11) { CorrectImage = Record(Dots()) };
        using var play = Open(game, out var sheet);
        Trace(sheet, dots, rows, left: 0);
        PaintBeside(sheet, beside);
        Assert.Equal(isWin, IsWon(play, game));
    }

    /// <summary>Beside the dots by as many pixels, in how many of eight directions the letter is still the right one.</summary>
    [Theory]
    [InlineData("40,0 8,100  40,0 72,100  20,64 60,64", 36, 7)] // the pen's width
    [InlineData("40,0 8,100  40,0 72,100  20,64 60,64", 48, 1)]
    [InlineData("30,0 8,100  30,0 50,0 72,100", 0, 0)] // another letter
    [InlineData("8,0 72,14 8,29 72,43 8,57 72,71 8,86 72,100", 0, 0)] // a scribble
    public void ALetterMayLieBesideItsDots(string strokes, int beside, int accepted)
    {
        var dots = Pixels.Decode(SampleContent.Drawing("А-dots.png").data!);
        // Each direction is an eighth of a turn, and each gets a fresh game and sheet. Without a
        // shift they would all be the same drawing, so one is enough.
        var wins = Enumerable
            .Range(0, beside > 0 ? 8 : 1)
            .Count(direction =>
            {
                var game = new DrawLetter(11) { CorrectImage = Record(dots) };
                using var play = Open(game, out var sheet);
                game.MaxBackgroundTreshold = 0.15f;
                var (up, right) = MathF.SinCos(direction * MathF.PI / 4);
                foreach (var stroke in strokes.Split("  "))
                    Write(sheet, stroke, beside * new Vector2(right, up));
                return IsWon(play, game);
            });
        Assert.Equal(accepted, wins);
    }

    /// <summary>
    /// The wide zone has 200 x 20 = 4000 pixels, and a tenth of it must be filled. The dots give 10
    /// x 10 x 3 = 300 and the line in row 15 another 100, which is just enough; with one pixel
    /// missing, 399 are not.
    /// </summary>
    [Theory]
    [InlineData(10, 0, true)]
    [InlineData(10, 1, false)]
    public void APaintedLetterNeedsItsWideZoneToo(int percent, int missing, bool isWin)
    {
        var game = new PaintLetter(11)
        {
            CorrectImage = Record(Dots()),
            MaskImage = Record(Wide()),
            MinWideImagePointsFilling = percent / 100f,
            MinFieldStatus = 0.1f,
        };
        using var play = Open(game, out var sheet);
        Trace(sheet, dots: 10, rows: 3, left: 0); // 300 pixels of the 4000
        sheet.Paint(0, 15, 100 - missing, 1, s_paint);
        Assert.Equal(isWin, IsWon(play, game));
    }

    /// <summary>
    /// The zone ends after row 19. Even with a threshold of 0 two more full rows are forgiven, and
    /// the third is not.
    /// </summary>
    [Theory]
    [InlineData(22, true)] // two rows over the border
    [InlineData(23, false)]
    public void WhoPaintsALetterALittleOverItsBorderWins(int rows, bool isWin)
    {
        var game = new PaintLetter(11) { CorrectImage = Record(Dots()), MaskImage = Record(Wide()) };
        using var play = Open(game, out var sheet);
        game.MaxBackgroundTreshold = 0;
        sheet.Paint(0, 0, 200, rows, s_paint);
        Assert.Equal(isWin, IsWon(play, game));
    }

    [Fact]
    public void AfterAWrongAnswerOnlyThePaintOnTheLetterStays()
    {
        var game = new DrawLetter(11) { CorrectImage = Record(Dots()) };
        using var play = Open(game, out var sheet);
        // The letter gets 300 pixels here and 10 more on the sixth dot, against 300 beside it.
        // There is more on the letter than off it, unlike in the scribbles of the next test.
        Trace(sheet, dots: 3, rows: 10, left: 0);
        sheet.Paint(100, 0, 10, 1, s_paint); // hardly touches a dot
        sheet.Paint(0, 30, 30, 10, s_paint);
        Assert.False(IsWon(play, game));
        play.LetNarratorEnd();
        // One pixel from each stroke: a well covered dot keeps its paint, while the barely touched
        // dot and the patch beside the letter are cleared.
        Assert.Equal((s_paint, 0, 0), (sheet.Colors[5, 5], sheet.Colors[105, 0].A, sheet.Colors[5, 35].A));

        game.Reset(); // the next try keeps it, a new game doesn't
        game.ResetUI();
        game.Reset();
        Assert.Equal(0, sheet.Colors[5, 5].A);
    }

    /// <summary>
    /// Each case is one pixel over a limit: 901 is more than a tenth of the 9000 beside the dots,
    /// and 701 is more than the 700 painted on seven dots.
    /// </summary>
    [Theory]
    [InlineData(10, 901)]
    [InlineData(7, 701)] // not much, yet more than on the letter
    public void ARefusedScribbleDoesNotWinTheNextTime(int dots, int beside)
    {
        var game = new DrawLetter(11) { CorrectImage = Record(Dots()) };
        using var play = Open(game, out var sheet);
        Trace(sheet, dots, rows: 10, left: 0);
        PaintBeside(sheet, beside);
        Assert.False(IsWon(play, game));
        play.LetNarratorEnd();
        // These are the last three dots, from 140 on. Had the seven of the second case survived
        // the refusal, the letter would now be complete and win.
        Trace(sheet, dots: 3, rows: 10, left: 140);
        Assert.False(IsWon(play, game));
        play.LetNarratorEnd();

        Trace(sheet, dots: 10, rows: 10, left: 0);
        Assert.True(IsWon(play, game));
    }

    /// <summary>
    /// Two letters lie side by side on one sheet of 400 pixels, the second starting at 200. A
    /// perfect second letter does not make up for an empty first one.
    /// </summary>
    [Theory]
    [InlineData(false, true, true, true)]
    [InlineData(false, false, true, false)] // only the second of two letters
    [InlineData(true, true, true, true)]
    [InlineData(true, false, true, false)]
    public void EachOfSeveralLettersCounts(bool isPainted, bool first, bool second, bool isWin)
    {
        DrawLetter game = isPainted
            ? new PaintLetter(11)
            {
                MaskImage = Record(Wide()),
                AdditionalWideImages = [Record(Wide())],
                BorderImage = Record(Wide()),
                AdditionalBorderImages = [Record(Wide())],
            }
            : new DrawLetter(11);
        game.CorrectImage = Record(Dots());
        game.AdditionalCorrectImages = [Record(Dots())];
        using var play = Open(game, out var sheet);
        Assert.Equal(400, sheet.Colors.Width);
        Trace(sheet, first ? 10 : 0, rows: 10, left: 0);
        Trace(sheet, second ? 10 : 0, rows: 10, left: 200);
        Assert.Equal(isWin, IsWon(play, game));
    }

    /// <summary>
    /// Either there is no picture to compare with, or the check is switched off although there is
    /// one. An empty sheet has to win in both cases.
    /// </summary>
    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void WithoutAnythingToCompareEveryDrawingWins(bool isChecked, bool hasPicture)
    {
        var game = new DrawLetter(11) { IsNeedCheckWin = isChecked };
        if (hasPicture)
            game.CorrectImage = Record(Dots());
        using var play = Open(game, out _);
        Assert.True(IsWon(play, game));
    }

    private static PlayedLesson Open(DrawLetter game, out Sheet sheet)
    {
        game.BackgroundColor = new() { ColorHex = "#FFFFFF00" };
        game.MaskColor = new() { ColorHex = "#F25C69FF" };
        game.MaxBackgroundTreshold = 0.1f;
        var play = new PlayedLesson(GameResultTests.OfGames(2), game);
        // The game gets its sheet before the lesson opens and resets it, so that the reset already
        // finds something to draw on.
        game.SetDrawController(sheet = new());
        play.Open(0).Reset();
        return play;
    }

    /// <summary>
    /// The verdict may come some time after the question, so this waits until a win is stored or
    /// the count of attempts has grown. The count is read beforehand, which allows several wrong
    /// answers in one play. A stored win stays, so after one every later call would return true as
    /// well.
    /// </summary>
    private static bool IsWon(PlayedLesson play, DrawLetter game)
    {
        var attempts = game.AttemptsCount;
        game.CheckGameOver();
        play.Until(() => play.Progress.Stored.Count > 0 || game.AttemptsCount > attempts);
        return play.Progress.Stored.Count > 0;
    }

    /// <summary>
    /// Paints the lowest rows of the first dots, using the same step of 20 and width of 10 as Dots.
    /// A left of 200 moves to the second letter.
    /// </summary>
    private static void Trace(Sheet sheet, int dots, int rows, int left)
    {
        for (var i = 0; i < dots; i++)
            sheet.Paint(left + i * 20, 0, 10, rows, s_paint);
    }

    /// <summary>With the pen of the game, along points that are counted as the dots were: 100 to a letter's height.</summary>
    private static void Write(Sheet sheet, string stroke, Vector2 moved)
    {
        // Half the pen's width, so a shift of 36 pixels moves a stroke by exactly its own width.
        const int half = 18;
        var points = stroke
            .Split(' ')
            .Select(point => point.Split(','))
            .Select(point => moved + new Vector2(int.Parse(point[0]) * 5 + 80, 690 - int.Parse(point[1]) * 5))
            .ToList();
        foreach (var (from, to) in points.Zip(points.Skip(1)))
            for (var share = 0f; share <= 1; share += 0.01f)
            {
                var middle = Vector2.Lerp(from, to, share);
                for (var y = -half; y <= half; y++)
                {
                    // Half the width of the circle at this height, which makes the print round.
                    var across = (int)MathF.Sqrt(half * half - y * y);
                    sheet.Paint((int)middle.X - across, (int)middle.Y + y, 2 * across, 1, s_paint);
                }
            }
    }

    /// <summary>
    /// Fills rows from 40 upwards, well above the dots and the wide zone. The sheet has 50 rows, so
    /// there is room for 2000 pixels.
    /// </summary>
    private static void PaintBeside(Sheet sheet, int pixels)
    {
        for (var i = 0; i < pixels; i++)
            sheet.Paint(i % 200, 40 + i / 200, 1, 1, s_paint);
    }

    private static Pixels Dots()
    {
        var picture = new Pixels(200, 50);
        for (var y = 0; y < 10; y++)
        for (var x = 0; x < 200; x++)
            picture[x, y] = x % 20 < 10 ? s_dot : default;
        return picture;
    }

    private static Pixels Wide()
    {
        var picture = new Pixels(200, 50);
        // The pixels are stored row by row, so the first 200 * 20 of them are the 20 lowest rows.
        Array.Fill(picture.Data, s_dot, 0, 200 * 20);
        return picture;
    }

    private static TextureData Record(Pixels pixels) => new() { Texture = new Picture(pixels) };
}
