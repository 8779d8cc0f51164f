using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>Opens the first scene of a run. A game's scene plays the game's sample, on its own.</summary>
public sealed class SceneStart(
    Scenes scenes,
    MiniGameDataStorage kinds,
    IStandaloneGame standalone,
    IDevice device,
    Lazy<RecordServices> records
)
{
    public void Open(string name)
    {
        if (kinds.games.FirstOrDefault(kind => kind.SceneName == name) is not { } kind)
        {
            _ = scenes.Load(name);
            return;
        }

        var game = records.Value.Fill(kind.Sample());
        standalone.SetStandAloneGame(game);
        game.Exiting += device.Quit; // there is no lesson to return to
        game.Run(onSceneLoaded: null, isStandalone: true, isAdmin: false, isTest: false);
    }
}
