using System.Security.Cryptography;
using Microsoft.Xna.Framework.Graphics;
using Myra;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Portable;

/// <summary>
/// One texture for all models with the same picture. Nearly all things of the room share a palette: apart they would not
/// fit on one page, and cost a draw each.
/// </summary>
internal static class SharedTextures
{
    private static readonly Dictionary<string, Shared> s_shared = [];

    private sealed record Shared(Texture2D Texture)
    {
        public int Users { get; set; }
    }

    public static Texture2D Take(PortableMaterial material)
    {
        var (width, height) = (material.TextureWidth, material.TextureHeight);
        var pixels = TextureFormats.ToRgba(material.TextureData ?? [], material.TextureFormat);
        RoomUtility.HardAssert(
            width is > 0 and <= Pixels.MaxSide
                && height is > 0 and <= Pixels.MaxSide
                && pixels.Length == (long)width * height * 4,
            $"A texture of {width} x {height} has {pixels.Length} bytes"
        );
        var key = $"{width} {Convert.ToHexString(SHA256.HashData(pixels))}";
        if (!s_shared.TryGetValue(key, out var shared))
        {
            var texture = new Texture2D(MyraEnvironment.GraphicsDevice, width, height) { Name = key };
            texture.SetData(pixels);
            s_shared[key] = shared = new(texture);
        }
        shared.Users++;
        return shared.Texture;
    }

    public static void GiveBack(Texture2D texture)
    {
        if (!s_shared.TryGetValue(texture.Name, out var shared) || --shared.Users > 0)
            return;
        s_shared.Remove(texture.Name);
        texture.Dispose();
    }
}
