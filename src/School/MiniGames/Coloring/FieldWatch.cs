using Zorvishek.School.Drawing;

namespace Zorvishek.School.MiniGames;

/// <summary>
/// Watches how the fields of a drawing fill from stroke to stroke. One that is nearly painted completes itself, but never
/// against the child: where its last stroke took something away, with the rubber or in another colour, that stays.
/// </summary>
/// <param name="beginsEmpty">Otherwise the first look only tells what is there already.</param>
internal sealed class FieldWatch(bool beginsEmpty)
{
    /// <summary>So much of a field looks painted.</summary>
    private const float Painted = 0.7f;

    private readonly Dictionary<Field, (float Status, bool Grows)> _fields = [];

    /// <summary>No field is left to paint, in whatever colours they are.</summary>
    public bool IsFull { get; private set; }

    /// <summary>Those to complete now.</summary>
    /// <param name="threshold">The share beyond which a field completes itself.</param>
    public List<Field> NearlyPainted(float threshold) =>
        [
            .. _fields
                .Where(watched => watched.Value is { Grows: true, Status: < 1 } && watched.Value.Status > threshold)
                .Select(watched => watched.Key),
        ];

    /// <param name="drawing">After one more stroke.</param>
    public void Note(DrawingResults drawing)
    {
        var isFirst = !beginsEmpty && _fields.Count == 0;
        foreach (var found in drawing.Zones.SelectMany(zone => zone.Fields))
        {
            var (status, before) = (found.Status, _fields.GetValueOrDefault(found.Field));
            _fields[found.Field] = (
                status,
                !isFirst && (status > before.Status || status == before.Status && before.Grows)
            );
        }
        IsFull =
            !isFirst
            && drawing.Zones.All(zone => zone.Fields.All(found => found.Drawed >= Painted * found.Field.Points.Length));
    }

    public void NoteCompleted(Field field) => _fields[field] = (1, false);
}
