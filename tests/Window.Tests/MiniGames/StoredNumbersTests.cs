using System.Collections;
using System.Reflection;
using Xunit;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Programme;

namespace Zorvishek.Window.Tests;

/// <summary>
/// Whatever numbers staff once stored with a game, a child sees it and wins it. Kinds that are alike stand together, and
/// each of them gets another number.
/// </summary>
public sealed class StoredNumbersTests
{
    /// <summary>Sliders, and what is no number of the record.</summary>
    private static readonly string[] s_notTyped =
    [
        nameof(DrawLetter.MinFieldStatus),
        nameof(DrawLetter.MinCorrectFieldsFilling),
        nameof(DrawLetter.MinWideImagePointsFilling),
        nameof(CollectWord.ItemCount),
        nameof(MiniGame.AttemptsCount),
        nameof(MiniGame.ID),
    ];

    private static readonly float[] s_numbers = [0, 100_000, -7000];

    public static TheoryData<string, float> Kinds =>
        [
            .. GamesInstaller
                .Kinds.Select(kind => kind.SceneName)
                .Where(scene => scene != "StandInGame")
                .Select((scene, i) => (scene, s_numbers[i % s_numbers.Length])),
        ];

    [Theory]
    [MemberData(nameof(Kinds))]
    public void TheGameIsSeenAndWon(string scene, float number)
    {
        var game = GamesInstaller.Kinds.Single(kind => kind.SceneName == scene).Sample();
        Spoil(game, number);
        if (game is Karaoke)
            game.SoundHint = new() { Frequency = 100, SamplesLength = 1000 };

        PlayedGame.Run(
            game,
            (screen, play) =>
            {
                screen.Step(seconds: 1);
                ChangingWindowTests.AssertInReach(screen, play);
                foreach (var _ in ChangingWindowTests.Play(screen, play)) { }
                if (play.Game.showReady)
                    screen.Click("CheckResultButton");
                screen.Until(() => play.Around.Progress.Stored.Count > 0);
                play.LetNarratorEnd();
                Assert.Equal([true], play.Ended);
            }
        );
    }

    /// <summary>Everything of the record that staff type, and one of each list.</summary>
    private static void Spoil(object record, float number)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public;
        foreach (var member in record.GetType().GetFields(own).Where(field => !s_notTyped.Contains(field.Name)))
            member.SetValue(record, Spoilt(member.FieldType, member.GetValue(record), number));
        foreach (
            var member in record
                .GetType()
                .GetProperties(own)
                .Where(property => property.SetMethod?.IsPublic == true && !s_notTyped.Contains(property.Name))
        )
            member.SetValue(record, Spoilt(member.PropertyType, member.GetValue(record), number));
    }

    private static object? Spoilt(Type type, object? value, float number)
    {
        if (type == typeof(float))
            return number;
        if (type == typeof(int))
            return (int)number;
        if (type == typeof(Vector2store))
            return new Vector2store(number, number);
        if (value is IList { Count: > 0 } list && list[0] is Vector2store or Balloon or KarNode)
        {
            if (list[0] is Vector2store)
                list[0] = new Vector2store(number, number);
            else
                Spoil(list[0]!, number);
        }
        return value;
    }
}
