using System.Text.Json;
using System.Text.Json.Serialization;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>The server in use, its session tokens and the endpoint table. Any thread may ask.</summary>
public sealed class ApiSettings
{
    private static readonly JsonSerializerOptions _fileFormat = new(JsonSerializerDefaults.Web)
    {
        Converters = { new JsonStringEnumConverter<RequestType>(), new JsonStringEnumConverter<ServerType>() },
    };

    private readonly Dictionary<ApiMethodType, ApiRequetsModel> _rows = [];
    private readonly ServerAddress _address;
    private volatile string _userToken = "";
    private volatile string _userUidToken = "";
    private volatile string _serverUrl;

    /// <exception cref="ArgumentOutOfRangeException">The settings name no server.</exception>
    /// <exception cref="InvalidDataException">Anybody on the way could read what is sent there.</exception>
    public ApiSettings(ServerSettings servers, IEnumerable<ApiRequetsModel> endpoints)
    {
        Servers = servers;
        _address = servers.UsedServerType switch
        {
            ServerType.Production => servers.Production,
            ServerType.Develop => servers.Develop,
            _ => throw new ArgumentOutOfRangeException(nameof(servers), servers.UsedServerType, "Name a server."),
        };
        RequireEncryption(_address.Url);
        RequireEncryption(_address.Site); // its links carry the session token
        _serverUrl = _address.Url;
        foreach (var row in endpoints)
            _rows.TryAdd(row.ApiMethodType, row);
    }

    public enum ServerType
    {
        None,
        Production,
        Develop,
    }

    public ServerSettings Servers { get; }

    public ServerType UsedServerType => Servers.UsedServerType;

    /// <summary>Set once more when the program starts its own back end.</summary>
    public string ServerUrl
    {
        get => _serverUrl;
        set => _serverUrl = value;
    }

    /// <summary>Pages for people.</summary>
    public string SiteUrl => _address.Site.Length > 0 ? _address.Site : ServerUrl;

    public string VideoHost => Servers.VideoHost.Length > 0 ? Servers.VideoHost : ServerUrl;

    /// <summary>As it is sent, "Bearer " included. Lives as long as the run: the sign-in data keeps it longer.</summary>
    public string UserToken => _userToken;

    public string UserUidToken => _userUidToken;

    public static ApiSettings Load(string folder) =>
        new(
            JsonFile.Require<ServerSettings>(Path.Combine(folder, "servers.json"), _fileFormat),
            JsonFile.Require<ApiRequetsModel[]>(Path.Combine(folder, "endpoints.json"), _fileFormat)
        );

    /// <summary>The endpoint's row, its headers completed by the current session's token where it needs one.</summary>
    public ApiRequetsModel GetRequestByType(ApiMethodType key)
    {
        if (!_rows.TryGetValue(key, out var row))
            throw new ArgumentOutOfRangeException(nameof(key), key, "The endpoint table has no such row.");
        if (!row.IsAuthRequered)
            return row;

        const string header = "Authorization";
        return row with { Headers = [new(header, UserToken), .. row.Headers.Where(h => h.Key != header)] };
    }

    public void UpdateAuthToken(string? token)
    {
        Logger.Log("UpdateAuthToken!");
        _userToken =
            string.IsNullOrWhiteSpace(token) ? ""
            : token.Contains("Bearer") ? token
            : $"Bearer {token}";
    }

    public void UpdateUidToken(string? token) => _userUidToken = token?.Trim() ?? "";

    /// <summary>Only what stays on this machine may travel in the clear.</summary>
    private static void RequireEncryption(string address)
    {
        if (address.Length == 0)
            return;
        if (
            !Uri.TryCreate(address, UriKind.Absolute, out var url)
            || url.Scheme != Uri.UriSchemeHttps && !(url.Scheme == Uri.UriSchemeHttp && url.IsLoopback)
        )
            throw new InvalidDataException($"The server's address \"{address}\" must begin with https://.");
    }
}
