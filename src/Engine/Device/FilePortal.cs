using System.Text;
using Tmds.DBus.Protocol;

namespace Zorvishek.Engine.Device;

/// <summary>The desktop's own dialog, asked for over the session bus.</summary>
internal sealed class FilePortal : IDisposable
{
    private const string Service = "org.freedesktop.portal.Desktop";
    private const string Path = "/org/freedesktop/portal/desktop";
    private const string Chooser = "org.freedesktop.portal.FileChooser";
    private const string Request = "org.freedesktop.portal.Request";
    private const string Token = "zorvishek";

    private readonly DBusConnection _bus;
    private readonly string _request;
    private readonly TaskCompletionSource<string?> _answer = new(TaskCreationOptions.RunContinuationsAsynchronously);

    private FilePortal(DBusConnection bus)
    {
        _bus = bus;
        _request = $"{Path}/request/{bus.UniqueName![1..].Replace('.', '_')}/{Token}";
    }

    /// <returns>Nothing where the desktop has no such dialog.</returns>
    public static async Task<FilePortal?> Find()
    {
        if (DBusAddress.Session is null)
            return null;

        var bus = new DBusConnection(DBusAddress.Session);
        try
        {
            await bus.ConnectAsync();
            await bus.CallMethodAsync(AskForVersion()); // starts the service: from then on it has an owner to watch
            return new FilePortal(bus);
        }
        catch (DBusExceptionBase)
        {
            bus.Dispose();
            return null;
        }

        MessageBuffer AskForVersion()
        {
            using var writer = bus.GetMessageWriter();
            writer.WriteMethodCallHeader(Service, Path, "org.freedesktop.DBus.Properties", "Get", "ss");
            writer.WriteString(Chooser);
            writer.WriteString("version");
            return writer.CreateMessage();
        }
    }

    /// <param name="window">The dialog stays above it, where the desktop can do that.</param>
    public async Task<string?> Ask(
        string window,
        string title,
        IReadOnlyList<FileKind> kinds,
        string startFolder,
        bool folder
    )
    {
        // listening begins before asking: a quick answer must not be missed
        using var listening = await _bus.WatchSignalAsync(
            Service,
            _request,
            Request,
            "Response",
            static (message, _) => ReadAnswer(message),
            notice =>
            {
                if (notice.HasValue)
                    _answer.TrySetResult(notice.Value);
                else
                    _answer.TrySetException(notice.CompletionReason);
            },
            ObserverFlags.EmitOnConnectionClosed | ObserverFlags.EmitOnOwnerChanged | ObserverFlags.EmitOnReaderFailed,
            emitOnCapturedContext: false
        );
        await _bus.CallMethodAsync(Question(window, title, kinds, startFolder, folder));
        return await _answer.Task;
    }

    /// <summary>Closes the dialog as if the user had.</summary>
    /// <returns>Whether it is gone. The desktop can't close one that it is only opening.</returns>
    public async Task<bool> Close()
    {
        try
        {
            await _bus.CallMethodAsync(Wish());
            _answer.TrySetResult(null);
        }
        catch (DBusExceptionBase)
        {
            // a file was chosen there meanwhile, or it is only opening
        }
        return _answer.Task.IsCompleted;

        MessageBuffer Wish()
        {
            using var writer = _bus.GetMessageWriter();
            writer.WriteMethodCallHeader(Service, _request, Request, "Close");
            return writer.CreateMessage();
        }
    }

    public void Dispose() => _bus.Dispose();

    private MessageBuffer Question(
        string window,
        string title,
        IReadOnlyList<FileKind> kinds,
        string startFolder,
        bool folder
    )
    {
        using var writer = _bus.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, Path, Chooser, "OpenFile", "ssa{sv}");
        writer.WriteString(window);
        writer.WriteString(title);

        var options = writer.WriteDictionaryStart();
        writer.WriteDictionaryEntryStart();
        writer.WriteString("handle_token");
        writer.WriteVariantString(Token);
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
