using Zorvishek.Engine;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.MiniGames;

/// <summary>How the pairs game looks without a lesson's wishes, and a game to try it.</summary>
public sealed class MemoryConfig : IDisposable
{
    private const string Task = "Найди одинаковые картинки!";

    private readonly Picture _back = PictureLoader.LoadNow(Assets.At("pictures", "card-back.png"));
    private readonly Picture _front = PictureLoader.LoadNow(Assets.At("pictures", "card-front.png"));

    /// <summary>Seconds to look at two different cards before they turn back.</summary>
    public float OpenTime { get; init; } = 1.5f;

    public CardLook LookOf(Picture? back) =>
        back is null ? new(new(_back), new(_front), null) : new(new(back), null, back);

    public static Memory GetMiniGame() =>
        new(-1)
        {
            Title = "Найди пары",
            Description = Task,
            Pictures = [.. SampleContent.Pictures("медведь", "лиса", "кролик", "лягушка", "сова", "кошка")],
            SoundHint = SampleContent.Speech(Task),
            CongratulationsPause = 2,
        };

    public void Dispose()
    {
        _back.Destroy();
        _front.Destroy();
    }
}
