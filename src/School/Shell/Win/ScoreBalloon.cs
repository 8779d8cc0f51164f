using Microsoft.Xna.Framework;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.Shell;

/// <summary>Carries the number of popped balloons, and at last takes it to the counter.</summary>
internal sealed class ScoreBalloon : Node
{
    private static readonly Anchors s_start = Anchors.At(new(0, 1), new(128, -150));

    private readonly TextNode _scoreText;

    public ScoreBalloon()
    {
        (Active, CatchesPointer) = (false, false);
        Add(new IconNode("balloon-yellow") { Scale = new Vector2(0.85f) });
        _scoreText = Add(
            new TextNode
            {
                LetterSize = 68,
                Weight = Weight.Black,
                Colour = Palette.Rgb(0x8F4A06),
                Place = new Vector2(0, 42),
            }
        );
    }

    public int Count
    {
        set
        {
            _scoreText.Text = $"{value}";
            if (value > 0)
                _ = this.Cheer();
        }
    }

    public void Appear()
    {
        (Anchors, Active) = (s_start, true);
        _ = this.PopIn();
    }

    public void Leave() => Active = false;

    public Task<bool> FlyTo(Vector2 place, float speed)
    {
        Anchors = null; // else the next layout brings it back
        return Motions.FlyTo(this, place, speed);
    }
}
