using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>What it takes to care for living things.</summary>
public sealed record LifeServices(
    TimeProvider Clock,
    Random Random,
    Lazy<IRoomLife> Life,
    IChannelUI_Effects Effects,
    IPopUp PopUp
);
