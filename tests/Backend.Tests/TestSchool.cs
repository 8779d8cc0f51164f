using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Storage;
using Zorvishek.School.Tests;

namespace Zorvishek.Backend.Tests;

/// <summary>A school of a test's own, in a fresh folder.</summary>
public sealed class TestSchool : IAsyncDisposable
{
    private readonly string _folder;
    private readonly LocalBackend _server;

    private TestSchool(string folder, LocalBackend server)
    {
        _folder = folder;
        _server = server;
    }

    public Uri Address => _server.Address;
    public Faults Faults => _server.Faults;
    public RequestLog Log => _server.RequestLog;
    public string Folder => _folder;

    public static async Task<TestSchool> Open(TimeProvider? time = null)
    {
        var folder = await CopySample();
        var options = new BackendOptions { DataFolder = folder, Time = time ?? TimeProvider.System };
        return new TestSchool(folder, await LocalBackend.Start(options));
    }

    /// <summary>A data folder with the sample in it, for a server that the test starts itself.</summary>
    public static async Task<string> CopySample()
    {
        var folder = NewFolder();
        await SampleSchool.CopyTo(folder);
        return folder;
    }

    /// <summary>A data folder as the first families have it.</summary>
    public static string FirstSchool()
    {
        var folder = NewFolder();
        using var connection = new SqliteConnection($"Data Source={Path.Combine(folder, "school.db")};Pooling=False");
        connection.Open();
        connection.Execute("PRAGMA journal_mode = WAL");
        connection.Execute(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "FirstSchool.sql")));
        return folder;
    }

    public TestClient Visitor() => new(Address);

    public Task<TestClient> Parent() => Visitor().SignIn("parent@example.test", "zorvishek");

    public Task<TestClient> Staff() => Visitor().SignIn("staff@example.test", "zorvishek-staff", key: 20);

    /// <summary>A new family with one child of four, who is chosen.</summary>
    public async Task<(TestClient Parent, int Child)> Family(string email)
    {
        var parent = Visitor();
        var account = await parent.Send(
            22,
            $"email={email}&password=secret1&password_confirmation=secret1&name=Анна&device_token={email}"
        );
        parent.Token = account.Data.GetProperty("remember_token").GetString();
        var birthday = DateTime.Today.AddYears(-4).ToString("yyyy-MM-dd");
        var child = await parent.Send(27, $"name=Петя&avatar=cat&birthday={birthday}&remind_about_lessons=0");
        var id = child.Data.GetProperty("id").GetInt32();
        await parent.Send(30, $"current_child_id={id}");
        return (parent, id);
    }

    public ValueTask DisposeAsync() => _server.DisposeAsync();

    /// <summary>Gone with the run.</summary>
    public static string NewFolder()
    {
        var folder = Directory.CreateTempSubdirectory("school").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(folder, recursive: true);
        return folder;
    }
}

/// <summary>Speaks plain HTTP by the endpoint table, as any other client would.</summary>
public sealed class TestClient(Uri address)
{
    /// <summary>A connection for each request: on a used one, .NET quietly repeats what was dropped.</summary>
    private static readonly HttpClient Http = new(
        new SocketsHttpHandler
        {
            PooledConnectionLifetime = TimeSpan.Zero,
            Expect100ContinueTimeout = TimeSpan.FromMinutes(1), // a busy machine answers late
        }
    );

    public string? Token { get; set; }

    /// <summary>Whom the requests are about; the one chosen last if nobody is named.</summary>
    public int? Child { get; set; }

    public async Task<TestClient> SignIn(string email, string password, int key = 21)
    {
        var answer = await Send(key, $"email={email}&password={password}&device_token=test");
        Token = answer.Data.GetProperty("remember_token").GetString();
        return this;
    }

    /// <param name="form">Such as "name=Маша&amp;age=3"; a text that begins with a brace goes as JSON.</param>
    public async Task<Reply> Send(int key, string form = "")
    {
        var endpoint = Endpoint.All.Single(endpoint => endpoint.Key == key);
        using var request = new HttpRequestMessage(new HttpMethod(endpoint.Verb), new Uri(address, endpoint.Path));
        if (Token is not null && endpoint.Authorize)
            request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", Token);
        if (Child is not null)
            request.Headers.Add("Child-Id", $"{Child}");
        if (form.StartsWith('{'))
            request.Content = new StringContent(form, Encoding.UTF8, "application/json");
        else if (form != "")
            request.Content = new FormUrlEncodedContent(form.Split('&').Select(Field));
        request.Headers.ExpectContinue = request.Content is not null; // else a refusal breaks off a long sending

        using var response = await Http.SendAsync(request);
        return new Reply((int)response.StatusCode, await response.Content.ReadAsStringAsync());
    }

    private static KeyValuePair<string, string> Field(string field)
    {
        var parts = field.Split('=', 2);
        return new(parts[0], parts[1]);
    }
}

public sealed record Reply(int Status, string Text)
{
    public JsonElement Json => JsonElement.Parse(Text);

    public JsonElement Data =>
        Status < 300 ? Json.GetProperty("data") : throw new InvalidOperationException($"Refused: {Text}");

    /// <summary>Such as "data.courses.0.weeks"; none where a part of the way is missing.</summary>
    public JsonElement? At(string path)
    {
        var place = Json;
        foreach (var part in path.Split('.'))
        {
            if (
                place.ValueKind == JsonValueKind.Array
                && int.TryParse(part, out var index)
                && index < place.GetArrayLength()
            )
                place = place[index];
            else if (place.ValueKind == JsonValueKind.Object && place.TryGetProperty(part, out var member))
                place = member;
            else
                return null;
        }
        return place;
    }
}
