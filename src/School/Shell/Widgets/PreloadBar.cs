using Myra.Graphics2D.UI;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>Moves a progress bar with the weeks that come to the device. It glides on, however the steps come.</summary>
public sealed class PreloadBar : IDisposable
{
    /// <summary>Seconds for the whole bar.</summary>
    private const float StepFillTime = 60;

    private readonly IWeekPreloadController _preloader;
    private readonly HorizontalProgressBar _bar;
    private float _target;

    public PreloadBar(IWeekPreloadController preloader, HorizontalProgressBar bar)
    {
        (_preloader, _bar) = (preloader, bar);
        preloader.StepChanged += Follow;
        preloader.StepAdded += Jump;
    }

    /// <summary>From 0 to 1. It rests where it is set until the next step.</summary>
    public float FillAmount
    {
        get => _bar.Value / _bar.Maximum;
        set
        {
            _target = value;
            _bar.Value = value * _bar.Maximum;
        }
    }

    /// <summary>A week without lessons has no steps.</summary>
    private float StepsProgress => (float)_preloader.LoadedSteps / Math.Max(1, _preloader.TotalSteps);

    public void Begin()
    {
        FillAmount = 0;
        Follow();
    }

    public void OnFrame(float seconds)
    {
        if (FillAmount < _target)
            _bar.Value = Math.Min(_target, FillAmount + seconds / StepFillTime) * _bar.Maximum;
    }

    public void Dispose()
    {
        _preloader.StepChanged -= Follow;
        _preloader.StepAdded -= Jump;
    }

    private void Follow() => _target = StepsProgress;

    private void Jump() => FillAmount = StepsProgress;
}
