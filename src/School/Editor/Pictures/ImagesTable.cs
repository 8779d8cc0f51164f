using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.Records;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Editor;

/// <summary>
/// The server's pictures in a table. Names come at once, small pictures as soon as the table stands still for a moment.
/// </summary>
public sealed class ImagesTable
{
    private const float Settling = 0.1f;
    private const float LongestWait = 0.3f;

    private readonly TableView _view;
    private readonly ContentDataRepository _repository;
    private readonly TableLoopLoader _thumbnails;
    private readonly Table<(int Id, string Name)> _table;
    private IReadOnlyList<string> _tags = [];
    private int _load;
    private float _settling;
    private float _longest;
    private bool _isWaiting;

    /// <param name="view">Its row has cells for the picture, the id, the name and the size.</param>
    public ImagesTable(TableView view, ContentDataRepository repository, Clock clock, SceneLife life)
    {
        _view = view;
        _repository = repository;
        _thumbnails = new TableLoopLoader(repository, clock, life.Ended);
        _table = new(
            picture => _thumbnails.Find(picture.Id)?.Picture,
            picture => picture.Id,
            picture => string.IsNullOrWhiteSpace(picture.Name) ? "Error: Empty or invalid name" : picture.Name,
            picture => _thumbnails.Find(picture.Id)?.Size
        );
        _thumbnails.Loaded += ShowThumbnail;
        view.RowsChanged += Wait;
        view.SelectRowAction += row => SelectRowAction?.Invoke(_table.GetMainCell(row).Id);
    }

    /// <summary>The picture with this id was clicked.</summary>
    public event Action<int>? SelectRowAction;

    /// <summary>Shows the pictures that carry all of the tags. The same list again stays where it was scrolled to.</summary>
    /// <exception cref="WebApi.RequestException">They can't be had. The table stays as it was.</exception>
    public async Task Load(IReadOnlyList<string> tags, CancellationToken cancel)
    {
        var load = ++_load;
        var pictures = await _view.Await(_repository.GetAll_IDandNames_ofType<TextureData>(tags, cancel));
        if (load != _load)
            return; // another search has begun
        var first = tags.SequenceEqual(_tags) ? _view.Seen.From : 0;
        _tags = tags;
        _thumbnails.Clear(); // a picture may have changed
        _table.Clear();
        foreach (var picture in pictures)
            _table.AddRow(picture);
        _view.SetTable(_table);
        _view.ScrollTo(first);
    }

    /// <summary>Nobody looks: nothing is held.</summary>
    public void Rest() => _thumbnails.Clear();

    private void ShowThumbnail(int id)
    {
        for (var row = _view.Seen.From; row < _view.Seen.To; row++)
        {
            if (_table.GetMainCell(row).Id == id)
                _view.UpdateRow(row);
        }
    }

    private void Wait()
    {
        _settling = Settling;
        if (_isWaiting)
            return;
        _isWaiting = true;
        _longest = LongestWait;
        WidgetFrames.Animate(seconds =>
        {
            _settling -= seconds;
            _longest -= seconds;
            _isWaiting = _settling > 0 && _longest > 0;
            if (!_isWaiting)
                _thumbnails.Want(Nearest());
            return _isWaiting;
        });
    }

    /// <summary>First what is seen, then what the next turn of the wheel brings, above and below.</summary>
    private IEnumerable<int> Nearest()
    {
        var (from, to) = _view.Seen;
        var around = Enumerable.Range(0, TableLoopLoader.Most).SelectMany(i => (int[])[to + i, from - 1 - i]);
        return Enumerable
            .Range(from, to - from)
            .Concat(around)
            .Select(row => _table.GetMainCell(row).Id)
            .Where(id => id > 0);
    }
}
