using System.Globalization;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Editor;

/// <summary>
/// A number of a form. One with which no game could be played stays in its field, which says what will do; the record keeps
/// the number before.
/// </summary>
/// <param name="say">Shows the reason beside the field; an empty one when all is well.</param>
public sealed class NumberInput(InputBox field, Action<string> say)
{
    private const int MostLetters = 8;

    public bool IsWrong { get; private set; }

    /// <param name="bounds">Asked for each number: they may depend on others, and on pictures.</param>
    /// <param name="get">What the record holds, also after it took what was entered.</param>
    public void Take(Func<Bounds> bounds, Func<float> get, Action<float> entered)
    {
        field.MaxLength = MostLetters;
        field.EditEnded += (_, _) =>
        {
            var isNumber = float.TryParse(
                field.Text.Replace(',', '.'),
                NumberStyles.Float,
                CultureInfo.InvariantCulture,
                out var number
            );
            var isOther = field.Text != Write(get()); // what is shown may be rounded
            if (isOther && isNumber && !bounds().Hold(number))
            {
                IsWrong = true;
                say($"От {Write(bounds().Least)} до {Write(bounds().Most)}");
                return;
            }
            if (isOther && isNumber)
                entered(number);
            Show(get());
        };
    }

    /// <inheritdoc cref="Take"/>
    public void TakeWhole(Func<Bounds> bounds, Func<int> get, Action<int> entered)
    {
        field.Accepts = char.IsAsciiDigit;
        Take(bounds, () => get(), number => entered((int)number));
    }

    public void Show(float number)
    {
        field.Text = Write(number);
        IsWrong = false;
        say("");
    }

    private static string Write(float number) => number.ToString("0.###", CultureInfo.InvariantCulture);
}

/// <summary>A field of a form with numbers in it.</summary>
public interface INumberField
{
    string? Label { get; }

    /// <summary>Which numbers will do, once there was one that will not; else empty.</summary>
    string Error { get; }
    bool HasWrongNumber { get; }
}

public static class NumberFields
{
    /// <summary>The first field below that holds a number with which the game could not be played.</summary>
    public static INumberField? FindWrongNumber(this Widget form) =>
        form.GetChildren(recursive: true)
            .OfType<INumberField>()
            .FirstOrDefault(field => field.HasWrongNumber && IsInUse((Widget)field, form));

    /// <summary>Rows that nobody needs any more are hidden; what is folded away still counts.</summary>
    private static bool IsInUse(Widget field, Widget form)
    {
        for (var widget = field; widget is not null && widget != form; widget = widget.Parent)
        {
            if (!widget.Visible && widget.Parent is not FoldGroup)
                return false;
        }
        return true;
    }
}
