using Zorvishek.Engine.Forms;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>Seven buttons, Monday first. Any of them can be on. Layouts place it.</summary>
public sealed class WeekDays : RowPanel
{
    private static readonly string[] s_names = ["Пн", "Вт", "Ср", "Чт", "Пт", "Сб", "Вс"];

    private readonly PressButton[] _buttons;
    private readonly HashSet<int> _days = [];

    public WeekDays()
    {
        Spacing = 12;
        _buttons = [.. s_names.Select((name, i) => new PressButton("calm-white") { Id = $"day{i + 1}", Text = name })];
        foreach (var (i, button) in _buttons.Index())
        {
            button.Width = 88;
            button.Padding = new(0, 0, 0, 4);
            button.Click += (_, _) => Turn(i + 1);
            Widgets.Add(button);
        }
        EnabledChanged += (_, _) => Array.ForEach(_buttons, button => button.Enabled = Enabled);
    }

    /// <summary>1 is Monday, 7 Sunday; in this order.</summary>
    public IReadOnlyList<int> Days
    {
        get => [.. _days.Order()];
        set
        {
            _days.Clear();
            _days.UnionWith(value);
            Show();
        }
    }

    private void Turn(int day)
    {
        if (!_days.Remove(day))
            _days.Add(day);
        Show();
    }

    private void Show()
    {
        foreach (var (i, button) in _buttons.Index())
            button.Wear(_days.Contains(i + 1) ? "calm-tab-on" : "calm-white");
    }
}
