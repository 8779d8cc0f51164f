using Autofac;
using Xunit;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.Window.Tests;

public class FadeTests
{
    [Fact]
    public void TheSceneChangesBehindTheClosedCurtain() =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                var fade = screen.Run.Get<FadeLogic>();
                var closedFor = 0f;
                fade.LoadLevel("TryOut", actionAfterLoad: () => closedFor = fade.CurrentTime);

                screen.Step(seconds: 1.15);
                Assert.Equal("TryOutShell", screen.Run.Scenes.ActiveName);
                Assert.Throws<InvalidOperationException>(() => screen.PlaceOf("RabbitButton")); // covered

                screen.Step(seconds: 0.1);
                Assert.Equal("TryOut", screen.Run.Scenes.ActiveName);
                Assert.Equal("TryOutShell", fade.PreviousSceneName);
                Assert.InRange(closedFor, 1.18f, 1.25f);

                screen.Step(seconds: 0.25);
                screen.Click("CountButton");
            }
        );

    [Fact]
    public void NobodyWaitsTwiceForTheCurtain() =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                var fade = screen.Run.Get<FadeLogic>();
                var closed = fade.FadeInAsync();
                screen.Step(seconds: 1.15);
                Assert.False(closed.IsCompleted);
                screen.Step(seconds: 0.1);
                Assert.True(closed.IsCompleted);

                fade.LoadLevel("TryOut");
                screen.Step(seconds: 0.1);
                Assert.Equal("TryOut", screen.Run.Scenes.ActiveName);
            }
        );

    /// <summary>Whatever fails behind the curtain, the user gets a screen that works.</summary>
    [Theory]
    [InlineData("Nowhere", false)]
    [InlineData("Broken", false)]
    [InlineData("TryOutShell", true)]
    public void AFailureOpensTheCurtainAgain(string scene, bool actionThrows) =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                screen
                    .Run.Get<IFadeLogic>()
                    .LoadLevel(
                        scene,
                        actionAfterLoad: () =>
                        {
                            if (actionThrows)
                                throw new InvalidOperationException("The action failed.");
                        },
                        fadeOutAtEnd: false
                    );
                screen.Step(seconds: 3);
                screen.Click("RabbitButton");
                Assert.True(screen.Run.Get<PopUp>().IsActive);
            },
            services => services.RegisterScene<BrokenScene>("Broken")
        );

    [Fact]
    public void TheCurtainWaitsForTheSecondOfTwoQuickLoads() =>
        WholeShell.Run(
            "TryOut",
            screen =>
            {
                var fade = screen.Run.Get<IFadeLogic>();
                fade.LoadLevel("TryOutMedia");
                screen.Step(seconds: 0.5);
                fade.LoadLevel("TryOutShell");

                screen.Step(seconds: 1.1);
                Assert.Throws<InvalidOperationException>(() => screen.PlaceOf("PlayButton"));
                screen.Step(seconds: 0.5);
                screen.Click("RabbitButton");
            }
        );

    [Fact]
    public void ACurtainLeftClosedOpensInTheEnd() =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                var fade = screen.Run.Get<IFadeLogic>();
                fade.LoadLevel("TryOut", additive: true, fadeOutAtEnd: false);
                screen.Step(seconds: 5);
                Assert.True(screen.Shows("_rabbit"));

                fade.HideInstantly();
                screen.Step(seconds: 1);
                Assert.False(screen.Shows("_rabbit"));
                Assert.Equal("TryOutShell", screen.Run.Scenes.ActiveName);
            }
        );

    private sealed class BrokenScene : Module
    {
        protected override void Load(ContainerBuilder builder) =>
            builder.Register<object>(_ => throw new InvalidOperationException("No such picture.")).SingleInstance();
    }
}
