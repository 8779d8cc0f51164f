using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Drawing;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>The child traces a letter along its dots. It counts how many of them are covered, and how much is painted beside.</summary>
[StoredAs("MiniGames.DrawLetter.DrawLetter")]
public class DrawLetter : Coloring
{
    public DrawLetter() { }

    public DrawLetter(int id)
        : base(id) { }

    /// <summary>The child draws with the first one.</summary>
    public override List<DrawTools>? ColoringDrawTools { get; set; } = [DrawTools.Brush];

    /// <summary>Of the symbols that stand right of the first.</summary>
    public List<TextureData> AdditionalCorrectImages { get; set; } = [];
    public override TextureData? ExampleImage { get; set; }

    /// <summary>The share of a dot that must be covered.</summary>
    public float MinFieldStatus = 0.2f;

    /// <summary>The share of a letter's dots that must be covered.</summary>
    public float MinCorrectFieldsFilling = 0.8f;

    /// <summary>The share of a letter's wide zone that must be painted, where letters are painted.</summary>
    public float MinWideImagePointsFilling = 0.09f;

    /// <summary>Stored by that name with every letter.</summary>
    public GameType _gameType = GameType.Game2;

    public override GameType GameType => _gameType;

    /// <summary>There is nothing to trace.</summary>
    public override bool CantRun => CorrectImage?.Texture is null;

    /// <summary>All symbols side by side, when there are several.</summary>
    protected Picture? ComparedCorrectTexture { get; private set; }

    /// <summary>What lies on the sheet.</summary>
    public Picture? Letters => ComparedCorrectTexture ?? CorrectImage?.Texture;

    public static Bounds DotsBounds => new(0.5f, 1);
    public static Bounds WideBounds => new(0.05f, 0.8f);
    public static new Bounds BesideBounds => new(0.02f, 0.8f);

    public override void FitNumbers()
    {
        base.FitNumbers();
        MinCorrectFieldsFilling = DotsBounds.Fit(MinCorrectFieldsFilling);
        MinWideImagePointsFilling = WideBounds.Fit(MinWideImagePointsFilling);
        MaxBackgroundTreshold = BesideBounds.Fit(MaxBackgroundTreshold);
    }

    public override void Reset()
    {
        base.Reset();
        if (DrawController is not { } controller)
            return;
        if (ColoringDrawTools is [var tool, ..])
            controller.SetTool(tool);
        controller.SetColor(DrawingColor);
    }

    public override void StopJudging()
    {
        base.StopJudging();
        ComparedCorrectTexture?.Destroy();
        ComparedCorrectTexture = null;
    }

    public override object Clone()
    {
        var copy = (DrawLetter)base.Clone();
        copy.CorrectImage = TextureUtils.CloneTextureData(CorrectImage);
        copy.AdditionalCorrectImages = TextureUtils.CloneTextureDataList(AdditionalCorrectImages);
        copy.ComparedCorrectTexture = null;
        return copy;
    }

    public override void OnDeserialized() => ColoringDrawTools ??= [DrawTools.Brush];

    protected virtual Color DrawingColor => Mask;
    protected override bool IsAnyColorRight => true;

    /// <summary>A third of a letter's line: who paints all of it also paints a little over its border.</summary>
    protected override float Rim => 0.045f;

    /// <summary>A quarter of the pen's width: so far a line may pass beside a dot. With more, other letters win too.</summary>
    protected virtual float Reach => 0.01f;

    protected override bool FollowsStrokes => false;

    protected override bool HasRubber => false;

    /// <summary>
    /// Who has only begun the letter goes on with it: where no dots were met, they lie bare again. A scribble goes whole:
    /// what lies of it on the letter would win the next time.
    /// </summary>
    protected override Pixels? RemainsOf(DrawingResults refused) =>
        IsClean(refused) && refused.AllStraysCount <= refused.Zones.Sum(zone => zone.AllCorrectPointsCount)
            ? refused.PaintOn(
                refused.Zones.SelectMany(zone => zone.Fields).Where(IsMet).Select(found => found.Field),
                Rim,
                Background
            )
            : null;

    protected override void InitAdditionalSymbols()
    {
        CheckAreas.Clear();
        if (SideBySide(CorrectImage, AdditionalCorrectImages, out var areas) is not { } all)
            return;
        ComparedCorrectTexture = all;
        CheckAreas.AddRange(areas);
    }

    protected override void InitDrawController()
    {
        if (DrawController is { } controller && Letters is { } letters)
            controller.Initialize(new(letters.Pixels, Background, Mask, CanDrawUnderMask: true));
    }

    protected override IReadOnlyList<CheckZone> GetCheckZones() => ZonesOf(Letters, Reach);

    protected override bool WinCheck(DrawingResults drawing)
    {
        var areWhole = drawing.Zones.Select(IsTraced).ToList();
        return areWhole.TrueForAll(isWhole => isWhole) && IsClean(drawing);
    }

    /// <summary>Whether enough dots of one letter are covered.</summary>
    protected bool IsTraced(FieldResults letter)
    {
        var covered = letter.Fields.Count(IsMet);
        var all = letter.Fields.Count;
        var isTraced = all > 0 && (float)covered / all >= MinCorrectFieldsFilling;
        Logger.Log($"<b> Правильных полей: {covered}, Всего полей: {all}, Успешно пройдено: {isTraced}</b>");
        return isTraced;
    }

    /// <summary>The areas that may be painted.</summary>
    protected virtual IEnumerable<FieldResults> ZonesToPaint(DrawingResults drawing) => drawing.Zones;

    /// <summary>Whether little enough is painted outside them.</summary>
    protected bool IsClean(DrawingResults drawing)
    {
        var background = drawing.Strays.Length - ZonesToPaint(drawing).Sum(zone => zone.AllFieldsPointCount);
        Logger.Log($"Заполнено пикселей на background: {drawing.AllStraysCount}, всего пикселей: {background}");
        return Share(drawing.AllStraysCount, background) <= MaxBackgroundTreshold;
    }

    private bool IsMet(FieldResult dot) => dot.Status >= MinFieldStatus;

    /// <summary>None when the first symbol stands alone.</summary>
    protected Picture? SideBySide(TextureData? first, IEnumerable<TextureData?>? others, out Rectangle[] areas)
    {
        areas = [];
        var pictures = (others ?? []).Select(other => other?.Texture).OfType<Picture>().ToList();
        return first?.Texture is not { } picture || pictures.Count == 0
            ? null
            : TextureUtils.CompareTextures([picture, .. pictures], Background, out areas);
    }
}
