using System.Diagnostics;
using System.Net.Sockets;
using Xunit;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Tests;

/// <summary>The server itself: killed, restarted, made to fail.</summary>
public sealed class ServerTests
{
    [Fact]
    public async Task AProcessKilledWhileItWritesKeepsWhatItAnsweredAndNoHalves()
    {
        const int writes = 100;
        const int senders = 4;
        var folder = await TestSchool.CopySample();
        var port = FreePort();
        using var process = Process.Start(
            new ProcessStartInfo(
                "dotnet",
                [typeof(LocalBackend).Assembly.Location, Path.GetFileName(folder), $"{port}"]
            )
            {
                WorkingDirectory = Path.GetDirectoryName(folder), // from where the folder is meant
                RedirectStandardOutput = true,
            }
        )!;
        await process.StandardOutput.ReadLineAsync(TestContext.Current.CancellationToken);

        var parent = await new TestClient(new Uri($"http://127.0.0.1:{port}")).SignIn(
            "parent@example.test",
            "zorvishek"
        );
        var weeks = (await parent.Send(30, "current_child_id=1")).At("data.courses.0.weeks")!.Value.EnumerateArray();
        var lessons = weeks
            .SelectMany(week => week.GetProperty("Lessons").EnumerateArray())
            .Select(lesson => lesson.GetProperty("game_data_id").GetInt32())
            .ToList();

        // Each write pays two children at once: a half would leave them with different tickets.
        var answered = 0;
        var half = new TaskCompletionSource();
        var sending = Enumerable
            .Range(0, senders)
            .Select(async sender =>
            {
                for (var i = sender; i < writes; i += senders)
                {
                    var win = FamilyTests.Progress(lessons[i % lessons.Count], i / lessons.Count, 1, 2);
                    Assert.Equal(200, (await parent.Send(74, win)).Status);
                    if (Interlocked.Increment(ref answered) == writes / 2)
                        half.SetResult();
                }
            })
            .ToArray();
        await half.Task.WaitAsync(TimeSpan.FromMinutes(2), TestContext.Current.CancellationToken);
        process.Kill();
        await Assert.ThrowsAnyAsync<HttpRequestException>(() => Task.WhenAll(sending));

        await using var server = await LocalBackend.Start(new BackendOptions { DataFolder = folder });
        var again = await new TestClient(server.Address).SignIn("parent@example.test", "zorvishek");
        var children = (await again.Send(25)).At("data.children")!.Value;
        var tickets = children[0].GetProperty("tickets_count").GetInt32();
        Assert.Equal(tickets, children[1].GetProperty("tickets_count").GetInt32());
        Assert.InRange(tickets / 5, answered, answered + senders);
    }

    [Fact]
    public async Task TheServerReturnsToItsPort()
    {
        var options = new BackendOptions { DataFolder = await TestSchool.CopySample() };
        Uri address;
        await using (var first = await LocalBackend.Start(options))
            address = first.Address;

        // Links that clients have stored hold the port. Only when another holds it a new one is taken.
        await using var second = await LocalBackend.Start(options);
        Assert.Equal(address, second.Address);
        await using var third = await LocalBackend.Start(options);
        Assert.NotEqual(address, third.Address);
    }

    [Fact]
    public async Task TheEditorsOwnServerServesTheSameSchool()
    {
        await using var school = await TestSchool.Open();
        var (parent, child) = await school.Family("anna@example.test");
        var before = await Week();

        await using (var second = await LocalBackend.Start(new() { DataFolder = school.Folder, KeepsPort = false }))
        {
            var staff = await new TestClient(second.Address).SignIn("staff@example.test", "zorvishek-staff", key: 20);
            Assert.Equal(200, (await staff.Send(226, $"game_data_id={before[0]}&_method=delete")).Status);
        }

        Assert.Equal(before[1..], await Week());
        Assert.Equal($"{school.Address.Port}", File.ReadAllText(Path.Combine(school.Folder, "port")));

        async Task<int[]> Week()
        {
            var lessons = await parent.Send(42, $"child_id={child}&week=1");
            return [.. lessons.Data.EnumerateArray().Select(lesson => lesson.GetProperty("game_data_id").GetInt32())];
        }
    }

