using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

/// <summary>
/// The eye that looks into the child's room, and the one place that knows how the world, the view, the canvas and the
/// window lie to one another. The world is left-handed, y up: facing +z, +x is on the right. MonoGame's own view matrices
/// are right-handed and would show it as in a mirror. Seen through this camera the front of a face winds the other way
/// round than in the model.
/// </summary>
public sealed class WorldCamera
{
    public Vector3 Place { get; set; }

    /// <summary>Degrees about the vertical axis: 0 faces +z, 90 faces +x.</summary>
    public float Yaw
    {
        get;
        set
        {
            field = value;
            Turn();
        }
    }

    /// <summary>Degrees; positive ones look down.</summary>
    public float Pitch
    {
        get;
        set
        {
            field = value;
            Turn();
        }
    }

    /// <summary>Half the height of what is seen, in the world's units.</summary>
    public float Size { get; set; } = 5;

    public float Near { get; set; } = 0.3f;
    public float Far { get; set; } = 1000;

    /// <summary>Where the picture is in the window, in pixels from the upper left corner.</summary>
    public Rectangle Window { get; set; } = new(0, 0, 1280, 800);

    // asked for hundreds of things in each frame, so they are not worked out anew
    public Vector3 Forward { get; private set; } = Vector3.UnitZ;
    public Vector3 Right { get; private set; } = Vector3.UnitX;
    public Vector3 Up { get; private set; } = Vector3.UnitY;

    /// <summary>How far the eye is from the world's middle, in whole pixels to the right and down.</summary>
    internal Point Way =>
        new(
            (int)MathF.Round(Vector3.Dot(Place, Right) * PixelsPerUnit),
            -(int)MathF.Round(Vector3.Dot(Place, Up) * PixelsPerUnit)
        );

    private float PixelsPerUnit => Window.Height / 2f / Size;

    private Vector3 DrawnPlace
    {
        get
        {
            var way = Way.ToVector2() / PixelsPerUnit;
            return Right * way.X - Up * way.Y + Forward * Vector3.Dot(Place, Forward);
        }
    }

    /// <summary>In the camera's own space x is right, y up, and it looks along negative z.</summary>
    public Matrix CameraToWorld => From(Place);

    public Matrix View => Matrix.Invert(CameraToWorld);

    /// <summary>
    /// The view as it is drawn. It glides by whole pixels, so that what was drawn before can glide along.
    /// </summary>
    internal Matrix DrawnView => Matrix.Invert(From(DrawnPlace));

    public Matrix Projection => Matrix.CreateOrthographic(Size * 2 * Window.Width / Window.Height, Size * 2, Near, Far);

    /// <summary>From (0, 0) at the lower left of the picture to (1, 1) at its upper right.</summary>
    public Vector2 ToViewport(Vector3 world)
    {
        var clip = Vector3.Transform(world, View * Projection);
        return new Vector2(clip.X + 1, clip.Y + 1) / 2;
    }

    /// <summary>On a canvas that lies over the picture: counted from its middle, y up.</summary>
    public Vector2 ToCanvas(Vector3 world, Vector2 canvasSize) => (ToViewport(world) - new Vector2(0.5f)) * canvasSize;

    /// <summary>In pixels from the window's upper left corner.</summary>
    public Vector2 ToScreen(Vector3 world)
    {
        var share = ToViewport(world);
        return new Vector2(Window.X + share.X * Window.Width, Window.Y + (1 - share.Y) * Window.Height);
    }

    /// <summary>Into the world through a pixel of the window. It starts where the picture does, at <see cref="Near"/>.</summary>
    public Ray RayThrough(Vector2 screen)
    {
        var across = ((screen.X - Window.X) / Window.Width * 2 - 1) * Size * Window.Width / Window.Height;
        var up = (1 - (screen.Y - Window.Y) / Window.Height * 2) * Size;
        return new Ray(Place + Right * across + Up * up + Forward * Near, Forward);
    }

    /// <summary>The pixels of the window behind which a box of the world lies.</summary>
    public Rectangle ToScreen(BoundingBox box)
    {
        var (middle, half) = ((box.Min + box.Max) / 2, (box.Max - box.Min) / 2);
        var unit = PixelsPerUnit;
        var reach = new Vector2(Reach(Right), Reach(Up)) * unit;
        var way = middle - DrawnPlace;
        var at = new Vector2(
            Window.X + Window.Width / 2f + Vector3.Dot(way, Right) * unit,
            Window.Y + Window.Height / 2f - Vector3.Dot(way, Up) * unit
        );
        var (from, to) = (at - reach, at + reach);
        var corner = new Point((int)MathF.Floor(from.X), (int)MathF.Floor(from.Y));
        return new Rectangle(corner, new Point((int)MathF.Ceiling(to.X), (int)MathF.Ceiling(to.Y)) - corner);

        float Reach(Vector3 axis) =>
            MathF.Abs(axis.X) * half.X + MathF.Abs(axis.Y) * half.Y + MathF.Abs(axis.Z) * half.Z;
    }

    private Matrix From(Vector3 place) =>
        new(new Vector4(Right, 0), new Vector4(Up, 0), new Vector4(-Forward, 0), new Vector4(place, 1));

    private void Turn()
    {
        var (sinYaw, cosYaw) = MathF.SinCos(MathHelper.ToRadians(Yaw));
        var (sinPitch, cosPitch) = MathF.SinCos(MathHelper.ToRadians(Pitch));
        Forward = new Vector3(sinYaw * cosPitch, -sinPitch, cosYaw * cosPitch);
        Right = new Vector3(cosYaw, 0, -sinYaw);
        Up = Vector3.Cross(Forward, Right);
    }
}
