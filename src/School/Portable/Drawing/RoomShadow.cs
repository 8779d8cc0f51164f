using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Myra;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Portable;

/// <summary>
/// Tells the shaders where the room is: a texture with a pixel for each cell of the ground. Floor and walls are laid for
/// the largest room, and end where this one does.
/// </summary>
public sealed class RoomShadow : IRoomShadow, IDisposable
{
    private const int LargestRoom = 36;

    private readonly WorldView _view;
    private Texture2D? _texture;

    public RoomShadow(WorldView view)
    {
        _view = view;
        Initialize(LargestRoom, LargestRoom);
    }

    public int Width { get; private set; }
    public int Height { get; private set; }

    /// <summary>Row by row, the farthest first: grid row y is row <see cref="Height"/> - 1 - y.</summary>
    public float[] ShadowMask { get; private set; } = [];

    /// <summary>How dark the floor is at the foot of the walls.</summary>
    public float ScaleFactor { get; set; } = 1;

    public void Initialize(int width, int height)
    {
        (Width, Height, ShadowMask) = (width, height, new float[width * height]);
        _texture?.Dispose();
        _texture = null;
        RenderShadowTexture();
    }

    public void SetRegion(int x, int y, int width, int height, float value)
    {
        for (var row = Math.Max(0, y); row < Math.Min(Height, y + height); row++)
        for (var column = Math.Max(0, x); column < Math.Min(Width, x + width); column++)
            ShadowMask[column + (Height - 1 - row) * Width] = value;
    }

    public void RenderShadowTexture()
    {
        _texture ??= new Texture2D(MyraEnvironment.GraphicsDevice, Width, Height) { Name = "Room Shadow Map" };
        _texture.SetData(Array.ConvertAll(ShadowMask, share => new Color(share, share, share)));
        _view.Globals.Set("_RoomShadow", _texture);
        _view.Globals.Set("_RoomShadowSize", new Vector4(Width, Height, 0, 0));
        _view.Globals.Set("_RoomShadowScaleFactor", ScaleFactor);
        _view.Redraw();
    }

    public void Dispose() => _texture?.Dispose();
}
