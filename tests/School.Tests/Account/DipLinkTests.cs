/*
 * Checks which links given to the program reach the browser, and how a second start hands its link
 * to the program already running. Both tests share a temporary folder, a client whose main-thread
 * queue the test can run by hand, and the list _opened. Open fills that list, standing in for the
 * device in one test and listening to Activated in the other. xUnit builds a new instance for each
 * case, so the list starts empty and Dispose deletes the folder afterwards.
 */
using Xunit;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Account;
using Zorvishek.School.Tests.WebApi;

namespace Zorvishek.School.Tests.Account;

public sealed class DipLinkTests : IDisposable
{
    private const string Letter = "https://school.example/new?token=abc";

    private readonly TestClient _client = new("https://school.example");
    private readonly List<string> _opened = [];

    private readonly DataFolder _folder = new(Directory.CreateTempSubdirectory("links").FullName);

    public void Dispose()
    {
        _client.Dispose();
        TestFolder.Delete(_folder.FullPath);
    }

    /// <summary>
    /// A null as the second value means that nothing may open. Wrapped links are unpacked through
    /// three layers (a, b, c), while the case with four (a to d) is refused. An empty token refuses
    /// the link even when reset_password_token is filled.
    /// </summary>
    [Theory]
    [InlineData(Letter, Letter)]
    [InlineData(
        "https://school.example/new?RESET_password_token=abc",
        "https://school.example/new?RESET_password_token=abc"
    )]
    [InlineData("https://school.example/new?id=42", "https://school.example/new?id=42")]
    [InlineData("https://school.example/new?token=&reset_password_token=abc", null)]
    [InlineData("https://school.example/news", null)]
    [InlineData("https://school.example/new?next=https://school.example/", null)]
    [InlineData("app://open?link=https%3A%2F%2Fschool.example%2Fnew%3Ftoken%3Dabc", Letter)]
    [InlineData("app://a?link=app://b?url=app://c?target=" + Letter, Letter)]
    [InlineData("app://a?link=app://b?link=app://c?link=app://d?link=" + Letter, null)] // one too many
    [InlineData("https://evil.example/new?token=abc", null)]
    [InlineData("https://school.example.evil.example/new?token=abc", null)]
    [InlineData("https://school.example@evil.example/new?token=abc", null)]
    [InlineData("app://open?link=https://evil.example/?token=abc", null)]
    [InlineData("file:///usr/bin/firefox?token=abc", null)]
    [InlineData("/usr/bin/firefox --token=abc", null)]
    [InlineData("javascript:alert(1)?token=abc", null)]
    [InlineData(" ", null)]
    public void OnlyTheSchoolsOwnLettersReachTheBrowser(string link, string? opened)
    {
        var device = Stub.Of<IDevice>(("OpenLink", new Func<string, bool>(Open)));
        using var links = new DeepLinks(_folder, _client.MainThread, launchLink: "");
        using var receiver = new DipLink(device, _client.Settings, links, _client.Api, new SceneLife());

        receiver.ProcessDeepLink(link);
        receiver.ProcessDeepLink(link); // the system may bring it twice

        // Two calls, one entry: the repeat must be swallowed, and a refused link must leave the
        // list empty both times.
        Assert.Equal(opened is null ? [] : [opened], _opened);
    }

    [Fact]
    public async Task ASecondStartHandsItsLinkToTheRunningProgram()
    {
        Assert.True(_folder.TryClaim());
        using var second = new DataFolder(_folder.FullPath);
        Assert.False(second.TryClaim());
        // Nobody listens on the folder yet, so the hand-over gives up when the token ends and
        // answers false instead of throwing.
        using (var end = new CancellationTokenSource(TimeSpan.FromSeconds(0.3)))
            Assert.False(await DeepLinks.HandOver(second, Letter, end.Token)); // it is still starting

        var calls = 0;
        using var links = new DeepLinks(_folder, _client.MainThread, launchLink: "");
        links.Activated += link => Open(link);
        links.Called += () => calls++;
        foreach (var link in (string[])[Letter, ""])
        {
            var handingOver = DeepLinks.HandOver(second, link, TestContext.Current.CancellationToken);
            // The queue is run here by hand because this test plays the main thread; a plain await
            // would leave queued work lying.
            while (!handingOver.IsCompleted)
            {
                _client.MainThread.RunQueued();
                await Task.Delay(1, TestContext.Current.CancellationToken);
            }
            Assert.True(await handingOver);
        }

        Assert.Equal([Letter], _opened);
        // Both hand-overs raise Called, but the empty link raises no Activated, hence two calls
        // and one opened link.
        Assert.Equal(2, calls);
        // Giving up the first claim is what lets the second folder succeed where it failed above.
        _folder.Dispose();
        Assert.True(second.TryClaim());
    }

    private bool Open(string link)
    {
        _opened.Add(link);
        return true;
    }
}
