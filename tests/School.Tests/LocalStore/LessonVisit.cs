using Xunit;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;
using Zorvishek.School.Tests.Home;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.LocalStore;

/// <summary>What the lesson window does with a lesson.</summary>
internal sealed class LessonVisit(Household home)
{
    public ILesson Lesson => home.Course.CurrentLesson!;

    public WeekLocalData Week => home.Get<UsersContentLocalDataSaveLoader>().GetWeekLocalData(home.Course, 1)!;

    public async Task Open(int place, int week = 1)
    {
        await home.Course.SetCurrentWeekAndLesson(home.Course.Weeks[week][place]!);
        Assert.Equal(place, Lesson.InWeekIndex);
        Lesson.TryLocalPreloadMiniGames();
    }

    /// <returns>The game to run; none when it can't be had.</returns>
    public async Task<IMiniGame?> Tap(int game)
    {
        IMiniGame? ready = null;
        await home.Get<WeekPreloadController>()
            .CheckMiniGameForPreload(Lesson.MiniGames[game], g => ready = g, showFade: true);
        return ready;
    }

    public void Leave()
    {
        Lesson.StopDownloadMiniGames();
        Lesson.TryClearMiniGames(clearPreviews: true);
    }

    /// <param name="meanwhile">Happens while no program runs, which may still have something to write.</param>
    public async Task StartAgain(Action? meanwhile = null)
    {
        home.Restart(meanwhile);
        await home.Start();
        await home.OpenChild(home.User.Children[0]);
    }

    /// <summary>Every picture can be seen and every task heard.</summary>
    public async Task AssertWhole()
    {
        Lesson.TryLocalPreloadMiniGames();
        await Household.Until(() => Lesson.DownloadingMiniGame.Count == 0);
        Assert.Equal(5, Lesson.GamesPreviews.Count);
        Assert.All(Lesson.GamesPreviews, preview => Assert.NotNull(preview.Texture));
        Assert.All(
            Lesson.MiniGames,
            game =>
            {
                Assert.False(game.IsBlank);
                Assert.True(File.Exists(game.SoundHint!.FilePath));
                Assert.NotNull(game.PreviewTexture!.Texture);
                foreach (var member in home.Get<RecordClasses>().Of(game.GetType()).Members)
                {
                    if (member.Get((MiniGame)game) is IEnumerable<TextureData?> pictures)
                        Assert.All(pictures, picture => Assert.NotNull(picture?.Texture));
                }
            }
        );
    }

    /// <summary>Every such file of the device's lessons.</summary>
    public List<string> Files(string kind)
    {
        var files = home.Files("UsersLocalData")
            .Where(path => path.Contains(Path.GetDirectoryName(kind)!) && path.EndsWith(Path.GetExtension(kind)))
            .ToList();
        Assert.NotEmpty(files);
        return files;
    }

    /// <summary>The records that the server had to send.</summary>
    public IReadOnlyList<string> Sent() =>
        [
            .. home
                .Server.RequestLog.Of((int)ApiMethodType.GAME_DATA_GET_MANY_NEW)
                .SelectMany(r => r.Fields["sent"].Split(',', StringSplitOptions.RemoveEmptyEntries)),
        ];
}
