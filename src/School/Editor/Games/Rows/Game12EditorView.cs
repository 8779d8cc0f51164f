using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>Rows to remember: they are shown for a while before they run away.</summary>
public class Game12EditorView : Game13EditorView
{
    private readonly TextFieldView _showTime;

    public Game12EditorView(GameEditorPage page)
        : this(page, GameType.Game12) { }

    protected Game12EditorView(GameEditorPage page, GameType type)
        : base(page, type)
    {
        _showTime = Find<TextFieldView>("_showTime");
        _showTime.Number.Take(() => RestoreRow.ShowBounds, () => Row.ShowTime, time => Edit(() => Row.ShowTime = time));
    }

    private RestoreRow Row => (RestoreRow)Game;

    public override void InitializeUI()
    {
        base.InitializeUI();
        _showTime.Number.Show(Row.ShowTime);
    }
}

/// <summary>The same for cards, whose order means something.</summary>
public sealed class Game1EditorView(GameEditorPage page) : Game12EditorView(page, GameType.Game1);