    [Fact]
    public async Task FaultsStrikeAsOftenAsTheyAreTold()
    {
        await using var school = await TestSchool.Open();
        var visitor = school.Visitor();

        school.Faults.Add(
            new Fault
            {
                Key = 44,
                Status = 503,
                Times = 1,
            }
        );
        school.Faults.Add(
            new Fault
            {
                Key = 44,
                Drop = true,
                Times = 1,
            }
        );
        school.Faults.Add(
            new Fault
            {
                Key = 44,
                CutAfter = 100,
                Times = 1,
            }
        );
        school.Faults.Add(
            new Fault
            {
                Path = "/files/",
                BytesPerSecond = 1000,
                CutAfter = 200,
            }
        );
        Assert.Equal(503, (await visitor.Send(44)).Status);
        await Assert.ThrowsAsync<HttpRequestException>(() => visitor.Send(44));
        await Assert.ThrowsAsync<HttpRequestException>(() => visitor.Send(44));
        Assert.Equal(200, (await visitor.Send(44)).Status);
        Assert.Equal([503, 0, 0, 200], school.Log.Of(44).Select(request => request.Status));

        using var http = new HttpClient();
        await Assert.ThrowsAsync<HttpRequestException>(() =>
            http.GetAsync(new Uri(school.Address, "/files/videos/101.mp4"), TestContext.Current.CancellationToken)
        );
        school.Faults.Clear();
        var video = await http.GetByteArrayAsync(
            new Uri(school.Address, "/files/videos/101.mp4"),
            TestContext.Current.CancellationToken
        );
        Assert.True(video.Length > 100_000);
    }

    [Theory]
    [InlineData("""{"weeks":[null]}""")]
    [InlineData("""{"weeks":[{"number":"1"}]}""")]
    [InlineData("""{"weeks":[{"number":"1","lessons":[],"videos":[],"games":[null],"tests":[]}]}""")]
    public async Task AnUploadWithGapsIsTheSendersFault(string results)
    {
        await using var school = await TestSchool.Open();
        var (anna, _) = await school.Family("anna@example.test");
        Assert.Equal(400, (await anna.Send(74, results)).Status);
        var staff = await school.Staff();
        Assert.Equal(400, (await staff.Send(204, """{"data":[null]}""")).Status);
    }

    [Fact]
    public async Task OnlyWhoIsSignedInMaySendMuch()
    {
        await using var school = await TestSchool.Open();
        var room = "state_file=" + new string('A', 10_000_000);
        var stranger = school.Visitor();
        Assert.Equal(400, (await stranger.Send(305, room)).Status);
        stranger.Token = "guessed";
        Assert.Equal(401, (await stranger.Send(305, room)).Status);

        var (anna, _) = await school.Family("anna@example.test");
        Assert.Equal(200, (await anna.Send(305, room)).Status);
        Assert.Equal(room.Length - "state_file=".Length, (await anna.Send(304)).Data.GetString()!.Length);
        foreach (var part in (string[])["Вопрос", "Где билеты?", "Другое"])
        {
            var letter = "subject=Вопрос&message=Где билеты?&category=Другое".Replace(part, new string('A', 2000));
            Assert.Equal(422, (await anna.Send(5, letter)).Status);
        }
    }

    /// <summary>By such a name a page on the web could have a browser read the family's answers to it.</summary>
    [Theory]
    [InlineData("school.example", 400)]
    [InlineData("localhost", 200)]
    public async Task OnlyThisMachineIsAnswered(string host, int status)
    {
        await using var school = await TestSchool.Open();
        using var http = new HttpClient();
        using var request = new HttpRequestMessage(HttpMethod.Get, new Uri(school.Address, "/api/age-groups"));
        request.Headers.Host = host;

        using var answer = await http.SendAsync(request, TestContext.Current.CancellationToken);

        Assert.Equal(status, (int)answer.StatusCode);
    }

    [Fact]
    public async Task TheLogHoldsNoSecrets()
    {
        await using var school = await TestSchool.Open();
        var parent = await school.Parent();
        await parent.Send(2, "name=email&value=hidden@example.test&method=edit");
        await parent.Send(37, "tikets=3");

        var log = string.Join('\n', school.Log.All);
        Assert.Contains("tikets=3", log);
        foreach (var secret in (string[])["zorvishek", "parent@example.test", "hidden@example.test", parent.Token!])
            Assert.DoesNotContain(secret, log);
    }

    private static int FreePort()
    {
        using var listener = new TcpListener(System.Net.IPAddress.Loopback, 0);
        listener.Start();
        return ((System.Net.IPEndPoint)listener.LocalEndpoint).Port;
    }
}
