using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;

namespace Zorvishek.School.Editor;

/// <summary>Shows the picture whose path stands in a field. Of several in quick succession only the last one counts.</summary>
public sealed class ImagePathObserver
{
    private readonly FileInputController _field;
    private readonly PictureBox _view;
    private readonly SaveErrorPopup _error;
    private int _latest;

    public ImagePathObserver(FileInputController field, PictureBox view, SceneLife life, SaveErrorPopup error)
    {
        _field = field;
        _view = view;
        _error = error;
        field.PathChanged += path => life.Run(ended => UpdatePath(path, ended));
    }

    /// <summary>A photo takes a second or two.</summary>
    public event Action? LoadingChanged;

    /// <summary>The picture is there. Whoever takes it owns it.</summary>
    public event Action<GivenPicture>? Loaded;

    public bool IsLoading
    {
        get;
        private set
        {
            field = value;
            LoadingChanged?.Invoke();
        }
    }

    /// <summary>What is on its way is not wanted any more.</summary>
    public void Forget()
    {
        _latest++;
        IsLoading = false;
    }

    private async Task UpdatePath(string path, CancellationToken ended)
    {
        var load = ++_latest;
        IsLoading = true;
        try
        {
            var given = await GivenPicture.Load(path, ended);
            if (load != _latest)
            {
                given.Picture.Destroy();
                return;
            }
            IsLoading = false;
            _view.Picture = given.Picture;
            Loaded?.Invoke(given);
        }
        catch (Exception failure) when (failure is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            if (load != _latest)
                return;
            IsLoading = false;
            _error.Show("Картинка не загрузилась:", failure);
            _field.Refuse(FailureWords.Of(failure)); // the message is soon closed
        }
    }
}
