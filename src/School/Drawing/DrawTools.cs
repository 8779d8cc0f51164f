using Zorvishek.Engine.Pictures;
using Zorvishek.Records;

namespace Zorvishek.School.Drawing;

[StoredAs("Core.DrawTools")]
public enum DrawTools
{
    Pencil,
    FeltPen,
    Brush,
    Fill,
    Eraser,

    /// <summary>No tool.</summary>
    Nosing,
}

/// <summary>A tool as a scene of drawing offers it.</summary>
/// <param name="BrushTexture">Its print: paint goes where it is opaque. The bucket has none.</param>
/// <param name="Icon">The name of a picture in the theme.</param>
public sealed record ColoringToolsData(DrawTools DrawTool, string Icon, Picture? BrushTexture = null);
