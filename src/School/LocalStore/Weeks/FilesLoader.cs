using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.LocalStore;

/// <summary>Brings files of any size from other hosts: whole or not at all.</summary>
public sealed class FilesLoader : IDisposable
{
    private readonly HttpClient _client = new() { Timeout = Timeout.InfiniteTimeSpan };

    /// <exception cref="HttpRequestException">No answer, a refusal, a web page, or a connection that ended too early.</exception>
    /// <exception cref="IOException">The disk refuses, or the connection ended too early.</exception>
    public async Task Download(string url, string path, CancellationToken cancel)
    {
        using var watch = new SilenceWatch(SilenceWatch.Patience);
        using var end = CancellationTokenSource.CreateLinkedTokenSource(cancel, watch.Silence);
        try
        {
            using var answer = await _client.GetAsync(url, HttpCompletionOption.ResponseHeadersRead, end.Token);
            answer.EnsureSuccessStatusCode();
            if (answer.Content.Headers.ContentType?.MediaType is "text/html")
                throw new HttpRequestException("A page came instead: a hotel's network may want somebody to sign in.");
            await using var content = await answer.Content.ReadAsStreamAsync(end.Token);
            await Task.Run(
                () => WholeFile.Write(path, file => watch.Copy(content, file, end.Token)),
                CancellationToken.None
            );
        }
        catch (OperationCanceledException) when (cancel.IsCancellationRequested)
        {
            Logger.Log($"Скачивание файла прекращено: \n{path}");
            throw;
        }
        catch (OperationCanceledException e)
        {
            Logger.LogError($"Nothing comes from {new Uri(url).Host} any more: \n{path}");
            throw new HttpRequestException("The host is silent.", e);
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
        await Task.Run(() => WholeFile.Write(path, file => content.CopyToAsync(file, cancel)), cancel);
    }

    public void Dispose() => _client.Dispose();
}
