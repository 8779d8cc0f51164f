using Zorvishek.Engine.World;
using Zorvishek.School.Core;
using Zorvishek.School.Portable;

namespace Zorvishek.School.Room;

/// <summary>Dries, and wants water.</summary>
public sealed class RoomFlower : RoomTendedObject
{
    public RoomFlower(int id, LifeServices services)
        : base(id, "Flower", "flower", services) => AddAnimation(new RoomFlowerWaterAnimation(this));

    public override string Sprite => RoomResources.WaterFlowerSprite;

    public override RoomLifeType GetLifeType() => RoomLifeType.Flower;

    public override int GetSerializationVersion() => 2;

    public override void Tend()
    {
        AmplitudeService.LogEvent("Water_Plants");
        base.Tend();
        AnimateState("water");
    }

    public void UpdateVisualState()
    {
        Show("normal", "dry");
        if (!IsMess)
            Sound("dry");
    }

    protected override void OnNeedShown() => UpdateVisualState();
}

/// <summary>The watering can pours. The flower revives when it is done, or when somebody takes the flower away.</summary>
public sealed class RoomFlowerWaterAnimation(RoomFlower flower) : RoomLifeAnimation(flower, "water")
{
    private const string Can = "leika";
    private const float PouringSeconds = 11;

    private Node? _can;

    public override void Play()
    {
        _can = flower.GetRoomObject()?.GetTransform()?.Find(Can);
        if (_can is not null)
        {
            _can.Active = true;
            _can.Animation?.PlayAnimationWithTagAsNew(Can, crossFade: 0);
        }
        Stop(_can is null ? 0 : PouringSeconds);
        flower.Sound("water");
    }

    public override void Exit(RoomLifeAnimation? next)
    {
        if (_can is not null)
            _can.Active = false;
        flower.UpdateVisualState();
    }
}
