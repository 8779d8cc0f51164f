using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.LocalStore;

/// <summary>
/// Has the server pay tickets from balloons. They are the child's on the device first. The server can't tell a repeated
/// payment from a new one, so after a lost answer its total says whether it has paid already.
/// </summary>
public sealed class BonusPayment(ApiService api, ICurrentCoreGetter<IUser> user, UnsentTickets unsentTickets)
{
    private readonly SemaphoreSlim _turn = new(1);

    /// <returns>Whether something was paid.</returns>
    public async Task<bool> Pay(IChild child)
    {
        await _turn.WaitAsync();
        try
        {
            return await PayOnce(child);
        }
        catch (RequestException e) when (e.Refusal is null)
        {
            return await PayOnce(child); // at once, while no other payment has changed the total
        }
        finally
        {
            _turn.Release();
        }
    }

    private async Task<bool> PayOnce(IChild child)
    {
        // the server pays its current child; another one's tickets wait until it plays again
        if (unsentTickets.BonusOf(child) == 0 || !api.IsNetworkAvailable || user.Value?.CurrentChild != child)
            return false;

        var answer = await api.GetUser();
        if (answer?.Data?.Children.FirstOrDefault(c => c.Id == child.ID) is not { EarnedTickets: var total })
            return false;

        unsentTickets.SettleBonus(child, total);
        var bonus = unsentTickets.BonusOf(child);
        if (bonus > 0)
        {
            unsentTickets.PayingBonus(child, bonus, total);
            (await api.AddTickets(bonus)).ThrowIfRefused();
            unsentTickets.BonusSent(child, bonus);
            AmplitudeService.LogEvent("Burst_Bubbles", ("count", $"{bonus}"));
            Logger.Log($"<color=blue><b>[Balloons]</b>Set {bonus} ticket from balloons for child!</color>");
        }
        return true;
    }
}
