using Zorvishek.Models;
using Zorvishek.School.Portable;

if (args is not [.. { Length: > 0 } files, var folder])
{
    Console.Error.WriteLine("dotnet run --project tools/Models -- FILE.glb... FOLDER");
    Console.Error.WriteLine("Turns glTF files into models (FOLDER/FILE.pmo).");
    return 1;
}

Directory.CreateDirectory(folder);
foreach (var file in files)
{
    var target = Path.Combine(folder, Path.GetFileNameWithoutExtension(file) + ".pmo");
    PortableModelSerialization.SaveToFile(GltfFile.Read(file), target);
}
return 0;
