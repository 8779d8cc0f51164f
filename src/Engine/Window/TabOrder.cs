using Myra.Graphics2D.UI;

namespace Zorvishek.Engine;

/// <summary>
/// Keeps Tab among the fields that are seen. The toolkit also steps into those of hidden windows, where a person would
/// type without knowing.
/// </summary>
internal sealed class TabOrder
{
    private readonly Desktop _desktop;
    private Widget? _last;

    public TabOrder(Desktop desktop)
    {
        _desktop = desktop;
        desktop.WidgetGotKeyboardFocus += (_, focused) =>
        {
            if (IsShown(focused.Data))
                _last = focused.Data;
            else
                desktop.FocusedKeyboardWidget = Next();
        };
    }

    private static bool IsShown(Widget widget)
    {
        for (var around = widget; around is not null; around = around.Parent)
        {
            if (!around.Visible)
                return false;
        }
        return true;
    }

    private Widget? Next()
    {
        List<Widget> fields =
        [
            .. _desktop
                .Root.GetChildren(recursive: true)
                .Where(w => w is TextBox { Enabled: true, AcceptsKeyboardFocus: true } && IsShown(w)),
        ];
        return fields.Count == 0 ? null : fields[(fields.IndexOf(_last!) + 1) % fields.Count];
    }
}
