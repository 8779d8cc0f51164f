namespace Zorvishek.School.Core;

/// <summary>
/// What went wrong without stopping the program, with the steps that led there. The reports stay on this machine, in
/// the program's log.
/// </summary>
public sealed class CrashReports
{
    private const int StepsKept = 20;
    private readonly Queue<string> _steps = [];

    /// <summary>Account and child, as numbers.</summary>
    public string UserId { get; set; } = "";

    /// <summary>Leaves a trace that the next report will show.</summary>
    public void Breadcrumb(string step)
    {
        lock (_steps)
        {
            _steps.Enqueue(step);
            if (_steps.Count > StepsKept)
                _steps.Dequeue();
        }
        Logger.LogWarning(step);
    }

    public void Report(Exception failure)
    {
        string steps;
        lock (_steps)
            steps = string.Join("\n  ", _steps);
        Logger.LogException($"User {UserId}: {failure}\n  {steps}");
    }
}
