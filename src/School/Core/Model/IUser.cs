using System.Text.Json.Serialization;
using Zorvishek.Records;

namespace Zorvishek.School.Core;

/// <summary>The signed-in parent's account with its children.</summary>
public interface IUser : ILoader
{
    event Action? CurrentChildChanged;

    string? Username { get; set; }
    string? Surname { get; set; }
    string? MiddleName { get; set; }
    string? EMail { get; set; }
    string? PhoneNum { get; set; }
    bool EMailVerified { get; set; }
    string? Region_Name { get; set; }
    string? TimeZone { get; set; }
    string? RefUrl { get; set; }
    bool HasFbAccount { get; set; }
    int TiedFb { get; set; }
    int TiedApple { get; set; }
    bool showTutorial { get; set; }
    Region? Region { get; set; }
    bool Marked { get; set; }
    bool TestAccount { get; set; }
    IChild? CurrentChild { get; }
    List<IChild> Children { get; }
    List<UserSocialBind> BindingUserSocialNetworks { get; set; }

    /// <summary>On the server too when there is a network. Closes the fade; what loads afterwards opens it.</summary>
    /// <returns>Whether the child has become current.</returns>
    Task<bool> SetCurrentChild(int child_id, bool isProgramChanging = false);
    void AddChild(IChild child);

    /// <summary>What the parent may change. To be sent, changed, by <see cref="UpdateInfo"/>.</summary>
    ProfileInfo Profile { get; }

    /// <summary>Becomes this, as the server writes it, once the server agrees.</summary>
    Task UpdateInfo(ProfileInfo profile);
    void ReloadInfo();
    void UnSubscribeEvents();
    bool SaveFileExists();
    void UpdateCurrentChild();
}

/// <param name="TimeZone">The distance to Greenwich: "+03:00".</param>
public sealed record ProfileInfo(
    string Name,
    string Surname,
    string Patronymic,
    string EMail,
    string Phone,
    string Region,
    string TimeZone
);

/// <summary>A region with its time zone, as the server lists them.</summary>
[StoredAs("Core.Region")]
public sealed record Region
{
    public string? Name { get; init; }

    [JsonPropertyName("timezone")]
    public string? TimeZone { get; init; }
}

/// <summary>A social network that the account is bound to.</summary>
[StoredAs("Core.UserSocialBind")]
public sealed record UserSocialBind
{
    public int social_network_type_id { get; init; }
    public string? social_network_id { get; init; }

    /// <summary>Opens the parent's account there, so it never reaches the disk; every profile brings it anew.</summary>
    [NotStored]
    public string? social_network_token { get; init; }
}
