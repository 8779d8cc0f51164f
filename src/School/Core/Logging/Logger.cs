using System.Diagnostics;
using System.Runtime.CompilerServices;
using Zorvishek.Engine;

namespace Zorvishek.School.Core;

/// <summary>
/// The program's log. Each line begins with the class that wrote it, in a colour of its own, so that the eye can follow
/// one class through a busy log. Any thread may write.
/// </summary>
public static class Logger
{
    public static void Log(object? message, [CallerMemberName] string memberName = "") =>
        Write(LogKind.Info, message, memberName);

    public static void LogWarning(object? message, [CallerMemberName] string memberName = "") =>
        Write(LogKind.Warning, message, memberName);

    public static void LogError(object? message, [CallerMemberName] string memberName = "") =>
        Write(LogKind.Error, message, memberName);

    public static void LogException(object? message, [CallerMemberName] string memberName = "") =>
        Write(LogKind.Exception, message, memberName);

    private static void Write(LogKind kind, object? message, string memberName)
    {
        var caller = LogCaller.Of(CallingMethod(), memberName);
        if (LoggerSettings.Instance is { } settings && !settings.Allows(caller.Namespace, kind))
            return;

        var text = message?.ToString() ?? $"({caller.ShortName}) {memberName}";
        ProgramLog.Write(kind, $"[<b><color=#{LogColor.Of(caller.Key)}>{caller.Key}</color></b>] : {text}");
    }

    private static System.Reflection.MethodBase? CallingMethod() =>
        // by class, not by depth: the compiler may fold our own frames into one
        new StackTrace(fNeedFileInfo: false)
            .GetFrames()
            .Select(f => f.GetMethod())
            .SkipWhile(m => m?.DeclaringType == typeof(Logger))
            .FirstOrDefault();
}
