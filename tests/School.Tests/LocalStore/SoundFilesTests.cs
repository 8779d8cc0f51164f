using Xunit;
using Zorvishek.Records;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Tests.LocalStore;

public sealed class SoundFilesTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("sounds").FullName;

    public void Dispose() => TestFolder.Delete(_folder);

    [Theory]
    [InlineData("Кошка", ".ogg", "7.ogg")]
    [InlineData("Кошка", ".WAV", "7.WAV")]
    [InlineData(" ", ".ogg", null)] // nobody would ever look for it
    [InlineData("Кошка", "", null)]
    [InlineData("Кошка", "/../../evil.ogg", null)] // comes from outside and may not choose a path
    public void ASoundIsFiledByItsIdAndKind(string name, string extension, string? file)
    {
        var sounds = Path.Combine(_folder, "Sounds");
        var sound = new SoundData
        {
            ID = 7,
            Name = name,
            Extension = extension,
            data = [1, 2, 3],
        };
        new SoundFiles(sounds).Write(sound);
        sound.data = [4];
        new SoundFiles(sounds).Write(sound);

        Assert.Equal(file is null ? null : Path.Combine(sounds, file), sound.FilePath);
        Assert.Equal(
            file is null ? [] : [file],
            Directory.Exists(sounds) ? Directory.GetFiles(sounds).Select(Path.GetFileName) : []
        );
        if (file is not null)
            Assert.Equal([4], File.ReadAllBytes(sound.FilePath!));
    }
}
