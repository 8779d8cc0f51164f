using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>Gets untidy, and wants cleaning.</summary>
public sealed class RoomMessable : RoomTendedObject
{
    private readonly IChannelUI_Effects _channelUI;

    /// <summary>What was untidy when the child came makes no show of it.</summary>
    private bool _wasChangedOnRoomEnter;

    public RoomMessable(int id, LifeServices services)
        : base(id, "Room_Item", "", services)
    {
        _channelUI = services.Effects;
        AddAnimation(new Cleaning(this));
    }

    public override string Sprite => RoomResources.MessSprite;

    public override RoomLifeType GetLifeType() => RoomLifeType.Messable;

    public override int GetSerializationVersion() => 5;

    public override void Tend()
    {
        AmplitudeService.LogEvent("Clean_Item");
        base.Tend();
        AnimateState(Cleaning.Name);
    }

    protected override void OnNeedShown()
    {
        if (_wasChangedOnRoomEnter)
            Splash();
        UpdateVisualState();
    }

    private void Splash()
    {
        if (RoomObject?.IsOnGrid() == true)
            Scene?.VFX?.Value.GetVFX("VFX_Splash_Volume")?.Play(default, RoomObject, null, null);
    }

    private void UpdateVisualState()
    {
        Show("clean", "mess");
        _wasChangedOnRoomEnter = true;
    }

    /// <summary>Foam hides the thing until it is clean.</summary>
    private sealed class Cleaning(RoomMessable target) : RoomLifeAnimation(target, Name)
    {
        public const string Name = "clean";
        private const float SecondsForAnimation = 3;

        public override void Play()
        {
            target.Splash();
            target._channelUI.Play(UI_Effects.General_13_18);
            Stop(SecondsForAnimation);
        }

        public override void Exit(RoomLifeAnimation? next) => target.UpdateVisualState();
    }
}
