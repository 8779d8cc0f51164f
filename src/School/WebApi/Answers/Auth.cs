/*
 * Carries two tokens as text, each empty until set.
 */
namespace Zorvishek.School.WebApi;

public sealed record Auth
{
    /// <summary>Opens the session.</summary>
    public string RememberToken { get; init; } = "";
    public string UidToken { get; init; } = "";
}
