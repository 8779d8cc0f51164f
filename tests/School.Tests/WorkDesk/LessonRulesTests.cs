using Xunit;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.School.Tests.WorkDesk;

public sealed class LessonRulesTests
{
    /// <summary>Solved (s), given up (g) or open (-), and which of them are locked.</summary>
    [Theory]
    [InlineData("s--", "..L", StudyMode.Serial)]
    [InlineData("g--", "..L", StudyMode.Serial)]
    [InlineData("s-s", "...", StudyMode.Serial)] // solved once, open for good
    [InlineData("s-s", "..L", StudyMode.Serial, true)] // not so in an additional programme
    [InlineData("---", ".LL", StudyMode.Serial)]
    [InlineData("---", "...", StudyMode.Easy)]
    [InlineData("---", "...", StudyMode.Easy, true)]
    public void GamesOpenOneByOne(string games, string locked, StudyMode mode, bool isAdditional = false)
    {
        var statuses = games
            .Select(game =>
                (uint)
                    new MiniGameStatus
                    {
                        WasCompleted = (byte)(game == 's' ? 1 : 0),
                        WasSkipped = (byte)(game == 'g' ? 1 : 0),
                    }
            )
            .ToList();
        Func<IReadOnlyList<uint>, int, StudyMode, bool> isLocked = isAdditional
            ? AdditionalLessonInfoView.IsLocked
            : LessonInfoView.IsLocked;
        var answers = games.Select((_, index) => isLocked(statuses, index, mode) ? 'L' : '.');
        Assert.Equal(locked, string.Concat(answers));
    }

    [Theory]
    [InlineData(5, 8, 62)] // halves go to the even neighbour
    [InlineData(7, 8, 88)]
    [InlineData(1, 3, 33)]
    public void ATestIsScored(int won, int games, int percent) =>
        Assert.Equal(percent, CongratulationPopupLogic.ScoreOf(won, games));
}
