using System.Collections.Frozen;

namespace Zorvishek.School.WebApi;

public sealed partial class ApiService
{
    /// <summary>
    /// Calls that would count twice when only their answer was lost: they pay, add up or create something. All others
    /// are repeated once after a failure.
    /// </summary>
    private static readonly FrozenSet<ApiMethodType> _sentOnce = FrozenSet.Create(
        ApiMethodType.REGISTER,
        ApiMethodType.LOGIN_GUEST,
        ApiMethodType.CHILD_STORE,
        ApiMethodType.CHILD_ADD_TICKETS,
        ApiMethodType.ADD_SPENT_TIME,
        ApiMethodType.USER_SUPPORT,
        ApiMethodType.GAME_DATA_STORE,
        ApiMethodType.GAME_DATA_STORE_MANY,
        ApiMethodType.LESSONS_CREATE,
        ApiMethodType.GAMES_CREATE,
        ApiMethodType.CREATE_ADDITIONAL_COURSE,
        ApiMethodType.TUTORIAL_CREATE,
        ApiMethodType.PUPIL_CREATE,
        ApiMethodType.ROOM_BUY_ITEM_POST,
        ApiMethodType.ROOM_UPDATE_ITEM_POST
    );
}
