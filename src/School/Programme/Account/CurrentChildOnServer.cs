using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Programme;

/// <summary>What was chosen without a network is told as soon as there is one.</summary>
public sealed class CurrentChildOnServer : IDisposable
{
    private readonly ApiService _api;

    public CurrentChildOnServer(ApiService api, ICurrentCoreGetter<IChild> currentChild)
    {
        _api = api;
        api.WhoStudies = () => currentChild.Value is { } child ? (child.ID, child.CurrentCourseID) : null;
        api.OnNetworkReturned += Tell;
    }

    public void Dispose() => _api.OnNetworkReturned -= Tell;

    private void Tell() => _api.TellWhoStudies().Unawaited();
}
