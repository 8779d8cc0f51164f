/*
 * Hands out lessons by id: a positive one is loaded in the background, any other gives a blank
 * lesson at once.
 */
using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

public sealed class LessonFactory(RecordServices records, IContentLoader content) : ICoreFactory<ILesson>
{
    /// <summary>
    /// For a positive id the return value is null and the lesson comes only through onLoaded; a
    /// blank one comes both ways.
    /// </summary>
    public ILesson? Create(int id, Action<ILesson?>? onLoaded = null)
    {
        if (id > 0)
        {
            Load(id, onLoaded).Unawaited();
            return null;
        }

        var blank = records.Fill(new Lesson(id));
        onLoaded?.Invoke(blank);
        return blank;
    }

    /// <summary>
    /// The callback sits in finally so that whoever waits is told even when loading throws, then
    /// with null. Content that is not a Lesson also gives null.
    /// </summary>
    private async Task Load(int id, Action<ILesson?>? onLoaded)
    {
        Lesson? lesson = null;
        try
        {
            // the games are fetched when they are played
            lesson = await content.Load(id, typeof(MiniGame)) as Lesson;
            if (lesson is not null)
            {
                Logger.Log($"<b>[LessonFactory]: {id}</b> Урок загружен {id}");
                records.Fill(lesson);
            }
        }
        finally
        {
            onLoaded?.Invoke(lesson);
        }
    }
}
