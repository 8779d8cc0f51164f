using Microsoft.Xna.Framework;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;

namespace Zorvishek.School.MiniGames;

/// <summary>Lets the check button call for a tap: it bobs in a light of its own.</summary>
internal sealed class CheckCall(PressButton button, PictureBox glow, SceneLife life, WidgetMotions motions)
{
    /// <summary>Seconds in which a child may still change its mind.</summary>
    private const float After = 1.5f;

    public bool IsOn
    {
        get;
        set
        {
            if (value == field)
                return;
            field = value;
            life.Run(value ? Call : CalmDown);
        }
    }

    private async Task Call(CancellationToken sceneEnded)
    {
        if (!await motions.Run(button, After, static _ => { }, sceneEnded))
            return; // calmed down before it began
        glow.Visible = true;
        await motions.Bob(button, sceneEnded);
    }

    private Task CalmDown(CancellationToken sceneEnded)
    {
        glow.Visible = false;
        return motions.Slide(button, new Point(button.Left, 0), 0.16f, sceneEnded);
    }
}
