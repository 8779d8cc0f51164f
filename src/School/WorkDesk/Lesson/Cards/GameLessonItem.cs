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
    private int _loads;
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

    /// <summary>The game with this id plays, over the list that holds the card.</summary>
    public event Action<int>? Played;

    public Widget Content { get; }

    /// <summary>The card shows itself once it knows its picture.</summary>
    public void Load(int id, int previewId)
    {
        Clear();
        Content.Id = $"played-{id}";
        _miniGameId = id;
        _life.Run(async _ =>
        {
            var load = _loads;
            var preview = await _contentSaveLoader.Load(previewId) as TextureData;
            if (preview is null)
                Logger.LogError($"Texture for preview was null and previewId = {previewId} where gameId = {id}");
            var picture = load != _loads || preview is null ? null : await preview.Prepare();
            if (load != _loads)
            {
                picture?.Destroy(); // the card shows another game by now, or none
                return;
            }
            _image.Picture = picture;
            Content.Visible = true;
        });
    }

    /// <summary>Hides the card and frees its picture and its game.</summary>
    public void Clear()
    {
        _loads++;
        Content.Visible = false;
        _image.Picture?.Destroy();
        _image.Picture = null;
        (_miniGameId, _miniGame) = (0, null);
    }

    public async Task StartGameAsync()
    {
        var start = _time.GetTimestamp();
        var plays = await _opening.OpenAlone(() =>
        {
            start = _time.GetTimestamp(); // the curtain is closed
            return LoadGame();
        });
        if (!plays)
            return;

        var loadTime = _time.GetElapsedTime(start).TotalSeconds.ToString("#0.00", CultureInfo.InvariantCulture);
        AmplitudeService.LogEvent("View_Task", ("game_ID", _miniGame?.GameCodeID ?? ""), ("load_time", loadTime));
        Played?.Invoke(_miniGameId);
    }

    private async Task<MiniGame?> LoadGame()
    {
        if (
            _miniGame is not null
            || await _contentSaveLoader.Load(_miniGameId) is not MiniGame { IsIncomplete: false } game
        )
            return _miniGame;
        AmplitudeService.LogEvent("Open_Executed_Task", ("game_ID", game.GameCodeID));
        return _miniGame = game;
    }
}
