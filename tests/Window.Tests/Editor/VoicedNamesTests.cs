using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.Editor;
using Zorvishek.School.Tests;
using Zorvishek.School.WebApi;
using Point = Microsoft.Xna.Framework.Point;

namespace Zorvishek.Window.Tests;

public sealed class VoicedNamesTests(EditorSchool school) : EditorVisit(school)
{
    [Fact]
    public void ANameIsKeptWithItsFormsAndRecordings() =>
        Visit(
            screen =>
            {
                SignIn(screen);
                screen.Click("Имена игроков");
                screen.Until(() => screen.Find<RowList>("Rows").Count > 0);
                screen.Click("AddButton");
                screen.Until(() => screen.Shows("AddNameTagButton"));
                Write(screen, "_name", "зОЯ");
                screen.Click("AddNameTagButton");
                screen.Click(Place(screen, screen.Find<VerticalStackPanel>("_forms").Widgets[0]));
                screen.TypeOn("Маша");

                Record(screen, NameVariants.Sad, seconds: 3);
                Assert.Equal("Зоя", Field(screen, "_name")); // what was typed is still there
                Refused(screen, "Необходимо добавить Main файл звука!");
                Record(screen, NameVariants.Main, seconds: 1);
                Refused(screen, "Эти имена уже существуют: Маша");
                screen.Click(Place(screen, screen.Find<VerticalStackPanel>("_forms").Widgets[0]));
                screen.Key(Keys.LeftControl, Keys.A);
                screen.TypeOn("зоЁчка");
                screen.Click(Place(screen, "SaveButton"));
                screen.Until(() => screen.Shows("AddManyButton"));
                var made = Stored(screen, "Зоя")!;
                Assert.Equal(["Зоечка"], made.NamesToMatch);
                Assert.Equal([true, false, true], made.SoundsIDs.Select(id => id > 0));

                // a recording of a renamed record is sent at once: the server knows it by its new name from then on
                screen.Type("_name", "Зоя");
                screen.Key(Keys.Enter);
                screen.Click("Cell1");
                screen.Until(() => screen.Shows("AddNameTagButton"));
                Write(screen, "_name", "Заря");
                Record(screen, NameVariants.Fun, seconds: 2);
                screen.Until(() => Stored(screen, "Заря") is { SoundsIDs: [> 0, > 0, > 0] });
                screen.Click(Place(screen, "DeleteButton"));
                screen.Until(() => screen.Shows("AddManyButton"));
                Assert.Null(Stored(screen, "Заря"));
                Assert.Null(Stored(screen, "Зоя"));
            },
            scene: "AdminPanel"
        );

    private static void Record(ScreenDriver screen, NameVariants tone, int seconds)
    {
        var editor = screen.Get<SoundEditorView>();
        screen.Click($"Edit{tone}");
        screen.Until(() => editor.IsContentActive);
        screen.Click(Place(screen, editor.Content.FindChildById("_file")));
        screen.TypeOn(
            TestSound.Make(Path.Combine(Directory.CreateTempSubdirectory("name").FullName, "a.wav"), seconds)
        );
        screen.Key(Keys.Enter);
        screen.Until(() => ((TextLabel)editor.Content.FindChildById("_length")).Text.Length > 0);
        screen.Click(Place(screen, editor.Content.FindChildById("SaveButton")));
        screen.Until(() => !editor.IsContentActive);
    }

    private static void Refused(ScreenDriver screen, string reason)
    {
        screen.Click(Place(screen, "SaveButton"));
        screen.Until(() => screen.Shows("_message"));
        Assert.Equal(reason, screen.Find<TextLabel>("_message").Text);
        screen.Key(Keys.Enter);
    }

    private static NameByNames? Stored(ScreenDriver screen, string name) =>
        screen.Wait(screen.Get<ApiService>().GetPupil(name, TestContext.Current.CancellationToken));

    private static void Write(ScreenDriver screen, string id, string text)
    {
        screen.Click(Place(screen, id));
        screen.Key(Keys.LeftControl, Keys.A);
        screen.TypeOn(text);
    }

    private static string Field(ScreenDriver screen, string id) =>
        ((TextFieldView)screen.Get<VoicedNamesEditorView>().Content.FindChildById(id)).TextInput.Text;

    /// <summary>Other pages have widgets of the same names.</summary>
    private static Point Place(ScreenDriver screen, string id) =>
        Place(screen, screen.Get<VoicedNamesEditorView>().Content.FindChildById(id));

    private static Point Place(ScreenDriver screen, Widget widget)
    {
        screen.Step();
        return widget.ToGlobal(new Point(widget.Bounds.Width / 3, widget.Bounds.Height * 2 / 3));
    }
}
