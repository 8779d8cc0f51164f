using Autofac;
using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Sound;
using Zorvishek.Engine.Storage;
using Zorvishek.School;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.Tests;

namespace Zorvishek.Window.Tests;

public sealed class SoundControlTests : ISoundOutput, IDisposable
{
    private readonly DataFolder _data = new(Directory.CreateTempSubdirectory("sound").FullName);
    private readonly List<string> _heard = [];

    public void Dispose() => TestFolder.Delete(_data.FullPath);

    [Fact]
    public void TheSwitchesMuteAndHideByThemselves() =>
        Open(
            new TryOutMediaInstaller(),
            screen =>
            {
                var audio = screen.Get<IAudioManager>();
                screen.Click("MainButton");
                screen.Step(seconds: 5);
                screen.Click("BtnSoundToggle");
                Assert.True(audio.isMutedChanel(ChannelType.Buttons) && audio.isMutedChanel(ChannelType.UI_Effects));
                Assert.False(audio.isMutedChanel(ChannelType.Dictor) || audio.isMutedChanel(ChannelType.Background));
                Assert.True(screen.Shows("_soundsOff") && screen.Shows("_somethingOff"));

                screen.Step(seconds: 6.8);
                Assert.True(screen.Shows("ButtonsPanel"));
                screen.Step(seconds: 0.3);
                Assert.False(screen.Shows("ButtonsPanel"));

                // the next scene's panel knows
                screen.Run.Scenes.Load("again");
                screen.Step();
                screen.Step();
                Assert.True(screen.Shows("_somethingOff"));
                screen.Click("MainButton");
                screen.Click("BtnSoundToggle");
                Assert.False(audio.isMutedChanel(ChannelType.Buttons) || screen.Shows("_somethingOff"));

                // a scene that opens during a film must not keep the silence that the film made
                var film = screen.Run.Get<IChannelVideo>();
                film.PlaySound();
                screen.Run.Scenes.Load("again");
                screen.Step(seconds: 0.1);
                film.Stop();
                screen.Step(seconds: 0.1);
                Assert.False(screen.Shows("_somethingOff"));
            }
        );

    [Fact]
    public void ControlsClickWhenSomebodyTapsThem() =>
        Open(
            new TryOutInstaller(),
            screen =>
            {
                screen.Click("CountButton");
                screen.Click("_hints");
                Assert.Equal(["SimpleBtn.ogg", "SimpleBtn.ogg"], _heard);

                screen.Find<CheckButton>("_hints").IsChecked = false; // filled from data
                screen.Step();
                Assert.Equal(2, _heard.Count);
            }
        );

    ISound ISoundOutput.Start(SoundClip clip, float volume, bool loops)
    {
        _heard.Add(Path.GetFileName(clip.Name));
        return new Sound();
    }

    private void Open(Module scene, Action<ScreenDriver> test) =>
        ScreenTest.Run(
            scene,
            test,
            services =>
            {
                services.RegisterModule(new DeviceInstaller(_data, DeviceProfile.Tablet));
                services.RegisterModule<AudioManagerInstaller>();
                services.RegisterInstance(this).As<ISoundOutput>().ExternallyOwned();
                services.RegisterScene<TryOutMediaInstaller>("again");
            }
        );

    private sealed class Sound : ISound
    {
        public float Volume { get; set; }

        public void Pause() { }

        public void Resume() { }

        public void Stop() { }
    }
}
