using Xunit;
using Zorvishek.Backend.Http;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Editor;
using Zorvishek.School.Tests.Home;
using Zorvishek.School.Tests.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.Editor;

/// <summary>A folder of recordings becomes names that the narrator can say.</summary>
public sealed class NamesImportTests(ContentSchool school) : IClassFixture<ContentSchool>, IDisposable
{
    private static readonly CancellationToken _cancel = TestContext.Current.CancellationToken;

    private readonly string _folder = Directory.CreateTempSubdirectory("names").FullName;

    public void Dispose()
    {
        school.Server.Faults.Clear();
        TestFolder.Delete(_folder);
    }

    [Fact]
    public void AFolderIsSortedByNamesAndTones()
    {
        foreach (
            var file in (string[])
                [
                    "маша-о.ogg",
                    "новые/МАША-в.ogg",
                    "Маша-г.ogg",
                    "Маша-О.ogg", // a capital letter is no ending
                    "notes.ogg",
                    "я.ogg",
                    "Маша-о.wav",
                    "Петя-о.ogg",
                    "Петя-в.ogg",
                    "Алёна-о.ogg",
                    "Алёна-в.ogg",
                    "Алёна-г.ogg",
                ]
        )
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(_folder, file))!);
            File.WriteAllText(Path.Combine(_folder, file), "");
        }

        var found = NamesFolder.Read(_folder, existing: ["Елена", "Алена", "Зоя"]);

        Assert.Equal(["Алена", "Маша"], found.FirstCollectedNames.Order());
        Assert.Equal(["notes", "Маша-О", "я"], found.UnrecognizedFiles.Order(StringComparer.Ordinal));
        Assert.Equal(["Петя"], found.IncompleteNames);
        Assert.Equal(["Алена"], found.MatchNames);
        var (name, files) = Assert.Single(found.NewNames);
        Assert.Equal("Маша", name);
        Assert.Equal(["маша-о.ogg", "МАША-в.ogg", "Маша-г.ogg"], files.Select(Path.GetFileName));
    }

    [Fact]
    public async Task AnImportThatBrokeOffIsFinishedByTheNext()
    {
        const int count = 150;
        for (var i = 0; i < count; i++)
        {
            foreach (var tone in "овг")
                TestSound.Make(Path.Combine(_folder, $"Имя{i}-{tone}.ogg"), seconds: 1);
        }
        using var device = school.Device(Guid.NewGuid().ToString());
        var clock = new Clock();
        var creator = new NamesCreator(device.Repository, device.Api, new(new()), clock);
        var table = new VoicedNamesTable(device.Api, device.Repository);
        var begun = 0;

        var import = Import();
        await Household.Until(() => begun == 141);
        await Task.Delay(100, _cancel); // by then it waits for another minute
        Assert.Equal(140, Created());
        clock.Advance(TimeSpan.FromSeconds(59));
        await Task.Delay(100, _cancel);
        Assert.Equal(140, Created());
        clock.Advance(TimeSpan.FromSeconds(1));
        await Assert.ThrowsAsync<RequestException>(() => import);

        school.Server.Faults.Clear();
        await Import();

        var names = (await device.Api.GetAllPupils(_cancel)).Where(name => name.Name!.StartsWith("Имя")).ToList();
        Assert.Equal(count, names.DistinctBy(name => name.Name).Count());
        Assert.Equal(count, names.Count);
        Assert.Equal(count * 3, names.SelectMany(name => name.SoundsIDs).Distinct().Count());

        async Task Import()
        {
            await table.LoadNames(_cancel);
            var found = await Task.Run(() => NamesFolder.Read(_folder, table.AllTableNames), _cancel);
            await creator.Create(found.NewNames, Begin, _cancel);
        }

        void Begin(int i)
        {
            begun = i + 1;
            if (begun == 145)
                school.Server.Faults.Add(new Fault { Drop = true });
        }

        int Created() => school.Server.RequestLog.Of((int)ApiMethodType.PUPIL_CREATE).Count();
    }
}
