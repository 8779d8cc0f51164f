namespace Zorvishek.School.MiniGames;

/// <summary>A word to trace.</summary>
public sealed class SamplesInWordsConfig : DrawLetterConfig
{
    protected override string Title => "Обведи слово";
    protected override string Description => "Обведи слово «дом»!";
    protected override string[] Colors => ["#2393ED"];

    protected override void SetPictures(Coloring game) => game.CorrectImage = SampleContent.Drawing("ДОМ-dots.png");
}
