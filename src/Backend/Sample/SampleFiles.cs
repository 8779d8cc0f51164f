namespace Zorvishek.Backend.Sample;

// The sample's files, as they are written.

internal sealed record AgeGroup(int Id, string Name, int StartingAge, int FinalAge, Topic[] Topics)
{
    /// <param name="place">Of the lesson in its week.</param>
    public string KeyOf(int week, int place, LessonLine line) =>
        line.IsTest ? $"test/{Id}/{week}" : $"lesson/{Id}/{week}/{Topics[place].Id}";
}

internal sealed record Topic(int Id, string Name, string Description);

/// <param name="Lessons">The name of the file with its lessons.</param>
internal sealed record AdditionalProgramme(
    int Id,
    string Name,
    string ShortDescription,
    string Description,
    string Picture,
    int[] AgeGroups,
    int Age,
    string Lessons,
    bool Hidden = false
)
{
    /// <param name="number">Of the lesson in the whole programme, from 1.</param>
    public string KeyOf(int number) => $"additional/{Id}/{number}";
}

/// <param name="Picture">The name of a file in the folder "tutorials".</param>
internal sealed record TutorialScreen(string Title, string Picture);

/// <param name="Forms">What a child of this name may be called too.</param>
internal sealed record VoicedName(string Name, string[] Forms);

internal sealed record SampleAccount(string Email, string Password, string Name, bool IsStaff, SampleChild[] Children);

internal sealed record SampleChild(string Name, int Avatar, int Age);
