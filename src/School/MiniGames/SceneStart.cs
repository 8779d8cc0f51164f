using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>Opens the first scene of a run. A game's scene plays the game's sample, on its own.</summary>
public sealed class SceneStart(Scenes scenes, MiniGameDataStorage kinds, IDevice device, Lazy<GameOpening> opening)
{
    public void Open(string name)
    {
        if (kinds.games.FirstOrDefault(kind => kind.SceneName == name) is not { } kind)
        {
            _ = scenes.Load(name);
            return;
        }

        var game = kind.Sample();
        game.Exiting += device.Quit; // there is no lesson to return to
        opening.Value.OpenAlone(() => Task.FromResult<MiniGame?>(game)).Unawaited();
    }
}
