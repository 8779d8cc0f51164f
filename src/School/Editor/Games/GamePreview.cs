using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Editor;

/// <summary>
/// Runs a game's own scene beside the form. However often it is asked for, the next one opens only when the one before
/// is gone.
/// </summary>
public sealed class GamePreview(
    Layers layers,
    FrameTimes frames,
    SceneLife life,
    AdminToGameSceneManager scenes,
    ICurrentCoreAdmin current,
    RecordServices records
) : IDisposable
{
    private MiniGame? _wanted;
    private MiniGame? _running;
    private bool _isOld;
    private bool _isChanging;
    private bool _isFirstLaunch;
    private Func<PortView>? _room;

    /// <summary>The scene is there. It has not started yet.</summary>
    public event Action? Loaded;

    /// <summary>The scene's end of the link; none while none runs.</summary>
    public IAdminToGameSceneController? Bridge { get; private set; }

    /// <summary>Width divided by height of the device whose screen is shown.</summary>
    public float Ratio
    {
        get;
        set
        {
            field = value;
            Bridge?.SetAspectRatio(value);
        }
    } = 1.6f;

    /// <summary>Something else lies where it is shown.</summary>
    public bool IsCovered
    {
        get;
        set
        {
            field = value;
            Bridge?.SetCameraActive(!value);
        }
    }

    /// <summary>Opens the game's scene, or opens it anew.</summary>
    /// <param name="room">Where the form leaves room for it, asked again when the window changes.</param>
    public void Run(MiniGame game, Func<PortView> room)
    {
        if (_room is null)
            layers.Resized += Fit;
        _room = room;
        _isFirstLaunch = game != _wanted;
        Want(game);
    }

    public void Close() => Want(null);

    /// <summary>The record has changed: the game begins anew with it.</summary>
    public void Refresh()
    {
        if (_running is not { } game || Bridge is not { } bridge)
            return; // a scene that is still to come reads the record when it starts
        if (game.IsJudging)
        {
            Want(game); // the party, or what leads to it, goes with its scene
            return;
        }
        bridge.IsFirstLaunch = false; // else it speaks the task each time
        game.Reset();
        bridge.RefreshUI();
    }

    /// <summary>Only what all games share has changed, so whoever plays goes on.</summary>
    public void RefreshHeader()
    {
        Bridge?.IsFirstLaunch = false;
        Bridge?.RefreshHeader();
    }

    public void Dispose() => layers.Resized -= Fit;

    private void Want(MiniGame? game)
    {
        _wanted = game;
        _isOld = true;
        if (!_isChanging)
            life.Run(Change);
    }

    private async Task Change(CancellationToken ended)
    {
        _isChanging = true;
        try
        {
            while (_isOld)
            {
                _isOld = false;
                await Leave(ended);
                if (!_isOld && _wanted is { } game)
                    await Enter(game);
            }
        }
        finally
        {
            _isChanging = false;
        }
    }

    private async Task Leave(CancellationToken ended)
    {
        if (_running is not { } game)
            return;

        _running = null;
        Bridge = null;
        if (game == _wanted)
            game.Exit();
        else
            game.ExitEndClear();
        while (game.IsLeaving)
            await frames.NextFrame(ended);
    }

    private async Task Enter(MiniGame game)
    {
        current.SetMiniGame(game); // the scene plays the current game
        await records.Fill(game).PreparePictures();
        if (!await game.Run(isStandalone: false, isAdmin: true, isTest: false))
            return;

        _running = game;
        Bridge = scenes.GetGameSceneController(game.GameType);
        Bridge?.IsFirstLaunch = _isFirstLaunch;
        Bridge?.SetCameraActive(!IsCovered);
        Fit();
        Loaded?.Invoke();
    }

    private void Fit()
    {
        if (Bridge is not { } bridge || _room is not { } room)
            return;
        bridge.ResizeToAdmin(room());
        bridge.SetAspectRatio(Ratio);
    }
}
