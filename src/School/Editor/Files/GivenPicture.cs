using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Editor;

/// <summary>A picture that staff give to the library, no larger than children ever see it.</summary>
/// <param name="File">As it is stored.</param>
/// <param name="GivenSize">In pixels, before it was made smaller.</param>
public sealed record GivenPicture(Picture Picture, byte[] File, Point GivenSize)
{
    /// <summary>The whole screen: a ground or a page covers it.</summary>
    private static readonly Point s_room = new(2048, 1200);

    public bool IsSmaller => GivenSize != new Point(Picture.Width, Picture.Height);

    /// <summary>A photo takes a second: it is read and made smaller on a worker.</summary>
    /// <exception cref="IOException">The file can't be read.</exception>
    /// <exception cref="InvalidDataException">It is no picture, a damaged one, or much too large.</exception>
    public static Task<GivenPicture> Load(string path, CancellationToken cancel) =>
        Task.Run(
            () =>
            {
                var pixels = Pixels.DecodeWhole(GivenFile.Read(path), s_room, out var size);
                return new GivenPicture(new Picture(pixels).Prepare(), pixels.EncodeSmall(), size);
            },
            cancel
        );
}
