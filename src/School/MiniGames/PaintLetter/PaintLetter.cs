using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Drawing;

namespace Zorvishek.School.MiniGames;

/// <summary>The child paints a letter between its borders. Besides the dots it counts how much of the wide zone is painted.</summary>
[StoredAs("MiniGames.PaintLetter.PaintLetter")]
public sealed class PaintLetter : DrawLetter
{
    private Picture? _comparedWideTexture;
    private Picture? _comparedBorderTexture;

    public PaintLetter() { }

    public PaintLetter(int id)
        : base(id) { }

    /// <summary>Lies over the paint.</summary>
    public TextureData? BorderImage { get; set; } = new();
    public List<TextureData> AdditionalWideImages { get; set; } = [];
    public List<TextureData> AdditionalBorderImages { get; set; } = [];

    public override GameType GameType => GameType.Game3;

    public Picture? Borders => _comparedBorderTexture ?? BorderImage?.Texture;

    public override void StopJudging()
    {
        base.StopJudging();
        _comparedWideTexture?.Destroy();
        _comparedBorderTexture?.Destroy();
        _comparedWideTexture = _comparedBorderTexture = null;
    }

    public override object Clone()
    {
        var copy = (PaintLetter)base.Clone();
        copy.BorderImage = TextureUtils.CloneTextureData(BorderImage);
        copy.AdditionalWideImages = TextureUtils.CloneTextureDataList(AdditionalWideImages);
        copy.AdditionalBorderImages = TextureUtils.CloneTextureDataList(AdditionalBorderImages);
        copy._comparedWideTexture = copy._comparedBorderTexture = null;
        return copy;
    }

    protected override void InitAdditionalSymbols()
    {
        base.InitAdditionalSymbols();
        _comparedWideTexture = SideBySide(MaskImage, AdditionalWideImages, out _);
        _comparedBorderTexture = SideBySide(BorderImage, AdditionalBorderImages, out _);
    }

    /// <summary>Of a wider pen.</summary>
    protected override float Reach => 0.018f;

    /// <summary>First the dots of all letters, then their wide zones.</summary>
    protected override IReadOnlyList<CheckZone> GetCheckZones()
    {
        var wide = _comparedWideTexture ?? MaskImage?.Texture;
        return Fit(Letters, wide) ? [.. base.GetCheckZones(), .. ZonesOf(wide)] : [];
    }

    protected override bool WinCheck(DrawingResults drawing)
    {
        var letters = drawing.Zones.Take(drawing.Zones.Count / 2).Select(IsTraced).ToList();
        return letters.TrueForAll(isTraced => isTraced) && ZonesToPaint(drawing).All(IsPainted) && IsClean(drawing);
    }

    protected override IEnumerable<FieldResults> ZonesToPaint(DrawingResults drawing) =>
        drawing.Zones.Skip(drawing.Zones.Count / 2);

    private bool IsPainted(FieldResults zone)
    {
        var (painted, all) = (zone.AllCorrectPointsCount, zone.AllFieldsPointCount);
        Logger.Log($"Заполнено пикселей на широкой области: {painted}, всего пикселей: {all}");
        return Share(painted, all) >= MinWideImagePointsFilling;
    }
}
