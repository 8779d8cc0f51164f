namespace Zorvishek.School.MiniGames;

/// <summary>How letters are painted, and one to try.</summary>
public sealed class PaintLetterConfig : DrawLetterConfig
{
    protected override string Title => "Раскрась букву";
    protected override string Description => "Раскрась букву А!";

    protected override void SetPictures(Coloring game)
    {
        base.SetPictures(game);
        game.MaskImage = SampleContent.Drawing("А-wide.png");
        if (game is PaintLetter letter)
            letter.BorderImage = SampleContent.Drawing("А-border.png");
    }
}
