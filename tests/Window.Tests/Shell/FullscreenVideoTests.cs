/*
 * Plays real films in the full-screen player and checks its controls, the place it reports and the
 * way it ends. Open starts the TryOut scene with the school's services, a temporary data folder
 * and a chosen server address. Films run in real time while the window's clock is stepped by hand,
 * so the tests wait with Until for a picture or an icon instead of counting steps. Init reports
 * the place in the film through a callback, and the tasks of Init and LoadVideo end with a
 * VideoEnd.
 */
using Autofac;
using Xunit;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Storage;
using Zorvishek.School;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.Tests;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

public sealed class FullscreenVideoTests : IDisposable
{
    /// <summary>A film that is to begin in its middle begins with the picture that stands there, some milliseconds earlier.</summary>
    private const float Start = 0.499f;

    /// <summary>
    /// xUnit makes a new instance for each test, so each has its own folder. Open returns only
    /// after the run has ended, so Dispose deletes it when the run no longer writes there.
    /// </summary>
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("video");

    private static string Film => Assets.At("videos", "try-out.mp4");

    /// <summary>Films play in real time: this one does not end before a slow machine has done a test's steps.</summary>
    private static string LongFilm => Assets.At("videos", "parents.mp4");

    public void Dispose() => TestFolder.Delete(_folder.FullName);

    [Fact]
    public void TheControlsLeaveAndTheVideoTellsWhereItStopped() =>
        Open(screen =>
        {
            var (player, audio) = (screen.Get<FullscreenVideoPopup>(), screen.Get<IAudioManager>());
            // Lies outside the range of 0 to 1, so the checks below fail if the callback was never
            // called.
            var place = -1f;
            var playing = player.Init(LongFilm, videoSliderValue: 0.5f, value => place = value);
            screen.Until(() => screen.Find<PictureBox>("VideoSurface").Surface is not null);
            Assert.True(audio.isMutedChanel(ChannelType.Dictor));

            screen.Frame = 0.25; // on a busy machine the film may end before many short ones are drawn
            var played = 0.0;
            screen.Until(() =>
            {
                // The icon shows what a press would do, so icon-pause means that the film is
                // running. Only such frames count towards the 3 seconds after which the controls
                // hide.
                if (screen.Find<PressButton>("Play_Pause_Button").Icon == "icon-pause")
                    played += screen.Frame;
                return !screen.Shows("UpperContent");
            });
            Assert.Equal(3, played, tolerance: screen.Frame);
            screen.Click("VideoSurface");
            Assert.True(screen.Shows("UpperContent"));
            screen.Click("Play_Pause_Button");
            screen.Until(() => screen.Find<PressButton>("Play_Pause_Button").Icon == "icon-play");
            // Longer than the 3 seconds that hide the controls of a running film.
            screen.Step(seconds: 4);
            Assert.True(screen.Shows("UpperContent")); // nothing else tells how the film goes on

            screen.Run.Pause();
            // Pausing the program is enough to report the place; it must not wait for the player
            // to close.
            Assert.InRange(place, Start, 0.99f);
            screen.Run.Resume();

            // Reset, so that the value checked below can only come from the skip.
            place = -1;
            screen.Click("Skip_Button");
            Assert.Equal(VideoEnd.Skipped, playing.Result);
            Assert.InRange(place, Start, 0.99f);
            Assert.False(audio.isMutedChanel(ChannelType.Dictor) || screen.Shows("FullscreenVideo"));
        });

    [Fact]
    public void AFilmThatComesWhileNobodyLooksWaits() =>
        Open(screen =>
        {
            var place = -1f;
            screen.Get<FullscreenVideoPopup>().Init(LongFilm, videoPausedOrStopped: value => place = value);
            screen.Run.Pause();
            screen.Until(() => screen.Find<PictureBox>("VideoSurface").Surface is not null);
            // Real time has to pass here: a film wrongly started during the pause would be running
            // by now, and the icon would show it.
            Thread.Sleep(1000); // films play in real time
            screen.Step();
            Assert.Equal("icon-play", screen.Find<PressButton>("Play_Pause_Button").Icon);

            screen.Run.Resume();
            screen.Until(() => screen.Find<PressButton>("Play_Pause_Button").Icon == "icon-pause");
            place = -1;
            foreach (var button in new[] { "VideoSurface", "Skip_Button" })
            {
                screen.Press(screen.PlaceOf(button));
                // Again longer than the 3 seconds, this time with the finger held down; the
                // release must still count as a click on the button.
                screen.Step(seconds: 4); // they don't go away under a slow finger
                screen.Release();
            }
            Assert.InRange(place, 0, 0.5f);
        });

    [Fact]
    public async Task WhateverTheLinkThePlayerCloses()
    {
        await using var server = await SampleSchool.Start(new() { DataFolder = _folder.FullName });
        var site = server.Address.GetLeftPart(UriPartial.Authority);
        Open(
            screen =>
            {
                var player = screen.Get<FullscreenVideoPopup>();
                // One player takes all the links in turn, so each ending must also leave it fit
                // for the next film.
                foreach (
                    var (link, end) in new[]
                    {
                        (Film, VideoEnd.Watched),
                        ($"{site}/files/videos/101.mp4", VideoEnd.Skipped),
                        ("https://vimeo.example/101", VideoEnd.Skipped),
                        ("https://vimeo.example/999999", VideoEnd.Failed), // the host doesn't know it
                        ($"{site}/files/videos/999999.mp4", VideoEnd.Failed),
                        (Assets.At("settings", "servers.json"), VideoEnd.Failed),
                        ("", VideoEnd.Failed),
                    }
                )
                {
                    var playing = player.LoadVideo(link);
                    // Only these films are stopped by hand; the watched one runs to its end, and
                    // the failing ones must close without any click.
                    if (end == VideoEnd.Skipped)
                    {
                        screen.Until(() => screen.TryFind<PictureBox>("VideoSurface")?.Surface is not null);
                        screen.Click("Skip_Button");
                    }
                    screen.Until(() => playing.IsCompleted);
                    // The link is on both sides only so that a failure names it.
                    Assert.Equal((link, end), (link, playing.Result));
                    Assert.False(screen.Shows("FullscreenVideo") || screen.Shows("basePanel"));
                }
            },
            site
        );
    }

    private void Open(Action<ScreenDriver> test, string site = "http://127.0.0.1:9") =>
        ScreenTest.Run(
            "TryOut",
            test,
            services =>
            {
                services.RegisterModule(new SchoolInstaller(new DataFolder(_folder.FullName), DeviceProfile.Tablet));
                var settings = ApiSettings.Load(Assets.At("settings"));
                settings.ServerUrl = site;
                // Registered after the installer, since Autofac hands out the latest registration
                // of a type.
                services.RegisterInstance(settings);
            }
        );
}
