using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Account;

/// <summary>The digits from 1 to 9, by finger or by keyboard. Layouts place it.</summary>
public sealed class Keypad : Grid
{
    private const int Columns = 3;

    public Keypad()
    {
        AcceptsKeyboardFocus = true;
        VerticalAlignment = VerticalAlignment.Top; // else its rows drift apart
        for (var digit = 1; digit <= 9; digit++)
        {
            var num = digit;
            var button = new PressButton("calm-white")
            {
                Id = $"Num{num}",
                Content = new TextLabel("calm-digit")
                {
                    Text = $"{num}",
                    HorizontalAlignment = HorizontalAlignment.Center,
                    VerticalAlignment = VerticalAlignment.Center,
                },
                Width = 144,
                Height = 108,
            };
            button.Click += (_, _) => Pressed?.Invoke(num);
            SetColumn(button, (num - 1) % Columns);
            SetRow(button, (num - 1) / Columns);
            Widgets.Add(button);
        }
    }

    public event Action<int>? Pressed;
    public event Action? Erased;

    public override void OnChar(char c)
    {
        base.OnChar(c);
        if (c is >= '1' and <= '9')
            Pressed?.Invoke(c - '0');
    }

    public override void OnKeyDown(Keys k)
    {
        base.OnKeyDown(k);
        if (k == Keys.Back)
            Erased?.Invoke();
    }
}
