using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Room;

/// <summary>The open room: has it kept after every change, leads into the shop and back, and out.</summary>
public sealed class RoomMinigame : IRoomMiniGame, IOpenRoom, IFrameStep, IDisposable
{
    private static readonly TimeSpan s_shortWait = TimeSpan.FromSeconds(1.5);

    private readonly RoomParts _parts;
    private readonly RoomTools _tools;
    private readonly RoomKeeper _keeper;
    private readonly RoomMessages _messages;
    private readonly ApiService _api;
    private readonly IFadeLogic _fade;
    private readonly ILoadWheel _wheel;
    private readonly ConnectErrorPopUp _connectError;
    private readonly SceneLife _life;
    private readonly Clock _clock;
    private int _serverLock;
    private bool _saveIsOwed;

    public RoomMinigame(
        RoomParts parts,
        RoomTools tools,
        RoomKeeper keeper,
        RoomMessages messages,
        ApiService api,
        IFadeLogic fade,
        ILoadWheel wheel,
        ConnectErrorPopUp connectError,
        SceneLife life,
        Clock clock
    )
    {
        (_parts, _tools, _keeper, _messages, _api) = (parts, tools, keeper, messages, api);
        (_fade, _wheel, _connectError, _life, _clock) = (fade, wheel, connectError, life, clock);
        parts.Brooming.Swept += SaveWhenFree;
        connectError.RoomMinigame = this;
        life.Ended.Register(ForceClear); // who lives there falls silent, and needs the scene's services for it
    }

    public Action? OnSceneLoaded { get; set; }

    public bool IsServerLocked => _serverLock != 0;

    /// <summary>Answers that are still to come find no room.</summary>
    public bool IsLeft { get; private set; }

    public void Load()
    {
        Logger.Log("RoomMinigame Load");
        _keeper.Build();
    }

    /// <summary>What the child has in its hand goes back first. During a purchase the room is kept after it.</summary>
    public void Save()
    {
        if (!_keeper.IsBuilt || IsLeft)
            return;
        if (IsServerLocked)
        {
            SaveWhenFree();
            return;
        }
        _saveIsOwed = false;
        _tools.EndPlacement();
        try
        {
            if (_keeper.Keep())
            {
                ExportToServer();
                return;
            }
            ExitHard();
            _messages.Notice(
                "Не удалось сохранить изменения в комнате. Будет использовано предыдущее сохранённое состояние. Попробуйте ещё раз."
            );
        }
        catch (IOException e)
        {
            Logger.LogException(e);
            _messages.Leave(
                "Не удалось сохранить состояние комнаты, будет использовано последнее сохранение.",
                ExitHard
            );
        }
    }

    public void SaveWhenFree() => _saveIsOwed = true;

    public void ExportToServer()
    {
        if (!_keeper.IsBuilt || IsLeft)
            return;
        if (_api.IsNetworkAvailable)
            Export().Unawaited();
        else
            _messages.Leave(
                "Не удалось отправить данные на сервер. Проверьте интернет-соединение и попробуйте ещё раз.",
                ExitHard,
                AudioDictors.Modal_25
            );
    }

    public void IncServerLock() => _serverLock++;

    public void DecServerLock() => _serverLock--;

    public void OpenStore()
    {
        if (IsServerLocked)
            return; // what is being paid must stay where it was put
        _tools.EndPlacement();
        _tools.StoreUI?.Value.Show();
        _tools.UI?.Value.Hide();
    }

    public void OpenRoom()
    {
        _tools.StoreUI?.Value.Hide();
        _tools.UI?.Value.Show();
    }

    public bool IsInStore() => _tools.StoreUI?.Value.IsShopRoomActive == true;

    public void Exit()
    {
        Save();
        ExitHard();
    }

    public void ExitHard() => Leave(OnSceneLoaded).Unawaited();

    /// <summary>The room is taken down with its scene, when the curtain hides it.</summary>
    public async Task Leave(Action? afterwards)
    {
        if (IsLeft)
            return;
        IsLeft = true;
        if (await _fade.LoadLevel(SceneNames.ZazoDuvaZado.GetDescription()))
            afterwards?.Invoke();
    }

    public void ForceClear()
    {
        IsLeft = true;
        _keeper.Clear();
        if (_connectError.RoomMinigame == this)
            _connectError.RoomMinigame = null;
    }

    public void Dispose() => _parts.Brooming.Swept -= SaveWhenFree;

    void IFrameStep.OnFrame()
    {
        if (_saveIsOwed && !IsLeft && !IsServerLocked && !_tools.IsPlacing())
            Save();
    }

    private async Task Export()
    {
        var sending = _keeper.Send();
        if (!_parts.Brooming.IsBrooming())
            await LetChildWait(sending);
        try
        {
            await sending;
            Logger.Log("<color=blue> ROOM SAVED </color>");
        }
        catch (RequestException)
        {
            _messages.Notice(
                "Не удалось сохранить данные на сервере. Проверьте интернет-соединение и попробуйте ещё раз.",
                AudioDictors.Modal_25
            );
        }
    }

    /// <summary>It sees that it has to: else a silent server looks like a room that is broken. Who leaves does not wait.</summary>
    private async Task LetChildWait(Task sending)
    {
        var gone = Task.Delay(Timeout.Infinite, _life.Ended);
        using (_wheel.ShowLoadWheel(transparent: true))
            await Task.WhenAny(sending, gone, Task.Delay(s_shortWait, _clock, _life.Ended));
        if (sending.IsCompleted || IsLeft)
            return;
        using (_wheel.ShowLoadWheel())
            await Task.WhenAny(sending, gone);
    }
}
