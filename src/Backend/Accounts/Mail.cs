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

    private string Folder => Path.Combine(options.DataFolder, "mail");

    /// <summary>The last letter to this address since the start.</summary>
    public string? LastTo(string address) => _last.GetValueOrDefault(address.ToLowerInvariant());

    /// <summary>Removes what was sent to an account that is no more.</summary>
    public void Forget(string address)
    {
        _last.TryRemove(address.ToLowerInvariant(), out _);
        if (!Directory.Exists(Folder))
            return;
        foreach (var letter in Directory.GetFiles(Folder))
        {
            if (File.ReadLines(letter).FirstOrDefault() == FirstLine(address))
                File.Delete(letter);
        }
    }

    public void Send(string to, string subject, string text)
    {
        _last[to.ToLowerInvariant()] = text;
        Directory.CreateDirectory(Folder);
        var name = $"{time.GetUtcNow():yyyyMMdd-HHmmss-fff}-{Guid.NewGuid():N}.txt";
        File.WriteAllText(Path.Combine(Folder, name), $"{FirstLine(to)}\nТема: {subject}\n\n{text}\n");
    }

    private static string FirstLine(string to) => $"Кому: {to}";
}
