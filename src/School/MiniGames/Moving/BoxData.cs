using Zorvishek.Records;

namespace Zorvishek.School.MiniGames;

/// <summary>A box of the board with the pictures that belong in it. The first one of a board is its start area.</summary>
public sealed class BoxData
{
    /// <summary>Covers what lies in the box.</summary>
    public TextureData FrontImage { get; set; } = new();
    public TextureData BackImage { get; set; } = new();
    public List<TextureData> Items { get; set; } = [];
    public Vector2store Place { get; set; } = new();

    public BoxData Clone() =>
        new()
        {
            FrontImage = TextureUtils.CloneTextureData(FrontImage),
            BackImage = TextureUtils.CloneTextureData(BackImage),
            Items = TextureUtils.CloneTextureDataList(Items),
            Place = Place.CloneVector2Store(),
        };
}
