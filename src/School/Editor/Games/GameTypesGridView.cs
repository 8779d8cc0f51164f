using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Editor;

/// <summary>The choice of a kind before a new game is made, and the way from a kind to its editor.</summary>
public sealed class GameTypesGridView
{
    private readonly IHeaderView _header;
    private readonly ContentGridPanel _grid;
    private readonly MiniGameDataStorage _kinds;
    private readonly Dictionary<GameType, IMiniGameEditorView> _editors = [];

    public GameTypesGridView(
        IHeaderView header,
        ContentGridPanel grid,
        MiniGameDataStorage kinds,
        IEnumerable<IMiniGameEditorView> editors
    )
    {
        (_header, _grid, _kinds) = (header, grid, kinds);
        foreach (var editor in editors)
        {
            if (!_editors.TryAdd(editor.MenuGameType, editor))
                Logger.LogError($"[CreatingGamesMenu] Для {editor.MenuGameType} уже есть редактор");
        }
    }

    /// <summary>None for a kind whose games can only be made, not edited.</summary>
    public IMiniGameEditorView? GetEditorView(GameType type) => _editors.GetValueOrDefault(type);

    /// <param name="onSelect">Hears of one choice: a kind, or <see cref="GameType.Blank"/> for the copied game.</param>
    public void Open(Action<GameType> onSelect)
    {
        // whoever comes back from the new game wants its lesson, not the choice again
        _header.SetCurrent("Редактор игр", openAction: () => _header.GoBack(1), closeAction: Cancel);
        _grid.Show(
            [.. Cells()],
            cell =>
            {
                Cancel();
                onSelect((GameType)cell.Target!);
            }
        );
    }

    public void Cancel() => _grid.SetActive(false);

    private IEnumerable<GridCellData> Cells()
    {
        if (_kinds.SavedGame is not null)
            yield return new("Вставить сохраненную игру", GameType.Blank);
        foreach (var kind in _kinds.games.Where(k => k.MiniGameType != GameType.Blank).OrderBy(k => k.MiniGameType))
            yield return new($"{kind.Title}\n{kind.MiniGameType}", kind.MiniGameType, kind.PreviewTexture);
    }
}
