/*
 * Drives a TestClient against a ScriptedServer whose answers are scripted per test, and judges the
 * client by the requests recorded and the exceptions thrown. The tests cover encoding, the repeat
 * after a failure, waiting during maintenance, and what may reach the log. Events such as
 * OnMaintenance wait in the client's main-thread queue, so a test must call RunQueued before it
 * counts them. The helpers at the end each produce one kind of answer, from a normal one to a
 * broken connection.
 */
using Microsoft.AspNetCore.Http;
using Xunit;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Tests.Home;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.WebApi;

/// <summary>What the client sends, and what it makes of good and bad answers.</summary>
public sealed class RequestTests
{
    /// <summary>
    /// The message and the field error differ on purpose: Reasons must give the text from errors,
    /// not the message.
    /// </summary>
    private const string Refusal = """{"success":false,"message":"Нет","errors":{"email":["Уже занят"]}}""";
    private static readonly CancellationToken _cancel = TestContext.Current.CancellationToken;

    [Fact]
    public async Task AFormArrivesIntactInTheQueryAndInTheBody()
    {
        await using var server = await ScriptedServer.Start(200, """{"success":true}""");
        using var client = new TestClient(server.Url);
        // The token is set before the first request, yet GET_REGIONS must go out without it and
        // CHILD_UPDATE with it.
        client.Settings.UpdateAuthToken("abc");
        var form = new Form
        {
            { "name", "Мама & 1=2 +" },
            { "flag", true },
            { "ids", [7, 8] },
        };

        await client.Api.SendRequest(ApiMethodType.GET_REGIONS, form, _cancel);
        await client.Api.SendRequest(ApiMethodType.CHILD_UPDATE, form, _cancel);
        await client.Api.SendRequest(ApiMethodType.SAVE_PROGRESS, """{"weeks":[]}""", _cancel);
        await client.Api.SendRequest(ApiMethodType.GET_REGIONS, cancel: _cancel);

        // A flag becomes 1 and a list becomes numbered fields with escaped brackets. The plus sign
        // in the name is %2B, so it cannot be confused with a space.
        var fields = "name=%D0%9C%D0%B0%D0%BC%D0%B0%20%26%201%3D2%20%2B&flag=1&ids%5B0%5D=7&ids%5B1%5D=8";
        Assert.EndsWith("?" + fields, server.Requests[0].Path);
        Assert.False(server.Requests[0].Headers.ContainsKey("Authorization"));
        // The body differs from the query only in its spaces, which are written as plus signs.
        Assert.Equal(fields.Replace("%20", "+"), server.Requests[1].Body);
        Assert.Equal("application/x-www-form-urlencoded", server.Requests[1].Headers["Content-Type"]);
        Assert.Equal("Bearer abc", server.Requests[1].Headers["Authorization"]);
        Assert.Equal("""{"weeks":[]}""", server.Requests[2].Body);
        Assert.StartsWith("application/json", server.Requests[2].Headers["Content-Type"]);
        Assert.DoesNotContain('?', server.Requests[3].Path);
        Assert.Equal("application/json", server.Requests[3].Headers["Content-Type"]);
    }

    [Theory]
    [InlineData("https://school.example", true)]
    [InlineData("http://127.0.0.1:5180", true)]
    [InlineData("http://school.example", false)]
    [InlineData("school.example", false)]
    public void PasswordsTravelInTheClearOnlyWithinThisMachine(string address, bool accepted)
    {
        // The constructor of ApiSettings does the refusing, before any request exists. Plain http
        // passes for the loopback address only, and an address without a scheme is refused too.
        var servers = new ServerSettings { Production = new() { Url = address } };
        var refusal = Record.Exception(() => new ApiSettings(servers, []));
        Assert.Equal(accepted, refusal is null);
    }

    /// <summary>
    /// Each row gives the answer, the status to report and the reasons to find. Only the first has
    /// the server's own shape and so yields a refusal; a foreign body under 404 or 429 does not.
    /// The redirect is reported as 302, and status 0 means that no whole answer came.
    /// </summary>
    public static TheoryData<string, Func<HttpContext, Task>, int, string?> Failures =>
        new()
        {
            { "refused", http => Answer(http, 422, Refusal), 422, "Уже занят" },
            { "crashed", http => Answer(http, 500, "<html>oops</html>"), 500, null },
            { "another shape", http => Answer(http, 404, """{"detail":[1]}"""), 404, null },
            { "a gateway", http => Answer(http, 429, """{"message":"Too many requests"}"""), 429, null },
            { "moved", http => Moved(http, "/elsewhere"), 302, null },
            { "dropped", http => Drop(http), 0, null },
            { "cut", http => Cut(http), 0, null },
        };

