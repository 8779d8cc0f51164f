/*
 * Types names and prices into the staff's table of room items and compares what the cells show and
 * what room_items holds with what is expected. Edits go through the widgets and are saved by the
 * editor in its own time, so Settle is awaited before the database is read. The helpers at the end
 * open the database directly, past the application, which also lets a test play a second member of
 * staff. One test takes a single item through good, bad, refused and clashing input; the other
 * edits the list at random against a dictionary of expected values.
 */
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

    /// <summary>
    /// The steps build on one another: the name and price left by one are where the next begins, so
    /// their order matters.
    /// </summary>
    [Fact]
    public void TheShopAsksWhatStaffHaveTyped() =>
        Visit(
            screen =>
            {
                SignIn(screen);
                // With its row gone, the item has to be stored anew by the time the page lists its
                // rows, with its id as name and 0 as price.
                using (var database = Open())
                    database.Execute("DELETE FROM room_items WHERE inner_id = @Bed", new { Bed }); // a new kind
                screen.Click("Элементы комнаты");
                screen.Until(() => Rows(screen).Count > 0);
                Assert.Equal((Bed, 0), Stored());
                // Narrows the list to this item, so that Cell1 and Cell2 below mean its cells.
                screen.Type("NameFilterField", Bed);
                screen.Key(Keys.Enter);
                screen.Step();

                // An entry holds the cell, the text typed, and the name and price expected
                // afterwards. A word, or 99999999999, which is beyond the int limit of 2147483647,
                // leaves 45 standing; -5 becomes 0; an empty name falls back to the id.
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
                // The cell has gone back from the refused 70 to the stored 12.
                Assert.Equal((Bed, "12"), Shown());
                Assert.Equal((Bed, 12), Stored());

                // somebody else has changed it meanwhile: his price stands until staff have seen it
                Server.Faults.Clear();
                // Changes the price and save_id behind the editor's back, while its cell still
                // shows 12. The first 70 is then turned down with a message, and the second, typed
                // with 33 on show, is stored.
                using (var database = Open())
                    database.Execute(
                        "UPDATE room_items SET tickets_count = 33, save_id = 'his' WHERE inner_id = @Bed",
                        new { Bed }
                    );
                Type("Cell2", "70");
                Assert.Contains("по цене 33", screen.Find<TextLabel>("_details").Text, StringComparison.Ordinal);
                screen.Click("ApplyButton");
                Assert.Equal((Bed, "33"), Shown());
                Type("Cell2", "70");
                Assert.Equal((Bed, 70), Stored());

                // Empties the cell first, since screen.Type adds to what is there. Enter ends the
                // edit and Settle waits for its outcome, so callers can check screen and database
                // at once.
                void Type(string cell, string text)
                {
                    screen.Find<InputBox>(cell).Text = "";
                    screen.Type(cell, text);
                    screen.Key(Keys.Enter);
                    screen.Wait(screen.Get<RoomItemsPriceTableEditor>().Settle());
                }

                (string, string) Shown() => (screen.Find<InputBox>("Cell1").Text, screen.Find<InputBox>("Cell2").Text);
            },
            "AdminPanel"
        );

    /// <summary>Somebody goes through the whole list, here and there, and ends each edit in another way.</summary>
    [Fact]
    public void EachThingKeepsItsOwnNameAndPrice() =>
        Visit(
            screen =>
            {
                SignIn(screen);
                screen.Click("Элементы комнаты");
                screen.Until(() => Rows(screen).Count > 0);
                // Read after the rows are listed, because opening the page can itself add missing
                // items.
                var expected = All();
                // The fixed seed, together with the sorted list from Rows, makes a failing run
                // repeatable.
                var chance = new Random(58);
                for (var turn = 0; turn < 60; turn++)
                {
                    var rows = InReach();
                    var (place, row) = rows[chance.Next(rows.Count)];
                    // The key of a row is its place in the list, so the item behind it is looked
                    // up before the edit, while the place still holds.
                    var thing = ((Table<RoomItemPrice>)screen.Find<TableView>("_items").MyTable!).GetMainCell(place)!;
                    var before = expected[thing.InnerId];
                    var isPrice = chance.Next(3) > 0;
                    screen.Click(screen.PlaceOf(row.FindChildById(isPrice ? "Cell2" : "Cell1")));
                    // Selects the old text so that typing replaces it. The new value, 100 to 159,
                    // differs from turn to turn, so one that lands on the wrong item is noticed.
                    screen.Key(Keys.LeftControl, Keys.A);
                    screen.TypeOn($"{turn + 100}");
                    expected[thing.InnerId] = isPrice ? (before.Name, turn + 100) : ($"{turn + 100}", before.Price);
                    // Next(5) can also give 4, which has no case: the edit is then left open for
                    // the next turn's click to end.
                    switch (chance.Next(5))
                    {
                        case 0:
                            screen.Key(Keys.Enter);
                            break;
                        case 1:
                            screen.Key(Keys.Tab);
                            break;
                        case 2:
                            screen.Wheel(chance.Next(-12, 12));
                            break;
                        case 3:
                            screen.Click("Основная программа");
                            screen.Until(() => screen.Shows("2-3 года"));
                            screen.Click("Элементы комнаты");
                            screen.Until(() => Rows(screen).Count > 0);
                            break;
                    }
                    foreach (var (index, seen) in Rows(screen))
                    {
                        var shown = ((Table<RoomItemPrice>)screen.Find<TableView>("_items").MyTable!).GetMainCell(
                            index
                        )!;
                        // Passes over the row being typed in, whichever of its cells has the
                        // focus: the two share a parent, and the edit has not ended yet.
                        if (
                            screen.Run.Get<Engine.Forms.Layers>().Desktop.FocusedKeyboardWidget is { } typing
                            && typing.Parent == seen.FindChildById("Cell2").Parent
                        )
                            continue;
                        // The id stands on both sides so that a failure names the item.
                        Assert.Equal(
                            (shown.InnerId, expected[shown.InnerId].Name, $"{expected[shown.InnerId].Price}"),
                            (
                                shown.InnerId,
                                ((InputBox)seen.FindChildById("Cell1")).Text,
                                ((InputBox)seen.FindChildById("Cell2")).Text
                            )
                        );
                    }
                }
                // Ends an edit the last turn may have left open; without this the database could
                // lack its value.
                screen.Key(Keys.Enter);
                screen.Wait(screen.Get<RoomItemsPriceTableEditor>().Settle());
                Assert.Equal(expected, All());

                // refused while somebody closes the window: it stays, and says why
                var (_, last) = InReach()[0];
                // Set before typing, and the edit is left without Enter, so it is closing the
                // window that brings on the refused save.
                Server.Faults.Add(new() { Key = (int)ApiMethodType.ROOM_UPDATE_ITEM_POST, Status = 500 });
                screen.Click(screen.PlaceOf(last.FindChildById("Cell2")));
                screen.TypeOn("9");
                Assert.False(CloseWindow(screen));
                screen.Until(() => screen.Shows("_details"));
                Assert.Equal(0, Quits);

                // Narrows the rows to those whose price cell can be clicked now, since a row in
                // the list may be out of reach.
                List<KeyValuePair<int, Myra.Graphics2D.UI.Widget>> InReach() =>
                    [.. Rows(screen).Where(row => screen.CanClick(row.Value.FindChildById("Cell2")))];
            },
            "AdminPanel"
        );

    /// <summary>
    /// Sorted by place, and copied so that the loops do not run over the live collection.
    /// </summary>
    private static List<KeyValuePair<int, Myra.Graphics2D.UI.Widget>> Rows(ScreenDriver screen) =>
        [.. screen.Find<RowList>("Rows").Rows.OrderBy(row => row.Key)];

    /// <summary>
    /// The whole table by inner_id, so comparing it with the expected values also catches changes
    /// to items nobody edited.
    /// </summary>
    private Dictionary<string, (string Name, int Price)> All()
    {
        using var database = Open();
        return database
            .Query<(string Id, string Name, int Price)>("SELECT inner_id, name, tickets_count FROM room_items")
            .ToDictionary(item => item.Id, item => (item.Name, item.Price));
    }

    /// <summary>
    /// QuerySingle throws unless exactly one row matches, so a missing or doubled item fails here.
    /// </summary>
    private (string, int) Stored()
    {
        using var database = Open();
        return database.QuerySingle<(string, int)>(
            "SELECT name, tickets_count FROM room_items WHERE inner_id = @Bed",
            new { Bed }
        );
    }

    /// <summary>
    /// The connection is handed over closed; Dapper opens it for the query, and the caller disposes
    /// of it.
    /// </summary>
    private SqliteConnection Open() => new($"Data Source={School.File}");
}
