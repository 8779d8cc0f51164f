using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.Drawing;

namespace Zorvishek.School.MiniGames;

/// <summary>A piece of a jigsaw.</summary>
/// <param name="Area">Where it lies in the whole picture, its tabs included.</param>
public sealed record JigsawPiece(Pixels Pixels, Rectangle Area);

/// <summary>
/// Cuts a picture into pieces that interlock. They alternate like the fields of a chess board: one has tabs on the left
/// and right, the next above and below, and where one has a tab its neighbour has the notch for it.
/// </summary>
public sealed class JigsawCutter
{
    private const int Opaque = 128;

    private readonly Pixels _picture;
    private readonly Point _count;
    private readonly Point _block;

    /// <summary>Transparent where a tab reaches out of a block above it, and right of it.</summary>
    private readonly Pixels? _up;
    private readonly Pixels? _right;
    private readonly Point _depth;

    /// <param name="count">Pieces across and down.</param>
    /// <param name="up">The shape of the tabs above. Without shapes all edges are straight.</param>
    public JigsawCutter(Pixels picture, Point count, Picture? up, Picture? right)
    {
        _picture = picture;
        _count = count;
        _block = new(picture.Width / Math.Max(1, count.X), picture.Height / Math.Max(1, count.Y));
        if (up is null || right is null || _block.X < 2 || _block.Y < 2)
            return;

        using var upper = Fitted(up);
        using var side = Fitted(right);
        (_up, _right) = (upper.Pixels, side.Pixels);
        _depth = SizeOfCut(_up, _right);

        Picture Fitted(Picture shape) => TextureUtils.ResizeTexture(shape, _block.X, _block.Y);
    }

    /// <summary>Row after row from the lowest.</summary>
    public IEnumerable<JigsawPiece> CutImage()
    {
        if (_block.X == 0 || _block.Y == 0)
            yield break; // more pieces than pixels

        for (var row = 0; row < _count.Y; row++)
        for (var column = 0; column < _count.X; column++)
            yield return Cut(column, row);
    }

    /// <summary>How far tabs reach out of their blocks.</summary>
    private static Point SizeOfCut(Pixels up, Pixels right)
    {
        var (leftmost, lowest) = (right.Width - 1, up.Height - 1);
        foreach (
            var point in Tabs(right, Enumerable.Range(1, right.Height - 2).Select(y => new Point(right.Width - 1, y)))
        )
            leftmost = Math.Min(leftmost, point % right.Width);
        foreach (var point in Tabs(up, Enumerable.Range(1, up.Width - 2).Select(x => new Point(x, up.Height - 1))))
            lowest = Math.Min(lowest, point / up.Width);
        return new(right.Width - 1 - leftmost, up.Height - 1 - lowest);
    }

    /// <summary>All pixels of what is dark at an edge.</summary>
    private static IEnumerable<int> Tabs(Pixels shape, IEnumerable<Point> edge)
    {
        var left = shape.Clone();
        var all = new Rectangle(0, 0, shape.Width, shape.Height);
        return edge.Where(pixel => left[pixel.X, pixel.Y].A < Opaque)
            .SelectMany(pixel =>
                Vector2Utils.FloodFillArea(left, pixel.X, pixel.Y, Color.White, all, AlphaMode.Likeness)
            );
    }

    private JigsawPiece Cut(int column, int row)
    {
        var tabsAside = (column + row) % 2 == 1;
        var (hasLeft, hasRight) = (column > 0, column < _count.X - 1);
        var (hasBelow, hasAbove) = (row > 0, row < _count.Y - 1);
        var aside = tabsAside ? _depth.X : 0;
        var upright = tabsAside ? 0 : _depth.Y;
        var area = new Rectangle(
            column * _block.X - (hasLeft ? aside : 0),
            row * _block.Y - (hasBelow ? upright : 0),
            _block.X + (hasLeft ? aside : 0) + (hasRight ? aside : 0),
            _block.Y + (hasBelow ? upright : 0) + (hasAbove ? upright : 0)
        );
        var piece = new Piece(Copy(area), new(column * _block.X - area.X, row * _block.Y - area.Y), _block);
        if (_up is null || _right is null)
            return new(piece.Pixels, area);

        if (hasLeft)
            piece.ShapeSide(_right, _depth.X, tabsAside, isFar: false);
        if (hasRight)
            piece.ShapeSide(_right, _depth.X, tabsAside, isFar: true);
        if (hasBelow)
            piece.ShapeEnd(_up, _depth.Y, !tabsAside, isFar: false);
        if (hasAbove)
            piece.ShapeEnd(_up, _depth.Y, !tabsAside, isFar: true);
        return new(piece.Pixels, area);
    }

    private Pixels Copy(Rectangle area)
    {
        var copy = new Pixels(area.Width, area.Height);
        for (var y = 0; y < area.Height; y++)
            _picture
                .Data.AsSpan((area.Y + y) * _picture.Width + area.X, area.Width)
                .CopyTo(copy.Data.AsSpan(y * area.Width));
        return copy;
    }

    /// <param name="Block">Where the piece's own part of the picture begins, without tabs.</param>
    private sealed record Piece(Pixels Pixels, Point Block, Point Size)
    {
        /// <summary>Cuts the left edge or, far, the right one.</summary>
        public void ShapeSide(Pixels cutter, int depth, bool isTab, bool isFar)
        {
            for (var k = 0; k < depth; k++)
            {
                var x = (isTab, isFar) switch
                {
                    (true, false) => Block.X - 1 - k,
                    (true, true) => Block.X + Size.X + k,
                    (false, false) => k,
                    (false, true) => Pixels.Width - 1 - k,
                };
                // above and below its own block the edge goes on as it ended
                var top = Block.Y == 0 ? Size.Y : Pixels.Height;
                for (var y = 0; y < top; y++)
                    Keep(x, y, cutter[Size.X - 1 - k, Math.Clamp(y - Block.Y, 0, Size.Y - 1)], isTab);
            }
        }

        /// <summary>Cuts the lower edge or, far, the upper one.</summary>
        public void ShapeEnd(Pixels cutter, int depth, bool isTab, bool isFar)
        {
            for (var k = 0; k < depth; k++)
            {
                var y = (isTab, isFar) switch
                {
                    (true, false) => Block.Y - 1 - k,
                    (true, true) => Block.Y + Size.Y + k,
                    (false, false) => k,
                    (false, true) => Pixels.Height - 1 - k,
                };
                for (var x = 0; x < Pixels.Width; x++)
                {
                    var isOwn = x >= Block.X && x < Block.X + Size.X;
                    if (isOwn || Block.X != 0)
                        Keep(x, y, cutter[isOwn ? x - Block.X : Block.X, Size.Y - 1 - k], isTab);
                }
            }
        }

        private void Keep(int x, int y, Color cutter, bool isTab)
        {
            ref var pixel = ref Pixels[x, y];
            if (pixel.A >= Opaque)
                pixel.A = cutter.A < Opaque == isTab ? byte.MaxValue : byte.MinValue;
        }
    }
}