    [Theory]
    [MemberData(nameof(Failures))]
    public async Task AFailureIsRepeatedOnceAndThenReported(
        string what,
        Func<HttpContext, Task> answer,
        int status,
        string? reasons
    )
    {
        await using var server = await ScriptedServer.Start((http, _) => answer(http));
        using var client = new TestClient(server.Url);

        var failure = await Assert.ThrowsAsync<RequestException>(() =>
            client.Api.SendRequest(ApiMethodType.GET_REGIONS, new Form { { "password", "hidden" } }, _cancel)
        );

        // The first try and one repeat, for a refusal as much as for a crash.
        Assert.Equal(2, server.Requests.Count);
        Assert.Equal((status, status == 0), (failure.StatusCode, failure.IsNetworkError));
        Assert.Equal(reasons, failure.Refusal?.Reasons);
        Assert.Equal(reasons is null, failure.IsRepeated); // what was refused has not been done by the first try
        // The message of an exception may be shown or logged, so values from the form must stay
        // out of it.
        Assert.True(!failure.Message.Contains("hidden"), what);
    }

    /// <summary>It would be as long once more, and cost the same minute.</summary>
    [Fact]
    public async Task AnEndlessAnswerIsGivenUpAtOnce()
    {
        await using var server = await ScriptedServer.Start((http, _) => Endless(http));
        using var client = new TestClient(server.Url);

        var failure = await Assert.ThrowsAsync<RequestException>(() => client.Api.GetUser(_cancel));

        // One request shows that nothing was repeated, and IsTooLong tells this case from other
        // network errors.
        Assert.Equal((1, true, true), (server.Requests.Count, failure.IsTooLong, failure.IsNetworkError));
    }

    [Fact]
    public async Task AnAnswerThatTricklesEndsWithTheTimeout()
    {
        // A byte every 20 milliseconds keeps the connection busy, so only a limit on the whole
        // answer can end it. The loop stops once the client hangs up.
        await using var server = await ScriptedServer.Start(
            async (http, _) =>
            {
                while (!http.RequestAborted.IsCancellationRequested)
                {
                    await http.Response.WriteAsync(" ", http.RequestAborted);
                    await Task.Delay(20, http.RequestAborted);
                }
            }
        );
        using var client = new TestClient(server.Url);
        client.Api.Timeout = TimeSpan.FromMilliseconds(300);

        var failure = await Assert.ThrowsAsync<RequestException>(() => client.Api.GetUser(_cancel));

        Assert.True(failure.IsNetworkError);
    }

    [Fact]
    public async Task WhatWouldCountTwiceIsSentOnce()
    {
        await using var server = await ScriptedServer.Start((http, _) => Drop(http));
        using var client = new TestClient(server.Url);

        await Assert.ThrowsAsync<RequestException>(() =>
            client.Api.SendRequest(ApiMethodType.ROOM_BUY_ITEM_POST, new Form { { "indoor_item_id", 1 } }, _cancel)
        );

        // After a dropped connection the client cannot know whether the purchase was made, so a
        // repeat could buy twice.
        Assert.Single(server.Requests);
    }

    [Fact]
    public async Task MaintenanceIsAnnouncedOnceAndItsRequestsWait()
    {
        // The server's callback reads this variable at each request, so changing it switches the
        // answers at once.
        var open = false;
        await using var server = await ScriptedServer.Start(
            (http, _) => Answer(http, open ? 200 : 503, """{"success":true}""")
        );
        using var client = new TestClient(server.Url);
        var announced = 0;
        client.Api.OnMaintenance += () => announced++;

        // The second round shows that a success ends the maintenance, and that the next one is
        // announced anew.
        for (var period = 1; period <= 2; period++)
        {
            open = false;
            using var sceneEnds = new CancellationTokenSource();
            var first = client.Api.GetUser(sceneEnds.Token);
            var second = client.Api.GetUser(sceneEnds.Token);
            // Each round sends three requests, two that wait and one that succeeds. The count to
            // wait for is therefore 2 in the first round and 5 in the second.
            await Household.Until(() =>
            {
                client.MainThread.RunQueued();
                return server.Requests.Count == period * 3 - 1 && announced >= period;
            });
            await Task.Delay(100, _cancel); // a second announcement would come now
            client.MainThread.RunQueued();

            Assert.Equal(period, announced);
            Assert.False(first.IsCompleted || second.IsCompleted);
            // Cancelling ends both waiting requests before the server opens. If they tried again,
            // the count of the next round would be wrong.
            await sceneEnds.CancelAsync();
            await Assert.ThrowsAnyAsync<OperationCanceledException>(() => first);

            open = true;
            await client.Api.GetUser(_cancel);
        }
    }

