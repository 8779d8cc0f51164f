namespace Zorvishek.School.Core;

[Flags]
public enum LogsLevel
{
    Disable = 0,
    Exception = 1,
    Error = 2,
    Warning = 4,
    Info = 8,
    Assert = 16,
    All = 31,
}
