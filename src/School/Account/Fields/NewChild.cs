using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>
/// Brings a child to the school, and only once when the school's answer is lost: nobody could remove a twin, and an account
/// has three places.
/// </summary>
public sealed class NewChild(ApiService api, AfterSignIn afterSignIn)
{
    /// <summary>Sent without an answer.</summary>
    private ChildInfo? _lost;

    /// <returns>False when nobody can tell now whose child it is.</returns>
    /// <exception cref="RequestException">The school refuses it, or says nothing. It can be tried again.</exception>
    public async Task<bool> Add(ChildInfo info)
    {
        if (await afterSignIn.GetUser() is not { } user)
            return false;

        var data = await FindLost(user) ?? await Send(user, info);
        Logger.Log("Ученик создан успешно");
        if (data is not { Id: not 0 })
        {
            Logger.LogError("Child is null"); // it comes with the next profile
            return true;
        }

        var child = new Child(data);
        user.AddChild(child);
        await child.UpdateInfo(info with { StudyMode = child.Study_mode });
        user.Save();
        return true;
    }

    private async Task<ChildAnswer?> Send(IUser user, ChildInfo info)
    {
        try
        {
            var answer = await api.ChildAdd(info.Name, $"{info.Avatar}", info.Birthday, remindAboutLessons: true);
            answer.ThrowIfRefused();
            return answer.Data;
        }
        catch (RequestException e) when (e.Refusal is null)
        {
            _lost = info;
            if (await FindLost(user) is { } made)
                return made;
            throw;
        }
    }

    /// <summary>The one that the school has made all the same.</summary>
    private async Task<ChildAnswer?> FindLost(IUser user)
    {
        if (_lost is not { } sent)
            return null;

        var answer = await api.GetUser();
        answer.ThrowIfRefused();
        _lost = null;
        return answer.Data?.Children.FirstOrDefault(child =>
            child.Name == sent.Name.Trim() && user.Children.TrueForAll(known => known.ID != child.Id)
        );
    }
}
