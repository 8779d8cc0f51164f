using Zorvishek.Engine.Frames;

namespace Zorvishek.School.WorkDesk;

/// <summary>Begins a visit to the desk.</summary>
public sealed class LoadingPanel(TutorialsScreen tutorials) : IStarted
{
    public void OnStarted() => tutorials.ShowUnlessSeen();
}
