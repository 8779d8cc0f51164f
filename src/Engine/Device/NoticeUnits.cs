using System.Globalization;

namespace Zorvishek.Engine.Device;

/// <summary>
/// A weekly notice as the user's systemd reads it. What its timer starts is a shell with <c>notify-send</c>, so it needs
/// no program of ours; a click on it opens the program.
/// </summary>
/// <param name="title">What people call the program.</param>
/// <param name="program">Its file.</param>
public sealed class NoticeUnits(string title, string program, params IReadOnlyList<string> arguments)
{
    /// <summary>A notice that nobody has clicked by then is history, and must not hold up the next one.</summary>
    private const string Script =
        "answer=$(timeout 3h notify-send --app-name=\"$0\" --icon=\"$1\" --action=default=\"$0\" -- \"$2\" \"$3\"); "
        + "shift 3; if [ \"$answer\" = default ]; then exec systemd-run --user --collect --quiet \"$@\"; fi";

    public string Timer(SystemNotice notice) =>
        string.Create(
            CultureInfo.InvariantCulture,
            $"""
            [Unit]
            Description={Plain(title)}

            [Timer]
            OnCalendar={notice.DeliveryTime:ddd} *-*-* {notice.DeliveryTime:HH:mm:ss}
            AccuracySec=1s

            [Install]
            WantedBy=timers.target

            """
        );

    public string Service(SystemNotice notice)
    {
        // a runtime in a place of its own is found by the one, Russian letters come by the other
        var environment = ((string[])["DOTNET_ROOT", "LC_ALL"])
            .Select(name => (Name: name, Value: Environment.GetEnvironmentVariable(name)))
            .Where(variable => !string.IsNullOrEmpty(variable.Value))
            .Select(variable => $"--setenv={variable.Name}={variable.Value}");
        string[] command =
        [
            Script,
            title,
            DesktopNotices.FindIcon(notice.LargeIcon) ?? "",
            notice.Title,
            DesktopNotices.WithoutMarkup(notice.Text),
            .. environment,
            "--",
            program,
            .. arguments,
        ];
        return $"""
            [Unit]
            Description={Plain(title)}
            ConditionPathExists={Plain(program)}

            [Service]
            Environment=LC_ALL=C.UTF-8
            ExecStart=/bin/sh -c {string.Join(' ', command.Select(Quoted))}

            """;
    }

    /// <summary>One argument of a command. A child's name may hold anything, and runs nothing.</summary>
    private static string Quoted(string text) =>
        $"\"{Plain(text).Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("$", "$$")}\"";

    /// <summary>On one line, with nothing to fill in.</summary>
    private static string Plain(string text) =>
        string.Concat(text.Select(letter => char.IsControl(letter) ? ' ' : letter)).Replace("%", "%%");
}
