using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Stage;
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>Where the content editor finds the handles of the song that it edits. None while it edits no song.</summary>
public sealed class KaraokeSides
{
    public KaraokeSidesController? Current { get; internal set; }

    internal void Close()
    {
        Current?.Destroy();
        Current = null;
    }
}

/// <summary>Two handles by which staff set how much of a page's width its text may take.</summary>
public sealed class KaraokeSidesController
{
    private readonly Node _field;
    private readonly Action<Picture?> _showPicture;
    private readonly SideFrame _frame;
    private Vector2store _area = new(0, 1);

    internal KaraokeSidesController(Node field, Action<Picture?> showPicture)
    {
        _field = field;
        _showPicture = showPicture;
        _frame = field.Add(new SideFrame(Side.left, Side.right) { Active = false });
        _frame.Changed += UpdateArea;
        _frame.Ended += () => OnAreaChanged?.Invoke();
    }

    /// <summary>Staff have let a handle go.</summary>
    public Action? OnAreaChanged { get; set; }

    /// <summary>In the units of the field, its middle at 0, 0.</summary>
    public Area CurrentRect =>
        new(_field.Size.X * (_area.X - 0.5f), _field.Area.Bottom, _field.Size.X * (_area.Y - _area.X), _field.Size.Y);

    /// <param name="area">Takes the new edges.</param>
    /// <param name="page">The picture of the page, if there is one.</param>
    public void Open(Vector2store area, TextureData? page)
    {
        _area = area;
        if (page is not null)
            _showPicture(page.Texture);
        _frame.Active = true;
        _frame.Show(CurrentRect);
    }

    public void Close() => _frame.Active = false;

    internal void Destroy() => _frame.Destroy();

    private void UpdateArea(Area rect)
    {
        var left = rect.Left / _field.Size.X + 0.5f;
        _area.Y = Math.Min(1, left + rect.Width / _field.Size.X);
        _area.X = Math.Max(0, left);
    }
}
