/*
 * Plays real films through VideoPlayer and checks its clock, its events and the picture on its
 * surface. Open takes the player from the container, ties its events to _heard, sets the address
 * and calls Prepare before the test body runs. A body therefore begins while the film is still
 * opening, and mostly waits for Length to rise above 0 first. Sound and picture run in real time,
 * so limits on Time allow for the time that has really passed.
 */
using System.Diagnostics;
using Autofac;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Xunit;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Storage;
using Zorvishek.Engine.Video;
using Zorvishek.School.Tests;

namespace Zorvishek.Window.Tests;

/// <summary>Videos play in their own time, so these tests wait for what happens instead of stepping to it.</summary>
public sealed class VideoPlayerTests : IDisposable
{
    private readonly DataFolder _data = new(Directory.CreateTempSubdirectory("video").FullName);
    /// <summary>
    /// Filled by the handlers in Open. Entries stay until a test clears them, so a wait for a
    /// second "frame" or "prepared" needs a Clear before it, or it is over at once.
    /// </summary>
    private readonly List<string> _heard = [];

    private static string Video => Assets.At("videos", "try-out.mp4");

    public void Dispose() => TestFolder.Delete(_data.FullPath);

    [Fact]
    public void AVideoPlaysToItsEndAndAgainFromTheStart() =>
        Open(
            Video,
            (screen, video) =>
            {
                screen.Until(() => video.Length > 0);
                Assert.Equal(new Point(640, 360), video.Size);
                Assert.Equal(6, video.Length, tolerance: 0.2);

                video.Time = 2.5;
                // Measures how long the wait really took, so that a slow machine does not fail the
                // range below: after 2 seconds the upper limit is 5.
                var sincePlay = Stopwatch.StartNew();
                video.Play();
                screen.Until(() => video.IsPlaying && _heard.Contains("frame"));
                Assert.InRange(video.Time, 2.4, 3 + sincePlay.Elapsed.TotalSeconds);
                var colours = new Color[640 * 360];
                video.Surface!.GetData(colours);
                // A blank or one-coloured surface would also be filled; over a hundred colours
                // mean a real picture.
                Assert.True(colours.Distinct().Count() > 100);

                screen.Until(() => _heard.Contains("ended"));
                Assert.False(video.IsPlaying);
                // At the end the clock stands exactly at the length, and setting it to 0 must show
                // at once, before Play.
                Assert.Equal(video.Length, video.Time);
                video.Time = 0;
                Assert.Equal(0, video.Time);
                sincePlay.Restart();
                video.Play();
                screen.Until(() => video.IsPlaying);
                Assert.InRange(video.Time, 0, 0.5 + sincePlay.Elapsed.TotalSeconds);

                _heard.Clear();
                video.Prepare(); // another film does not begin with the last picture of this one
                screen.Until(() => _heard.Contains("prepared"));
                video.Surface!.GetData(colours);
                // The default colour has four zero bytes, so the old picture must be wiped
                // entirely.
                Assert.All(colours, colour => Assert.Equal(default, colour));
            }
        );

    /// <summary>It would take the whole process with it.</summary>
    [Fact]
    public void AProgramMayEndWhileAVideoOpens() =>
        Open(
            Video,
            (screen, video) =>
            {
                // The pause grows from 0 to 190 ms, so that the library is disposed at different
                // moments of the opening.
                for (var wait = 0; wait < 20; wait++)
                {
                    var library = new VideoLibrary();
                    using var opening = new VideoPlayer(
                        library,
                        screen.Run.Get<MainThread>(),
                        screen.Run.Get<GraphicsDevice>()
                    )
                    {
                        Url = Video,
                    };
                    opening.Prepare();
                    Thread.Sleep(wait * 10);
                    // The library goes before the player, which is disposed only at the end of the
                    // round and has to bear that order.
                    library.Dispose();
                    opening.Prepare(); // its worker was late
                }
                screen.Until(() => video.Length > 0);
            }
        );

    /// <summary>
    /// The film is given as a file URI here and as a plain path in other tests, so both forms must
    /// open.
    /// </summary>
    [Fact]
    public void APauseHoldsTheTimeAndStopIsSilent() =>
        Open(
            new Uri(Video).AbsoluteUri,
            (screen, video) =>
            {
                screen.Until(() => video.Length > 0);
                video.Play();
                video.Pause(); // before it really played
                screen.Until(() => _heard.Contains("frame"));
                // The pause may take hold late. The condition repeats until two readings 300 ms
                // apart are equal.
                screen.Until(() =>
                {
                    var time = video.Time;
                    Thread.Sleep(300);
                    screen.Step();
                    return video.Time == time;
                });
                Assert.False(video.IsPlaying);
                Assert.InRange(video.Time, 0, 5); // it was not the end that held it

                video.Play();
                screen.Until(() => video.IsPlaying);
                // A pause of the whole program halts a playing film, and Resume sets it going
                // again without a call of Play.
                screen.Run.Pause(); // the window was minimised
                screen.Until(() => !video.IsPlaying);
                screen.Run.Resume();
                screen.Until(() => video.IsPlaying);

                // Leaves about 0.2 seconds of the film, so without Stop it would end within the
                // sleep of half a second and be heard.
                video.Time = 5.8;
                video.Play();
                video.Stop();
                Thread.Sleep(500);
                screen.Step();
                Assert.DoesNotContain("ended", _heard);
                Assert.Equal(0, video.Time);
            }
        );

