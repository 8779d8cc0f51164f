/*
 * Runs a TestClient against a LocalBackend and injects failures through the backend's Faults list.
 * One School fixture serves the whole class: it starts the backend on a temporary folder, logs in
 * a guest and adds one child, and the tests then read or change that same account. Each test adds
 * the faults it needs, calls the Api and checks both the result and how often the client tried.
 * Faults and patience belong to the shared fixture, so they are put back after each test.
 */
using Xunit;
using Zorvishek.Backend;
using Zorvishek.Backend.Http;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.WebApi;

/// <summary>The real client while the real server fails on purpose.</summary>
public sealed class FaultTests(FaultTests.School school) : IClassFixture<FaultTests.School>, IDisposable
{
    private static readonly CancellationToken _cancel = TestContext.Current.CancellationToken;

    /// <summary>
    /// xUnit builds a new instance of this class per test, so this runs after each one, while the
    /// fixture lives on. A fault left in the list would hit the next test.
    /// </summary>
    public void Dispose()
    {
        school.Faults.Clear();
        school.Api.Patience = SilenceWatch.Patience;
    }

    public static TheoryData<string, Fault> Failures =>
        new()
        {
            {
                "crash",
                new() { Status = 500 }
            },
            {
                "refusal",
                new() { Status = 422 }
            },
            {
                "no answer",
                new() { Drop = true }
            },
            {
                "half an answer",
                new() { CutAfter = 30 }
            },
            {
                "late answer",
                new() { Delay = TimeSpan.FromSeconds(30) }
            },
            {
                "trickling answer",
                new() { BytesPerSecond = 20 }
            },
        };

    [Theory]
    [MemberData(nameof(Failures))]
    public async Task OneFaultIsNotNoticedAndTwoAreReported(string what, Fault fault)
    {
        // Only the slow faults need a short timeout. With 3 seconds, a delay of 30 is too late,
        // and 20 bytes a second bring about 60 bytes, less than the whole answer.
        var isSlow = fault.Delay > TimeSpan.Zero || fault.BytesPerSecond > 0;
        school.Api.Timeout = TimeSpan.FromSeconds(isSlow ? 3 : 1000); // a busy machine's good answer must not be late

        // The first try uses up the fault and the repeated one gets the good answer.
        school.Faults.Add(fault with { Times = 1 });
        var user = await school.Api.GetUser(_cancel);
        Assert.Equal("Маша", user?.Data?.Children.Single().Name);

        // Now both tries fail, so the caller sees the exception.
        school.Faults.Add(fault with { Times = 2 });
        var failure = await Assert.ThrowsAsync<RequestException>(() => school.Api.GetUser(_cancel));
        // A status is known only where the fault sets one; a dropped, cut or late answer leaves 0.
        Assert.True((failure.StatusCode != 0) == (fault.Status is not null), what);
        Assert.Equal(fault.Status == 422 ? fault.Text : null, failure.Refusal?.Reasons);
    }

    [Fact]
    public async Task TicketsWhoseAnswerIsLostAreCountedOnce()
    {
        // The key limits the fault to this operation. The server does the work, and only its
        // answer is cut after 5 bytes.
        school.Faults.Add(new() { Key = (int)ApiMethodType.CHILD_ADD_TICKETS, CutAfter = 5 });

        await Assert.ThrowsAsync<RequestException>(() => school.Api.AddTickets(10));

        school.Faults.Clear();
        // Adding zero reads the balance back: 20 would mean that the request was sent twice.
        Assert.Equal(10, (await school.Api.AddTickets(0))?.Data);
    }

    /// <summary>Whoever waits is asked once the server has been silent for a while, not when an answer is long.</summary>
    [Fact]
    public async Task OnlySilenceEndsTheWaiting()
    {
        (school.Api.Timeout, school.Api.Patience) = (TimeSpan.FromSeconds(60), TimeSpan.FromSeconds(1.5));
        var asked = 0;
        // Clearing the faults lets a repeated request succeed. The handler agrees to the first
        // question only, so the second one ends in an exception.
        school.Api.OnSilence = () =>
        {
            school.Faults.Clear();
            return Task.FromResult(++asked == 1);
        };

        school.Faults.Add(new() { BytesPerSecond = 20 });
        var start = DateTime.UtcNow;
        Assert.NotNull(await school.Await(school.Api.GetVersion(_cancel)));
        // The answer took over 2.25 seconds, longer than the patience of 1.5, so the zero below
        // proves that flowing bytes count as no silence.
        Assert.True(DateTime.UtcNow - start > school.Api.Patience * 1.5);
        Assert.Equal(0, asked);
        school.Faults.Clear();

        var silence = new Fault { Delay = TimeSpan.FromMinutes(10) };
        school.Faults.Add(silence);
        Assert.NotNull(await school.Await(school.Api.GetUser(_cancel))); // asked once more
        school.Faults.Add(silence);
        await Assert.ThrowsAsync<RequestException>(() => school.Await(school.Api.GetUser(_cancel)));
        school.Faults.Add(silence);
        await Assert.ThrowsAsync<RequestException>(() => school.Await(school.Api.AddTickets(1)));
        Assert.Equal(2, asked); // what would count twice is never sent again
    }

    /// <summary>An empty school with one family.</summary>
    public sealed class School : IAsyncLifetime
    {
        private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("faults");
        private LocalBackend _server = null!;
        private TestClient _client = null!;

        public ApiService Api => _client.Api;
        public Faults Faults => _server.Faults;

        /// <summary>As the program's frames do, it runs what waits for the main thread.</summary>
        public async Task<T> Await<T>(Task<T> request)
        {
            // Handlers queued for the main thread run only here; awaiting the request directly
            // could wait forever for one of them.
            while (!request.IsCompleted)
            {
                _client.MainThread.RunQueued();
                await Task.Delay(5, _cancel);
            }
            // The task is complete by now; awaiting it returns the result or throws its exception.
            return await request;
        }

        /// <summary>
        /// The order matters: the client needs the address of the running server, the child needs a
        /// logged-in account, and the current child needs the id from the answer.
        /// </summary>
        public async ValueTask InitializeAsync()
        {
            _server = await LocalBackend.Start(new() { DataFolder = _folder.FullName });
            _client = new(_server.Address.GetLeftPart(UriPartial.Authority));
            await Api.LoginGuest(new("push", "Linux", "6.1", "PC"));
            var child = await Api.ChildAdd("Маша", "fox", "2022-01-02", false);
            await Api.SetCurrentChild(child!.Data!.Id);
        }

        /// <summary>
        /// The folder goes last, since the server keeps its data there.
        /// </summary>
        public async ValueTask DisposeAsync()
        {
            _client.Dispose();
            await _server.DisposeAsync();
            TestFolder.Delete(_folder.FullName);
        }
    }
}
