using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.School.Room;

/// <summary>
/// Opens the child's room, keeps it after every change, and leaves it. Nothing is kept before the whole room stands: half
/// a room must not take the place of a whole one.
/// </summary>
public sealed class RoomMinigame : IRoomMiniGame, IOpenRoom, IFrameStep, IDisposable
{
    private readonly RoomParts _parts;
    private readonly RoomTools _tools;
    private readonly RoomSaveFile _saveFile;
    private readonly PurchaseBook _book;
    private readonly RoomPaths _paths;
    private readonly RoomCopies _copies;
    private readonly RoomRecorder _recorder;
    private readonly RoomMessages _messages;
    private readonly ICurrentCoreGetter<IChild> _currentChild;
    private readonly ApiService _api;
    private readonly IFadeLogic _fade;
    private readonly ILoadWheel _wheel;
    private readonly ConnectErrorPopUp _connectError;
    private readonly RoomLoadingTime _loadingTime;
    private readonly SceneLife _life;

    /// <summary>Until everything stands in its place, or the way back is offered.</summary>
    private readonly IDisposable _curtain;
    private int _childID;
    private int _serverLock;
    private bool _receivedBytesCorrect = true;
    private bool _isBuilt;
    private bool _quiting;
    private bool _saveIsOwed;

    public RoomMinigame(
        RoomParts parts,
        RoomTools tools,
        RoomSaveFile saveFile,
        PurchaseBook book,
        RoomPaths paths,
        RoomCopies copies,
        RoomRecorder recorder,
        RoomMessages messages,
        ICurrentCoreGetter<IChild> currentChild,
        ApiService api,
        IFadeLogic fade,
        ILoadWheel wheel,
        ConnectErrorPopUp connectError,
        RoomLoadingTime loadingTime,
        SceneLife life
    )
    {
        (_parts, _tools, _saveFile, _copies, _recorder) = (parts, tools, saveFile, copies, recorder);
        (_messages, _currentChild, _api) = (messages, currentChild, api);
        (_fade, _wheel, _connectError, _loadingTime) = (fade, wheel, connectError, loadingTime);
        (_life, _book, _paths) = (life, book, paths);
        _curtain = fade.FadeIn();
        parts.Brooming.Swept += SaveWhenFree;
    }

    public Action? OnSceneLoaded { get; set; }

    public bool IsServerLocked => _serverLock != 0;

    public async Task Play()
    {
        _connectError.RoomMinigame = this;
        if (_currentChild.Value is not { } child)
        {
            Refuse("Ребенок не выбран! Выберите ребенка и попробуйте еще раз.");
            return;
        }
        _childID = child.ID;
        if (!_api.IsNetworkAvailable)
        {
            Refuse("Нет подключения к сети. Проверьте интернет-соединение и попробуйте ещё раз.");
            return;
        }

        using var turning = _wheel.ShowLoadWheel(transparent: true);
        try
        {
            _parts.Life.Init();
            _parts.Life.Clear(deleteFiles: false);
            _parts.Life.SetChild(child);
            var isAhead = await _copies.Receive(_childID);
            if (_quiting)
                return;
            LoadSave();
            if (isAhead)
                _copies.Send(_childID).Unawaited();
        }
        catch (RequestException)
        {
            Refuse("Не удалось получить данные с сервера. Проверьте интернет-соединение и попробуйте ещё раз.");
        }
        catch (Exception e)
        {
            Logger.LogError($"{e}");
            Refuse("Не удалось конвертировать данные с сервера, обратитесь в поддержку.");
        }
    }

    public void Load()
    {
        Logger.Log("RoomMinigame Load");
        var save = _saveFile.Read(_childID) ?? RoomSave.MakeDefaultSave();
        if (save.Width == 0 || save.ObjectsCount == 0 || !_receivedBytesCorrect)
        {
            _parts.Life.StartAnew();
            save = _recorder.Rescue(save);
            _messages.Notice("Произошёл сбой. Мы восстановили все покупки, но нужно их повторно расставить в комнате.");
        }
        _recorder.CreateGame(save);
        _book.Load(_childID);
        _isBuilt = true;
    }