    /// <summary>
    /// An empty address, a missing file, a file that is no film, a server that is not expected to
    /// answer, and a capture device in place of a film.
    /// </summary>
    public static TheoryData<string> Unplayable =>
        [
            "",
            "no such file.mp4",
            Assets.At("sounds", "sounds.csv"),
            "http://127.0.0.1:9/video.mp4",
            "v4l2:///dev/video0",
        ];

    [Theory]
    [MemberData(nameof(Unplayable))]
    public void WhatCannotPlaySaysSo(string url) =>
        Open(
            url,
            (screen, _) =>
            {
                screen.Until(() => _heard.Count > 0);
                // The failure is the first thing heard: no "prepared" may come before it.
                Assert.StartsWith("failed", Assert.Single(_heard));
            }
        );

    [Fact]
    public void AVideoThatBreaksOffDidNotEnd()
    {
        var half = _data.At("half.mp4");
        // Cut after 40,000 bytes, the file may fail at once or open and break off in play. The
        // waits below accept both, but not an "ended".
        File.WriteAllBytes(half, File.ReadAllBytes(Video).AsSpan(0, 40_000).ToArray());
        Open(
            half,
            (screen, video) =>
            {
                screen.Until(() => _heard.Count > 0 || video.Length > 0);
                if (video.Length > 0)
                    video.Play();
                screen.Until(() => _heard.Any(h => h.StartsWith("failed")));
                Assert.DoesNotContain("ended", _heard);
            }
        );
    }

    [Fact]
    public void AStoppedVideoGivesItsFramesBack() =>
        Open(
            Assets.At("videos", "intro.mp4"), // its frames are large beside what else the process pins
            (screen, video) =>
            {
                screen.Until(() => video.Length > 0);
                // Bytes of one picture at four a pixel; 640 by 360 would give 921,600.
                var frame = video.Size.X * video.Size.Y * 4;
                var before = PinnedBytes();
                for (var showing = 0; showing < 4; showing++)
                {
                    _heard.Clear();
                    video.Play();
                    screen.Until(() => _heard.Contains("frame"));
                    // Shows that the measure does see the frames; otherwise the last check would
                    // pass for nothing.
                    Assert.True(PinnedBytes() >= 2 * frame);
                    video.Stop();
                }
                // If the showings kept their frames, the sum would stay above this limit. It is a
                // wait because the frames may be given back a little after Stop.
                screen.Until(() => PinnedBytes() < before + 2 * frame);
            }
        );

    /// <summary>The later pictures of a film build on its first one.</summary>
    [Fact]
    public void AfterAHaltOfTheMachineTheFilmGoesOnFromTheLastPictureAndWhole() =>
        Open(
            Video,
            (screen, video) =>
            {
                screen.Until(() => video.Length > 0);
                video.Play();
                screen.Until(() => _heard.Contains("frame"));
                var seen = video.Time;
                // The shell is a process of its own, so it goes on while this one is stopped and
                // can wake it 1.5 seconds later.
                var halt = $"kill -STOP {Environment.ProcessId}; sleep 1.5; kill -CONT {Environment.ProcessId}";
                using (var shell = Process.Start("sh", ["-c", halt]))
                    shell.WaitForExit();
                screen.Step();
                // A clock that ran on through the halt would be about 1.5 seconds ahead and fall
                // outside.
                Assert.InRange(video.Time, seen - 0.5, seen + 0.5);
                Assert.True(video.IsPlaying); // who presses the pause now means it

                var drawn = 0;
                var last = new Color[640 * 360];
                var colours = new Color[640 * 360];
                // Counts changes of the picture. The two buffers swap roles after each reading, so
                // last holds the newest picture when the wait ends.
                screen.Until(() =>
                {
                    video.Surface!.GetData(colours);
                    if (!colours.SequenceEqual(last))
                        drawn++;
                    (last, colours) = (colours, last);
                    return drawn > 10 && video.Time > 3;
                });
                // Pictures decoded without the one they build on tend to come out mid-grey. A
                // pixel counts if its three distances from 128 add up to less than 20: (130, 125,
                // 133) gives 10. A tenth of the picture may be so.
                var grey = last.Count(c => Math.Abs(c.R - 128) + Math.Abs(c.G - 128) + Math.Abs(c.B - 128) < 20);
                Assert.InRange(grey, 0, last.Length / 10);
            }
        );

    /// <summary>Frames lie where the collector moves nothing.</summary>
    private static long PinnedBytes()
    {
        // The figures below describe the last full collection, so one is forced first.
        GC.Collect();
        // Index 4 is the pinned object heap, after generations 0 to 2 and the large objects. Free
        // gaps are taken off its size.
        var pinned = GC.GetGCMemoryInfo(GCKind.FullBlocking).GenerationInfo[4];
        return pinned.SizeAfterBytes - pinned.FragmentationAfterBytes;
    }

    private void Open(string url, Action<ScreenDriver, VideoPlayer> test) =>
        ScreenTest.Run(
            new Empty(),
            screen =>
            {
                // The handlers are attached before Url and Prepare, so that not even an early
                // failure is missed.
                var video = screen.Get<VideoPlayer>();
                video.Prepared += () => _heard.Add("prepared");
                video.FirstFrame += () => _heard.Add("frame");
                video.Ended += () => _heard.Add("ended");
                video.Failed += why => _heard.Add("failed: " + why);
                video.Url = url;
                video.Prepare();
                test(screen, video);
            },
            services => services.RegisterModule(new DeviceInstaller(_data, DeviceProfile.Tablet))
        );

    private sealed class Empty : Module;
}
