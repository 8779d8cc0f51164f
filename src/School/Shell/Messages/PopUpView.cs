/*
 * Builds the message window once from the "PopUp" layout and reuses it for each message. The owner
 * calls Fill before Show: Fill sets texts, pictures, buttons and keys and then measures the text,
 * while Show and Hide only move and fade what is there. Presses come back through three events,
 * and closing is left to whoever listens. As the widgets keep their state between messages, Fill
 * has to set whatever an earlier message may have changed.
 */
using FontStashSharp.RichText;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>The look of a message. It tells which answer was given and decides nothing.</summary>
internal sealed class PopUpView
{
    private const int BodyHeight = 610;
    private const int TallBodyHeight = 760;
    private const int TextHeight = 264;
    private const int WarningWidth = 200;
    private const int ScrollBarWidth = 24;

    private static readonly int[] s_textSizes = [50, 40, 32];
    private static readonly int[] s_buttonSizes = [58, 48, 40, 34];

    private readonly Layers _layers;
    private readonly WidgetMotions _motions;
    private readonly Panel _fadeImage;
    private readonly Panel _panel;
    private readonly Panel _innerContent;
    private readonly Panel _header;
    private readonly TextLabel _titleText;
    private readonly Container _text;
    private readonly TextLabel _messageText;
    private readonly ScrollBox _scroll;
    private readonly PictureBox _warningImg;
    private readonly PictureBox _rabbit;
    private readonly PressButton _closeButton;
    private readonly Dictionary<ButtonColor, PressButton> _mainButtons;
    private readonly Dictionary<ButtonColor, PressButton> _additionalButtons;
    private readonly Widget _content;

    public PopUpView(Layers layers, WidgetMotions motions)
    {
        _layers = layers;
        _motions = motions;
        var layout = Layout.Load("PopUp");
        _content = layout.Root;
        _fadeImage = layout.Find<Panel>("fadeImage");
        _panel = layout.Find<Panel>("Panel");
        _innerContent = layout.Find<Panel>("_innerContent");
        _header = layout.Find<Panel>("_headerObj");
        _titleText = layout.Find<TextLabel>("_titleText");
        _text = layout.Find<HorizontalStackPanel>("_text");
        _messageText = layout.Find<TextLabel>("_messageText");
        _scroll = layout.Find<ScrollBox>("_scroll");
        _warningImg = layout.Find<PictureBox>("_warningImg");
        _rabbit = layout.Find<PictureBox>("_headerWithRabbitObj");
        _closeButton = layout.Find<PressButton>("_closeButton");
        // The event is read at the click, so handlers added after construction are heard.
        _closeButton.Click += (_, _) => Closed?.Invoke();
        _mainButtons = FindButtons("Button", () => Answered?.Invoke());
        _additionalButtons = FindButtons("ButtonAdditional", () => AnsweredOtherwise?.Invoke());
        // Added to the layer once; from here on only Visible changes.
        layers.Add("PopUp", LayerOrder.PopUp).Widgets.Add(_content);

        Dictionary<ButtonColor, PressButton> FindButtons(string name, Action clicked)
        {
            var buttons = new Dictionary<ButtonColor, PressButton>();
            foreach (var color in (ButtonColor[])[ButtonColor.green, ButtonColor.bigGreen, ButtonColor.orange])
            {
                // The enum's own names are part of the layout's, as in "_greenButton" or
                // "_orangeButtonAdditional", so renaming a colour breaks the lookup.
                buttons[color] = layout.Find<PressButton>($"_{color}{name}");
                buttons[color].Click += (_, _) => clicked();
            }
            return buttons;
        }
    }

    public event Action? Answered;
    public event Action? AnsweredOtherwise;
    public event Action? Closed;

