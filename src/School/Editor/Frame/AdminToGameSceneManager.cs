using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>The games that run as previews, at most one of each kind. It lives as long as the run, since scenes come and go.</summary>
public sealed class AdminToGameSceneManager : IAdminToGameSceneManager
{
    private readonly List<IAdminToGameSceneController> _controllers = [];

    public void AddGameSceneController(IAdminToGameSceneController controller)
    {
        if (_controllers.Exists(known => known.GameSceneType == controller.GameSceneType))
            return;
        Logger.Log($"ADDING SCENE CONTROLLER - {controller.GameSceneType}");
        _controllers.Add(controller);
    }

    public void RemoveGameSceneController(IAdminToGameSceneController controller) => _controllers.Remove(controller);

    public IAdminToGameSceneController? GetGameSceneController(GameType type)
    {
        Logger.Log($"SETTING SCENE CONTROLLER - {type}");
        var found = _controllers.Find(controller => controller.GameSceneType == type);
        if (found is null)
            Logger.LogError(
                $"[AdminToGameSceneManager] Не найден контроллер сцены для {type}. Возможно сцена еще не загружена"
            );
        return found;
    }
}
