using System.Collections.Concurrent;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Accounts;

/// <summary>
/// Letters to parents. There is no mail server on a single machine, so a letter becomes a file in the
/// data folder, where its owner can read it.
/// </summary>
public sealed class Mail(BackendOptions options, TimeProvider time)
{
    private readonly ConcurrentDictionary<string, string> _last = [];

    /// <summary>The last letter to this address since the start.</summary>
    public string? LastTo(string address) => _last.GetValueOrDefault(address.ToLowerInvariant());

    public void Send(string to, string subject, string text)
    {
        _last[to.ToLowerInvariant()] = text;
        var folder = Path.Combine(options.DataFolder, "mail");
        Directory.CreateDirectory(folder);
        var name = $"{time.GetUtcNow():yyyyMMdd-HHmmss-fff}-{Guid.NewGuid():N}.txt";
        File.WriteAllText(Path.Combine(folder, name), $"Кому: {to}\nТема: {subject}\n\n{text}\n");
    }
}
