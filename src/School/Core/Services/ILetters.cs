namespace Zorvishek.School.Core;

/// <summary>The post of the server inside the program: on a single machine nobody else brings its letters.</summary>
public interface ILetters
{
    /// <summary>The server is inside the program, so no letter leaves this machine.</summary>
    bool StayHere { get; }

    /// <summary>The token of the last letter about a new password. None when letters go by real mail.</summary>
    string? TakePasswordToken(string email);

    /// <summary>Follows the link of the last letter about this address, as its reader would.</summary>
    Task<bool> FollowConfirmation(string email);
}
