using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>The parent's own data in six fields, each of them right or wrong by itself. Layouts place it.</summary>
public sealed class ProfileForm : Panel
{
    /// <summary>
    /// Half of an address may be one, too. Were it the account's because something called the parent away, nobody could sign
    /// in any more.
    /// </summary>
    private const string HalfAddress = "Не сохранено: допишите адрес.";

    private readonly UniversalInputField _name;
    private readonly UniversalInputField _email;
    private readonly UniversalInputField[] _fields;
    private readonly RegionPicker _regions;
    private ApiService _api = null!;
    private TimeProvider _time = null!;
    private IUser? _user;
    private string[] _told = [];

    public ProfileForm()
    {
        var layout = Layout.Load("ProfileForm");
        _name = Field("_name");
        _email = Field("_email");
        var region = Field("_region");
        _fields = [_email, _name, Field("_patro"), Field("_surname"), region, Field("_phone")];
        _regions = new(
            region,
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

    /// <summary>What stands in the fields and not in the account.</summary>
    public IReadOnlyDictionary<FieldTypeEnum, ProfileEdit> Edits =>
        Changed.ToDictionary(
            input => input.FieldType,
            input => new ProfileEdit(
                input.Text,
                input.Reason ?? (input == _email && input.IsBeingTyped ? HalfAddress : null)
            )
        );

    public bool HasWrong => Changed.Any(input => input.Reason is not null);

    /// <summary>Something can be saved, as far as anybody knows. A field is asked about when its caret is gone.</summary>
    public bool HasUnasked => Unasked.Any();

    /// <summary>The last question about the fields was not answered.</summary>
    public bool IsServerSilent { get; private set; }

    public bool IsSessionOver => _fields.Any(input => input.IsSessionOver);

    private IEnumerable<UniversalInputField> Changed =>
        _user?.Profile is { } profile ? _fields.Where(input => input.Text != profile.TextOf(input.FieldType)) : [];

    private IEnumerable<UniversalInputField> Unasked =>
        Changed.Where(input => input is { Reason: null, IsBeingTyped: false });

    public void Construct(ApiService api, IChannelUI_Effects effects, TimeProvider time)
    {
        (_api, _time) = (api, time);
        foreach (var field in _fields)
            field.Construct(api, effects);
    }

    /// <param name="edits">Take the place of what the account has.</param>
    public void Show(IUser user, IReadOnlyDictionary<FieldTypeEnum, ProfileEdit> edits)
    {
        _user = user;
        _email.SetUser(user);
        foreach (var field in _fields)
        {
            var edit = edits.GetValueOrDefault(field.FieldType);
            field.Text = edit?.Text ?? user.Profile.TextOf(field.FieldType);
            field.ResetError();
            if (edit?.Reason is { } reason)
                field.Mark(reason);
        }
        _told = Texts();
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

    /// <summary>The program leaves the screen in the middle. What is typed so far counts, but not as an address.</summary>
    public void Interrupt()
    {
        if (_email.IsBeingTyped && Changed.Contains(_email))
            _email.Mark(HalfAddress);
    }

    /// <summary>The caret leaves the form: what is typed so far counts.</summary>
    public void EndTyping()
    {
        if (_fields.Any(field => field.IsBeingTyped))
            Desktop.FocusedKeyboardWidget = null;
    }

    /// <summary>What the account can't do without: the field, and what to say of it. None when it is all there.</summary>
    public (UniversalInputField Field, string Text)? FindMissing() =>
        _name.Text.Length == 0 ? (_name, "Осталось указать имя!")
        : _email.Text.Length == 0 ? (_email, "Осталось указать e-mail!")
        : null;

    /// <summary>Asks the server about every field that was not asked about. What is wrong keeps its text and says why.</summary>
    /// <returns>The account as it would be with what is right.</returns>
    public async Task<ProfileInfo> Check()
    {
        var asked = Unasked.Select(field => (Field: field, field.Text)).ToList();
        var valid = await Task.WhenAll(asked.Select(each => each.Field.ValidateField(CancellationToken.None)));
        var silent = asked.FindAll(each => each.Field.IsServerSilent);
        IsServerSilent = silent.Count > 0;
        silent.ForEach(each => each.Field.ResetError()); // it is no fault of the text
        var profile = asked
            .Where((_, i) => valid[i])
            .Aggregate(_user!.Profile, (changed, each) => changed.With(each.Field.FieldType, each.Text));
        return profile.Region == _user.Profile.Region ? profile : profile.InTimeOf(_regions.All, _time);
    }

    /// <summary>The account has taken these texts, perhaps in a spelling of its own.</summary>
    public void Take(ProfileInfo sent)
    {
        foreach (var (i, field) in _fields.Index())
        {
            if (field.Text == sent.TextOf(field.FieldType)) // else somebody is typing there, and tells at the end
                field.Text = _told[i] = _user!.Profile.TextOf(field.FieldType);
        }
    }

    private string[] Texts() => [.. _fields.Select(field => field.Text)];

    private void TellEdited()
    {
        var texts = Texts();
        if (texts.SequenceEqual(_told))
            return; // a message that takes the caret away is no edit
        _told = texts;
        Edited?.Invoke();
    }
}
