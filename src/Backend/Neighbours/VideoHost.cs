using Zorvishek.Backend.Http;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Neighbours;

/// <summary>Plays the video service: its player configuration by a video's number, and the files.</summary>
public static class VideoHost
{
    private static readonly (int Height, string Quality)[] Qualities =
    [
        (240, "240p"),
        (360, "360p"),
        (540, "540p"),
        (720, "720p"),
    ];

    public static void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("/video/{id:int}/config", Config);
        routes.MapGet(
            "/files/videos/{id:int}.mp4",
            (int id, BackendOptions options) => File(options, $"{id}.mp4", "video/mp4")
        );
        routes.MapGet(
            "/files/videos/{id:int}.jpg",
            (int id, BackendOptions options) => File(options, $"{id}.jpg", "image/jpeg")
        );
        // The player asks for a picture by its width; there is one size.
        routes.MapGet(
            "/files/videos/{id:int}_{width:int}.jpg",
            (int id, int width, BackendOptions options) => File(options, $"{id}.jpg", "image/jpeg")
        );
    }

    private static IResult Config(int id, BackendOptions options, Links links)
    {
        if (!System.IO.File.Exists(PathOf(options, $"{id}.mp4")))
            return Results.NotFound();

        var url = links.To($"/files/videos/{id}.mp4?source=1");
        return Results.Json(
            new
            {
                request = new
                {
                    files = new
                    {
                        progressive = Qualities.Select(q => new
                        {
                            width = q.Height * 16 / 9,
                            height = q.Height,
                            url,
                            quality = q.Quality,
                        }),
                    },
                },
                video = new { thumbs = new { @base = links.To($"/files/videos/{id}") } },
            }
        );
    }

    /// <summary>Only a number comes from outside, so no request leaves the folder.</summary>
    private static IResult File(BackendOptions options, string name, string type) =>
        PathOf(options, name) is var path && System.IO.File.Exists(path)
            ? Results.File(path, type, enableRangeProcessing: true)
            : Results.NotFound();

    private static string PathOf(BackendOptions options, string name) =>
        Path.GetFullPath(Path.Combine(options.SampleFolder, "videos", name));
}
