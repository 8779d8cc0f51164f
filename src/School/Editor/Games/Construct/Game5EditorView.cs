using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>A figure to build: its parts, which staff drag to their places in the preview, and how they join.</summary>
public sealed class Game5EditorView : MiniGameEditorView<BuildConstruct>
{
    /// <summary>New parts lie one above the other below the middle, so that each can be taken.</summary>
    private const float FirstPlace = -300;
    private const float Step = 50;

    private readonly CountedPictures _elements;
    private readonly FoldGroup _parts;
    private readonly PictureField _background;
    private readonly TextFieldView _snapSize;
    private readonly TextFieldView _scale;
    private readonly Dropdown _order;
    private readonly CheckButton _snapToBack;
    private readonly PressButton _takeExample;

    public Game5EditorView(GameEditorPage page)
        : base(page, GameType.Game5, "Game5Editor")
    {
        _parts = Find<FoldGroup>("_parts");
        _elements = Find<CountedPictures>("_pictures");
        _background = Find<PictureField>("_figureBackground");
        _snapSize = Find<TextFieldView>("_snapSize");
        _scale = Find<TextFieldView>("_scale");
        _order = Find<Dropdown>("_order");
        _snapToBack = Find<CheckButton>("_snapToBack");
        _takeExample = Find<PressButton>("TakeExampleButton");

        _elements.CountChanged += SetCount;
        _background.OnClick = () => PickPicture(picture => Game.Background = picture);
        _background.OnRemove = () => Edit(() => Game.Background = new());
        _snapSize.Number.Take(
            () => BuildConstruct.SnappingBounds,
            () => Game.SnappingRange,
            range => Edit(() => Game.SnappingRange = range)
        );
        _scale.Number.Take(
            () => Game.ScaleBounds,
            () => Game.ElementScale,
            scale => Edit(() => Game.ElementScale = scale)
        );
        _order.SetOptions(Enum.GetNames<SortingOrder>());
        _order.ChosenByUser += order => Edit(() => Game.Order = (SortingOrder)order);
        _snapToBack.Click += (_, _) => Edit(() => Game.SnapToBack = _snapToBack.IsChecked);
        _takeExample.Click += (_, _) => TakeExample();
    }

    public override bool HasEditMode => true;

    public override void InitializeUI()
    {
        FitPlaces();
        _order.SetSilently((int)Game.Order);
        _snapToBack.IsChecked = Game.SnapToBack;
        _takeExample.Visible = Game.showExample;
        RefreshItems();
    }

    public override GameProblem? Validate() =>
        Game.Elements is [] || Game.Elements.Exists(picture => picture is not { IsBlank: false })
            ? new("Детали", "Для того чтобы сохранить игру, нужно добавить картинку для каждой детали!", _parts.Head)
            : null;

    public override void OnExampleToggleChanged(bool isOn) => _takeExample.Visible = isOn;

    protected override void RefreshItems()
    {
        _snapSize.Number.Show(Game.SnappingRange);
        _scale.Number.Show(Game.ElementScale);
        _background.Show(Game.Background);
        _elements.Show(
            Game.Elements,
            place => PickPicture(chosen => Game.Elements[place] = chosen),
            place =>
                Edit(() =>
                {
                    Game.Elements.RemoveAt(place);
                    FitPlaces();
                })
        );
        _parts.Count = $"{Game.Elements.Count}";
    }

    private void SetCount(int count) =>
        Edit(() =>
        {
            if (count < Game.Elements.Count)
                Game.Elements.RemoveRange(count, Game.Elements.Count - count);
            while (Game.Elements.Count < count)
                Game.Elements.Add(new());
            FitPlaces();
        });

    /// <summary>Parts and places belong together by their order.</summary>
    private void FitPlaces()
    {
        var places = Game.TargetPlaces;
        if (places.Count > Game.Elements.Count)
            places.RemoveRange(Game.Elements.Count, places.Count - Game.Elements.Count);
        while (places.Count < Game.Elements.Count)
            places.Add(new(0, FirstPlace + Step * places.Count));
    }

    /// <summary>The figure as it lies in the preview.</summary>
    private void TakeExample()
    {
        if (Bridge is not { } bridge)
            return;
        _takeExample.Enabled = false;
        bridge.CustomCommand(
            CustomCommands.TakeScreenshot,
            null,
            isTaken =>
            {
                _takeExample.Enabled = true;
                if (isTaken)
                    ShowExample();
            }
        );
    }
}
