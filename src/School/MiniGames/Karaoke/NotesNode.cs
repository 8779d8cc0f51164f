/*
 * Launches tinted music icons one at a time while IsPlaying is true: OnFrame counts a rest down
 * and starts Fly, which moves and fades one icon and then destroys it.
 */
using Microsoft.Xna.Framework;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.MiniGames;

/// <summary>Notes rise one after the other while there is music and nobody sings.</summary>
internal sealed class NotesNode : Node
{
    private const float Pause = 0.7f;
    private const float FlyTime = 2.4f;
    private const float Aside = 90;
    private const float NoteSize = 84;

    private static readonly Color[] s_colours =
    [
        Palette.Rgb(0x7A56E5),
        Palette.Rgb(0xF25C69),
        Palette.Rgb(0x2393ED),
        Palette.Rgb(0xF4762A),
    ];

    private float _rest;
    private int _count;

    public bool IsPlaying { get; set; }

    /// <summary>How high they fly.</summary>
    public float Rise { get; set; }

    protected override void OnFrame(float seconds)
    {
        // Runs on while nothing plays, so after 0.7 s of silence the next note starts at once.
        _rest -= seconds;
        if (!IsPlaying || _rest > 0)
            return;

        _rest = Pause;
        Fly(Add(new IconNode("icon-music") { Size = new(NoteSize), Tint = s_colours[_count % s_colours.Length] }));
        _count++;
    }

    private async void Fly(Node note)
    {
        // Read before the first await, so OnFrame may raise _count right after. Note 0 starts at
        // -90 and swings to 0 halfway; note 1 starts at 0 and swings to -90.
        var (start, side) = ((_count % 3 - 1) * Aside, _count % 2 == 0 ? Aside : -Aside);
        await note.Animate(
            FlyTime,
            t =>
            {
                note.Place = new(start + side * MathF.Sin(t * MathF.PI), Rise * t);
                // Full from t = 0.25 to 0.75, zero at both ends.
                note.Opacity = Math.Min(1, 4 * Math.Min(t, 1 - t));
            }
        );
        note.Destroy();
    }
}
