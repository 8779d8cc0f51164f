using System.Globalization;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Editor;

/// <summary>Fields for numbers.</summary>
public static class NumberFields
{
    private const int MostDigits = 6;

    /// <summary>Numbers without a sign or a point.</summary>
    /// <param name="entered">Called when somebody is done with typing. An empty field is 0.</param>
    public static void TakeWholeNumbers(this InputBox field, Action<int> entered)
    {
        field.Accepts = char.IsAsciiDigit;
        field.MaxLength = MostDigits;
        field.EditEnded += (_, _) => entered(int.TryParse(field.Text, out var number) ? number : 0);
    }

    /// <summary>Any numbers. What is none gives way to the number before.</summary>
    /// <param name="get">What the record holds, also after it took or corrected what was entered.</param>
    public static void TakeNumbers(this InputBox field, Func<float> get, Action<float> entered)
    {
        field.MaxLength = MostDigits + 2;
        field.EditEnded += (_, _) =>
        {
            var isOther = field.Text != Write(get()); // what is shown may be rounded
            var isNumber = float.TryParse(
                field.Text?.Replace(',', '.'),
                NumberStyles.Float,
                CultureInfo.InvariantCulture,
                out var number
            );
            if (isOther && isNumber && float.IsFinite(number))
                entered(number);
            field.ShowNumber(get());
        };
    }

    public static void ShowNumber(this InputBox field, float number) => field.Text = Write(number);

    private static string Write(float number) => number.ToString("0.###", CultureInfo.InvariantCulture);
}
