using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Drawing;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>The tools that drawing games know, the colours of their pictures, and a game to try.</summary>
public class ColoringConfig : ConfigBase
{
    /// <summary>Each print is a disc. Paint is as wide as half of it, in pixels of the sheet.</summary>
    public static IReadOnlyList<ColoringToolsData> Tools { get; } =
    [
        new(DrawTools.Pencil, "tool-pencil", Disc(44)),
        new(DrawTools.FeltPen, "tool-felt-pen", Disc(88)),
        new(DrawTools.Brush, "tool-brush", Disc(160)),
        new(DrawTools.Fill, "tool-fill"),
        new(DrawTools.Eraser, "tool-eraser", Disc(120)),
    ];

    /// <summary>The empty sheet: what is drawn lies over the picture, so it is clear.</summary>
    public static Color BackgroundColor { get; } = new(255, 255, 255, 0);

    /// <summary>Of the outlines.</summary>
    public static Color MaskColor { get; } = new(53, 38, 94);

    protected virtual string Description => "Раскрась зайку!";
    protected virtual string[] Colors => ["#A98DFF", "#FFEFDC", "#FFB0C0", "#FFCF3A", "#8CD76A", "#FF9A3C", "#2EA04F"];
    protected virtual float AutofillTreshold => 0.6f;
    protected virtual float MaxBackgroundTreshold => 0.05f;

    public static Coloring GetMiniGame()
    {
        var game = new Coloring(-8) { Title = "Раскраска" };
        new ColoringConfig().SetParams(game);
        game.SoundHint = SampleContent.Speech("Game8");
        game.CongratulationsPause = 2;
        return game;
    }

    public override void SetParams(MiniGame game)
    {
        if (game is not Coloring coloring)
        {
            Logger.LogError($"Coloring config can't initialize class with type - {game.GetType().Name}");
            return;
        }

        coloring.Description = Description;
        coloring.AutofillTreshold = AutofillTreshold;
        coloring.MaxBackgroundTreshold = MaxBackgroundTreshold;
        coloring.BackgroundColor = new(BackgroundColor.ToVector4().ToNumerics());
        coloring.MaskColor = new(MaskColor.ToVector4().ToNumerics());
        coloring.Colors = [.. Colors.Select(hex => new ColorData { ColorHex = hex + "FF" })];
        coloring.ColoringDrawTools = [.. Tools.Select(tool => tool.DrawTool)];
        SetPictures(coloring);
    }

    protected virtual void SetPictures(Coloring game)
    {
        game.MaskImage = SampleContent.Drawing("rabbit-outline");
        game.CorrectImage = SampleContent.Drawing("rabbit-correct");
        game.ColoredMaskImage = SampleContent.Drawing("rabbit-sample");
    }

    private static Picture Disc(int side)
    {
        var pixels = new Pixels(side, side);
        var middle = new Vector2((side - 1) / 2f);
        for (var y = 0; y < side; y++)
        for (var x = 0; x < side; x++)
        {
            if (Vector2.Distance(new(x, y), middle) < side / 2f)
                pixels[x, y] = Color.Black;
        }
        return new Picture(pixels);
    }
}
