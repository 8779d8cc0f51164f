using System.Net;

namespace Zorvishek.School.WebApi;

/// <summary>A request's body that goes out piece by piece: a long one on a slow line is no silence.</summary>
internal sealed class HeardContent : HttpContent
{
    private const int Piece = 16_384;

    private readonly HttpContent _content;
    private readonly SilenceWatch _watch;

    public HeardContent(HttpContent content, SilenceWatch watch)
    {
        (_content, _watch) = (content, watch);
        Headers.ContentType = content.Headers.ContentType;
    }

    protected override async Task SerializeToStreamAsync(
        Stream stream,
        TransportContext? context,
        CancellationToken cancel
    )
    {
        ReadOnlyMemory<byte> rest = await _content.ReadAsByteArrayAsync(cancel);
        while (rest.Length > 0)
        {
            var piece = rest[..Math.Min(Piece, rest.Length)];
            await stream.WriteAsync(piece, cancel);
            _watch.Heard();
            rest = rest[piece.Length..];
        }
    }

    protected override Task SerializeToStreamAsync(Stream stream, TransportContext? context) =>
        SerializeToStreamAsync(stream, context, CancellationToken.None);

    protected override bool TryComputeLength(out long length)
    {
        length = 0;
        return false; // it is sent in chunks
    }

    protected override void Dispose(bool disposing)
    {
        _content.Dispose();
        base.Dispose(disposing);
    }
}
