using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Editor;

/// <summary>Fields for numbers without a sign or a point.</summary>
public static class NumberFields
{
    private const int MostDigits = 6;

    /// <param name="entered">Called when somebody is done with typing. An empty field is 0.</param>
    public static void TakeWholeNumbers(this InputBox field, Action<int> entered)
    {
        field.Accepts = char.IsAsciiDigit;
        field.MaxLength = MostDigits;
        field.EditEnded += (_, _) => entered(int.TryParse(field.Text, out var number) ? number : 0);
    }
}
