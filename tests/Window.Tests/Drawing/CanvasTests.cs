using Autofac;
using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.Drawing;

namespace Zorvishek.Window.Tests;

public class CanvasTests
{
    private static readonly Color Clear = new(255, 255, 255, 0);
    private static readonly Color Red = new(242, 92, 105);
    private static readonly Color Green = new(46, 160, 79);

    /// <summary>A brush of 8 x 4 pixels prints 4 x 2 of them.</summary>
    private static readonly Picture s_brush = new(new Pixels(8, 4, [.. Enumerable.Repeat(Color.Black, 32)]));

    [Fact]
    public void PaintLiesWhereItWasPut() =>
        OnCanvas(canvas =>
        {
            canvas.Create(40, 20);
            canvas.Draw(new(0.25f, 0.8f), s_brush, 1, Red); // around 10, 16
            canvas.SetPixels([3, 4, 3 + 40], Green); // an L in the lower left
            AssertPainted(
                canvas,
                (Red, new Rectangle(8, 15, 4, 2)),
                (Green, new Rectangle(3, 0, 2, 1)),
                (Green, new Rectangle(3, 1, 1, 1))
            );
            var hsv = Pixels.Read(canvas.GetHSVTexture())[3, 1].ToVector4();
            Assert.True(Vector4.Distance(ColorUtils.Rgba2Hsv(Green.ToVector4()), hsv) < 0.01f);
        });

    [Fact]
    public void NothingIsPaintedUnderTheMask() =>
        OnCanvas(canvas =>
        {
            canvas.Create(40, 20);
            var mask = new Pixels(40, 20);
            mask[10, 16] = Color.Black;
            canvas.SetMask(mask);
            canvas.Draw(new(0.25f, 0.8f), s_brush, 1, Red);
            canvas.SetPixels([10 + 16 * 40, 30], Green);
            AssertPainted(
                canvas,
                (Red, new Rectangle(8, 15, 4, 1)),
                (Red, new Rectangle(8, 16, 2, 1)),
                (Red, new Rectangle(11, 16, 1, 1)),
                (Green, new Rectangle(30, 0, 1, 1))
            );
        });

    [Fact]
    public void ALineHasNoGapsAndIsRubbedOutWhole() =>
        OnCanvas(canvas =>
        {
            canvas.Create(1024, 1024);
            canvas.DrawSmooth(new(0.1f, 0.5f), new(0.9f, 0.5f), s_brush, 1, Red, stepSize: 0.2f);
            var line = canvas.GetColors();
            for (var x = 102; x < 921; x++)
                Assert.Equal((x, Red, Red, Clear), (x, line[x, 511], line[x, 512], line[x, 513]));

            canvas.EraseSmooth(new(0.1f, 0.5f), new(0.9f, 0.5f), s_brush, 1, stepSize: 0.2f);
            AssertPainted(canvas);
            Assert.Equal(Red, line[500, 511]); // whoever still judges it must not see it change
        });

    [Theory]
    [InlineData(0)] // red, green and blue lie a third of the circle apart
    [InlineData(1)]
    [InlineData(2)]
    public void ARainbowRunsThroughAllColours(int third) =>
        OnCanvas(canvas =>
        {
            canvas.Create(300, 300);
            canvas.DrawSmooth(new(0, 0.5f), new(1, 0.5f), s_brush, 1, new(0, 1, 1, 1), new(1, 1, 1, 1), 0.2f);
            var colour = canvas.GetColors()[100 * third + 1, 150].ToVector4();
            Assert.InRange(new[] { colour.X, colour.Y, colour.Z }[third], 0.95f, 1);
            Assert.InRange(colour.X + colour.Y + colour.Z, 0.95f, 1.15f);
        });

    /// <summary>All other pixels are clear.</summary>
    private static void AssertPainted(CanvasTexture canvas, params (Color Colour, Rectangle Area)[] areas)
    {
        canvas.GetSize(out var width, out var height);
        var expected = new Pixels(width, height);
        Array.Fill(expected.Data, Clear);
        foreach (var (colour, area) in areas)
            for (var y = area.Top; y < area.Bottom; y++)
            for (var x = area.Left; x < area.Right; x++)
                expected[x, y] = colour;
        var painted = canvas.GetColors();
        for (var i = 0; i < painted.Data.Length; i++)
            Assert.Equal((i % width, i / width, expected.Data[i]), (i % width, i / width, painted.Data[i]));
    }

    private static void OnCanvas(Action<CanvasTexture> paint) =>
        ScreenTest.Run(new CanvasScene(), screen => paint(screen.Get<CanvasTexture>()));

    private sealed class CanvasScene : Module
    {
        protected override void Load(ContainerBuilder builder) =>
            builder.RegisterType<CanvasTexture>().SingleInstance();
    }
}
