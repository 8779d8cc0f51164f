using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using Zorvishek.Engine;

namespace Zorvishek.School.Tests;

/// <summary>All that the program logged during the run. Tests run side by side: look for texts of your own.</summary>
public static class TestLog
{
    private static readonly ConcurrentQueue<(LogKind Kind, string Text)> _lines = [];

    public static IReadOnlyList<(LogKind Kind, string Text)> Lines => [.. _lines];

    [ModuleInitializer]
    internal static void Listen() => ProgramLog.Output = (kind, text) => _lines.Enqueue((kind, text));
}
