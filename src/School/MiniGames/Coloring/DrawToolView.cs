using Microsoft.Xna.Framework;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Drawing;

namespace Zorvishek.School.MiniGames;

/// <summary>A tool in its box. The chosen one peeps out.</summary>
public sealed class DrawToolView : Node
{
    private const float Ring = 8;
    private const float RaiseTime = 0.16f;

    private readonly Node _box;
    private readonly PlateNode _ring;

    public DrawToolView(ColoringToolsData tool)
    {
        ToolType = tool.DrawTool;
        Name = tool.DrawTool.ToString();
        _box = Add(new PlateNode("tile") { Anchors = Anchors.Fill });
        var room = _box.Add(new Node { Anchors = Anchors.FillWithMargin(10) with { LowerLeft = new(10, 28) } });
        var icon = new IconNode(tool.Icon);
        icon.Ratio = icon.Size.X / icon.Size.Y;
        icon.Aspect = Aspect.FitsParent;
        room.Add(icon);
        _ring = _box.Add(new PlateNode("selected-ring") { Anchors = Anchors.FillWithMargin(-Ring), Active = false });
        PointerDown += _ => this.Press();
        PointerUp += _ => this.Release();
    }

    public DrawTools ToolType { get; }

    public bool IsOn
    {
        get => _ring.Active;
        set
        {
            if (IsOn == value)
                return;

            _ring.Active = value;
            var (from, to) = (_box.Nudge, new Vector2(0, value ? 14 : 0));
            _box.Animate(RaiseTime, t => _box.Nudge = Vector2.Lerp(from, to, t), what: _ring);
        }
    }
}
