using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Video;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>One lesson: what is written about it, its film and its games. Each game is edited on a page of its own.</summary>
public sealed class LessonEditorView : EditorViewAbstract<LessonEditor>
{
    private readonly PageServices _services;
    private readonly IMiniGameEditor _gameEditor;
    private readonly ApiGameRepository _repository;
    private readonly LessonOpening _opening;
    private readonly GameTypesGridView _gamesGrid;
    private readonly MiniGameDataStorage _kinds;
    private readonly ILoadWheel _wheel;
    private readonly TextFieldView _nameInput;
    private readonly TextFieldView _descriptionInput;
    private readonly TextFieldView _videoLinkInput;
    private readonly TextFieldView _previewLinkInput;
    private readonly CheckButton _publishedToggle;
    private readonly PressButton _showVideoButton;
    private readonly PressButton _hideVideoButton;
    private readonly PressButton _addButton;
    private readonly VideoPlayerView _player;
    private readonly GameDataListView _gameDataList;
    private readonly LessonPicture _picture;
    private readonly PressButton _deleteButton;

    private bool _isOpening;
    private Transfer? _transfer;

    public LessonEditorView(
        PageServices services,
        IMiniGameEditor gameEditor,
        ApiGameRepository repository,
        LessonOpening opening,
        GameTypesGridView gamesGrid,
        MiniGameDataStorage kinds,
        ILoadWheel wheel,
        VideoPlayer player,
        PictureLoader pictures,
        ApiService api,
        ContentDataRepository content,
        Lazy<ImageBrowserView> browser
    )
        : base(services, "LessonEditor")
    {
        (_services, _gameEditor, _repository, _opening) = (services, gameEditor, repository, opening);
        (_gamesGrid, _kinds, _wheel) = (gamesGrid, kinds, wheel);
        _nameInput = Find<TextFieldView>("NameInput");
        _descriptionInput = Find<TextFieldView>("DescriptionInput");
        _videoLinkInput = Find<TextFieldView>("VideoLinkInput");
        _previewLinkInput = Find<TextFieldView>("PreviewLinkInput");
        _publishedToggle = Find<CheckButton>("PublishedToggle");
        _showVideoButton = Find<PressButton>("ShowVideoButton");
        _hideVideoButton = Find<PressButton>("HideVideoButton");
        _addButton = Find<PressButton>("AddButton");
        _player = Find<VideoPlayerView>("MyPlayer");
        _gameDataList = Find<GameDataListView>("GameDataList");
        _picture = new(Find<PictureField>("LessonImage"), content, browser, services.Life);
        _picture.AllowNone();
        _deleteButton = Find<PressButton>("DeleteButton");

        _player.Construct(player, pictures, api, _videoLinkInput, _previewLinkInput);
        _showVideoButton.Click += (_, _) => ShowVideo(true);
        _hideVideoButton.Click += (_, _) => ShowVideo(false);
        _addButton.Click += (_, _) => ChooseKind(Data!.Games.Count);
        _gameDataList.OnCreate += ChooseKind;
        _gameDataList.OnEdit += slot => Run(_ => Edit(slot));
        _gameDataList.OnRemove += slot => RemoveGame(Data!.Games[slot]);
        _publishedToggle.Click += (_, _) => Run(_ => Publish());
        _gameDataList.OnCopy += slot =>
        {
            var game = Data!.Games[slot];
            kinds.SavedGame = new MiniGame(game.Id);
            services.Notices.Tell($"Скопировано: {game.Title}");
        };
    }

    protected override string Title => "Редактор урока";
    protected override string WarningTitle => "Сохранение урока";
    protected override string SaveFailedText => "Сохранение урока прервано. Ошибка:";

    protected override bool HasChanges
    {
        get
        {
            if (Data is not { } lesson)
                return false; // left while its save was under way
            lesson.Text = Typed();
            return lesson.HasChanges;
        }
    }

    public void Open(LessonEditor lesson)
    {
        Logger.Log("[LessonEditorView] Open");
        Data = lesson;
        ParseData(lesson);
        _transfer = _services.Header.SetCurrent(lesson.Title, Open, Cancel);
        // a game may have been put into it just now
        _transfer.RequestAction = async () => !await _services.Wait.Ends(lesson.Settle()) || await MayLeave();
        _transfer.SaveAction = SaveByHand;
        Open();
    }

    /// <summary>Also when staff come back from a game.</summary>
    public override void Open()
    {
        RefreshGames();
        SetActive(true);
    }

    public override void Cancel()
    {
        Data = null; // what still comes in for it finds it left
        base.Cancel();
    }

