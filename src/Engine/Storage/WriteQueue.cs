namespace Zorvishek.Engine.Storage;

/// <summary>Writes files in the background, one after the other: of two states the newer one stays.</summary>
/// <param name="onFailure">The disk has refused a file. The next ones are written all the same.</param>
public sealed class WriteQueue(Action<Exception> onFailure)
{
    /// <summary>Completes when all is written that has been asked for so far.</summary>
    public Task Written { get; private set; } = Task.CompletedTask;

    /// <param name="content">Made on a worker: must not change any more.</param>
    /// <returns>Completes when the file is safely on the disk, or was refused.</returns>
    public Task Write(string path, Func<byte[]> content) => Written = Write(Written, path, content);

    private async Task Write(Task before, string path, Func<byte[]> content)
    {
        // back to the main thread only in the caller: it may be waiting here for the last write when the program ends
        await before.ConfigureAwait(false);
        try
        {
            await Task.Run(() => WholeFile.Write(path, content())).ConfigureAwait(false);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            onFailure(e);
        }
    }
}
