using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text;

namespace Zorvishek.School.WebApi;

internal static class StackTraceExtension
{
    private static readonly string _projectFolder = ProjectFolder();

    /// <summary>One line for each call. Bold is the one that asked the web client.</summary>
    public static string ExtractFormattedStackTrace(this StackTrace trace)
    {
        var text = new StringBuilder();
        var inClient = true; // the trace begins right above the client's own sending
        foreach (var frame in trace.GetFrames())
        {
            if (frame.GetMethod() is not { DeclaringType: { } type } method)
                continue;

            var file = frame.GetFileName()?.Replace('\\', '/');
            var parameters = string.Join(", ", method.GetParameters().Select(p => p.ParameterType.Name));
            var line = $"{type.Namespace}{(type.Namespace is null ? "" : ".")}{type.Name}:{method.Name}({parameters})";
            if (file is not null)
                line += $" (at {Shorten(file)}:{frame.GetFileLineNumber()})";

            var isClient = typeof(ApiService) == type || typeof(ApiService) == type.DeclaringType;
            text.Append(inClient && !isClient ? $"<b>{line}\n</b>" : $"{line}\n");
            inClient = isClient;
        }
        return text.ToString();
    }

    private static string Shorten(string file) =>
        file.StartsWith(_projectFolder, StringComparison.Ordinal) ? file[_projectFolder.Length..] : file;

    private static string ProjectFolder([CallerFilePath] string thisFile = "")
    {
        var path = thisFile.Replace('\\', '/');
        return path[..Math.Max(0, path.IndexOf("src/School/", StringComparison.Ordinal))];
    }
}
