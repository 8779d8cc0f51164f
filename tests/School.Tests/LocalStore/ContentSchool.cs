using Xunit;
using Zorvishek.Backend;
using Zorvishek.Backend.Storage;
using Zorvishek.Engine.Storage;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.Programme;
using Zorvishek.School.Tests.WebApi;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.LocalStore;

/// <summary>The real back end with staff who store records in it. Devices come and go.</summary>
public sealed class ContentSchool : IAsyncLifetime
{
    private static readonly SignInDevice _device = new("push", "Linux", "6.1", "PC");

    private readonly string _folder = Directory.CreateTempSubdirectory("school").FullName;
    private TestClient _staff = null!;

    public static RecordCodec Codec { get; } = new(new RecordClasses(typeof(MiniGame).Assembly));

    public ApiService Staff => _staff.Api;

    public LocalBackend Server { get; private set; } = null!;

    public async ValueTask InitializeAsync()
    {
        Server = await SampleSchool.Start(new BackendOptions { DataFolder = Path.Combine(_folder, "server") });
        _staff = new TestClient(Server.Address.ToString().TrimEnd('/'));
        await _staff.Api.Login(ApiService.LoginAppType.Admin, "staff@example.test", "zorvishek-staff", _device);
    }

    /// <summary>Stores a record as the editor does it and gives it its id.</summary>
    public async Task<T> Store<T>(T record)
        where T : ContentData
    {
        record.ID = (await _staff.Api.GameDataAdd(Wire(record)))!.Id;
        return record;
    }

    public async Task Update(ContentData record) => (await _staff.Api.GameDataUpdate(Wire(record))).ThrowIfRefused();

    public async Task<List<TextureData>> StorePictures(int count)
    {
        var pictures = new List<TextureData>();
        for (var i = 0; i < count; i++)
            pictures.Add(await Store(new TextureData { Name = $"Картинка {i}", data = [(byte)i, 1, 2] }));
        return pictures;
    }

    public ContentDevice Device(string name) => new(Server, Path.Combine(_folder, name), _staff.Settings.UserToken);

    /// <summary>The batches that were asked for, and the ids whose data was sent.</summary>
    public (int[] Batches, int[] Sent) Asked()
    {
        var requests = Server.RequestLog.Of((int)ApiMethodType.GAME_DATA_GET_MANY_NEW);
        return (
            [.. requests.Select(r => r.Fields["game_data_ids"].Split(',').Length).OrderDescending()],
            [
                .. requests
                    .SelectMany(r => r.Fields["sent"].Split(',', StringSplitOptions.RemoveEmptyEntries))
                    .Select(int.Parse),
            ]
        );
    }

    public async ValueTask DisposeAsync()
    {
        _staff.Dispose();
        await Server.DisposeAsync();
        TestFolder.Delete(_folder);
    }

    private static GameDataRequestData Wire(ContentData record) =>
        GameDataRequestData.Of(record, Codec, record.tags, TextureData.MetaTags);
}

/// <summary>One device: a cache with a folder and a network of its own.</summary>
public sealed class ContentDevice : IDisposable
{
    private readonly TestClient _client;

    public ContentDevice(LocalBackend server, string folder, string token)
    {
        _client = new TestClient(server.Address.ToString().TrimEnd('/'));
        _client.Settings.UpdateAuthToken(token["Bearer ".Length..]);
        Folder = new ContentFolder(new DataFolder(folder));
        var sounds = new SoundFiles(Path.Combine(folder, "Sounds"));
        Cache = new ContentSaveLoader(
            _client.Api,
            ContentSchool.Codec,
            Folder,
            sounds,
            new CrashReports(),
            TimeProvider.System
        );
        Repository = new ContentDataRepository(_client.Api, Cache, ContentSchool.Codec);
    }

    public ApiService Api => _client.Api;
    public ContentFolder Folder { get; }
    public ContentSaveLoader Cache { get; }
    public ContentDataRepository Repository { get; }

    public bool IsOnline
    {
        set => _client.Network.IsAvailable = value;
    }

    public void Dispose()
    {
        Cache.Dispose();
        _client.Dispose();
    }
}
