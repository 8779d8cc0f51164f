using Xunit;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Tests.Shell;

public class NumericalCaseTests
{
    [Theory]
    [InlineData("задание", 1, 21, 101, -1)]
    [InlineData("задания", 2, 4, 34, 1002)]
    [InlineData("заданий", 0, 5, 11, 12, 14, 20, 111, 112, -11)]
    public void WordsFollowTheirNumber(string word, params int[] numbers) =>
        Assert.All(
            numbers,
            number => Assert.Equal(word, NumericalCaseDefinition.GetCase(number, ["задание", "задания", "заданий"]))
        );
}
