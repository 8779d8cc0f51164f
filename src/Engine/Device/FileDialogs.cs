using Zorvishek.Engine.Forms;

namespace Zorvishek.Engine.Device;

/// <summary>One line of the list of file kinds in an open-file dialog.</summary>
/// <param name="Extensions">Without dots; none stands for all files.</param>
public sealed record FileKind(string Name, params string[] Extensions);

public interface IFileDialogs
{
    /// <returns>The chosen path, or nothing when the user thought better of it.</returns>
    Task<string?> OpenFile(string title, IReadOnlyList<FileKind> kinds, string? startFolder = null);
    Task<string?> OpenFolder(string title, string? startFolder = null);
}

/// <summary>The desktop's own dialogs, or a plain one of ours where the desktop has none.</summary>
public sealed class FileDialogs(Layers layers) : IFileDialogs
{
    /// <summary>Of the last file: the next one often lies beside it.</summary>
    private string? _lastFolder;

    /// <summary>Ends the one before: after a click beside it, the desktop's dialog lies behind our window.</summary>
    private CancellationTokenSource _nextQuestion = new();

    public Task<string?> OpenFile(string title, IReadOnlyList<FileKind> kinds, string? startFolder = null) =>
        Ask(title, kinds, startFolder, wantsFolder: false);

    public Task<string?> OpenFolder(string title, string? startFolder = null) =>
        Ask(title, [], startFolder, wantsFolder: true);

    private async Task<string?> Ask(string title, IReadOnlyList<FileKind> kinds, string? startFolder, bool wantsFolder)
    {
        _nextQuestion.Cancel();
        _nextQuestion = new CancellationTokenSource();
        var end = _nextQuestion.Token;
        startFolder ??= Directory.Exists(_lastFolder)
            ? _lastFolder
            : Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        var path = await FilePortal.IsThere()
            ? await FilePortal.Ask(title, kinds, startFolder, wantsFolder, end)
            : await PlainFileDialog.Ask(layers, title, kinds, startFolder, wantsFolder);
        if (path is not null)
            _lastFolder = wantsFolder ? path : Path.GetDirectoryName(path);
        return path;
    }
}
