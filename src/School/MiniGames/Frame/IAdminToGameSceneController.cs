using Zorvishek.Engine.Pictures;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>What the content editor asks of a game's screen.</summary>
public enum CustomCommands
{
    TakeScreenshot,
    CreatePreview,
    EditTarget,
    StopEditTarget,
    SaveTarget,
}

/// <summary>A rectangle in shares of the screen, counted from its lower left corner.</summary>
public readonly record struct PortView(float X, float Y, float Width, float Height);

/// <summary>How the content editor drives a running game as its preview.</summary>
public interface IAdminToGameSceneController
{
    GameType GameSceneType { get; }
    bool IsAdminMode { get; }

    /// <summary>The preview was opened and not yet edited.</summary>
    bool IsFirstLaunch { get; set; }
    bool IsSceneRunning { get; }

    /// <summary>Gives the game its room, and shrinks it as a whole to the width of that.</summary>
    void ResizeToAdmin(PortView portView);

    /// <summary>Shows the game in its room as a device of this shape would: width divided by height.</summary>
    void SetAspectRatio(float ratio);

    /// <summary>The record has changed. The game begins anew.</summary>
    void RefreshUI();

    /// <summary>Only what all games share has changed. The game goes on.</summary>
    void RefreshHeader();
    void SetEditMode(bool edit);
    void SetCameraActive(bool state);

    /// <param name="onCommandComplete">Called by the screen that knows the command, if there is one.</param>
    void CustomCommand(CustomCommands command, object? param, Action<bool>? onCommandComplete);
    void TextureCommand(CustomCommands command, Action<Picture> onCommandComplete);
}

/// <summary>The content editor's list of running games. Known only while the editor runs.</summary>
public interface IAdminToGameSceneManager
{
    void AddGameSceneController(IAdminToGameSceneController controller);
    void RemoveGameSceneController(IAdminToGameSceneController controller);
}
