/*
 * Turns a link into one of three looks. A link to another machine shows its text, its QR picture
 * and both buttons; a loopback link shows an explanation; a missing one shows that there is no
 * data. Construct ties the buttons to the invitation and belongs once to each card, since another
 * call would add the handlers again. They read the link and the picture at the click, so they
 * follow a later Show.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Account;

/// <summary>The link with which a parent invites others, also as a picture for a camera. Layouts place it.</summary>
public sealed class ReferralCard : Panel
{
    private const int QrSide = 256;

    private readonly TextLabel _refUrlField;
    private readonly PictureBox _qrcodeField;
    private readonly PressButton _qrCodeButton;
    private readonly PressButton _copyRefButton;
    private readonly Widget _copiedText;
    private readonly Widget _card;
    private string? _link;

    public ReferralCard()
    {
        var layout = Layout.Load("ReferralCard");
        _refUrlField = layout.Find<TextLabel>("_refUrlField");
        _qrcodeField = layout.Find<PictureBox>("_qrcodeField");
        _qrCodeButton = layout.Find<PressButton>("QRCodeButton");
        _copyRefButton = layout.Find<PressButton>("CopyRefButton");
        _copiedText = layout.Find<TextLabel>("CopiedText");
        Widgets.Add(_card = layout.Root);
    }

    /// <summary>Lies below the form, as wide as that.</summary>
    public bool IsWide
    {
        set
        {
            _card.Width = value ? 1092 : 376;
            _card.Height = value ? null : 656;
        }
    }

    public void Construct(Invitation invitation)
    {
        _qrCodeButton.Click += (_, _) => invitation.ShowCode(_qrcodeField.Picture);
        _copyRefButton.Click += (_, _) =>
        {
            _copiedText.Visible = true;
            invitation.Share(_link ?? "");
        };
    }

    public void Show(string? link)
    {
        // The same link keeps its picture and the visible "copied" text. Null goes on, because
        // _link is null at first too and the card must still be filled.
        if (link == _link && link is not null)
            return;

        _link = link;
        // TryCreate fails on null and on relative text, so isHere is false for both. A host such
        // as localhost is loopback.
        var isHere = Uri.TryCreate(link, UriKind.Absolute, out var address) && address.IsLoopback;
        var leadsHere = !string.IsNullOrEmpty(link) && !isHere;
        _refUrlField.Text =
            leadsHere ? link
            : isHere
                ? "Эта школа работает на вашем компьютере, и ссылка на неё открылась бы только здесь.\n\n"
                    + "Друзья могут учиться за этим компьютером: для них можно создать ещё один аккаунт."
            : "Нет данных";
        _qrCodeButton.Visible = _copyRefButton.Visible = leadsHere;
        _copiedText.Visible = false;
        // The card makes a picture for each new link, so it destroys the old one before replacing
        // it.
        _qrcodeField.Picture?.Destroy();
        _qrcodeField.Picture = leadsHere ? new Picture(QrPicture.Make(link!, QrSide)) { Smooth = false } : null;
    }
}
