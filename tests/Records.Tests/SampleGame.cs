/*
 * Supplies the record on which the codec tests try out storing and reading. Its members cover
 * simple values, other records, lists, dictionaries, arrays and nested objects, as properties and
 * as plain fields, next to some that must stay out of the record. Several initial values differ
 * from the default of their type, which lets a test tell a member that was emptied from one that
 * was never touched.
 */
namespace Zorvishek.Records.Tests;

/// <summary>A record with every shape of member that the program's games use.</summary>
[StoredAs("Tests.SampleGame")]
public class SampleGame : SampleGameBase
{
    private string _title = "Игра";

    public int Number { get; set; } = 3;
    public int? Limit { get; set; } = 4;
    public bool ShowReady { get; set; } = true;
    public float Share { get; set; }
    public Tool Tool { get; set; }
    public string? Text { get; set; } = "по умолчанию";
    public ColorData? Background { get; set; }
    public TextureData? Picture { get; set; } = new();
    public TextureData? SamePicture { get; set; } = new();
    public SoundData? Hint { get; set; }
    public List<TextureData?>? Pictures { get; set; } = [];
    public List<Tool>? Tools { get; set; }
    public List<ColorData>? Colors { get; set; }
    public List<Place>? Places { get; set; } = [];
    public Dictionary<int, List<int>>? ItemsOf { get; set; }
    public Dictionary<int, List<Place>>? PlacesOf;
    public Dictionary<Tool, string>? NamesOf;
    public bool[,]? Blocked { get; set; }
    public Place? Size;
    public Place? SameSize;
    public byte[]? Bytes;

    /// <summary>
    /// A stored null makes the setter throw, and the tests expect the initial title to remain then.
    /// </summary>
    [SerializeThrow]
    public string Title
    {
        get => _title;
        set => _title = value.Trim(); // can't do with nothing
    }

    /// <summary>Written for others, worked out anew by the program.</summary>
    public int Status
    {
        get => Number * 2;
        // The empty setter makes the property count as writable, so it is stored, while a value
        // read back is dropped: with Number at 3 it gives 6 whatever was stored.
        set { }
    }

    [NotStored]
    public int AttemptsCount { get; set; }

    public Action? Ended { get; set; }
    public IComparable? Service { get; set; }
}

public abstract class SampleGameBase : ContentData
{
    public string? Description { get; set; }
}

public enum Tool
{
    Pencil,
    Brush,
}

[StoredAs("Tests.SamplePlace")]
public class Place
{
    /// <summary>
    /// One private and one protected field, as reflection treats the two differently when they are
    /// inherited.
    /// </summary>
    private float _x;
    protected float _y;

    public Place() { }

    public Place(float x, float y) => (_x, _y) = (x, y);

    public event Action? Changed;

    public float X
    {
        get => _x;
        set
        {
            _x = value;
            // Setting the property raises the event, whereas setting the field directly does not.
            Changed?.Invoke();
        }
    }
}