    public override void ParseData(LessonEditor record)
    {
        _nameInput.TextInput.Text = record.Text.Name;
        _descriptionInput.TextInput.Text = record.Text.Description;
        _videoLinkInput.TextInput.Text = record.Text.VideoLink;
        _previewLinkInput.TextInput.Text = record.IsAdditional ? "" : record.Text.Icon;
        _previewLinkInput.Visible = !record.IsAdditional;
        _picture.Show(record.IsAdditional ? record.Text.Icon : null);
        _publishedToggle.IsChecked = record.Text.IsPublished;
        _deleteButton.Visible = record.IsAdditional;
        AllowChanges(record);
    }

    protected override string? Validate() =>
        string.IsNullOrWhiteSpace(_nameInput.TextInput.Text) ? "Для того чтобы сохранить урок, нужно добавить название!"
        : string.IsNullOrWhiteSpace(_descriptionInput.TextInput.Text)
            ? "Для того чтобы сохранить урок, нужно добавить описание!"
        : null;

    protected override async Task<LessonEditor> Store(LessonEditor record)
    {
        record.Text = Typed();
        var renumbering = RecalculateGamesCodeID(record);
        await record.SaveLesson();
        await renumbering;
        if (Data == record)
            _services.Header.Rename(_transfer!, record.Title);
        return record;
    }

    /// <summary>A film doesn't go on behind another page.</summary>
    protected override void ContentDeactivated()
    {
        ShowVideo(false);
        base.ContentDeactivated();
    }

    private LessonText Typed() =>
        new(
            _nameInput.TextInput.Text,
            _descriptionInput.TextInput.Text,
            _videoLinkInput.TextInput.Text,
            Data!.IsAdditional ? _picture.Id : _previewLinkInput.TextInput.Text,
            _publishedToggle.IsChecked
        );

    /// <summary>Children may already be in the middle of a published lesson of an additional programme.</summary>
    private void AllowChanges(LessonEditor lesson)
    {
        var isFinal = lesson.IsAdditional && _publishedToggle.IsChecked;
        _publishedToggle.Enabled = !isFinal && lesson.CanBePublished;
        _deleteButton.Enabled = !isFinal;
    }

    private async Task Publish()
    {
        var lesson = Data!;
        if (!_publishedToggle.IsChecked)
            return;
        lesson.Text = Typed();
        if (lesson.Lack is { } lack)
            _services.SaveRequest.ShowWarning("Публикация", lack);
        var isFit = lesson.Lack is null && await AreGamesFit(lesson);
        if (isFit && lesson.IsAdditional && Data == lesson)
            isFit = await _services.SaveRequest.AskToPublish(
                "Вы публикуете урок, вы уверены?",
                "Дети увидят его, когда вы сохраните. Удалить его потом будет нельзя, только убрать из программы."
            );
        if (Data != lesson)
            return;
        _publishedToggle.IsChecked = isFit;
        AllowChanges(lesson);
    }

    /// <summary>No child shall meet a game that nobody can win. Staff are told of the first one.</summary>
    private async Task<bool> AreGamesFit(LessonEditor lesson)
    {
        using var turning = _wheel.ShowLoadWheel();
        foreach (var (slot, listed) in lesson.Games.Index())
        {
            if (await Reload(listed.Id) is not { } game)
                return false;
            await game.PreparePictures();
            var flaw = _gamesGrid.GetEditorView(game.GameType)?.FindFlaw(game);
            game.ClearMemory(forceClear: true);
            if (flaw is null)
                continue;
            _services.SaveRequest.ShowWarning(
                "Публикация",
                $"Игра {slot + 1}, «{game.Title}», не готова.\n{flaw.Text}"
            );
            return false;
        }
        return true;
    }

    protected override void Remove()
    {
        var lesson = Data!;
        _services.ConfirmDelete.Show("Вы действительно хотите удалить урок?", () => Run(_ => Delete(lesson)));
    }

    private async Task Delete(LessonEditor lesson)
    {
        using var turning = _wheel.ShowLoadWheel();
        try
        {
            await lesson.DeleteLesson();
            if (Data != lesson)
                return;
            _transfer!.RequestAction = null;
            _services.Header.GoBack(1);
        }
        catch (Exception failure)
        {
            _services.SaveError.Show("Урок не удалён. Ошибка:", failure);
        }
    }

    private void RemoveGame(LessonGame game)
    {
        var lesson = Data!;
        _services.ConfirmDelete.Show(
            lesson.IsHeldBy(game)
                ? "Это последнее задание. Без него урок будет снят с публикации, и дети его не увидят. Удалить?"
                : "Вы действительно хотите удалить задание?",
            () =>
                Run(async _ =>
                {
                    using var turning = _wheel.ShowLoadWheel();
                    await Report(lesson.RemoveGame(game));
                    if (!lesson.Games.Contains(game))
                        await Report(Task.WhenAll(_gameEditor.Delete(game.Id), lesson.RecalculateGamesCodeID()));
                    if (Data == lesson)
                        RefreshGames();
                })
        );
    }

