using System.Buffers.Binary;
using System.Net;
using SixLabors.ImageSharp;
using SixLabors.ImageSharp.PixelFormats;
using Xunit;
using Zorvishek.Engine.Pictures;
using Color = Microsoft.Xna.Framework.Color;

namespace Zorvishek.School.Tests.Engine;

public sealed class PictureTests
{
    // no row, column or diagonal reads the same backwards: a turned picture cannot pass
    private static readonly Pixels s_corner = new(
        3,
        2,
        [Color.Red, Color.Lime, Color.Blue, new Color(10, 20, 30, 40), Color.White, new Color(255, 255, 255, 0)]
    );

    [Fact]
    public void PngKeepsEveryColourAndTheBottomRowFirst()
    {
        var read = Pixels.Decode(s_corner.EncodePng());

        Assert.Equal((3, 2), (read.Width, read.Height));
        Assert.Equal(s_corner.Data, read.Data);
        Assert.Equal(Color.Blue, read[2, 0]);
    }

    [Fact]
    public void TheFirstRowOfAFileIsTheTopRow()
    {
        var file = Bitmap(width: 1, rowsFromTop: 2);
        file[56] = 255; // first row: red
        file[58] = 255; // second row: blue

        Assert.Equal([Color.Blue, Color.Red], Pixels.Decode(file).Data);
    }

    [Fact]
    public void AFileThatClaimsGigabytesIsRefusedBeforeItIsUnpacked()
    {
        var file = Bitmap(width: 60_000, rowsFromTop: 60_000);

        Assert.Contains("too large", Assert.Throws<InvalidDataException>(() => Pixels.Decode(file)).Message);
    }

    [Fact]
    public void OfAFilmOnlyTheFirstPictureIsUnpacked()
    {
        using var film = new Image<Rgba32>(1000, 1000);
        for (var i = 0; i < 60; i++)
            film.Frames.AddFrame(film.Frames.RootFrame);
        using var file = new MemoryStream();
        film.SaveAsGif(file);

        var before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Equal(1000, Pixels.Decode(file.ToArray()).Width);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 25_000_000);
    }

    /// <summary>A decoder shows half of it, and grey.</summary>
    [Fact]
    public void ADamagedPhotoIsNotKept()
    {
        using var photo = new Image<Rgba32>(300, 200, new Rgba32(200, 90, 30));
        using var stream = new MemoryStream();
        photo.SaveAsJpeg(stream);
        var file = stream.ToArray();

        Assert.Equal(300, Pixels.DecodeWhole(file).Width);
        Assert.Equal(300, Pixels.DecodeWhole([.. file, 0, 0]).Width); // cameras add notes
        Assert.Throws<InvalidDataException>(() => Pixels.DecodeWhole(file[..^40]));
    }

    [Fact]
    public void AFileThatWasCutOffIsNoPicture()
    {
        using var image = new Image<Rgba32>(3, 2);
        using var file = new MemoryStream();
        image.SaveAsTiff(file);

        Assert.Equal(2, Pixels.Decode(file.ToArray()).Height);
        for (var length = 0; length < file.Length / 2; length++)
            Assert.Throws<InvalidDataException>(() => Pixels.Decode(file.ToArray()[..length]));
    }

    [Theory]
    [InlineData("https://pictures.test/cat.png", null)]
    [InlineData("https://pictures.test/page.html", typeof(InvalidDataException))]
    [InlineData("https://pictures.test/gone.png", typeof(HttpRequestException))]
    [InlineData("no such file.png", typeof(FileNotFoundException))]
    public async Task WhoFetchesAPictureLearnsWhyThereIsNone(string link, Type? failure)
    {
        var loader = new PictureLoader(new HttpClient(new Site()));

        var failed = await Record.ExceptionAsync(() => loader.Fetch(link, TestContext.Current.CancellationToken));

        Assert.Equal(failure, failed?.GetType());
    }

    [Theory]
    [InlineData("no such file.png")]
    [InlineData("")]
    public void WhatCannotBeShownBecomesAPlaceholderAndTheLogNamesIt(string path)
    {
        Assert.Equal(64, PictureLoader.LoadNow(path).Width);
        Assert.Contains(TestLog.Lines, line => line.Text.Contains($"No picture from \"{path}\""));
    }

    [Fact]
    public void ADestroyedPictureIsSeenAsSuchByAllItsHolders()
    {
        var picture = new Picture(s_corner.Clone());
        var sprite = new Sprite(picture);

        picture.Destroy();

        Assert.True(sprite.Picture.IsDestroyed);
        Assert.Throws<ObjectDisposedException>(() => picture.Pixels);
    }

    // uncompressed, three bytes a pixel, room for two rows of one pixel
    private static byte[] Bitmap(int width, int rowsFromTop)
    {
        var file = new byte[62];
        "BM"u8.CopyTo(file);
        file[10] = 54;
        file[14] = 40;
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(18), width);
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(22), -rowsFromTop);
        file[26] = 1;
        file[28] = 24;
        return file;
    }

    private sealed class Site : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel) =>
            Task.FromResult(
                request.RequestUri!.AbsolutePath switch
                {
                    "/cat.png" => new HttpResponseMessage { Content = new ByteArrayContent(s_corner.EncodePng()) },
                    "/page.html" => new HttpResponseMessage { Content = new StringContent("<html>") },
                    _ => new HttpResponseMessage(HttpStatusCode.NotFound),
                }
            );
    }
}
