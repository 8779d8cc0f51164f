/*
 * Drives the staff's picture library and tutorial-screen pages through their widgets, then checks
 * the screen and, mostly, what has been stored. Each test hands a script to Visit, signs in, and
 * clicks and types by widget id; screen.Until steps on until a condition holds, and screen.Wait
 * waits for a task. Server.Faults makes chosen requests fail, drop or hang, so a fault has to be
 * set before the action that sends the request. The static helpers at the end open the library,
 * build pictures whose colour tells their number, and read cells back from rows.
 */
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;
using SixLabors.ImageSharp;
using SixLabors.ImageSharp.PixelFormats;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.Editor;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;
using Color = Microsoft.Xna.Framework.Color;
using Point = Microsoft.Xna.Framework.Point;

namespace Zorvishek.Window.Tests;

public sealed class PictureLibraryTests(EditorSchool school) : EditorVisit(school)
{
    /// <summary>
    /// Shared by the thousand painted records; searching by it narrows the list to them, which the
    /// wait for a count of 1000 relies on.
    /// </summary>
    private const string Colours = "проба";

    /// <summary>
    /// Jumps about in a list of 1000 pictures and checks that a row with a picture shows the one
    /// belonging to its number. A late answer put into a row that has since moved on would show up
    /// as a wrong colour.
    /// </summary>
    [Fact]
    public void AtRestEveryRowShowsItsOwnPicture() =>
        Visit(
            screen =>
            {
                SignIn(screen);
                var records = Enumerable.Range(0, 1000).Select(Painted).ToList();
                screen.Wait(screen.Get<ContentDataRepository>().CreateGameDataMany(records));
                screen.Wait(screen.Get<TagsHandler>().ReloadTags());
                OpenLibrary(screen);
                screen.Type("_tags", Colours);
                screen.Key(Keys.Enter);
                var rows = screen.Find<RowList>("Rows");
                screen.Until(() => rows.Count == 1000 && rows.Rows.Count > 0);
                // The number in the top row stands for picture 0, so the list must still be at its
                // top here. With 501 on top, a row reading 759 has to show ColourOf(258).
                var first = int.Parse(Text(rows.Rows[0], 1));

                // The fixed seed repeats the same jumps and pauses on each run.
                var random = new Random(3);
                for (var turn = 0; turn < 12; turn++)
                {
                    // Requests are dropped during turn 5, so that turn does not wait for pictures.
                    // The fault lasts through the jumps of turn 6 and is lifted just before its
                    // wait, so rows left empty must fill without another scroll.
                    if (turn == 5)
                        Server.Faults.Add(new() { Key = (int)ApiMethodType.GAME_DATA_GET_MANY_NEW, Drop = true });
                    for (var jump = random.Next(1, 4); jump > 0; jump--)
                    {
                        rows.Down = random.NextSingle();
                        // Pauses stay under a quarter of a second, so a jump can come before the
                        // pictures of the previous one have arrived.
                        screen.Step(seconds: random.NextSingle() / 4);
                    }
                    if (turn == 6)
                        Server.Faults.Clear();
                    if (turn != 5)
                        screen.Until(() => rows.Rows.Values.All(row => Shown(row) is not null));
                    // Leaving out empty rows matters for turn 5, which has not waited. One pixel
                    // is enough, since Painted gives all 64 the same colour.
                    Assert.All(
                        rows.Rows.Values.Where(row => Shown(row) is not null),
                        row => Assert.Equal(ColourOf(int.Parse(Text(row, 1)) - first), Shown(row)!.Pixels[1, 1])
                    );
                }
            },
            scene: "AdminPanel"
        );

