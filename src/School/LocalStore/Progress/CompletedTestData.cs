using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>A test whose tasks were all answered, and its score.</summary>
public sealed class CompletedTestData
{
    public int ID;
    public string? Title;
    public string? PreviewLink;

    /// <summary>The status of each task.</summary>
    public List<uint> CompletedGames = [];
    public int Percent;
    public int NumOfTasks;
    public int NumOfCorrect;
    public LessonType LessonType;

    /// <summary>The server knows this result.</summary>
    public bool Synchronized;
    public int WeekNum;

    /// <summary>The place in the week, from 0. Like the week, kept only until the server knows the result.</summary>
    public int LessonIndex;

    /// <summary>The number under which the list of tests shows this one. Not stored.</summary>
    [NonSerialized]
    public int num;

    public CompletedTestData() { }

    public CompletedTestData(ILesson test, bool synchronized)
    {
        ID = test.ID;
        Title = test.Name;
        CompletedGames = [.. test.CompletedGames];
        NumOfTasks = CompletedGames.Count;
        NumOfCorrect = CompletedGames.Count(status => ((MiniGameStatus)status).IsCompleted);
        Percent = NumOfTasks == 0 ? 0 : (int)MathF.Round((float)NumOfCorrect / NumOfTasks * 100);
        LessonType = test.LessonType;
        Synchronized = synchronized;
        if (!synchronized)
            (WeekNum, LessonIndex) = (test.WeekNum, test.InWeekIndex);
    }
}
