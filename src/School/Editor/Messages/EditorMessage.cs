using Microsoft.Xna.Framework.Input;
using Myra.Events;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Editor;

/// <summary>What is asked or told, and what follows. Without a text to cancel there is one answer less.</summary>
public sealed record EditorQuestion(string Title, string Message)
{
    /// <summary>What follows from the answer.</summary>
    public string Note { get; init; } = "";

    /// <summary>What went wrong.</summary>
    public string Details { get; init; } = "";
    public string ApplyText { get; init; } = "ОК";
    public Action? Apply { get; init; }
    public string CancelText { get; init; } = "";
    public Action? Cancel { get; init; }
    public Action? Close { get; init; }
}

/// <summary>
/// A message over everything that staff work on, the wheel included. Enter and Escape answer it, too, and of several the
/// latest.
/// </summary>
public sealed class EditorMessage : IDisposable
{
    private readonly Layers _layers;
    private readonly Layer _layer;
    private readonly Layout _layout = Layout.Load("EditorMessage");
    private readonly PressButton _applyButton;
    private readonly PressButton _cancelButton;
    private EditorQuestion? _question;

    public EditorMessage(Layers layers)
    {
        _layers = layers;
        _layer = layers.Add(nameof(EditorMessage), LayerOrder.Wheel + 1);
        _layer.Widgets.Add(_layout.Root);
        _applyButton = _layout.Find<PressButton>("ApplyButton");
        _cancelButton = _layout.Find<PressButton>("CancelButton");
        _applyButton.Click += (_, _) => Answer(question => question.Apply);
        _cancelButton.Click += (_, _) => Answer(question => question.Cancel);
        _layout.Find<PressButton>("CloseButton").Click += (_, _) => Answer(question => question.Close);
    }

    public void Show(EditorQuestion question)
    {
        Hide();
        _layers.Desktop.KeyDown += OnKey;
        _layer.Order = _layer.Order; // above the others
        _question = question;
        Write("_title", question.Title);
        Write("_message", question.Message);
        Write("_note", question.Note);
        Write("_details", question.Details);
        _applyButton.Text = question.ApplyText;
        _cancelButton.Text = question.CancelText;
        _cancelButton.Visible = question.CancelText.Length > 0;
        _layout.Root.Visible = true;
        _layers.Desktop.FocusedKeyboardWidget = null; // nobody types below the veil
    }

    public void Hide()
    {
        _question = null;
        _layout.Root.Visible = false;
        _layers.Desktop.KeyDown -= OnKey;
    }

    public void Dispose()
    {
        Hide();
        _layer.Dispose();
    }

    private void Write(string id, string text)
    {
        var label = _layout.Find<TextLabel>(id);
        label.Text = text;
        label.Visible = text.Length > 0;
    }

    private void OnKey(object? sender, GenericEventArgs<Keys> key)
    {
        if (!_applyButton.IsInReach())
            return;
        if (key.Data == Keys.Enter)
            Answer(question => question.Apply);
        else if (key.Data == Keys.Escape)
            Answer(question => question.Close);
    }

    private void Answer(Func<EditorQuestion, Action?> answer)
    {
        if (_question is not { } question)
            return;
        Hide(); // first, for the answer may well ask the next question
        answer(question)?.Invoke();
    }
}
