using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

/// <summary>The screen that all games share: a ground, the header over it, and between them the stage they play on.</summary>
public sealed class GameFrame : IHasContent
{
    /// <summary>Units of the canvas that the header covers.</summary>
    public const float HeaderHeight = 150;

    private readonly Panel _room;

    public GameFrame(Stage stage)
    {
        Layout = Layout.Load("GameFrame");
        Stage = stage;
        _room = Layout.Find<Panel>("Field");
        _room.Widgets.Add(stage);
        Field = stage.Root.Add(
            new Node { Name = "Field", Anchors = Anchors.Fill with { UpperRight = new(0, HeaderHeight) } }
        );
    }

    /// <summary>
    /// A narrow window shows the stage smaller, not the header with its buttons. The stage moves down, so that play begins
    /// below the header there, too.
    /// </summary>
    public void Fit(int width) =>
        _room.Margin = new(0, (int)(HeaderHeight * (1 - Math.Min(1, width / Stage.Canvas.X))), 0, 0);

    /// <summary>The game's code, for who asks the support about it.</summary>
    public void ShowCode(string code) => Layout.Find<Label>("_gameCodeID").Text = code;

    public Layout Layout { get; }
    public Widget Content => Layout.Root;
    public Stage Stage { get; }

    /// <summary>All of the stage that the header leaves free.</summary>
    public Node Field { get; }
}
