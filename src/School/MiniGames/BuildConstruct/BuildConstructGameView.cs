using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.Engine.Stage;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.MiniGames;

/// <summary>
/// The ground with the figure's places and its parts around it. In the content editor staff move the parts to where they
/// belong, and take the picture that shows children the finished figure.
/// </summary>
public sealed class BuildConstructGameView : MiniGameView
{
    private static readonly Vector2 s_screen = new(1920, 1080);

    private readonly BuildConstruct _game;
    private readonly Random _random;
    private readonly Func<ContentDataRepository> _repository;
    private readonly ExamplePanel _example;
    private readonly PictureNode _backPanel;
    private readonly Node _root;
    private List<Element> _elements = [];
    private bool _inEditMode;

    /// <param name="repository">Asked for only when staff store a picture.</param>
    public BuildConstructGameView(
        BuildConstruct game,
        GameScreen screen,
        ExamplePanel example,
        Func<ContentDataRepository> repository,
        Random random
    )
        : base(game, screen)
    {
        _game = game;
        _example = example;
        _repository = repository;
        _random = random;
        // places count from the middle of the screen, not of the field below the header
        var canvas = Frame.Field.Add(
            new Node { Name = "GameCanvas", Anchors = Anchors.At(new(0.5f), new(0, GameFrame.HeaderHeight / 2)) }
        );
        _backPanel = canvas.Add(new PictureNode { Size = s_screen, CatchesPointer = false });
        _root = canvas.Add(new Node());
        Bridge.OnSetEditMode += SetEditMode;
        Bridge.OnCustomCommand += CustomCommandFromAdmin;
    }

    public override void Dispose()
    {
        base.Dispose();
        Bridge.OnSetEditMode -= SetEditMode;
        Bridge.OnCustomCommand -= CustomCommandFromAdmin;
    }

    protected override void StartGame()
    {
        RefreshUI();
        _backPanel.Sprite = _game.Background is { ID: not 0 } ground
            ? TextureUtils.Convert2Sprite(ground.Texture)
            : null;
        _root.DestroyChildren();
        _elements = [];
        for (var i = 0; i < Math.Min(_game.Elements.Count, _game.TargetPlaces.Count); i++)
        {
            // what could not be loaded can't be placed, and would keep the figure unfinished
            if (_inEditMode || _game.Elements[i]?.Texture is not null)
                _elements.Add(_root.Add(new Element(i, _game, _elements.LastOrDefault())));
        }
        _game.ElementList = _elements;
        if (_inEditMode)
        {
            _elements.ForEach(LetStaffMove);
            return;
        }

        GiveStartPlaces(_elements);
        foreach (var element in _elements)
        {
            element.Place = element.Start;
            element.Dropped += () => KeepInReach(element);
            element.Free();
        }
        Appear(_elements);
    }

    /// <summary>In another window some parts would lie beyond its edges.</summary>
    protected override void Arrange()
    {
        if (_inEditMode)
            return;

        GiveStartPlaces(_elements.FindAll(element => InSight(element, element.Start) != element.Start));
        foreach (var element in _elements.Where(element => element.IsLoose))
            KeepInReach(element);
    }

    /// <summary>The largest choose first.</summary>
    private void GiveStartPlaces(List<Element> elements)
    {
        if (elements.Count == 0)
            return;

        Frame.Stage.LayOut();
        var screen = Frame.Stage.Root.Size;
        var places = new StartPlaces(new(Math.Min(screen.X, s_screen.X), screen.Y), _random);
        if (_game.SnapToBack)
        {
            foreach (var element in _elements)
                places.Keep(element.Target, element.Size);
        }
        foreach (var other in _elements.Except(elements).Where(other => other.IsLoose))
            places.Fill(other.Place, other.Size);
        foreach (var element in elements.OrderByDescending(element => element.Size.X * element.Size.Y))
        {
            element.Start = places.Take(element.Size);
            if (element.IsLoose)
                element.ToFront();
        }
    }

    /// <summary>
    /// What was let go over the header or outside the window comes back to its start. What lies there with an edge only is
    /// drawn into sight.
    /// </summary>
    private void KeepInReach(Element element)
    {
        var field = Frame.Field;
        var place = field.Area.Contains(field.ToLocal(element.WorldPlace))
            ? InSight(element, element.Place)
            : element.Start;
        if (place != element.Place)
            element.GlideTo(place);
    }

    private Vector2 InSight(Element element, Vector2 place) =>
        Places.InSight(place, element.Size, Frame.Stage.Root.Size);

    private void LetStaffMove(Element element)
    {
        var range = _game.SnappingRange;
        element.Add(
            new PlateNode("plate-white")
            {
                Name = "SnappingImage",
                Size = new(Math.Max(range, 80)),
                Opacity = 0.4f,
                CatchesPointer = false,
            }
        );
        element.MovedByStaff(_game.TargetPlaces[element.Id], _game.PlaceChanged, isWhole: true);
    }

    private void SetEditMode(bool edit)
    {
        if (edit == _inEditMode)
            return;
        _inEditMode = edit;
        StartGame();
    }

    private void CustomCommandFromAdmin(CustomCommands command, object? param, Action<bool>? onComplete)
    {
        if (command == CustomCommands.TakeScreenshot)
            Life.Run(sceneEnded => TakeScreenshot(onComplete, sceneEnded));
    }

    /// <summary>The figure as it lies becomes the example that children can look at.</summary>
    private async Task TakeScreenshot(Action<bool>? onComplete, CancellationToken sceneEnded)
    {
        var marks = _root.All<Node>().Where(node => node is PlateNode { Active: true }).ToList();
        marks.ForEach(mark => mark.Active = false);
        var picture = new Picture(Frame.Stage.Photograph((int)s_screen.X, (int)s_screen.Y));
        marks.ForEach(mark => mark.Active = true);

        var record = new TextureData { Name = $"game5screenshot{DateTime.UtcNow.Ticks}", Texture = picture };
        record.tags.Add("game5");
        _game.ExampleImage = record;
        try
        {
            await _repository().Create(record).WaitAsync(sceneEnded);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            Logger.LogError($"[Build Constract] Screeshot Save failed: {e.Message}");
            onComplete?.Invoke(false);
            return;
        }

        _example.OnCloseAction = () =>
        {
            _example.OnCloseAction = null;
            onComplete?.Invoke(false);
        };
        Header.SetExample(true, null, record, null);
        onComplete?.Invoke(true);
    }
}
