/*
 * Picks the work from the arguments: it writes the whole table of things or converts single glTF
 * files to .pmo models and returns 0, or else prints the usage and returns 1.
 */
using Zorvishek.Models;
using Zorvishek.School.Portable;

switch (args)
{
    case ["things", var sources, var folder]:
        KindTable.WriteThings(sources, folder);
        return 0;
    // This pattern also matches what the case above takes, so it must stay second. A folder alone
    // leaves no files and falls to the usage.
    case [.. { Length: > 0 } files, var folder]:
        Directory.CreateDirectory(folder);
        foreach (var file in files)
        {
            var target = Path.Combine(folder, Path.GetFileNameWithoutExtension(file) + ".pmo");
            PortableModelSerialization.SaveToFile(GltfFile.Read(file), target);
        }
        return 0;
    default:
        Console.Error.WriteLine("dotnet run --project tools/Models -- FILE.glb... FOLDER");
        Console.Error.WriteLine("Turns glTF files into models (FOLDER/FILE.pmo).");
        Console.Error.WriteLine("dotnet run --project tools/Models -- things SOURCES FOLDER");
        Console.Error.WriteLine("Turns the room's things into the files that the program reads. Each build does so.");
        return 1;
}
