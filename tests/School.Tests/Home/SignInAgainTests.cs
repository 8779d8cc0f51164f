/*
 * Checks where a start leads, given what an earlier run has left on the device: to the work desk,
 * or to the main menu. The tests share one pattern: bring the household into a state, call
 * Restart, change the network, the server or the storage if needed, then call Start and look at
 * the scene. Disk wraps the store of secrets so that writing to it can fail.
 */
using Autofac;
using Xunit;
using Zorvishek.Backend.Http;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Tests.Home;

public sealed class SignInAgainTests
{
    private const string Desk = "ZazoDuvaZado";
    private const string MainMenu = "MainMenu";

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public Task TheNextStartOpensTheWorkDesk(bool hasNetwork) =>
        Household.Play(async home =>
        {
            await home.MoveIn("Маша");
            var weeks = home.Course.Weeks.Keys;
            home.Restart();
            // Set before Start, so in the case without a network the child, the weeks and the
            // rabbit's lesson have to come from the device.
            home.Network.IsAvailable = hasNetwork;

            await home.Start();
            await home.OpenChild(home.User.Children[0]);

            Assert.Equal(Desk, home.Screens.Scene);
            Assert.Equal("Маша", home.Child.Name);
            Assert.Equal(weeks, home.Course.Weeks.Keys);
            Assert.Equal("Урок 10", home.Course.RabbitLesson?.Name);
        });

    [Fact]
    public Task AnAccountWithoutChildrenIsAskedForOne() =>
        Household.Play(async home =>
        {
            await home.Register();
            home.Get<AutoLogInService>().SaveData();
            home.Restart();
            var asked = false;
            // Subscribed between Restart and Start, because the question is raised while the
            // program starts.
            home.Get<AutoLogInService>().AddChildAwaited += () => asked = true;

            await home.Start();

            Assert.Equal(MainMenu, home.Screens.Scene);
            Assert.True(asked);
            Assert.True(home.Screens.IsFree);
        });

    /// <summary>Only the server's word ends a session. A server that is down says nothing.</summary>
    [Fact]
    public Task AServerThatIsDownCostsNothing() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            foreach (var fault in (Fault[])[new() { Drop = true }, new() { Status = 500 }])
            {
                home.Server.Faults.Add(fault);
                home.Restart();
                await home.Start();
                Assert.Equal(MainMenu, home.Screens.Scene);
                Assert.True(home.Screens.IsFree);

                // the main menu asks whether one has an account, so somebody has to say what is wrong
                home.Screens.Message!.OnButton!();
                // The fault still stands, so the button brings a second message. The count begins
                // anew with each Restart, or the second round could not wait for 2 as well.
                await Household.Until(() => home.Screens is { Messages.Count: 2, IsFree: true });
                home.Server.Faults.Clear();
                // The same button, now with a server that answers, leads on to the desk. The press
                // is not awaited, hence the waiting for the scene.
                home.Screens.Message!.OnButton!();
                await Household.Until(() => home.Screens.Scene == Desk);
            }

            home.Restart();
            await home.Start();
            Assert.Equal(Desk, home.Screens.Scene);
        });

    [Fact]
    public Task AnEndedSessionIsForgottenWithItsAccount() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            // Ends the session at the server only; the device still has its account and its token.
            await home.Api.Logout(); // as from another device
            home.Restart();

            await home.Start();
            Assert.Equal(MainMenu, home.Screens.Scene);

            // Without a network nobody can refuse the session again, so the main menu now proves
            // that the device has forgotten it.
            home.Restart();
            home.Network.IsAvailable = false;
            await home.Start();
            Assert.Equal(MainMenu, home.Screens.Scene);
            Assert.Empty(home.Files("UsersData"));
        });

    [Fact]
    public Task AnOldPasswordIsUsedOnceAndStandsNowhereAfterwards() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            // Removes the sign-in of today's form and puts one with a plain password in its place,
            // so the start has nothing else to go by.
            home.Get<AutoLogInService>().ClearData();
            home.Get<ISettings>()
                .Set("AutoAuthData", $$"""{"Email":"{{Household.EMail}}","Password":"{{Household.Password}}"}""");
            home.Restart();

            await home.Start();
            Assert.Equal(Desk, home.Screens.Scene);
            home.Restart();

            // The first start must have replaced the password. The settings, the secrets and the
            // files are searched, and the start after that shows that what was stored instead is
            // enough.
            Assert.DoesNotContain("Password", home.Get<ISettings>().GetText("AutoAuthData"));
            Assert.DoesNotContain(Household.Password, home.Get<ISecrets>().Get("AutoAuthData"));
            Assert.All(home.Files(""), file => Assert.DoesNotContain(Household.Password, File.ReadAllText(file)));
            await home.Start();
            Assert.Equal(Desk, home.Screens.Scene);
        });

    [Fact]
    public Task AFullDiskKeepsNobodyOut()
    {
        // The decorator gets a function instead of a value, so the disk can fill up after MoveIn
        // has stored its secrets.
        var isFull = false;
        return Household.Play(
            async home =>
            {
                await home.MoveIn();
                isFull = true;
                home.Restart();

                await home.Start();

                Assert.Equal(Desk, home.Screens.Scene);
            },
            services => services.RegisterDecorator<ISecrets>((_, _, secrets) => new Disk(secrets, () => isFull))
        );
    }

    [Fact]
    public Task ASignOutForgetsAllButUnsentResults() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            home.Network.IsAvailable = false;
            // Played without a network, so the result is still waiting on the device at the
            // sign-out.
            await new Kid(home).Play(home.Course.Weeks[1][0]!, 0);
            home.Network.IsAvailable = true;

            Assert.True((await home.Session.LogOut()).Success);
            home.Get<AutoLogInService>().ClearData();
            // Must not bring the account's files back, which the empty UsersData below confirms.
            home.User.Save(); // as when the window is closed now

            Assert.Equal(("", ""), (home.Session.AuthToken, home.Session.EMail));
            Assert.Null(home.Get<ISecrets>().Get("AutoAuthData"));
            Assert.Empty(home.Files("UsersData"));
            Assert.True((await home.Session.LogIn(Household.EMail, Household.Password)).Success);
            await home.Session.GetProfile();
            await home.OpenChild(home.User.Children[0]);
            // The tickets can only be there if the waiting result outlived the sign-out and was
            // sent when the child was opened.
            Assert.Equal(TestProgramme.Tickets, home.Child.Tickets);
        });

    private sealed class Disk(ISecrets secrets, Func<bool> isFull) : ISecrets
    {
        public string? Get(string key) => secrets.Get(key);

        public void Set(string key, string value)
        {
            // Only writing fails; reading and deleting still reach the real store, as on a disk
            // that is full.
            if (isFull())
                throw new IOException("No space left on device");
            secrets.Set(key, value);
        }

        public void Delete(string key) => secrets.Delete(key);
    }
}
