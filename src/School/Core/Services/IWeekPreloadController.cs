namespace Zorvishek.School.Core;

/// <summary>Brings whole weeks to the device. Progress is <see cref="LoadedSteps"/> of <see cref="TotalSteps"/>.</summary>
public interface IWeekPreloadController : IDisposable
{
    event Action? WeeksPreloadBegan;
    event Action? WeekPreloadBegun;
    event Action? WeekPreloadEnded;

    /// <summary>The game that was asked for does not come: it was stopped, or it failed and a message says so.</summary>
    event Action? WeekPreloadFailed;
    event Action? WeeksPreloadEnded;
    event Action? StepChanged;
    event Action? StepAdded;

    /// <summary>A child waits for the game that it has tapped.</summary>
    bool IsPreparingGame { get; }

    int TotalSteps { get; }
    int LoadedSteps { get; }

    void StopPreload();
}
