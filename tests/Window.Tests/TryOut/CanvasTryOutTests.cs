/*
 * Draws on the try-out canvas with a simulated pointer and reads the surface back to see which
 * pixels took colour. The tests that need a screen run TryOutPaintInstaller through ScreenTest.
 * The last two need none and check the arithmetic of the frame figures and of the smoothing
 * directly.
 */
using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Stage;
using Zorvishek.School;

namespace Zorvishek.Window.Tests;

public class CanvasTryOutTests
{
    [Theory]
    [InlineData(null)]
    [InlineData("_smoothing")]
    [InlineData("_smoothOnFly")]
    [InlineData("_clampMaxStore")]
    public void ALineIsPaintedHoweverItIsSmoothed(string? way) =>
        ScreenTest.Run(
            new TryOutPaintInstaller(),
            screen =>
            {
                if (way is not null)
                    screen.Click(way);
                var sheet = screen.FindNode<PictureNode>("Canvas");
                // Starts below the middle on purpose, so that the line and its mirror image lie on
                // different rows.
                var from = screen.PlaceOf("Canvas") + new Point(-200, 100);
                screen.Drag(from, from + new Point(120, 0));

                // A place 40 into the stroke of 120, as a share of the sheet counted from its
                // middle: (0, 0) becomes pixel (640, 360) below.
                var share = sheet.ToLocal(sheet.Stage!.FromScreen(from.ToVector2() + new Vector2(40, 0))) / sheet.Size;
                var painted = Pixels.Read(sheet.Surface!);
                var (x, y) = ((int)((share.X + 0.5f) * 1280), (int)((share.Y + 0.5f) * 720));
                // The mirrored row must stay white, which catches a picture painted upside down:
                // for y = 460 it is row 259.
                Assert.Equal((Color.Black, Color.White), (painted[x, y], painted[x, 719 - y]));
            }
        );

    [Fact]
    public void TheRightButtonErases() =>
        ScreenTest.Run(
            new TryOutPaintInstaller(),
            screen =>
            {
                var middle = screen.PlaceOf("Canvas");
                screen.Drag(middle, middle + new Point(120, 0));
                var sheet = screen.FindNode<PictureNode>("Canvas");
                Assert.Contains(Color.Black, Pixels.Read(sheet.Surface!).Data);

                var pointer = screen.Run.Get<PointerTrail>();
                pointer.IsRightButtonDown = true;
                // Reaches 40 beyond both ends of the black line, so its tips go too.
                screen.Drag(middle - new Point(40, 0), middle + new Point(160, 0));
                pointer.IsRightButtonDown = false; // it is the window's, as the next test's
                Assert.DoesNotContain(Color.Black, Pixels.Read(sheet.Surface!).Data);
            }
        );

    [Fact]
    public void AFingerHeldStillShowsHowLongFramesTake() =>
        ScreenTest.Run(
            new TryOutPaintInstaller(),
            screen =>
            {
                screen.Press(screen.PlaceOf("Canvas"));
                // The figures must appear between 0.9 and 1.1 seconds of holding, and be gone at
                // 2.1 although the finger is still down.
                screen.Step(seconds: 0.9);
                Assert.False(screen.Shows("RuntimePerformance"));
                screen.Step(seconds: 0.2);
                Assert.True(screen.Shows("RuntimePerformance"));
                screen.Step(seconds: 1);
                Assert.False(screen.Shows("RuntimePerformance"));
            }
        );

    [Fact]
    public void ASecondsFramesGiveOneFigure()
    {
        var frames = new FrameStatistics();
        frames.Add(100, 0.5f); // ends the time before
        // Frames of 16 and 40 ms run at 62.5 and 25 a second, which averages 43.75 and prints as
        // 43; the mean time is 28 ms. Min and Max take rate and time separately, so the lowest
        // rate stands beside the shortest time.
        frames.Add(16, 0.25f);
        frames.Add(40, 0.25f);
        Assert.Equal(
            ["Cur: 25/0.04", "Avg: 43/0.028", "Min 25/0.016", "Max 62/0.04"],
            frames.ToString().Split('\n')[1..]
        );
        Assert.Equal(new Color(255, 235, 4), frames.Color);
    }

    /// <summary>
    /// The given points stay, and one is added on the last stretch, bulging past the corner to x =
    /// 4.
    /// </summary>
    [Fact]
    public void SmoothingRoundsACorner() =>
        Assert.Equal(
            [new(0, 0), new(3, 0), new(4, 1), new Vector2(3, 3)],
            CanvasTextureTest.Smooth([new(0, 0), new(3, 0), new(3, 3)])
        );
}
