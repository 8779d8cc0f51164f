using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Forms;

/// <summary>
/// Entries on a wheel; the one in the middle is chosen. Turned by finger, mouse wheel, arrow keys or a tap on an entry.
/// </summary>
public class EntryWheel : Widget, IFollowsFinger
{
    private const int Cell = 76;
    private const float Friction = 10;

    private readonly FingerDrag _drag;
    private float _position;
    private int _rest;
    private int _passing;
    private bool _turns;

    public EntryWheel()
    {
        ClipToBounds = true;
        Width = 200;
        Height = Cell * 3;
        _drag = new FingerDrag(this);
        _drag.Moved += way => TurnTo(_position - way.Y / Cell);
        _drag.Ended += speed => RollTo(_position - speed.Y / Cell / Friction);
    }

    /// <summary>An entry has come to rest in the middle, or the program has jumped to it.</summary>
    public event Action<int>? Selected;

    /// <summary>Called while the wheel turns, for each entry that passes the middle.</summary>
    public Action? Tick { get; set; }

    /// <summary>The entry in the middle stands out.</summary>
    public bool HighlightsSelected { get; set; } = true;

    public IReadOnlyList<string> Entries { get; private set; } = [];
    public int SelectedIndex { get; private set; }

    /// <summary>The entry in the middle, or the one that a turning wheel will bring there.</summary>
    public int Target => _turns ? _rest : _passing;
    public bool IsTurning => _turns || _drag.IsDragging;
    public bool FollowsAcross => false;
    public bool FollowsDown => Entries.Count > 1;

    /// <summary>Replaces the entries without selecting one. A wheel that somebody turns meanwhile turns on.</summary>
    /// <param name="selected">None: the place that was selected, or the last one there is.</param>
    public void SetEntries(IEnumerable<string> entries, int? selected = null)
    {
        Entries = [.. entries];
        var last = Math.Max(0, Entries.Count - 1);
        SelectedIndex = Math.Clamp(selected ?? SelectedIndex, 0, last);
        _rest = Math.Min(_rest, last);
        _position = IsTurning ? Math.Min(_position, last) : SelectedIndex;
        _passing = (int)MathF.Round(_position);
        WidgetFrames.Redraw();
    }

    /// <summary>Is there at once, without a tick, and selects.</summary>
    public void JumpTo(int index)
    {
        _turns = false;
        _passing = index;
        TurnTo(index);
        Select();
    }

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        if (_drag.IsDragging || _turns || LocalTouchY is not { } y)
            return;
        var tapped = SelectedIndex + (int)MathF.Round((y - Bounds.Height / 2f) / Cell);
        if (tapped != SelectedIndex && tapped >= 0 && tapped < Entries.Count)
            RollTo(tapped);
    }

    public override void OnMouseWheel(float delta)
    {
        base.OnMouseWheel(delta);
        RollTo((_turns ? _rest : SelectedIndex) - Math.Sign(delta));
    }

    public override void OnKeyDown(Keys key)
    {
        base.OnKeyDown(key);
        if (key is Keys.Up or Keys.Down)
            RollTo((_turns ? _rest : SelectedIndex) + (key == Keys.Down ? 1 : -1));
    }

    public override void InternalRender(RenderContext context)
    {
        var bounds = ActualBounds;
        var font = Theme.Current.Letters.Get(Weight.Heavy, 36);
        var batch = context.SmoothBatch();
        if (HighlightsSelected)
            Theme.Current.Band.Draw(context, new Rectangle(bounds.X, bounds.Center.Y - Cell / 2, bounds.Width, Cell));
        var half = bounds.Height / 2f / Cell + 1;
        for (var i = Math.Max(0, (int)(_position - half)); i < Math.Min(Entries.Count, _position + half); i++)
        {
            var away = Math.Abs(i - _position);
            var size = font.MeasureString(Entries[i]);
            var place = new Vector2(
                bounds.Center.X - size.X / 2,
                bounds.Center.Y + (i - _position) * Cell - font.LineHeight / 2f
            );
            var color = HighlightsSelected && away < 0.5f ? Palette.Ink : Palette.Second;
            var pixel = context.Transform.Apply(place);
            font.DrawText(
                batch,
                Entries[i],
                new Vector2(MathF.Round(pixel.X), MathF.Round(pixel.Y)),
                color * (Math.Clamp(1.2f - away * 0.5f, 0, 1) * context.Opacity),
                scale: context.Transform.Scale
            );
        }
    }

    protected override bool AcceptsMouseWheel => true;

    private float? LocalTouchY => Desktop is { PreviousTouchPosition: { } touch } ? ToLocal(touch.ToVector2()).Y : null;

    private void TurnTo(float position)
    {
        _position = Math.Clamp(position, 0, Math.Max(0, Entries.Count - 1));
        var passing = (int)MathF.Round(_position);
        if (passing != _passing)
            Tick?.Invoke();
        _passing = passing;
        WidgetFrames.Redraw();
    }

    /// <summary>Rolls to an entry and selects it. A turning wheel changes its mind.</summary>
    private void RollTo(float entry)
    {
        _rest = Math.Clamp((int)MathF.Round(entry), 0, Math.Max(0, Entries.Count - 1));
        if (_turns)
            return;
        _turns = true;
        WidgetFrames.Animate(Roll);
    }

    private bool Roll(float seconds)
    {
        if (_drag.IsDragging || !_turns)
            return _turns = false;

        TurnTo(float.Lerp(_position, _rest, 1 - MathF.Exp(-Friction * seconds)));
        if (Math.Abs(_position - _rest) > 0.01f)
            return true;

        _turns = false;
        TurnTo(_rest);
        Select();
        return false;
    }

    private void Select()
    {
        SelectedIndex = _passing;
        if (SelectedIndex < Entries.Count)
            Selected?.Invoke(SelectedIndex);
    }
}
