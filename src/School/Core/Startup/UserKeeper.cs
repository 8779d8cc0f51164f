using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;

namespace Zorvishek.School.Core;

/// <summary>Saves the account when the program leaves the screen. A game being played is not disturbed.</summary>
public sealed class UserKeeper : IDisposable
{
    private readonly Scenes _scenes;
    private readonly ICurrentCoreGetter<IUser> _user;
    private readonly ICurrentCoreGetter<IMiniGame> _game;
    private readonly IDevice _device;

    public UserKeeper(Scenes scenes, ICurrentCoreGetter<IUser> user, ICurrentCoreGetter<IMiniGame> game, IDevice device)
    {
        _scenes = scenes;
        _user = user;
        _game = game;
        _device = device;
        device.Paused += TrySaveUser;
        device.Quitting += TrySaveUser;
    }

    public void Dispose()
    {
        _device.Paused -= TrySaveUser;
        _device.Quitting -= TrySaveUser;
    }

    private void TrySaveUser()
    {
        Logger.Log($"The program leaves the screen in {_scenes.ActiveName}");
        if (_scenes.ActiveName == nameof(SceneNames.AdminPanel) || _game.Value?.IsPlaying() == true)
            return;

        try
        {
            _user.Value?.Save();
        }
        catch (Exception e) // the program goes on to pause or end
        {
            Logger.LogException(e);
        }
    }
}
