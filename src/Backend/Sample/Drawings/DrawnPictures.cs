using Dapper;
using Zorvishek.Backend.Content;
using Zorvishek.Backend.Storage;
using Zorvishek.Records.Graphs;

namespace Zorvishek.Backend.Sample.Drawings;

/// <summary>Draws the sample's pictures when a client first asks for them: all at the first start would hold it up.</summary>
public sealed class DrawnPictures(Database database, BackendOptions options) : IDrawings
{
    private readonly Lazy<Art> _art = new(() => new Art(options.SampleFolder));

    public void Draw(IEnumerable<int> ids)
    {
        List<(int Id, string Name, string Drawing)> wanted;
        using (var connection = database.Open())
        {
            wanted = connection
                .Query<(int, string, string)>(
                    "SELECT id, name, drawing FROM drawings JOIN records ON id = record_id WHERE id IN @ids",
                    new { ids }
                )
                .AsList();
        }
        foreach (var picture in wanted)
        {
            var record = Stored.Picture(picture.Name, _art.Value.Draw(picture.Drawing));
            record["ID"] = picture.Id;
            record["tags"] = GraphList.Of(TagsOf(picture.Id));
            var data = NewRecord.TextOf(record);
            database.Write(connection =>
            {
                // whoever has changed the record meanwhile has also taken it off the list
                if (connection.Execute("DELETE FROM drawings WHERE record_id = @Id", new { picture.Id }) > 0)
                    connection.Execute(
                        "UPDATE records SET hash = @hash, data = @data WHERE id = @Id",
                        new
                        {
                            hash = NewRecord.HashOf(data),
                            data,
                            picture.Id,
                        }
                    );
            });
        }
    }

    private IEnumerable<string> TagsOf(int record)
    {
        using var connection = database.Open();
        return connection.Query<string>(
            "SELECT name FROM record_tags JOIN tags ON id = tag_id WHERE record_id = @record AND meta = 0 ORDER BY id",
            new { record }
        );
    }
}
