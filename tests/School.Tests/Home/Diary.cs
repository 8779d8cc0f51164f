namespace Zorvishek.School.Tests.Home;

/// <summary>What a child has done or got. A game won counts once, however often it is won.</summary>
/// <param name="Of">The game or the thing.</param>
internal sealed record Deed(int Child, string What, int Of = 0);

/// <summary>
/// What the children have done on a device, noted where no program touches it: before it is done, and again once the child
/// has seen it. Between the two the program may be killed, and an answer lost.
/// </summary>
internal sealed class Diary(string device)
{
    private readonly string _begun = Path.Combine(device, "begun");
    private readonly string _done = Path.Combine(device, "done");
    private readonly string _lost = Path.Combine(device, "lost");

    public IReadOnlyList<Deed> Begun => Read(_begun);
    public IReadOnlyList<Deed> Done => Read(_done);

    /// <summary>What a child missed while it played.</summary>
    public string[] Lost => File.Exists(_lost) ? File.ReadAllLines(_lost) : [];

    public void Begin(Deed deed) => Write(_begun, deed);

    public void End(Deed deed) => Write(_done, deed);

    public void AddLost(string what) => File.AppendAllText(_lost, $"{what}\n");

    private static void Write(string path, Deed deed) =>
        File.AppendAllText(path, $"{deed.Child} {deed.What} {deed.Of}\n");

    private static IReadOnlyList<Deed> Read(string path) =>
        File.Exists(path)
            ?
            [
                .. File.ReadAllLines(path)
                    .Select(line => line.Split(' '))
                    .Select(d => new Deed(int.Parse(d[0]), d[1], int.Parse(d[2]))),
            ]
            : [];
}
