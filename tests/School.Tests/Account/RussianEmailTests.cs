/*
 * Checks that an address is judged by the end of its domain: letter case and a closing dot don't
 * matter, and .рф counts in its xn-- form too.
 */
using Xunit;
using Zorvishek.School.Account;

namespace Zorvishek.School.Tests.Account;

public class RussianEmailTests
{
    [Theory]
    [InlineData("mama@mail.RU", true)]
    [InlineData("мама@почта.рф.", true)]
    [InlineData("mama@xn--80a1acny.xn--p1ai", true)]
    [InlineData("mama@example.com", false)]
    [InlineData("mama.ru", false)] // no address at all
    [InlineData("mama@.ru@", false)]
    public void RussianAddressesAreKnownByTheirEnd(string email, bool expected) =>
        Assert.Equal(expected, RussianEmailRule.IsRussianEmailDomain(email));
}
