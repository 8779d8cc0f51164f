namespace Zorvishek.Backend.Storage;

public sealed record BackendOptions
{
    /// <summary>Holds the database, the remembered port and the letters. Made when missing.</summary>
    public required string DataFolder { get; init; }

    /// <summary>
    /// The sample programme, read at the first start and whenever its files have changed. An empty text leaves the
    /// school without lessons.
    /// </summary>
    public string SampleFolder { get; init; } = FindSample();

    /// <summary>0 takes the port of the last start, since links that clients have stored hold it.</summary>
    public int Port { get; init; }

    /// <summary>Off for a second server of the same school, which would take the first one's port.</summary>
    public bool KeepsPort { get; init; } = true;

    /// <summary>
    /// Where the country service places everybody, such as "RU": parents in Russia register with Russian addresses only.
    /// Empty: it can't tell.
    /// </summary>
    public string Country { get; init; } = "";

    /// <summary>Opens /switches and /requests, by which faults are set and the log is read from outside.</summary>
    public bool Control { get; init; }

    /// <summary>Ends with the system's signals. Within another program these are that program's own.</summary>
    public bool HeedsSignals { get; init; }

    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>It stands beside the program or, while this is being built, above it.</summary>
    private static string FindSample()
    {
        for (var folder = AppContext.BaseDirectory; folder is not null; folder = Path.GetDirectoryName(folder))
        {
            var sample = Path.Combine(folder, "sample");
            if (File.Exists(Path.Combine(sample, "age-groups.json")))
                return sample;
        }
        return "";
    }
}
