using System.Runtime.CompilerServices;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.LocalStore;

/// <summary>
/// Tickets that a child has won and the server has not paid. The child sees them at once: they are added to its shown
/// total exactly once, by the end screen at the win or here after a restart.
/// </summary>
public sealed class UnsentTickets(ISettings settings)
{
    private const string BonusTicketsKey = "BonusTicketsCount_";
    private const string PaymentKey = "BonusTicketsPayment_";
    private const string PaymentNameKey = "BonusTicketsPaymentName_";
    private const string KeptKey = "TicketsCount_";

    // by child object: a new one comes with the server's total or the saved one, which lack them
    private readonly ConditionalWeakTable<IChild, Counted> _counted = [];

    private readonly HashSet<int> _doubted = [];

    /// <summary>Won from balloons.</summary>
    public int BonusOf(IChild child) => settings.GetInt(BonusTicketsKey + child.ID);

    /// <summary>The end screen will show them.</summary>
    public void AddBonus(IChild child, int count)
    {
        SetBonus(child, BonusOf(child) + count);
        _counted.GetOrCreateValue(child).Bonus += count;
        Promise(child, count);
    }

    /// <summary>What the server is to pay next, in the same way until it has answered; none when all is paid.</summary>
    public async Task<Payment?> NextPayment(IChild child)
    {
        var count = settings.GetInt(PaymentKey + child.ID);
        var name = settings.GetText(PaymentNameKey + child.ID);
        if (name == "")
        {
            count = BonusOf(child);
            if (count <= 0)
                return null;
            name = $"{Guid.NewGuid()}";
            settings.Set(PaymentKey + child.ID, count);
            settings.Set(PaymentNameKey + child.ID, name);
            await Task.Run(settings.Flush); // first: a killed program must know it again
        }
        return new(count, name);
    }

    public void Paid(IChild child, Payment payment)
    {
        settings.Delete(PaymentKey + child.ID);
        settings.Delete(PaymentNameKey + child.ID);
        SetBonus(child, BonusOf(child) - payment.Count);
        _counted.GetOrCreateValue(child).Bonus -= payment.Count;
        if (settings.Has(KeptKey + child.ID))
            settings.Set(KeptKey + child.ID, settings.GetInt(KeptKey + child.ID) + payment.Count);
    }

    /// <summary>The game's tickets count from here on.</summary>
    public void Won(IChild child, CompletedGameData game) => _counted.GetOrCreateValue(child).Games.Add(game.ID);

    /// <summary>They count, but the child's total lacks them until the end screen has shown how they come.</summary>
    public void Promise(IChild child, int count) => _counted.GetOrCreateValue(child).Promised += count;

    /// <summary>The end screen adds them to the total now.</summary>
    public void Landed(IChild child, int count) => _counted.GetOrCreateValue(child).Promised -= count;

    /// <summary>Adds to the child's total what doesn't count yet.</summary>
    public void Show(IChild child, ChildProgress progress)
    {
        var counted = _counted.GetOrCreateValue(child);
        var missing = BonusOf(child) - counted.Bonus;
        counted.Bonus += missing;
        missing += Unpaid(progress).Where(game => counted.Games.Add(game.ID)).Sum(game => game.TicketsCount);
        if (missing != 0)
            child.AddTickets(missing);
    }

    /// <summary>
    /// Of a result whose answer was lost only the server knows whether it had paid already, here or on another device.
    /// </summary>
    public void DoubtTotal(IChild child) => _doubted.Add(child.ID);

    /// <summary>The server's total can replace a doubtful one, since it holds all that this device knows of.</summary>
    public bool NeedsTotal(IChild child, UserProgress progress) =>
        _doubted.Contains(child.ID)
        && _counted.GetOrCreateValue(child).Promised == 0
        && BonusOf(child) == 0
        && progress.GetChildProgress(child.ID).GetUnsent().Count == 0;

    public void TakeTotal(IChild child, int total)
    {
        _doubted.Remove(child.ID);
        _counted.GetOrCreateValue(child).Bonus = 0;
        if (child.Tickets != total)
            child.AddTickets(total - child.Tickets);
    }

    /// <summary>By how much the child's total is ahead of the server's: less than nothing while paid ones are still to land.</summary>
    public int In(IChild child, UserProgress progress)
    {
        var counted = _counted.GetOrCreateValue(child);
        return counted.Bonus
            - counted.Promised
            + Unpaid(progress.GetChildProgress(child.ID))
                .Where(game => counted.Games.Contains(game.ID))
                .Sum(game => game.TicketsCount);
    }

    /// <summary>
    /// Notes the server's part of the total: the account is saved now and then, and by a killed program not at all.
    /// </summary>
    public void Keep(IChild child, UserProgress progress) =>
        settings.Set(KeptKey + child.ID, child.Tickets - In(child, progress));

    /// <summary>For a child of the saved account.</summary>
    public void Restore(IChild child)
    {
        if (settings.Has(KeptKey + child.ID))
            child.AddTickets(settings.GetInt(KeptKey + child.ID) - child.Tickets);
    }

    private static IEnumerable<CompletedGameData> Unpaid(ChildProgress progress) =>
        progress
            .CourseProgresses.Values.SelectMany(course => course.CompletedGames.Values)
            .Where(game => game is { Synchronized: false, WasRewarded: false, ShouldAddTickets: true });

    private void SetBonus(IChild child, int count)
    {
        if (count > 0)
            settings.Set(BonusTicketsKey + child.ID, count);
        else
            settings.Delete(BonusTicketsKey + child.ID);
    }

    /// <param name="Name">No other payment has it.</param>
    public sealed record Payment(int Count, string Name);

    /// <summary>What this run has counted to a child and the server not yet.</summary>
    private sealed class Counted
    {
        public HashSet<int> Games { get; } = [];
        public int Bonus { get; set; }
        public int Promised { get; set; }
    }
}