    /// <summary>
    /// Takes a TIFF from disk through the picture editor into a new tutorial screen and reads it
    /// back. On the way it meets an empty title, a half-typed path, a missing picture name and a
    /// double click on save.
    /// </summary>
    [Fact]
    public void ATiffBecomesAScreenOfTheDesk() =>
        Visit(
            screen =>
            {
                var path = Path.Combine(Directory.CreateTempSubdirectory("tiff").FullName, "мой экран.tiff");
                using (var image = new Image<Rgb24>(30, 20))
                {
                    // Goes row by row through 30 x 20 pixels: i = 31 lands on (1, 1) as (31, 10,
                    // 77). Neighbours differ, so a shifted or flipped image would not compare
                    // equal.
                    for (var i = 0; i < 600; i++)
                        image[i % 30, i / 30] = new((byte)i, (byte)(i / 3), 77);
                    image.SaveAsTiff(path);
                }
                // The path without its extension is a real file too, but holds text. Typing the
                // full path passes through it, so the field meets an existing file that is no
                // picture.
                var half = Path.ChangeExtension(path, null);
                File.WriteAllText(half, "no picture");

                SignIn(screen);
                screen.Click("Добавление контента");
                screen.Click("Обучающие экраны");
                screen.Until(() => screen.Find<RowList>("Rows").Count > 0);
                screen.Click("AddButton");
                screen.Click("SaveButton");
                Assert.Contains("пуст", screen.Find<TextLabel>("_message").Text, StringComparison.Ordinal);
                screen.Key(Keys.Enter);
                screen.Type("_title", "Мой экран");
                screen.Click("ChooseButton");
                screen.Click("AddButton");
                screen.Type("_file", half);
                Assert.Equal("", screen.Find<FileInputController>("_file").Path); // it may go on
                screen.TypeOn(".tiff");
                screen.Until(() => screen.Find<TextLabel>("_resolution").Text == "30x20");
                // Worked out once, so that both clicks of the impatient pair land on the same spot
                // whatever the first one does to the page.
                var save = Place("SaveButton");
                screen.Click(save);
                Assert.Contains("добавить имя", screen.Find<TextLabel>("_message").Text);
                screen.Key(Keys.Enter);
                screen.Click(Place("_name"));
                screen.TypeOn("Мой экран");
                screen.Click(Place("_tags"));
                screen.TypeOn("tutorial");
                // Emptied just before saving, so that the one store request counted below comes
                // from these two clicks.
                Server.RequestLog.Clear();
                screen.Click(save);
                screen.Click(save); // impatient
                screen.Until(() => screen.Shows("ChooseButton") && screen.CanClick("SaveButton"));
                Assert.Single(Server.RequestLog.Of((int)ApiMethodType.GAME_DATA_STORE));

                screen.Click("SaveButton");
                screen.Until(() => screen.Shows("Rows"));
                var screens = screen.Wait(
                    screen.Get<ApiService>().ShowAllTutorials(TestContext.Current.CancellationToken)
                );
                var last = screens!.Data!.MaxBy(item => item.Position)!;
                Assert.Equal("Мой экран", last.Title);
                var record = screen.Wait(screen.Get<ContentDataRepository>().GetByID<TextureData>(last.GameDataId));
                // Both sides are decoded first: the stored file may be in another format, as long
                // as the pixels agree.
                Assert.Equal(Pixels.Decode(File.ReadAllBytes(path)).Data, Pixels.Decode(record!.data!).Data);

                // the pages below have widgets of the same names
                Point Place(string id)
                {
                    var widget = screen.Get<ImageEditorView>().Content.FindChildById(id);
                    return widget.ToGlobal(new Point(widget.Bounds.Width / 2, widget.Bounds.Height * 2 / 3));
                }
            },
            scene: "AdminPanel"
        );

    [Fact]
    public void AScreenThatIsWrittenOnWhileItIsCreatedIsCreatedOnce() =>
        Visit(
            screen =>
            {
                SignIn(screen);
                screen.Click("Добавление контента");
                screen.Click("Обучающие экраны");
                screen.Until(() => screen.Find<RowList>("Rows").Count > 0);
                screen.Click("AddButton");
                screen.Type("_title", "Гуляем");
                // Holds the answer to the create request back until SetResult, so the rest of the
                // title is typed while the first save is still under way. The second save must
                // then change the created screen instead of adding another.
                var isSlow = new TaskCompletionSource();
                Server.Faults.Add(new() { Key = (int)ApiMethodType.TUTORIAL_CREATE, Until = isSlow.Task });
                screen.Click("SaveButton");
                screen.Type("_title", " вместе");
                isSlow.SetResult();
                screen.Until(() => screen.Find<PressButton>("SaveButton").Enabled);
                screen.Click("SaveButton");
                screen.Until(() => screen.Shows("Rows"));

                var stored = screen.Wait(
                    screen.Get<ApiService>().ShowAllTutorials(TestContext.Current.CancellationToken)
                );
                // A second create would put two titles in this list, and a lost edit would leave
                // "Гуляем" alone.
                Assert.Equal(
                    ["Гуляем вместе"],
                    stored!.Data!.Select(item => item.Title).Where(title => title.StartsWith("Гуляем"))
                );
            },
            scene: "AdminPanel"
        );

