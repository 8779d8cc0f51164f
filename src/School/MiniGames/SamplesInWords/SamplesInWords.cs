using Microsoft.Xna.Framework;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Drawing;

namespace Zorvishek.School.MiniGames;

/// <summary>The child traces a pattern, perhaps under another picture, in the first colour of the palette.</summary>
[StoredAs("MiniGames.SamplesInWords.SamplesInWords")]
public sealed class SamplesInWords : DrawLetter
{
    public SamplesInWords() { }

    public SamplesInWords(int id)
        : base(id) { }

    public override GameType GameType => GameType.Game15;

    protected override Color DrawingColor => Colors is [var first, ..] ? first.ToColor() : Mask;

    /// <summary>There is only one pattern.</summary>
    protected override void InitAdditionalSymbols() => CheckAreas.Clear();
}
