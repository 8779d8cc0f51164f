using Microsoft.Xna.Framework;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>A picture that the child drags. Let go, it glides by itself to where the rules send it.</summary>
public sealed class Item : Node, IItem
{
    /// <summary>Of the way that is left, in each fixed step.</summary>
    private const float GlideShare = 10 * FrameTimes.FixedStep;
    private const float Arrived = 0.1f;

    /// <summary>So near to its start a picture seems to rest already, and quick hands take it again.</summary>
    private const float Nearly = 4;

    /// <summary>Between the box and the picture that is about to sink into it.</summary>
    private const float RiseOverBox = 20;

    /// <summary>How far the colour of a wrong picture reaches around it.</summary>
    private const float Rim = 6;

    private const float LiftTime = 0.12f;
    private const float LiftHeight = 14;

    private readonly BoardLayers _layers;
    private Vector2 _grip;
    private Vector2? _target;
    private Vector2? _above;
    private float _lift;
    private bool _isWrong;

    public Item(int itemId, int boxId, int textureId, Picture? picture, Vector2store start, BoardLayers layers)
    {
        ItemID = itemId;
        BoxId = boxId;
        TextureId = textureId;
        Name = $"Item {itemId}";
        Start = start;
        Place = start;
        DragsAtOnce = true; // a touched picture answers, also when it is not moved
        _layers = layers;
        Picture = Add(new LoosePicture(TextureUtils.Convert2Sprite(picture)) { Anchors = Anchors.Fill });
        DragBegan += Take;
        Dragged += Follow;
        DragEnded += LetGo;
    }

    /// <summary>Asked when the child takes hold of it.</summary>
    public Func<Item, bool> AllowMove { get; init; } = _ => true;

    public event Action<Item>? Moved;
    public event Action<Item, PointerEvent>? Dropped;

    public int ItemID { get; set; }
    public int BoxId { get; set; }
    public int TextureId { get; }
    public IBox? inBoxObj { get; set; }
    public Vector2store Start { get; }
    public LoosePicture Picture { get; }

    /// <summary>Rises above a box and sinks into it, instead of gliding there straight.</summary>
    public bool SinksIntoBoxes { get; init; }
    public bool IsHeld { get; private set; }
    public bool IsMoving => _target is not null;

    public void ToStartPlace() => Glide(Start);

    public void ToBoxPlace(Vector2 target, IBox box)
    {
        Glide(target);
        if (SinksIntoBoxes && box is Box { Place.Y: var height })
            _above = new(target.X, height + RiseOverBox + Size.Y / 2);
    }

    /// <summary>As soon as it has come to rest.</summary>
    public void ShowWrong()
    {
        _isWrong = true;
        if (!IsMoving)
            Differ();
    }

    protected override void OnPhysicsStep()
    {
        if (_above is { } above)
        {
            Place = Around(Place, above, GlideShare);
            if (Vector2.DistanceSquared(Place, above) >= Arrived)
                return;
            _above = null;
            _layers.Items.Add(this); // behind the front of the box
        }
        else if (_target is { } target)
        {
            Place = Around(Place, target, GlideShare);
            var rest = Place - target;
            if (inBoxObj is null && rest.Length() < Nearly)
                CatchesPointer = true;
            if (MathF.Abs(rest.X) > Arrived || MathF.Abs(rest.Y) > Arrived)
                return;
            Place = target;
            Rest();
        }
    }

    private void Take(PointerEvent e)
    {
        if (inBoxObj is not null || !AllowMove(this))
            return;

        IsHeld = true;
        _target = null;
        _grip = WorldPlace - e.Place;
        CatchesPointer = false; // so that the pointer finds the boxes
        _layers.InHand.Add(this);
        LiftTo(1);
    }

    private void Follow(PointerEvent e)
    {
        if (!IsHeld)
            return;
        WorldPlace = e.Place + _grip;
        Moved?.Invoke(this);
    }

    private void LetGo(PointerEvent e)
    {
        if (!IsHeld)
            return;
        IsHeld = false;
        LiftTo(0);
        Dropped?.Invoke(this, e);
    }

    private void Glide(Vector2 target)
    {
        CatchesPointer = false;
        _target = target;
        _above = null;
    }

    private void Rest()
    {
        _target = null;
        CatchesPointer = true;
        _layers.Items.Add(this);
        if (inBoxObj is null)
            return;
        Picture.Height = 0;
        if (_isWrong)
            Differ();
        else
            this.Cheer();
    }

    private void Differ()
    {
        this.Sway();
        if (SinksIntoBoxes)
            return; // a frame would stick out of the box

        Add(
                new PlateNode("plate-white")
                {
                    Tint = FramedTile.Wrong.Face,
                    Anchors = Engine.Stage.Anchors.FillWithMargin(-Rim),
                }
            )
            .ToBack();
    }

    private void LiftTo(float lift)
    {
        var from = _lift;
        Animate(
                LiftTime,
                t =>
                {
                    _lift = float.Lerp(from, lift, t);
                    Picture.Nudge = new(0, LiftHeight * _lift);
                    Picture.Swell = 1 + 0.08f * _lift;
                    Picture.Height = 10 + 2 * LiftHeight * _lift;
                },
                what: Picture
            )
            .Unawaited();
    }

    /// <summary>Along an arc around the middle of the board.</summary>
    private static Vector2 Around(Vector2 from, Vector2 to, float share)
    {
        var (near, far) = (from.Length(), to.Length());
        if (near < 1 || far < 1)
            return Vector2.Lerp(from, to, share); // the middle lies in no direction

        var angle = MathF.Atan2(from.Y, from.X);
        var turn = MathF.IEEERemainder(MathF.Atan2(to.Y, to.X) - angle, MathF.Tau);
        var (sin, cos) = MathF.SinCos(angle + turn * share);
        return new Vector2(cos, sin) * float.Lerp(near, far, share);
    }
}
