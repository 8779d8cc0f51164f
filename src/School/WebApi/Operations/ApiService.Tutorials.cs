namespace Zorvishek.School.WebApi;

/// <summary>The desk's tutorial screens: read by the program, made in the content editor.</summary>
public sealed partial class ApiService
{
    /// <summary>Tells whether the tutorial is to be shown again.</summary>
    public Task<Response<UserAnswer>?> ViewTutorial(bool showTutorial) =>
        SendRequest<Response<UserAnswer>>(ApiMethodType.VIEW_TUTORIAL, new Form { { "showTutorial", showTutorial } });

    public Task<Response<IReadOnlyList<TutorialData>>?> ShowAllTutorials(CancellationToken cancel = default) =>
        SendRequest<Response<IReadOnlyList<TutorialData>>>(ApiMethodType.TUTORIAL_SHOW_ALL, cancel: cancel);

    public Task<Response<TutorialData>?> CreateTutorial(TutorialData tutorial) =>
        SendRequest<Response<TutorialData>>(
            ApiMethodType.TUTORIAL_CREATE,
            new Form { { "title", tutorial.Title }, { "game_data_id", tutorial.GameDataId } }
        );

    public Task<Response<TutorialData>?> UpdateTutorial(TutorialData tutorial, HashSet<string>? saves = null)
    {
        var form = new Form
        {
            { "id", tutorial.Id },
            { "title", tutorial.Title },
            { "position", tutorial.Position },
            { "game_data_id", tutorial.GameDataId },
            { "_method", "PUT" },
        };
        return SendSave<Response<TutorialData>>(ApiMethodType.TUTORIAL_UPDATE, form, saves);
    }

    /// <summary>The answer holds those that remain.</summary>
    public Task<Response<IReadOnlyList<TutorialData>>?> DeleteTutorial(TutorialData tutorial) =>
        SendRequest<Response<IReadOnlyList<TutorialData>>>(
            ApiMethodType.TUTORIAL_DELETE,
            new Form { { "id", tutorial.Id }, { "_method", "DELETE" } }
        );
}
