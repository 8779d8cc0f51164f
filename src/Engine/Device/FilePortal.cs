using System.Text;
using Tmds.DBus.Protocol;

namespace Zorvishek.Engine.Device;

/// <summary>The desktop's own dialogs, asked for over the session bus.</summary>
internal static class FilePortal
{
    private const string Service = "org.freedesktop.portal.Desktop";
    private const string Path = "/org/freedesktop/portal/desktop";

    public static async Task<bool> IsThere()
    {
        if (DBusAddress.Session is null)
            return false;

        try
        {
            var services = await DBusConnection.Session.ListActivatableServicesAsync();
            return services.Contains(Service) || (await DBusConnection.Session.ListServicesAsync()).Contains(Service);
        }
        catch (DBusExceptionBase)
        {
            return false;
        }
    }

    /// <param name="end">Closes the dialog as if the user had.</param>
    public static async Task<string?> Ask(
        string title,
        IReadOnlyList<FileKind> kinds,
        string startFolder,
        bool folder,
        CancellationToken end
    )
    {
        using var bus = new DBusConnection(DBusAddress.Session!);
        await bus.ConnectAsync();
        var token = $"zorvishek{Guid.NewGuid():N}";
        var answerPath = $"{Path}/request/{bus.UniqueName![1..].Replace('.', '_')}/{token}";
        var answer = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);

        // listening begins before asking: a quick answer must not be missed
        using var listening = await bus.WatchSignalAsync(
            Service,
            answerPath,
            "org.freedesktop.portal.Request",
            "Response",
            static (message, _) => ReadAnswer(message),
            notice =>
            {
                if (notice.HasValue)
                    answer.TrySetResult(notice.Value);
                else
                    answer.TrySetException(notice.CompletionReason);
            },
            // not when the service's owner changes: the first question only starts it
            ObserverFlags.EmitOnConnectionClosed | ObserverFlags.EmitOnReaderFailed,
            emitOnCapturedContext: false
        );
        await bus.CallMethodAsync(Question(bus, token, title, kinds, startFolder, folder));
        await using var ending = end.Register(() => answer.TrySetResult(null));
        return await answer.Task; // the desktop closes the dialog when its asker leaves the bus
    }

    private static MessageBuffer Question(
        DBusConnection bus,
        string token,
        string title,
        IReadOnlyList<FileKind> kinds,
        string startFolder,
        bool folder
    )
    {
        using var writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, Path, "org.freedesktop.portal.FileChooser", "OpenFile", "ssa{sv}");
        writer.WriteString(""); // the window that the dialog belongs to
        writer.WriteString(title);

        var options = writer.WriteDictionaryStart();
        writer.WriteDictionaryEntryStart();
        writer.WriteString("handle_token");
        writer.WriteVariantString(token);
        writer.WriteDictionaryEntryStart();
        writer.WriteString("directory");
        writer.WriteVariantBool(folder);
        writer.WriteDictionaryEntryStart();
        writer.WriteString("current_folder");
        writer.WriteSignature("ay");
        writer.WriteArray(Encoding.UTF8.GetBytes(startFolder + '\0'));
        if (kinds.Count > 0)
        {
            writer.WriteDictionaryEntryStart();
            writer.WriteString("filters");
            writer.WriteSignature("a(sa(us))");
            var lines = writer.WriteArrayStart(DBusType.Struct);
            foreach (var kind in kinds)
            {
                writer.WriteStructureStart();
                writer.WriteString(kind.Name);
                var patterns = writer.WriteArrayStart(DBusType.Struct);
                foreach (var pattern in kind.Extensions.DefaultIfEmpty().Select(Pattern))
                {
                    writer.WriteStructureStart();
                    writer.WriteUInt32(0); // a pattern, not a media type
                    writer.WriteString(pattern);
                }
                writer.WriteArrayEnd(patterns);
            }
            writer.WriteArrayEnd(lines);
        }
        writer.WriteDictionaryEnd(options);
        return writer.CreateMessage();
    }

    /// <summary>Patterns tell capitals apart, people do not.</summary>
    private static string Pattern(string? extension) =>
        extension is null ? "*" : "*." + string.Concat(extension.Select(c => $"[{char.ToLower(c)}{char.ToUpper(c)}]"));

    private static string? ReadAnswer(Message message)
    {
        var reader = message.GetBodyReader();
        var refused = reader.ReadUInt32() != 0;
        var results = reader.ReadDictionaryOfStringToVariantValue();
        if (refused || !results.TryGetValue("uris", out var links))
            return null;
        return links.GetArray<string>() is [var first, ..] ? new Uri(first).LocalPath : null;
    }
}
