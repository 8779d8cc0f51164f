using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>Shows how far the week is that comes to the device before its first game. Leaving the screen stops it.</summary>
public sealed class WeekPreloadProgressBar : IHasContent, IFrameStep, IPausable, IDisposable
{
    /// <summary>Seconds for the whole bar: it glides on, however the steps come.</summary>
    private const float STEP_FILL_TIME = 60;
    private static readonly TimeSpan s_hidePopupAfter = TimeSpan.FromMilliseconds(500);

    private readonly IWeekPreloadController _weekPreloadController;
    private readonly ApiService _api;
    private readonly SceneLife _life;
    private readonly FrameTimes _frames;
    private readonly TimeProvider _time;
    private readonly HorizontalProgressBar _progressBar;
    private float _target;
    private int _weeks;

    public WeekPreloadProgressBar(
        IWeekPreloadController weekPreloadController,
        ApiService api,
        SceneLife life,
        FrameTimes frames,
        TimeProvider time
    )
    {
        (_weekPreloadController, _api, _life, _frames, _time) = (weekPreloadController, api, life, frames, time);
        var layout = Layout.Load("WeekPreload");
        Content = layout.Root;
        _progressBar = layout.Find<HorizontalProgressBar>("progressBar");

        weekPreloadController.WeekPreloadBegun += OnPreloadBegun;
        weekPreloadController.WeekPreloadEnded += OnPreloadEnded;
        weekPreloadController.WeekPreloadFailed += Hide;
        weekPreloadController.StepChanged += StartAnimation;
        weekPreloadController.StepAdded += OnStepAdded;
        api.OnNetworkAvailableError += Hide;
    }

    public Widget Content { get; }

    public void Dispose()
    {
        _weekPreloadController.WeekPreloadBegun -= OnPreloadBegun;
        _weekPreloadController.WeekPreloadEnded -= OnPreloadEnded;
        _weekPreloadController.WeekPreloadFailed -= Hide;
        _weekPreloadController.StepChanged -= StartAnimation;
        _weekPreloadController.StepAdded -= OnStepAdded;
        _api.OnNetworkAvailableError -= Hide;
    }

    void IFrameStep.OnFrame()
    {
        if (Content.Visible && FillAmount < _target)
            FillAmount = Math.Min(_target, FillAmount + _frames.Delta / STEP_FILL_TIME);
    }

    void IPausable.OnPaused()
    {
        if (!Content.Visible)
            return;
        _weekPreloadController.StopPreload();
        Hide();
    }

    void IPausable.OnResumed() { }

    private float FillAmount
    {
        get => _progressBar.Value / _progressBar.Maximum;
        set => _progressBar.Value = value * _progressBar.Maximum;
    }

    /// <summary>A week without lessons has no steps.</summary>
    private float StepsProgress =>
        (float)_weekPreloadController.LoadedSteps / Math.Max(1, _weekPreloadController.TotalSteps);

    private void OnPreloadBegun()
    {
        _weeks++;
        FillAmount = _target = 0;
        Content.Visible = true;
        StartAnimation();
    }

    private void OnStepAdded()
    {
        FillAmount = StepsProgress;
        StartAnimation();
    }

    private void StartAnimation() => _target = StepsProgress;

    private void OnPreloadEnded() =>
        _life.Run(async ended =>
        {
            var week = _weeks;
            if (FillAmount < 1)
            {
                FillAmount = _target = 1;
                await Task.Delay(s_hidePopupAfter, _time, ended);
            }
            if (week == _weeks)
                Hide();
        });

    private void Hide() => Content.Visible = false;
}
