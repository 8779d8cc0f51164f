using Zorvishek.Backend;

// Runs the back end alone: dotnet run --project src/Backend -- [data folder] [port]
var options = new BackendOptions
{
    DataFolder = args.ElementAtOrDefault(0) ?? Path.Combine(Path.GetTempPath(), "zorvishek-backend"),
    Port = args.ElementAtOrDefault(1) is { } port ? int.Parse(port) : 5180,
    Control = true,
};
await using var server = await LocalBackend.Start(options);
Console.WriteLine($"The school is open at {server.Address} (data in {options.DataFolder}).");
await server.WaitForShutdown();
