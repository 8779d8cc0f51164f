using Autofac;
using Xunit;
using Zorvishek.Backend;
using Zorvishek.Engine;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Storage;
using Zorvishek.School;
using Zorvishek.School.Account;
using Zorvishek.School.Core;
using Zorvishek.School.Tests;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

/// <summary>From a new account to the child's desk, with the real server behind it.</summary>
public sealed class NewFamilyTests : IAsyncLifetime
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("family");
    private LocalBackend _server = null!;

    public async ValueTask InitializeAsync() =>
        _server = await SampleSchool.Start(
            new() { DataFolder = _folder.CreateSubdirectory("school").FullName, Country = "RU" }
        );

    public async ValueTask DisposeAsync()
    {
        await _server.DisposeAsync();
        TestFolder.Delete(_folder.FullName);
    }

    /// <summary>The answers to what must not be done twice are lost on the way.</summary>
    [Fact]
    public void ANewParentBringsAChild() =>
        Start(screen =>
        {
            foreach (var key in (ApiMethodType[])[ApiMethodType.REGISTER, ApiMethodType.CHILD_STORE])
                _server.Faults.Add(
                    new()
                    {
                        Key = (int)key,
                        CutAfter = 1,
                        Times = 1,
                    }
                );
            screen.Click("NewAccountButton");
            screen.Until(() => screen.Shows("Skip_Button"));
            screen.Click("Skip_Button");
            screen.TypeOn("Анна");
            screen.Type("_emailIF", "anna@example.org");
            screen.Type("_passwordIF", "secret99");
            screen.Type("_confirmPasswordIF", "secret98");
            Register(screen);
            Assert.Equal(RussianEmailRule.RussianEmailError, ErrorOf(screen, "_emailIF"));

            Retype(screen, "_emailIF", "anna@example.ru");
            Register(screen);
            Assert.Equal("Пароли не совпадают", ErrorOf(screen, "_confirmPasswordIF"));

            screen.TypeOn("secret99"); // in its place
            Register(screen);
            screen.Click("ReadButton"); // nobody registers without the agreement
            Agree(screen);
            Register(screen);
            Agree(screen); // the policy
            screen.Until(() => screen.Shows("RegistrationDone") && !IsBusy(screen));
            screen.Click("AddChildButton");

            screen.TypeOn("Ёжик");
            screen.Find<EntryWheel>("_bDay").JumpTo(30);
            screen.Find<EntryWheel>("_bMonth").JumpTo(1); // February
            screen.Click("fox");
            ChooseReminders(screen);
            screen.Click("AddNewChildButton");
            screen.Until(() => screen.Shows("RegisterFinish") && !IsBusy(screen));
            screen.Click("GoNextButton");
            screen.Until(() => screen.Run.Scenes.ActiveName == "ZazoDuvaZado" && !IsBusy(screen));

            var child = screen.Wait(screen.Get<ApiService>().GetUser())!.Data!.Children.Single();
            Assert.Equal(("Ёжик", (int)AvatarType.fox), (child.Name, child.AvatarId));
            var year = screen.Clock.GetLocalNow().Year - 6; // nobody touched this wheel
            Assert.Equal($"{year}-02-{DateTime.DaysInMonth(year, 2)}", child.Birthday[..10]);
            Assert.Equal(
                (true, "1,7", "09:05"),
                (child.RemindAboutLessons, child.NotificationDaysOfWeek, child.NotificationTimeSend[..5])
            );
        });

    /// <summary>At each step the parent learns of it, keeps what was typed and can try again.</summary>
    [Fact]
    public void WithoutANetworkNothingIsLost() =>
        Start(screen =>
        {
            screen.Click("NewAccountButton");
            screen.Until(() => screen.Shows("Skip_Button"));
            screen.Click("Skip_Button");
            screen.TypeOn("Анна");
            screen.Type("_emailIF", "anna@example.ru");
            screen.Type("_passwordIF", "secret99");
            screen.Type("_confirmPasswordIF", "secret99");
            screen.Click("_licenseApprowed");
            Fail(screen, () => screen.Click("RegisterButton"));

            Register(screen);
            WaitForText(screen);
            Fail(screen, () => screen.Click("ConfirmButton"));
            Register(screen);
            Agree(screen);
            screen.Until(() => screen.Shows("RegistrationDone") && !IsBusy(screen));

            screen.Click("AddChildButton");
            screen.TypeOn("Ёжик");
            Fail(screen, () => screen.Click("AddNewChildButton"), ApiMethodType.CHILD_STORE);
            Assert.Equal("Ёжик", screen.Find<UniversalInputField>("_nameField").Text);

            // the child is there, only its reminders are not
            Fail(screen, () => screen.Click("AddNewChildButton"), ApiMethodType.CHILD_UPDATE);
            Assert.True(screen.Shows("RegisterFinish"));
            Fail(screen, () => screen.Click("GoNextButton"));
            screen.Click("GoNextButton");
            screen.Until(() => screen.Run.Scenes.ActiveName == "ZazoDuvaZado" && !IsBusy(screen));
        });

    private static void ChooseReminders(ScreenDriver screen)
    {
        screen.Click("RemindersButton");
        screen.Click("_customDaysToggle");
        screen.Click("day6"); // Saturday was the usual
        screen.Click("ConfirmDaysButton");
        Assert.True(screen.Shows("ErrorText"));
        screen.Click("day7");
        screen.Click("day1");
        screen.Find<EntryWheel>("_alertHour").JumpTo(9);
        screen.Find<EntryWheel>("_alertMinute").JumpTo(5);
        screen.Click("ConfirmButton");
        screen.Click("RemindersButton"); // only to look
        screen.Click("ConfirmButton");
        Assert.Equal("Пн, Вс в 09:05", screen.Find<PressButton>("RemindersButton").Text);
    }

    private static void Register(ScreenDriver screen)
    {
        screen.Click("RegisterButton");
        screen.Until(() => !IsBusy(screen));
    }

    private static void Agree(ScreenDriver screen)
    {
        WaitForText(screen);
        screen.Click("ConfirmButton");
    }

    private static void WaitForText(ScreenDriver screen)
    {
        screen.Until(() => screen.Shows("Text") && !IsBusy(screen) && screen.Find<TextLabel>("Text").Text.Length > 0);
    }

    private static void Retype(ScreenDriver screen, string field, string text)
    {
        screen.Find<UniversalInputField>(field).Text = "";
        screen.Type(field, text);
    }

    private static string ErrorOf(ScreenDriver screen, string field)
    {
        var error = (TextLabel)screen.Find<UniversalInputField>(field).FindChildById("_errorText");
        return error.Visible ? error.Text : "";
    }

    private static bool IsBusy(ScreenDriver screen) => screen.Shows("basePanel");

    /// <summary>The server drops what the step sends; a message says so and can be closed.</summary>
    private void Fail(ScreenDriver screen, Action step, ApiMethodType? key = null)
    {
        _server.Faults.Add(new() { Drop = true, Key = (int?)key });
        step();
        screen.Until(() => screen.Shows("PopUp") && !IsBusy(screen));
        _server.Faults.Clear();
        screen.Click(screen.Shows("_orangeButton") ? "_orangeButton" : "_greenButton");
        screen.Step(seconds: 0.5);
    }

    private void Start(Action<ScreenDriver> test) =>
        ScreenTest.Run(
            "MainMenu",
            test,
            services =>
            {
                services.RegisterModule(new SchoolInstaller(new DataFolder(_folder.FullName), DeviceProfile.Tablet));
                var settings = ApiSettings.Load(Assets.At("settings"));
                settings.ServerUrl = _server.Address.GetLeftPart(UriPartial.Authority);
                services.RegisterInstance(settings);
            }
        );
}
