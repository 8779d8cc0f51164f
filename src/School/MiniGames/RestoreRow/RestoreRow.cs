using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.School.MiniGames;

/// <summary>The child looks at a row of pictures, and puts it together again when they have run away.</summary>
[StoredAs("MiniGames.MovingObjects.RestoreRow")]
public class RestoreRow : CollectWord
{
    public RestoreRow() { }

    public RestoreRow(int id)
        : base(id) { }

    /// <summary>Seconds to look at the row; 0 shows nothing.</summary>
    public virtual float ShowTime { get; set; } = 7;

    public static Bounds ShowBounds => new(0, 30);

    public override GameType GameType => GameType.Game12;

    /// <summary>The row is another one each time.</summary>
    public override bool ShuffleBoxPlace => true;

    public override void FitNumbers()
    {
        base.FitNumbers();
        ShowTime = ShowBounds.Fit(ShowTime);
    }

    public override float StartShow(Action toBoxes)
    {
        IsReady = ShowTime <= 0;
        if (!IsReady)
            toBoxes();
        return ShowTime;
    }

    public override void EndShow(Action toStartPlaces)
    {
        if (ShowTime > 0)
            toStartPlaces();
        IsReady = true;
    }
}
