using System.Globalization;
using Xunit;
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.Tests.Shell;

public sealed class AudioManagerTests : IDisposable
{
    private readonly AudioRig _rig = new();

    public void Dispose() => _rig.Dispose();

    /// <summary>
    /// What happens ("> desk in"), and what is heard so many seconds later, with its level ("0.5: desk-1 0.5").
    /// Music fades out within 1 s and in within 2 s; a phrase begins after 0.5 s of silence.
    /// </summary>
    public static TheoryData<string, string> Situations =>
        new()
        {
            {
                "a game over the desk has its own music, and the desk's begins anew afterwards",
                """
                    > desk in
                    1: desk-1 0.5
                    9: desk-1 1
                    > game in
                    0.5: desk-1 0.5
                    1.5: game 0.5
                    > game out
                    0.9: desk-1 0.2
                    2: desk-1 1
                    > desk out
                    1.1: silence
                    """
            },
            {
                "what lies below the top may go unheard",
                """
                    > desk in
                    > menu in
                    1.2: menu 0.6
                    > desk out
                    0.2: menu 0.7
                    """
            },
            {
                "a track ends 2 s early, a short one at its half",
                """
                    > desk in
                    97.9: desk-1 1
                    0.6: desk-1 0.5
                    2.6: desk-2 1
                    96.4: desk-2 0.5
                    1.7: desk-1 0.6
                    > desk out
                    > game in
                    2.55: game 1
                    0.55: game 0.5
                    """
            },
            {
                "the next track begins although the program halted at the end of one",
                """
                    > desk in
                    97.9: desk-1 1
                    > halt
                    0: silence
                    3.2: desk-2 1
                    """
            },
            {
                "the music makes room for the narrator and goes on where it was",
                """
                    > desk in
                    50: desk-1 1
                    > say Game3
                    0.4: desk-1 0.6
                    0.2: desk-1 0.4, task 1
                    2: task 1
                    1.3: desk-1 0.2
                    46.5: desk-1 1
                    0.7: desk-1 0.4
                    """
            },
            {
                "a phrase may begin with the child's name",
                """
                    > say Congratulation
                    0.6: friend 1
                    1: bravo 1
                    2: silence
                    """
            },
            {
                "phrases wait, unless they cut off the one before",
                """
                    > say Game3
                    > say Congratulation
                    > say Modal_2
                    3.6: silence
                    0.5: friend 1
                    > cut off with Game3
                    0.6: task 1
                    3.5: locked 1
                    """
            },
            {
                "an unbreakable phrase is spoken to its end",
                """
                    > say Modal_2
                    > hold on
                    > cut off with Game3
                    2.4: locked 1
                    0.7: task 1
                    > cut off with Modal_2
                    0.6: locked 1
                    """
            },
            {
                "a video silences music and narrator; both come back when all is over",
                """
                    > desk in
                    5: desk-1 1
                    > say Game3
                    1: task 1
                    > video on
                    0.5: task 0
                    > video off
                    0.5: task 1
                    1.9: desk-1 0.2
                    > video on
                    > say Game3
                    4: silence
                    > video off
                    2.5: desk-1 1
                    """
            },
            {
                "a voice that the parent switched off stays off after a video",
                """
                    > voice off
                    > video on
                    > video off
                    > say Game3
                    1: task 0
                    > voice on
                    0: task 1
                    """
            },
            {
                "clicks cut each other off, effects overlap",
                """
                    > click
                    0.5: click 1
                    > click
                    > pop
                    > tick
                    0.6: click 1, pop 1, tick 1
                    > sounds off
                    0: click 0, pop 0, tick 0
                    0.6: silence
                    """
            },
            {
                "the music waits in silence while a scene changes during a phrase",
                """
                    > desk in
                    5: desk-1 1
                    > say Game3
                    1.5: task 1
                    > game in
                    1.5: task 1
                    1.9: game 0.7
                    """
            },
        };

    [Theory]
    [MemberData(nameof(Situations))]
    public void EachSituationSoundsRight(string situation, string script)
    {
        foreach (var line in script.Split('\n', StringSplitOptions.TrimEntries))
        {
            if (line.StartsWith("> "))
            {
                Do(line[2..]);
                continue;
            }
            var (wait, heard) = line.Split(": ") is [var first, var second]
                ? (first, second)
                : throw new FormatException(line);
            _rig.Wait(double.Parse(wait, CultureInfo.InvariantCulture));
            var hears = _rig.Hear();
            Assert.True(heard == (hears == "" ? "silence" : hears), $"{situation}: heard {hears} instead of {line}");
        }
    }

