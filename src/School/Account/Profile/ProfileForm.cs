using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>The parent's own data in six fields. Layouts place it.</summary>
public sealed class ProfileForm : Panel
{
    private readonly UniversalInputField _name;
    private readonly UniversalInputField _surname;
    private readonly UniversalInputField _patro;
    private readonly UniversalInputField _email;
    private readonly UniversalInputField _phone;
    private readonly UniversalInputField _region;
    private readonly RegionPicker _regions;
    private ApiService _api = null!;
    private TimeProvider _time = null!;
    private ProfileInfo? _shown;
    private ProfileInfo? _told;

    public ProfileForm()
    {
        var layout = Layout.Load("ProfileForm");
        _name = Field("_name");
        _surname = Field("_surname");
        _patro = Field("_patro");
        _email = Field("_email");
        _phone = Field("_phone");
        _region = Field("_region");
        _regions = new(
            _region,
            layout.Find<PressButton>("Arrow_Toggle"),
            layout.Find<Widget>("DropdownTemplate"),
            layout.Find<ColumnPanel>("DropdownContent")
        );
        _regions.Picked += TellEdited;
        Widgets.Add(layout.Root);

        UniversalInputField Field(string id)
        {
            var field = layout.Find<UniversalInputField>(id);
            field.EditEnded += TellEdited;
            return field;
        }
    }

    /// <summary>Somebody has changed a field and is done with it.</summary>
    public event Action? Edited;

    /// <summary>What the fields say.</summary>
    public ProfileInfo Profile =>
        new(
            _name.Text,
            _surname.Text,
            _patro.Text,
            _email.Text,
            _phone.Text,
            _region.Text,
            _shown?.Region == _region.Text ? _shown.TimeZone
                : _regions.TimeZone is { Length: > 0 } zone ? zone
                : DateTimeConverter.TimeZoneText(_time.GetLocalNow().Offset)
        );

    /// <summary>The last question about the fields was not answered.</summary>
    public bool IsServerSilent => Fields.Any(input => input.IsServerSilent);

    private UniversalInputField[] Fields => [_email, _name, _patro, _surname, _region, _phone];

    public void Construct(ApiService api, IChannelUI_Effects effects, TimeProvider time)
    {
        (_api, _time) = (api, time);
        foreach (var field in Fields)
            field.Construct(api, effects);
    }

    public void Show(IUser user)
    {
        var profile = _shown = _told = user.Profile;
        (_name.Text, _surname.Text, _patro.Text) = (profile.Name, profile.Surname, profile.Patronymic);
        (_email.Text, _phone.Text, _region.Text) = (profile.EMail, profile.Phone, profile.Region);
        _email.SetUser(user);
    }

    public async Task LoadRegions(CancellationToken cancel)
    {
        if (_regions.IsFilled)
            return;

        try
        {
            var answer = await _api.GetRegions(cancel);
            answer.ThrowIfRefused();
            _regions.Fill(answer.Data ?? []);
        }
        catch (RequestException e)
        {
            Logger.LogError($"Fail to load regions - {e.Message}");
        }
    }

    public void CloseList() => _regions.Close();

    /// <summary>What the account can't do without: the field, and what to say of it. None when it is all there.</summary>
    public (UniversalInputField Field, string Text)? FindMissing() =>
        _name.Text.Length == 0 ? (_name, "Осталось указать имя!")
        : _email.Text.Length == 0 ? (_email, "Осталось указать e-mail!")
        : null;

    /// <summary>Asks the server about every field. A wrong phone number is dropped and holds up nothing else.</summary>
    /// <returns>Whether the rest may be saved; the fields say why not, or the server is silent.</returns>
    public async Task<bool> Validate()
    {
        bool[] valid = await Task.WhenAll(Fields.Select(field => field.ValidateField(CancellationToken.None)));
        foreach (var field in Fields.Where(field => field.IsServerSilent))
            field.ResetError(); // it is no fault of the text
        if (valid[..^1].Contains(false) || _phone.IsServerSilent)
            return false;
        if (!valid[^1])
            _phone.Text = "";
        return true;
    }

    private void TellEdited()
    {
        if (Profile == _told)
            return; // a message that takes the caret away is no edit
        _told = Profile;
        Edited?.Invoke();
    }
}
