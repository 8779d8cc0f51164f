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
    private const string TotalKey = "BonusTicketsTotal_";
    private const string KeptKey = "TicketsCount_";

    // by child object: a new one comes with the server's total or the saved one, which lack them
    private readonly ConditionalWeakTable<IChild, Shown> _shown = [];

    public int BonusOf(IChild child) => settings.GetInt(BonusTicketsKey + child.ID);

    /// <summary>Won from balloons; the end screen shows them itself.</summary>
    public void AddBonus(IChild child, int count)
    {
        SetBonus(child, BonusOf(child) + count);
        _shown.GetOrCreateValue(child).Bonus += count;
    }

    /// <summary>The server is asked to pay them. If its answer is lost, only its total tells what has become of it.</summary>
    public void PayingBonus(IChild child, int count, int total)
    {
        settings.Set(TotalKey + child.ID, total);
        settings.Set(PaymentKey + child.ID, count);
    }

    /// <param name="total">What the child has ever earned, by the server.</param>
    public void SettleBonus(IChild child, int total)
    {
        var paying = settings.GetInt(PaymentKey + child.ID);
        if (paying > 0 && total >= settings.GetInt(TotalKey + child.ID) + paying)
            BonusSent(child, paying);
    }

    public void BonusSent(IChild child, int count)
    {
        settings.Delete(PaymentKey + child.ID);
        SetBonus(child, BonusOf(child) - count);
        _shown.GetOrCreateValue(child).Bonus -= count;
        if (settings.Has(KeptKey + child.ID))
            settings.Set(KeptKey + child.ID, settings.GetInt(KeptKey + child.ID) + count);
    }

    /// <summary>The end screen is about to show the game's tickets.</summary>
    public void Won(IChild child, CompletedGameData game) => _shown.GetOrCreateValue(child).Games.Add(game.ID);

    /// <summary>Adds to the child's total what it doesn't show yet.</summary>
    public void Show(IChild child, ChildProgress progress)
    {
        var shown = _shown.GetOrCreateValue(child);
        var missing = BonusOf(child) - shown.Bonus;
        shown.Bonus += missing;
        missing += Unpaid(progress).Where(game => shown.Games.Add(game.ID)).Sum(game => game.TicketsCount);
        if (missing != 0)
            child.AddTickets(missing);
    }

    /// <summary>How much of the child's shown total the server doesn't know.</summary>
    public int In(IChild child, UserProgress progress)
    {
        var shown = _shown.GetOrCreateValue(child);
        return shown.Bonus
            + Unpaid(progress.GetChildProgress(child.ID))
                .Where(game => shown.Games.Contains(game.ID))
                .Sum(game => game.TicketsCount);
    }

    /// <summary>Notes the rest of the total: the account is saved now and then, and by a killed program not at all.</summary>
    public void Keep(IChild child, int paid) => settings.Set(KeptKey + child.ID, paid);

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

    private sealed class Shown
    {
        public HashSet<int> Games { get; } = [];
        public int Bonus { get; set; }
    }
}
