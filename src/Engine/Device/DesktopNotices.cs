using Tmds.DBus.Protocol;

namespace Zorvishek.Engine.Device;

/// <summary>Notices of the desktop, over the session bus. Without one they are only logged.</summary>
public sealed class DesktopNotices(string programName) : INoticeBoard
{
    public async void Show(SystemNotice notice)
    {
        try
        {
            if (DBusAddress.Session is null)
                throw new InvalidOperationException("there is no session bus");

            await Task.Run(() => Send(notice)); // connecting takes a while
        }
        catch (Exception e)
        {
            ProgramLog.Write(LogKind.Warning, $"The notice \"{notice.Title}\" could not be shown: {e.Message}");
        }
    }

    /// <summary>The file of a notice's picture.</summary>
    internal static string? FindIcon(string name)
    {
        var path = Assets.At("pictures", "notices", name + ".png");
        return File.Exists(path) ? path : null;
    }

    private async Task Send(SystemNotice notice)
    {
        const string service = "org.freedesktop.Notifications";
        var bus = DBusConnection.Session;
        await bus.CallMethodAsync(Message());

        MessageBuffer Message()
        {
            using var writer = bus.GetMessageWriter();
            writer.WriteMethodCallHeader(service, "/org/freedesktop/Notifications", service, "Notify", "susssasa{sv}i");
            writer.WriteString(programName);
            writer.WriteUInt32(0); // replaces no other notice
            writer.WriteString(FindIcon(notice.SmallIcon) ?? "");
            writer.WriteString(notice.Title);
            writer.WriteString(WithoutMarkup(notice.Text));
            writer.WriteArray(Array.Empty<string>()); // no buttons
            var hints = writer.WriteDictionaryStart();
            if (FindIcon(notice.LargeIcon) is { } picture)
            {
                writer.WriteDictionaryEntryStart();
                writer.WriteString("image-path");
                writer.WriteVariantString(picture);
            }
            writer.WriteDictionaryEnd(hints);
            writer.WriteInt32(-1); // as long as the desktop thinks right
            return writer.CreateMessage();
        }
    }

    internal static string WithoutMarkup(string text) =>
        text.Replace("&", "&amp;").Replace("<", "&lt;").Replace(">", "&gt;");
}
