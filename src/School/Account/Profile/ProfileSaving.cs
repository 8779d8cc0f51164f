using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>Saves the parent's data while they are edited. It also goes on when the scene has ended.</summary>
public sealed class ProfileSaving(AutoLogInService autoLogIn, ApiService api, IPopUp popUp)
{
    private Task<bool>? _save;

    /// <summary>How far it is, in the parent's words.</summary>
    public event Action<string>? Told;

    public bool IsRunning => _save is { IsCompleted: false };

    /// <summary>One save at a time. What is edited meanwhile goes after it.</summary>
    /// <returns>Whether the account is as the form says.</returns>
    public Task<bool> Save(IUser user, ProfileForm form)
    {
        return IsRunning ? _save! : _save = SaveAll();

        async Task<bool> SaveAll()
        {
            while (true)
            {
                var edited = form.Profile;
                var isSaved = await SaveIfNeeded(user, form);
                if (edited == form.Profile)
                    return isSaved;
            }
        }
    }

    private async Task<bool> SaveIfNeeded(IUser user, ProfileForm form)
    {
        if (form.Profile == user.Profile)
            return true;
        if (form.FindMissing() is var (field, text))
        {
            popUp.Show(new("Изменение данных", text) { OnButton = field.Select, OnClose = field.Select });
            return false;
        }

        Told?.Invoke("Сохраняем…");
        var edited = form.Profile;
        if (!await form.Validate())
        {
            Told?.Invoke("Не сохранено");
            if (form.IsServerSilent)
                OfferAnotherTry(user, form);
            return false;
        }
        if (form.Profile.Phone.Length == 0)
            edited = edited with { Phone = "" };
        try
        {
            await user.UpdateInfo(edited);
            autoLogIn.SaveData();
            Told?.Invoke("Сохранено");
            return true;
        }
        catch (RequestException e)
        {
            Told?.Invoke("Не сохранено");
            if (e.Refusal is { } refusal)
                popUp.Show(new("Изменение данных", refusal.Reasons));
            else
                OfferAnotherTry(user, form);
            return false;
        }
    }

    private void OfferAnotherTry(IUser user, ProfileForm form)
    {
        if (!api.IsNetworkAvailable)
            return; // that is said already
        popUp.Show(
            new("Изменение данных", "Не удалось связаться со школой.")
            {
                Button = "Повторить попытку",
                Color = ButtonColor.bigGreen,
                OnButton = () => Save(user, form).Unawaited(),
            }
        );
    }
}
