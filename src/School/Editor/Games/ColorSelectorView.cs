using Microsoft.Xna.Framework;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Records;
using Zorvishek.School.Drawing;

namespace Zorvishek.School.Editor;

/// <summary>The colour picker, over the left part of whatever page asks: on a wheel, by numbers, or one of a few.</summary>
public sealed class ColorSelectorView : EditorPage
{
    private static readonly Color[] s_presets =
    [
        new(255, 0, 0),
        new(255, 127, 0),
        new(255, 255, 0),
        new(0, 255, 0),
        new(0, 127, 255),
        new(0, 0, 255),
        new(127, 0, 255),
        new(245, 224, 183),
    ];

    private readonly ColorWheel _wheel;
    private readonly HorizontalSlider _light;
    private readonly ColorField _result;
    private readonly InputBox[] _channels;
    private readonly InputBox _hex;
    private TaskCompletionSource<ColorData?>? _answer;
    private Color _color;

    public ColorSelectorView(PageServices services)
        : base(services.Life, "ColorSelector")
    {
        Content.Margin = new Thickness(EditorFrame.SideWidth, EditorFrame.HeaderHeight, 0, 0);
        Content.Padding = new Thickness(24, 16, 16, 24);
        Content.Width = EditorFrame.BrowserRight; // with the margin

        _wheel = Find<ColorWheel>("_wheel");
        _light = Find<HorizontalSlider>("_light");
        _result = Find<ColorField>("_result");
        _hex = Find<TextFieldView>("_hex").TextInput;
        _channels = [.. new[] { "_red", "_green", "_blue" }.Select(id => Find<TextFieldView>(id).TextInput)];

        _wheel.Picked += () => Set(_wheel.Color);
        _light.ValueChangedByUser += (_, _) =>
        {
            _wheel.Light = _light.Value / _light.Maximum;
            Set(_wheel.Color);
        };
        foreach (var channel in _channels)
        {
            channel.Accepts = char.IsAsciiDigit;
            channel.MaxLength = 6;
            channel.EditEnded += (_, _) => Set(Typed());
        }
        _hex.EditEnded += (_, _) => Set(Parse(_hex.Text) ?? _color);
        foreach (var preset in s_presets)
        {
            var button = new ColorField();
            button.Show(preset.ToData());
            button.Click += (_, _) => Set(preset);
            Find<FlowPanel>("_presets").Widgets.Add(button);
        }
        Find<PressButton>("ApplyButton").Click += (_, _) => Close(_color.ToData());
        Find<PressButton>("CloseButton").Click += (_, _) => Close(null);
    }

    /// <returns>A colour of its own; none when staff thought better of it.</returns>
    public Task<ColorData?> Pick(ColorData? start)
    {
        _answer?.TrySetResult(null);
        _answer = new();
        Set(start is null ? s_presets[^1] : start.ToColor());
        SetActive(true);
        return _answer.Task;
    }

    public override void Cancel() => Close(null);

    /// <summary>Six digits, or eight with an alpha that counts for nothing here.</summary>
    private static Color? Parse(string text)
    {
        text = text.Trim().TrimStart('#');
        return text.Length is 6 or 8 && uint.TryParse(text, System.Globalization.NumberStyles.HexNumber, null, out _)
            ? new ColorData { ColorHex = $"#{text[..6]}FF" }.ToColor()
            : null;
    }

    private void Close(ColorData? chosen)
    {
        var answer = _answer;
        _answer = null;
        SetActive(false);
        answer?.TrySetResult(chosen);
    }

    private Color Typed()
    {
        var numbers = _channels.Select(field => int.TryParse(field.Text, out var number) ? number : 0).ToArray();
        return new Color(numbers[0], numbers[1], numbers[2]); // more than 255 is 255
    }

    private void Set(Color color)
    {
        _color = color with { A = byte.MaxValue };
        if (_wheel.Color != _color)
            _wheel.Color = _color;
        _light.Value = _wheel.Light * _light.Maximum;
        _result.Show(_color.ToData());
        (_channels[0].Text, _channels[1].Text, _channels[2].Text) = ($"{_color.R}", $"{_color.G}", $"{_color.B}");
        _hex.Text = $"{_color.R:X2}{_color.G:X2}{_color.B:X2}";
    }
}
