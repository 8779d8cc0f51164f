using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Http;

namespace Zorvishek.Backend.Programme;

/// <summary>
/// Requests that are one save, such as a game's record and its entry: they carry the same "save_id". Each waits here under its
/// "save_part" until the last one comes, which tells their number in "save_parts". So all of it is stored or nothing,
/// whatever fails between them, or ends the server. A request without these fields is a save of its own.
/// </summary>
public sealed class Saves(Programmes programmes)
{
    /// <summary>Of a few editors at once. What was broken off is never fetched.</summary>
    private const int MostWaiting = 30;

    private readonly Lock _lock = new();
    private readonly List<Part> _waiting = [];

    /// <param name="change">Made twice when an answer was lost and the client asks again.</param>
    public void Carry(Form form, Action<SqliteConnection> change)
    {
        if (form.Has("save_part"))
        {
            Keep(new(form["save_id"], form.Number("save_part"), change));
            return;
        }

        var parts = Find(form["save_id"], form.OptionalNumber("save_parts") ?? 0);
        programmes.Change(connection =>
        {
            foreach (var part in parts)
                part.Change(connection);
            change(connection);
        });
    }

    /// <summary>
    /// Refuses a save that began from another state than the present one: it would undo what somebody else has saved since.
    /// "saves_before" tells which ones the sender knows of; who doesn't tell is not asked.
    /// </summary>
    /// <param name="current">The "save_id" of the present state; none for something new.</param>
    public static void RequireLatest(Form form, string? current)
    {
        if (!form.Has("saves_before") || current is null || current == form["save_id"])
            return;
        if (!form["saves_before"].Split(',').Contains(current))
            throw Refusal.Outdated("saves_before", current);
    }

    /// <summary>For a change by somebody who sends none.</summary>
    public static string IdOf(Form form) => form["save_id"] is "" ? $"{Guid.NewGuid():N}" : form["save_id"];

    private void Keep(Part part)
    {
        lock (_lock)
        {
            _waiting.RemoveAll(other => (other.Save, other.Number) == (part.Save, part.Number));
            _waiting.Add(part);
            if (_waiting.Count > MostWaiting)
                _waiting.RemoveAt(0);
        }
    }

    private List<Part> Find(string save, int count)
    {
        if (count == 0)
            return [];
        lock (_lock)
        {
            var parts = _waiting.Where(part => part.Save == save).OrderBy(part => part.Number).ToList();
            return parts.Count == count
                ? parts
                : throw new Refusal("Сохранение прервалось на полпути. Сохраните ещё раз.", "save_parts");
        }
    }

    private sealed record Part(string Save, int Number, Action<SqliteConnection> Change);
}
