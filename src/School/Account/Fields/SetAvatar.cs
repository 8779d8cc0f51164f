using Myra.Graphics2D.UI;
using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>The animals that a child can be, one of them chosen. Layouts place it.</summary>
public sealed class SetAvatar : Grid
{
    private const int Columns = 4;

    private readonly List<AvatarItem> _avatarItems = [];

    public SetAvatar()
    {
        HorizontalAlignment = HorizontalAlignment.Left; // else its tiles drift apart
        VerticalAlignment = VerticalAlignment.Top;
    }

    public AvatarType SelectedAvatar
    {
        get;
        set
        {
            field = value;
            _avatarItems.ForEach(item => item.SetSelected(item.Avatar == value));
        }
    }

    /// <param name="item">The layout of its tiles.</param>
    public void Construct(string item)
    {
        foreach (var (i, avatar) in Enum.GetValues<AvatarType>().Index())
        {
            var tile = new AvatarItem(avatar, item);
            tile.Chosen += chosen => SelectedAvatar = chosen.Avatar;
            SetColumn(tile, i % Columns);
            SetRow(tile, i / Columns);
            Widgets.Add(tile);
            _avatarItems.Add(tile);
        }
        SelectedAvatar = _avatarItems[0].Avatar;
    }
}
