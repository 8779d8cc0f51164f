using Microsoft.Xna.Framework;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>The animal by which a child knows itself.</summary>
public static class AvatarPictures
{
    private static readonly Color[] s_grounds = [Palette.Rgb(0xFFE3C2), Palette.Rgb(0xDCE9FF), Palette.Rgb(0xFFDCE6)];

    /// <summary>A name in <c>assets/pictures</c>.</summary>
    public static string Of(AvatarType avatar) => $"avatars/{(Enum.IsDefined(avatar) ? avatar : AvatarType.rabbit)}";

    /// <summary>What lies behind the picture of the first, second and third child.</summary>
    public static Color GroundOf(int place) => s_grounds[place % s_grounds.Length];
}
