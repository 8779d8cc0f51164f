namespace Zorvishek.School.WebApi;

public sealed partial class ApiService
{
    public Task<Response<IReadOnlyList<TutorialAnswer>>?> ShowAllTutorials(CancellationToken cancel = default) =>
        SendRequest<Response<IReadOnlyList<TutorialAnswer>>>(ApiMethodType.TUTORIAL_SHOW_ALL, cancel: cancel);
}
