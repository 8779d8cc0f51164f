using Autofac;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Window.Tests;

/// <summary>A scene that is nothing but a stage.</summary>
internal sealed class StageScene(Action<Zorvishek.Engine.Stage.Stage> build) : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder
            .Register(c =>
            {
                var stage = c.Resolve<Zorvishek.Engine.Stage.Stage>();
                build(stage);
                return new Shown(stage);
            })
            .SingleInstance();

    private sealed record Shown(Widget Content) : IHasContent;
}
