namespace Zorvishek.Engine.Storage;

/// <summary>Replaces files whole: a reader, and a start after a killed process, finds the old content or the new.</summary>
public static class WholeFile
{
    /// <param name="secret">Only the user who runs the program may read the file.</param>
    public static void Write(string path, ReadOnlySpan<byte> content, bool secret = false)
    {
        using var aside = new FileAside(path, secret);
        aside.Content.Write(content);
        aside.TakePlace();
    }

    /// <summary>For content that comes slowly, or is too much for the memory.</summary>
    public static async Task Write(string path, Func<Stream, Task> write)
    {
        using var aside = new FileAside(path, secret: false);
        await write(aside.Content).ConfigureAwait(false);
        aside.TakePlace();
    }

    private sealed class FileAside : IDisposable
    {
        private readonly string _path;
        private readonly string _aside;

        public FileAside(string path, bool secret)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            _path = path;
            // a name of its own for every writer, or two at once would spoil each other's half-written file
            _aside = $"{path}.{Guid.NewGuid():N}.tmp";
            var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
            if (secret)
                options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
            Content = new FileStream(_aside, options);
        }

        public FileStream Content { get; }

        public void TakePlace()
        {
            Content.Flush(flushToDisk: true);
            Content.Dispose();
            File.Move(_aside, _path, overwrite: true);
        }

        public void Dispose()
        {
            File.Delete(_aside); // first: on a full disk closing it fails, too
            Content.Dispose();
        }
    }
}
