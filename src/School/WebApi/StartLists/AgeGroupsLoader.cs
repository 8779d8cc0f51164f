using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>The programmes of all age groups, asked for in the first frame. Until they arrive the list is empty.</summary>
public sealed class AgeGroupsLoader(ApiService api, SceneLife run) : IAgeGroups, IStarted
{
    private readonly List<AgeGroupsProgramsData> _programs = [];

    /// <summary>One list for the whole run: whoever holds it sees the programmes arrive.</summary>
    public IReadOnlyList<AgeGroupsProgramsData> AgeGroupsProgramsDatas => _programs;

    public AgeGroupsProgramsData? GetAgeGroupsProgramsDataById(int id) => _programs.Find(p => p.Id == id);

    public AgeGroupsProgramsData? GetAgeGroupsProgramsDataByName(string name) => _programs.Find(p => p.Name == name);

    public string? GetChangeProgram(int id) => GetAgeGroupsProgramsDataById(id)?.Name;

    public IReadOnlyList<PassedInTopic>? GetTopics(string programName) =>
        GetAgeGroupsProgramsDataByName(programName)?.Topics;

    /// <summary>They are asked for again if the start of the program got no answer.</summary>
    /// <returns>Whether they are here.</returns>
    public async Task<bool> LoadIfMissing(CancellationToken cancel)
    {
        if (_programs.Count == 0)
            await LoadAgeGroups(cancel);
        return _programs.Count > 0;
    }

    void IStarted.OnStarted() => run.Run(LoadAgeGroups);

    private async Task LoadAgeGroups(CancellationToken runEnds)
    {
        try
        {
            var answer = await api.GetAgeGroups(runEnds);
            answer.ThrowIfRefused();
            _programs.Clear();
            _programs.AddRange(answer.Data ?? []);
        }
        catch (RequestException e)
        {
            Logger.LogError($"Не удалось получить список возрастных групп. - {e.Refusal?.AllErrors}");
        }
    }
}
