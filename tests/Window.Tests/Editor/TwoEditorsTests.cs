using Microsoft.Xna.Framework.Input;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.Records;
using Zorvishek.School.Editor;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

/// <summary>What somebody else has saved meanwhile stands until staff know of it, and they still see what they have typed.</summary>
public sealed class TwoEditorsTests(EditorSchool school) : EditorVisit(school)
{
    [Fact]
    public void NobodyOverwritesWhatHeHasNotSeen() =>
        Visit(
            screen =>
            {
                SignIn(screen);
                var (api, content) = (screen.Get<ApiService>(), screen.Get<ContentDataRepository>());
                var theirs = "";

                Check(["Добавление контента", "Картинки"], "_name", id => SaveRecord<TextureData>(id));
                Check(["Добавление контента", "Звуки"], "_name", id => SaveRecord<SoundData>(id));
                Check(["Добавление контента", "Обучающие экраны"], "_title", _ => SaveTutorial());
                Check(["Дополнительные программы"], "TitleInput", _ => SaveProgramme());
                Check(["Имена игроков"], "_name", SaveName, seen: ""); // he has added another form

                void Check(string[] way, string field, Action<int> saveElsewhere, string seen = "Чужое")
                {
                    theirs = "Чужое";
                    screen.Click("Тесты"); // the menu opens a category anew only from another one
                    Array.ForEach(way, screen.Click);
                    var id = OpenFirst();
                    BeRefused();
                    Assert.Contains("наше", screen.Find<TextFieldView>(field).TextInput.Text, StringComparison.Ordinal);
                    screen.Click("BackButton");
                    Server.Faults.Add(new() { Delay = TimeSpan.FromSeconds(0.2) }); // whoever is quick meets no old row
                    screen.Click("CancelButton");

                    OpenFirst();
                    Server.Faults.Clear();
                    Assert.EndsWith(seen, screen.Find<TextFieldView>(field).TextInput.Text);
                    theirs = "Опять чужое";
                    BeRefused();
                    screen.Click("SaveButton"); // whoever has been told may save over it
                    screen.Until(() => screen.Shows("Rows"));

                    void BeRefused()
                    {
                        saveElsewhere(id);
                        screen.Type(field, "наше");
                        screen.Click("SaveButton");
                        screen.Until(() => screen.Shows("_details"));
                        var reason = screen.Find<TextLabel>("_details").Text;
                        Assert.Contains("кто-то другой", reason, StringComparison.Ordinal);
                        screen.Key(Keys.Enter);
                    }
                }

                int OpenFirst()
                {
                    screen.Until(() => screen.Shows("Rows") && screen.Find<RowList>("Rows").Rows.Count > 0);
                    var row = screen.Find<RowList>("Rows").Rows[0];
                    var texts = (string[])["Cell0", "Cell1"];
                    var id = texts
                        .Select(cell => (row.FindChildById(cell) as TextLabel)?.Text)
                        .Select(text => int.TryParse(text, out var number) ? number : 0)
                        .Max();
                    screen.Click(screen.PlaceOf(row));
                    screen.Until(() => screen.Shows("SaveButton"));
                    return id;
                }

                void SaveRecord<T>(int id)
                    where T : ContentData, IRecordKind
                {
                    var record = screen.Wait(content.GetByID<T>(id))!;
                    record.Name = theirs;
                    screen.Wait(content.Update(record));
                }

                void SaveTutorial()
                {
                    var first = screen.Wait(api.ShowAllTutorials())!.Data!.MinBy(tutorial => tutorial.Position)!;
                    screen.Wait(api.UpdateTutorial(first with { Title = theirs }));
                }

                void SaveProgramme()
                {
                    var first = screen.Wait(api.AdditionalCourses())![0];
                    screen.Wait(api.UpdateAdditionalCourse(first with { Name = theirs }));
                }

                void SaveName(int id)
                {
                    var name = screen.Wait(api.GetAllPupils()).Single(name => name.ID == id);
                    screen.Wait(api.UpdatePupil(name.Name!, name.Name!, name.SoundsIDs, [theirs]));
                }
            },
            "AdminPanel"
        );
}
