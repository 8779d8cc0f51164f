using Zorvishek.Records;

namespace Zorvishek.School.MiniGames;

/// <summary>One picture to be connected. It stands in its game whole, so its picture record is kept by id.</summary>
[StoredAs("Assets.Scripts.Common.Data.MiniGames.Game6.ItemData")]
public sealed class ItemData : IStoredHooks
{
    public string? Name { get; set; }

    /// <summary>The same in the upper and the lower picture that belong together.</summary>
    public int ItemTwainID { get; set; }
    public int TextureID;
    public bool isPair;

    [NotStored]
    public TextureData TextureData = new();

    public ItemData CloneItemData()
    {
        var copy = (ItemData)MemberwiseClone();
        copy.TextureData = TextureUtils.CloneTextureData(TextureData);
        return copy;
    }

    void IStoredHooks.OnSerializing() => TextureID = TextureData.ID;

    void IStoredHooks.OnDeserialized() => TextureData.ID = TextureID;
}
