using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <summary>Shows who studies now. A tap asks who wants to.</summary>
public sealed class ChildButton : IHasContent, IDisposable
{
    private readonly ICurrentCoreGetter<IChild> _currentChildHolder;
    private readonly PictureBox _currentChildAvatar;
    private readonly TextLabel _name;

    public ChildButton(
        ICurrentCoreGetter<IChild> currentChildHolder,
        SwipeScreens swipeScreens,
        Lazy<ChangeUserPopup> changeUserPopup
    )
    {
        _currentChildHolder = currentChildHolder;
        var layout = Layout.Load("ChildButton");
        Content = layout.Root;
        _currentChildAvatar = layout.Find<PictureBox>("_currentChildAvatar");
        _name = layout.Find<TextLabel>("Name");
        layout.Find<PressButton>("ChangeChildButton").Click += (_, _) =>
            changeUserPopup.Value.OpenChangeUserPopupManually();
        swipeScreens.ObjectsToHide.Add(Content);
        currentChildHolder.ValueChanged += SetCurrentChildAvatar;
        SetCurrentChildAvatar();
    }

    public Widget Content { get; }

    public void Dispose() => _currentChildHolder.ValueChanged -= SetCurrentChildAvatar;

    private void SetCurrentChildAvatar()
    {
        if (_currentChildHolder.Value is not { } child)
            return;
        _currentChildAvatar.Source = AvatarPictures.Of(child.Avatar);
        _name.Text = child.Name;
        _name.FitOrCut(new Point(440, 92), 40, 32, 24); // the week stands beside it
    }
}
