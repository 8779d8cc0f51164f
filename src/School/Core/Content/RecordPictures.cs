using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Storage;
using Zorvishek.Records;

namespace Zorvishek.School.Core;

/// <summary>The pictures of picture records, as the engine shows them.</summary>
public static class RecordPictures
{
    extension(TextureData record)
    {
        /// <summary>
        /// Decoded on the first use; none when the record has no picture. A screen that is about to show many calls
        /// <see cref="Prepare"/> before, so that no frame waits. Setting nothing drops the bytes too.
        /// </summary>
        public Picture? Texture
        {
            get
            {
                if (record.Decoded is DecodedPicture { IsDestroyed: false } decoded)
                    return decoded.Picture;
                if (record.data is not { Length: > 0 } file)
                    return null;
                try
                {
                    record.Texture = new Picture(Pixels.DecodeSeen(file, out var size)) { NaturalSize = size };
                }
                catch (InvalidDataException damage)
                {
                    Logger.LogError($"[TextureData] Picture {record.ID} can't be shown: {damage.Message}");
                    record.data = null;
                }
                return (record.Decoded as DecodedPicture)?.Picture;
            }
            set
            {
                record.Decoded = value is null ? null : new DecodedPicture(value);
                if (value is null)
                    record.data = null;
            }
        }

        /// <summary>What things on the stage are measured by, told without unpacking the picture. None without one.</summary>
        public Point? NaturalSize
        {
            get
            {
                if (record.Decoded is DecodedPicture { IsDestroyed: false } decoded)
                    return decoded.Picture.NaturalSize;
                try
                {
                    return record.data is { Length: > 0 } file ? Pixels.SizeOf(file) : null;
                }
                catch (Exception damage) when (damage is not OutOfMemoryException)
                {
                    return null; // whoever shows the picture tells of it
                }
            }
        }

        /// <summary>Writes the picture to the record's file, in place of what is there.</summary>
        /// <param name="destroyAfter">Frees the decoded picture. Its next use decodes it again.</param>
        public async Task DeserializeAsync(bool destroyAfter)
        {
            if (record.data is not { } file)
            {
                Logger.LogError("[TextureData] Texture= null. Load failed");
                return;
            }
            if (file.Length == 0 || string.IsNullOrWhiteSpace(record.Name) || record.FilePath is not { } path)
                return;

            await Task.Run(() => WholeFile.Write(path, file));
            if (destroyAfter)
                record.TryDestroyTexture();
        }

        /// <summary>Decodes the picture on a worker.</summary>
        public async Task<Picture?> Prepare() =>
            record.Decoded is { IsDestroyed: false } ? record.Texture : await Task.Run(() => record.Texture);
    }

    private sealed class DecodedPicture(Picture picture) : IDecodedPicture
    {
        public Picture Picture { get; } = picture;
        public bool IsDestroyed => Picture.IsDestroyed;

        public byte[] Encode() => Picture.Pixels.EncodePng();

        public void Destroy() => Picture.Destroy();
    }
}
