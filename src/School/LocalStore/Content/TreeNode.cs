using Zorvishek.Records;

namespace Zorvishek.School.LocalStore;

/// <summary>A record that is being loaded, and the records that it waits for.</summary>
internal sealed class TreeNode(int value, bool isWhole)
{
    private readonly TaskCompletionSource<ContentData?> _promise = new(
        TaskCreationOptions.RunContinuationsAsynchronously
    );
    private readonly HashSet<TreeNode> _children = [];

    /// <summary>The record's id.</summary>
    public int Value { get; } = value;

    /// <summary>The records that belong in it are fetched, too.</summary>
    public bool IsWhole { get; } = isWhole;

    public Task<ContentData?> Promise => _promise.Task;

    /// <summary>Why the record, or one that belongs in it, is missing although the server may have it.</summary>
    public Exception? Failure { get; set; }

    /// <summary>The server may have the record, yet it has not arrived.</summary>
    public bool IsMissing { get; private set; }

    /// <summary>False when the two would wait for each other for ever.</summary>
    public bool TryAddChild(TreeNode child)
    {
        if (child.WaitsFor(this))
            return false;
        _children.Add(child);
        return true;
    }

    /// <summary>Only the first answer counts.</summary>
    public void Resolve(ContentData? record)
    {
        if (_promise.Task.IsCompleted)
            return;
        IsMissing = record is null && Failure is not null;
        _promise.TrySetResult(record);
    }

    private bool WaitsFor(TreeNode other) => this == other || _children.Any(child => child.WaitsFor(other));
}
