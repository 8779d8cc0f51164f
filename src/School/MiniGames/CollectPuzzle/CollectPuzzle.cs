using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>
/// A jigsaw. On the board lie pale silhouettes of its pieces, and the child drags each piece onto its own. The boxes are cut
/// anew from the picture, so none of them is stored.
/// </summary>
[StoredAs("MiniGames.MovingObjects.CollectPuzzle")]
public sealed class CollectPuzzle : MiniGameMovingBase
{
    private const float LeastPiece = 60;
    private const float SilhouetteLight = 1.2f;
    private const float SilhouetteShift = 0.2f;
    private const float SilhouetteAlpha = 0.36f;

    private (Picture? Image, Picture? Form, Point Count) _cut;

    public CollectPuzzle()
        : base(-1) { }

    public CollectPuzzle(int id)
        : base(id) { }

    public override bool showReady { get; set; } = true;

    /// <summary>The shape of the pieces: dark tabs at the upper and right edges. Without one the pieces get the usual one.</summary>
    public TextureData? Cutter { get; set; } = new();
    public TextureData? Image { get; set; } = new();

    /// <summary>Of the whole picture on the screen.</summary>
    public Vector2store? PictureSize { get; set; } = new(650, 650);

    /// <summary>Pieces across and down.</summary>
    public Vector2store? SizeInQuad { get; set; } = new(2, 2);
    public override List<Vector2store> ItemPlaces { get; set; } = [];

    /// <summary>
    /// Pieces in a row, or rows: as many as fingers can take. The whole picture in one piece would have no room beside itself.
    /// </summary>
    /// <param name="length">Of the picture in this direction.</param>
    /// <param name="beside">Pieces in the other one.</param>
    public static Bounds CountBounds(float length, float beside) =>
        new(beside > 1 ? 1 : 2, MathF.Floor(length / LeastPiece));

    /// <summary>The pieces need their room beside it.</summary>
    public Bounds WidthBounds => new(Math.Max(300, (SizeInQuad?.X ?? 1) * LeastPiece), 860);
    public Bounds HeightBounds => new(Math.Max(200, (SizeInQuad?.Y ?? 1) * LeastPiece), 650);

    public override GameType GameType => GameType.Game9;
    public override bool AutoPlaceOnly => true;

    /// <summary>As many on the left as on the right, so that no piece covers another.</summary>
    public override int PlaceToCreate => ItemsToBoxCount + ItemsToBoxCount % 2;

    public override Vector2 ScaleItem =>
        Image?.Texture is { } picture && PictureSize is { } size
            ? size / new Vector2(picture.Width, picture.Height)
            : Vector2.One;

    /// <summary>Pieces and silhouettes are touched by their shapes.</summary>
    public override float BoxAlphaHit => 0.3f;
    public override float ItemAlphaHit => 0.5f;

    public override Vector2 SizeOf(TextureData picture, Vector2store? factor) =>
        picture.Texture is { } shown ? new(shown.Width, shown.Height) : Vector2.Zero;

    public override void FitNumbers()
    {
        base.FitNumbers();
        SizeInQuad ??= new(2, 2);
        SizeInQuad.X = MathF.Round(CountBounds(WidthBounds.Most, SizeInQuad.Y).Fit(SizeInQuad.X));
        SizeInQuad.Y = MathF.Round(CountBounds(HeightBounds.Most, SizeInQuad.X).Fit(SizeInQuad.Y));
        PictureSize ??= new(650, 650);
        // smaller in both directions, or the picture would lose its shape
        var scale = Math.Min(1, Math.Min(WidthBounds.Most / PictureSize.X, HeightBounds.Most / PictureSize.Y));
        (PictureSize.X, PictureSize.Y) = (
            WidthBounds.Fit(PictureSize.X * scale),
            HeightBounds.Fit(PictureSize.Y * scale)
        );
    }

    public override void Reset()
    {
        CutAnew();
        base.Reset();
    }

