namespace Zorvishek.Engine;

public enum LogKind
{
    Info,
    Warning,
    Error,
    Exception,
    Assert,
}

/// <summary>Where every log line ends. The entry point sets the output; tests read it.</summary>
public static class ProgramLog
{
    /// <summary>Called from any thread.</summary>
    public static Action<LogKind, string> Output { get; set; } =
        (kind, text) => Console.Error.WriteLine($"{kind}: {text}");

    /// <summary>Removes what has been written so far.</summary>
    public static Action Forget { get; set; } = () => { };

    public static void Write(LogKind kind, string text) => Output(kind, text);
}
