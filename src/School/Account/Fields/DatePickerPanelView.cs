using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>A child's birthday on three wheels. Layouts place it.</summary>
public sealed class DatePickerPanelView : Panel
{
    private const int OldestYears = 8;
    private const int UsualYears = 6;

    private static readonly string[] s_months =
    [
        "Январь",
        "Февраль",
        "Март",
        "Апрель",
        "Май",
        "Июнь",
        "Июль",
        "Август",
        "Сентябрь",
        "Октябрь",
        "Ноябрь",
        "Декабрь",
    ];

    private readonly EntryWheel _bDay;
    private readonly EntryWheel _bMonth;
    private readonly EntryWheel _bYear;
    private int _firstYear;

    public DatePickerPanelView()
    {
        var layout = Layout.Load("DatePicker");
        _bDay = layout.Find<EntryWheel>("_bDay");
        _bMonth = layout.Find<EntryWheel>("_bMonth");
        _bYear = layout.Find<EntryWheel>("_bYear");
        Widgets.Add(layout.Root);
    }

    /// <summary>What the wheels show.</summary>
    public DateOnly SelectedDate => new(Year, Month, _bDay.SelectedIndex + 1);

    private int Year => _firstYear + _bYear.SelectedIndex;
    private int Month => _bMonth.SelectedIndex + 1;

    public void Construct(TimeProvider clock, IChannelUI_Effects effects)
    {
        _firstYear = clock.GetLocalNow().Year - OldestYears;
        _bYear.SetEntries(Enumerable.Range(_firstYear, OldestYears).Select(year => $"{year}"));
        _bYear.JumpTo(OldestYears - UsualYears);
        _bMonth.SetEntries(s_months);
        FillDays();
        _bMonth.Selected += _ => FillDays();
        _bYear.Selected += _ => FillDays();
        foreach (var wheel in (EntryWheel[])[_bDay, _bMonth, _bYear])
            wheel.Tick = () => effects.Play(UI_Effects.General_13_3);
    }

    /// <summary>A day that the month lacks becomes its last one.</summary>
    private void FillDays()
    {
        var days = DateTime.DaysInMonth(Year, Month);
        if (_bDay.Entries.Count != days)
            _bDay.SetEntries(Enumerable.Range(1, days).Select(day => $"{day}"));
    }
}
