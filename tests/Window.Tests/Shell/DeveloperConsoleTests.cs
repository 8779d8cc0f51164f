/*
 * Drives the developer console through its buttons, in a shell that gets DeveloperConsoleInstaller
 * as an extra module. One test follows log entries to the clipboard and switches the network off
 * and on, and the other cuts the network from outside and reads the button's caption.
 */
using Autofac;
using Xunit;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Shell;

namespace Zorvishek.Window.Tests;

public class DeveloperConsoleTests
{
    [Fact]
    public void TheNewestMessagesAreCopiedFirstAndLongOnesCut() =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                // Entries logged while the shell started would otherwise end up in the copied
                // text.
                screen.Click("ClearLogButton");
                ProgramLog.Write(LogKind.Info, "first");
                ProgramLog.Write(LogKind.Warning, "left out");
                ProgramLog.Write(LogKind.Error, new string('я', 60_000));

                screen.Click("CopyLogButton");
                // The error was written last and so comes first, cut from 60,000 to 30,000
                // characters; the warning is missing.
                Assert.Equal(new string('я', 30_000) + "\nfirst", screen.Run.Get<IClipboard>().Text);

                var network = screen.Run.Get<INetwork>();
                screen.Click("NetworkButton");
                Assert.False(network.IsAvailable);
                screen.Click("NetworkButton");
                Assert.True(network.IsAvailable);
            },
            services => services.RegisterModule<DeveloperConsoleInstaller>()
        );

    [Fact]
    public void AStartWithoutANetworkOffersToBringIt() =>
        WholeShell.Run(
            "TryOutShell",
            screen =>
            {
                screen.Run.Get<Network>().CutOff = true; // the console is there by then
                // The caption is read after a frame, which lets the console notice the change.
                screen.Step();
                Assert.Equal("Включить сеть", screen.Find<PressButton>("NetworkButton").Text);
            },
            services => services.RegisterModule<DeveloperConsoleInstaller>()
        );
}
