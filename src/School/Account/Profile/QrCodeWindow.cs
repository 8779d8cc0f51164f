/*
 * Puts the picture it is handed, or null for an empty box, into the layout's picture box and then
 * shows the window, which its button closes.
 */
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>The invitation's picture, large enough for another phone's camera.</summary>
public sealed class QrCodeWindow : WindowBase
{
    public QrCodeWindow(SceneLife life)
        : base(life, layout: "QrCode") => Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();

    public void Open(Picture? code)
    {
        Find<PictureBox>("Code").Picture = code;
        ShowSelf();
    }
}
