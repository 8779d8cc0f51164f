using Zorvishek.Engine.Pictures;

namespace Zorvishek.School.Editor;

/// <summary>What a button in a table shows and does. Without a text it keeps its layout's own.</summary>
public sealed record ButtonData(string BtnText = "", Picture? BtnImage = null, Action? BtnAction = null);

/// <summary>What a field in a table holds, and who takes the text when it was edited.</summary>
public sealed record InputFieldData(string FieldText, Action<string>? FieldAction = null);

public sealed record ToggleData(bool Flag, Action<bool>? FieldAction = null);

/// <summary>A widget that shows a column's value in its own way.</summary>
public interface ITableCell
{
    void UpdateView(object? value);
}
