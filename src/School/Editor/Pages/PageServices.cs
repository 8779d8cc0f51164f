using Zorvishek.Engine.Scenes;

namespace Zorvishek.School.Editor;

/// <summary>What a page needs to be left in good order.</summary>
public sealed record PageServices(
    SceneLife Life,
    IHeaderView Header,
    SaveRequestPopup SaveRequest,
    SaveErrorPopup SaveError,
    ConfirmDeletePopup ConfirmDelete,
    SaveWait Wait,
    WorkNotices Notices
);
