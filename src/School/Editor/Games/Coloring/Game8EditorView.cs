/*
 * Edits a colouring game: its mask, palette, tools, rules and the right picture it is judged by. A
 * mask comes from a file or the library, is prepared in TakeMask on a worker and enters the game
 * through SetMask, which drops everything that belonged to the mask before. Staff then paint in
 * the preview, and SaveGeneratedCorrectImage keeps the result in _painted. Unpack has to run
 * before InitializeUI, which reads _painted. On saving, PreSaveLogic stores the pictures, and
 * OnStored deletes the right picture that was replaced.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Drawing;
using Zorvishek.School.LocalStore;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Editor;

/// <summary>
/// Colouring: outlines made from any picture, and the picture painted right, which staff paint in the preview with the
/// child's own tools.
/// </summary>
public sealed class Game8EditorView : MiniGameEditorView<Coloring>
{
    private const string Game8Tag = "Game8";

    /// <summary>Nobody sees more of a sheet, and the child's program has to paint and to judge all of it.</summary>
    private const int LongestSide = 2048;

    /// <summary>
    /// Its thresholds are not part of a game: they carry over from one game to the next while this
    /// editor lives.
    /// </summary>
    private readonly ColoringAdminImage _imageProcessor = new();
    private readonly ContentDataRepository _repository;
    private readonly PageServices _services;
    private readonly PictureField _mask;
    private readonly PictureField _correct;
    private readonly PictureField _coloredMask;
    private readonly FileInputController _file;
    private readonly FormRows<ColorItemView> _colors;
    private readonly CheckButton _autofill;
    private readonly CheckButton _useColoredMask;
    private readonly CheckButton _rainbow;
    private readonly Dictionary<DrawTools, CheckButton> _tools = [];
    private TextureData _painted = new(); // also while nothing is judged, so that staff may think better of it
    /// <summary>
    /// ID of the right picture that the stored game refers to, 0 for none. OnStored compares it
    /// with the new one to see what to delete.
    /// </summary>
    private int _paintedBefore;
    /// <summary>
    /// Number of the newest request for a mask. A result that comes back with an older number is
    /// dropped.
    /// </summary>
    private int _latestMask;

    public Game8EditorView(
        GameEditorPage page,
        PageServices services,
        ContentDataRepository repository,
        IFileDialogs dialogs
    )
        : base(page, GameType.Game8, "Game8Editor")
    {
        (_services, _repository) = (services, repository);
        _mask = Find<PictureField>("_mask");
        _correct = Find<PictureField>("_correct");
        _file = Find<FileInputController>("_file");
        _useColoredMask = Find<CheckButton>("_useColoredMask");

        // A library picture is used as it is, but goes through TakeMask too, because the points
        // around its drawing have to be found.
        _mask.OnClick = () =>
            Pickers.PickPicture(picture => _services.Life.Run(ended => TakeMask(() => Choose(picture), ended)));
        _coloredMask = Picture(
            "_coloredMask",
            () => Game.ColoredMaskImage,
            picture => Game.ColoredMaskImage = picture,
            isKept: true
        );
        _file.Construct(dialogs);
        _file.PathChanged += _ => MakeMask();
        Find<PressButton>("MakeMaskButton").Click += (_, _) => MakeMask();
        // Both sliders set only the image processor. A mask already made stays as it is until it
        // is made again.
        Follow(
            "_brightness",
            _imageProcessor.BlackWhiteThreshold,
            value => _imageProcessor.BlackWhiteThreshold = value
        );
        Follow("_clearness", _imageProcessor.AlphaThreshold, value => _imageProcessor.AlphaThreshold = value);
        Find<PressButton>("CaptureButton").Click += (_, _) => SaveGeneratedCorrectImage();

        _colors = new(Find<FlowPanel>("_colors"), () => new ColorItemView());
        Find<PressButton>("AddColorButton").Click += (_, _) =>
            Edit(() => Palette.Add(new() { ColorHex = "#FFFFFFFF" }));
        foreach (var tool in ColoringConfig.Tools)
            AddTool(tool);

        _autofill = Switch("_autofill", () => Game.IsNeedAutoFill, isOn => Game.IsNeedAutoFill = isOn);
        _rainbow = Switch("_rainbow", () => Game.HasRainbowColor, isOn => Game.HasRainbowColor = isOn);
        // The switch shows the opposite of what the game keeps: creative on means IsNeedCheckWin
        // off.
        Switch("_creative", () => !IsJudged, isOn => Game.IsNeedCheckWin = !isOn);
        Switch("_anyColor", () => Game.AnyColorDrawMode, isOn => Game.AnyColorDrawMode = isOn);
        Switch("_canDrawBackground", () => Game.CanDrawOnBackgroung, isOn => Game.CanDrawOnBackgroung = isOn);
        // A click in either direction empties the sample. The tick itself is not kept in the game;
        // InitializeUI works it out from whether there is a picture.
        _useColoredMask.Click += (_, _) => Edit(() => Game.ColoredMaskImage = new());
        Number(
            "_autofillTreshold",
            () => Coloring.FieldsBounds,
            () => Game.AutofillTreshold,
            share => Game.AutofillTreshold = share
        );
        Number(
            "_maxBackgroundTreshold",
            () => Coloring.BesideBounds,
            () => Game.MaxBackgroundTreshold,
            share => Game.MaxBackgroundTreshold = share
        );
    }

    private List<ColorData> Palette => Game.Colors ??= [];
    private bool IsJudged => Game.IsNeedCheckWin;

    public override bool HasOwnExample => true;

    protected override void Unpack()
    {
        Game.MaskImage ??= new();
        _painted = Game.CorrectImage ?? new();
    }

    public override void InitializeUI()
    {
        _latestMask++; // what is still being made belongs to another game
        _paintedBefore = _painted.ID;
        _useColoredMask.IsChecked = HasPicture(Game.ColoredMaskImage);
        _file.Reset();
        Derive();
        RefreshItems();
    }

    /// <summary>
    /// Without a right picture the preview starts in the mode for making one.
    /// </summary>
    public override void OnSceneWasLoaded() => Game.IsCreateCorrectImageMode = !HasPicture(_painted);

    public override IEnumerable<string> SceneLoadWarnings() =>
        HasPicture(Game.MaskImage) ? [] : ["Поле \"Маска\" не задано"];

    public override GameProblem? Validate()
    {
        // The first problem found is the one returned. A creative game passes without a right
        // picture.
        if (IsJudged && !HasPicture(_painted))
            return new("Эталон", "Для того чтобы сохранить игру, нужно сгенерировать эталонную картинку!", _correct);
        if (Game.MaskImage?.Texture is not { } mask)
            return new("Маска", "Для того чтобы сохранить игру, нужно добавить маску!", _mask);
        // The two must match in size: a mask of 800 by 600 with a painting of 1024 by 768 is
        // refused. This happens when the mask is replaced by other means than repainting, or the
        // painting is an older one.
        if (IsJudged && _painted.Texture is { } painted && (mask.Width, mask.Height) != (painted.Width, painted.Height))
            return new(
                "Ошибка при сохранении",
                "Размер изображения маски не соотвествует размеру изображения эталона. \n Вероятно вы забыли сохранить изображение для сравнения, или не установили творческий режим.",
                _correct
            );
        return null;
    }

    /// <summary>The picture that the published game is judged by stays untouched until the game itself is stored.</summary>
    public override async Task PreSaveLogic()
    {
        var game = Game;
        if (game.tags.Count == 0)
            game.tags.Add(Game8Tag);
        // A creative game is stored without a right picture, though _painted still holds it for
        // the form.
        game.CorrectImage = IsJudged ? _painted : null;
        var pictures = new List<Task> { Store(game.MaskImage!, "MaskImage") };
        if (HasPicture(game.ColoredMaskImage))
            pictures.Add(Store(game.ColoredMaskImage!, "ColoredMaskImage"));
        if (game.CorrectImage is not null)
            pictures.Add(Store(game.CorrectImage, "CorrectImage"));
        // All have to be stored before this returns, since a new record gets its ID only in Store.
        await Task.WhenAll(pictures);
    }

    public override async Task OnStored()
    {
        // Both are copied before the first await, as another game may be opened meanwhile.
        // Example: a game loaded with picture 40 and repainted as 57 leaves 57 in _paintedBefore
        // and deletes 40. Turned creative instead, it leaves 0 and 40 is deleted as well.
        var (old, painted) = (_paintedBefore, _painted);
        _paintedBefore = Game.CorrectImage?.ID ?? 0;
        // Nothing was stored before, or the same picture is still in use.
        if (old <= 0 || old == _paintedBefore)
            return;
        if (old == painted.ID)
            painted.ID = 0; // should it be wanted again, it is stored as a new one
        await _repository.Delete(old);
    }

    public override bool IsExampleIncorect() => false;

    protected override void RefreshItems()
    {
        base.RefreshItems();
        // Only locks the switches; Derive is what clears the values behind them.
        _autofill.Enabled = IsJudged && !Game.AnyColorDrawMode;
        _rainbow.Enabled = !Game.IsNeedAutoFill;
        _mask.Show(Game.MaskImage);
        _correct.Show(_painted);
        _coloredMask.Visible = _useColoredMask.IsChecked;
        // the newest first, beside the button that made it
        _colors.Show(
            Palette.ToArray().Reverse(),
            (item, color, _) =>
            {
                item.Set(color);
                item.OnClickColor = () =>
                    Pickers.PickColor(color, chosen => Edit(() => color.ColorHex = chosen.ColorHex));
                // Compared by reference, so that of two whites in the palette only the one whose
                // cross was pressed goes.
                item.OnRemoveClick = () => Edit(() => Palette.RemoveAll(other => ReferenceEquals(other, color)));
            }
        );
        foreach (var (type, button) in _tools)
            button.IsChecked = Game.ColoringDrawTools?.Contains(type) == true;
    }

    private static bool HasPicture(TextureData? record) =>
        record is { data.Length: > 0 } or { Decoded.IsDestroyed: false };

    /// <summary>Palette, tools and rules change under the child's hand: what is painted stays.</summary>
    protected override void RefreshGame() => Bridge?.RefreshUI();

    /// <summary>Some rules shut out others: what completes itself needs one right colour.</summary>
    protected override void Derive()
    {
        // The order matters, as the next line reads the result of this one. With autofill on,
        // choosing any colour clears autofill first, so a rainbow colour is not shut out by a rule
        // that no longer holds.
        Game.IsNeedAutoFill &= IsJudged && !Game.AnyColorDrawMode;
        Game.HasRainbowColor &= !Game.IsNeedAutoFill;
        if (IsJudged)
            Game.CorrectImage = _painted;
    }

    private void AddTool(ColoringToolsData tool)
    {
        var button = new CheckButton
        {
            Content = new PictureBox
            {
                Source = tool.Icon,
                Width = 44,
                Height = 64,
            },
        };
        button.Click += (_, _) =>
            Edit(() =>
            {
                var tools = Game.ColoringDrawTools ??= [];
                // Removed first in both cases, so that ticking a tool already in the list does not
                // enter it twice. Sorting makes the order independent of the order of clicks.
                tools.Remove(tool.DrawTool);
                if (button.IsChecked)
                    tools.Add(tool.DrawTool);
                tools.Sort();
            });
        _tools.Add(tool.DrawTool, button);
        Find<FlowPanel>("_tools").Widgets.Add(button);
    }

    private void Follow(string id, float start, Action<float> set)
    {
        var slider = Find<HorizontalSlider>(id);
        var number = Find<SliderTextField>(id + "Number");
        // The start values are set before the handler is attached, so showing them does not write
        // back through set.
        slider.Value = start;
        number.SetNumber(start);
        slider.ValueChanged += (_, _) =>
        {
            set(slider.Value);
            number.SetNumber(slider.Value);
        };
    }

    private void MakeMask()
    {
        // Read now, so the worker keeps to this path even if another file is chosen meanwhile.
        var path = _file.Path;
        if (path.Length > 0)
            _services.Life.Run(ended => TakeMask(() => ProcessFile(path), ended));
    }

    private Mask ProcessFile(string path)
    {
        // Runs on the worker, so it touches no widgets and leaves the game alone; SetMask does
        // that afterwards.
        var picture = Pixels.DecodeWhole(GivenFile.Read(path), new(LongestSide, LongestSide), out _);
        var outlines = _imageProcessor.ProcessTexture(picture, out var background);
        var record = new TextureData { tags = [Game8Tag], Texture = new Picture(outlines) };
        return new(record, ColoringAdminImage.GenerateCantDrawPoints(outlines, background));
    }

    private Mask Choose(TextureData picture)
    {
        var outlines = picture.Texture!.Pixels;
        // Where no point is clearer than AlphaThreshold there is no background to start from, and
        // the game gets no forbidden points.
        var points = _imageProcessor.GetFirstBackgroundPixel(outlines) is { } start
            ? ColoringAdminImage.GenerateCantDrawPoints(outlines, start)
            : null;
        return new(picture, points);
    }

    /// <summary>Made on a worker. Of several in quick succession only the last one counts.</summary>
    private async Task TakeMask(Func<Mask> make, CancellationToken ended)
    {
        // Two quick clicks take numbers 1 and 2. If the first ends last, it finds 2 here and
        // neither its mask nor its failure is shown. InitializeUI raises the number too. A
        // cancellation is not caught below and goes on to the caller.
        var number = ++_latestMask;
        using var loading = _services.Notices.Loading();
        try
        {
            var (record, points) = await Task.Run(make, ended);
            if (number == _latestMask)
                SetMask(record, points);
        }
        catch (Exception failure) when (failure is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            if (number == _latestMask)
                _services.SaveError.Show("Картинка не загрузилась:", failure);
        }
    }

    private void SetMask(TextureData mask, bool[,]? cantDrawPoints)
    {
        // Has to be read before Edit puts the new mask in.
        var wasMissing = !HasPicture(Game.MaskImage);
        Game.IsCreateCorrectImageMode = true;
        Edit(() =>
        {
            (Game.MaskImage, Game.CantDrawPoints) = (mask, cantDrawPoints);
            Game.CorrectImage = _painted = new(); // it belonged to the mask before
            if (Game.ColoredMaskImage is { IsBlank: true })
                Game.ColoredMaskImage = new(); // so did the sample of a new game
            _useColoredMask.IsChecked = HasPicture(Game.ColoredMaskImage);
            Game.CheckAreas.Clear();
        });
        // Without a mask SceneLoadWarnings had an objection, so the scene is started now.
        // Otherwise the base method is called on purpose: the override here only refreshes the
        // tools and would keep the old painting.
        if (wasMissing)
            RunScene();
        else
            base.RefreshGame(); // with an empty sheet
    }

    /// <summary>What is painted in the preview now is right.</summary>
    private void SaveGeneratedCorrectImage()
    {
        if (Bridge is null || Game.GetDrawedTexture() is not { } drawn)
            return;
        // A new record instead of a change to the old one, which the stored game may still refer
        // to until OnStored.
        _painted = new TextureData { tags = [Game8Tag], Texture = drawn };
        Game.CorrectImage = _painted;
        RefreshItems();
        Bridge.RefreshUI(); // the child sees it beside the sheet
    }

    private async Task Store(TextureData picture, string name)
    {
        // Only blank records are written; a picture from the library that is already stored keeps
        // its name.
        if (!picture.IsBlank)
            return;
        picture.Name = name;
        // Create has to come first, because the final name contains the ID it gives: "MaskImage"
        // becomes, say, "MaskImage 57" in a second write.
        await _repository.Create(picture);
        picture.Name = $"{name} {picture.ID}";
        await _repository.Update(picture);
    }

    private sealed record Mask(TextureData Record, bool[,]? CantDrawPoints);
}
