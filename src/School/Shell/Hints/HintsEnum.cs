namespace Zorvishek.School.Shell;

/// <summary>What a hint shows the child to do.</summary>
public enum HintsEnum
{
    Empty,
    OpenLesson,
    OpenGame,
    OpenRoom,
    OpenStore,
    OpenCategory,
    SelectItem,
    ButItem,
    MoveItem,
    TurnItem,
    PlaceItem,
    QuitRoom,
    PopBubble,

    /// <summary>A finger that stays on a thing picks it up.</summary>
    HoldItem,
}
