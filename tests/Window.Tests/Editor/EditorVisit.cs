/*
 * Sets up what the editor tests stand on: a local server filled with the sample school, shared by
 * a test class, and a base class that opens the editor against it. Visit starts a scene with the
 * school's services, pointing them at this server and at a stubbed device. What one test stores is
 * there for the next test of its class, while faults are cleared after each test. SignIn,
 * UntilAllIsAnswered and CloseWindow work on the driver that Visit hands to the test.
 */
using System.ComponentModel;
using Autofac;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Xunit;
using Zorvishek.Backend;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Storage;
using Zorvishek.School;
using Zorvishek.School.Tests;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

/// <summary>The real server with the sample programme, for all tests of a class.</summary>
public sealed class EditorSchool : IAsyncLifetime
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("editor");

    /// <summary>
    /// Null until InitializeAsync has run, which xUnit does before the first test of the class.
    /// </summary>
    public LocalBackend Server { get; private set; } = null!;

    /// <summary>The server's database.</summary>
    public string File => Path.Combine(_folder.FullName, "school", "school.db");

    /// <summary>The editor's own files.</summary>
    public string Desk => _folder.FullName;

    public async ValueTask InitializeAsync() =>
        Server = await SampleSchool.Start(new() { DataFolder = _folder.CreateSubdirectory("school").FullName });

    public async ValueTask DisposeAsync()
    {
        // The server goes first, since its database lies in the folder that is deleted next.
        await Server.DisposeAsync();
        TestFolder.Delete(_folder.FullName);
    }
}

/// <summary>Staff at the editor with its pages to try things on.</summary>
public abstract class EditorVisit(EditorSchool school) : IClassFixture<EditorSchool>, IDisposable
{
    protected EditorSchool School => school;

    protected LocalBackend Server => school.Server;

    /// <summary>How often the program was told to end.</summary>
    protected int Quits { get; private set; }

    private IDevice Device { get; set; } = null!;

    /// <summary>
    /// xUnit makes a new instance for each test but keeps the server, so a fault left behind would
    /// strike the next test.
    /// </summary>
    public void Dispose() => Server.Faults.Clear();

    protected void Visit(Action<ScreenDriver> test, string scene = "TryOutEditor") =>
        ScreenTest.Run(
            scene,
            test,
            services =>
            {
                services.RegisterModule(
                    new SchoolInstaller(new DataFolder(school.Desk), DeviceProfile.Tablet) { InEditor = true }
                );
                var settings = ApiSettings.Load(Assets.At("settings"));
                // Keeps scheme, host and port, without any path.
                settings.ServerUrl = Server.Address.GetLeftPart(UriPartial.Authority);
                // Registered after the module, so in Autofac these settings win over any that the
                // module registers for the same type.
                services.RegisterInstance(settings);
                Device = Stub.Of<IDevice>(
                    ("ScreenSize", new Point(1280, 800)),
                    ("DotsPerInch", 149f),
                    ("OsFamily", "Linux"),
                    ("OsVersion", "6"),
                    ("Model", "PC"),
                    ("Quit", () => Quits++)
                );
                services.RegisterInstance(Device);
            }
        );

    protected static void SignIn(ScreenDriver screen)
    {
        screen.Type("_email", "staff@example.test");
        // Enter moves on to the password field; the second Enter below signs in.
        screen.Key(Keys.Enter);
        screen.TypeOn("zorvishek-staff");
        screen.Key(Keys.Enter);
        screen.Until(() => !screen.Shows("EditorSignIn"));
    }

    /// <summary>Lets a late answer arrive where nothing is to be seen of it.</summary>
    protected void UntilAllIsAnswered(ScreenDriver screen)
    {
        // An entry whose time is still zero is taken as not answered yet.
        screen.Until(() => Server.RequestLog.All.All(request => request.Took > TimeSpan.Zero));
        screen.Step(seconds: 1);
    }

    /// <summary>Somebody closes the window.</summary>
    /// <returns>Whether it closes at once.</returns>
    protected bool CloseWindow(ScreenDriver screen)
    {
        var leave = new CancelEventArgs();
        // The editor answers through the event's arguments: Cancel is set if the window has to
        // stay open.
        Stub.Raise(Device, "Leaving", leave);
        screen.Step();
        return !leave.Cancel;
    }
}
