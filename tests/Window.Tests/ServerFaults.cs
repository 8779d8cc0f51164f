using Zorvishek.Engine;

namespace Zorvishek.Window.Tests;

/// <summary>
/// For tests whose server fails on purpose. What the program logs of that is an error, and no fault of the program's own.
/// </summary>
internal sealed class ServerFaults : IDisposable
{
    private static readonly string[] s_words = ["HTTP 401", "HTTP 500", "No network", "Request timeout"];

    private readonly Action<LogKind, string> _output = ProgramLog.Output;

    public ServerFaults() =>
        ProgramLog.Output = (kind, text) =>
            _output(kind is LogKind.Exception && s_words.Any(text.Contains) ? LogKind.Error : kind, text);

    public void Dispose() => ProgramLog.Output = _output;
}
