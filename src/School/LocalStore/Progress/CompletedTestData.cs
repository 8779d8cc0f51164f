using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>A test whose tasks were all answered, and its score.</summary>
[StoredAs("Core.Services.CompletedTestData")]
public sealed class CompletedTestData : ProgressRecord
{
    public string? Title;
    public string? PreviewLink;

    /// <summary>The status of each task.</summary>
    public List<uint> CompletedGames = [];
    public int Percent;
    public int NumOfTasks;
    public int NumOfCorrect;
    public LessonType LessonType;

    /// <summary>The number under which the list of tests shows this one.</summary>
    [NotStored]
    public int num;

    public CompletedTestData() { }

    public CompletedTestData(ILesson test, bool synchronized)
        : base(test.ID, test, synchronized)
    {
        Title = test.Name;
        CompletedGames = [.. test.CompletedGames];
        SetScore(CompletedGames.Count, CompletedGames.Count(status => ((MiniGameStatus)status).IsCompleted));
        LessonType = test.LessonType;
    }

    public void SetScore(int tasks, int correct)
    {
        NumOfTasks = tasks;
        NumOfCorrect = correct;
        Percent = tasks == 0 ? 0 : (int)MathF.Round((float)correct / tasks * 100);
    }
}
