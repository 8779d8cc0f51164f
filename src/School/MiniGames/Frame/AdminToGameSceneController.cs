using Microsoft.Xna.Framework;
using Myra;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>
/// A game scene's end of the link to the content editor. Without an editor it only says that there is none.
/// </summary>
public sealed class AdminToGameSceneController : IAdminToGameSceneController, IDisposable
{
    /// <summary>Shares of the screen that the editor's own header and side menu cover.</summary>
    public const float PaddingTop = 0.09f;
    public const float PaddingLeft = 0.25f;

    private const int PreviewScale = 6;

    private readonly Layer _layer;
    private readonly Layers _layers;
    private readonly FrameTimes _frames;
    private readonly SceneLife _life;
    private readonly IAdminToGameSceneManager? _adminManager;
    private PortView _room = new(PaddingLeft, 0, 1 - PaddingLeft, 1 - PaddingTop);

    public AdminToGameSceneController(
        GameType gameSceneType,
        Layer layer,
        Layers layers,
        FrameTimes frames,
        SceneLife life,
        IAdminToGameSceneManager? adminManager = null
    )
    {
        GameSceneType = gameSceneType;
        _layer = layer;
        _layers = layers;
        _frames = frames;
        _life = life;
        _adminManager = adminManager;
        IsSceneRunning = true;
        if (adminManager is null)
            return;

        Logger.Log($"<b>[AdminToGameSceneController] {gameSceneType} Is in AdminMode</b>");
        IsAdminMode = true;
        adminManager.AddGameSceneController(this);
    }

    public event Action? RefreshUIAction;
    public event Action? RefreshHeaderAction;

    /// <summary>A picture of the game is about to be taken.</summary>
    public event Action? Picturing;
    public event Action<bool>? OnSetEditMode;
    public event Action<CustomCommands, object?, Action<bool>?>? OnCustomCommand;

    public GameType GameSceneType { get; }
    public bool IsAdminMode { get; }
    public bool IsFirstLaunch { get; set; }
    public bool IsSceneRunning { get; private set; }

    public void ResizeToAdmin(PortView portView)
    {
        _room = portView;
        Show(new(portView.X, (1 - portView.Width) / 2, portView.Width, portView.Width));
    }

    public void SetAspectRatio(float ratio)
    {
        Logger.Log($"<b>SetMiniGameRatio ({ratio})... </b>");
        Show(Fit(ratio, _room, _layers.Size));
    }

    /// <summary>The largest screen of this shape in the middle of the room.</summary>
    public static PortView Fit(float ratio, PortView room, Point screen)
    {
        var free = room.Width * screen.X / (room.Height * screen.Y);
        var width = room.Width * Math.Min(1, ratio / free);
        var height = room.Height * Math.Min(1, free / ratio);
        return new(room.X + (room.Width - width) / 2, room.Y + (room.Height - height) / 2, width, height);
    }

    public void RefreshUI() => RefreshUIAction?.Invoke();

    public void RefreshHeader() => RefreshHeaderAction?.Invoke();

    public void SetEditMode(bool edit)
    {
        IsFirstLaunch = false;
        OnSetEditMode?.Invoke(edit);
    }

    public void SetCameraActive(bool state) => _layer.Visible = state;

    public void CustomCommand(CustomCommands command, object? param, Action<bool>? onCommandComplete) =>
        OnCustomCommand?.Invoke(command, param, onCommandComplete);

    public void TextureCommand(CustomCommands command, Action<Picture> onCommandComplete)
    {
        if (command == CustomCommands.CreatePreview)
            _life.Run(sceneEnded => CreatePreview(onCommandComplete, sceneEnded));
    }

    public void Dispose()
    {
        IsSceneRunning = false;
        _adminManager?.RemoveGameSceneController(this);
    }

    private void Show(PortView view)
    {
        var (width, height) = (_layers.Size.X, _layers.Size.Y);
        _layer.Area = new Rectangle(
            (int)(view.X * width),
            (int)((1 - view.Y - view.Height) * height),
            (int)(view.Width * width),
            (int)(view.Height * height)
        );
    }

    private async Task CreatePreview(Action<Picture> onCommandComplete, CancellationToken sceneEnded)
    {
        Picturing?.Invoke();
        WidgetFrames.Redraw();
        await _frames.EndOfFrame(sceneEnded);
        Logger.Log("CreatePreview");
        var size = _layer.Bounds.Size;
        using var seen = new Picture(ReadScreen());
        onCommandComplete(TextureUtils.ResizeTexture(seen, size.X / PreviewScale, size.Y / PreviewScale));
    }

    /// <summary>The window's pixels where the game is shown.</summary>
    private Pixels ReadScreen()
    {
        var device = MyraEnvironment.GraphicsDevice;
        var corner = _layer.ToGlobal(Point.Zero);
        var end = _layer.ToGlobal(_layer.Bounds.Size);
        var window = new Rectangle(
            0,
            0,
            device.PresentationParameters.BackBufferWidth,
            device.PresentationParameters.BackBufferHeight
        );
        var area = Rectangle.Intersect(new Rectangle(corner, end - corner), window);
        var fromTop = new Color[area.Width * area.Height];
        device.GetBackBufferData(area, fromTop, 0, fromTop.Length);

        var pixels = new Pixels(area.Width, area.Height);
        for (var y = 0; y < area.Height; y++)
            fromTop.AsSpan(y * area.Width, area.Width).CopyTo(pixels.Data.AsSpan((area.Height - 1 - y) * area.Width));
        return pixels;
    }
}
