namespace Zorvishek.School.WebApi;

/// <summary>Who vouches for the parent.</summary>
public enum AuthProvider
{
    Web,
    VK,
    FB,
    GooglePlay,
    GameCenter,
    AppleId,
}
