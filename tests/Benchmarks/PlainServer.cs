/*
 * Serves one fixed JSON answer on a local port from a background loop, one request at a time,
 * until it is disposed.
 */
using System.Net;
using System.Text;

namespace Zorvishek.Benchmarks;

/// <summary>Answers at once and always the same, so that only the client is measured.</summary>
internal sealed class PlainServer : IDisposable
{
    private readonly HttpListener _listener = new();

    public PlainServer()
    {
        _listener.Prefixes.Add($"{Url}/");
        _listener.Start();
        Task.Run(Serve);
    }

    /// <summary>
    /// Set before the constructor's body runs, which needs it for the prefix. The port lies between
    /// 33000 and 39999.
    /// </summary>
    public string Url { get; } = $"http://127.0.0.1:{Random.Shared.Next(33_000, 40_000)}";
    public int AnswerLength { get; set; }

    public void Dispose() => _listener.Close();

    private async Task Serve()
    {
        while (_listener.IsListening)
        {
            // Closing the listener makes a pending call fail, which ends the loop.
            var http = await _listener.GetContextAsync();
            await http.Request.InputStream.CopyToAsync(Stream.Null);
            var text =
                $$"""{"success":true,"data":[{"game_data_id":1,"binary":"{{new string('A', AnswerLength)}}"}]}""";
            await http.Response.OutputStream.WriteAsync(Encoding.UTF8.GetBytes(text));
            http.Response.Close();
        }
    }
}
