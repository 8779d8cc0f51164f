using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>A new child: its name, its birthday and the animal it wants to be.</summary>
public sealed class AddChildViewState : WindowBase
{
    private const int OldestYears = 8;
    private const int UsualYears = 4;

    private readonly ApiService _api;
    private readonly ICurrentCoreGetter<IUser> _user;
    private readonly AfterSignIn _afterSignIn;
    private readonly ILoadWheel _wheel;
    private readonly IPopUp _popUp;
    private readonly Lazy<ChooseUserViewState> _chooseUser;
    private readonly UniversalInputField _nameField;
    private readonly EntryWheel _day;
    private readonly EntryWheel _month;
    private readonly EntryWheel _year;
    private readonly List<AvatarItem> _avatarItems = [];
    private readonly int _firstYear;
    private AvatarItem _selectedAvatar;

    public AddChildViewState(
        SceneLife life,
        SignInLand land,
        ApiService api,
        IChannelUI_Effects effects,
        ICurrentCoreGetter<IUser> user,
        AfterSignIn afterSignIn,
        ILoadWheel wheel,
        IPopUp popUp,
        Clock clock,
        Lazy<ChooseUserViewState> chooseUser
    )
        : base(life, layout: "AddChild")
    {
        _api = api;
        _user = user;
        _afterSignIn = afterSignIn;
        _wheel = wheel;
        _popUp = popUp;
        _chooseUser = chooseUser;
        land.Turned += () => Arrange(land.IsUpright);
        Arrange(land.IsUpright);
        _nameField = Find<UniversalInputField>("_nameField");
        _nameField.Construct(api, effects);
        (_day, _month, _year) = (Find<EntryWheel>("_day"), Find<EntryWheel>("_month"), Find<EntryWheel>("_year"));
        _firstYear = clock.GetLocalNow().Year - OldestYears;
        FillWheels();

        var avatars = Find<Grid>("_avatars");
        foreach (var (i, avatar) in Enum.GetValues<AvatarType>().Index())
        {
            var item = new AvatarItem(avatar);
            item.Chosen += SelectAvatar;
            Grid.SetColumn(item, i % 4);
            Grid.SetRow(item, i / 4);
            avatars.Widgets.Add(item);
            _avatarItems.Add(item);
        }
        _selectedAvatar = _avatarItems[0];
        Find<PressButton>("AddNewChildButton").Click += (_, _) => Run(TryValidate);
    }

    private string Birthday =>
        $"{_firstYear + _year.SelectedIndex}-{_month.SelectedIndex + 1:D2}-{_day.SelectedIndex + 1:D2}";

    public override void BackButtonAction() => SwitchPanel(_chooseUser.Value);

    protected override void ContentActivated()
    {
        base.ContentActivated();
        _nameField.Text = "";
        _nameField.ResetError();
        _nameField.Select();
        SelectAvatar(_selectedAvatar);
    }

    /// <summary>The animals stand beside the name; an upright phone has room for them only below.</summary>
    private void Arrange(bool isUpright)
    {
        var (panel, who, animal) = (Find<Panel>("_panel"), Find<Widget>("_who"), Find<Widget>("_animal"));
        (panel.Width, panel.Height) = isUpright ? (860, 1390) : (1500, 750);
        who.HorizontalAlignment = isUpright ? HorizontalAlignment.Center : HorizontalAlignment.Left;
        animal.HorizontalAlignment = isUpright ? HorizontalAlignment.Center : HorizontalAlignment.Right;
        animal.Top = isUpright ? 470 : 8;
        Find<PressButton>("AddNewChildButton").HorizontalAlignment = who.HorizontalAlignment;
    }

    private void FillWheels()
    {
        _month.SetEntries([
            "января",
            "февраля",
            "марта",
            "апреля",
            "мая",
            "июня",
            "июля",
            "августа",
            "сентября",
            "октября",
            "ноября",
            "декабря",
        ]);
        _year.SetEntries(Enumerable.Range(_firstYear, OldestYears).Select(year => $"{year}"));
        _year.JumpTo(OldestYears - UsualYears);
        FillDays();
        _month.Selected += _ => FillDays();
        _year.Selected += _ => FillDays();
    }

    private void FillDays()
    {
        var days = DateTime.DaysInMonth(_firstYear + _year.SelectedIndex, _month.SelectedIndex + 1);
        if (_day.Entries.Count != days)
            _day.SetEntries(Enumerable.Range(1, days).Select(day => $"{day}"));
    }

    private void SelectAvatar(AvatarItem avatar)
    {
        _selectedAvatar = avatar;
        _avatarItems.ForEach(item => item.SetSelected(item == avatar));
    }

    private async Task TryValidate(CancellationToken sceneEnded)
    {
        _wheel.ShowLoadWheel();
        var opensDesk = false;
        try
        {
            if (!await _nameField.ValidateField(sceneEnded))
                return;

            var answer = await _api.ChildAdd(
                _nameField.Text,
                $"{_selectedAvatar.Avatar}",
                Birthday,
                remindAboutLessons: true,
                sceneEnded
            );
            answer.ThrowIfRefused();
            Logger.Log("Ученик создан успешно");
            if (_user.Value is { } user && answer.Data is { } child)
            {
                user.AddChild(new Child(child));
                user.Save();
            }
            opensDesk = true;
            _afterSignIn.OpenDesk();
        }
        catch (RequestException e)
        {
            var reasons = e.Refusal?.Reasons.ReplaceLineEndings("") ?? "Не удалось связаться со школой.";
            _popUp.Show(new("Добавление ученика", reasons) { Color = ButtonColor.orange });
        }
        finally
        {
            if (!opensDesk)
                _wheel.HideWheel();
        }
    }
}
