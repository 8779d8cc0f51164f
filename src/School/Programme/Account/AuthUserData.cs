namespace Zorvishek.School.Programme;

/// <summary>What is remembered of a sign-in. The members' names and order are the stored form.</summary>
/// <param name="Password">Always stored empty; only data of earlier versions holds one.</param>
public sealed record AuthUserData(
    string? Email = "",
    string? Password = "",
    string? TokenData = "",
    bool TutorialShown = false
);
