using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Scenes;

namespace Zorvishek.School.Editor;

/// <summary>Shows the picture whose path stands in a field. Of several in quick succession only the last one counts.</summary>
public sealed class ImagePathObserver
{
    private readonly FileInputController _field;
    private readonly PictureBox _view;
    private readonly PictureLoader _loader;
    private readonly SaveErrorPopup _error;
    private int _latest;

    public ImagePathObserver(
        FileInputController field,
        PictureBox view,
        SceneLife life,
        PictureLoader loader,
        SaveErrorPopup error
    )
    {
        _field = field;
        _view = view;
        _loader = loader;
        _error = error;
        field.PathChanged += path => life.Run(ended => UpdatePath(path, ended));
    }

    /// <summary>The picture is there. Whoever takes it owns it.</summary>
    public event Action<Picture>? Loaded;

    private async Task UpdatePath(string path, CancellationToken ended)
    {
        var load = ++_latest;
        try
        {
            var picture = await _loader.Fetch(path, ended);
            if (load != _latest)
            {
                picture.Destroy();
                return;
            }
            _view.Picture = picture;
            Loaded?.Invoke(picture);
        }
        catch (Exception failure) when (failure is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            if (load != _latest)
                return;
            _error.Show("Картинка не загрузилась:", failure);
            _field.Refuse("Этот файл не загрузился.");
        }
    }
}
