using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;

namespace Zorvishek.School.WorkDesk;

/// <summary>The current child's tickets.</summary>
public sealed class TicketsView : IHasContent, IDisposable
{
    private readonly ICurrentCoreGetter<IChild> _currentChildHolder;
    private readonly TextLabel _ticketsText;
    private IChild? _child;

    public TicketsView(ICurrentCoreGetter<IChild> currentChildHolder)
    {
        _currentChildHolder = currentChildHolder;
        var layout = Layout.Load("Tickets");
        Content = layout.Root;
        _ticketsText = layout.Find<TextLabel>("_ticketsText");
        Ticket = layout.Find<PictureBox>("_ticket");
        currentChildHolder.ValueChanged += BindTicketsChange;
        BindTicketsChange();
    }

    public Widget Content { get; }

    /// <summary>Where won tickets fly to.</summary>
    public Widget Ticket { get; }

    public int TicketsValue
    {
        get;
        set
        {
            field = value;
            _ticketsText.Text = $"{value}";
        }
    }

    /// <summary>A negative number pays.</summary>
    public void AddTicketsAmount(int value) => _currentChildHolder.Value?.AddTickets(value);

    public void Dispose()
    {
        _currentChildHolder.ValueChanged -= BindTicketsChange;
        _child?.OnTicketsChanged -= SetTicketsAmount;
    }

    private void BindTicketsChange()
    {
        _child?.OnTicketsChanged -= SetTicketsAmount;
        _child = _currentChildHolder.Value;
        if (_child is null)
            return;
        _child.OnTicketsChanged += SetTicketsAmount;
        SetTicketsAmount(_child.Tickets);
    }

    private void SetTicketsAmount(int value) => TicketsValue = value;
}
