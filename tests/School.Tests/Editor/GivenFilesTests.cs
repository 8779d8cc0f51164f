/*
 * Checks what happens to pictures and sounds that staff give to the editor. Good files are written
 * into a temporary folder and loaded through GivenPicture, which turns, shrinks and stores them.
 * Make builds the bad ones, each spoilt in its own way, and FailureWords must say what is wrong.
 * Color and Point are named apart because ImageSharp has its own.
 */
using SixLabors.ImageSharp;
using SixLabors.ImageSharp.Metadata.Profiles.Exif;
using SixLabors.ImageSharp.PixelFormats;
using Xunit;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Sound;
using Zorvishek.School.Editor;
using Color = Microsoft.Xna.Framework.Color;
using Point = Microsoft.Xna.Framework.Point;

namespace Zorvishek.School.Tests.Editor;

/// <summary>Files of staff's own, as phones and drawing programs make them.</summary>
public sealed class GivenFilesTests : IDisposable
{
    /// <summary>
    /// The EXIF orientation for a picture that has to be turned a quarter clockwise to stand
    /// upright.
    /// </summary>
    private const ushort TurnedLeft = 6;

    private readonly string _folder = Directory.CreateTempSubdirectory("given").FullName;

    public void Dispose() => TestFolder.Delete(_folder);

    [Fact]
    public async Task APhotoStandsUprightAndTakesLittleRoom()
    {
        using var photo = Noise(2400, 1600, grain: 40);
        // Paints a red square of 100 x 100 into the lower left: i % 100 is the column and i / 100
        // the row.
        for (var i = 0; i < 100 * 100; i++)
            photo[i % 100, 1500 + i / 100] = new(255, 0, 0); // held upright, this corner is the upper left one
        photo.Metadata.ExifProfile = new();
        photo.Metadata.ExifProfile.SetValue(ExifTag.Orientation, TurnedLeft);

        var given = await Load(photo.SaveAsJpeg, "IMG_1.jpg");

        // The size is told as seen, after the turn, so 2400 x 1600 becomes 1600 x 2400.
        Assert.Equal(new Point(1600, 2400), given.GivenSize);
        Assert.True(given.IsSmaller);
        Assert.InRange(given.File.Length, 1, 400_000);
        using var stored = SixLabors.ImageSharp.Image.Load<Rgb24>(given.File);
        Assert.Equal((800, 1200), (stored.Width, stored.Height));
        // Halved, the red square is 50 pixels wide and covers this point. A range is allowed
        // because JPEG doesn't keep colours exactly.
        Assert.InRange(stored[20, 20].R - stored[20, 20].G, 200, 255);
        Assert.Null(stored.Metadata.ExifProfile); // else older programs, and this one, would turn it once more
    }

    [Fact]
    public async Task WhatIsTransparentOrDrawnStaysExact()
    {
        using var cut = new Image<Rgba32>(3000, 3000, new Rgba32(200, 0, 0, 255));
        cut.ProcessPixelRows(rows =>
        {
            // Clears the upper half to full transparency.
            for (var y = 0; y < 1500; y++)
                rows.GetRowSpan(y).Clear();
        });
        var transparent = (await Load(cut.SaveAsPng, "cut.png")).Picture.Pixels;
        Assert.Equal((1200, 1200), (transparent.Width, transparent.Height));
        // Pixels counts y from the bottom, while ImageSharp counts from the top: y = 5 is in the
        // red half and y = 1195 in the cleared one.
        Assert.Equal((new Color(200, 0, 0), 0), (transparent[5, 5], transparent[5, 1195].A));

        using var drawing = new Image<Rgb24>(900, 900, new Rgb24(255, 255, 255));
        for (var i = 0; i < 900; i++)
            drawing[i, i] = new(0, 0, 0);
        var given = await Load(drawing.SaveAsBmp, "drawing.bmp");
        Assert.False(given.IsSmaller);
        // The stored file must give back the same pixels, which a lossy format would blur along
        // the thin line.
        Assert.Equal(given.Picture.Pixels.Data, Pixels.Decode(given.File).Data);
    }

