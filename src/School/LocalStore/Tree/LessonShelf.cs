/*
 * Looks up a lesson's pictures and sounds on disk by id and writes newly loaded ones there, so
 * that a later lookup finds them. A lookup tries pictures before sounds, and anything unreadable
 * counts as absent. Writes go to the main folder alone; the others are just searched.
 */
using Zorvishek.Engine.Sound;
using Zorvishek.Engine.Storage;
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>Pictures and sounds in a folder of the tree, each named by its id.</summary>
/// <param name="others">Folders whose pictures serve too.</param>
internal sealed class LessonShelf(LocalDirectoryData folder, params IReadOnlyList<LocalDirectoryData> others)
    : IRecordShelf
{
    public ContentData? Find(int id)
    {
        foreach (var place in others.Prepend(folder))
        {
            // A file that yields no texture doesn't end the search: the next folder may hold a
            // usable picture with this id.
            if (Read(PathOf(place, id, ".png")) is { } picture && Picture(id, picture) is { } found)
                return found;
        }
        var path = PathOf(folder, id, ".ogg");
        return Read(path) is { } sound ? Sound(id, sound, path) : null;
    }

    public void Keep(ContentData record)
    {
        // A record with null or empty data matches no case, so no empty file is left to be found
        // later.
        switch (record)
        {
            case TextureData { data: { Length: > 0 } picture }:
                WholeFile.Write(PathOf(folder, record.ID, ".png"), picture);
                break;
            case SoundData { data: { Length: > 0 } sound }:
                var path = PathOf(folder, record.ID, ".ogg");
                WholeFile.Write(path, sound);
                // After the write: if that throws, the record doesn't get this path.
                record.SetPath(path);
                break;
        }
    }

    /// <summary>
    /// The folder must be initialized first: with its path still empty, id 12 gives the relative
    /// "12.png".
    /// </summary>
    private static string PathOf(LocalDirectoryData folder, int id, string extension) =>
        Path.Combine(folder.DirectoryPath, id + extension);

    private static byte[]? Read(string path) => ContentFolder.TryRead(path);

    private static TextureData? Picture(int id, byte[] file)
    {
        var picture = new TextureData { ID = id, data = file };
        return picture.Texture is null ? null : picture;
    }

    private static SoundData? Sound(int id, byte[] file, string path)
    {
        try
        {
            var clip = SoundClip.Read(file, path);
            var sound = new SoundData
            {
                ID = id,
                SamplesLength = clip.Form.SamplesLength,
                Channels = clip.Form.Channels,
                Frequency = clip.Form.Frequency,
                Clip = clip,
            };
            sound.SetPath(path);
            return sound;
        }
        catch (InvalidDataException damage)
        {
            // Other exceptions go on to the caller of Find.
            Logger.LogException(damage);
            return null;
        }
    }
}
