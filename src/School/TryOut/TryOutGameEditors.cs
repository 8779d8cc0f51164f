/*
 * Lists two buttons for each registered game editor, one opening it with a filled sample and one
 * with a newly created game. The constructor builds the list in order of game type, and a press
 * hides the page before the editor opens.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Editor;
using Zorvishek.School.Programme;

namespace Zorvishek.School;

/// <summary>Every game editor, with the sample of its kind and with a new game.</summary>
public sealed class TryOutGameEditors : EditorPage
{
    public TryOutGameEditors(
        SceneLife life,
        IEnumerable<IMiniGameEditorView> editors,
        MiniGameDataStorage kinds,
        RecordServices records,
        IMiniGameEditor games
    )
        : base(life, "TryOutGameEditors")
    {
        foreach (var editor in editors.OrderBy(editor => editor.MenuGameType))
        {
            // Each editor's game type must be known to the storage, as a missing kind would fail
            // at its title below.
            var kind = kinds.GetMiniGameData(editor.MenuGameType)!;
            Offer(kind.Title, () => records.Fill(kind.Sample()));
            Offer($"{kind.Title}: новая", () => games.Create(editor.MenuGameType));

            // Takes a function, not a game, so the game is made at the press and each press makes
            // it anew.
            void Offer(string title, Func<MiniGame> game)
            {
                var button = new PressButton("staff-choice") { Id = title, Text = title };
                button.Click += (_, _) =>
                {
                    SetActive(false);
                    editor.Open(game());
                };
                Find<VerticalStackPanel>("_games").Widgets.Add(button);
            }
        }
    }
}
