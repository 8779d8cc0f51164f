using Dapper;
using Microsoft.Data.Sqlite;
using Microsoft.Xna.Framework.Input;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Editor;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

/// <summary>What staff type is what the room's shop asks.</summary>
public sealed class RoomPricesTests(EditorSchool school) : EditorVisit(school)
{
    private const string Bed = "bed_2";

    [Fact]
    public void TheShopAsksWhatStaffHaveTyped() =>
        Visit(
            screen =>
            {
                SignIn(screen);
                using (var database = Open())
                    database.Execute("DELETE FROM room_items WHERE inner_id = @Bed", new { Bed }); // a new kind
                screen.Click("Элементы комнаты");
                screen.Until(() => screen.Shows("Cell2"));
                Assert.Equal((Bed, 0), Stored());
                screen.Type("NameFilterField", Bed);
                screen.Key(Keys.Enter);
                screen.Step();

                foreach (
                    var (cell, typed, name, price) in (ReadOnlySpan<(string, string, string, int)>)
                        [
                            ("Cell1", "Кровать", "Кровать", 0),
                            ("Cell2", "45", "Кровать", 45),
                            ("Cell2", "дорого", "Кровать", 45),
                            ("Cell2", "99999999999", "Кровать", 45),
                            ("Cell2", "-5", "Кровать", 0),
                            ("Cell2", "12", "Кровать", 12),
                            ("Cell1", "", Bed, 12),
                        ]
                )
                {
                    Type(cell, typed);
                    Assert.Equal((name, $"{price}"), Shown());
                    Assert.Equal((name, price), Stored());
                }

                // refused: staff are told, and see what the shop goes on asking
                Server.Faults.Add(new() { Key = (int)ApiMethodType.ROOM_UPDATE_ITEM_POST, Status = 500 });
                Type("Cell2", "70");
                screen.Click("ApplyButton");
                Assert.Equal((Bed, "12"), Shown());
                Assert.Equal((Bed, 12), Stored());

                void Type(string cell, string text)
                {
                    screen.Find<InputBox>(cell).Text = "";
                    screen.Type(cell, text);
                    screen.Key(Keys.Enter);
                    var stored = screen.Get<RoomItemsPriceTableEditor>().Settle();
                    screen.Until(() => stored.IsCompleted);
                }

                (string, string) Shown() => (screen.Find<InputBox>("Cell1").Text, screen.Find<InputBox>("Cell2").Text);
            },
            "AdminPanel"
        );

    private (string, int) Stored()
    {
        using var database = Open();
        return database.QuerySingle<(string, int)>(
            "SELECT name, tickets_count FROM room_items WHERE inner_id = @Bed",
            new { Bed }
        );
    }

    private SqliteConnection Open() => new($"Data Source={School.File}");
}
