using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>Tells which children can study now, and makes one of them the current child.</summary>
public sealed class ChildChooser(
    ICurrentCoreGetter<IUser> currentUserHolder,
    ApiService api,
    IOfflineController offlineController,
    SpendTimePlaying spendTimePlaying,
    ILoadWheel wheel,
    IPopUp popUp
)
{
    private (int Child, Task<bool> IsCurrent) _latest = (0, Task.FromResult(false));

    /// <summary>Without a network only children whose lessons are on the device can study.</summary>
    public IEnumerable<IChild> Candidates => currentUserHolder.Value?.Children.Where(CanStudy) ?? [];

    /// <summary>Who asks for the child that is on its way waits for it, too: an only child is asked for by several at once.</summary>
    /// <returns>Whether the child has become current. If not, a message has said why.</returns>
    public Task<bool> SetCurrentChild(int id)
    {
        if (_latest.Child != id || _latest.IsCurrent.IsCompleted)
            _latest = (id, Bring(id));
        return _latest.IsCurrent;
    }

    private async Task<bool> Bring(int id)
    {
        if (currentUserHolder.Value is not { } user)
            return false;

        AmplitudeService.LogEvent("Child_Selected");
        using var turning = wheel.ShowLoadWheel();
        spendTimePlaying.StopSpentTimeCounter(); // what was played so far is the other child's
        MemoryCleaner.ClearMemory(); // sign-in and greeting are over; the wheel hides the short pause
        if (await user.SetCurrentChild(id))
            return true;
        if (api.IsNetworkAvailable) // else that is said already
            popUp.Show(
                new("Ошибка", "Не удалось открыть уроки ученика. Попробуйте ещё раз.") { Color = ButtonColor.orange }
            );
        return false;
    }

    private bool CanStudy(IChild child) =>
        api.IsNetworkAvailable
        || offlineController.GetChildrenInfos().Exists(info => info.ChildID == child.ID)
            && child.Courses.Exists(course => course is { IsMain: true, Weeks.Count: > 0 });
}
