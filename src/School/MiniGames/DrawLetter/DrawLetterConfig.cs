using Microsoft.Xna.Framework;
using Zorvishek.School.Drawing;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>How letters are traced, and one to try.</summary>
public class DrawLetterConfig : ColoringConfig
{
    protected override string Title => "Обведи букву";
    protected override string Description => "Обведи букву А!";
    protected override float MaxBackgroundTreshold => 0.15f;

    /// <summary>The child writes in it.</summary>
    protected override Color MaskColor => new(242, 92, 105);

    public override void SetParams(MiniGame game)
    {
        base.SetParams(game);
        if (game is DrawLetter letter)
            letter.ColoringDrawTools = [DrawTools.Brush];
    }

    protected override void SetPictures(Coloring game) => game.CorrectImage = SampleContent.Drawing("А-dots.png");
}
