using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>A lesson's place in the programme. Its content is stored before, under the same id.</summary>
/// <param name="AdditionalProgramId">None for a lesson of a main programme.</param>
public sealed record LessonRequestData(
    ILesson Item,
    AgeGroup Group,
    int Week,
    int PlaceInWeek,
    bool IsPublished,
    int? AdditionalProgramId = null
)
{
    private bool IsAdditional => AdditionalProgramId is not null;

    // the programme counts five games for every ordinary lesson, whatever it holds at the moment
    private int GamesCount => IsAdditional || Item.IsTest ? Item.MiniGames.Count : 5;

    internal Form ToForm()
    {
        var form = new Form
        {
            { "game_data_id", Item.ID },
            { "name", Item.Name },
            { "description", Item.Description },
            { "age_group_id", (int)Group },
            { "topic_id", (int)Item.LessonType },
            { "number", Math.Max(0, Week) },
            { "additional_program_id", AdditionalProgramId?.ToString() },
            { "is_seasonal", Item.IsSeasonal },
            { "is_test", Item.IsTest },
            { "is_additional", IsAdditional },
            { "is_public", IsPublished },
            { "video", Item.VideoLink.Trim() },
            { "icon", Item.Icon.Trim() },
            { "games", $"[{string.Join(',', Item.MiniGames.Select(g => g.ID))}]" },
            { "games_count", GamesCount },
            { "minigame_previews", Item.MiniGames.Select(g => g.PreviewTexture?.ID ?? 0) },
        };
        if (IsAdditional)
            form.Add("number_in_week", PlaceInWeek);
        return form;
    }
}
