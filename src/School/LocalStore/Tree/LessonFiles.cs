using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>
/// A lesson's games and pictures, from the device as far as they are there. What has to be fetched is put into the
/// lesson's folder, so the next time it is there.
/// </summary>
public interface ILessonFiles
{
    /// <summary>What the device knows of the lesson; none for one of an additional course.</summary>
    LessonLocalData? Find(ICourse? course, int week, ILesson lesson);

    /// <summary>The whole game; none when it can't be had.</summary>
    /// <param name="mustBeWhole">Fail with an <see cref="IOException"/> when a part of it has not arrived.</param>
    Task<ContentData?> LoadGame(ICourse? course, int week, ILesson lesson, int id, bool mustBeWhole);

    /// <summary>One picture for each game; an empty one where there is none.</summary>
    /// <inheritdoc cref="LoadGame"/>
    Task<List<TextureData>> LoadPreviews(ICourse course, int week, ILesson lesson, bool mustBeWhole);

    /// <summary>The child begins another programme.</summary>
    void RemoveCourses(IChild child);
}

public sealed class LessonFiles(ISaveLoader content, UsersContentLocalDataSaveLoader tree, RecordClasses classes)
    : ILessonFiles
{
    public LessonLocalData? Find(ICourse? course, int week, ILesson lesson) =>
        course is null ? null : tree.GetLessonLocalData(course, week, lesson);

    public void RemoveCourses(IChild child) => tree.RemoveCourses(child);

    public async Task<ContentData?> LoadGame(ICourse? course, int week, ILesson lesson, int id, bool mustBeWhole)
    {
        if (Find(course, week, lesson) is not { } local)
            return await content.Load(id);

        var files = local.MiniGamesLocalData.Get(id);
        var game = await content.Load(
            id,
            new LoadOptions
            {
                LoadPath = files.GetFilePath(),
                Shelf = new LessonShelf(files, local.LessonMiniGamesPreviewsLocalData),
                MustBeWhole = mustBeWhole,
            }
        );
        if (game is not null)
            files.Visit(game, classes.Of(game.GetType()));
        return game;
    }

    public async Task<List<TextureData>> LoadPreviews(ICourse course, int week, ILesson lesson, bool mustBeWhole)
    {
        var files = Find(course, week, lesson)?.LessonMiniGamesPreviewsLocalData;
        var options = new LoadOptions
        {
            AllowNulls = true,
            Shelf = files is null ? null : new LessonShelf(files),
            CreateBinary = files is null,
            MustBeWhole = mustBeWhole,
        };
        var pictures = (await content.Load(lesson.MiniGamesPreviews, options)).OfType<TextureData>().ToList();
        pictures.ForEach(picture => files?.TrySetPreview(picture.ID));
        if (!mustBeWhole)
            await Task.WhenAll(pictures.Select(picture => picture.Prepare())); // a window is about to show them
        return [.. lesson.MiniGamesPreviews.Select(id => pictures.Find(p => p.ID == id) ?? new TextureData())];
    }
}