    [Theory]
    [InlineData("text.png", "Это не картинка")]
    [InlineData("cut.jpg", "повреждён")]
    [InlineData("cut.png", "повреждён")]
    [InlineData("garbled.png", "повреждён")]
    [InlineData("huge.bmp", "60000 x 60000 слишком велика")]
    [InlineData("text.ogg", "Это не звук")]
    [InlineData("hour.wav", "Звук длится 60 мин 0 с")]
    [InlineData("cut.wav", "повреждён")]
    [InlineData("none.png", "Такого файла нет")]
    public async Task EachRefusedFileSaysWhy(string name, string words)
    {
        var path = Path.Combine(_folder, name);
        Make(path);

        // Any type of exception will do, since what matters is the words made from it. The sound
        // is read within the same async lambda, so its failure arrives the same way.
        var failure = await Assert.ThrowsAnyAsync<Exception>(async () =>
        {
            if (Path.GetExtension(name) is ".ogg" or ".wav")
                SoundClip.Read(GivenFile.Read(path), name);
            else
                await GivenPicture.Load(path, TestContext.Current.CancellationToken);
        });

        Assert.Contains(words, FailureWords.Of(failure));
    }

    private Task<GivenPicture> Load(Action<Stream> save, string name)
    {
        var path = Path.Combine(_folder, name);
        // The block closes the file before it is loaded; otherwise it could still be open or half
        // written.
        using (var file = File.Create(path))
            save(file);
        return GivenPicture.Load(path, TestContext.Current.CancellationToken);
    }

    /// <summary>
    /// "none.png" has no case here, so no file is made and the load meets a missing one.
    /// </summary>
    private static void Make(string path)
    {
        using var picture = Noise(300, 300, grain: 1);
        switch (Path.GetFileName(path))
        {
            case "text.png" or "text.ogg":
                File.WriteAllText(path, "Это не картинка и не звук, хотя файл так назван.");
                break;
            case "cut.jpg" or "cut.png":
                picture.Save(path);
                // The start stays whole and the last 2000 bytes go, so the damage shows while the
                // pixels are read, not at the header.
                File.WriteAllBytes(path, File.ReadAllBytes(path)[..^2000]);
                break;
            case "garbled.png":
                picture.Save(path);
                var garbled = File.ReadAllBytes(path);
                // Overwrites 100 bytes in the middle; the length stays right, and the seed keeps
                // the damage the same in each run.
                new Random(1).NextBytes(garbled.AsSpan(garbled.Length / 2, 100));
                File.WriteAllBytes(path, garbled);
                break;
            case "huge.bmp":
                picture.Save(path);
                var claim = File.ReadAllBytes(path);
                // A BMP header holds its width at byte 18 and its height at byte 22. The file
                // stays small and merely claims 60000 x 60000, so the claim has to be refused.
                BitConverter.TryWriteBytes(claim.AsSpan(18), 60_000);
                BitConverter.TryWriteBytes(claim.AsSpan(22), 60_000);
                File.WriteAllBytes(path, claim);
                break;
            case "hour.wav":
                TestSound.Make(path, seconds: 3600);
                break;
            case "cut.wav":
                // 30 bytes end within the usual 44-byte WAV header, before any sound.
                File.WriteAllBytes(path, File.ReadAllBytes(TestSound.Make(path, seconds: 1))[..30]);
                break;
        }
    }

    /// <summary>Spots as in a photo: they spoil a PNG's size.</summary>
    private static Image<Rgb24> Noise(int width, int height, int grain)
    {
        var random = new Random(5);
        var spots = new Image<Rgb24>(width, height);
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
        {
            // At most 199 + 19 = 218, so it fits a byte. With grain 40, x = 2399 gives 59 * 7 %
            // 200 = 13 before the random part. Red and green are equal, which lets the test's red
            // corner stand out.
            var light = (byte)(x / grain * 7 % 200 + random.Next(20));
            spots[x, y] = new(light, light, (byte)(light / 2));
        }
        return spots;
    }
}
