using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>Shows how far the week is that comes to the device before its first game. Leaving the screen stops it.</summary>
public sealed class WeekPreloadProgressBar : IHasContent, IFrameStep, IPausable, IDisposable
{
    private static readonly TimeSpan s_hidePopupAfter = TimeSpan.FromMilliseconds(500);

    private readonly IWeekPreloadController _weekPreloadController;
    private readonly ApiService _api;
    private readonly SceneLife _life;
    private readonly FrameTimes _frames;
    private readonly TimeProvider _time;
    private readonly PreloadBar _progressBar;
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
        _progressBar = new(weekPreloadController, layout.Find<HorizontalProgressBar>("progressBar"));

        weekPreloadController.WeekPreloadBegun += OnPreloadBegun;
        weekPreloadController.WeekPreloadEnded += OnPreloadEnded;
        weekPreloadController.WeekPreloadFailed += Hide;
        api.OnNetworkAvailableError += Hide;
    }

    public Widget Content { get; }

    public void Dispose()
    {
        _weekPreloadController.WeekPreloadBegun -= OnPreloadBegun;
        _weekPreloadController.WeekPreloadEnded -= OnPreloadEnded;
        _weekPreloadController.WeekPreloadFailed -= Hide;
        _progressBar.Dispose();
        _api.OnNetworkAvailableError -= Hide;
    }

    void IFrameStep.OnFrame()
    {
        if (Content.Visible)
            _progressBar.OnFrame(_frames.Delta);
    }

    void IPausable.OnPaused()
    {
        if (!Content.Visible)
            return;
        _weekPreloadController.StopPreload();
        Hide();
    }

    void IPausable.OnResumed() { }

    private void OnPreloadBegun()
    {
        _weeks++;
        Content.Visible = true;
        _progressBar.Begin();
    }

    private void OnPreloadEnded() =>
        _life.Run(async ended =>
        {
            var week = _weeks;
            if (_progressBar.FillAmount < 1)
            {
                _progressBar.FillAmount = 1;
                await Task.Delay(s_hidePopupAfter, _time, ended);
            }
            if (week == _weeks)
                Hide();
        });

    private void Hide() => Content.Visible = false;
}
