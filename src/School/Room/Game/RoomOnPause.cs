using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Room;

/// <summary>
/// The program goes to the background: the room is kept. Where several children play, it is left as well, for another one
/// may come back.
/// </summary>
public sealed class RoomOnPause(
    RoomMinigame game,
    ICurrentCoreGetter<IUser> currentUser,
    Scenes scenes,
    Clock clock,
    SceneLife life
) : IPausable
{
    private static readonly TimeSpan s_purchaseTime = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan s_purchaseCheck = TimeSpan.FromMilliseconds(100);

    void IPausable.OnPaused() => life.Run(Keep);

    void IPausable.OnResumed() { }

    private async Task Keep(CancellationToken ended)
    {
        // what is being paid belongs in the room that is kept
        for (var left = s_purchaseTime; game.IsServerLocked && left > TimeSpan.Zero; left -= s_purchaseCheck)
            await Task.Delay(s_purchaseCheck, clock, ended);

        game.Save();
        if (currentUser.Value is { Children.Count: >= 2 })
            game.Leave(() => scenes.All[0].Get<IChangeUserPopup>().OpenChangeUserPopup(forFocus: true, -1)).Unawaited();
    }
}
