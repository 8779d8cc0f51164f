using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <summary>One child to choose: its animal, its name and its age group.</summary>
public sealed class UserLabel
{
    private readonly Widget _selectorImage;

    public UserLabel(IChild child, int place, Action<UserLabel> onClick)
    {
        Child = child;
        var layout = Layout.Load("UserLabel");
        Content = layout.Root;
        Content.Id = $"child-{child.ID}";
        _selectorImage = layout.Find<Panel>("selectorImage");
        layout.Find<PictureBox>("ground").Color = AvatarPictures.GroundOf(place);
        layout.Find<PictureBox>("avatar").Source = AvatarPictures.Of(child.Avatar);
        var name = layout.Find<TextLabel>("nameTxt");
        name.Text = child.Name;
        name.FitOrCut(new Point(372, 92), 60, 50, 40, 32, 24);
        layout.Find<TextLabel>("ageTxt").Text = child.AgeGroup.GetDescription();
        layout.Find<PressButton>("myButton").Click += (_, _) => onClick(this);
    }

    public IChild Child { get; }
    public Widget Content { get; }

    public void SelectUser(bool flag) => _selectorImage.Visible = flag;
}
