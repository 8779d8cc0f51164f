/*
 * Checks a filter text character by character; FilterFieldView undoes a change that is refused
 * here.
 */
using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>Which texts can be searched for.</summary>
public static class FiltersHandler
{
    public static bool Validate(string field, bool allowWhiteSpace)
    {
        foreach (var letter in field)
        {
            // Control characters pass regardless of allowWhiteSpace: without it a tab is still
            // accepted, a space is not.
            if (
                char.IsLetterOrDigit(letter)
                || letter is '*' or '-' or '_'
                || char.IsControl(letter)
                || allowWhiteSpace && char.IsWhiteSpace(letter)
            )
                continue;
            Logger.LogError($"[FiltersHandler] Ошибка ввода поля: ({letter})");
            return false;
        }
        return true;
    }
}
