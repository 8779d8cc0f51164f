using Zorvishek.Engine.Scenes;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Editor;

/// <summary>"Настройки": what new games begin with. Each number is kept as soon as it is typed.</summary>
public sealed class SettingsEditorView : EditorPage
{
    private readonly IHeaderView _header;
    private readonly NewGameDefaults _defaults;
    private readonly NumberInput _congratulationTimeField;
    private readonly NumberInput _ticketsWinField;

    public SettingsEditorView(SceneLife life, IHeaderView header, NewGameDefaults defaults)
        : base(life, "SettingsEditor")
    {
        _header = header;
        _defaults = defaults;
        _congratulationTimeField = Find<TextFieldView>("_congratulationTime").Number;
        _ticketsWinField = Find<TextFieldView>("_ticketsWin").Number;
        _congratulationTimeField.TakeWhole(
            () => MiniGame.PauseBounds,
            () => defaults.CongratulationTime,
            number => defaults.CongratulationTime = number
        );
        _ticketsWinField.TakeWhole(
            () => MiniGame.TicketsBounds,
            () => defaults.TicketsWin,
            number => defaults.TicketsWin = number
        );
    }

    public override void Open()
    {
        _header.SetCurrent("Настройки", Restart, Cancel);
        Restart();
    }

    private void Restart()
    {
        _congratulationTimeField.Show(_defaults.CongratulationTime);
        _ticketsWinField.Show(_defaults.TicketsWin);
        SetActive(true);
    }
}
