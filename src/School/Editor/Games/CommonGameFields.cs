/*
 * Ties the widgets of one layout to the game being edited. The constructor wires the handlers
 * once; Show then swaps in a game and fills the widgets, and each handler writes to whatever _game
 * is at that moment. Changes made through Change raise HeaderChanged, while the switch for
 * checking raises RulesChanged. Clear puts an empty game in place, and FindProblem looks for what
 * is still missing before the game can be saved.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Editor;

/// <summary>The part of the form that all games share. What staff enter stands in the game at once.</summary>
public sealed class CommonGameFields
{
    /// <summary>
    /// Taken from a new game, so the comparison in FindNoTask follows the default text if that
    /// changes.
    /// </summary>
    private static readonly string s_noTask = new MiniGame(0).Description;

    private readonly GamePickers _pickers;
    private readonly NewGameDefaults _defaults;
    private readonly IChannelDictor _dictor;
    private readonly Layout _layout = Layout.Load("GameFields");
    private readonly TextFieldView _title;
    private readonly TextFieldView _description;
    private readonly ColorField _descriptionColor;
    private readonly TextFieldView _pause;
    private readonly TextFieldView _tickets;
    private readonly PressButton _playHint;
    private readonly PressButton _hint;
    private readonly PictureField _preview;
    private readonly PictureField _background;
    private readonly CheckButton _useBackground;
    private readonly CheckButton _checkResult;
    private readonly CheckButton _example;
    private readonly Widget _exampleContent;
    private readonly TextFieldView _exampleVideo;
    private readonly PictureField _exampleImage;
    /// <summary>
    /// Not null even before Show or after Clear, so the handlers need no check; what they write
    /// then goes to a game nobody keeps.
    /// </summary>
    private MiniGame _game = new(0);
    /// <summary>
    /// Lets the switch bring the same picture back, while the game itself holds null.
    /// </summary>
    private TextureData? _chosenBackground; // also while it is switched off
    private bool _hasOwnExample;
    /// <summary>
    /// Changed only in Mark. Whoever calls Stop leaves it to the callback given to Play to set it
    /// back.
    /// </summary>
    private bool _isSpeaking;

    public CommonGameFields(GamePickers pickers, NewGameDefaults defaults, IChannelDictor dictor)
    {
        (_pickers, _defaults, _dictor) = (pickers, defaults, dictor);
        _title = _layout.Find<TextFieldView>("_title");
        _description = _layout.Find<TextFieldView>("_description");
        _descriptionColor = _layout.Find<ColorField>("_descriptionColor");
        _pause = _layout.Find<TextFieldView>("_pause");
        _tickets = _layout.Find<TextFieldView>("_tickets");
        _playHint = _layout.Find<PressButton>("PlayHintButton");
        _hint = _layout.Find<PressButton>("ChooseHintButton");
        _preview = _layout.Find<PictureField>("_preview");
        _background = _layout.Find<PictureField>("_background");
        _useBackground = _layout.Find<CheckButton>("_useBackground");
        _checkResult = _layout.Find<CheckButton>("_checkResult");
        _example = _layout.Find<CheckButton>("_example");
        _exampleContent = _layout.Find<Widget>("_exampleContent");
        _exampleVideo = _layout.Find<TextFieldView>("_exampleVideo");
        _exampleImage = _layout.Find<PictureField>("_exampleImage");

        _title.TextInput.Enabled = false; // it is always its kind's
        _description.TextInput.EditEnded += (_, _) => Change(game => game.Description = _description.TextInput.Text);
        _descriptionColor.Click += (_, _) =>
            _pickers.PickColor(
                _game.DescriptionColorData,
                color =>
                {
                    Change(game => game.DescriptionColorData = color);
                    _descriptionColor.Show(color);
                }
            );
        // Bounds and value are passed as functions because Show replaces _game later. Pause and
        // tickets are written directly, without HeaderChanged.
        _pause.Number.TakeWhole(
            () => MiniGame.PauseBounds,
            () => _game.CongratulationsPause,
            seconds => _game.CongratulationsPause = seconds
        );
        _tickets.Number.TakeWhole(
            () => MiniGame.TicketsBounds,
            () => _game.TicketsToAchieve,
            tickets => _game.TicketsToAchieve = tickets
        );
        _hint.Click += (_, _) =>
            _pickers.PickSound(sound =>
            {
                Change(game => game.SoundHint = sound);
                ShowHint();
            });
        _playHint.Click += (_, _) => SpeakOrStop();
        WirePictures();
    }

    /// <summary>The header of the running game shows something else now.</summary>
    public event Action? HeaderChanged;

    /// <summary>The game is judged in another way, so it has to begin anew.</summary>
    public event Action? RulesChanged;

    public event Action<bool>? ExampleToggled;

    public Widget Content => _layout.Root;

    /// <param name="hasOwnExample">Then there is no other to choose.</param>
    public void Show(MiniGame game, bool hasOwnExample, bool hasCheckChoice)
    {
        (_game, _hasOwnExample) = (game, hasOwnExample);
        // 0 counts as not set, and the default goes into the game itself, not just into the field:
        // 0 becomes CongratulationTime, 5 stays 5.
        if (game.CongratulationsPause == 0)
            game.CongratulationsPause = _defaults.CongratulationTime;
        if (game.TicketsToAchieve == 0)
            game.TicketsToAchieve = _defaults.TicketsWin;
        _title.TextInput.Text = game.Title;
        (_description.TextInput.Text, _description.Error) = (game.Description, "");
        _descriptionColor.Show(game.DescriptionColorData);
        _pause.Number.Show(game.CongratulationsPause);
        _tickets.Number.Show(game.TicketsToAchieve);
        ShowHint();

        _chosenBackground = game.BackgroundTexture;
        // Has to be set before ShowBackground, which reads the switch.
        _useBackground.IsChecked = true; // the last game may have been left without one
        ShowPreview();
        ShowBackground();
        _checkResult.IsChecked = game.showReady;
        _checkResult.Enabled = hasCheckChoice;
        _example.IsChecked = game.showExample;
        ShowExample();
    }

    /// <summary>Lets go of the game.</summary>
    public void Clear()
    {
        // A picker or field that answers late now changes this empty game and not the one let go.
        _game = new MiniGame(0);
        if (_isSpeaking)
            _dictor.Stop();
    }

    /// <summary>The preview picture was made somewhere else.</summary>
    public void ShowPreview() => _preview.Show(_game.PreviewTexture);

    /// <summary>The example was made somewhere else.</summary>
    public void ShowExample()
    {
        // A game with its own example has nothing to choose here, even when the example is
        // switched on.
        _exampleContent.Visible = _game.showExample && !_hasOwnExample;
        (_exampleVideo.TextInput.Text, _exampleVideo.Error) = (_game.ExampleVideoLink, "");
        _exampleImage.Show(_game.ExampleImage);
    }

    /// <param name="isExampleMissing">Kinds of games have examples of their own.</param>
    public GameProblem? FindProblem(Func<bool> isExampleMissing)
    {
        // The checks stop at the first thing missing, so staff are told of one at a time, with the
        // field it concerns.
        if (string.IsNullOrEmpty(_game.Title))
            return Missing("Название игры", "название", _title);
        // FindNoTask is static and knows no form, so the field is added here.
        if (FindNoTask(_game) is { } noTask)
            return noTask with { Field = _description };
        if (_game.TicketsToAchieve == 0)
            return Missing("Билетики", "количество билетиков за победу", _tickets);
        // The pattern fails for null as well as for a blank record, so both count as missing. The
        // preview is checked the same way.
        if (_game.SoundHint is not { IsBlank: false })
            return Missing("Аудио подсказка", "аудио подсказку", _hint);
        if (_game.PreviewTexture is not { IsBlank: false })
            return Missing("Превью игры", "превью", _preview);
        // The function is asked only while the example is switched on; a game without one may lack
        // both video and picture.
        if (_game.showExample && isExampleMissing())
        {
            // Marks the field itself as well; ShowExample clears the mark again.
            _exampleVideo.Error = "Добавьте видео или картинку";
            return Missing("Пример выполнения", "Пример (Ссылка на видео Vimeo) или (Картинка)", _exampleVideo);
        }
        return null;

        static GameProblem Missing(string title, string what, Widget field) =>
            new(title, $"Для того чтобы сохранить игру, нужно добавить {what}!", field);
    }

    /// <summary>A new game's task says only that a task belongs there.</summary>
    public static GameProblem? FindNoTask(MiniGame game) =>
        string.IsNullOrWhiteSpace(game.Description) || game.Description == s_noTask
            ? new("Описание игры", "Для того чтобы сохранить игру, нужно добавить описание!")
            : null;

    /// <summary>
    /// Either one is enough. A link of nothing but spaces counts as none.
    /// </summary>
    public bool IsExampleMissing() =>
        _game.ExampleImage is not { IsBlank: false } && string.IsNullOrWhiteSpace(_game.ExampleVideoLink);

    private void WirePictures()
    {
        _preview.OnClick = () => _pickers.PickPicture(SetPreview);
        _preview.OnRemove = () => SetPreview(null);
        _background.OnClick = () => _pickers.PickPicture(SetBackground);
        _background.OnRemove = () => SetBackground(null);
        // Runs the remembered picture through SetBackground again: switched off, the game gets
        // null; switched on, it gets the picture back.
        _useBackground.Click += (_, _) => SetBackground(_chosenBackground);
        _checkResult.Click += (_, _) =>
        {
            _game.showReady = _checkResult.IsChecked;
            RulesChanged?.Invoke();
        };
        _example.Click += (_, _) =>
        {
            // Game and form are brought up to date before the event, so a listener finds the new
            // state.
            Change(game => game.showExample = _example.IsChecked);
            ShowExample();
            ExampleToggled?.Invoke(_example.IsChecked);
        };
        _exampleVideo.TextInput.EditEnded += (_, _) =>
        {
            // Editing may end with nothing changed. Without this test, leaving the empty link
            // field would call SetExample with no picture and wipe the one chosen; null and ""
            // therefore count as equal.
            if (_exampleVideo.TextInput.Text != (_game.ExampleVideoLink ?? ""))
                SetExample(_exampleVideo.TextInput.Text, null);
        };
        _exampleImage.OnClick = () => _pickers.PickPicture(picture => SetExample(null, picture));
    }

    private void Change(Action<MiniGame> change)
    {
        // The change comes first, so that listeners read the new value.
        change(_game);
        HeaderChanged?.Invoke();
    }

    private void SetPreview(TextureData? picture)
    {
        _game.PreviewTexture = picture;
        ShowPreview();
    }

    private void SetBackground(TextureData? picture)
    {
        // Remembered whether the switch is on or off. Removing passes null, so then there is
        // nothing left to bring back.
        _chosenBackground = picture;
        Change(game => game.BackgroundTexture = _useBackground.IsChecked ? picture : null);
        ShowBackground();
    }

    private void ShowBackground()
    {
        _background.Visible = _useBackground.IsChecked;
        _background.Show(_chosenBackground);
    }

    /// <summary>A video or a picture, never both.</summary>
    private void SetExample(string? link, TextureData? picture)
    {
        Change(game => (game.ExampleVideoLink, game.ExampleImage) = (link, picture));
        // Shows both fields anew, since setting one has emptied the other.
        ShowExample();
    }

    private void ShowHint()
    {
        var sound = _game.SoundHint;
        _playHint.Visible = sound is not null;
        _layout.Find<TextLabel>("_hintName").Text = sound is null ? "Выбрать" : sound.Name;
    }

    private void SpeakOrStop()
    {
        // A second press stops the hint and must not start it again, hence the return.
        if (_isSpeaking)
        {
            _dictor.Stop();
            return;
        }
        if (_game.SoundHint is not { } sound)
            return;
        // Marked before Play, so that if the callback came at once, its false would still be the
        // last word and the button would not stay on pause.
        Mark(true);
        _dictor.Play(sound, breakCurrentDictor: false, () => Mark(false));

        void Mark(bool isSpeaking)
        {
            _isSpeaking = isSpeaking;
            _playHint.Icon = isSpeaking ? "icon-pause" : "icon-play";
        }
    }
}
