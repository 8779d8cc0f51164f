/*
 * The constructor lays out the shadows in a row, then gives each piece a shuffled place and its
 * own drag handlers. A piece moves from _pieces to _inHand when grabbed and back when dropped;
 * near its shadow it settles there for good, elsewhere it sways and returns to its start. The
 * pictures come through Load, which remembers them for Dispose.
 */
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine;
using Zorvishek.Engine.Effects;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School;

/// <summary>A board to try dragging on: each piece belongs on its own grey shadow.</summary>
public sealed class TryOutBoard : IHasContent, IDisposable
{
    private const float Near = 90;

    private static readonly string[] s_pieces = ["balloon-coral", "star-full", "ticket", "mascot-head", "cloud-1"];

    private readonly Stage _stage;
    private readonly Node _shadows;
    private readonly Node _pieces;
    private readonly Node _inHand;
    private readonly List<Picture> _loaded = [];

    public TryOutBoard(Stage stage, Random random)
    {
        _stage = stage;
        stage.Root.Add(
            new PictureNode(Load("game-table"))
            {
                Aspect = Aspect.CoversParent,
                Ratio = 16 / 9f,
                CatchesPointer = false,
            }
        );
        _shadows = stage.Root.Add(
            new RowNode
            {
                Place = new(0, 180),
                Size = new(1700, 320),
                Spacing = 80,
            }
        );
        stage.Root.Add(
            new TextNode("Положи каждую картинку на её <color=#FFE874FF>тень</color>")
            {
                Anchors = Anchors.At(new(0.5f, 1), new(0, -80)),
                LetterSize = 60,
                Weight = Weight.Black,
                Colour = Color.White,
                Rim = Palette.VioletLip,
            }
        );
        _pieces = stage.Root.Add(new Node());
        // Added after _pieces, so that the piece in hand is drawn over the others.
        _inHand = stage.Root.Add(new Node());

        foreach (var name in s_pieces)
            _shadows.Add(
                new PictureNode(Load(name))
                {
                    Name = name + " shadow",
                    Material = new Material(Shader.Grey),
                    Opacity = 0.35f,
                }
            );
        _shadows.LayOut();

        // Five places 320 apart, from x -640 to 640; shuffled, so a piece's place does not tell
        // its shadow.
        var places = Enumerable.Range(0, s_pieces.Length).Select(i => new Vector2(-640 + 320 * i, -250)).ToArray();
        random.Shuffle(places);
        for (var i = 0; i < s_pieces.Length; i++)
            AddPiece(s_pieces[i], places[i]);
    }

    public Widget Content => _stage;

    public void Dispose() => _loaded.ForEach(picture => picture.Destroy());

    private void AddPiece(string name, Vector2 start)
    {
        var piece = _pieces.Add(
            new PictureNode(Load(name))
            {
                Name = name,
                Place = start,
                AlphaHit = 0.3f,
            }
        );
        var shadow = _shadows.Find<PictureNode>(name + " shadow");
        // One for each piece, shared by its handlers: set at the grab and read at each move.
        var grip = Vector2.Zero;

        piece.DragBegan += e =>
        {
            // Piece minus pointer, so the piece does not jump: grabbed at (100, 40) while lying at
            // (110, 50), it follows a pointer at (200, 40) to (210, 50).
            grip = piece.WorldPlace - e.Place;
            // Not to be caught again while held or gliding; only a return to the start turns this
            // on again.
            piece.CatchesPointer = false;
            _inHand.AddInPlace(piece);
            piece.ScaleTo(1.1f, 0.1f);
        };
        piece.Dragged += e => piece.WorldPlace = e.Place + grip;
        piece.DragEnded += async drop =>
        {
            _pieces.AddInPlace(piece);
            // Not awaited, so the piece shrinks while it moves.
            _ = piece.ScaleTo(1, 0.15f);
            // The two have different parents, so they are compared by world place.
            if (Vector2.Distance(piece.WorldPlace, shadow.WorldPlace) < Near)
            {
                // The target is given in the space of the parent, which is _pieces again by now.
                await piece.MoveTo(_pieces.ToLocal(shadow.WorldPlace), 0.12f);
                await piece.PopIn();
            }
            else
            {
                await piece.Sway();
                await piece.MoveTo(start, 0.35f);
                piece.CatchesPointer = true; // not before it lies still: small fingers are quick
            }
        };
        piece.PopIn();
    }

    private Picture Load(string name)
    {
        var picture = PictureLoader.LoadNow(Assets.At("pictures", name + ".png"));
        _loaded.Add(picture);
        return picture;
    }
}
