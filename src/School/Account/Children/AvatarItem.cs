using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>A tile with one of the animals that a child can be.</summary>
public sealed class AvatarItem : Panel
{
    private const int Side = 156;
    private const int Lip = 12;

    private readonly Layout _layout = Layout.Load("AvatarItem");
    private readonly Widget _border;

    public AvatarItem(AvatarType avatar)
    {
        Avatar = avatar;
        Id = $"{avatar}";
        (Width, Height) = (Side + 16, Side + Lip + 16);
        _border = _layout.Find<Panel>("Border");
        _layout.Find<PictureBox>("Avatar").Source = AvatarPictures.Of(avatar);
        _layout.Find<PressButton>("Button").Click += (_, _) => Chosen?.Invoke(this);
        Widgets.Add(_layout.Root);
    }

    public event Action<AvatarItem>? Chosen;

    public AvatarType Avatar { get; }

    public void SetSelected(bool value) => _border.Visible = value;
}
