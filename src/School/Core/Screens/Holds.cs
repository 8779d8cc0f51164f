namespace Zorvishek.School.Core;

/// <summary>
/// Something that several may need at the same time. It begins with the first hold and ends when the last one is let go.
/// </summary>
public sealed class Holds(Action begin, Action end)
{
    private readonly HashSet<Hold> _held = [];

    public bool Any => _held.Count > 0;

    /// <summary>Lasts until it is disposed.</summary>
    public IDisposable Take()
    {
        var hold = new Hold(this);
        _held.Add(hold);
        if (_held.Count == 1)
            begin();
        return hold;
    }

    /// <summary>Ends it whoever still holds it; their holds mean nothing any more.</summary>
    public void FreeAll()
    {
        if (!Any)
            return;
        _held.Clear();
        end();
    }

    private void Free(Hold hold)
    {
        if (_held.Remove(hold) && !Any)
            end();
    }

    private sealed class Hold(Holds holds) : IDisposable
    {
        public void Dispose() => holds.Free(this);
    }
}
