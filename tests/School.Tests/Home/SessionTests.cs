/*
 * Checks registering, starting, social networks and signing out from the side of the session. Most
 * tests play in a Household with its school; two use a ScriptedServer instead, to give answers the
 * school would not, and run Household.Continue on a temporary folder that they delete afterwards.
 * Place sets the time zone that a registration reports.
 */
using Autofac;
using Microsoft.AspNetCore.Http;
using Xunit;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Programme;
using Zorvishek.School.Tests.WebApi;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.Home;

public sealed class SessionTests
{
    [Theory]
    [InlineData(180, "+03:00")]
    [InlineData(-210, "-03:30")]
    [InlineData(0, "+00:00")]
    public Task ANewAccountTellsItsTimeZone(int minutes, string sent) =>
        Household.Play(
            async home =>
            {
                Assert.True(
                    (await home.Session.Register(Household.EMail, "secret9", "secret9", "Анна", "region")).Success
                );

                // Single also fails if the registration was sent twice. For -210 minutes the zone
                // is three and a half hours behind, so the sign belongs to the whole and the text
                // is -03:30.
                var form = home.Server.RequestLog.Of((int)ApiMethodType.REGISTER).Single().Fields;
                Assert.Equal(("region", sent), (form["region_name"], form["timezone"]));
                Assert.True((await home.Session.GetProfile()).Success);
            },
            services => services.RegisterInstance<TimeProvider>(new Place(minutes))
        );

    /// <summary>The account exists, whatever becomes of the second token.</summary>
    [Fact]
    public async Task ARegistrationWithoutTheSecondTokenAsksForItOnce()
    {
        await using var server = await ScriptedServer.Start(
            (http, number) =>
            {
                // Only the first request succeeds, and its uid_token is blank. The request for the
                // second token is refused with 422.
                http.Response.StatusCode = number == 1 ? 200 : 422;
                return http.Response.WriteAsync(
                    number == 1
                        ? """{"success":true,"data":{"id":5,"remember_token":"abc","uid_token":" "}}"""
                        : """{"success":false,"message":"Нет."}"""
                );
            }
        );
        var folder = Directory.CreateTempSubdirectory("session").FullName;
        await Household.Continue(
            folder,
            new Uri(server.Url),
            async home =>
            {
                Assert.True((await home.Session.Register(Household.EMail, "secret9", "secret9", "Анна", null)).Success);
                // The first token is kept although the second was refused.
                Assert.Equal("Bearer abc", home.Session.AuthToken);
            }
        );
        TestFolder.Delete(folder);

        // The second request carries the password again. The paths after the first request are
        // compared without repeats, so a request to any other path fails the test.
        Assert.Contains("secret9", server.Requests[1].Body);
        Assert.Single(server.Requests.Skip(1).Select(r => r.Path).Distinct());
    }

    /// <summary>Whatever the server answers, the program opens a screen and nothing covers it.</summary>
    [Theory]
    [InlineData("""{"success":true,"data":{"id":5,"children":[null]}}""", "MainMenu")]
    [InlineData("""{"success":true,"data":{"id":5,"children":[{"id":7,"courses":[null]}]}}""", "MainMenu")]
    [InlineData("""{"success":true,"message":"\ud83d","data":{"id":5,"children":[{"id":7}]}}""", "MainMenu")]
    [InlineData("""{"success":true,"data":{"id":5,"note":"\ud83d","children":[{"id":7}]}}""", "ZazoDuvaZado")]
    public async Task AStartAlwaysOpensAScreen(string answer, string scene)
    {
        // The same answer meets every request. Half a surrogate pair leads to the main menu when
        // it stands in message, but does no harm in note, where the expected scene is the work
        // desk.
        await using var server = await ScriptedServer.Start(200, answer);
        var folder = Directory.CreateTempSubdirectory("session").FullName;
        await Household.Continue(
            folder,
            new Uri(server.Url),
            async home =>
            {
                // Stored before Start, so that the start finds a token to sign in with and really
                // asks the server.
                home.Session.AuthToken = "abc";
                home.Get<AutoLogInService>().SaveData();

                await home.Start();

                Assert.Equal((scene, true), (home.Screens.Scene, home.Screens.IsFree));
            }
        );
        TestFolder.Delete(folder);
    }

    [Fact]
    public Task ABoundNetworkLetsTheParentIn() =>
        Household.Play(async home =>
        {
            // No id or key has been set yet, so this fails and leaves exactly one message.
            Assert.False((await home.Session.LogInSocial(AuthProvider.AppleId)).Success);
            Assert.Equal(["Ошибка авторизации через appleID"], home.Screens.Messages);

            await home.MoveIn("Маша");
            (home.Session.FBid, home.Session.FBtoken) = ("17", "key");
            Assert.True((await home.Session.BindSocial("facebook")).Success);
            Assert.True((await home.Session.LogOut()).Success);

            (home.Session.FBid, home.Session.FBtoken) = ("17", "key");
            Assert.True((await home.Session.LogInSocial(AuthProvider.FB)).Success);
            (home.Session.FBid, home.Session.FBtoken) = (null, null);
            // Both were emptied just before, so the 17 found below can only have come with the
            // profile.
            await home.Session.GetProfile();

            Assert.Equal("Маша", home.User.Children.Single().Name);
            Assert.Equal("17", home.Session.FBid);
            Assert.Equal("facebook", (await home.Session.UnBindSocial("facebook")).Text);
        });

    [Fact]
    public Task AKeyOfAnotherNetworkStaysInMemory() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            home.User.BindingUserSocialNetworks.Add(
                new() { social_network_id = "17", social_network_token = "gold-key" }
            );
            home.User.Save();
            home.Get<ISettings>().Flush(); // or they are written while the files are read

            // Both checks are needed: the first alone would also pass if Save had written nothing,
            // and the second shows that the id was stored without its key.
            Assert.All(home.Files(""), file => Assert.DoesNotContain("gold-key", File.ReadAllText(file)));
            Assert.Equal("17", home.Get<UserFile>().NewLoad()!.BindingUserSocialNetworks.Single().social_network_id);
        });

    /// <summary>The first try ended the session, only its answer was lost; or another device ended it.</summary>
    [Fact]
    public Task ASessionThatHasEndedCanBeLeft() =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            // The server ends the session, but its answer is cut off. What this first try returns
            // is left open; the second one meets a session that is already over, and must still
            // succeed and empty the token.
            home.Server.Faults.Add(new() { Key = (int)ApiMethodType.LOGOUT, CutAfter = 0 });
            await home.Session.LogOut();
            home.Server.Faults.Clear();

            Assert.True((await home.Session.LogOut()).Success);
            Assert.Empty(home.Session.AuthToken);
        });

    /// <summary>
    /// Replaces only the zone, with a fixed offset and no summer time; the clock itself stays the
    /// system's.
    /// </summary>
    private sealed class Place(int minutes) : TimeProvider
    {
        public override TimeZoneInfo LocalTimeZone =>
            TimeZoneInfo.CreateCustomTimeZone("here", TimeSpan.FromMinutes(minutes), null, null);
    }
}
