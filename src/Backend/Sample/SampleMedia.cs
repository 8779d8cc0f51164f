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
            ? Once(
                $"drawing/{picture.File}",
                _ =>
                    _records.PutDrawing(
                        picture.File,
                        picture.Word,
                        picture.Kind == "" ? ["рисунок"] : TagsOf(picture),
                        PictureTags
                    )
            )
            : Once(
                $"picture/{picture.File}",
                key => _records.Put(key, Stored.Picture(picture.Word, File(picture)), TagsOf(picture), PictureTags)
            );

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
        var path = Path.Combine(_folder, game.Sound);
        var name = Path.GetFileNameWithoutExtension(path);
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
        picture.IsDrawn
            ? new Art(_folder).Draw(picture.File)
            : System.IO.File.ReadAllBytes(Path.Combine(_folder, "pictures", picture.File + ".png"));

    private static string[] TagsOf(Picture picture) => [picture.Kind, picture.Group.Replace(' ', '-')]; // staff type tags with blanks between them

    private int Once(string key, Func<string, int> store)
    {
        if (!_stored.TryGetValue(key, out var id))
            _stored[key] = id = store(key);
        return id;
    }
}
