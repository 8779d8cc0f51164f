using Autofac;
using Xunit;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.Tests;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

public sealed class StartTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("start");

    public void Dispose() => TestFolder.Delete(_folder.FullName);

    [Fact]
    public async Task TheStartListsAreAskedForBeforeAnybodySignsIn()
    {
        await using var server = await SampleSchool.Start(new() { DataFolder = _folder.FullName });
        var settings = ApiSettings.Load(Assets.At("settings"));
        settings.ServerUrl = server.Address.GetLeftPart(UriPartial.Authority);

        ScreenTest.Run(
            "MainMenu",
            screen =>
                screen.Until(() =>
                    server.RequestLog.Of((int)ApiMethodType.GET_AGE_GROUPS) is [{ Status: 200 }]
                    && server.RequestLog.Of((int)ApiMethodType.TUTORIAL_SHOW_ALL) is [{ Status: 200 }]
                ),
            services =>
            {
                Register(services, inEditor: false);
                services.RegisterModule<WebApiInstaller>();
                services.RegisterInstance(settings);
            }
        );
    }

    [Theory]
    [InlineData("ZazoDuvaZado", false, 1)]
    [InlineData("ZazoDuvaZado", true, 0)]
    [InlineData("AdminPanel", false, 0)]
    public void LeavingTheScreenSavesTheAccountUnlessAGameIsPlayed(string scene, bool playing, int saved) =>
        ScreenTest.Run(
            scene,
            screen =>
            {
                var saves = 0;
                var user = Stub.Of<IUser>(("Save", () => saves++));
                screen.Get<ISingleUserHolder>().ChangeUser(user);
                screen.Get<IStandaloneGame>().SetStandAloneGame(Stub.Of<IMiniGame>(("IsPlaying", playing)));

                screen.Run.Pause();
                screen.Run.Resume();

                Assert.Equal(saved, saves);
            },
            services => Register(services, inEditor: false)
        );

    [Fact]
    public void ARunThatBeginsInTheEditorLetsItChooseTheCurrentObjects() =>
        ScreenTest.Run(
            "AdminPanel",
            screen =>
            {
                var lesson = Stub.Of<ILesson>();
                screen.Get<ICurrentCoreAdmin>().SetLesson(lesson);
                Assert.Same(lesson, screen.Get<ICurrentCoreGetter<ILesson>>().Value);
            },
            services => Register(services, inEditor: true)
        );

    private void Register(ContainerBuilder services, bool inEditor)
    {
        services.RegisterModule(new DeviceInstaller(new DataFolder(_folder.FullName), DeviceProfile.Tablet));
        services.RegisterModule(new CoreInstaller(inEditor));
        foreach (var scene in (string[])["MainMenu", "ZazoDuvaZado", "AdminPanel"])
            services.RegisterScene<EmptyScene>(scene);
    }

    private sealed class EmptyScene : Module;
}
