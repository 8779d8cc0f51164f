using Zorvishek.Backend;
using Zorvishek.Backend.Sample;
using Zorvishek.Backend.Sample.Drawings;
using Zorvishek.Backend.Storage;

// dotnet run --project src/Backend -- [data folder] [port]   runs the back end alone
// dotnet run --project src/Backend -- unspoken               lists tasks of the sample that nobody speaks yet
// dotnet run --project src/Backend -- week 2 5 week.png      draws the games of the second age group's fifth week; 101 is an
//                                                            additional programme
if (args is ["week", var programme, var number, var file])
{
    File.WriteAllBytes(
        file,
        WeekSheet.Draw(new BackendOptions { DataFolder = "" }.SampleFolder, int.Parse(programme), int.Parse(number))
    );
    return;
}
if (args is ["unspoken"])
{
    var folder = Directory.CreateTempSubdirectory("unspoken").FullName;
    var sample = new SampleProgramme(new BackendOptions { DataFolder = folder }.SampleFolder, TimeProvider.System);
    using (var database = new Database(Path.Combine(folder, "school.db")))
        sample.Bring(database);
    Directory.Delete(folder, recursive: true);
    foreach (var (name, text) in sample.Unspoken)
        Console.WriteLine($"{name}\t{text}");
    return;
}

var options = new BackendOptions
{
    DataFolder = args.ElementAtOrDefault(0) ?? Path.Combine(Path.GetTempPath(), "zorvishek-backend"),
    Port = args.ElementAtOrDefault(1) is { } port ? int.Parse(port) : 5180,
    Control = true,
    HeedsSignals = true,
};
await using var server = await LocalBackend.Start(options);
Console.WriteLine($"The school is open at {server.Address} (data in {options.DataFolder}).");
await server.WaitForShutdown();
