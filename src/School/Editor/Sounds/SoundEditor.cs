using Zorvishek.Engine.Sound;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Editor;

/// <summary>Stores and deletes sounds, recordings of names among them. What the server refuses is thrown.</summary>
public sealed class SoundEditor(ContentDataRepository repository, SoundFiles files, WorkNotices notices)
{
    /// <summary>A new record has its id afterwards.</summary>
    public async Task Save(SoundData sound)
    {
        using var saving = notices.Saving();
        await (sound is VoiceItem name ? repository.Save(name) : repository.Save(sound));
        try
        {
            await Task.Run(() => files.Write(sound)); // from now on it plays from the program's own file
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Logger.LogError(e.Message);
        }
    }

    public async Task Delete(SoundData sound)
    {
        using var saving = notices.Saving();
        await repository.Delete(sound.ID);
    }
}

internal static class SoundRecords
{
    /// <summary>The same record for another owner.</summary>
    public static SoundData Copy(this SoundData record)
    {
        var copy = (SoundData)record.Clone();
        copy.tags = [.. record.tags];
        return copy;
    }

    public static void Describe(this SoundData record, SoundForm form) =>
        (record.SamplesLength, record.Channels, record.Frequency) = (form.SamplesLength, form.Channels, form.Frequency);
}
