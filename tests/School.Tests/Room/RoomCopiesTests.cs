using Autofac;
using Xunit;
using Zorvishek.Backend.Http;
using Zorvishek.School.Room;
using Zorvishek.School.Tests.Home;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests;

/// <summary>A child's room on its device and on the real server.</summary>
public sealed class RoomCopiesTests
{
    private const string Stool = "stool_1";

    /// <summary>
    /// The network and the program fail at any moment. Whatever the device had put into the room is there at the next
    /// visit, and in the end on the server.
    /// </summary>
    [Fact]
    public Task NothingIsEverLost() =>
        Play(async home =>
        {
            await home.MoveIn();
            var (child, random, stools) = (home.Child.ID, new Random(35), 0);
            for (var visit = 0; visit < 100; visit++)
            {
                var faults = home.Server.Faults;
                faults.Clear();
                faults.Add(Trouble(random));
                try
                {
                    await home.Get<RoomCopies>().Receive(child);
                }
                catch (RequestException)
                {
                    continue; // the room stays closed
                }

                Assert.Equal(stools, StoolsIn(home, child));
                Put(home, child, ++stools);
                var sending = home.Get<RoomCopies>().Send(child);
                if (random.Next(3) > 0)
                    await Task.WhenAny(sending, Task.Delay(random.Next(30)));
                if (random.Next(2) > 0)
                    continue;
                home.Restart();
                await home.Start();
            }

            home.Server.Faults.Clear();
            if (await home.Get<RoomCopies>().Receive(child))
                await home.Get<RoomCopies>().Send(child);
            Directory.Delete(Path.Combine(home.Folder, "Room"), recursive: true);
            await home.Get<RoomCopies>().Receive(child);
            Assert.Equal(stools, StoolsIn(home, child));
            Assert.True(stools > 30);
        });

    private static Task Play(Func<Household, Task> test) =>
        Household.Play(test, builder => builder.RegisterModule<RoomTrashInstaller>());

    private static Fault Trouble(Random random) =>
        random.Next(5) switch
        {
            0 => new Fault { Key = 305, Status = 500 },
            1 => new Fault { Key = 305, Drop = true },
            2 => new Fault { Key = 305, CutAfter = 10 },
            3 => new Fault
            {
                Key = 304,
                Drop = true,
                Times = 1,
            },
            _ => new Fault { Key = 305, Delay = TimeSpan.FromMilliseconds(random.Next(40)) },
        };

    private static void Put(Household home, int child, int stools)
    {
        var save = RoomSave.MakeDefaultSave();
        save.RemovedObjects = [.. Enumerable.Repeat(new RoomSave.SavedObject { Name = Stool }, stools)];
        save.RemovedObjectsCount = stools;
        home.Get<RoomSaveFile>().Write(child, save);
    }

    private static int StoolsIn(Household home, int child) =>
        home.Get<RoomSaveFile>().Read(child)?.RemovedObjects?.Count(thing => thing.Name == Stool) ?? 0;
}
