using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Logging;

namespace Zorvishek.School.Tests.WebApi;

/// <summary>Answers on loopback as a test tells it to, however badly.</summary>
public sealed class ScriptedServer : IAsyncDisposable
{
    private readonly WebApplication _app;

    private ScriptedServer(WebApplication app) => _app = app;

    public string Url => _app.Urls.Single();

    public List<Received> Requests { get; } = [];

    /// <param name="answer">Gets the number of the request, from 1.</param>
    public static async Task<ScriptedServer> Start(Func<HttpContext, int, Task> answer)
    {
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        builder.WebHost.UseUrls("http://127.0.0.1:0");
        var server = new ScriptedServer(builder.Build());
        server._app.Run(async http =>
        {
            var body = await new StreamReader(http.Request.Body).ReadToEndAsync();
            int number;
            lock (server.Requests)
            {
                server.Requests.Add(
                    new(
                        http.Request.Method,
                        http.Request.Path + http.Request.QueryString,
                        body,
                        http.Request.Headers.ToDictionary(h => h.Key, h => h.Value.ToString())
                    )
                );
                number = server.Requests.Count;
            }
            await answer(http, number);
        });
        await server._app.StartAsync();
        return server;
    }

    public static Task<ScriptedServer> Start(int status, string body) =>
        Start(
            (http, _) =>
            {
                http.Response.StatusCode = status;
                return http.Response.WriteAsync(body);
            }
        );

    public ValueTask DisposeAsync() => _app.DisposeAsync();

    public sealed record Received(string Verb, string Path, string Body, Dictionary<string, string> Headers);
}
