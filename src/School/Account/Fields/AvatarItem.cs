using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>A tile with one of the animals that a child can be.</summary>
public sealed class AvatarItem : Panel
{
    private readonly Widget _border;

    public AvatarItem(AvatarType avatar, string layout)
    {
        Avatar = avatar;
        Id = $"{avatar}";
        var tile = Layout.Load(layout);
        (Width, Height) = (tile.Root.Width, tile.Root.Height);
        _border = tile.Find<Panel>("Border");
        tile.Find<PictureBox>("Avatar").Source = AvatarPictures.Of(avatar);
        tile.Find<PressButton>("Button").Click += (_, _) => Chosen?.Invoke(this);
        Widgets.Add(tile.Root);
    }

    public event Action<AvatarItem>? Chosen;

    public AvatarType Avatar { get; }

    public void SetSelected(bool value) => _border.Visible = value;
}
