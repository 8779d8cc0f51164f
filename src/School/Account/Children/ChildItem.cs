using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>One child in the parents' list.</summary>
public sealed class ChildItem
{
    public ChildItem(IChild child, Action<IChild> onClick)
    {
        var layout = Layout.Load("ChildItem");
        Content = layout.Root;
        Content.Id = $"child-{child.ID}";
        layout.Find<PictureBox>("_avatar").Source = AvatarPictures.Of(child.Avatar);
        var name = layout.Find<TextLabel>("_name");
        name.Text = child.Name;
        name.FitOrCut(new Point(900, 60), 44, 36, 28, 22);
        layout.Find<TextLabel>("Programme").Text = child.AgeGroup.GetDescription();
        layout.Find<PressButton>("Button").Click += (_, _) => onClick(child);
    }

    public Widget Content { get; }
}
