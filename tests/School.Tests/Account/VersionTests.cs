/*
 * Checks that versions are compared part by part as numbers, where a missing part or one that is
 * no number counts as zero.
 */
using Xunit;
using Zorvishek.School.Account;

namespace Zorvishek.School.Tests.Account;

public sealed class VersionTests
{
    [Theory]
    [InlineData("2.3", "2.10", -1)] // numbers, not texts
    [InlineData("1.10", "1.9", 1)]
    [InlineData("2.3.0", "2.3", 0)]
    [InlineData("2.a", "2.0", 0)]
    [InlineData("1.9.9", "2", -1)]
    public void VersionsAreComparedPartByPart(string ours, string newest, int order) =>
        Assert.Equal(order, CheckVersionWindowBase.CompareVersions(ours, newest));
}