    private async Task Report(Task saving)
    {
        try
        {
            await saving;
        }
        catch (Exception failure)
        {
            _services.SaveError.Show(SaveFailedText, failure);
        }
    }

    private void ShowVideo(bool isShown)
    {
        _showVideoButton.Visible = !isShown;
        _hideVideoButton.Visible = isShown;
        if (isShown)
            Run(_ => _player.LoadVideoAndPreview());
        else
            _player.Cancel();
    }

    private void RefreshGames()
    {
        var games = Data!.Games;
        var hasRoom = games.Count < LessonEditor.MaxGames;
        _gameDataList.Load(
            hasRoom ? [.. games, new LessonGame(0, "Игра не установлена")] : games,
            canRemove: Data.CanLoseGames
        );
        _addButton.Enabled = hasRoom;
        if (games.Count == 0)
            _publishedToggle.IsChecked = false;
        AllowChanges(Data);
    }

    private void ChooseKind(int slot)
    {
        SetActive(false);
        _gamesGrid.Open(type => Run(_ => type == GameType.Blank ? Paste(slot) : Edit(_gameEditor.Create(type), slot)));
    }

    private async Task Paste(int slot)
    {
        var lesson = Data;
        // read anew: the copy shares nothing with the game that it is made from
        var copy = _kinds.SavedGame is { } saved ? await Reload(saved.ID) : null;
        if (Data != lesson)
            return;
        if (copy is null)
        {
            _services.Header.GoBack(1);
            return;
        }
        copy.ID = -(int)copy.GameType;
        await Edit(copy, slot);
    }

    private async Task Edit(int slot)
    {
        if (_isOpening)
            return;
        _isOpening = true;
        var lesson = Data!;
        try
        {
            using var turning = _wheel.ShowLoadWheel();
            await lesson.Settle(); // the game may just be getting another number
            if (await Reload(lesson.Games[slot].Id) is { } game && Data == lesson)
                await Edit(game, slot);
        }
        finally
        {
            _isOpening = false;
        }
    }

    private async Task<MiniGame?> Reload(int id)
    {
        using var turning = _wheel.ShowLoadWheel();
        try
        {
            return await _repository.GetGame(id)
                ?? throw new StaffException("Такой игры больше нет. Замените её другой.");
        }
        catch (Exception failure)
        {
            Logger.LogError($"ReloadSingleGame failed: {failure}");
            _services.SaveError.Show("Не удалось обновить игру с сервера:", failure);
            return null;
        }
    }

    private async Task Edit(MiniGame game, int slot)
    {
        game.Title = _kinds.GetMiniGameData(game.GameType)?.Title ?? game.Title;
        var lesson = Data!;
        game.GameCodeID = lesson.GameCodeId(slot);
        _gameEditor.KeepIn(game, isNew => PutIntoLesson(lesson, game, isNew, slot));
        if (_gamesGrid.GetEditorView(game.GameType) is { } editor)
        {
            SetActive(false);
            editor.Open(game);
        }
        else if (game.ID > 0)
            _services.SaveError.Show("Игры этого вида пока нельзя изменить.", "");
        else
            await StoreAsItIs(game);
    }

    /// <summary>A kind without an editor.</summary>
    private async Task StoreAsItIs(MiniGame game)
    {
        using var turning = _wheel.ShowLoadWheel();
        try
        {
            await _gameEditor.Save(game);
        }
        catch (Exception failure)
        {
            _services.SaveError.Show("Сохранение игры прервано. Ошибка:", failure);
        }
        _services.Header.GoBack(1);
    }

    private async Task PutIntoLesson(LessonEditor lesson, MiniGame game, bool isNew, int slot)
    {
        if (Data == lesson)
            lesson.Text = Typed();
        var text = lesson.Text;
        var isGood = Data == lesson && Validate() is null;
        var replaced = await lesson.SaveGameToLesson(game, isGood ? text : lesson.SavedText, isNew, slot);
        if (Data == lesson)
        {
            if (lesson.Text != text)
                ParseData(lesson); // somebody else has changed it meanwhile
            _services.Header.Rename(_transfer!, lesson.Title);
            RefreshGames();
        }
        if (lesson.CanLoseGames && replaced is not null)
            _gameEditor.Delete(replaced.Id).Unawaited();
    }

    private async Task RecalculateGamesCodeID(LessonEditor lesson)
    {
        try
        {
            await lesson.RecalculateGamesCodeID();
        }
        catch (Exception failure)
        {
            _services.SaveError.Show("Сохранение игры прервано. Ошибка:", failure);
        }
    }
}