    /// <summary>Frees the pieces. The next attempt cuts new ones.</summary>
    public void FreePieces()
    {
        foreach (var box in Boxes)
        foreach (var picture in box.Items.Append(box.BackImage))
            picture.TryDestroyTexture();
        Boxes = [];
        _cut = default;
    }

    public override object Clone()
    {
        var copy = (CollectPuzzle)base.Clone();
        copy.Cutter = TextureUtils.CloneTextureData(Cutter);
        copy.Image = TextureUtils.CloneTextureData(Image);
        copy.PictureSize = PictureSize?.CloneVector2Store();
        copy.SizeInQuad = SizeInQuad?.CloneVector2Store();
        copy.Boxes = []; // the pieces are the original's own
        copy._cut = default;
        return copy;
    }

    private void CutAnew()
    {
        var form = Cutter is { IsBlank: false, Texture: { } own } ? own : JigsawConfig.DefaultForm;
        var cut = (Image?.Texture, form, (Point)(SizeInQuad ?? new()));
        if (cut == _cut)
            return;

        FreePieces();
        _cut = cut;
        Boxes = [new()];
        if (Image?.Texture is not { } picture)
            return;

        using var up = Mask(form, JigsawConfig.UpMask);
        using var right = Mask(form, JigsawConfig.RightMask);
        var cutter = new JigsawCutter(picture.Pixels, _cut.Count, up, right);
        var middle = new Vector2(picture.Width, picture.Height) / 2;
        foreach (var piece in cutter.CutImage())
        {
            var place = piece.Area.Location.ToVector2() + piece.Area.Size.ToVector2() / 2 - middle;
            Boxes.Add(
                new()
                {
                    BackImage = Record(Silhouette(piece.Pixels)),
                    Items = [Record(new Picture(piece.Pixels))],
                    Place = place,
                }
            );
        }

        TextureData Record(Picture texture) => new() { ID = Boxes.Count, Texture = texture };
    }

    private static Picture Mask(Picture form, Picture mask)
    {
        var shape = new Picture(form.Pixels.Clone());
        TextureUtils.AlphaMask(shape, mask);
        return shape;
    }

    private static Picture Silhouette(Pixels piece)
    {
        var silhouette = new Picture(piece.Clone());
        TextureUtils.GrayScale(silhouette, SilhouetteLight, SilhouetteShift, SilhouetteAlpha);
        return silhouette;
    }

    // cut anew at every start, so there is nothing to store or to restore

    [NotStored]
    public override List<TextureData?> BoxesFront
    {
        get => [];
        set { }
    }

    [NotStored]
    public override List<TextureData?> BoxesBack
    {
        get => [];
        set { }
    }

    [NotStored]
    public override Dictionary<int, List<int>> BoxesItemsRef
    {
        get => [];
        set { }
    }

    [NotStored]
    public override List<TextureData?> BoxesItems
    {
        get => [];
        set { }
    }

    [NotStored]
    public override List<Vector2store> BoxPlaces
    {
        get => [];
        set { }
    }

    [NotStored]
    public override List<int>? BoxFrontSkip
    {
        get => [];
        set { }
    }

    [NotStored]
    public override List<int>? BoxBackSkip
    {
        get => [];
        set { }
    }

    /// <summary>On both sides of the picture.</summary>
    [NotStored]
    public override bool IsVerticalPlaced
    {
        get => true;
        set { }
    }

    /// <summary>Of a piece without its tabs, before the whole board is scaled.</summary>
    [NotStored]
    public override Vector2store? ItemSize
    {
        get =>
            Image?.Texture is { } picture && SizeInQuad is { X: > 0, Y: > 0 } count
                ? new Vector2(picture.Width, picture.Height) / count
                : UsualSize;
        set { }
    }

    [NotStored]
    public override Vector2store? BoxSize
    {
        get => ItemSize;
        set { }
    }
}
