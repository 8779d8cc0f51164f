using Myra.Graphics2D.UI;

namespace Zorvishek.Engine.Frames;

// A component implements only the moments it needs. The constructor is the earliest one; the end is IDisposable.

/// <summary>All components of the scene exist and have their services.</summary>
public interface ICreated
{
    void OnCreated();
}

/// <summary>Right before the component's first frame, after whoever loaded the scene was told.</summary>
public interface IStarted
{
    void OnStarted();
}

public interface IFrameStep
{
    void OnFrame();
}

/// <summary>Called every <see cref="FrameTimes.FixedStep"/> seconds, none or several times a frame.</summary>
public interface IFixedStep
{
    void OnFixedStep();
}

/// <summary>The program goes to the background and returns.</summary>
public interface IPausable
{
    void OnPaused();
    void OnResumed();
}

/// <summary>A component with something to show: it is put into the layer of its scene, later ones above earlier ones.</summary>
public interface IHasContent
{
    Widget Content { get; }
}
