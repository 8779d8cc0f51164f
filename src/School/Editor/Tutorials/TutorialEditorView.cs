using Zorvishek.Engine.Forms;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>One screen: its title and its picture.</summary>
public sealed class TutorialEditorView : EditorViewAbstract<TutorialData>
{
    private readonly ApiService _api;
    private readonly ContentDataRepository _repository;
    private readonly TextFieldView _title;
    private readonly PictureBox _view;
    private TextureData? _picture;
    private HashSet<string> _saves = [];

    public TutorialEditorView(
        PageServices services,
        ApiService api,
        ContentDataRepository repository,
        Lazy<ImageBrowserView> browser
    )
        : base(services, "TutorialEditor")
    {
        _api = api;
        _repository = repository;
        _title = Find<TextFieldView>("_title");
        _view = Find<PictureBox>("_view");
        Find<PressButton>("ChooseButton").Click += (_, _) =>
            Run(async _ =>
            {
                if (await browser.Value.Pick("tutorial") is { } picture)
                    await Show(picture);
            });
    }

    protected override string Title => "Обучающие экраны";

    protected override string SaveFailedText =>
        Data!.Id > 0 ? "Обучающий экран не был обновлен!" : "Обучающий экран не был создан!";

    protected override bool HasChanges => Data is { } screen && Typed() != screen;

    public void Open(TutorialData screen)
    {
        _saves = [screen.SaveId];
        Open(screen, screen.Id > 0 ? screen.Title : "Новый экран");
    }

    public override void ParseData(TutorialData record)
    {
        Data = record;
        _title.TextInput.Text = record.Title;
        SaveButton!.Text = record.Id > 0 ? "Обновить обучающий экран" : "Добавить новый обучающий экран";
        Run(async _ =>
        {
            await Show(null);
            if (record.GameDataId > 0 && await _repository.GetByID<TextureData>(record.GameDataId) is { } picture)
            {
                if (Data == record && _picture is null)
                    await Show(picture);
            }
        });
    }

    /// <summary>Families see the screen at once.</summary>
    protected override string? Validate() =>
        Typed() is { GameDataId: 0 } screen && string.IsNullOrWhiteSpace(screen.Title)
            ? "Экран пуст. Добавьте картинку или название!"
            : null;

    protected override async Task<TutorialData> Store(TutorialData record)
    {
        var screen = Typed();
        if (screen.Id > 0)
        {
            (await _api.UpdateTutorial(screen, _saves)).ThrowIfRefused();
            return screen;
        }
        var answer = await _api.CreateTutorial(screen);
        answer.ThrowIfRefused();
        var created = answer.Data ?? throw RequestException.Unreadable();
        _saves = [created.SaveId];
        return created;
    }

    private TutorialData Typed() =>
        Data! with
        {
            Title = _title.TextInput.Text,
            GameDataId = _picture?.ID ?? Data.GameDataId,
        };

    private async Task Show(TextureData? picture)
    {
        _picture?.TryDestroyTexture();
        _picture = picture;
        _view.Picture = null;
        if (picture is not null && await picture.Prepare() is { } decoded && _picture == picture)
            _view.Picture = decoded;
    }
}
