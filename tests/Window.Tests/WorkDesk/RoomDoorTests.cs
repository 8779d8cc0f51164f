using Autofac;
using Xunit;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Tests;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.Window.Tests;

public sealed class RoomDoorTests
{
    [Theory]
    [InlineData(21600, false)]
    [InlineData(21601, true)]
    public Task ACloudTellsOfTrashAfterSixHours(float away, bool shown) =>
        DeskVisit.Play(
            ["Маша"],
            desk =>
            {
                var trash = desk.Screen.Run.Get<DataFolder>().At("Room", "1", "trash");
                Directory.CreateDirectory(Path.GetDirectoryName(trash)!);
                File.WriteAllText(trash, "");
                desk.Open();
                desk.UntilRoad();
                Assert.Equal(shown, desk.Screen.Shows("TrashCloud"));

                desk.Screen.Click("RoomButton");
                desk.Screen.Until(() => desk.Screen.Run.Scenes.ActiveName == "MyRoom");
            },
            services: services => services.RegisterModule(new Room(away))
        );

    private sealed class Room(float away) : Module
    {
        protected override void Load(ContainerBuilder builder)
        {
            builder.RegisterScene<Furniture>("MyRoom");
            builder.RegisterInstance(Stub.Of<ITrashReminder>(("GetTrashInterval", 21600f), ("GetAwayTime", away)));
        }

        private sealed class Furniture : Module;
    }
}
