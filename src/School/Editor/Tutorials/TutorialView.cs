using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>The screens that the desk shows at the first visit, in their order.</summary>
public sealed class TutorialView : EditorPage
{
    private readonly PageServices _services;
    private readonly ApiService _api;
    private readonly TutorialEditorView _editor;
    private readonly TableView _view;
    private readonly Table<TutorialData> _table;
    private List<TutorialData> _items = [];
    private Task _loading = Task.CompletedTask;

    public TutorialView(PageServices services, ApiService api, TutorialEditorView editor)
        : base(services.Life, "TutorialsTable")
    {
        _services = services;
        _api = api;
        _editor = editor;
        _view = Find<TableView>("_screens");
        _table = new(
            screen => screen.Title,
            screen => new ButtonData(BtnAction: () => Move(screen, -1)),
            screen => new ButtonData(BtnAction: () => Move(screen, 1)),
            screen => new ButtonData(BtnAction: () => Change("удален", Delete(screen)))
        );
        _view.SelectRowAction += row =>
        {
            var id = _table.GetMainCell(row)!.Id;
            Run(_ => EditLatest(id));
        };
        Find<PressButton>("AddButton").Click += (_, _) => Edit(new TutorialData());
    }

    public override void Open()
    {
        _services.Header.SetCurrent("Обучающие экраны", Restart, Cancel);
        Restart();
    }

    private void Restart()
    {
        SetActive(true);
        Run(ended => _loading = Load(ended));
    }

    private async Task Load(CancellationToken ended)
    {
        try
        {
            var answer = await _view.Await(_api.ShowAllTutorials(ended));
            answer.ThrowIfRefused();
            _items = [.. (answer.Data ?? []).OrderBy(screen => screen.Position)];
            Show();
        }
        catch (RequestException failure)
        {
            Tell("Обучающие экраны не получены!", failure);
        }
    }

    private void Show()
    {
        var first = _view.Seen.From;
        _table.Clear();
        _items.ForEach(_table.AddRow);
        _view.SetTable(_table);
        _view.ScrollTo(first);
    }

    /// <summary>While the list is being read again, its rows still show what was stored before.</summary>
    private async Task EditLatest(int id)
    {
        await _loading;
        if (IsContentActive && _items.Find(screen => screen.Id == id) is { } latest)
            Edit(latest);
    }

    private void Edit(TutorialData screen)
    {
        SetActive(false);
        _editor.Open(screen);
    }

    /// <summary>One place up or down. Then all are counted anew, as they stand.</summary>
    private void Move(TutorialData screen, int step)
    {
        var place = _items.IndexOf(screen) + step;
        if (!_loading.IsCompleted || place < 0 || place >= _items.Count)
            return;
        _items.Remove(screen);
        _items.Insert(place, screen);
        Show();
        Change("обновлен", _items.Select((item, i) => item with { Position = i + 1 }).Except(_items).Select(Update));
    }

    private async Task Update(TutorialData screen)
    {
        try
        {
            (await _api.UpdateTutorial(screen, [screen.SaveId])).ThrowIfRefused();
        }
        catch (RequestException failure) when (failure.IsOutdated)
        {
            throw new StaffException(
                "Пока вы работали, экраны изменил кто-то другой. Теперь в списке то, что есть на сервере."
            );
        }
    }

    private IEnumerable<Task> Delete(TutorialData screen)
    {
        yield return Send();
        async Task Send() => (await _api.DeleteTutorial(screen)).ThrowIfRefused();
    }

    /// <summary>Whatever became of it, the list then shows what the server has.</summary>
    /// <param name="requests">Sent only if no others are under way.</param>
    private void Change(string what, IEnumerable<Task> requests)
    {
        if (_loading.IsCompleted)
            Run(ended => _loading = SendAndLoad(what, requests, ended));
    }

    private async Task SendAndLoad(string what, IEnumerable<Task> requests, CancellationToken ended)
    {
        await Send(what, requests);
        await Load(ended); // until then the rows hold saves that are no longer the latest
    }

    private async Task Send(string what, IEnumerable<Task> requests)
    {
        try
        {
            await Task.WhenAll(requests);
        }
        catch (Exception failure) when (failure is RequestException or StaffException)
        {
            Tell($"Обучающий экран не был {what}!", failure);
        }
    }

    private void Tell(string text, Exception failure)
    {
        Logger.Log($"<color=red><b>[TUTORIALS]</b> {text}</color>");
        _services.SaveError.Show(text, failure);
    }
}
