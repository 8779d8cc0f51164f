/*
 * Shows the pairs game as two grids, one for the glows and one for the cards above them, and
 * passes clicks on to the rules in Memory. StartGame only sets a countdown; OnFrame runs it down
 * and calls ResetCards, which builds two cards for each shown picture, shuffles them and hands
 * them to Memory.Deal. Both grids need the same numbers and the same order of children, or a glow
 * would lie under the wrong card.
 */
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>Deals the cards of the pairs game and turns them.</summary>
public sealed class MemoryGameView : MiniGameView
{
    private readonly Memory _game;
    private readonly MemoryConfig _config;
    private readonly Random _random;
    private readonly GridNode _glows;
    private readonly GridNode _field;
    /// <summary>
    /// Frames left until the deal; at 0 none is due.
    /// </summary>
    private int _toRefresh;

    public MemoryGameView(Memory game, GameScreen screen, MemoryConfig config, Random random)
        : base(game, screen)
    {
        _game = game;
        _config = config;
        _random = random;
        _glows = Frame.Field.Add(new GridNode { Anchors = Anchors.Fill });
        _field = Frame.Field.Add(new GridNode { Name = "Slots", Anchors = Anchors.Fill });
    }

    /// <summary>The cards are dealt a little later, when the editor has given the field its size.</summary>
    protected override void StartGame()
    {
        RefreshUI();
        _toRefresh = PlayMode == GamePlayMode.Admin ? 3 : 1;
    }

    public override void OnFrame()
    {
        base.OnFrame();
        if (_toRefresh > 0 && --_toRefresh == 0)
            ResetCards();
    }

    protected override void Arrange()
    {
        // With no pictures CardGrid.For would divide by zero.
        if (_game.ShownPictures.Count is not (> 0 and var pictures))
            return;

        var grid = CardGrid.For(_field.Size, _game.indent ?? new(), _game.GapSize, pictures);
        foreach (var field in (GridNode[])[_glows, _field])
        {
            field.CellSize = new(grid.Cell, grid.Cell);
            field.Spacing = new(_game.GapSize, _game.GapSize);
            field.Columns = grid.Columns;
            field.Padding = grid.Padding;
        }
    }

    private void ResetCards()
    {
        if (_game.ShownPictures is not { Count: > 0 } shown)
            return;

        // Arrange reads the field's size, so the layout has to come first.
        Frame.Stage.LayOut();
        Arrange();
        _glows.DestroyChildren();
        _field.DestroyChildren();

        // the rules know a pair by its one sprite; of a picture that was chosen twice any two cards are a pair
        List<Sprite?> pictures = [];
        foreach (var picture in shown)
        {
            // A new picture finds its own index, which the list does not hold yet, and gets a new
            // sprite. With IDs 7, 9, 7 the third finds index 0 and shares that sprite, which makes
            // four equal cards.
            var first = shown.FindIndex(other => !other.IsBlank && other.ID == picture.ID);
            pictures.Add(pictures.ElementAtOrDefault(first) ?? TextureUtils.Convert2Sprite(picture.Texture));
        }
        Sprite?[] deal = [.. pictures, .. pictures];
        _random.Shuffle(deal);
        var look = _config.LookOf(_game.BackSideCard?.Texture);
        var cards = deal.Select(picture => new Card(picture, look)).ToList();
        foreach (var card in cards)
        {
            card.Clicked += _ => _game.Click(card).Unawaited();
            _glows.Add(new Node { Children = [card.Glow] });
            _field.Add(card);
        }
        Appear(cards);
        // Until this call Memory.Click ignores the new cards, as its table does not hold them.
        _game.Deal(cards, _config.OpenTime);
    }
}
