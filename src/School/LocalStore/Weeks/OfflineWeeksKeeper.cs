using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.LocalStore;

/// <summary>
/// The server tells only of a course's current week. The saved account must know the weeks that were taken along as
/// well, whenever the network goes.
/// </summary>
public sealed class OfflineWeeksKeeper : IDisposable
{
    private readonly ICurrentCoreGetter<IUser> _user;
    private readonly ICurrentCoreGetter<ICourse> _course;
    private readonly UsersContentLocalDataSaveLoader _tree;
    private readonly ApiService _api;

    public OfflineWeeksKeeper(
        ICurrentCoreGetter<IUser> user,
        ICurrentCoreGetter<ICourse> course,
        UsersContentLocalDataSaveLoader tree,
        ApiService api
    )
    {
        _user = user;
        _course = course;
        _tree = tree;
        _api = api;
        course.ValueChanged += OnCourseChanged;
    }

    public void Dispose() => _course.ValueChanged -= OnCourseChanged;

    private void OnCourseChanged() => HoldOfflineWeeks().Unawaited();

    private async Task HoldOfflineWeeks()
    {
        if (!_api.IsNetworkAvailable || _course.Value is not { } course)
            return;
        if (_tree.GetCourseLocalData(course)?.WeeksLocalData.GetOfflineWeeks() is not { Count: > 0 } weeks)
            return;

        await Task.WhenAll(weeks.Select(course.FetchWeek));
        if (_course.Value == course)
            _user.Value?.Save();
    }
}
