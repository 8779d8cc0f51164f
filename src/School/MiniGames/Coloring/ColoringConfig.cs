using Microsoft.Xna.Framework;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Drawing;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>The tools that drawing games know, the colours of their pictures, and a game to try.</summary>
public class ColoringConfig : ConfigBase
{
    public static IReadOnlyList<ColoringToolsData> Tools { get; } =
    [
        new(DrawTools.Pencil, "tool-pencil", LineWidth: 22),
        new(DrawTools.FeltPen, "tool-felt-pen", LineWidth: 44),
        new(DrawTools.Brush, "tool-brush", LineWidth: 80),
        new(DrawTools.Fill, "tool-fill"),
        new(DrawTools.Eraser, "tool-eraser", LineWidth: 60),
    ];

    /// <summary>The empty sheet: what is drawn lies over the picture, so it is clear.</summary>
    public static Color BackgroundColor { get; } = new(255, 255, 255, 0);

    /// <summary>Of the outlines to paint in.</summary>
    public static Color OutlineColor { get; } = new(53, 38, 94);

    protected virtual Color MaskColor => OutlineColor;

    protected virtual string Title => "Раскраска";
    protected virtual string Description => "Раскрась зайку, как на картинке!";
    protected virtual string[] Colors => ["#A98DFF", "#FFE0BD", "#FFB0C0", "#FFCF3A", "#8CD76A", "#FF9A3C"];
    protected virtual float AutofillTreshold => 0.6f;

    /// <summary>Of the rabbit's fields it is a twentieth.</summary>
    protected virtual float MaxBackgroundTreshold => 0.03f;

    /// <summary>A game to try without a lesson.</summary>
    /// <param name="game">Still empty.</param>
    public TGame GetMiniGame<TGame>(TGame game)
        where TGame : Coloring
    {
        SetParams(game);
        game.Title = Title;
        game.SoundHint = SampleContent.Speech(Description);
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
        game.MaskImage = SampleContent.Drawing("rabbit-outline.png");
        game.CorrectImage = SampleContent.Drawing("rabbit-correct.png");
        game.ColoredMaskImage = SampleContent.Drawing("rabbit-sample.png");
    }
}
