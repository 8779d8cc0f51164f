using Zorvishek.Engine.Video;

namespace Zorvishek.School.Editor;

/// <summary>
/// A sound that staff have chosen. Messengers save voice notes as Opus, which a child's program doesn't play: they become WAV.
/// </summary>
public sealed class GivenSound(VideoLibrary library)
{
    /// <summary>Where the first page of an OGG file says what is in it.</summary>
    private const int Kind = 28;

    /// <inheritdoc cref="GivenFile.Read"/>
    public Task<byte[]> Read(string path) =>
        Task.Run(async () =>
        {
            var file = GivenFile.Read(path);
            return file.AsSpan(Math.Min(Kind, file.Length)).StartsWith("OpusHead"u8)
                ? await library.ReadSound(path)
                : file;
        });
}
