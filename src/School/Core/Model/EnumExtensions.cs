using System.ComponentModel;
using System.Reflection;

namespace Zorvishek.School.Core;

public static class EnumExtensions
{
    /// <summary>The text attached to a value; its name when it has none.</summary>
    public static string GetDescription(this Enum value)
    {
        var name = value.ToString();
        return value.GetType().GetField(name)?.GetCustomAttribute<DescriptionAttribute>()?.Description ?? name;
    }
}
