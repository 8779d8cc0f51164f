using System.Runtime.Serialization;
using System.Runtime.Serialization.Formatters;
using System.Runtime.Serialization.Formatters.Binary;
using System.Text.RegularExpressions;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Records.Tests;

/// <summary>
/// The runtime's own formatter, which judges ours. It names the test's classes as the program's are named in stored
/// graphs: by their name here, under the program's library.
/// </summary>
internal sealed partial class RuntimeFormatter : SerializationBinder
{
    public ISurrogateSelector? Surrogates { get; init; }

    public byte[] Write(object graph)
    {
        var stream = new MemoryStream();
        Formatter().Serialize(stream, graph);
        return stream.ToArray();
    }

    public object Read(byte[] bytes) => Formatter().Deserialize(new MemoryStream(bytes));

    public override void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
    {
        // Null keeps the runtime's own name, which is right for all that holds no class of ours.
        assemblyName = serializedType.Assembly == typeof(RuntimeFormatter).Assembly ? GraphType.Library : null;
        typeName = null;
        if (serializedType.IsGenericType && serializedType.FullName!.Contains(OwnLibrary))
        {
            var name = SystemLibrary()
                .Replace(
                    serializedType.FullName!,
                    "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089"
                );
            typeName = name.Replace(OwnLibrary, GraphType.Library);
        }
    }

    public override Type? BindToType(string assemblyName, string typeName) =>
        Type.GetType(
            assemblyName == GraphType.Library ? $"{typeName}, {GraphType.Library}" : typeName,
            assembly =>
                assembly.FullName == GraphType.Library ? typeof(RuntimeFormatter).Assembly : typeof(object).Assembly,
            (assembly, name, _) => (assembly ?? typeof(object).Assembly).GetType(name)
        );

    private static string OwnLibrary => typeof(RuntimeFormatter).Assembly.FullName!;

    private BinaryFormatter Formatter() =>
        new()
        {
            Binder = this,
            SurrogateSelector = Surrogates,
            TypeFormat = FormatterTypeStyle.TypesAlways,
            AssemblyFormat = FormatterAssemblyStyle.Simple,
        };

    [GeneratedRegex(@"System\.Private\.CoreLib, Version=[^\]]*?PublicKeyToken=\w+")]
    private static partial Regex SystemLibrary();
}
