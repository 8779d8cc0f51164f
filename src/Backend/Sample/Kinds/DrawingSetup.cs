using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>What all games store that are played on a canvas.</summary>
/// <param name="Tools">Their numbers in the program.</param>
/// <param name="MaskColour">Of the outlines; letters are written in it.</param>
/// <param name="FieldShare">Of the fields that must be painted.</param>
/// <param name="BackgroundShare">How much may be painted by mistake, next to the rest of the sheet.</param>
internal sealed record DrawingSetup(
    IReadOnlyList<int> Tools,
    IReadOnlyList<string> Colours,
    string MaskColour,
    float FieldShare,
    float BackgroundShare
)
{
    public const int Brush = 2;
    public const int Fill = 3;
    public const int Eraser = 4;

    public const string ColourClass = "Assets.Scripts.Common.Data.ColorData";
    public const string ToolClass = "Core.DrawTools";

    /// <summary>Every colour is right, the rainbow too.</summary>
    public bool IsFree { get; init; }
}

internal static class DrawingMembers
{
    public static void AddDrawing(this GraphObject game, DrawingSetup setup)
    {
        game["showReady"] = true; // only the child knows when it has finished
        game.Add("IsNeedCheckWin", true);
        game.Add("IsNeedAutoCheckWin", true);
        game.Add("IsNeedAutoFill", true);
        game.Add("AnyColorDrawMode", setup.IsFree);
        game.Add("CanDrawOnBackgroung", false);
        game.Add("HasRainbowColor", setup.IsFree);
        game.Add("AutofillTreshold", setup.FieldShare);
        game.Add("MaxBackgroundTreshold", setup.BackgroundShare);
        game.Add("BackgroundColor", Colour("#FFFFFF", alpha: "00")); // the drawing lies over the picture
        game.Add("MaskColor", Colour(setup.MaskColour));
        var colours = new GraphList(DrawingSetup.ColourClass);
        colours.AddRange(setup.Colours.Select(colour => Colour(colour)));
        game.Add("Colors", colours);
        game.Add("CantDrawPoints", null, GraphType.Array(GraphType.Of<bool>(), rank: 2));
        var tools = new GraphList(GraphType.Enumeration(DrawingSetup.ToolClass));
        tools.AddRange(setup.Tools.Select(tool => new GraphEnum(DrawingSetup.ToolClass, tool)));
        game.Add("ColoringDrawTools", tools);
    }

    private static GraphObject Colour(string rgb, string alpha = "FF") =>
        new(DrawingSetup.ColourClass) { { "ColorHex", rgb + alpha } };
}
