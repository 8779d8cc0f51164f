using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Room;

/// <summary>A kind of pets with the portions of feed that are left.</summary>
public sealed class UIPetAvatar
{
    private const float Plenty = 10;
    private const int BarWidth = 76;

    private readonly IRoomLife _life;
    private readonly PictureBox _hungerBar;
    private readonly TextLabel _feedCount;

    /// <param name="picture">One of <c>assets/pictures/avatars</c>.</param>
    public UIPetAvatar(IRoomLife life, string picture)
    {
        _life = life;
        var layout = Layout.Load("RoomPetAvatar");
        Content = layout.Root;
        layout.Find<PictureBox>("Avatar").Source = "avatars/" + picture;
        _hungerBar = layout.Find<PictureBox>("HungerBar");
        _feedCount = layout.Find<TextLabel>("FeedCount");
    }

    public Widget Content { get; }

    public void Setup(RoomLifeType kind)
    {
        var total = Enumerable.Range(0, _life.GetFeedTypeCount(kind)).Sum(feed => _life.GetFeedCount(kind, feed));
        var share = Math.Clamp(total / Plenty, 0, 1);
        _feedCount.Text = $"{total}";
        _hungerBar.Color = new Color(1 - share, share, 0);
        _hungerBar.Width = (int)(BarWidth * share);
        Content.Visible = true;
    }
}
