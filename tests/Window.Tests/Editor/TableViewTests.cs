using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.Engine;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Editor;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

/// <summary>Tables, files and tags on the pages that try them.</summary>
public sealed class TableViewTests(EditorSchool school) : EditorVisit(school)
{
    private static readonly string _folder = Directory.CreateTempSubdirectory("мои файлы 50% #").FullName;

    private sealed record Cells(int Id, string? Name, InputFieldData? Price, ButtonData? Button, ToggleData? Seen);

    [Fact]
    public void NoCellShowsAnotherRecordsValue() =>
        Visit(screen =>
        {
            Open(screen, "Таблица");
            var view = screen.Find<TableView>("_lessons");
            foreach (var (count, hasGaps) in (ReadOnlySpan<(int, bool)>)[(50, false), (3, true), (60, true)])
            {
                var table = new Table<Cells>(r => r.Id, r => r.Name, r => r.Price, r => r.Button, r => r.Seen);
                for (var i = 0; i < count; i++)
                {
                    var isGap = hasGaps && i % 3 == 1;
                    table.AddRow(
                        isGap
                            ? new(i, null, null, null, null)
                            : new(i, $"Урок {i}", new($"{i}"), new($"К{i}"), new(Flag: true))
                    );
                }
                view.SetTable(table);
                screen.Step();
                for (var turn = 0; turn < 12; turn++)
                {
                    foreach (var row in Rows(view))
                    {
                        var id = int.Parse(Text(row, 0));
                        string[] expected =
                            hasGaps && id % 3 == 1
                                ? ["", "", "Открыть", "False"]
                                : [$"Урок {id}", $"{id}", $"К{id}", "True"];
                        Assert.Equal(expected, Enumerable.Range(1, 4).Select(column => Text(row, column)));
                    }
                    screen.Move(screen.PlaceOf("_lessons"));
                    screen.Wheel(-3);
                }
                Assert.InRange(Rows(view).Count, Math.Min(count, 10), 20); // only what is on the screen
            }
        });

    [Fact]
    public void WhatIsTypedInARowBelongsToItsRecord() =>
        Visit(screen =>
        {
            Open(screen, "Таблица");
            screen.Type("Cell2", "15");
            screen.Move(screen.PlaceOf("_lessons"));
            screen.Wheel(-30); // the row is used for another record now
            Assert.DoesNotContain("15", Rows(screen.Find<TableView>("_lessons")).Select(row => Text(row, 2)));
            screen.Wheel(30);
            Assert.Equal("15", Text(Rows(screen.Find<TableView>("_lessons"))[0], 2));

            // the press that ends typing meets other rows than were there
            screen.Type("_name", "птицы 777");
            screen.Click(screen.PlaceOf("_lessons"));
            Assert.Equal("", screen.Find<TextLabel>("_clicked").Text);
            screen.Click("Cell1");
            Assert.Equal("Перелётные и зимующие птицы 777", screen.Find<TextLabel>("_clicked").Text);
            screen.Click("Cell3"); // a button in the row
            Assert.Equal("Кнопка: Перелётные и зимующие птицы 777", screen.Find<TextLabel>("_clicked").Text);

            screen.Press(screen.PlaceOf("Cell1"));
            screen.Find<TableView>("_lessons").UpdateRow(0); // as when its picture arrives
            screen.Release();
            Assert.Equal("Перелётные и зимующие птицы 777", screen.Find<TextLabel>("_clicked").Text);
        });

    [Fact]
    public void ARowIsThereUntilTheFingerLeavesIt() =>
        Visit(screen =>
        {
            Open(screen, "Таблица");
            var view = screen.Find<TableView>("_lessons");
            screen.Click("_name");
            var clicked = Text(Rows(view)[0], 1);
            screen.Click("Cell1"); // the field held nothing new
            Assert.Equal(clicked, screen.Find<TextLabel>("_clicked").Text);

            var loading = new TaskCompletionSource<Table<Cells>>();
            var showing = ShowLater();
            screen.Press(screen.PlaceOf("Cell1"));
            screen.Find<TextLabel>("_clicked").Text = "";
            screen.Step(seconds: 1); // it takes long, and then it comes
            loading.SetResult(new Table<Cells>(r => r.Id, r => r.Name, r => r.Price, r => r.Button, r => r.Seen));
            screen.Step();
            screen.Release();
            Assert.Equal(clicked, screen.Find<TextLabel>("_clicked").Text);
            screen.Wait(showing);
            Assert.Empty(Rows(view));

            async Task ShowLater() => view.SetTable(await view.Await(loading.Task));
        });

