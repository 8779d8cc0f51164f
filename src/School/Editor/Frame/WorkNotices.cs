using Microsoft.Xna.Framework;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Editor;

/// <summary>
/// Tells at the foot of the menu that something is under way, and over the page for a moment that it is done. It keeps
/// nobody from working.
/// </summary>
public sealed class WorkNotices : IHasContent, IDisposable
{
    private const float SecondsToRead = 2.5f;
    private const float FadeSeconds = 0.15f;

    private readonly ColumnPanel _notices = new()
    {
        Spacing = 8,
        HorizontalAlignment = HorizontalAlignment.Left,
        VerticalAlignment = VerticalAlignment.Bottom,
        Margin = new Thickness(28, 0, 0, 96),
    };
    private readonly Holds _loading;
    private readonly Holds _saving;
    private readonly Layer _layer;
    private readonly Plate _done = new() { Id = "DoneNotice", Visible = false };
    private float _left;

    public WorkNotices(Layers layers)
    {
        _layer = layers.Add("DoneNotice", LayerOrder.Wheel); // above the games that run as previews
        _layer.Widgets.Add(_done);
        _loading = Add("LoadingText", "Загрузка…");
        _saving = Add("SavingText", "Сохранение…");
    }

    public Widget Content => _notices;

    /// <summary>Shown until all who hold it have let go.</summary>
    public IDisposable Loading() => _loading.Take();

    public IDisposable Saving() => _saving.Take();

    /// <summary>Says for a moment what is done now.</summary>
    public void Tell(string text)
    {
        _done.Text = text;
        if (_left <= 0)
            WidgetFrames.Animate(Fade);
        _left = SecondsToRead;
        _done.Visible = true;
    }

    public void Dispose() => _layer.Dispose();

    private bool Fade(float seconds)
    {
        _left -= seconds;
        _done.Opacity = Math.Clamp(_left / FadeSeconds, 0, 1);
        return _done.Visible = _left > 0;
    }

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

    /// <summary>A touch goes through to what lies below.</summary>
    private sealed class Plate : Panel
    {
        private readonly Words _text = new() { VerticalAlignment = VerticalAlignment.Center };

        public Plate()
        {
            Background = Theme.Current.PlateStyles["calm-drop-list"].Background;
            Padding = new Thickness(26, 14, 28, 26);
            Margin = new Thickness(EditorFrame.SideWidth + 40, 0, 0, 40); // beside a game's preview, never over it
            HorizontalAlignment = HorizontalAlignment.Left;
            VerticalAlignment = VerticalAlignment.Bottom;
            var row = new RowPanel { Spacing = 12 };
            row.Widgets.Add(
                new PictureBox
                {
                    Source = "icon-check",
                    Width = 26,
                    Height = 26,
                    Color = Palette.Good,
                    LetsTouchThrough = true,
                    VerticalAlignment = VerticalAlignment.Center,
                }
            );
            row.Widgets.Add(_text);
            Widgets.Add(row);
        }

        public string Text
        {
            set => _text.Text = value;
        }

        public override bool InputFallsThrough(Point localPos) => true;

        public override Widget? HitTest(Point p) => null;

        private sealed class Words() : TextLabel("staff")
        {
            public override bool InputFallsThrough(Point localPos) => true;
        }
    }
}
