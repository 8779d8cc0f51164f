namespace Zorvishek.Backend.Storage;

/// <summary>
/// Program and editor may have one school open. While one of them prepares the file, the others wait, and only who has it
/// alone may replace it: the others would go on writing into the old one.
/// </summary>
internal sealed class SharedSchool : IDisposable
{
    /// <summary>What the system says of a file that another program holds.</summary>
    private const int IsHeld = 11;

    private static readonly TimeSpan NextTry = TimeSpan.FromMilliseconds(50);

    private readonly string _path;
    private FileStream? _hold;

    public SharedSchool(string database)
    {
        _path = database + ".in-use";
        while (!(IsAlone = TryHold(FileShare.None)) && !TryHold(FileShare.ReadWrite))
            Thread.Sleep(NextTry);
    }

    public bool IsAlone { get; private set; }

    /// <summary>The file is ready: others may come.</summary>
    public void Open()
    {
        if (!IsAlone)
            return;
        IsAlone = false;
        _hold!.Dispose();
        while (!TryHold(FileShare.ReadWrite))
            Thread.Sleep(NextTry);
    }

    public void Dispose() => _hold?.Dispose();

    private bool TryHold(FileShare others)
    {
        try
        {
            _hold = new FileStream(_path, FileMode.OpenOrCreate, FileAccess.ReadWrite, others);
        }
        catch (IOException e) when (e.HResult == IsHeld)
        {
            return false;
        }
        return true;
    }
}
