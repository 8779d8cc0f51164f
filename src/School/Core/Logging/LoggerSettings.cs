using Zorvishek.Engine;
using Zorvishek.Engine.Storage;

namespace Zorvishek.School.Core;

/// <summary>
/// Which kinds of lines the classes of a namespace write. The map holds every namespace of the program; one that the
/// file does not name writes everything.
/// </summary>
public sealed class LoggerSettings
{
    private Dictionary<string, LogsLevel> _logLevel;

    public LoggerSettings(IReadOnlyDictionary<string, LogsLevel> levels, IEnumerable<Type> programTypes)
    {
        _logLevel = programTypes
            .Select(t => t.Namespace)
            .OfType<string>()
            .Distinct()
            .ToDictionary(n => n, n => levels.GetValueOrDefault(n, LogsLevel.All));
    }

    /// <summary>None: every line is written.</summary>
    public static LoggerSettings? Instance { get; set; }

    public IReadOnlyDictionary<string, LogsLevel> LogLevel => _logLevel;

    /// <summary>Reads a JSON object of namespaces and sums of <see cref="LogsLevel"/>: 3 shows only what went wrong.</summary>
    public static LoggerSettings Load(string path, IEnumerable<Type> programTypes) =>
        new(JsonFile.Require<Dictionary<string, LogsLevel>>(path), programTypes);

    public static LogsLevel LogLevelToLogType(LogKind kind) =>
        kind switch
        {
            LogKind.Exception => LogsLevel.Exception,
            LogKind.Error => LogsLevel.Error,
            LogKind.Warning => LogsLevel.Warning,
            LogKind.Info => LogsLevel.Info,
            LogKind.Assert => LogsLevel.Assert,
            _ => throw new ArgumentOutOfRangeException(nameof(kind), kind, null),
        };

    public bool Allows(string callerNamespace, LogKind kind) =>
        !_logLevel.TryGetValue(callerNamespace, out var level) || (level & LogLevelToLogType(kind)) != 0;

    public void SetKeyLevel(string key, LogsLevel level) => Change(key, _ => level);

    public void EnableKeyLevel(string key, LogsLevel level) => Change(key, old => old | level);

    public void DisableKeyLevel(string key, LogsLevel level) => Change(key, old => old & ~level);

    public void SetAllLevel(LogsLevel level) => _logLevel = _logLevel.ToDictionary(l => l.Key, _ => level);

    // a changed copy takes the old map's place: other threads are reading it
    private void Change(string key, Func<LogsLevel, LogsLevel> change)
    {
        if (_logLevel.TryGetValue(key, out var old))
            _logLevel = new(_logLevel) { [key] = change(old) };
    }
}
