using Dapper;
using Microsoft.Data.Sqlite;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Programme;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Editor;

/// <summary>The screens that show a parent around the work desk.</summary>
public static class TutorialEndpoints
{
    public static void Map(IEndpointRouteBuilder routes)
    {
        routes.Get(242, "/api/tutorials", All); // asked before anybody has signed in
        routes.Post(243, "/api/editor/tutorials/create", Create);
        routes.Post(244, "/api/editor/tutorials/update", Update);
        routes.Post(245, "/api/editor/tutorials/delete", Delete);
    }

    private static IResult All(Database database)
    {
        using var connection = database.Open();
        return Answer.Ok(Read(connection));
    }

    private static IResult Create(Form form, Staff _, Database database)
    {
        var (title, record) = (form["title"], form.Number("game_data_id"));
        return Answer.Ok(
            database.Write(connection =>
            {
                var id = connection.ExecuteScalar<int>(
                    """
                    INSERT INTO tutorials (title, position, game_data_id, save_id)
                    SELECT @title, coalesce(max(position), 0) + 1, @record, @save FROM tutorials RETURNING id
                    """,
                    new
                    {
                        title,
                        record,
                        save = Saves.IdOf(form),
                    }
                );
                return Read(connection).First(tutorial => tutorial.Id == id);
            })
        );
    }

    private static IResult Update(Form form, Staff _, Database database)
    {
        var tutorial = new Tutorial
        {
            Id = form.Number("id"),
            Title = form["title"],
            Position = form.Number("position"),
            GameDataId = form.Number("game_data_id"),
            SaveId = Saves.IdOf(form),
        };
        var found = database.Write(connection =>
        {
            Saves.RequireLatest(
                form,
                connection.QueryFirstOrDefault<string?>("SELECT save_id FROM tutorials WHERE id = @Id", tutorial)
            );
            return connection.Execute(
                """
                UPDATE tutorials SET title = @Title, position = @Position, game_data_id = @GameDataId,
                    save_id = @SaveId
                WHERE id = @Id
                """,
                tutorial
            );
        });
        return found > 0 ? Answer.Ok(tutorial) : throw Refusal.NotFound("Такого экрана нет.");
    }

    private static IResult Delete(Form form, Staff _, Database database)
    {
        var id = form.Number("id");
        return Answer.Ok(
            database.Write(connection =>
            {
                connection.Execute("DELETE FROM tutorials WHERE id = @id", new { id });
                return Read(connection);
            })
        );
    }

    private static List<Tutorial> Read(SqliteConnection connection) =>
        connection.Query<Tutorial>("SELECT * FROM tutorials ORDER BY position, id").AsList();

    private sealed record Tutorial
    {
        public required int Id { get; init; }
        public required string Title { get; init; }
        public required int Position { get; init; }
        public required int GameDataId { get; init; }

        /// <summary>Changes with each save.</summary>
        public required string SaveId { get; init; }
    }
}
