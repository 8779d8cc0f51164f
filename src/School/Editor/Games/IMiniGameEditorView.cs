using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Editor;

/// <summary>The page that edits all games of one kind. It is found by being registered.</summary>
public interface IMiniGameEditorView
{
    GameType MenuGameType { get; }

    /// <summary>Goes to the page. It works on this very record; a new game has no id yet.</summary>
    /// <param name="isPublished">Children see the game as soon as it is saved.</param>
    void Open(MiniGame game, bool isPublished = false);

    /// <summary>Why no child could win a stored game, or what it still lacks. Not while a game is open.</summary>
    GameProblem? FindFlaw(MiniGame stored);
}
