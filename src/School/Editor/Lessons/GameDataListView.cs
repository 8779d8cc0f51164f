using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Editor;

/// <summary>The slots of a lesson with its games, and what staff may do with each. It tells the slot, from 0.</summary>
public sealed class GameDataListView : ColumnPanel
{
    private readonly List<GameDataItem> _rows = []; // those left over wait hidden

    /// <summary>A new game for this slot.</summary>
    public event Action<int>? OnCreate;
    public event Action<int>? OnEdit;
    public event Action<int>? OnCopy;

    public event Action<int>? OnRemove;

    /// <param name="canRemove">Else the button is there, but can't be used.</param>
    public void Load(IReadOnlyList<LessonGame> games, bool canRemove)
    {
        for (var slot = 0; slot < Math.Max(games.Count, _rows.Count); slot++)
        {
            if (slot == _rows.Count)
                Add(slot);
            _rows[slot].Visible = slot < games.Count;
            if (slot < games.Count)
                _rows[slot].Load(slot + 1, games[slot], canRemove);
        }
    }

    private void Add(int slot)
    {
        var row = new GameDataItem { Id = $"Game{slot + 1}" };
        row.Replace += () => OnCreate?.Invoke(slot);
        row.Edit += () => OnEdit?.Invoke(slot);
        row.Copy += () => OnCopy?.Invoke(slot);
        row.Remove += () => OnRemove?.Invoke(slot);
        _rows.Add(row);
        Widgets.Add(row);
    }
}

/// <summary>One slot.</summary>
public sealed class GameDataItem : Panel
{
    private readonly TextLabel _num;
    private readonly TextLabel _nameLabel;
    private readonly TextLabel _id;
    private readonly PressButton _createButton;
    private readonly PressButton _editButton;
    private readonly PressButton _replaceButton;
    private readonly PressButton _copyButton;
    private readonly PressButton _removeButton;

    public GameDataItem()
    {
        var layout = Layout.Load("GameDataItem");
        Widgets.Add(layout.Root);
        _num = layout.Find<TextLabel>("_num");
        _nameLabel = layout.Find<TextLabel>("_nameLabel");
        _id = layout.Find<TextLabel>("_id");
        _createButton = layout.Find<PressButton>("_createButton");
        _editButton = layout.Find<PressButton>("_editButton");
        _replaceButton = layout.Find<PressButton>("_replaceButton");
        _copyButton = layout.Find<PressButton>("_copyButton");
        _removeButton = layout.Find<PressButton>("_removeButton");
        _createButton.Click += (_, _) => Replace?.Invoke();
        _replaceButton.Click += (_, _) => Replace?.Invoke();
        _editButton.Click += (_, _) => Edit?.Invoke();
        _copyButton.Click += (_, _) => Copy?.Invoke();
        _removeButton.Click += (_, _) => Remove?.Invoke();
    }

    public event Action? Replace;
    public event Action? Edit;
    public event Action? Copy;
    public event Action? Remove;

    public void Load(int gameNum, LessonGame game, bool canRemove)
    {
        var isStored = game.Id > 0;
        var isThere = isStored && game.Title is not null;
        _num.Text = $"{gameNum})";
        _nameLabel.Text = game.Title ?? "Не найден контент для этой игры";
        _id.Text = $"({game.Id})";
        _createButton.Visible = !isStored;
        _replaceButton.Visible = _removeButton.Visible = isStored;
        _removeButton.Enabled = canRemove;
        _editButton.Visible = _copyButton.Visible = isThere;
    }
}
