using Zorvishek.Benchmarks;

// Prints the figures of the groups that are named, or of all.
Dictionary<string, Action> groups = new()
{
    ["program"] = ProgramFigures.Print,
    ["start"] = StartFigures.Print,
    ["forms"] = FormFigures.Print,
    ["stage"] = StageFigures.Print,
    ["room"] = RoomFigures.Print,
    ["road"] = RoadFigures.Print,
    ["editor"] = EditorFigures.Print,
    ["drawing"] = DrawingFigures.Print,
    ["graphs"] = GraphBenchmarks.Print,
    ["content"] = ContentFigures.Print,
    ["web"] = WebFigures.Print,
    ["backend"] = BackendFigures.Print,
};

string[] asked = args is [] ? [.. groups.Keys] : args;
if (asked.FirstOrDefault(name => !groups.ContainsKey(name)) is { } unknown)
{
    Console.Error.WriteLine($"There is no group '{unknown}', but: {string.Join(", ", groups.Keys)}");
    return 2;
}
var code = 0;
foreach (var name in asked)
{
    try
    {
        groups[name]();
    }
    catch (Exception e) // uncaught, it would leave the program running and its files behind
    {
        Console.Error.WriteLine($"The figures '{name}' broke off: {e}");
        code = 1;
    }
}
return code;
