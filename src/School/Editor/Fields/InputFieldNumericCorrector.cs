using System.Globalization;
using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Editor;

/// <summary>Lets only numbers into a field: anything else puts the last number back.</summary>
public sealed class InputFieldNumericCorrector
{
    private string _accepted = "";

    public static void Watch(InputBox field)
    {
        var corrector = new InputFieldNumericCorrector();
        field.ValueChanging += (_, change) => change.NewValue = corrector.Correct(change.NewValue ?? "");
    }

    /// <summary>Digits with at most one point in them.</summary>
    public string Correct(string text)
    {
        text = text.Replace("-", "");
        var digits = text.Count(c => c == '.') <= 1 ? text.Replace(".", "") : "x";
        if (text.Length == 0 || int.TryParse(digits, NumberStyles.Integer, CultureInfo.InvariantCulture, out _))
            _accepted = text;
        return _accepted;
    }
}