    public void Save()
    {
        if (!_isBuilt)
            return;
        if (IsServerLocked && !_quiting)
        {
            _messages.Notice("Попытка сохранить комнату во время покупки предмета.");
            return;
        }
        if (IsOver())
            return;
        if (_tools.EndPlacement() is { } placed)
        {
            _messages.Notice($"Попытка сохранить комнату во время установки {placed}.");
            return;
        }

        var save = _recorder.Record();
        if (save.ObjectsCount == 0)
        {
            ExitHard();
            _messages.Notice(
                "Не удалось сохранить изменения в комнате. Будет использовано предыдущее сохранённое состояние. Попробуйте ещё раз."
            );
            return;
        }
        if (Keep(save))
            ExportToServer();
    }

    public void SaveWhenFree() => _saveIsOwed = true;

    public void ExportToServer()
    {
        if (!_isBuilt || IsOver())
            return;
        if (_api.IsNetworkAvailable)
            Export().Unawaited();
        else
            _messages.Leave(
                "Не удалось отправить данные на сервер. Проверьте интернет-соединение и попробуйте ещё раз.",
                ExitHard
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
        if (_tools.EndPlacement() is { } placed)
        {
            _messages.Notice($"Попытка выйти из комнаты во время установки {placed}.");
            return;
        }
        Save();
        ExitHard();
    }

    public void ExitHard() => Leave(OnSceneLoaded).Unawaited();

    /// <summary>The room is taken down with its scene, when the curtain hides it.</summary>
    public async Task Leave(Action? afterwards)
    {
        if (_quiting)
            return;
        _quiting = true;
        if (await _fade.LoadLevel(SceneNames.ZazoDuvaZado.GetDescription()))
            afterwards?.Invoke();
    }

    public void ForceClear()
    {
        _quiting = true; // answers that are still to come find no room
        _isBuilt = false;
        _parts.Life.Detach();
        _parts.Storage.Clear();
        _parts.Store.Free();
        _parts.Trash.Free();
        _parts.Life.Clear(deleteFiles: false);
        _connectError.RoomMinigame = null;
    }

    public void Dispose()
    {
        _parts.Brooming.Swept -= SaveWhenFree;
        _curtain.Dispose();
        ForceClear();
    }

    void IFrameStep.OnFrame()
    {
        if (!_saveIsOwed || _quiting || IsServerLocked || _tools.IsPlacing())
            return;
        _saveIsOwed = false;
        Save();
    }

    private void LoadSave()
    {
        try
        {
            _parts.Life.Reload();
        }
        catch (Exception damage) when (damage is IOException or InvalidDataException)
        {
            Logger.LogError($"{damage}");
            _receivedBytesCorrect = false;
        }
        Load();
        _parts.Trash.Setup(_parts.Store, _parts.Storage, _parts.Grid, _parts.Life);
        _parts.Trash.ShowTrash();
        _tools.StoreUI?.Value.Setup();
        _tools.UI?.Value.UpdateLifeObjects();
        if (_receivedBytesCorrect)
            _messages.Hide();
        AmplitudeService.LogEvent("View_Room", ("load_time", _loadingTime.StopAndGetLoadingTime()));
        _curtain.Dispose();
    }

    /// <summary>There is no room to see: only the way back is left.</summary>
    private void Refuse(string text)
    {
        _curtain.Dispose();
        _messages.Leave(text, ExitHard);
    }

    private bool IsOver()
    {
        if (_quiting)
            _messages.Notice("Попытка отправить данные на сервер после выхода из комнаты.");
        return _quiting;
    }

    private bool Keep(RoomSave save)
    {
        try
        {
            _paths.WriteTogether(
                _childID,
                () =>
                {
                    _parts.Life.SaveAll();
                    _parts.Trash.Save();
                    _book.Save(_childID);
                    _saveFile.Write(_childID, save);
                }
            );
            return true;
        }
        catch (IOException e)
        {
            Logger.LogException(e);
            _messages.Leave(
                "Не удалось сохранить состояние комнаты, будет использовано последнее сохранение.",
                ExitHard
            );
            return false;
        }
    }

    private async Task Export()
    {
        var sending = _copies.Send(_childID);
        using (_parts.Brooming.IsBrooming() ? null : _wheel.ShowLoadWheel(transparent: true))
            await Task.WhenAny(sending, Task.Delay(Timeout.Infinite, _life.Ended)); // a child that leaves does not wait
        try
        {
            await sending;
            Logger.Log("<color=blue> ROOM SAVED </color>");
        }
        catch (RequestException)
        {
            _messages.Notice(
                "Не удалось сохранить данные на сервере. Проверьте интернет-соединение и попробуйте ещё раз."
            );
        }
    }
}
