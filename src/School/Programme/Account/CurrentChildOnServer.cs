using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Programme;

/// <summary>
/// The server gives tickets, play time and the place in a course to the child that it was last told of. A child chosen
/// without a network is told as soon as there is one.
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

    private void Tell()
    {
        if (_currentChild.Value is { } child)
            _api.SetCurrentChild(child.ID).Unawaited();
    }
}
