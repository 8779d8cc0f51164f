using System.Collections.Concurrent;
using System.Net.Http.Headers;
using System.Net.Sockets;
using System.Text;
using System.Text.Json;
using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>Sends a request until it is answered, refused or out of tries. Works on workers.</summary>
internal sealed class HttpBase(CrashReports crashReports) : IDisposable
{
    /// <summary>What waits in a larger one has not gone, yet would count so.</summary>
    private const int SendBuffer = 128 * 1024;

    private static readonly TimeSpan _oneFrame = TimeSpan.FromSeconds(1 / 60.0);

    // a redirected form would carry passwords and tokens to an address that nobody configured
    private readonly HttpClient _client = NewClient(followsRedirects: false);
    private readonly HttpClient _clientOfOthers = NewClient(followsRedirects: true);

    /// <summary>Of the requests for which somebody may wait.</summary>
    private readonly ConcurrentDictionary<SilenceWatch, bool> _watches = [];
    private int _isServerError;

    public required Action MaintenanceBegan { get; init; }
    public required Action SessionEnded { get; init; }

    /// <summary>The server is silent, or its disk is full: whether to ask it once more.</summary>
    public required Func<RequestException, CancellationToken, Task<bool>> GoesOnAsking { get; init; }

    public bool FailsInMaintenance { get; set; }

    /// <summary>Never ends when the server is closed for maintenance, unless told otherwise.</summary>
    /// <exception cref="RequestException"/>
    public async Task<ResponseHelper> CreateRequestAndRetry(RequestHelper options)
    {
        for (var isRepeated = false; ; isRepeated = true)
        {
            // one for both tries: a name that nobody knows takes its time to fail, too
            using var watch = new SilenceWatch(options.Patience);
            var mayAskAgain = options is { IsOwnServer: true, Retries: > 0 } && _watches.TryAdd(watch, true);
            try
            {
                return await SendAndRetry(options, watch, isRepeated);
            }
            catch (RequestException failure) when (failure.IsDiskFull || (failure.IsSilent && mayAskAgain))
            {
                if (!await GoesOnAsking(failure, options.NetworkLost))
                    throw;
            }
            finally
            {
                _watches.TryRemove(watch, out _);
            }
        }
    }

    /// <summary>
    /// Somebody has waited long enough, perhaps for several requests in turn. Those that say nothing end now, unless the
    /// server speaks to any of them.
    /// </summary>
    public void EndSilence()
    {
        if (_watches.Keys.All(watch => watch.IsQuiet))
        {
            foreach (var watch in _watches.Keys)
                watch.GiveUp();
        }
    }

    /// <summary>Whether the server itself answers: no proxy for it, and not with a crash.</summary>
    public async Task<bool> Hears(RequestHelper question)
    {
        using var watch = new SilenceWatch(question.Patience);
        var answer = await CreateRequest(question, watch);
        try
        {
            return answer.IsSuccess && answer.Text.ToResponse<BaseResponse>() is { Success: true };
        }
        catch (JsonException)
        {
            return false;
        }
    }

    public void Dispose()
    {
        _client.Dispose();
        _clientOfOthers.Dispose();
    }

    private async Task<ResponseHelper> SendAndRetry(RequestHelper options, SilenceWatch watch, bool isRepeated)
    {
        for (var retry = 0; ; retry++)
        {
            var answer = await CreateRequest(options, watch);
            if (options.IsOwnServer)
            {
                var closed = answer.StatusCode == ResponseHelper.Maintenance;
                var wasClosed = Interlocked.Exchange(ref _isServerError, closed ? 1 : 0) != 0;
                if (closed)
                {
                    if (!wasClosed)
                        MaintenanceBegan();
                    if (!FailsInMaintenance)
                        await new TaskCompletionSource().Task;
                }
            }

            if (answer.IsSuccess)
            {
                LogAnswer(answer, options);
                return answer;
            }

            var envelope = ReadEnvelope(answer);
            var failure = CreateException(answer, envelope, options);
            failure.IsRepeated = isRepeated;
            isRepeated |= failure.Refusal is null;
            if (retry == 0 && envelope?.IsUnauthenticated == true)
                SessionEnded();

            var isHopeless = answer.IsSilent || answer.IsTooLong || options.NetworkLost.IsCancellationRequested;
            if (retry == options.Retries || isHopeless)
            {
                var reasons = string.IsNullOrWhiteSpace(envelope?.AllErrors) ? failure.Message : envelope.AllErrors;
                Logger.LogError($" \n <b>Error:</b> {reasons} \n <b>StackTrace:</b>\n {options.StackTrace}");
                throw failure;
            }

            Logger.Log(
                $"Retrying Request on  \n <b>Error:</b> {failure.Message} \n <b>StackTrace:</b> \n {options.StackTrace}"
            );
            await Task.Delay(_oneFrame);
        }
    }

