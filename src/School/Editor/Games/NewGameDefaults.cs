using Zorvishek.Engine.Storage;

namespace Zorvishek.School.Editor;

/// <summary>What new games begin with, as staff have set it on this machine.</summary>
public sealed class NewGameDefaults(ISettings settings)
{
    private const string TimeKey = "congratulation_time";
    private const string TicketsKey = "tickets_win";

    /// <summary>Seconds between the right answer and the party.</summary>
    public int CongratulationTime
    {
        get => Get(TimeKey, 2);
        set => settings.Set(TimeKey, value);
    }

    public int TicketsWin
    {
        get => Get(TicketsKey, 5);
        set => settings.Set(TicketsKey, value);
    }

    private int Get(string key, int first)
    {
        if (!settings.Has(key))
            settings.Set(key, first);
        return settings.GetInt(key);
    }
}
