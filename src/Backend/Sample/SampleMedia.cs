using Zorvishek.Backend.Sample.Drawings;
using Zorvishek.Backend.Sample.Kinds;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample;

/// <summary>The sample's pictures and sounds, each a record of its own.</summary>
internal sealed class SampleMedia
{
    /// <summary>Asked for by number, as the first picture of a new additional programme.</summary>
    private const int NewProgrammePicture = 1600;

    private static readonly string[] PictureTags = ["ContentData", "TextureData"];

    private readonly string _folder;
    private readonly SampleRecords _records;

    /// <summary>Thousands of games share a few hundred pictures and tasks.</summary>
    private readonly Dictionary<string, int> _stored = [];

    public SampleMedia(string folder, SampleRecords records)
    {
        _folder = folder;
        _records = records;
        Pictures = new Pictures(folder);
        Questions = new Questions(folder, Pictures);
        Tasks = new Tasks(folder);
        var present = Stored.Picture("Новая программа", File(Pictures.Word("подарок")));
        records.Put("picture/new-programme", present, [], PictureTags, NewProgrammePicture);
    }

    public Pictures Pictures { get; }

    public Questions Questions { get; }

    public Tasks Tasks { get; }

    public SortedDictionary<string, string> Unspoken { get; } = new(StringComparer.Ordinal);

    public int Picture(Picture picture) =>
        picture.IsDrawn
            ? Drawing(picture.File, picture.Word)
            : Once(
                $"picture/{picture.File}",
                key =>
                    _records.Put(
                        key,
                        Stored.Picture(picture.Word, File(picture)),
                        [picture.Kind, picture.Group.Replace(' ', '-')], // staff type tags with blanks between them
                        PictureTags
                    )
            );

    /// <summary>A picture that is drawn from its source: <see cref="Art.Draw"/> tells their names.</summary>
    public int Drawing(string drawing, string name) =>
        Once($"drawing/{drawing}", _ => _records.PutDrawing(drawing, name, ["рисунок"], PictureTags));

    public int Tutorial(TutorialScreen tutorial) =>
        _records.Put(
            $"tutorial/{tutorial.Picture}",
            Stored.Picture(
                tutorial.Title,
                System.IO.File.ReadAllBytes(Path.Combine(_folder, "tutorials", tutorial.Picture + ".jpg"))
            ),
            ["tutorial"],
            PictureTags
        );

    /// <summary>The sound of a task is named by its words.</summary>
    public int? Speech(SampleGame game)
    {
        var name = game.Song ?? string.Concat(game.Task.Where(c => char.IsLetterOrDigit(c) || c == ' '));
        var path = Path.Combine(_folder, game.Song is null ? "speech" : "songs", name + ".ogg");
        if (!System.IO.File.Exists(path))
        {
            Unspoken[name] = game.Spoken;
            return null;
        }
        return Once(
            $"speech/{name}",
            key =>
                _records.Put(
                    key,
                    Stored.Sound(name, System.IO.File.ReadAllBytes(path)),
                    ["задания"],
                    ["ContentData", "SoundData"]
                )
        );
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

    private int Once(string key, Func<string, int> store)
    {
        if (!_stored.TryGetValue(key, out var id))
            _stored[key] = id = store(key);
        return id;
    }
}
