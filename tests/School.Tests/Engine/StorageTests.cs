using Xunit;
using Zorvishek.Engine.Storage;

namespace Zorvishek.School.Tests.Engine;

public sealed class StorageTests : IDisposable
{
    private readonly DataFolder _folder = new(Directory.CreateTempSubdirectory("storage").FullName);

    public void Dispose() => TestFolder.Delete(_folder.FullPath);

    [Fact]
    public void SettingsOutliveTheRun()
    {
        var settings = new Settings(_folder);
        settings.Set("mark", 5);
        settings.Set("empty", "");
        settings.Set("name", "Зоя \"<&>\"");
        settings.Set("gone", 1);
        settings.Delete("gone");
        settings.Flush();

        var next = new Settings(_folder); // the first was never closed: its process was killed
        Assert.Equal(5, next.GetInt("mark"));
        Assert.Equal("Зоя \"<&>\"", next.GetText("name"));
        Assert.True(next.Has("empty"));
        Assert.False(next.Has("gone"));
        Assert.Equal(7, next.GetInt("name", missing: 7)); // of another type: as if it were not there
    }

    [Fact]
    public void ChangesReachTheDiskWithoutAFlush()
    {
        using var settings = new Settings(_folder);
        Parallel.For(0, 50, i => settings.Set($"key{i}", i));

        Assert.True(
            SpinWait.SpinUntil(
                () => File.Exists(_folder.At("settings.json")) && new Settings(_folder).Has("key49"),
                TimeSpan.FromMinutes(1)
            )
        );
    }

    /// <summary>Or a parent could not sign in there for the first time.</summary>
    [Fact]
    public void ADiskThatRefusesTheSettingsStopsNobody()
    {
        var inTheWay = Directory.CreateDirectory(_folder.At("settings.json"));
        using (var settings = new Settings(_folder))
        {
            settings.Set("mark", 5);
            settings.Flush();
            inTheWay.Delete();
        }
        Assert.Equal(5, new Settings(_folder).GetInt("mark"));
    }

    [Theory]
    [InlineData("")] // what a full disk leaves
    [InlineData("{ \"mark\": 5, ")]
    [InlineData("[1]")]
    public void DamagedSettingsAreSetAside(string content)
    {
        File.WriteAllText(_folder.At("settings.json"), content);

        var settings = new Settings(_folder);
        settings.Set("mark", 1);
        settings.Flush();

        Assert.Equal(1, new Settings(_folder).GetInt("mark"));
        var aside = Assert.Single(Directory.GetFiles(_folder.FullPath, "settings.json.damaged-*"));
        Assert.Equal(content, File.ReadAllText(aside));
    }

    [Theory]
    [InlineData(null)]
    [InlineData("{")]
    [InlineData("null")]
    public void AFileThatTheProgramNeedsIsNamedWhenItIsBroken(string? content)
    {
        var path = _folder.At("endpoints.json");
        if (content is not null)
            File.WriteAllText(path, content);

        Assert.Contains(path, Assert.Throws<InvalidDataException>(() => JsonFile.Require<int[]>(path)).Message);
    }

    [Fact]
    public void SecretsAreReadableForTheProgramAlone()
    {
        new Secrets(_folder).Set("token", "Bearer 42");

        Assert.Equal("Bearer 42", new Secrets(_folder).Get("token"));
        foreach (var path in Directory.GetFiles(_folder.FullPath, "*", SearchOption.AllDirectories))
            Assert.DoesNotContain("Bearer", File.ReadAllText(path));
        const UnixFileMode others =
            UnixFileMode.GroupRead | UnixFileMode.GroupExecute | UnixFileMode.OtherRead | UnixFileMode.OtherExecute;
        Assert.Equal(UnixFileMode.None, others & File.GetUnixFileMode(_folder.At("secrets", "secrets.json")));
        Assert.Equal(UnixFileMode.None, others & File.GetUnixFileMode(_folder.At("secrets", "keys")));
    }

    [Fact]
    public void SecretsWithoutTheirKeyCountAsMissing()
    {
        var secrets = new Secrets(_folder);
        secrets.Set("token", "42");
        Directory.Delete(_folder.At("secrets", "keys"), recursive: true);

        var next = new Secrets(_folder);
        Assert.Null(next.Get("token"));
        next.Set("token", "43");
        Assert.Equal("43", next.Get("token"));
    }

    [Theory]
    [InlineData("")]
    [InlineData("<key")]
    [InlineData("<html/>")]
    public void SecretsCanBeKeptAgainAfterTheirKeyWasDamaged(string content)
    {
        new Secrets(_folder).Set("token", "42");
        var key = Assert.Single(Directory.GetFiles(_folder.At("secrets", "keys")));
        File.WriteAllText(key, content);

        var next = new Secrets(_folder);
        Assert.Null(next.Get("token"));
        next.Set("token", "43");
        Assert.Equal("43", new Secrets(_folder).Get("token"));
        Assert.Single(Directory.GetFiles(_folder.At("secrets", "keys"), Path.GetFileName(key) + ".damaged-*"));
    }

    [Theory]
    [InlineData("user.bin.0123456789abcdef0123456789abcdef.tmp", -1, false)]
    [InlineData("user.bin.0123456789abcdef0123456789abcdef.tmp", 1, true)] // being written
    [InlineData("notes.tmp", -1, true)]
    public void WhatAKilledProgramWasWritingGoes(string name, int days, bool stays)
    {
        var path = Path.Combine(Directory.CreateDirectory(_folder.At("UsersData")).FullName, name);
        File.WriteAllText(path, "half a ");
        File.SetLastWriteTime(path, DateTime.Now.AddDays(days));

        _folder.RemoveUnfinished();

        Assert.Equal(stays, File.Exists(path));
    }

    [Fact]
    public void OthersCannotReadTheFolder()
    {
        File.SetUnixFileMode(_folder.FullPath, (UnixFileMode)0b111_101_101);

        _ = new DataFolder(_folder.FullPath);

        Assert.Equal((UnixFileMode)0b111_000_000, File.GetUnixFileMode(_folder.FullPath));
    }
}
