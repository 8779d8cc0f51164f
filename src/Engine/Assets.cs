namespace Zorvishek.Engine;

/// <summary>The files that the program shows and plays.</summary>
public static class Assets
{
    /// <summary>Beside the program, or above it when it runs from the sources.</summary>
    public static string Folder { get; set; } = Find();

    public static string At(params ReadOnlySpan<string> parts) => Path.Combine([Folder, .. parts]);

    private static string Find()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
        {
            var assets = Path.Combine(folder.FullName, "assets");
            if (Directory.Exists(Path.Combine(assets, "layouts")))
                return assets;
        }
        return Path.Combine(AppContext.BaseDirectory, "assets");
    }
}
