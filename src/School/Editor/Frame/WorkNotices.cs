using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>Tells at the foot of the menu that something is under way. It keeps nobody from working.</summary>
public sealed class WorkNotices : IHasContent
{
    private readonly ColumnPanel _notices = new()
    {
        Spacing = 8,
        HorizontalAlignment = HorizontalAlignment.Left,
        VerticalAlignment = VerticalAlignment.Bottom,
        Margin = new Thickness(28, 0, 0, 96),
    };
    private readonly Holds _loading;
    private readonly Holds _saving;

    public WorkNotices()
    {
        _loading = Add("LoadingText", "Загрузка…");
        _saving = Add("SavingText", "Сохранение…");
    }

    public Widget Content => _notices;

    /// <summary>Shown until all who hold it have let go.</summary>
    public IDisposable Loading() => _loading.Take();

    public IDisposable Saving() => _saving.Take();

    private Holds Add(string id, string text)
    {
        var notice = new TextLabel("staff-second")
        {
            Id = id,
            Text = text,
            Visible = false,
        };
        _notices.Widgets.Add(notice);
        return new(() => notice.Visible = true, () => notice.Visible = false);
    }
}
