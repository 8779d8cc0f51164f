using Zorvishek.Backend.Sample.Kinds;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample;

/// <summary>The sample's pictures and sounds, each a record of its own.</summary>
internal sealed class SampleMedia
{
    /// <summary>Asked for by number, as the first picture of a new additional programme.</summary>
    private const int NewProgrammePicture = 1600;

    private readonly string _folder;
    private readonly SampleRecords _records;

    public SampleMedia(string folder, SampleRecords records)
    {
        _folder = folder;
        _records = records;
        Pictures = new Pictures(folder);
        var present = Stored.Picture("Новая программа", File(Pictures.Word("подарок")));
        records.Put("picture/new-programme", present, [], ["ContentData", "TextureData"], NewProgrammePicture);
    }

    public Pictures Pictures { get; }

    public SortedDictionary<string, string> Unspoken { get; } = new(StringComparer.Ordinal);

    public int Picture(Picture picture) =>
        _records.Put(
            $"picture/{picture.File}",
            Stored.Picture(picture.Word, File(picture)),
            [picture.Kind, picture.Group],
            ["ContentData", "TextureData"]
        );

    public int Tutorial(TutorialScreen tutorial) =>
        _records.Put(
            $"tutorial/{tutorial.Picture}",
            Stored.Picture(tutorial.Title, File(Pictures.Word(tutorial.Picture))),
            ["tutorial"],
            ["ContentData", "TextureData"]
        );

    /// <summary>The sound of a task is named by its words.</summary>
    public int? Speech(SampleGame game)
    {
        var name = string.Concat(game.Task.Where(c => char.IsLetterOrDigit(c) || c == ' '));
        var path = Path.Combine(_folder, "speech", name + ".ogg");
        if (!System.IO.File.Exists(path))
        {
            Unspoken[name] = game.Spoken;
            return null;
        }
        var sound = Stored.Sound(name, System.IO.File.ReadAllBytes(path));
        return _records.Put($"speech/{name}", sound, ["задания"], ["ContentData", "SoundData"]);
    }

    public int Name(string name, int variant, string file)
    {
        var sound = Stored.Sound(
            name,
            System.IO.File.ReadAllBytes(Path.Combine(_folder, "names", file)),
            "Assets.Scripts.VoicedNames.VoiceItem"
        );
        sound.Add("SpeechType", new GraphEnum("Assets.Scripts.VoicedNames.NameVariants", variant));
        return _records.Put($"name/{name}/{variant}", sound, [], ["ContentData", "VoiceItem"]);
    }

    public byte[] File(Picture picture) =>
        System.IO.File.ReadAllBytes(Path.Combine(_folder, "pictures", picture.File + ".png"));
}
