using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Room;

/// <summary>Four arrows on the floor around a thing that can be moved.</summary>
public sealed class RoomPlacerArrow : IFrameStep, IDisposable
{
    private const float Height = 1.05f;
    private const float GrowRate = 10;
    private const float ShrinkRate = 24;

    private static readonly Vector4 s_yellow = new Color(0xFF, 0xC0, 0x2E).ToVector4();

    private readonly IRoomManipulator _manipulator;
    private readonly FrameTimes _frames;
    private readonly Mesh _mesh = Arrow(0.34f);
    private readonly Mesh _rim = Arrow(0.46f);
    private readonly Node _group;
    private readonly Node[] _arrows;
    private float _scale;

    public RoomPlacerArrow(WorldView view, IRoomManipulator manipulator, FrameTimes frames)
    {
        (_manipulator, _frames) = (manipulator, frames);
        _group = view.Root.Add(new Node("Arrows") { Active = false });
        var (yellow, white) = (Paint(s_yellow), Paint(Vector4.One));
        _arrows = [.. Enumerable.Range(0, 4).Select(_ => _group.Add(new Node("Arrow")))];
        for (var i = 0; i < 4; i++)
        {
            _arrows[i].LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.Up, MathHelper.PiOver2 * i);
            _arrows[i].Add(new Node { Renderer = new MeshRenderer(_rim, white) });
            _arrows[i].Add(new Node { Renderer = new MeshRenderer(_mesh, yellow), LocalPosition = new(0, 0.02f, 0) });
        }
    }

    public void Dispose()
    {
        _mesh.Dispose();
        _rim.Dispose();
    }

    void IFrameStep.OnFrame()
    {
        var target = _manipulator.GetTarget();
        var isShown = target is not null && !target.Is(RoomObjectSubCategory.VariousCurtain);
        if (isShown)
            Surround(target!);
        var rate = isShown ? GrowRate : ShrinkRate;
        _scale += ((isShown ? 1 : 0) - _scale) * Math.Min(1, _frames.Delta * rate);
        _group.Active = _scale > 0.01f;
        foreach (var arrow in _arrows)
            arrow.LocalScale = new Vector3(MathF.Round(_scale, 2)); // at rest nothing is drawn anew
    }

    /// <summary>Points towards +z.</summary>
    private static Mesh Arrow(float size) =>
        new(
            [new(0, 0, size), new(size, 0, -size * 0.7f), new(-size, 0, -size * 0.7f)],
            [Vector2.Zero, Vector2.Zero, Vector2.Zero],
            [0, 1, 2]
        );

    private static Material Paint(Vector4 colour) => new(Shader.Find("Room/Toy")!) { Color = colour };

    private void Surround(IRoomObject target)
    {
        RoomObjectPrototypeUtility.GetBounds(target, out var centre, out var half);
        _group.LocalPosition = centre with { Y = Height };
        _arrows[0].LocalPosition = new(0, 0, half.Z + 1);
        _arrows[1].LocalPosition = new(half.X + 1, 0, 0);
        _arrows[2].LocalPosition = new(0, 0, -half.Z - 1);
        _arrows[3].LocalPosition = new(-half.X - 1, 0, 0);
    }
}
