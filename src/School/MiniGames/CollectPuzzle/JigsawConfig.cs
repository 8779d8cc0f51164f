using Zorvishek.Engine;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.MiniGames;

/// <summary>The usual shape of the pieces, and a jigsaw to try.</summary>
public static class JigsawConfig
{
    private const string Task = "Собери осенний лес!";

    /// <summary>Dark where the tabs above and right of a block are.</summary>
    public static Picture DefaultForm => field ??= Load("tabs-form");

    /// <summary>Dark around what of that belongs to the tab above.</summary>
    public static Picture UpMask => field ??= Load("tabs-up");
    public static Picture RightMask => field ??= Load("tabs-right");

    public static CollectPuzzle GetMiniGame() =>
        new(-9)
        {
            Title = "Пазл",
            Description = Task,
            Image = SampleContent.Drawing("forest.jpg"),
            PictureSize = new(680, 510),
            SizeInQuad = new(3, 2),
            SoundHint = SampleContent.Speech(Task),
            CongratulationsPause = 2,
        };

    private static Picture Load(string name) => PictureLoader.LoadNow(Assets.At("pictures", name + ".png"));
}
