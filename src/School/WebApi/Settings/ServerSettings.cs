namespace Zorvishek.School.WebApi;

/// <summary>The addresses that the program talks to, and what it says of itself there.</summary>
public sealed record ServerSettings
{
    public ApiSettings.ServerType UsedServerType { get; init; } = ApiSettings.ServerType.Production;
    public ServerAddress Production { get; init; } = new();
    public ServerAddress Develop { get; init; } = new();

    /// <summary>Plays the videos that stand behind pages. Empty: the server in use.</summary>
    public string VideoHost { get; init; } = "";

    /// <summary>Tells a country by the asker's address. "/" first: on the server in use.</summary>
    public string CountryService { get; init; } = "";

    /// <summary>On the site; the session token follows.</summary>
    public string ProfilePage { get; init; } = "";

    /// <summary>On the site, with the instruction's number in it; the session token follows.</summary>
    public string InstructionPage { get; init; } = "";

    /// <summary>On the site: where the newest program is.</summary>
    public string StorePage { get; init; } = "";

    /// <summary>The store that the program was built for: "Android", "RuStore" or "iOS".</summary>
    public string Platform { get; init; } = "Android";

    /// <summary>How the content editor calls itself.</summary>
    public string StaffClient { get; init; } = "";
}

public sealed record ServerAddress
{
    /// <summary>Empty: the back end that the program starts itself.</summary>
    public string Url { get; init; } = "";

    /// <summary>Pages for people. Empty: the same as <see cref="Url"/>.</summary>
    public string Site { get; init; } = "";
}
