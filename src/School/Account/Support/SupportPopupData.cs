namespace Zorvishek.School.Account;

/// <summary>A letter to support that the program has begun.</summary>
public sealed record SupportPopupData
{
    public string MessageSubject { get; init; } = "Сообщение об ошибке";

    /// <summary>The place of its category.</summary>
    public int CategoryValue { get; init; }
    public string SupportMessage { get; init; } = "";
}
