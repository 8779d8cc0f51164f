namespace Zorvishek.School.Editor;

/// <summary>What staff write about a lesson.</summary>
/// <param name="Icon">A link to the film's first picture; in an additional programme the id of the lesson's own.</param>
public sealed record LessonText(string Name, string Description, string VideoLink, string Icon, bool IsPublished)
{
    /// <summary>Stands in a new lesson of an additional programme until staff have written something.</summary>
    public const string NoName = "Пустое название урока";

    /// <inheritdoc cref="NoName"/>
    public const string NoDescription = "Пустое описание урока";

    public bool IsWritten => Name != NoName && Description != NoDescription;
}

/// <summary>
/// A game as its lesson knows it. What is in the game stays on the server until somebody edits it, so nothing that fails
/// here can harm it.
/// </summary>
/// <param name="Id">0 for a slot without a game.</param>
/// <param name="Title">Of its kind; none when the server has no such game any more.</param>
public sealed record LessonGame(int Id, string? Title, int PreviewId = 0, string CodeId = "");

/// <summary>A lesson as the server has it.</summary>
/// <param name="SaveId">Changes whenever somebody saves it.</param>
public sealed record StoredLesson(LessonText Text, IReadOnlyList<LessonGame> Games, string SaveId)
{
    public bool HasSameGames(IReadOnlyList<LessonGame> games) =>
        Games.Select(game => game.Id).SequenceEqual(games.Select(game => game.Id));

    /// <summary>What of it is other than before, for staff to compare with their own.</summary>
    public string ChangesSince(StoredLesson before)
    {
        List<string> changes = [];
        if (Text.Name != before.Text.Name)
            changes.Add($"название «{Text.Name}»");
        if (Text.Description != before.Text.Description)
            changes.Add($"описание «{Text.Description}»");
        if (Text.VideoLink != before.Text.VideoLink)
            changes.Add($"видео {Text.VideoLink}");
        if (Text.Icon != before.Text.Icon)
            changes.Add("другая картинка");
        if (Text.IsPublished != before.Text.IsPublished)
            changes.Add(Text.IsPublished ? "опубликован" : "не опубликован");
        if (!HasSameGames(before.Games))
            changes.Add($"игры: {string.Join(", ", Games.Select(game => $"{game.Title} ({game.Id})"))}");
        return string.Join("; ", changes);
    }
}
