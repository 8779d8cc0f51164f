using Xunit;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Tests.Home;

/// <summary>A damaged settings file is no first start: what lies on the device is the family's still.</summary>
public sealed class LostSettingsTests
{
    private const int AddTickets = 37;

    [Theory]
    [InlineData("{ \"UserId\": ")]
    [InlineData(null)]
    public Task TicketsFromBalloonsSurvive(string? left) =>
        Household.Play(async home =>
        {
            await home.MoveIn();
            home.Server.Faults.Add(new() { Key = AddTickets, Drop = true });
            new Kid(home).Pop(4);
            await Household.Until(() => home.Server.RequestLog.Of(AddTickets).Count > 0);
            home.Server.Faults.Clear();
            home.Restart(before: () => Replace(Path.Combine(home.Folder, "settings.json"), left));

            await home.Start();
            await home.OpenChild(home.User.Children[0]);

            Assert.Equal(4, home.Child.Tickets);
            Assert.Equal(4, (await home.Api.GetUser())!.Data!.Children[0].TicketsCount);
        });

    /// <summary>Lessons of an earlier version go once; lost settings only look like one.</summary>
    [Theory]
    [InlineData("{ \"FirstOpenApp\": 1 }", false)]
    [InlineData("{ \"FirstOpen", true)]
    [InlineData(null, true)]
    public void LessonsOnTheDeviceStay(string? settings, bool stay)
    {
        var folder = new DataFolder(Directory.CreateTempSubdirectory("settings").FullName);
        var lesson = folder.At("UsersLocalData", "User7", "7.json");
        Directory.CreateDirectory(Path.GetDirectoryName(lesson)!);
        File.WriteAllText(lesson, "{}");
        Replace(folder.At("settings.json"), settings);

        var nobody = new CurrentCore(new CrashReports());
        for (var starts = 0; starts < 2; starts++)
        {
            using var read = new Settings(folder);
            using (new UsersContentLocalDataSaveLoader(folder, read, nobody, nobody, new(read)))
                Assert.Equal(stay, File.Exists(lesson));
        }
        TestFolder.Delete(folder.FullPath);
    }

    [Fact]
    public Task OfSeveralAccountsTheLastReadableOneOpens() =>
        Household.Play(async home =>
        {
            await home.MoveIn("Маша");
            var account = home.Files("UsersData").Single();
            home.Restart(before: () =>
            {
                File.Copy(account, account.Replace(".bin", "0.bin"));
                File.SetLastWriteTimeUtc(account, DateTime.UtcNow.AddDays(-1));
                File.WriteAllText(account.Replace(".bin", "1.bin"), "half an acc");
                Array.ForEach(Directory.GetFiles(home.Folder, "settings*"), File.Delete);
            });
            home.Network.IsAvailable = false;

            await home.Start();

            Assert.Equal("Маша", home.User.Children[0].Name);
        });

    private static void Replace(string path, string? content)
    {
        File.Delete(path);
        if (content is not null)
            File.WriteAllText(path, content);
    }
}
