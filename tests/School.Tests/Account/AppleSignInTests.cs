/*
 * Plays signing in with an Apple account against a test household. Each attempt builds a new view
 * state through SignIn, while the household keeps the session and the API between them. The nested
 * Apple class stands for the platform and returns whatever account the test has put into it.
 */
using Xunit;
using Zorvishek.School.Account;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.Tests.Home;

namespace Zorvishek.School.Tests.Account;

public class AppleSignInTests
{
    /// <summary>Whom the school doesn't know gets an account, and finds it again.</summary>
    [Fact]
    public Task ThePlatformsAccountOpensOneHere() =>
        Household.Play(async home =>
        {
            var apple = new Apple { Account = new("a1", "token", "anna@example.org", "Анна") };
            Assert.True(await SignIn(home, apple).LogIn(default));
            var first = home.User;
            Assert.Equal(("anna@example.org", "Анна"), (first.EMail, first.Username));

            // After the restart the same platform account signs in again; the equal ID proves that
            // the first account was found and no second one opened.
            home.Restart();
            Assert.True(await SignIn(home, apple).LogIn(default));
            Assert.Equal(first.ID, home.User.ID);

            apple.Account = null; // the parent turned back
            Assert.False(await SignIn(home, apple).LogIn(default));
            // Without a platform service the way in isn't offered at all.
            Assert.False(SignIn(home, null).IsAvailable);
        });

    private static LoginAppleViewState SignIn(Household home, IAppleSignIn? apple)
    {
        var (user, autoLogIn) = (home.Get<ICurrentCoreGetter<IUser>>(), home.Get<AutoLogInService>());
        var after = new AfterSignIn(home.Session, autoLogIn, user, home.Api, home.Screens, home.Screens);
        return new(home.Session, after, home.Screens, apple);
    }

    private sealed class Apple : IAppleSignIn
    {
        public AppleAccount? Account { get; set; }

        /// <summary>
        /// Completes at once and doesn't look at the token; null stands for a sign-in that was
        /// called off.
        /// </summary>
        public Task<AppleAccount?> SignIn(CancellationToken cancel) => Task.FromResult(Account);
    }
}
