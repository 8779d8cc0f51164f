/*
 * Gathers the registrations of the whole program into one Autofac module: services module by
 * module, then the scenes under the names by which they are loaded. Autofac calls Load while the
 * container is built, so InEditor and LaunchLink have to be set when the module is created.
 * InEditor chooses between the editor's module and the plain name search, and is handed on to
 * CoreInstaller as well.
 */
using Autofac;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Account;
using Zorvishek.School.Core;
using Zorvishek.School.Editor;
using Zorvishek.School.LocalStore;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Programme;
using Zorvishek.School.Room;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.School;

/// <summary>The services of the whole run and the scenes that can be loaded by name.</summary>
public sealed class SchoolInstaller(DataFolder data, DeviceProfile device) : Module
{
    public const string FirstScene = "SplashScene";

    /// <summary>The run begins in the content editor.</summary>
    public bool InEditor { get; init; }

    /// <summary>The link with which the system opened the program.</summary>
    public string LaunchLink { get; init; } = "";

    protected override void Load(ContainerBuilder builder)
    {
        // These two are made by hand because they take values of this run; the modules below are
        // given by type alone. Where two modules register the same service, Autofac resolves the
        // later one by default, so the order can matter.
        builder.RegisterModule(new DeviceInstaller(data, device) { LaunchLink = LaunchLink });
        builder.RegisterModule(new CoreInstaller(InEditor));
        builder.RegisterModule<WebApiInstaller>();
        builder.RegisterModule<ContentInstaller>();
        builder.RegisterModule<LessonsOnDeviceInstaller>();
        builder.RegisterModule<ProgressInstaller>();
        builder.RegisterModule<AccountInstaller>();
        builder.RegisterModule<LessonsInstaller>();
        builder.RegisterModule<GamesInstaller>();
        builder.RegisterModule<AudioManagerInstaller>();
        builder.RegisterModule<ShellInstaller>();
        builder.RegisterModule<WorkDeskInstaller>();
        builder.RegisterModule<RoomTrashInstaller>();
        builder.RegisterModule<SignInInstaller>();
        if (InEditor)
            builder.RegisterModule<EditorRunInstaller>();
        else
            builder.RegisterType<NameSearcher>().As<INameSearcher>().SingleInstance();
        // This scene's name is the identifier AdminPanel as text, so renaming that member renames
        // the scene; the names below are plain strings that such a rename does not touch.
        builder.RegisterScene<EditorInstaller>(nameof(SceneNames.AdminPanel));
        builder.RegisterScene<TryOutInstaller>("TryOut");
        builder.RegisterScene<TryOutBoardInstaller>("TryOutBoard");
        builder.RegisterScene<TryOutPaintInstaller>("TryOutPaint");
        builder.RegisterScene<TryOutPartyInstaller>("TryOutParty");
        builder.RegisterScene<TryOutModelsInstaller>("TryOutModels");
        builder.RegisterScene<TryOutThingsInstaller>("TryOutThings");
        builder.RegisterScene<TryOutRoomInstaller>("TryOutRoom");
        builder.RegisterScene<TryOutMediaInstaller>("TryOutMedia");
        builder.RegisterScene<TryOutShellInstaller>("TryOutShell");
        builder.RegisterScene<TryOutEditorInstaller>("TryOutEditor");
    }
}
