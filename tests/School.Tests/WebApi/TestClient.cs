using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.WebApi;

/// <summary>The real web client with the program's own endpoint table, pointed at a server of the test's.</summary>
public sealed class TestClient : IDisposable
{
    public TestClient(string serverUrl)
    {
        Settings = ApiSettings.Load(Assets.At("settings"));
        Settings.ServerUrl = serverUrl;
        Api = new(Settings, Network, MainThread, new CrashReports(), Stub.Of<ICurrentCoreGetter<IChild>>());
    }

    public ApiSettings Settings { get; }
    public FakeNetwork Network { get; } = new();

    /// <summary>Events wait here until the test runs them.</summary>
    public MainThread MainThread { get; } = new();
    public ApiService Api { get; }

    public void Dispose() => Api.Dispose();

    public sealed class FakeNetwork : INetwork
    {
        public bool IsAvailable
        {
            get => field && !IsServerSilent;
            set;
        } = true;

        public bool IsServerSilent { get; set; }
    }
}