    /// <summary>
    /// After a refused delete and a refused save the editor must still hold the typed name, so that
    /// saving again needs no retyping.
    /// </summary>
    [Fact]
    public void ARefusalCostsNeitherTagsNorWork() =>
        Visit(
            screen =>
            {
                SignIn(screen);
                OpenLibrary(screen);
                screen.Type("_name", "корова");
                screen.Key(Keys.Enter);
                screen.Click("Cell2");
                screen.Until(() => screen.Shows("_file"));
                // Kept from before the faults: finding the renamed picture by these tags at the
                // end shows that the save did not lose them.
                var tags = screen.Find<TagsInputField>("_tags").Tags;
                Assert.NotEmpty(tags);

                screen.Click("DeleteButton");
                screen.Until(() => screen.Shows("_details"));
                Assert.Contains("использует игра «", screen.Find<TextLabel>("_details").Text);
                screen.Key(Keys.Enter);

                Server.Faults.Add(new() { Key = (int)ApiMethodType.GAME_DATA_TAGS_GET_ALL, Status = 500 });
                Server.Faults.Add(
                    new()
                    {
                        Key = (int)ApiMethodType.GAME_DATA_UPDATE,
                        Status = 422,
                        Times = 2, // the client asks twice
                        Text = "Нет места.",
                    }
                );
                // Type adds to the text already there, hence the leading space.
                screen.Type("_name", " Зорька");
                screen.Click("SaveButton");
                screen.Until(() => screen.Shows("_details"));
                Assert.Equal("Нет места.", screen.Find<TextLabel>("_details").Text);
                screen.Key(Keys.Enter);
                Assert.Equal("корова Зорька", screen.Find<TextFieldView>("_name").TextInput.Text);

                // The first save has used up both refusals, so this one gets through.
                screen.Click("SaveButton");
                screen.Until(() => screen.Shows("Rows"));
                var found = screen
                    .Get<ApiService>()
                    .SearchGameDataByTags(
                        tags,
                        TextureData.MetaTags,
                        true,
                        true,
                        TestContext.Current.CancellationToken
                    );
                Assert.Contains(screen.Wait(found)!, picture => picture.Name == "корова Зорька");
            },
            scene: "AdminPanel"
        );

    /// <summary>
    /// Returns once at least one row is listed, so callers can search or click straight away.
    /// </summary>
    private static void OpenLibrary(ScreenDriver screen)
    {
        screen.Click("Добавление контента");
        screen.Click("Картинки");
        screen.Until(() => screen.Find<RowList>("Rows").Count > 0);
    }

    /// <summary>
    /// PNG is lossless, so the colour read back from a row can be compared exactly.
    /// </summary>
    private static TextureData Painted(int number)
    {
        var pixels = new Pixels(8, 8);
        Array.Fill(pixels.Data, ColourOf(number));
        return new()
        {
            Name = $"{number}",
            tags = [Colours],
            data = pixels.EncodePng(),
        };
    }

    /// <summary>
    /// The low byte goes into red and the next into green: 258 gives (2, 1, 200). With red alone,
    /// 258 and 2 would look the same.
    /// </summary>
    private static Color ColourOf(int number) => new((byte)number, (byte)(number >> 8), (byte)200);

    /// <summary>
    /// Null while the box has no picture, which callers check before they read pixels.
    /// </summary>
    private static Picture? Shown(Widget row) => ((PictureBox)row.FindChildById("Cell0")).Picture;

    private static string Text(Widget row, int column) => ((TextLabel)row.FindChildById($"Cell{column}")).Text;
}
