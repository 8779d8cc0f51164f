using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>The desk's tutorial screens, asked for in the first frame. Until they arrive the list is empty.</summary>
public sealed class TutorialsLoader(ApiService api, SceneLife run) : IStarted
{
    private readonly List<TutorialData> _tutorials = [];
    private readonly TaskCompletionSource _answered = new();

    /// <summary>One list for the whole run: whoever holds it sees the screens arrive.</summary>
    public IReadOnlyList<TutorialData> Tutorials => _tutorials;

    /// <summary>Ends when the screens are here, or will not come.</summary>
    public Task Answered => _answered.Task;

    void IStarted.OnStarted() => run.Run(LoadTutorialsData);

    private async Task LoadTutorialsData(CancellationToken runEnds)
    {
        try
        {
            var answer = await api.ShowAllTutorials(runEnds);
            answer.ThrowIfRefused();
            _tutorials.Clear();
            _tutorials.AddRange(answer.Data ?? []);
        }
        catch (RequestException e)
        {
            Logger.LogError($"Неудалось загрузить обучающие экраны - {e.Refusal?.AllErrors}");
        }
        finally
        {
            _answered.TrySetResult();
        }
    }
}
