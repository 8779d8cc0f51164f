using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;

namespace Zorvishek.School.WorkDesk;

/// <summary>The films of the lessons that the child has seen, sorted by subject.</summary>
public sealed class CompletedVideoViewState : LearnedList
{
    private const int MostVideos = 310;

    private readonly ProgressManagerService _progressManager;
    private readonly ICurrentCoreGetter<IChild> _currentChildHolder;
    private readonly CourseDataModel _courseDataAsset;
    private readonly CategoriesSoConfig _config;
    private readonly RowPanel _categoryParent;
    private readonly List<CategoryItem> _categoriesItems = [];
    private readonly CardRows<VideoLessonItem, WatchedVideoData> _cards;

    public CompletedVideoViewState(
        SceneLife life,
        ILoadWheel wheel,
        TimeProvider time,
        ProgressManagerService progressManager,
        ICurrentCoreGetter<IChild> currentChildHolder,
        CourseDataModel courseDataAsset,
        CategoriesSoConfig config,
        Func<VideoLessonItem> createCard
    )
        : base(life, wheel, time, "Фильмы", "learned/films", "Здесь будут фильмы, которые ты посмотришь.")
    {
        _progressManager = progressManager;
        _currentChildHolder = currentChildHolder;
        _courseDataAsset = courseDataAsset;
        _config = config;
        _categoryParent = Find<RowPanel>("_categoryParent");
        _cards = new(Items, inRow: 3, spacing: 20, createCard, card => card.Content)
        {
            Fill = LoadVideo,
            Clear = card =>
            {
                card.ClearData();
                card.Content.Visible = false;
            },
        };
        Items.RowHeight = 394;
    }

    public void LoadVideosViewState()
    {
        ShowSelf();
        AmplitudeService.LogEvent("View_Screen_Video_Lessons");
        ClearCategories();
        List(
            _progressManager.DownloadVideoProgressData,
            () => LoadCategories(_courseDataAsset.Get(_currentChildHolder.Value?.AgeGroup ?? default)?.Lessons ?? [])
        );
    }

    public void LoadCategories(IReadOnlyList<LessonType> lessonTypes)
    {
        ClearCategories();
        foreach (var lessonType in lessonTypes)
        {
            var item = new CategoryItem(_config.Get(lessonType), _categoriesItems) { OnSelect = LoadVideos };
            _categoryParent.Widgets.Add(item.Content);
            Logger.Log($"AddedItem for type {lessonType}");
        }

        if (_categoriesItems is [var first, ..])
        {
            first.Select();
        }
        else
        {
            Logger.Log("Categories count = 0.");
            ShowText(isEmpty: true);
        }
    }

    public void LoadVideos(LessonType lessonType)
    {
        WatchedVideoData[] videos =
        [
            .. _progressManager
                .GetWatchedVideos()
                .Where(video => video.LessonType == lessonType)
                .OrderBy(video => video.ID)
                .Take(MostVideos),
        ];
        ShowText(isEmpty: videos.Length == 0);
        _cards.Show(videos);
    }

    protected override void ContentDeactivated()
    {
        base.ContentDeactivated();
        _cards.Free();
    }

    private void LoadVideo(VideoLessonItem card, WatchedVideoData video)
    {
        card.Content.Visible = true;
        card.Content.Id = $"film-{video.ID}";
        card.Load(
            _currentChildHolder.Value,
            video.VideoLink ?? "",
            video.Title ?? "",
            $"{video.ID}",
            video.LessonType.GetDescription(),
            video.Icon ?? ""
        );
        card.SetWatched(false); // they all are
    }

    private void ClearCategories()
    {
        _categoriesItems.Clear();
        _categoryParent.Widgets.Clear();
    }
}
