/*
 * Takes a surface through its two states: plain data that can be written, and a shader, texture
 * and material that can be drawn with. Build looks up the shader by its name, takes the texture
 * from SharedTextures and lets the pixels go, so a material with pixels has to be written before
 * that. Free gives the texture back and clears the built things. Exchange reads and writes the
 * same layout, with some fields only from certain versions on.
 */
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.World;
using Zorvishek.Records;
using Zorvishek.Records.Graphs;

namespace Zorvishek.School.Portable;

/// <summary>How a surface looks: a shader, a colour and perhaps a texture. The shop's pictures are kept as one, too.</summary>
[StoredAs("MiniGames.Room.Graphics.PortableMaterial")]
public sealed class PortableMaterial : IPortablePart, IStoredMembers
{
    public byte ColorR;
    public byte ColorG;
    public byte ColorB;
    public byte ColorA;

    public bool HasTexture;

    /// <summary>Of the texture's name. It is only carried.</summary>
    public int TextureHash;
    public int TextureWidth;
    public int TextureHeight;
    /// <summary>
    /// In bytes, and 0 when no pixels follow in the stream. It stays when the pixels are let go,
    /// which is how ExchangePixels notices that they are missing.
    /// </summary>
    public int TextureSize;

    /// <summary>One of <see cref="TextureFormats"/>.</summary>
    public int TextureFormat;

    /// <summary>The pixels, bottom row first; none once the texture is built.</summary>
    public byte[]? TextureData;

    public string? ShaderName = "";
    public string? BaseAsset = "";
    public string? BaseTextureAsset = "";

    /// <summary>What the three of them hold between <see cref="Build"/> and <see cref="Free"/>.</summary>
    public Shader? BuiltShader { get; private set; }
    public Texture2D? BuiltTexture { get; private set; }
    public Material? BuiltMaterial { get; private set; }

    public void Build()
    {
        // A texture that BuildTexture has already taken also counts as built, so Build can't
        // follow it without Free between them.
        RoomUtility.HardAssert(BuiltShader is null && BuiltTexture is null, "Portable Material is already builded!");
        BuiltShader = Shader.Find(ShaderName ?? "");
        RoomUtility.HardAssert(BuiltShader is not null, "Failed to find shader " + ShaderName);
        BuildTexture();
        // Bytes from 0 to 255 become 0 to 1: 51 gives 0.2. Without a texture, MainTexture is null.
        BuiltMaterial = new Material(BuiltShader!)
        {
            Color = new Vector4(ColorR, ColorG, ColorB, ColorA) / 255,
            MainTexture = BuiltTexture,
        };
    }

    /// <summary>The texture alone, for a picture that is shown flat. Its pixels are let go.</summary>
    public void BuildTexture()
    {
        // A second call keeps the texture it has, so that one GiveBack in Free matches one Take.
        // The pixels go only afterwards, since Take is handed this material with them.
        if (HasTexture && BuiltTexture is null)
            BuiltTexture = SharedTextures.Take(this);
        FreeData();
    }

    public void Free()
    {
        // The texture came from SharedTextures, so it goes back there and is not disposed of here.
        if (BuiltTexture is not null)
            SharedTextures.GiveBack(BuiltTexture);
        (BuiltShader, BuiltTexture, BuiltMaterial) = (null, null, null);
        FreeData();
    }

    public void SetTexture(Pixels pixels, string? name)
    {
        HasTexture = true;
        (TextureWidth, TextureHeight, TextureFormat) = (pixels.Width, pixels.Height, TextureFormats.Rgba);
        // ToArray makes a copy, so later changes to the given pixels don't reach the material.
        TextureData = MemoryMarshal.AsBytes(pixels.Data.AsSpan()).ToArray();
        TextureSize = TextureData.Length;
        BaseTextureAsset = name;
    }

    public void FreeData() => TextureData = null;

    public void Exchange(ModelBytes bytes)
    {
        bytes.Value(ref ColorR);
        bytes.Value(ref ColorG);
        bytes.Value(ref ColorB);
        bytes.Value(ref ColorA);
        // Streams up to version 2 have no hash; the field then keeps the value it had.
        if (bytes.Version > 2)
            bytes.Value(ref TextureHash);
        bytes.Value(ref HasTexture);
        bytes.Value(ref TextureWidth);
        bytes.Value(ref TextureHeight);
        bytes.Value(ref TextureFormat);
        bytes.Value(ref TextureSize);
        // The size decides whether pixels follow, not HasTexture.
        if (TextureSize != 0)
            ExchangePixels(bytes);
        bytes.Text(ref ShaderName);
        if (bytes.Version > 7)
        {
            bytes.Text(ref BaseAsset);
            bytes.Text(ref BaseTextureAsset);
        }
    }

    void IStoredMembers.GetObjectData(GraphObject stored) => StoredPart.Write(this, stored);

    void IStoredMembers.SetObjectData(GraphObject stored) => StoredPart.Read(this, stored);

    private void ExchangePixels(ModelBytes bytes)
    {
        // After Build the size may still say 64 while the data is null. Writing stops here, before
        // a size goes out without its pixels.
        if (!bytes.IsReading && TextureData?.Length != TextureSize)
            throw new InvalidOperationException("The texture's pixels are gone: write a model before it is built.");

        var pixels = TextureData ?? [];
        bytes.Values(ref pixels, TextureSize);
        TextureData = pixels;
    }
}
