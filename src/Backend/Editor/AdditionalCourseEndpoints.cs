/*
 * Lists additional courses and lets staff create, change and delete them. Callers get those that
 * the current programme holds and that suit the child's age group, staff get the whole table. A
 * form becomes an AdditionalCourse, and Columns turns that into the parameters that Add and Change
 * share. The edits from the routes run through programmes.Change, while listing reads the table
 * directly.
 */
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Programme;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Editor;

public static class AdditionalCourseEndpoints
{
    public static void Map(IEndpointRouteBuilder routes)
    {
        routes.Get(101, "/api/additional-programmes", ForChildren);
        routes.Get(229, "/api/editor/additional-courses", All);
        routes.Post(1229, "/api/editor/additional-courses/update", Update);
        routes.Post(1230, "/api/editor/additional-courses/delete", Delete);
        routes.Post(1231, "/api/editor/additional-courses/create", Create);
    }

    /// <summary>Those for the age of the child that studies: others it could not open.</summary>
    private static IResult ForChildren(Caller caller, Database database, Programmes programmes)
    {
        // Taken once, so that all courses in the list are judged by the same programme.
        var programme = programmes.Current;
        using var connection = database.Open();
        // Null when no child is found or the child has no age group; the age filter below then
        // lets all courses through.
        var ageGroup = connection.QueryFirstOrDefault<int?>(
            "SELECT age_group_id FROM children WHERE id = @CurrentChildId",
            new { caller.CurrentChildId }
        );
        // A course that the programme doesn't hold is left out, though its row exists. For age
        // group 2, a course for [1,2] is shown and one for [3] is not; one with an empty list is
        // shown only when no age group is known.
        return Answer.Ok(
            Read(connection)
                .Where(course => programme.Find(new(IsMain: false, course.Id)) is not null)
                .Where(course => ageGroup is not { } age || course.AgeGroupIds.Contains(age))
                .Select(course => new
                {
                    course.Id,
                    course.Name,
                    course.Description,
                    course.GameDataId,
                    course.AgeGroupIds,
                })
        );
    }

    private static IResult All(Staff _, Database database)
    {
        using var connection = database.Open();
        return Answer.Ok(Read(connection));
    }

    private static IResult Create(Form form, Staff _, Programmes programmes)
    {
        // Id 0 stands for "not stored yet"; Add turns it into a fresh id, which goes back in the
        // answer.
        var course = Read(form, id: 0);
        Publishing.Require(programmes.Current, course);
        return Answer.Ok(programmes.Change(connection => course with { Id = Add(connection, course) }));
    }

    /// <summary>
    /// The nullif turns Id 0 into NULL, for which SQLite picks the next id; any other value, such
    /// as 12, is inserted as it is. The id really used is returned.
    /// </summary>
    internal static int Add(SqliteConnection connection, AdditionalCourse course) =>
        connection.ExecuteScalar<int>(
            """
            INSERT INTO additional_courses (id, name, description, short_description, is_sequential, game_data_id,
                course_preview, age_group_ids, active, save_id)
            VALUES (nullif(@Id, 0), @Name, @Description, @ShortDescription, @IsSequential, @GameDataId, @CoursePreview,
                @ages, @Active, @SaveId)
            RETURNING id
            """,
            Columns(course)
        );

    private static IResult Update(Form form, Staff _, Programmes programmes)
    {
        var course = Read(form, form.Number("id"));
        programmes.Change(connection =>
        {
            // For a missing course this gives false and null, not an error. If the checks below
            // let it pass, Change finds 0 rows and the request ends in NotFound.
            var (wasActive, save) = connection.QueryFirstOrDefault<(bool, string?)>(
                "SELECT active, save_id FROM additional_courses WHERE id = @Id",
                course
            );
            Saves.RequireLatest(form, save);
            // A stored 1 wins over the form: a course that is active and arrives with active 0 is
            // saved with 1. Publishing.Require is asked only for a course that wasn't active
            // before.
            if (wasActive) // for good: it may have lost its lessons, and is hidden until it has some again
                course = course with { Active = 1 };
            else
                Publishing.Require(programmes.Current, course);
            if (Change(connection, course) == 0)
                throw Refusal.NotFound("Такой программы нет.");
        });
        return Answer.Ok();
    }

    /// <summary>
    /// Overwrites all the columns, so the course passed in must be complete. Returns the number of
    /// rows changed; 0 means there is no such id, and the caller has to look at it.
    /// </summary>
    internal static int Change(SqliteConnection connection, AdditionalCourse course) =>
        connection.Execute(
            """
            UPDATE additional_courses SET name = @Name, description = @Description,
                short_description = @ShortDescription, is_sequential = @IsSequential, game_data_id = @GameDataId,
                course_preview = @CoursePreview, age_group_ids = @ages, active = @Active,
                save_id = @SaveId
            WHERE id = @Id
            """,
            Columns(course)
        );

    /// <summary>
    /// Deleting an id that doesn't exist changes nothing and still answers Ok.
    /// </summary>
    private static IResult Delete(Form form, Staff _, Programmes programmes)
    {
        programmes.Change(connection =>
            connection.Execute("DELETE FROM additional_courses WHERE id = @id", new { id = form.Number("id") })
        );
        return Answer.Ok();
    }

    private static DynamicParameters Columns(AdditionalCourse course)
    {
        var columns = new DynamicParameters(course);
        columns.Add("ages", JsonSerializer.Serialize(course.AgeGroupIds));
        return columns;
    }

    /// <summary>
    /// The id comes from the caller, not from the form, since Create has none to give.
    /// </summary>
    private static AdditionalCourse Read(Form form, int id) =>
        new()
        {
            Id = id,
            Name = form["name"],
            Description = form["description"],
            ShortDescription = form["short_description"],
            IsSequential = form.Number("is_sequential"),
            GameDataId = form.Number("game_data_id"),
            CoursePreview = form["base64_code"],
            AgeGroupIds = form.Numbers("age_group_ids"),
            Active = form.Number("active"),
            SaveId = Saves.IdOf(form),
        };

    /// <summary>
    /// Dapper cuts each row at age_group_ids and hands the rest over as a string, so that column
    /// must stay last in the SELECT. Names such as short_description reach their properties through
    /// Dapper's underscore matching, which is a global setting.
    /// </summary>
    internal static IEnumerable<AdditionalCourse> Read(SqliteConnection connection) =>
        connection.Query<AdditionalCourse, string, AdditionalCourse>(
            """
            SELECT id, name, description, short_description, is_sequential, game_data_id, course_preview, active,
                save_id, age_group_ids
            FROM additional_courses ORDER BY id
            """,
            (course, ages) => course with { AgeGroupIds = JsonSerializer.Deserialize<int[]>(ages)! },
            splitOn: "age_group_ids"
        );
}

/// <summary>
/// Its properties can be set only on creation, so a change makes a copy by "with", as Create does
/// for the new id and Update for Active.
/// </summary>
public sealed record AdditionalCourse
{
    public required int Id { get; init; }
    public required string Name { get; init; }
    public string Description { get; init; } = "";
    public string ShortDescription { get; init; } = "";
    public int IsSequential { get; init; }
    public int GameDataId { get; init; }
    public string CoursePreview { get; init; } = "";
    public IReadOnlyList<int> AgeGroupIds { get; init; } = [];
    /// <summary>
    /// Stored as a number and read as a bool in Update, where any value but 0 counts as active.
    /// </summary>
    public int Active { get; init; }

    /// <summary>Changes with each save.</summary>
    public string SaveId { get; init; } = "";
}
