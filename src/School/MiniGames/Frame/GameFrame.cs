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

    public GameFrame(Stage stage)
    {
        Layout = Layout.Load("GameFrame");
        Stage = stage;
        Layout.Find<Panel>("Field").Widgets.Add(stage);
        Field = stage.Root.Add(
            new Node { Name = "Field", Anchors = Anchors.Fill with { UpperRight = new(0, HeaderHeight) } }
        );
    }

    /// <summary>The game's code, for who asks the support about it.</summary>
    public void ShowCode(string code) => Layout.Find<Label>("_gameCodeID").Text = code;

    public Layout Layout { get; }
    public Widget Content => Layout.Root;
    public Stage Stage { get; }

    /// <summary>All of the stage that the header leaves free.</summary>
    public Node Field { get; }
}
