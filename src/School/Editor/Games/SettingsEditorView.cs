using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;

namespace Zorvishek.School.Editor;

/// <summary>"Настройки": what new games begin with. Each number is kept as soon as it is typed.</summary>
public sealed class SettingsEditorView : EditorPage
{
    private readonly IHeaderView _header;
    private readonly NewGameDefaults _defaults;
    private readonly InputBox _congratulationTimeField;
    private readonly InputBox _ticketsWinField;

    public SettingsEditorView(SceneLife life, IHeaderView header, NewGameDefaults defaults)
        : base(life, "SettingsEditor")
    {
        _header = header;
        _defaults = defaults;
        _congratulationTimeField = Find<TextFieldView>("_congratulationTime").TextInput;
        _ticketsWinField = Find<TextFieldView>("_ticketsWin").TextInput;
        _congratulationTimeField.TakeWholeNumbers(number => defaults.CongratulationTime = number);
        _ticketsWinField.TakeWholeNumbers(number => defaults.TicketsWin = number);
    }

    public override void Open()
    {
        _header.SetCurrent("Настройки", Restart, Cancel);
        Restart();
    }

    private void Restart()
    {
        _congratulationTimeField.Text = $"{_defaults.CongratulationTime}";
        _ticketsWinField.Text = $"{_defaults.TicketsWin}";
        SetActive(true);
    }
}
