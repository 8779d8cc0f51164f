namespace Zorvishek.School.Programme;

/// <summary>Takes a game's scene away again.</summary>
public interface IGameScenes
{
    /// <summary>Ends when everything of the scene is gone.</summary>
    Task Unload(string sceneName);
}
