using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;

namespace Zorvishek.School.MiniGames;

/// <summary>What games do with whole pictures when they are set up. Too slow for every frame.</summary>
public static class TextureUtils
{
    /// <summary>Lays pictures side by side on a common lower edge.</summary>
    /// <param name="textureAreas">Where each of them lies now, counted from the lower left corner.</param>
    public static Picture CompareTextures(
        IReadOnlyList<Picture> textures,
        Color backgroundColor,
        out Rectangle[] textureAreas
    )
    {
        var all = new Pixels(textures.Sum(t => t.Width), textures.Max(t => t.Height));
        Array.Fill(all.Data, backgroundColor);
        textureAreas = new Rectangle[textures.Count];
        var left = 0;
        foreach (var (index, texture) in textures.Index())
        {
            var from = texture.Pixels;
            for (var y = 0; y < from.Height; y++)
                from.Data.AsSpan(y * from.Width, from.Width).CopyTo(all.Data.AsSpan(y * all.Width + left));
            textureAreas[index] = new(left, 0, texture.Width, texture.Height);
            left += texture.Width;
        }
        return new Picture(all);
    }

    /// <summary>Takes the nearest pixels, so that no new colours appear.</summary>
    public static Picture ResizeTexture(Picture source, int newWidth, int newHeight)
    {
        source.Smooth = false;
        var (from, to) = (source.Pixels, new Pixels(newWidth, newHeight));
        for (var y = 0; y < newHeight; y++)
        for (var x = 0; x < newWidth; x++)
            to[x, y] = from[Nearest(x, newWidth, from.Width), Nearest(y, newHeight, from.Height)];
        return new Picture(to) { Smooth = false };

        static int Nearest(int place, int count, int of) => (int)((place + 0.5f) * of / count);
    }

    /// <summary>Hides what is dark in both pictures and shows all the rest.</summary>
    public static void AlphaMask(Picture texture, Picture maskTexture)
    {
        const int light = 128;
        var fits = (maskTexture.Width, maskTexture.Height) == (texture.Width, texture.Height);
        using var resized = fits ? null : ResizeTexture(maskTexture, texture.Width, texture.Height);
        var mask = (resized ?? maskTexture).Pixels.Data;
        var pixels = texture.Pixels.Data;
        for (var i = 0; i < pixels.Length; i++)
            pixels[i].A = pixels[i].R < light && mask[i].R < light ? byte.MinValue : byte.MaxValue;
        texture.Apply();
    }

    /// <param name="alpha">Of all that is not quite transparent; a negative one leaves it as it is.</param>
    public static void GrayScale(Picture texture, float mult, float shift, float alpha)
    {
        var pixels = texture.Pixels.Data;
        for (var i = 0; i < pixels.Length; i++)
        {
            var pixel = pixels[i];
            var gray = ((pixel.R + pixel.G + pixel.B) / 3f / byte.MaxValue + shift) * mult;
            var newAlpha = alpha >= 0 && pixel.A > 0 ? alpha : pixel.A / (float)byte.MaxValue;
            pixels[i] = new Color(gray, gray, gray, newAlpha);
        }
        texture.Apply();
    }

    /// <summary>Whether two colours are the same to the eye. Alpha does not count.</summary>
    public static bool Like(Vector4 src, Vector4 dst)
    {
        return Alike(src.X, dst.X) && Alike(src.Y, dst.Y) && Alike(src.Z, dst.Z);

        static bool Alike(double a, double b) => Math.Round(a, 2) == Math.Round(b, 2);
    }

    public static Sprite? Convert2Sprite(Picture? texture) =>
        texture is { IsDestroyed: false } ? new Sprite(texture) : null;

    /// <summary>A record of the same picture. Painting or freeing one does it to both.</summary>
    public static TextureData CloneTextureData(TextureData? data) =>
        data is null
            ? new TextureData()
            : new TextureData
            {
                ID = data.ID,
                data = data.data,
                Decoded = data.Decoded,
            };

    public static List<TextureData> CloneTextureDataList(IEnumerable<TextureData?> list) =>
        [.. list.Select(CloneTextureData)];

    /// <summary>Stored, it becomes a record of its own.</summary>
    public static TextureData CloneTextureDataWithNewID(TextureData? data)
    {
        var clone = CloneTextureData(data);
        clone.ID = 0;
        return clone;
    }
}