    [Fact]
    public async Task AnEndedSessionIsToldOnce()
    {
        await using var server = await ScriptedServer.Start(401, """{"success":false,"message":"Unauthenticated."}""");
        using var client = new TestClient(server.Url);
        var told = 0;
        client.Api.OnAuthError += () => told++;

        await Assert.ThrowsAsync<RequestException>(() => client.Api.GetUser(_cancel));
        // Runs the handlers waiting for the main thread; the count is read only after that.
        client.MainThread.RunQueued();

        Assert.Equal(1, told);
    }

    [Fact]
    public async Task NoSecretReachesTheLog()
    {
        // Secrets sit under keys of mixed case, inside an object and inside a list. The name is
        // harmless and must stay readable in the log.
        const string answer = """
            {"success":true,"EMAIL":"secret-1@b.ru","data":{"remember_token":{"a":"secret-1"},"uid_token":"secret-1",
            "list":[{"PassWord":"secret-1","social_network_token":"secret-1"}],"name":"seen-1 Ёж"}}
            """;
        // The number n counts requests from 1. The second call below takes answers 2 and 3, since
        // its failure is repeated. The cut answer still holds every secret, so hiding them must
        // work on text that does not parse.
        await using var server = await ScriptedServer.Start(
            (http, n) =>
                n switch
                {
                    1 => Answer(http, 200, answer),
                    2 => Answer(http, 500, answer[..^5]), // cut: no JSON any more
                    _ => Answer(http, 422, answer),
                }
        );
        using var client = new TestClient(server.Url);

        var whole = await client.Api.SendRequest(ApiMethodType.GET_REGIONS, cancel: _cancel);
        await Assert.ThrowsAsync<RequestException>(() =>
            client.Api.SendRequest(ApiMethodType.GET_REGIONS, new Form { { "token", "secret-1" } }, _cancel)
        );

        // Only the log is redacted; the caller gets the answer unchanged.
        Assert.Equal(answer, whole.Text);
        Assert.Contains(TestLog.Lines, l => l.Text.Contains("seen-1 Ёж") && l.Text.Contains("<redacted>"));
        Assert.DoesNotContain(TestLog.Lines, l => l.Text.Contains("secret-1"));
    }

    [Fact]
    public void LosingTheNetworkIsToldOnce()
    {
        using var client = new TestClient("http://127.0.0.1:1");
        var told = 0;
        client.Api.OnNetworkAvailableError += () => told++;

        // Only a change from available to not available is told. That happens at the second and
        // the fifth value; the repeated false in between adds nothing.
        foreach (var available in (bool[])[true, false, false, true, false])
        {
            client.Network.IsAvailable = available;
            ((IFixedStep)client.Api).OnFixedStep();
        }

        Assert.Equal(2, told);
    }

    private static Task Answer(HttpContext http, int status, string body)
    {
        http.Response.StatusCode = status;
        return http.Response.WriteAsync(body);
    }

    private static Task Moved(HttpContext http, string to)
    {
        http.Response.Redirect(to);
        return Task.CompletedTask;
    }

    /// <summary>
    /// Promises ten billion bytes, sends one and then holds the connection until the client leaves.
    /// </summary>
    private static async Task Endless(HttpContext http)
    {
        http.Response.ContentLength = 10_000_000_000;
        await http.Response.WriteAsync("{");
        await Task.Delay(Timeout.Infinite, http.RequestAborted);
    }

    /// <summary>
    /// Breaks the connection before any status is sent, so the client has nothing to report but 0.
    /// </summary>
    private static Task Drop(HttpContext http)
    {
        http.Abort();
        return Task.CompletedTask;
    }

    private static async Task Cut(HttpContext http)
    {
        http.Response.ContentLength = 1000;
        await http.Response.WriteAsync("""{"success":""");
        // Without the flush the abort could overtake the buffered start, and the client would see
        // a dropped connection instead of an answer that stops after 11 of 1000 bytes.
        await http.Response.Body.FlushAsync();
        http.Abort();
    }
}
