using Zorvishek.School.Core;
using Zorvishek.School.WebApi;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.School.Room;

/// <summary>Brings the current child's room and shows it when all stands in its place, or else the way back.</summary>
public sealed class RoomOpening : IDisposable
{
    private readonly RoomMinigame _game;
    private readonly RoomKeeper _keeper;
    private readonly RoomParts _parts;
    private readonly RoomTools _tools;
    private readonly RoomMessages _messages;
    private readonly ICurrentCoreGetter<IChild> _currentChild;
    private readonly ApiService _api;
    private readonly ILoadWheel _wheel;
    private readonly RoomLoadingTime _loadingTime;
    private readonly IDisposable _curtain;

    public RoomOpening(
        RoomMinigame game,
        RoomKeeper keeper,
        RoomParts parts,
        RoomTools tools,
        RoomMessages messages,
        ICurrentCoreGetter<IChild> currentChild,
        ApiService api,
        IFadeLogic fade,
        ILoadWheel wheel,
        RoomLoadingTime loadingTime
    )
    {
        (_game, _keeper, _parts, _tools, _messages) = (game, keeper, parts, tools, messages);
        (_currentChild, _api, _wheel, _loadingTime) = (currentChild, api, wheel, loadingTime);
        _curtain = fade.FadeIn();
    }

    public void Dispose() => _curtain.Dispose();

    public async Task Play()
    {
        if (_currentChild.Value is not { } child)
        {
            Refuse("Ребенок не выбран! Выберите ребенка и попробуйте еще раз.");
            return;
        }
        if (!_api.IsNetworkAvailable)
        {
            Refuse(
                "Нет подключения к сети. Проверьте интернет-соединение и попробуйте ещё раз.",
                AudioDictors.Modal_25
            );
            return;
        }

        using var turning = _wheel.ShowLoadWheel(transparent: true);
        try
        {
            var isAhead = await _keeper.Receive(child);
            if (_game.IsLeft)
                return;
            Show();
            if (isAhead)
                _keeper.Send().Unawaited();
        }
        catch (RequestException)
        {
            Refuse(
                "Не удалось получить данные с сервера. Проверьте интернет-соединение и попробуйте ещё раз.",
                AudioDictors.Modal_25
            );
        }
        catch (Exception e)
        {
            Logger.LogError($"{e}");
            Refuse("Не удалось конвертировать данные с сервера, обратитесь в поддержку.");
        }
    }

    private void Show()
    {
        _messages.Hide(); // the network was away for a moment
        _game.Load();
        _parts.Trash.Setup(_parts.Store, _parts.Storage, _parts.Grid, _parts.Life);
        _parts.Trash.ShowTrash();
        _tools.StoreUI?.Value.Setup();
        _tools.UI?.Value.UpdateLifeObjects();
        AmplitudeService.LogEvent("View_Room", ("load_time", _loadingTime.StopAndGetLoadingTime()));
        _curtain.Dispose();
    }

    /// <summary>There is no room to see: only the way back is left.</summary>
    private void Refuse(string text, AudioDictors phrase = AudioDictors.Modal_1)
    {
        _curtain.Dispose();
        _messages.Leave(text, _game.ExitHard, phrase);
    }
}
