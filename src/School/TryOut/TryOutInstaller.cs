/*
 * Registers what the try-out scenes for forms and for single stages need. TryOutStageInstaller
 * adds the stage type it is given together with the page links, and its heirs name that type or
 * add further services.
 */
using Autofac;
using Zorvishek.Engine.Stage;
using Zorvishek.School.Drawing;

namespace Zorvishek.School;

public sealed class TryOutInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<TryOutForms>().SingleInstance();
        builder.RegisterType<TryOutPages>().SingleInstance();
    }
}

/// <summary>One stage alone: <c>--scene TryOutBoard</c>, <c>TryOutPaint</c>, <c>TryOutParty</c>.</summary>
public abstract class TryOutStageInstaller<T> : Module
    where T : notnull
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<T>().SingleInstance();
        builder.RegisterType<TryOutPages>().SingleInstance();
    }
}

public sealed class TryOutBoardInstaller : TryOutStageInstaller<TryOutBoard>;

public sealed class TryOutPaintInstaller : TryOutStageInstaller<CanvasTextureTest>
{
    protected override void Load(ContainerBuilder builder)
    {
        // One Stage is shared by all who ask for it, while CanvasTexture below has no such scope
        // and is made anew for each request.
        builder.RegisterType<Stage>().SingleInstance();
        builder.RegisterType<CanvasTexture>();
        // Adds CanvasTextureTest and the page links. Without this call the override would leave
        // both unregistered.
        base.Load(builder);
        builder.RegisterType<RuntimePerformance>().SingleInstance();
    }
}

public sealed class TryOutPartyInstaller : TryOutStageInstaller<TryOutParty>;
