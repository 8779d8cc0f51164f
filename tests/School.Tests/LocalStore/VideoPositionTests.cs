using Xunit;
using Zorvishek.Engine.Storage;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Tests.LocalStore;

public sealed class VideoPositionTests : IDisposable
{
    private readonly DataFolder _folder = new(Directory.CreateTempSubdirectory("videos").FullName);

    public void Dispose() => TestFolder.Delete(_folder.FullPath);

    [Fact]
    public void EachChildGoesOnWhereItStopped()
    {
        using var settings = new Settings(_folder);
        var videos = new VideoProgressSaveLoadService(settings);
        Assert.Null(videos.LoadProgress(17));

        var masha = videos.LoadProgressOrCreateNew(17);
        masha.AddOrUpdateProgress(5, 0.2f);
        masha.AddOrUpdateProgress(5, 0.6f);
        videos.SaveProgress(masha);
        Assert.Equal(0, videos.LoadProgressOrCreateNew(18).GetVideoSliderValue(5));

        Assert.Equal(0.6f, videos.LoadProgress(17)!.GetVideoSliderValue(5));
        Assert.Equal(
            """{"ChildId":17,"VideosProgress":[{"LessonId":5,"VideoSliderValue":0.6}]}""",
            settings.GetText("VideoProgress17")
        );
        videos.TryRemoveProgress(17, [5, 6]);
        Assert.False(settings.Has("VideoProgress17"));
    }

    [Theory]
    [InlineData("{")]
    [InlineData("null")]
    [InlineData("""{"ChildId":17,"VideosProgress":null}""")]
    public void DamagedPositionsBeginAnew(string text)
    {
        using var settings = new Settings(_folder);
        settings.Set("VideoProgress17", text);

        Assert.Equal(0, new VideoProgressSaveLoadService(settings).LoadProgressOrCreateNew(17).GetVideoSliderValue(5));
    }
}
