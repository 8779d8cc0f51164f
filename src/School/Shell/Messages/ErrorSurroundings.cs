using Autofac;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Shell;

/// <summary>What decides on the right words when the network has gone.</summary>
public sealed record ErrorSurroundings(
    ApiService Api,
    Scenes Scenes,
    IFadeLogic Fade,
    ILoadWheel Wheel,
    IDevice Device,
    UserFile UserFile,
    ICurrentCoreGetter<IUser> User,
    ICurrentCoreGetter<IChild> Child,
    ICurrentCoreGetter<IMiniGame> Game,
    IOfflineController? Offline = null,
    IWeekPreloadController? Weeks = null
)
{
    public T? FindInScenes<T>()
        where T : class =>
        Scenes.All.Select(scene => scene.Services.ResolveOptional<T>()).FirstOrDefault(found => found is not null);
}

/// <summary>The desk's choice of a child.</summary>
public interface IChangeUserPopup
{
    /// <param name="forFocus">Back from outside the desk: ask even if the child was just in its room.</param>
    /// <param name="currentUserId">The child to take instead of asking, or -1.</param>
    void OpenChangeUserPopup(bool forFocus, int currentUserId);

    /// <summary>Offers the children whose lessons are on the device.</summary>
    void OpenChangeUserPopupOffline();
}

/// <summary>The child's room while it is open.</summary>
public interface IOpenRoom
{
    /// <summary>Leaves for the desk at once.</summary>
    void ExitHard();
}
