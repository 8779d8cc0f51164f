using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <summary>One game of a lesson or a test as a tile. A tap brings its week to the device and then hands the game on.</summary>
public sealed class GameLabelView
{
    private const string DefaultGameTexture = "subjects/None";

    private readonly WeekPreloadController _weekPreloadController;
    private readonly SceneLife _life;
    private readonly PictureBox _image;
    private readonly Widget _frame;
    private readonly Widget _lockObject;
    private readonly Widget _playObject;
    private readonly Widget _nextObject;
    private readonly Widget _selectedRing;
    private readonly Widget _isCompletedObject;
    private readonly PressButton _actionButton;
    private Action<IMiniGame>? _onClickAction;

    public GameLabelView(WeekPreloadController weekPreloadController, SceneLife life)
    {
        _weekPreloadController = weekPreloadController;
        _life = life;
        var layout = Layout.Load("GameLabel");
        Content = layout.Root;
        _image = layout.Find<PictureBox>("_image");
        _frame = layout.Find<Panel>("_frame");
        _lockObject = layout.Find<PictureBox>("_lockObject");
        _playObject = layout.Find<PictureBox>("_playObject");
        _nextObject = layout.Find<PressButton>("_nextObject");
        _selectedRing = layout.Find<Panel>("_selectedRing");
        _isCompletedObject = layout.Find<PictureBox>("_isCompletedObject");
        _actionButton = layout.Find<PressButton>("_actionButton");
        _actionButton.Click += (_, _) => Click();
        layout.Find<PressButton>("_nextObject").Click += (_, _) => Click();
        SetDefault();
    }

    public Widget Content { get; }
    public IMiniGame? MiniGame { get; private set; }

    /// <summary>Points at one of the tiles.</summary>
    public Hint? Hint { get; set; }

    /// <summary>Off for an additional programme, whose weeks are not kept on the device.</summary>
    public bool PreloadsWeek { get; set; } = true;

    public void Set(
        IMiniGame? minigame,
        TextureData? previewTexture,
        bool isCompleted,
        bool isTest,
        Action<IMiniGame> onClickAction
    )
    {
        if (minigame is null)
        {
            SetDefault();
            return;
        }

        MiniGame = minigame;
        _onClickAction = onClickAction;
        Content.Id = $"game-{minigame.ID}";
        _isCompletedObject.Visible = isCompleted;
        _actionButton.Enabled = !isTest || !minigame.IsLocked;
        _playObject.Visible = isTest && !minigame.IsLocked;
        ShowLock(minigame.IsLocked, withLock: !isTest);
        ShowPicture(previewTexture);
    }

    /// <summary>A tile without a game.</summary>
    public void SetDefault()
    {
        MiniGame = null;
        _isCompletedObject.Visible = _playObject.Visible = false;
        _actionButton.Enabled = false;
        SetNext(false);
        ShowLock(true, withLock: true);
        _image.Picture = null;
        _image.Source = DefaultGameTexture;
    }

    /// <summary>This game is the child's next step.</summary>
    public void SetNext(bool isNext) => _nextObject.Visible = _selectedRing.Visible = isNext;

    public void Click()
    {
        if (MiniGame is not { } game || _onClickAction is not { } onClick)
            return;

        if (game.IsLocked || !PreloadsWeek)
        {
            Hint?.Hide();
            onClick(game); // of a locked game the window tells why
            return;
        }
        var followed = Hint?.HideBeforePreloading();
        _life.Run(_ =>
            _weekPreloadController.CheckMiniGameForPreload(
                game,
                whole =>
                {
                    followed?.Invoke();
                    MiniGame = whole;
                    onClick(whole);
                },
                showFade: true
            )
        );
    }

    private void ShowLock(bool isLocked, bool withLock)
    {
        _lockObject.Visible = isLocked && withLock;
        _actionButton.SetStyle(isLocked ? "tile-locked" : "tile");
        _image.Grey = isLocked;
        _image.Opacity = isLocked ? 0.42f : 1;
        _frame.Background = Theme.Current.PlateStyles[isLocked ? "picture-frame-locked" : "picture-frame"].Background;
    }

    private void ShowPicture(TextureData? preview) =>
        _life.Run(async _ =>
        {
            var game = MiniGame;
            var picture = preview is null ? null : await preview.Prepare();
            if (MiniGame != game)
                return;
            _image.Picture = picture;
            _image.Source = DefaultGameTexture;
            // a photo fills the tile; a single thing would lose its head
            _image.Fit =
                picture is { Width: var width, Height: var height } && width > height * 1.2f
                    ? PictureFit.Cover
                    : PictureFit.Whole;
        });
}
