using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Editor;

/// <summary>Fetches what staff need of a lesson. It fails rather than show half of it, since that half would be saved.</summary>
public sealed class LessonOpening(
    ApiLessonRepository lessons,
    ContentDataRepository content,
    MiniGameDataStorage kinds,
    IMiniGameEditor gameEditor,
    WorkNotices notices
)
{
    /// <param name="lesson">As the server lists it.</param>
    /// <exception cref="IOException">Some game could not be asked for.</exception>
    public async Task<LessonEditor> Open(Lesson lesson, LessonPlace place, CancellationToken cancel)
    {
        using var loading = notices.Loading();
        var stored = await Read(lesson, cancel);
        return new LessonEditor(lesson, place, stored, this, lessons, gameEditor, notices);
    }

    /// <summary>The lesson as the server has it now: the list may be old.</summary>
    public async Task<StoredLesson> Read(Lesson listed, CancellationToken cancel = default)
    {
        var info = await lessons.GetLessonInfo(listed.ID, cancel);
        var lesson = info.Lesson?.ToLesson() ?? listed;
        var ids = lesson.MiniGames.Select(game => game.ID).Distinct().ToList();
        var records = await content.GetBare<MiniGame>(ids).WaitAsync(cancel);
        return new(
            new(lesson.Name ?? "", lesson.Description ?? "", lesson.VideoLink, lesson.Icon, info.IsPublic),
            [.. ids.Zip(records, (id, record) => Describe(lesson, id, record))],
            info.SaveId
        );
    }

    /// <summary>As its lesson shows it, with the title of its kind.</summary>
    public LessonGame Describe(MiniGame game) =>
        new(game.ID, kinds.GetMiniGameData(game.GameType)?.Title, game.PreviewTexture?.ID ?? 0, game.GameCodeID);

    private LessonGame Describe(Lesson lesson, int id, MiniGame? record)
    {
        var preview = lesson.MiniGamesPreviews.ElementAtOrDefault(lesson.IndexOfGame(id));
        return record is null ? new(id, Title: null, preview) : Describe(record) with { PreviewId = preview };
    }
}
