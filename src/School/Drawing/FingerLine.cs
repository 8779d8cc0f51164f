using Microsoft.Xna.Framework;

namespace Zorvishek.School.Drawing;

/// <summary>
/// Turns the places of a quick finger into a line without corners: it runs in curves from the middle of each step to the
/// middle of the next, and straight to where the finger rests.
/// </summary>
public sealed class FingerLine
{
    /// <summary>Of the pieces of a curve, in the units of the places.</summary>
    private const float Piece = 6;

    private Vector2 _finger;
    private Vector2 _end;

    /// <summary>Whether the line has not quite reached the finger.</summary>
    public bool IsBehind => _end != _finger;

    public void Begin(Vector2 place) => _finger = _end = place;

    /// <summary>The corners of the line's next piece. It begins where the last one ended.</summary>
    public IEnumerable<Vector2> Follow(Vector2 place)
    {
        if (place == _finger)
            yield break;

        var (from, bend, to) = (_end, _finger, (_finger + place) / 2);
        (_finger, _end) = (place, to);
        var pieces = Math.Max(1, (int)((Vector2.Distance(from, bend) + Vector2.Distance(bend, to)) / Piece));
        for (var i = 1; i <= pieces; i++)
        {
            var share = (float)i / pieces;
            yield return Vector2.Lerp(Vector2.Lerp(from, bend, share), Vector2.Lerp(bend, to, share), share);
        }
    }

    /// <summary>The rest of the way to the finger.</summary>
    public Vector2 CatchUp() => _end = _finger;
}
