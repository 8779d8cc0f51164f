using Myra.Graphics2D.UI;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>The link with which a parent invites others, also as a picture for a camera. Layouts place it.</summary>
public sealed class ReferralCard : Panel
{
    private const int QrSide = 256;
    private const string Invitation =
        "Привет! Нашли классное приложение - обучение деток от 2 до 7 лет, развивающие игры, много всего интересного и "
        + "полезного. Называется Школа Зорвишек. Рекомендую попробовать. Вот ссылка: ";

    private readonly TextLabel _refUrlField;
    private readonly PictureBox _qrcodeField;
    private readonly PressButton _qrCodeButton;
    private readonly PressButton _copyRefButton;
    private readonly Widget _copiedText;
    private string? _link;

    public ReferralCard()
    {
        var layout = Layout.Load("ReferralCard");
        _refUrlField = layout.Find<TextLabel>("_refUrlField");
        _qrcodeField = layout.Find<PictureBox>("_qrcodeField");
        _qrCodeButton = layout.Find<PressButton>("QRCodeButton");
        _copyRefButton = layout.Find<PressButton>("CopyRefButton");
        _copiedText = layout.Find<TextLabel>("CopiedText");
        Widgets.Add(layout.Root);
    }

    public void Construct(HeaderViewState header, IDevice device, IClipboard clipboard, QrCodeWindow qrCode)
    {
        _qrCodeButton.Click += (_, _) => qrCode.Open(_qrcodeField.Picture);
        _copyRefButton.Click += (_, _) =>
        {
            clipboard.Text = _link ?? "";
            _copiedText.Visible = true;
            header.Away(() => device.Share("Приложение Школа Зорвишек", Invitation + _link)).Unawaited();
            Logger.Log("--- Ref url is copied.");
        };
    }

    public void Show(string? link)
    {
        if (link == _link && link is not null)
            return;

        _link = link;
        var hasLink = !string.IsNullOrEmpty(link);
        _refUrlField.Text = hasLink ? link : "Нет данных";
        _qrCodeButton.Visible = _copyRefButton.Enabled = hasLink;
        _copiedText.Visible = false;
        _qrcodeField.Picture?.Destroy();
        _qrcodeField.Picture = hasLink ? new Picture(QrPicture.Make(link!, QrSide)) { Smooth = false } : null;
    }
}
