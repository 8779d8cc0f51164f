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

    public Task<string?> OpenFile(string title, IReadOnlyList<FileKind> kinds, string? startFolder = null) =>
        Ask(title, kinds, startFolder, wantsFolder: false);

    public Task<string?> OpenFolder(string title, string? startFolder = null) =>
        Ask(title, [], startFolder, wantsFolder: true);

    private async Task<string?> Ask(string title, IReadOnlyList<FileKind> kinds, string? startFolder, bool wantsFolder)
    {
        startFolder ??= Directory.Exists(_lastFolder)
            ? _lastFolder
            : Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        var path = await FilePortal.IsThere()
            ? await FilePortal.Ask(title, kinds, startFolder, wantsFolder)
            : await PlainFileDialog.Ask(layers, title, kinds, startFolder, wantsFolder);
        if (path is not null)
            _lastFolder = wantsFolder ? path : Path.GetDirectoryName(path);
        return path;
    }
}
