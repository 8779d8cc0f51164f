using Myra.Graphics2D.UI;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>A file of one's own: chosen in the system's dialog, or its path typed.</summary>
public sealed class FileInputController : TextFieldView
{
    private static readonly FileKind[] s_kinds =
    [
        new("All files"),
        new("Images", "png", "jpeg", "jpg", "tiff"),
        new("Sound", "ogg", "wav"),
    ];

    private IFileDialogs? _dialogs;

    public FileInputController()
    {
        var browse = new PressButton("staff-white") { Id = "BrowseButton", Text = "Обзор" };
        browse.Click += (_, _) => OpenImageDialog().Unawaited();
        TextInput.TextChangedByUser += (_, _) => Offer(isDone: false);
        TextInput.EditEnded += (_, _) => Offer(isDone: true);

        var place = Widgets.IndexOf(TextInput);
        Widgets.RemoveAt(place);
        var row = new Grid { ColumnSpacing = 16 };
        row.ColumnsProportions.Add(new Proportion(ProportionType.Fill));
        row.ColumnsProportions.Add(new Proportion(ProportionType.Auto));
        Grid.SetColumn(browse, 1);
        row.Widgets.Add(TextInput);
        row.Widgets.Add(browse);
        Widgets.Insert(place, row);
    }

    /// <summary>A file was chosen in the dialog.</summary>
    public event Action<string>? OnGetPath;

    /// <summary>There is another path. While somebody types, only that of a file is told, and of no other's beginning.</summary>
    public event Action<string>? PathChanged;

    /// <summary>The latest path that was told.</summary>
    public string Path { get; private set; } = "";

    public void Construct(IFileDialogs dialogs) => _dialogs = dialogs;

    /// <summary>Shows a path without telling anybody.</summary>
    public void Reset(string? path = null)
    {
        TextInput.Text = Path = path ?? "";
        Error = "";
    }

    /// <summary>The file is of no use. Given once more, perhaps mended, it is told again.</summary>
    public void Refuse(string error)
    {
        Error = error;
        Path = "";
    }

    private async Task OpenImageDialog()
    {
        if (await _dialogs!.OpenFile("Choose file", s_kinds) is not { } path)
            return;
        TextInput.Text = path;
        Error = "";
        Offer(isDone: true);
        OnGetPath?.Invoke(path);
    }

    private void Offer(bool isDone)
    {
        var path = TextInput.Text;
        if (path == Path || string.IsNullOrWhiteSpace(path) || !isDone && !IsWhole(path))
            return;
        Path = path;
        Logger.Log($"Trying to update path: {path}");
        PathChanged?.Invoke(path);
    }

    /// <summary>Beside "photo.png", "photo" may be only half of what is being typed.</summary>
    private static bool IsWhole(string path) =>
        File.Exists(path)
        && new FileInfo(path) is { Directory: { } folder, Name: var name }
        && !folder.EnumerateFileSystemInfos($"{name}?*", new EnumerationOptions()).Any();
}
