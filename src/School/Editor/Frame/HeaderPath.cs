using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>
/// Walks back page by page and asks each one that may have unsaved work. A page is asked once for each way back: an
/// answer that comes when somebody has gone another way meanwhile counts for nothing.
/// </summary>
public sealed class HeaderPath : IHeaderView
{
    private readonly List<Transfer> _entries = [];
    private int _target;
    private int _walk;
    private Action? _newRoot;
    private TaskCompletionSource _hurried = new();

    public event Action? Changed;

    public IReadOnlyList<Transfer> Entries => _entries;

    /// <summary>A page has been asked whether it may be left.</summary>
    public bool IsRequest { get; private set; }

    /// <summary>Ends when somebody goes on although the page that was asked has not answered yet.</summary>
    public Task Hurried => _hurried.Task;

    public Transfer SetCurrent(string value, Action? openAction = null, Action? closeAction = null)
    {
        if (IsRequest)
            Stay();
        var entry = new Transfer(value, openAction, closeAction);
        _entries.Add(entry);
        Changed?.Invoke();
        return entry;
    }

    public void SetNewCurrent(string value, Action<Transfer>? action = null)
    {
        _newRoot = () =>
        {
            var root = SetCurrent(value);
            action?.Invoke(root);
        };
        _target = 0;
        if (IsRequest)
            Hurry();
        else
            Walk().Unawaited();
    }

    public void GoBack(int count)
    {
        var index = _entries.Count - 1 - count;
        if (count > 0 && index >= 0)
            GoTo(_newRoot is null ? index : 0); // who saved and leaves by himself is on the way out already
    }

    public void Rename(Transfer entry, string value)
    {
        entry.Value = Transfer.Shorten(value);
        Changed?.Invoke();
    }

    /// <summary>A click on an entry.</summary>
    public void Select(int index)
    {
        if (IsRequest)
            Hurry();
        else if (index >= 0 && index < _entries.Count - 1)
            GoTo(index);
    }

    /// <summary>Who goes one page on no longer wants to leave the one that he was asked about.</summary>
    private void Stay()
    {
        _walk++;
        IsRequest = false;
        _newRoot = null;
    }

    private void Hurry()
    {
        var hurried = _hurried;
        _hurried = new();
        hurried.SetResult();
    }

    private void GoTo(int index)
    {
        _target = index;
        Walk().Unawaited();
    }

    private async Task Walk()
    {
        var walk = ++_walk;
        IsRequest = false;
        while (_entries.Count - 1 > _target || _newRoot is not null && _entries.Count > 0)
        {
            var entry = _entries[^1];
            if (entry.RequestAction is { } mayLeave)
            {
                IsRequest = true;
                var leaves = await Ask(mayLeave);
                if (walk != _walk)
                    return;
                IsRequest = false;
                if (!leaves)
                {
                    _newRoot = null;
                    entry.OpenAction?.Invoke();
                    return;
                }
            }
            _entries.RemoveAt(_entries.Count - 1);
            Changed?.Invoke();
            entry.CloseAction?.Invoke();
            if (walk != _walk)
                return;
        }
        Arrive();
    }

    private void Arrive()
    {
        if (_newRoot is not { } replace)
        {
            _entries[^1].OpenAction?.Invoke();
            return;
        }

        _newRoot = null;
        replace();
    }

    /// <summary>Who can't answer stays: his work would be lost.</summary>
    private static async Task<bool> Ask(Func<Task<bool>> mayLeave)
    {
        try
        {
            return await mayLeave();
        }
        catch (Exception e)
        {
            Logger.LogException(e);
            return false;
        }
    }
}