    public void Fill(PopUpMessage message)
    {
        // Two answers bring the veil even if the message asks for none.
        _fadeImage.Visible = message.Veil || message.Additional is not null;
        _titleText.Text = message.Title;
        _messageText.Text = string.IsNullOrWhiteSpace(message.Text) ? "Текст не загружен!" : message.Text;
        _warningImg.Visible = message.ShowWarning;
        _rabbit.Visible = message.ShowRabbit;
        _closeButton.Visible = message.Additional is null;
        // Escape presses the cross unless that would quit the program.
        _closeButton.Key = message.CloseQuits ? Keys.None : Keys.Escape;
        // Enter goes to the main button, or for a grave message to the additional one, so the two
        // don't answer the same key.
        foreach (var button in _mainButtons.Values)
            button.Key = message.IsGrave ? Keys.None : Keys.Enter;
        foreach (var button in _additionalButtons.Values)
            button.OtherKey = message.IsGrave ? Keys.Enter : Keys.None;
        ShowButton(_mainButtons, message.Color, message.Button);
        // Without a second answer the colour is none, which matches no key of the dictionary, so
        // all the additional buttons are hidden.
        ShowButton(_additionalButtons, message.Additional?.Color ?? ButtonColor.none, message.Additional?.Text);
        // Last, as it measures the text set above.
        Arrange(message);
    }

    public void Show(CancellationToken ended)
    {
        _content.Visible = true;
        // Starts from clear each time, whatever the last fade left behind; the two motions run
        // side by side and aren't awaited.
        _fadeImage.Opacity = 0;
        _ = _motions.Fade(_fadeImage, 1, 0.2f, ended);
        _ = _motions.PopIn(_panel, ended);
    }

    public async Task Hide(CancellationToken ended)
    {
        _ = _motions.Fade(_fadeImage, 0, 0.16f, ended);
        // PopUpPanel may show the next message while this one is still leaving, so the content is
        // hidden only if the motion reports true.
        if (await _motions.PopOut(_panel, ended))
            _content.Visible = false;
    }

    public void HideAtOnce() => _content.Visible = false;

    private static void ShowButton(Dictionary<ButtonColor, PressButton> buttons, ButtonColor chosen, string? text)
    {
        foreach (var (color, button) in buttons)
        {
            button.Visible = color == chosen;
            if (button.Visible)
                SetText(button, text);
        }
    }

    private static void SetText(PressButton button, string? text)
    {
        button.Text = text;
        var label = (TextLabel)button.Content;
        label.Wrap = true;
        label.TextAlign = TextHorizontalAlignment.Center;
        // The layout must give each button a width, or Value throws. A button 400 wide with 20 of
        // padding on either side leaves its text 360 by 120.
        label.Fit(new Point(button.Width!.Value - button.Padding.Left - button.Padding.Right, 120), s_buttonSizes);
    }

    /// <summary>
    /// Runs only from Fill, so a window turned while a message is up keeps the old arrangement
    /// until the next one.
    /// </summary>
    private void Arrange(PopUpMessage message)
    {
        var isUpright = _layers.Size.X < _layers.Size.Y;
        _innerContent.Width = isUpright ? 940 : 1020;
        _header.Width = isUpright ? 820 : 900;

        // On a wide screen the text gets 1020 - 120 = 900, or 700 beside the warning picture; on
        // an upright one 820 or 620.
        var width = _innerContent.Width.Value - 120 - (message.ShowWarning ? WarningWidth : 0);
        _messageText.Width = null;
        _messageText.MaxWidth = width;
        var fits = _messageText.Fit(new Point(width, TextHeight), s_textSizes);
        // Text that doesn't fit 264 in height makes everything 150 taller: the body 760, the text
        // 414, the panel 1098. What is still too long scrolls, and the margin keeps it clear of
        // the bar.
        var more = fits ? 0 : TallBodyHeight - BodyHeight;
        _innerContent.Height = BodyHeight + more;
        _text.Height = TextHeight + more;
        _messageText.Margin = new Thickness(0, 0, fits ? 0 : ScrollBarWidth, 0);
        _panel.Height = 948 + more;
        // The scroll box is shared, so a long message read to its end would leave the next one
        // scrolled down.
        _scroll.Down = 0;
        // without the rabbit, the plate is the top of it all
        _panel.Top = message.ShowRabbit ? -53 : -152;
    }
}
