using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>
/// Saves the parent's data while they are edited: all that is right, whatever stands beside it. The rest waits on the
/// device. It also goes on when the scene has ended.
/// </summary>
public sealed class ProfileSaving(AutoLogInService autoLogIn, ApiService api, IPopUp popUp, ProfileDraft draft)
{
    private const string Title = "Изменение данных";

    /// <summary>How far it is, in the parent's words.</summary>
    public event Action<string>? Told;

    /// <summary>The save that runs, or the last one.</summary>
    public Task<bool> Latest { get; private set; } = Task.FromResult(true);

    public bool IsRunning => !Latest.IsCompleted;

    /// <summary>One save at a time. What is edited meanwhile goes after it.</summary>
    /// <returns>Whether all that is right is saved. The fields say what is wrong.</returns>
    public Task<bool> Save(IUser user, ProfileForm form)
    {
        draft.Keep(user, form.Edits); // first, for the program may end any time
        return IsRunning ? Latest : Latest = SaveAll(user, form);
    }

    public void TellMissing(UniversalInputField field, string text)
    {
        field.Mark(text);
        popUp.Show(new(Title, text) { OnButton = Select, OnClose = Select });

        void Select()
        {
            if (field.IsShown())
                field.Select();
        }
    }

    private async Task<bool> SaveAll(IUser user, ProfileForm form)
    {
        while (form.HasUnasked)
        {
            if (form.FindMissing() is var (field, text) && field is { Reason: null, IsBeingTyped: false })
            {
                TellMissing(field, text);
                continue;
            }

            Told?.Invoke("Сохраняем…");
            var isSaved = await SaveRight(user, form);
            draft.Keep(user, form.Edits);
            if (!isSaved)
            {
                Told?.Invoke("Не сохранено");
                return false;
            }
        }
        if (form.HasWrong)
            Told?.Invoke("Отмеченное не сохранено");
        return true;
    }

    private async Task<bool> SaveRight(IUser user, ProfileForm form)
    {
        var profile = await form.Check();
        if (profile is not { Name.Length: > 0, EMail.Length: > 0 })
            return false; // the account can do without neither: what is right waits for them

        var isSilent = form.IsServerSilent;
        try
        {
            if (profile != user.Profile)
            {
                await user.UpdateInfo(profile);
                autoLogIn.SaveData();
                form.Take(profile);
                Told?.Invoke("Сохранено");
            }
        }
        catch (RequestException e) when (e.Refusal is { } refusal)
        {
            popUp.Show(new(Title, refusal.Reasons));
            return false;
        }
        catch (RequestException)
        {
            isSilent = true;
        }
        if (isSilent)
            OfferAnotherTry(user, form);
        return !isSilent;
    }

    private void OfferAnotherTry(IUser user, ProfileForm form)
    {
        if (!api.IsNetworkAvailable || form.IsSessionOver || !form.IsShown())
            return; // that is said already, or a child may read it; the next visit tries again
        popUp.Show(
            new(Title, "Не удалось связаться со школой.")
            {
                Button = "Повторить попытку",
                Color = ButtonColor.bigGreen,
                OnButton = () => Save(user, form).Unawaited(),
            }
        );
    }
}
