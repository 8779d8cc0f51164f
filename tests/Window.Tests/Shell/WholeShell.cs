using Autofac;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Storage;
using Zorvishek.School;
using Zorvishek.School.Tests;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

/// <summary>The program with all its services and a server that never comes up.</summary>
internal static class WholeShell
{
    public static void Run(string scene, Action<ScreenDriver> test, Action<ContainerBuilder>? services = null)
    {
        var folder = Directory.CreateTempSubdirectory("shell");
        try
        {
            ScreenTest.Run(
                scene,
                screen =>
                {
                    screen.Run.Get<Network>().ServerIsHere = true;
                    test(screen);
                },
                builder =>
                {
                    builder.RegisterModule(new SchoolInstaller(new DataFolder(folder.FullName), DeviceProfile.Tablet));
                    builder.RegisterBuildCallback(run =>
                        run.Resolve<ApiService>().ServerStarted = new TaskCompletionSource().Task
                    );
                    services?.Invoke(builder);
                }
            );
        }
        finally
        {
            TestFolder.Delete(folder.FullName);
        }
    }
}
