using Microsoft.Xna.Framework;
using Zorvishek.Records;

namespace Zorvishek.School.MiniGames;

/// <summary>One balloon. It stands in its game whole; its picture and colour are kept in another form.</summary>
[StoredAs("MiniGames.Balloons.Balloon")]
public sealed class Balloon
{
    [NotStored]
    public Color color = Color.Red;

    /// <summary>Of the picture: 1 is <see cref="Balloons.ballonStandartSize"/> units wide.</summary>
    public float size = 5;
    public string? content = "";

    [NotStored]
    public TextureData? texture;

    /// <summary>It is one of those to pop.</summary>
    public bool right;
    public float r;
    public float g;
    public float b;
    public float a;
    public float horizontalStartPosition;
    public float verticalStartPosition;

    public Balloon Clone() => (Balloon)MemberwiseClone();

    public void ConvertColor() => (r, g, b, a) = color.ToVector4();

    public void RestoreColor() => color = new Color(r, g, b, a);
}
