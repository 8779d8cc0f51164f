namespace Zorvishek.Backend.Sample.Kinds;

/// <summary>A game without a kind. The program plays a stand-in for it, with one right and one wrong button.</summary>
public sealed class PlainGame : IGameKind
{
    public int Type => 0;
    public IReadOnlyList<string> Words => ["проба"];

    public SampleGame Make(GameLine line) =>
        new("Core.MiniGame", "Проба", "Нажми на зелёную кнопку!", [], _ => { }) { Steps = 1 };
}
