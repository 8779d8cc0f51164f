using static Zorvishek.School.Core.UI_Effects;

namespace Zorvishek.School.MiniGames;

public sealed class BuildConstructInstaller()
    : GameInstaller<BuildConstruct, BuildConstructGameView>(
        new("Собери фигуру", "BuildConstruct", id => new BuildConstruct(id), GetMiniGame)
        {
            Sounds =
            {
                [1] = General_5_0, // a part in its place
                [2] = General_7_0, // the whole figure
            },
        }
    )
{
    private const string Task = "Собери снеговика!";

    /// <summary>Below the middle of the screen, since the header covers its upper edge.</summary>
    private const float Middle = -75;

    private static readonly (string Part, float X, float Y)[] s_snowman =
    [
        ("big-ball", 0, -134),
        ("middle-ball", -1, 29),
        ("head", 13, 142),
        ("scarf", 5, 28),
        ("bucket", 0, 232),
    ];

    private static BuildConstruct GetMiniGame() =>
        new(-1)
        {
            Title = "Собери фигуру",
            Description = Task,
            SoundHint = SampleContent.Speech(Task),
            CongratulationsPause = 2,
            Background = SampleContent.Asset("figure/ground", 10),
            Elements = [.. s_snowman.Select((part, i) => SampleContent.Asset($"figure/{part.Part}", i + 1))],
            TargetPlaces = [.. s_snowman.Select(part => new Vector2store(part.X, part.Y + Middle))],
        };
}