    [Fact]
    public void WhoFollowsTheVoiceStaysSilentWithIt()
    {
        var isSilent = false;
        _rig.Narrator.OnMuteChanged = muted => isSilent = muted;
        _rig.Manager.Mute(ChannelType.Dictor, true);
        _rig.Video.PlaySound();
        _rig.Video.Stop();
        Assert.True(isSilent);
    }

    [Fact]
    public void WhoWaitsForAPhraseAlwaysGoesOn()
    {
        var ended = new List<string>();
        _rig.Narrator.IsDictorUnbreakable = true; // as a game does before its verdict
        _rig.Narrator.Play(AudioDictors.WrongReplicas, true, () => ended.Add("no recording"));
        Assert.False(_rig.Narrator.IsDictorUnbreakable);
        _rig.Narrator.Play(new SoundData(), true, () => ended.Add("no file"));

        // the end of a phrase may begin the next one
        _rig.Narrator.Play(
            AudioDictors.Modal_2,
            false,
            () =>
            {
                ended.Add("locked");
                _rig.Narrator.Play(AudioDictors.Game3, true, () => ended.Add("task"));
            }
        );
        _rig.Wait(1);
        _rig.Narrator.Stop();
        _rig.Wait(1);
        Assert.Equal("task 1", _rig.Hear());
        _rig.Wait(3);
        Assert.Equal(["no recording", "no file", "locked", "task"], ended);
    }

    [Fact]
    public void TheChildIsCalledByItsOwnName()
    {
        var name = new VoicedName();
        name.Sounds[NameVariants.Main].SetPath(_rig.MakeSound("zoya", 1));
        var task = new SoundData();
        task.SetPath(_rig.MakeSound("find the cat", 2));
        _rig.NameTheChild(name);

        _rig.Narrator.PlayNameAndSound(task);
        _rig.Wait(0.6);
        Assert.Equal("zoya 1", _rig.Hear());
        _rig.Wait(1);
        Assert.Equal("find the cat 1", _rig.Hear());

        _rig.Narrator.Play(AudioDictors.Congratulation, true); // in a tone that was never recorded
        _rig.Wait(0.6);
        Assert.Equal("friend 1", _rig.Hear());
    }

    private void Do(string what)
    {
        switch (what.Split(' '))
        {
            case [var place, "in"]:
                _rig.Enter(Place(place));
                break;
            case [var place, "out"]:
                _rig.Leave(Place(place));
                break;
            case ["say", var phrase]:
                _rig.Narrator.Play(Enum.Parse<AudioDictors>(phrase), breakCurrentDictor: false);
                break;
            case ["cut", "off", "with", var phrase]:
                _rig.Narrator.Play(Enum.Parse<AudioDictors>(phrase), breakCurrentDictor: true);
                break;
            case ["hold", "on"]:
                _rig.Narrator.IsDictorUnbreakable = true;
                break;
            case ["video", var state]:
                if (state == "on")
                    _rig.Video.PlaySound();
                else
                    _rig.Video.Stop();
                break;
            case ["voice", var state]:
                _rig.Manager.Mute(ChannelType.Dictor, state == "off");
                break;
            case ["sounds", var state]:
                _rig.Manager.Mute(ChannelType.Buttons, state == "off");
                _rig.Manager.Mute(ChannelType.UI_Effects, state == "off");
                break;
            case ["halt"]:
                _rig.Halt(seconds: 5);
                break;
            case ["click"]:
                _rig.Buttons.Play(AudioButtons.SimpleBtn);
                break;
            case ["pop"]:
                _rig.Effects.Play(UI_Effects.BallBurst);
                break;
            case ["tick"]:
                _rig.Effects.Play(UI_Effects.AddTicket);
                break;
            default:
                throw new FormatException(what);
        }
    }

    private static AudioBackground Place(string name) =>
        name switch
        {
            "menu" => AudioBackground.MainMenu,
            "game" => AudioBackground.MiniGames,
            _ => AudioBackground.ZazoDuvaZado,
        };
}
