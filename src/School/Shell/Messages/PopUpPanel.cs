using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>A message above every screen, with one answer and a cross, or with two answers.</summary>
public sealed class PopUpPanel(
    SceneLife life,
    Layers layers,
    Clock clock,
    WidgetMotions motions,
    IChannelDictor dictor,
    IChannelUI_Effects effects
) : IPausable
{
    private static readonly TimeSpan s_waitTime = TimeSpan.FromSeconds(0.1);
    private static readonly TimeSpan s_turnCheck = TimeSpan.FromSeconds(0.1);

    private PopUpView? _view;
    private PopUpMessage? _message;

    /// <summary>Until 0.1 s after closing.</summary>
    public bool IsActive { get; private set; }

    public bool IsShown => _message is not null;

    public void LoadPopUp(PopUpMessage message)
    {
        var view = _view ??= MakeView();
        view.Fill(message);
        if (!IsShown)
            view.Show(life.Ended);
        _message = message;
        IsActive = true;

        if (message.Color == ButtonColor.orange)
            effects.Play(UI_Effects.Fault);
        if (message.Phrase != AudioDictors.None)
            life.Run(ended => SpeakInTurn(message, ended));
    }

    /// <summary>Closes it without an answer.</summary>
    public void ClosePopup() => Close(_ => null);

    void IPausable.OnPaused()
    {
        if (!IsShown)
            return;

        _message = null;
        IsActive = false;
        _view!.HideAtOnce();
    }

    void IPausable.OnResumed() { }

    private PopUpView MakeView()
    {
        var view = new PopUpView(layers, motions);
        view.Answered += () => Close(message => message.OnButton);
        view.AnsweredOtherwise += () => Close(message => message.Additional?.OnClick);
        view.Closed += () => Close(message => message.OnClose);
        return view;
    }

    /// <summary>What waits in the narrator's own queue is spoken even when the message is long gone.</summary>
    private async Task SpeakInTurn(PopUpMessage message, CancellationToken ended)
    {
        while (dictor.IsPlaying && ReferenceEquals(message, _message))
            await Task.Delay(s_turnCheck, clock, ended);
        if (ReferenceEquals(message, _message))
            dictor.Play(message.Phrase, breakCurrentDictor: false);
    }

    private void Close(Func<PopUpMessage, Action?> answer)
    {
        if (_message is not { } message)
            return; // a second tap while it goes away

        _message = null;
        if (message.Phrase != AudioDictors.None)
            dictor.Stop();
        life.Run(Hide);
        answer(message)?.Invoke(); // last, for it may well show the next message
    }

    private async Task Hide(CancellationToken ended)
    {
        _ = _view!.Hide(ended);
        await Task.Delay(s_waitTime, clock, ended);
        if (!IsShown)
            IsActive = false;
    }
}
