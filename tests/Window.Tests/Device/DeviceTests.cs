using Autofac;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Tests;

namespace Zorvishek.Window.Tests;

public sealed class DeviceTests : IDisposable
{
    private readonly DataFolder _data = new(Directory.CreateTempSubdirectory("device").FullName);
    private readonly Browser _browser = new();

    public void Dispose() => TestFolder.Delete(_data.FullPath);

    [Theory]
    [InlineData("https://example.ru/profile?token=1#a", true)]
    [InlineData("http://example.ru", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("/usr/bin/xeyes", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("--help", false)]
    [InlineData("", false)]
    public void OnlyWebAddressesReachTheBrowser(string address, bool opens) =>
        Open(screen =>
        {
            Assert.Equal(opens, screen.Get<IDevice>().OpenLink(address));
            Assert.Equal(opens ? 1 : 0, _browser.Opened.Count);
        });

    [Fact]
    public void ASharedTextIsALetterWhoseTextAddsNoReceiver() =>
        Open(screen =>
        {
            screen.Get<IDevice>().Share("Школа", "Заходи! https://example.ru/?a=1&to=all@example.ru");

            var letter = Assert.Single(_browser.Opened);
            Assert.StartsWith("mailto:?", letter.AbsoluteUri);
            Assert.Equal(["subject", "body"], letter.Query[1..].Split('&').Select(part => part.Split('=')[0]));
        });

    [Fact]
    public void CopiedTextReachesATextField() =>
        Open(
            screen =>
            {
                screen.Get<IClipboard>().Text = "Зоя 5";
                screen.Click("field");
                screen.Key(Keys.LeftControl, Keys.V);
                Assert.Equal("Зоя 5", screen.Find<TextBox>("field").Text);
            },
            () =>
                new TextBox
                {
                    Id = "field",
                    Width = 400,
                    AcceptsKeyboardFocus = true,
                }
        );

    [Fact]
    public void APauseIsHeardOnce() =>
        Open(screen =>
        {
            var heard = new List<string>();
            var device = screen.Get<IDevice>();
            device.Paused += () => heard.Add("paused");
            device.Resumed += () => heard.Add("resumed");

            screen.Run.Pause();
            screen.Step(seconds: 1);
            screen.Run.Resume();
            screen.Step();

            Assert.Equal(["paused", "resumed"], heard);
        });

    private void Open(Action<ScreenDriver> test, Func<Widget>? content = null) =>
        ScreenTest.Run(
            new Page(content ?? (() => new Panel())),
            test,
            services =>
            {
                services.RegisterModule(new DeviceInstaller(_data, DeviceProfile.Tablet));
                services.RegisterInstance(_browser).As<ISystemPrograms>();
            }
        );

    private sealed class Browser : ISystemPrograms
    {
        public List<Uri> Opened { get; } = [];

        public bool Open(Uri address)
        {
            Opened.Add(address);
            return true;
        }
    }

    /// <summary>Text fields need a window, so the content is made in it.</summary>
    private sealed class Page(Func<Widget> make) : Module, IHasContent
    {
        public Widget Content => field ??= make();

        protected override void Load(ContainerBuilder builder) => builder.RegisterInstance(this).As<IHasContent>();
    }
}
