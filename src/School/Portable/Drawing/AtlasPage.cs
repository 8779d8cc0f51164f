using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Effects;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.Portable;

/// <summary>One large texture with a cell for each of 64 small ones, so that all that use them are drawn at once.</summary>
public sealed class AtlasPage(TargetPainter painter) : IDisposable
{
    private const int Side = 1024;
    private const int CellsAcross = 8;
    private const int Cell = Side / CellsAcross;

    private readonly Dictionary<Texture2D, Vector4> _cache = [];
    private readonly RenderTarget2D _target = new(
        painter.Device,
        Side,
        Side,
        mipMap: false,
        SurfaceFormat.Color,
        DepthFormat.None,
        preferredMultiSampleCount: 0,
        RenderTargetUsage.PreserveContents
    );
    private int _taken;

    public Texture2D Texture => _target;

    public bool IsFull => _taken == CellsAcross * CellsAcross;

    public void Clear()
    {
        painter.Clear([new(_target)], Color.White);
        _cache.Clear();
        _taken = 0;
    }

    public bool CheckCache(Texture2D texture, out Vector4 texCoords) => _cache.TryGetValue(texture, out texCoords);

    /// <summary>Paints the texture into the next free cell, row by row, upside down as the batches expect it.</summary>
    /// <returns>The cell: its corner and size in shares of the page.</returns>
    public Vector4 AddTexture(Texture2D texture, Effect blit)
    {
        RoomUtility.HardAssert(!IsFull, "Dynamic atlas, failed to blit: the page is full!");
        var (x, y) = (_taken % CellsAcross, _taken / CellsAcross);
        _taken++;

        blit.Parameters["_MainTex"].SetValue(texture);
        painter.Device.SamplerStates[0] = SamplerState.LinearClamp;
        painter.On([new(_target)], () => painter.Paint(blit, new Area(x * Cell, y * Cell, Cell, Cell)));
        return _cache[texture] = new Vector4(x, CellsAcross - 1 - y, 1, 1) / CellsAcross;
    }

    public void Dispose() => _target.Dispose();
}
