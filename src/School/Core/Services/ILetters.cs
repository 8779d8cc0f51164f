namespace Zorvishek.School.Core;

/// <summary>The post of the server inside the program: on a single machine nobody else brings its letters.</summary>
public interface ILetters
{
    /// <summary>The token of the last letter about a new password. None when letters go by real mail.</summary>
    string? TakePasswordToken(string email);
}
