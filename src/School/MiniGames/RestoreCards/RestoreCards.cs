using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>Like <see cref="RestoreRow"/>, but the order means something and stays.</summary>
[StoredAs("MiniGames.MovingObjects.RestoreCards")]
public sealed class RestoreCards : RestoreRow
{
    public RestoreCards()
        : this(-1) { }

    public RestoreCards(int id)
        : base(id) => distance = 30;

    public override bool showReady { get; set; }
    public override float ShowTime { get; set; } = 7;

    public override GameType GameType => GameType.Game1;
    public override bool ShuffleBoxPlace => false;
}
