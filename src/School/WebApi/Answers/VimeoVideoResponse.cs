namespace Zorvishek.School.WebApi;

public enum VimeoVideoType
{
    quality540p,
    quality240p,
    quality360p,
    quality720p,
    quality1080p,
}

/// <summary>The preview's width.</summary>
public enum VimeoPreviewType
{
    type1280,
    type960,
    type640,
}

/// <summary>What the video host tells its own player.</summary>
public sealed record VimeoVideoResponse
{
    public RequestPart Request { get; init; } = new();
    public VideoPart Video { get; init; } = new();

    public sealed record RequestPart
    {
        public FilesPart Files { get; init; } = new();
    }

    public sealed record FilesPart
    {
        public IReadOnlyList<Progressive> Progressive { get; init; } = [];
    }

    /// <summary>The whole video as one file.</summary>
    public sealed record Progressive
    {
        public int Width { get; init; }
        public int Height { get; init; }
        public string Url { get; init; } = "";
        public string Quality { get; init; } = "";
    }

    public sealed record VideoPart
    {
        public ThumbsPart Thumbs { get; init; } = new();
    }

    public sealed record ThumbsPart
    {
        /// <summary>The width and the ending follow.</summary>
        public string Base { get; init; } = "";
    }
}
