using System.Globalization;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.WorkDesk;

/// <summary>A game that the child has played before. A tap plays it once more, outside its lesson and without tickets.</summary>
public sealed class GameLessonItem
{
    private readonly SceneLife _life;
    private readonly IContentLoader _contentSaveLoader;
    private readonly GameOpening _opening;
    private readonly TimeProvider _time;
    private readonly PictureBox _image;
    private int _miniGameId;
    private MiniGame? _miniGame;

    public GameLessonItem(SceneLife life, IContentLoader contentSaveLoader, GameOpening opening, TimeProvider time)
    {
        _life = life;
        _contentSaveLoader = contentSaveLoader;
        _opening = opening;
        _time = time;
        var layout = Layout.Load("GameLesson");
        Content = layout.Root;
        _image = layout.Find<PictureBox>("_image");
        layout.Find<PressButton>("GameCard").Click += (_, _) => life.Run(_ => StartGameAsync());
    }

    public Widget Content { get; }

    /// <summary>The card shows itself once it knows its picture.</summary>
    public void Load(int id, int previewId)
    {
        Content.Visible = false;
        Content.Id = $"played-{id}";
        (_miniGameId, _miniGame) = (id, null);
        _life.Run(async _ =>
        {
            var preview = await _contentSaveLoader.Load(previewId) as TextureData;
            if (id != _miniGameId)
                return; // the card has got another game meanwhile
            if (preview is null)
                Logger.LogError($"Texture for preview was null and previewId = {previewId} where gameId = {id}");
            _image.Picture = preview is null ? null : await preview.Prepare();
            Content.Visible = true;
        });
    }

    public async Task StartGameAsync()
    {
        var start = _time.GetTimestamp();
        var plays = await _opening.OpenAlone(() =>
        {
            MoveToFront(); // unseen, behind the curtain
            start = _time.GetTimestamp();
            return LoadGame();
        });
        if (!plays)
            return;

        var loadTime = _time.GetElapsedTime(start).TotalSeconds.ToString("#0.00", CultureInfo.InvariantCulture);
        AmplitudeService.LogEvent("View_Task", ("game_ID", _miniGame?.GameCodeID ?? ""), ("load_time", loadTime));
    }

    private async Task<MiniGame?> LoadGame()
    {
        if (_miniGame is not null || await _contentSaveLoader.Load(_miniGameId) is not MiniGame game)
            return _miniGame;
        AmplitudeService.LogEvent("Open_Executed_Task", ("game_ID", game.GameCodeID));
        return _miniGame = game;
    }

    private void MoveToFront()
    {
        if (Content.Parent is Container list)
            list.Widgets.Move(list.Widgets.IndexOf(Content), 0);
    }
}