    private static HttpClient NewClient(bool followsRedirects) =>
        new(
            new SocketsHttpHandler
            {
                AllowAutoRedirect = followsRedirects,
                UseCookies = false,
                ConnectCallback = Connect,
            }
        )
        {
            Timeout = Timeout.InfiniteTimeSpan, // each request has its own
        };

    private static async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken cancel)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true, SendBufferSize = SendBuffer };
        try
        {
            await socket.ConnectAsync(context.DnsEndPoint, cancel);
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    private async Task<ResponseHelper> CreateRequest(RequestHelper options, SilenceWatch watch)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(options.NetworkLost, watch.Silence);
        end.CancelAfter(options.Timeout);
        try
        {
            using var request = Compose(options, watch);
            using var answer = await (options.IsOwnServer ? _client : _clientOfOthers).SendAsync(
                request,
                HttpCompletionOption.ResponseHeadersRead,
                end.Token
            );
            watch.Heard();
            if (answer.Content.Headers.ContentLength > options.LargestAnswer)
                throw new AnswerTooLongException();
            await using var content = await answer.Content.ReadAsStreamAsync(end.Token);
            using var body = new MemoryStream();
            await watch.Copy(content, body, end.Token, options.LargestAnswer);
            return new((int)answer.StatusCode, body.ToArray(), $"HTTP {(int)answer.StatusCode} {answer.ReasonPhrase}");
        }
        catch (OperationCanceledException)
        {
            if (options.NetworkLost.IsCancellationRequested)
                return new(0, [], "No network");
            return new(0, [], "Request timeout") { IsSilent = watch.Silence.IsCancellationRequested };
        }
        catch (AnswerTooLongException e)
        {
            return new(0, [], e.Message) { IsTooLong = true };
        }
        catch (Exception e) // an address that can't be used fails like a server that can't be reached
        {
            return new(0, [], e.GetBaseException().Message);
        }
    }

    private static HttpRequestMessage Compose(RequestHelper options, SilenceWatch watch)
    {
        var type = options.Headers.GetValueOrDefault("Content-Type", "application/json");
        HttpContent? body =
            options.BodyString.Length > 0 ? new StringContent(options.BodyString, Encoding.UTF8, type)
            : options.SimpleForm?.Any() == true ? new FormUrlEncodedContent(options.SimpleForm)
            : null;

        var request = new HttpRequestMessage(new HttpMethod(options.Method.ToString()), options.Uri);
        request.Headers.ExpectContinue = body is not null;
        request.Headers.TransferEncodingChunked = body is not null;
        // the server is told the type in any case
        request.Content = body is null ? new ByteArrayContent([]) : new HeardContent(body, watch);
        request.Content.Headers.ContentType ??= MediaTypeHeaderValue.Parse(type);
        foreach (var (name, value) in options.Headers)
        {
            if (name != "Content-Type")
                request.Headers.TryAddWithoutValidation(name, value);
        }
        return request;
    }

    private static void LogAnswer(ResponseHelper answer, RequestHelper options)
    {
        var text = LogText.Of(answer.Data);
        var stack = $" \n <b>StackTrace:</b>\n {options.StackTrace}";
        Logger.Log(
            text.Length <= 1000
                ? $" \n <b>Response:</b> {text}{stack}"
                : $" \n <b>Response:</b> Слишком длинное сообщение, ищите после StackTrace.{stack} \n <b>Response:</b> {text}"
        );
    }

    /// <summary>None when the error is not the service's own word: a proxy's page, or no answer at all.</summary>
    private BaseResponse? ReadEnvelope(ResponseHelper answer)
    {
        try
        {
            return answer.Text.ToResponse<BaseResponse>();
        }
        catch (JsonException e)
        {
            crashReports.Report(
                new InvalidDataException($"Error {e.Message} \nFOR RESPONSE:\n{LogText.Of(answer.Data)}")
            );
            return null;
        }
    }

    private static RequestException CreateException(
        ResponseHelper answer,
        BaseResponse? envelope,
        RequestHelper options
    )
    {
        var url = options.Uri.Split('?')[0];
        return new($"{answer.Error} {envelope?.Reasons} on url {url}")
        {
            IsNetworkLost = options.NetworkLost.IsCancellationRequested,
            IsTooLong = answer.IsTooLong,
            StatusCode = answer.StatusCode,
            Response = answer.Text,
            Url = url,
            IsSilent = answer.IsSilent,
            IsDiskFull = options.IsOwnServer && answer.StatusCode == ResponseHelper.FullDisk,
            Refusal = answer.StatusCode is >= 400 and < 500 && envelope is { Success: false } ? envelope : null,
        };
    }
}
