/*
 * Pins down the curtain that hides the screen while scenes change: when it closes, when the scene
 * is swapped behind it and who may open it again. The tests step the clock to just before and just
 * after the moment the curtain is shut, which lies between 1.15 and 1.25 seconds after the start.
 * A covered widget makes PlaceOf throw, while Click on a button proves that the screen is free
 * again. FadeIn and ShowLoadWheel hand out holds, and the cover stays until the last of them is
 * disposed.
 */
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
                var load = fade.LoadLevel("TryOut");

                // The curtain already covers the button but is not fully shut, so the old scene
                // must still be the active one.
                screen.Step(seconds: 1.15);
                Assert.Equal("TryOutShell", screen.Run.Scenes.ActiveName);
                Assert.Throws<InvalidOperationException>(() => screen.PlaceOf("RabbitButton")); // covered

                screen.Step(seconds: 0.1);
                Assert.Equal("TryOut", screen.Run.Scenes.ActiveName);
                Assert.Equal("TryOutShell", fade.PreviousSceneName);
                // The window is stepped by this same thread, so Result is read only once enough
                // frames have passed for the load to end.
                Assert.True(load.Result);

                // About 1.7 seconds after the start the curtain has opened far enough for a click
                // to reach the new scene.
                screen.Step(seconds: 0.45);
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
                // A tenth of a second is enough because the curtain is shut already; closing it
                // anew would take over a second.
                screen.Step(seconds: 0.1);
                Assert.Equal("TryOut", screen.Run.Scenes.ActiveName);
            }
        );

    /// <summary>Whatever fails behind the curtain, the user gets a screen that works.</summary>
    [Theory]
    [InlineData("Nowhere", "No scene is called 'Nowhere'")]
    [InlineData("Broken", "No such picture.")]
    public void AFailureOpensTheCurtainAgain(string scene, string fault) =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                var load = screen.Run.Get<IFadeLogic>().LoadLevel(scene);
                screen.Step(seconds: 3);
                // A failed load ends with false instead of throwing, so callers have to look at
                // the result.
                Assert.False(load.Result);
                screen.Click("RabbitButton");
                Assert.True(screen.Run.Get<PopUp>().IsActive);
                // Takes the logged exception off the list of faults; left there, it would fail the
                // test when the run ends.
                ScreenTest.ExpectFault(fault);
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
                // Comes while the curtain is still closing for the first load. At 1.6 seconds the
                // screen must still be covered, and at 2.1 the second scene must take clicks.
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
                var forgotten = fade.FadeIn();
                // Even a load that finishes does not open the curtain while somebody else holds
                // it. Being additive, it also leaves TryOutShell the active scene.
                fade.LoadLevel("TryOut", additive: true);
                screen.Step(seconds: 5);
                Assert.True(screen.Shows("_rabbit"));

                fade.HideInstantly();
                screen.Step(seconds: 1);
                Assert.False(screen.Shows("_rabbit"));
                Assert.Equal("TryOutShell", screen.Run.Scenes.ActiveName);

                using var next = fade.FadeIn();
                // HideInstantly has made this hold void, so disposing it must not count against
                // the new one taken above.
                forgotten.Dispose(); // too late to free anybody
                screen.Step(seconds: 1);
                Assert.True(screen.Shows("_rabbit"));
            }
        );

    /// <summary>The first of two to end must not free the screen for both.</summary>
    [Fact]
    public void TheScreenIsFreeWhenNobodyHoldsIt() =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                var fade = screen.Run.Get<IFadeLogic>();
                var wheel = screen.Run.Get<ILoadWheel>();
                // Curtain and wheel must keep the same rule, so both run through the same steps,
                // each with the widget that shows it is up.
                foreach (
                    var (hold, cover) in new[]
                    {
                        (fade.FadeIn, "_rabbit"),
                        ((Func<IDisposable>)(() => wheel.ShowLoadWheel()), "basePanel"),
                    }
                )
                {
                    var (first, second) = (hold(), hold());
                    screen.Step(seconds: 1);
                    first.Dispose();
                    // If a second Dispose counted, it would use up the other hold and free the
                    // screen too early.
                    first.Dispose(); // twice counts once
                    screen.Step(seconds: 1);
                    Assert.True(screen.Shows(cover));
                    second.Dispose();
                    screen.Step(seconds: 1);
                    Assert.False(screen.Shows(cover));
                }
            }
        );

    private sealed class BrokenScene : Module
    {
        /// <summary>
        /// Autofac runs the lambda only when the object is resolved, so registration succeeds and
        /// the failure comes while the scene is being opened.
        /// </summary>
        protected override void Load(ContainerBuilder builder) =>
            builder.Register<object>(_ => throw new InvalidOperationException("No such picture.")).SingleInstance();
    }
}
