using System.Runtime.CompilerServices;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Myra.Graphics2D.UI.Styles;
using Zorvishek.Engine.Frames;

namespace Zorvishek.Engine.Forms;

/// <summary>
/// The <c>Button</c> of our layouts: its face goes down under the finger. <see cref="Text"/> and <see cref="Icon"/>
/// are the short way to the usual content; any other widget will do as well.
/// </summary>
public class PressButton : Button
{
    private const float PressSeconds = 0.08f;
    private const float ReleaseSeconds = 0.16f;
    private const float RoundIcon = 0.56f;

    private PressStyle? _style;
    private TextLabel? _label;
    private PictureBox? _icon;
    private float _down;
    private bool _goesDown;
    private bool _moves;

    public PressButton(string styleName = Stylesheet.DefaultStyleName)
        : base(styleName)
    {
        EnabledChanged += (_, _) => Dress();
        Click += (_, _) => ControlSounds.Tapped?.Invoke(Sound);
    }

    /// <summary>What a click sounds like; "None" for a button that brings a sound of its own.</summary>
    public string? Sound { get; set; }

    /// <summary>Presses it while nobody types: Enter and Escape for the answers to a message.</summary>
    public Keys Key { get; set; }

    /// <summary>Presses it as well.</summary>
    public Keys OtherKey { get; set; }

    /// <summary>For a small helper beside a field: who types goes on to the next field.</summary>
    public bool SkippedByTab { get; set; }

    public string? Text
    {
        get => _label?.Text;
        set
        {
            _label ??= new TextLabel { VerticalAlignment = VerticalAlignment.Center };
            _label.Text = value;
            Compose();
        }
    }

    /// <summary>A picture of <c>assets/pictures</c>. White icons turn to ink on light buttons.</summary>
    public string? Icon
    {
        get => _icon?.Source;
        set
        {
            _icon ??= new PictureBox { VerticalAlignment = VerticalAlignment.Center };
            _icon.Source = value;
            Compose();
        }
    }

    public int IconSize
    {
        get;
        set
        {
            field = value;
            FitIcon();
        }
    }

    /// <summary>The width of a round button's face; its height follows.</summary>
    public int Size
    {
        get => Width ?? 0;
        set
        {
            Width = value;
            Height = value * 148 / 128;
            FitRound();
        }
    }

    public override IBrush GetCurrentBackground()
    {
        if (!Enabled)
            return DisabledBackground ?? Background;
        return _down > 0.5f && PressedBackground is not null ? PressedBackground
            : IsMouseInside && OverBackground is not null ? OverBackground
            : Background;
    }

    public override void OnTouchLeft()
    {
        base.OnTouchLeft();
        IsClicked(this) = false; // let go elsewhere: a later touch that ends here is no click
    }

    public override void OnPressedChanged()
    {
        base.OnPressedChanged();
        _goesDown |= IsPressed; // a short tap is seen, too
        if (!_moves)
            WidgetFrames.Animate(Move);
        _moves = true;
    }

    /// <summary>Lets go without a click: the finger has begun to scroll.</summary>
    public void LetGo()
    {
        IsClicked(this) = false;
        IsPressed = false;
    }

    protected override void InternalSetStyle(Stylesheet stylesheet, string name)
    {
        base.InternalSetStyle(stylesheet, name);
        _style = stylesheet.ButtonStyles[name] as PressStyle;
        if (_style?.Round == true)
            Size = 128;
        Dress();
    }

    protected override void OnPlacedChanged()
    {
        base.OnPlacedChanged();
        Dress();
    }

    private bool Move(float seconds)
    {
        if (IsPressed && !this.IsShown())
            LetGo(); // hidden under the finger: shown again, it would take that press for a click
        if (_goesDown || IsPressed)
        {
            _down = Math.Min(1, _down + seconds / PressSeconds);
            _goesDown &= _down < 1;
        }
        else
        {
            _down = Math.Max(0, _down - seconds / ReleaseSeconds);
        }
        SinkContent();
        return _moves = _goesDown || IsPressed || _down > 0;
    }

    private void SinkContent()
    {
        if (Content is not null)
            Content.Top = (int)MathF.Round((_style?.Depth ?? 0) * (Enabled ? _down : 1));
    }

    private void Compose()
    {
        _label?.RemoveFromParent();
        _icon?.RemoveFromParent();
        if (_label is not null && _icon is not null)
        {
            var row = new HorizontalStackPanel { Spacing = 16 };
            row.Widgets.Add(_icon);
            row.Widgets.Add(_label);
            Content = row;
        }
        else
        {
            Content = _label ?? (Widget?)_icon;
        }
        Content!.HorizontalAlignment = HorizontalAlignment.Center;
        Content.VerticalAlignment = VerticalAlignment.Center;
        Dress();
    }

    private void FitRound()
    {
        if (_style?.Round != true)
            return;
        // the lip and the shadow below the face are not its middle
        Padding = new Thickness(0, 0, 0, Size * 20 / 128);
        FitIcon();
    }

    private void FitIcon()
    {
        if (_icon is null)
            return;
        var size =
            IconSize > 0 ? IconSize
            : _style?.Round == true ? (int)(Size * RoundIcon)
            : _style?.Letters.Font.LineHeight ?? 48;
        _icon.Width = _icon.Height = size;
    }

    /// <summary>Texts and icons take the colours of the button, unless they have a style of their own.</summary>
    private void Dress()
    {
        if (_style is null || Content is null)
            return;

        FitIcon();
        SinkContent();
        if (_icon?.Source?.StartsWith("icon-") == true)
            _icon.Color = Enabled
                ? _style.Letters.TextColor
                : _style.Letters.DisabledTextColor ?? _style.Letters.TextColor;
        foreach (var label in Content.GetChildren(recursive: true).Prepend(Content).OfType<TextLabel>())
        {
            if (string.IsNullOrEmpty(label.StyleName))
                label.Wear(_style.Letters);
        }
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_isClicked")]
    private static extern ref bool IsClicked(ButtonBase2 button);
}
