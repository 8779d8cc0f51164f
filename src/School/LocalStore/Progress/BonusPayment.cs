using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.LocalStore;

/// <summary>
/// Has the server pay tickets from balloons. They are the child's on the device first. Each payment has a name, by which
/// the server knows it again when only its answer was lost.
/// </summary>
public sealed class BonusPayment(ApiService api, UnsentTickets unsentTickets)
{
    private readonly SemaphoreSlim _turn = new(1);

    /// <exception cref="RequestException">They wait for the next time.</exception>
    public async Task Pay(IChild child)
    {
        if (unsentTickets.BonusOf(child) == 0 || !api.IsNetworkAvailable)
            return;

        unsentTickets.DoubtTotal(child);
        await _turn.WaitAsync();
        try
        {
            while (await unsentTickets.NextPayment(child) is { } payment)
            {
                (await api.PayTickets(payment.Count, child.ID, payment.Name)).ThrowIfRefused();
                unsentTickets.Paid(child, payment);
                AmplitudeService.LogEvent("Burst_Bubbles", ("count", $"{payment.Count}"));
                Logger.Log($"<color=blue><b>[Balloons]</b>Set {payment.Count} ticket from balloons for child!</color>");
            }
        }
        finally
        {
            _turn.Release();
        }
    }
}
