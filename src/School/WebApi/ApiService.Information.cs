/*
 * Fetches the age groups' programmes in their full response, which may be null, so callers check
 * that first.
 */
namespace Zorvishek.School.WebApi;

public sealed partial class ApiService
{
    public Task<Response<IReadOnlyList<AgeGroupsProgramsData>>?> GetAgeGroups(CancellationToken cancel = default) =>
        SendRequest<Response<IReadOnlyList<AgeGroupsProgramsData>>>(ApiMethodType.GET_AGE_GROUPS, cancel: cancel);
}
