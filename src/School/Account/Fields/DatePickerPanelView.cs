using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;

namespace Zorvishek.School.Account;

/// <summary>A child's birthday on three wheels. Layouts place it.</summary>
public sealed class DatePickerPanelView : Panel
{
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

    /// <summary>As it was chosen. A shorter month shows its last day, and the next one that has it shows it again.</summary>
    private int _day = 1;

    public DatePickerPanelView()
    {
        var layout = Layout.Load("DatePicker");
        _bDay = layout.Find<EntryWheel>("_bDay");
        _bMonth = layout.Find<EntryWheel>("_bMonth");
        _bYear = layout.Find<EntryWheel>("_bYear");
        Widgets.Add(layout.Root);
    }

    /// <summary>What the wheels show, or will when they have come to rest.</summary>
    public DateOnly SelectedDate
    {
        get => new(Year, Month, Math.Min(_bDay.IsTurning ? _bDay.Target + 1 : _day, DateTime.DaysInMonth(Year, Month)));
        set
        {
            _bYear.JumpTo(value.Year - _firstYear);
            _bMonth.JumpTo(value.Month - 1);
            _bDay.JumpTo(value.Day - 1);
        }
    }

    private int Year => _firstYear + _bYear.Target;
    private int Month => _bMonth.Target + 1;

    public void Construct(TimeProvider clock, IChannelUI_Effects effects)
    {
        _firstYear = clock.GetLocalNow().Year - BirthFields.OldestYears;
        _bYear.SetEntries(Enumerable.Range(_firstYear, BirthFields.OldestYears).Select(year => $"{year}"));
        _bYear.JumpTo(BirthFields.OldestYears - UsualYears);
        _bMonth.SetEntries(s_months);
        FillDays();
        _bDay.Selected += index => _day = index + 1;
        _bMonth.Selected += _ => FillDays();
        _bYear.Selected += _ => FillDays();
        foreach (var wheel in (EntryWheel[])[_bDay, _bMonth, _bYear])
            wheel.Tick = () => effects.Play(UI_Effects.General_13_3);
    }

    private void FillDays()
    {
        var days = DateTime.DaysInMonth(Year, Month);
        if (_bDay.Entries.Count != days)
            _bDay.SetEntries(Enumerable.Range(1, days).Select(day => $"{day}"), selected: _day - 1);
    }
}
