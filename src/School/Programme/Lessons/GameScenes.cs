using Zorvishek.Engine.Scenes;

namespace Zorvishek.School.Programme;

/// <summary>Takes a game's scene away again.</summary>
public interface IGameScenes
{
    /// <summary>Ends when everything of the scene is gone.</summary>
    Task Unload(string sceneName);
}

public sealed class GameScenes(Scenes scenes) : IGameScenes
{
    public Task Unload(string sceneName) =>
        scenes.All.LastOrDefault(scene => scene.Name == sceneName) is { } scene
            ? scenes.Unload(scene)
            : Task.CompletedTask;
}
