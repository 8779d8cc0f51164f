using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>Brings files of any size from other hosts: whole or not at all.</summary>
public sealed class FilesLoader : IDisposable
{
    private readonly HttpClient _client = new() { Timeout = Timeout.InfiniteTimeSpan };

    /// <exception cref="HttpRequestException">No answer, a refusal, or a connection that ended too early.</exception>
    /// <exception cref="IOException">The disk refuses, or the connection ended too early.</exception>
    public async Task Download(string url, string path, CancellationToken cancel)
    {
        try
        {
            using var answer = await _client.GetAsync(url, HttpCompletionOption.ResponseHeadersRead, cancel);
            answer.EnsureSuccessStatusCode();
            await using var content = await answer.Content.ReadAsStreamAsync(cancel);
            await Write(content, path, cancel);
        }
        catch (OperationCanceledException) when (cancel.IsCancellationRequested)
        {
            Logger.Log($"Скачивание файла прекращено: \n{path}");
            throw;
        }
        catch (Exception e)
        {
            Logger.LogError(e.Message);
            Logger.LogError(path);
            throw;
        }
    }

    public async Task Copy(string from, string path, CancellationToken cancel)
    {
        await using var content = File.OpenRead(from);
        await Write(content, path, cancel);
    }

    public void Dispose() => _client.Dispose();

    private static Task Write(Stream content, string path, CancellationToken cancel) =>
        Task.Run(() => WholeFile.Write(path, content, cancel), cancel);
}
