using System.Diagnostics;
using Xunit;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Storage;

namespace Zorvishek.School.Tests.Engine;

/// <summary>The scheduler itself is a stand-in that writes down how it was called.</summary>
public sealed class UserTimersTests : IDisposable
{
    private readonly DataFolder _folder = new(Directory.CreateTempSubdirectory("timers").FullName);

    private string Calls => _folder.At("calls");
    private string Units => _folder.At("units");

    public void Dispose() => TestFolder.Delete(_folder.FullPath);

    [Fact]
    public void OnlyWhatHasChangedIsTouched()
    {
        Set(Notice("Маша"), Notice("Петя"));
        var both = Timers();
        Assert.Equal(2, both.Length);

        File.Delete(Calls);
        Set(Notice("Маша"), Notice("Петя"));
        Assert.False(File.Exists(Calls));

        Set(Notice("Петя"));
        var left = Assert.Single(Timers());
        Assert.Contains("disable --now " + Path.GetFileName(both.Except([left]).Single()), File.ReadAllText(Calls));
        Set();
        Assert.Empty(Directory.GetFiles(Units));
    }

    /// <summary>A name from outside must not end its line and begin an instruction.</summary>
    [Fact]
    public void TheSystemCanReadThem()
    {
        Set(Notice("Зоя \"%h\" $HOME \\ `id`\n[Service]\nExecStartPre=/bin/false"));
        var service = Path.ChangeExtension(Timers().Single(), ".service");
        Assert.Single(File.ReadLines(service), line => line.StartsWith("Exec"));

        if (!File.Exists("/usr/bin/systemd-analyze"))
            return;
        using var check = Process.Start(
            new ProcessStartInfo("systemd-analyze", ["--user", "verify", service, Timers().Single()])
            {
                RedirectStandardError = true,
            }
        )!;
        Assert.DoesNotContain(Path.GetFileName(service), check.StandardError.ReadToEnd());
    }

    [Fact]
    public void WhatItRefusesTheProgramDoesItself()
    {
        using var timers = Make("exit 1");
        Assert.True(timers.AreThere);
        timers.Set([Notice("Маша")]);
        timers.Dispose();
        Assert.False(timers.AreThere);
    }

    private static SystemNotice Notice(string text) =>
        new("Скоро урок", text) { DeliveryTime = new(2026, 12, 26, 17, 0, 0), Weekly = true };

    private string[] Timers() => Directory.GetFiles(Units, "*.timer");

    private void Set(params SystemNotice[] weekly)
    {
        using var timers = Make(
            $"""
            echo "$@" >>{Calls}
            [ "$3" = enable ] && mkdir -p {Units}/timers.target.wants && shift 4 && cd {Units}/timers.target.wants && touch "$@"
            [ "$3" = disable ] && shift 4 && cd {Units}/timers.target.wants && rm "$@"
            exit 0
            """
        );
        timers.Set(weekly);
    }

    private UserTimers Make(string systemctl)
    {
        var program = _folder.At("systemctl");
        File.WriteAllText(program, $"#!/bin/sh\n{systemctl}\n");
        File.SetUnixFileMode(program, UnixFileMode.UserRead | UnixFileMode.UserExecute | UnixFileMode.UserWrite);
        return new(_folder, new("Школа", "/bin/true", "--data", "/tmp"))
        {
            Folder = Units,
            Systemctl = program,
            HasScheduler = true,
        };
    }
}