    [Fact]
    public void TagsAreCheckedAndNeverLost() =>
        Visit(screen =>
        {
            Open(screen, "Файлы и тэги");
            screen.Until(() => screen.Get<TagsHandler>().Status == TagsHandler.State.Loaded);
            screen.Type("_search", "ЖИВОТНЫЕ нетакого, tutorial");
            screen.Key(Keys.Enter);
            Assert.Equal("tutorial животные", string.Join(' ', Tags("_search").Order(StringComparer.Ordinal)));
            screen.Click("Chip"); // the field is below
            screen.TypeOn(" домаш");
            screen.Click("Домашние-животные");
            Assert.Contains("Домашние-животные", Tags("_search"));

            // the list of tags can't be had: a record's own ones come through the field
            Server.Faults.Add(new() { Key = (int)ApiMethodType.GAME_DATA_TAGS_GET_ALL, Status = 500 });
            var loading = screen.Get<TagsHandler>().ReloadTags();
            screen.Until(() => loading.IsCompleted);
            screen.Click("ApplyButton");
            screen.Find<TagsInputField>("_tags").Reset(["лес", "Ночь"]);
            screen.Type("_tags", " сова");
            screen.Key(Keys.Enter);
            Assert.Equal(["лес", "Ночь", "сова"], Tags("_tags"));

            List<string> Tags(string id) => screen.Find<TagsInputField>(id).Tags;
        });

    [Theory]
    [InlineData("ёж #1 50%.png", null)]
    [InlineData("text.png", "Это не картинка")]
    [InlineData("huge.png", "20000 x 20000 слишком велика")]
    [InlineData("gone.png", "Такого файла нет")]
    public void APictureIsLoadedByItsPath(string name, string? problem) =>
        Visit(screen =>
        {
            var path = Path.Combine(_folder, name);
            switch (name)
            {
                case "text.png":
                    File.WriteAllText(path, "no picture");
                    break;
                case "huge.png":
                    File.WriteAllBytes(path, HugePicture());
                    break;
                case not "gone.png":
                    File.Copy(Assets.At("pictures", "ticket.png"), path, overwrite: true);
                    break;
            }

            Open(screen, "Файлы и тэги");
            screen.Type("_picturePath", path);
            if (problem is null)
            {
                screen.Until(() => screen.Find<PictureBox>("_picture").Picture is not null);
                return;
            }
            if (!File.Exists(path))
                screen.Key(Keys.Enter); // nothing is said while somebody may still be typing
            screen.Until(() => screen.Shows("_details"));
            Assert.Contains(problem, screen.Find<TextLabel>("_details").Text);
        });

    private static void Open(ScreenDriver screen, string page)
    {
        SignIn(screen);
        screen.Click(page);
        screen.Step();
    }

    private static List<Widget> Rows(TableView view) =>
        [
            .. view.GetChildren(recursive: true)
                .OfType<RowList>()
                .Single()
                .Rows.OrderBy(row => row.Key)
                .Select(row => row.Value),
        ];

    private static string Text(Widget row, int column) =>
        row.FindChildById($"Cell{column}") switch
        {
            TextLabel label => label.Text,
            InputBox field => field.Text ?? "",
            PressButton button => button.Text ?? "",
            CheckButton toggle => $"{toggle.IsChecked}",
            _ => "?",
        };

    /// <summary>The head of a BMP that claims more points than any machine has room for.</summary>
    private static byte[] HugePicture()
    {
        var file = new byte[54];
        "BM"u8.CopyTo(file);
        foreach (var (place, value) in (ReadOnlySpan<(int, int)>)[(10, 54), (14, 40), (18, 20_000), (22, 20_000)])
            BitConverter.GetBytes(value).CopyTo(file, place);
        (file[26], file[28]) = (1, 24);
        return file;
    }
}
