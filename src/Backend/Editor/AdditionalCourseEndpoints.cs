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
    private static IResult ForChildren(Caller caller, Database database)
    {
        using var connection = database.Open();
        var ageGroup = connection.QueryFirstOrDefault<int?>(
            "SELECT age_group_id FROM children WHERE id = @CurrentChildId",
            new { caller.CurrentChildId }
        );
        return Answer.Ok(
            Read(connection)
                .Where(course => course.Active == 1 && (ageGroup is not { } age || course.AgeGroupIds.Contains(age)))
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
        var course = Read(form, id: 0);
        return Answer.Ok(programmes.Change(connection => course with { Id = Add(connection, course) }));
    }

    internal static int Add(SqliteConnection connection, AdditionalCourse course) =>
        connection.ExecuteScalar<int>(
            """
            INSERT INTO additional_courses (id, name, description, short_description, is_sequential, game_data_id,
                course_preview, age_group_ids, active)
            VALUES (nullif(@Id, 0), @Name, @Description, @ShortDescription, @IsSequential, @GameDataId, @CoursePreview,
                @ages, @Active)
            RETURNING id
            """,
            Columns(course)
        );

    private static IResult Update(Form form, Staff _, Programmes programmes)
    {
        var course = Read(form, form.Number("id"));
        programmes.Change(connection =>
        {
            if (Change(connection, course) == 0)
                throw Refusal.NotFound("Такой программы нет.");
        });
        return Answer.Ok();
    }

    internal static int Change(SqliteConnection connection, AdditionalCourse course) =>
        connection.Execute(
            """
            UPDATE additional_courses SET name = @Name, description = @Description,
                short_description = @ShortDescription, is_sequential = @IsSequential, game_data_id = @GameDataId,
                course_preview = @CoursePreview, age_group_ids = @ages, active = @Active
            WHERE id = @Id
            """,
            Columns(course)
        );

    private static IResult Delete(Form form, Staff _, Programmes programmes)
    {
        programmes.Change(connection =>
            connection.Execute("DELETE FROM additional_courses WHERE id = @id", new { id = form.Number("id") })
        );
        return Answer.Ok();
    }

    private static object Columns(AdditionalCourse course) =>
        new
        {
            course.Id,
            course.Name,
            course.Description,
            course.ShortDescription,
            course.IsSequential,
            course.GameDataId,
            course.CoursePreview,
            ages = JsonSerializer.Serialize(course.AgeGroupIds),
            course.Active,
        };

    private static AdditionalCourse Read(Form form, int id) =>
        new(
            id,
            form["name"],
            form["description"],
            form["short_description"],
            form.Number("is_sequential"),
            form.Number("game_data_id"),
            form["base64_code"],
            form.Numbers("age_group_ids"),
            form.Number("active")
        );

    private static IEnumerable<AdditionalCourse> Read(SqliteConnection connection) =>
        connection
            .Query<(int, string, string, string, int, int, string, string, int)>(
                """
                SELECT id, name, description, short_description, is_sequential, game_data_id, course_preview,
                    age_group_ids, active
                FROM additional_courses ORDER BY id
                """
            )
            .Select(row => new AdditionalCourse(
                row.Item1,
                row.Item2,
                row.Item3,
                row.Item4,
                row.Item5,
                row.Item6,
                row.Item7,
                JsonSerializer.Deserialize<int[]>(row.Item8)!,
                row.Item9
            ))
            .ToList();
}

public sealed record AdditionalCourse(
    int Id,
    string Name,
    string Description,
    string ShortDescription,
    int IsSequential,
    int GameDataId,
    string CoursePreview,
    IReadOnlyList<int> AgeGroupIds,
    int Active
);
