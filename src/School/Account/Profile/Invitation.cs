using Zorvishek.Engine.Device;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>The ways to give the link of an invitation to somebody.</summary>
public sealed class Invitation(HeaderViewState header, IDevice device, IClipboard clipboard, QrCodeWindow qrCode)
{
    private const string Text =
        "Привет! Нашли классное приложение - обучение деток от 2 до 7 лет, развивающие игры, много всего интересного и "
        + "полезного. Называется Школа Зорвишек. Рекомендую попробовать. Вот ссылка: ";

    public void Share(string link)
    {
        clipboard.Text = link;
        header.Away(() => device.Share("Приложение Школа Зорвишек", Text + link)).Unawaited();
        Logger.Log("--- Ref url is copied.");
    }

    /// <summary>Large enough for another phone's camera.</summary>
    public void ShowCode(Picture? code) => qrCode.Open(code);
}
