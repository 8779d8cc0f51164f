namespace Zorvishek.Engine.Storage;

/// <summary>Writes files in the background, one after the other: of two states the newer one stays.</summary>
/// <param name="onFailure">The disk has refused a file. The next ones are written all the same.</param>
public sealed class WriteQueue(Action<Exception> onFailure)
{
    /// <summary>Completes when all is written that has been asked for so far.</summary>
    public Task Written { get; private set; } = Task.CompletedTask;

    /// <param name="content">Made on a worker: must not change any more.</param>
    /// <returns>Whether the file is safely on the disk.</returns>
    public Task<bool> Write(string path, Func<byte[]> content)
    {
        var writing = Write(Written, path, content);
        Written = writing;
        return writing;
    }

    private async Task<bool> Write(Task before, string path, Func<byte[]> content)
    {
        // back to the main thread only in the caller: it may be waiting here for the last write when the program ends
        await before.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        try
        {
            await Task.Run(() => WholeFile.Write(path, content())).ConfigureAwait(false);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            onFailure(e);
            return false;
        }
    }
}
