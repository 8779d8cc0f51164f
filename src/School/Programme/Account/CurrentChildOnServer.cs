using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Programme;

/// <summary>
/// The server gives tickets and play time to the child that it was last told of, and weeks from that child's course. What
/// was chosen without a network is told as soon as there is one.
/// </summary>
public sealed class CurrentChildOnServer : IDisposable
{
    private readonly ApiService _api;
    private readonly ICurrentCoreGetter<IChild> _currentChild;

    public CurrentChildOnServer(ApiService api, ICurrentCoreGetter<IChild> currentChild)
    {
        _api = api;
        _currentChild = currentChild;
        api.OnNetworkReturned += Tell;
    }

    public void Dispose() => _api.OnNetworkReturned -= Tell;

    /// <exception cref="RequestException">The server may have another child now.</exception>
    public static async Task Tell(ApiService api, IChild child)
    {
        var answer = await api.SetCurrentChild(child.ID);
        if (answer?.Data?.CurrentCourseId != child.CurrentCourseID && child.CurrentCourse is { } course)
            await api.SetCurrentCourse(course.IsMain, course.ID);
    }

    private void Tell()
    {
        if (_currentChild.Value is { } child)
            Tell(_api, child).Unawaited();
    }
}
