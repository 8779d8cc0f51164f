namespace Zorvishek.School.WebApi;

public sealed partial class ApiService
{
    public Task<Response<IReadOnlyList<TutorialData>>?> ShowAllTutorials(CancellationToken cancel = default) =>
        SendRequest<Response<IReadOnlyList<TutorialData>>>(ApiMethodType.TUTORIAL_SHOW_ALL, cancel: cancel);
}
