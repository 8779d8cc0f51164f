using System.Globalization;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.WorkDesk;

/// <summary>A cloud over the way to the room: there is something to tidy up.</summary>
public sealed class RemindCloud : IDisposable
{
    private readonly ICurrentCoreGetter<IChild> _currentChildHolder;
    private readonly ITrashReminder? _roomTrash;
    private readonly DataFolder _data;

    public RemindCloud(ICurrentCoreGetter<IChild> currentChildHolder, DataFolder data, ITrashReminder? roomTrash = null)
    {
        _currentChildHolder = currentChildHolder;
        _roomTrash = roomTrash;
        _data = data;
        Cloud = Layout.Load("RemindCloud").Root;
        currentChildHolder.ValueChanged += UpdateTrash;
        UpdateTrash();
    }

    public Widget Cloud { get; }

    public void Dispose() => _currentChildHolder.ValueChanged -= UpdateTrash;

    private void UpdateTrash() =>
        Cloud.Visible =
            _roomTrash?.GetAwayTime() > _roomTrash?.GetTrashInterval()
            && _currentChildHolder.Value is { } child
            && File.Exists(_data.At("Room", child.ID.ToString(CultureInfo.InvariantCulture), "trash"));
}
