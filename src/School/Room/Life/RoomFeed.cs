namespace Zorvishek.School.Room;

/// <inheritdoc cref="IRoomFeed"/>
public sealed class RoomFeed(int feedType, string animationName, string storeIcon, int cost) : IRoomFeed
{
    private int _feedType = feedType;
    private int _cost = cost;
    private int _count;

    public int GetFeedType() => _feedType;

    public string GetAnimationName() => animationName;

    public int GetCost() => _cost;

    public string GetStoreIconName() => storeIcon;

    public string GetStoreIcon() => RoomResources.FindSprite(storeIcon);

    public int GetCount() => _count;

    public void SetCost(int newCost) => _cost = newCost;

    public void SetFeedType(int newFeedType) => _feedType = newFeedType;

    public void Add() => _count++;

    public void Sub() => _count = _count > 0 ? _count - 1 : _count;

    public void Set(int value) => _count = value;
}
