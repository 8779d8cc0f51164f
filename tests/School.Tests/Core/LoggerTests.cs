/*
 * Checks how log lines are named, coloured and filtered. The caller's class becomes the key in the
 * line's prefix, and the key decides the colour. LogCaller names callers that have no namespace,
 * and LoggerSettings decides by namespace and kind whether a line is written. Written lines are
 * looked up in TestLog.
 */
using System.Reflection;
using Xunit;
using Zorvishek.Engine;
using Zorvishek.School.Core;

namespace Zorvishek.School.Tests.Core;

public sealed class LoggerTests
{
    [Theory]
    [InlineData("Core.User", "F6E3DA")]
    [InlineData("NoType", "DDA1E1")]
    public void ANameHasItsOwnColour(string key, string colour) => Assert.Equal(colour, LogColor.Of(key));

    [Fact]
    public async Task ALineNamesTheClassThatWasWritten()
    {
        Logger.Log("plain 5f1");
        // The lambda, and what follows the await below, run in methods other than the one written
        // here, yet the line must still name LoggerTests.
        new Action(() => Logger.LogWarning("lambda 5f1"))();
        await Task.Yield();
        Logger.LogError("async 5f1");
        // Even without an exception a line is written, made of the class and the calling method.
        Logger.LogException(null);

        const string key = "Zorvishek.School.Tests.Core.LoggerTests";
        var prefix = $"[<b><color=#{LogColor.Of(key)}>{key}</color></b>] : ";
        Assert.Contains((LogKind.Info, prefix + "plain 5f1"), TestLog.Lines);
        Assert.Contains((LogKind.Warning, prefix + "lambda 5f1"), TestLog.Lines);
        Assert.Contains((LogKind.Error, prefix + "async 5f1"), TestLog.Lines);
        Assert.Contains(
            (LogKind.Exception, $"{prefix}(LoggerTests) {nameof(ALineNamesTheClassThatWasWritten)}"),
            TestLog.Lines
        );
    }

    [Theory]
    [InlineData("Start", "MissFN_Start")]
    [InlineData("", "NoAnyName")]
    public void AClassWithoutNamespaceIsNamedByItsMember(string member, string key)
    {
        var method = typeof(ClassWithoutNamespace).GetMethod("Start", BindingFlags.Public | BindingFlags.Static);

        Assert.Equal((key, ""), (LogCaller.Of(method, member).Key, LogCaller.Of(method, member).Namespace));
    }

    [Fact]
    public void LevelsSwitchOffLinesOfOneNamespaceOnly()
    {
        // The types given last tell which namespaces exist. Gone.Long.Ago belongs to none of them,
        // so its saved level is dropped.
        var settings = new LoggerSettings(
            new Dictionary<string, LogsLevel>
            {
                ["Zorvishek.School.Core"] = LogsLevel.Error | LogsLevel.Info,
                ["Gone.Long.Ago"] = LogsLevel.Disable,
            },
            [typeof(Logger), typeof(LoggerTests), typeof(ClassWithoutNamespace)]
        );
        // A key that isn't known is ignored and adds no entry, as the two keys below show.
        settings.SetKeyLevel("Unknown", LogsLevel.Disable);
        // Takes away warnings alone; errors of this namespace still pass.
        settings.DisableKeyLevel("Zorvishek.School.Tests.Core", LogsLevel.Warning);

        Assert.Equal(["Zorvishek.School.Core", "Zorvishek.School.Tests.Core"], settings.LogLevel.Keys.Order());
        Assert.True(settings.Allows("Zorvishek.School.Core", LogKind.Error));
        Assert.False(settings.Allows("Zorvishek.School.Core", LogKind.Warning));
        Assert.True(settings.Allows("Zorvishek.School.Tests.Core", LogKind.Error));
        Assert.False(settings.Allows("Zorvishek.School.Tests.Core", LogKind.Warning));
        // A namespace with no level of its own isn't held back.
        Assert.True(settings.Allows("", LogKind.Info));
    }
}
