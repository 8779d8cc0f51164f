/*
 * Drives the mini-game editor from a new game to a stored and played one, and through the ways to
 * leave, save, preview and validate it. Open goes through the links of the games page, while
 * OpenStored hands a game object straight to the editor for its type; both wait until the
 * preview's Bridge exists. Edited is the object under the form and Stored reads the server's
 * version, so comparing them shows what a save did. The tests share the server's data, and several
 * borrow the first sample game of a type through StoredGame.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.Records;
using Zorvishek.School;
using Zorvishek.School.Core;
using Zorvishek.School.Editor;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Programme;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

public sealed class GameEditorTests(EditorSchool school) : EditorVisit(school)
{
    /// <summary>
    /// Title of a link on the games page. With ": новая" behind it, the link opens a new game
    /// instead of one that is already filled.
    /// </summary>
    private const string Choice = "Выбери картинки";
    private const string Lines = "Соедини пары";

    [Fact]
    public void AGameMadeByHandIsWonByThePicturesMarkedRight()
    {
        // Kept outside the visit, because the game is played after the editor has been closed.
        ChooseRightItems? stored = null;
        Visit(screen =>
        {
            SignIn(screen);
            Open(screen, $"{Choice}: новая");
            Fill(screen, "_description", "Кто даёт молоко?");
            screen.Click("ChooseHintButton");
            // Without a name, the first sound in the list is taken.
            Choose(screen, Find<SoundBrowserView>(screen));
            foreach (var name in (string[])["лиса", "корова"])
            {
                screen.Click("AddItemButton");
                // The card just added is at index 0, so each picture lands on its own card.
                screen.Click(PlaceOf(Cards(screen)[0].FindChildById("_image")));
                Choose(screen, Find<ImageBrowserView>(screen), name);
            }
            screen.Click(PlaceOf(Cards(screen)[0].FindChildById("_correct"))); // the newest card stands first
            // Holds back one answer until the task is completed. It meets the preview's upload, so
            // the save below starts while that is unfinished.
            var isSlow = new TaskCompletionSource();
            Server.Faults.Add(
                new()
                {
                    Key = (int)ApiMethodType.GAME_DATA_UPDATE,
                    Until = isSlow.Task,
                    Times = 1,
                }
            );
            screen.Click("CreatePreviewButton");
            var game = (ChooseRightItems)Edited(screen);
            screen.Until(() => game.PreviewTexture is { IsBlank: false }); // its content is still on the way

            // The point is taken beforehand, so the second click can be aimed at the same spot
            // even when the veil lies over the button.
            var save = screen.PlaceOf("SaveButton");
            screen.Click(save);
            screen.Click(save); // impatient
            screen.Wait(Task.Delay(500));
            // After half a second of real time the game still has no ID: its save waits for the
            // preview's content.
            Assert.True(game.IsBlank);
            isSlow.SetResult();
            screen.Until(() => game.ID > 0 && !screen.Shows(nameof(SavingVeil)));
            stored = (ChooseRightItems)Stored(screen, game.ID);
        });

        // The pause of 2 and the 5 tickets were not entered here; they are what a new game brings
        // along.
        Assert.Equal(
            (Choice, "Кто даёт молоко?", 2, 5),
            (stored!.Title, stored.Description, stored.CongratulationsPause, stored.TicketsToAchieve)
        );
        // The data keeps the order of adding, the reverse of the cards: "лиса" is at 0 and
        // "корова", which was marked, at 1.
        Assert.Equal([stored.ItemsData[1]!.ID], stored.CorrectIDs);
        PlayedGame.Run(
            stored,
            (_, play) =>
            {
                play.Tap(ChooseRightItemsTests.Item(play, stored.CorrectIDs[0]));
                play.LetNarratorEnd();
                // One entry in the list means that the game ended once, and true that it was won.
                Assert.Equal([true], play.Ended);
            }
        );
    }

    [Fact]
    public void WhoLeavesIsAskedAndNeverTaken()
    {
        Visit(screen =>
        {
            SignIn(screen);
            var game = (ChooseRightItems)Stored(screen, StoredGame(screen));
            // Written back further down by the save that gets broken off.
            var description = game.Description;
            OpenStored(screen, game);

            // closing the question, and each kind of failed save, stay on the page
            Leave(screen, "CloseButton");
            AssertOpen(screen);
            screen.Click("AddItemButton");
            // Asks to save and leave, but the new card has no picture, so the save is refused
            // before the page is left.
            Leave(screen, "ApplyButton");
            Assert.Contains("ко всем созданным карточкам", Message(screen));
            AssertOpen(screen);
            // Removing the empty card clears this flaw, so that the next attempt meets the missing
            // description.
            screen.Click(PlaceOf(Cards(screen)[0].FindChildById("CrossButton")));
            Fill(screen, "_description", "");
            Leave(screen, "ApplyButton");
            Assert.Contains("добавить описание", Message(screen));
            AssertOpen(screen);
            Fill(screen, "_description", "Новое задание");
            // The form is valid now, so the save reaches the server and is refused there. With one
            // refusal the client's second attempt would succeed.
            Server.Faults.Add(
                new()
                {
                    Key = (int)ApiMethodType.GAME_DATA_UPDATE,
                    Status = 422,
                    Times = 2, // the client asks twice
                    Text = "Нет места.",
                }
            );
            Leave(screen, "ApplyButton");
            screen.Until(() => screen.Shows("_details"));
            Assert.Equal("Нет места.", screen.Find<TextLabel>("_details").Text);
            screen.Key(Keys.Enter);
            AssertOpen(screen);

            // a slow one can be broken off, and a save by the button goes nowhere
            Server.Faults.Clear();
            // The same text is now accepted, and the button saves without leaving the page.
            screen.Click("SaveButton");
            screen.Until(() => !screen.Shows(nameof(SavingVeil)));
            AssertOpen(screen);
            Assert.Equal("Новое задание", Stored(screen, game.ID).Description);
            Fill(screen, "_description", description);
            // Keeps the save running for as long as the test needs to break it off.
            var isBrokenOff = new TaskCompletionSource();
            Server.Faults.Add(
                new()
                {
                    Key = (int)ApiMethodType.GAME_DATA_UPDATE,
                    Until = isBrokenOff.Task,
                    Times = 1,
                }
            );
            screen.Click("SaveButton");
            screen.Click("Link0");
            Assert.Equal("Прервать?", screen.Find<TextLabel>("_message").Text);
            // Breaking off leaves the page at once, without waiting for the held answer.
            screen.Click("ApplyButton");
            screen.Until(() => screen.Shows($"{Choice}: новая"));
            screen.Step();
            Assert.False(screen.Shows(nameof(SavingVeil)));
            // The editor's scene alone is left; the preview's game scene was closed with the page.
            Assert.Single(screen.Run.Scenes.All);

            // thrown away is thrown away, and a wanted save leaves when it is done
            isBrokenOff.SetResult();
            // Breaking off ended the waiting and not the request: once released, it writes the old
            // description, which is polled for here.
            screen.Until(() => Stored(screen, game.ID).Description == description); // what was sent arrives all the same
            Server.Faults.Clear();
            // Opened from a fresh copy, so nothing typed before can be carried over.
            OpenStored(screen, (ChooseRightItems)Stored(screen, game.ID));
            Fill(screen, "_description", "Выброшено");
            Leave(screen, "CancelButton");
            screen.Until(() => screen.Shows($"{Choice}: новая"));
            // "Выброшено" must not have reached the server.
            Assert.Equal(description, Stored(screen, game.ID).Description);
            OpenStored(screen, (ChooseRightItems)Stored(screen, game.ID));
            Fill(screen, "_description", "Оставлено");
            var isWaitedFor = new TaskCompletionSource();
            Server.Faults.Add(
                new()
                {
                    Key = (int)ApiMethodType.GAME_DATA_UPDATE,
                    Until = isWaitedFor.Task,
                    Times = 1,
                }
            );
            // This save is held too, but the editor stays and waits to leave when it is done.
            Leave(screen, "ApplyButton");
            // Five seconds a frame cover the 305 seconds in 61 frames, instead of 18300 at the
            // usual 60 a second. It is set back right after, since later steps count on short
            // frames.
            screen.Frame = 5;
            screen.Step(seconds: 305);
            screen.Frame = 1 / 60.0;
            Assert.Contains("длится более 5 минут", screen.Find<TextLabel>("_message").Text);
            // Declines to break off. The save goes on, and the page leaves by itself when the
            // answer is released.
            screen.Click("CancelButton");
            isWaitedFor.SetResult();
            screen.Until(() => screen.Shows($"{Choice}: новая"));
            Assert.Equal("Оставлено", Stored(screen, game.ID).Description);
        });
    }

    [Fact]
    public void TenQuickReloadsLeaveOneGameThatCanBePictured() =>
        Visit(screen =>
        {
            SignIn(screen);
            Open(screen, Choice);
            // The clicks do not wait for the preview to come back, so one reload can begin while
            // another is under way.
            for (var i = 0; i < 10; i++)
                screen.Click("ReloadGameButton");
            // Gives scenes that load late the time to appear before they are counted.
            screen.Step(seconds: 1);
            screen.Until(() => Find<GamePreview>(screen).Bridge is not null);
            // The editor and one game: a reload that did not remove its forerunner would add a
            // third name.
            Assert.Equal(["TryOutEditor", "ChooseRightItems"], screen.Run.Scenes.All.Select(scene => scene.Name));

            screen.Click("CreatePreviewButton");
            screen.Until(() => Edited(screen).PreviewTexture is { IsBlank: false });
            var picture = Edited(screen).PreviewTexture;
            Assert.StartsWith("Game4preview", picture!.Name);
            // A quarter of the stubbed screen of 1280 by 800 in each direction.
            Assert.True(picture.Texture is { Width: 320, Height: 200 });
        });

    [Fact]
    public void ABackgroundSwitchedOffInOneGameStaysInTheNext() =>
        Visit(screen =>
        {
            SignIn(screen);
            Open(screen, Choice);
            // Switches the background off in a game that is then left without saving.
            screen.Click("_useBackground");
            Leave(screen, "CancelButton");
            screen.Until(() => screen.Shows(Choice));

            var game = (ChooseRightItems)Stored(screen, StoredGame(screen));
            // Set in memory only; a picture from the game's own items is borrowed, as it is
            // already stored and has an ID.
            game.BackgroundTexture = game.ItemsData[0]!;
            OpenStored(screen, game);
            screen.Click("SaveButton");
            screen.Until(() => !screen.Shows(nameof(SavingVeil)));
            // Had the switch kept its position from the game before, the save would have dropped
            // the background.
            Assert.Equal(game.ItemsData[0]!.ID, Stored(screen, game.ID).BackgroundTexture?.ID);
        });

    [Fact]
    public void PairsAreNumberedAsTheyStand() =>
        Visit(screen =>
        {
            SignIn(screen);
            Open(screen, Lines);
            var game = (DrawLine)Edited(screen);
            // The sample has three pairs. The outer two are remembered, because the middle one is
            // removed.
            var (first, last) = (game.TopItemsData[0], game.TopItemsData[2]);
            var rows = screen.Find<Widget>("_items").GetChildren().ToList();
            screen.Click(PlaceOf(rows[1].FindChildById("RemoveButton")));

            Assert.Equal([first, last], game.TopItemsData);
            // The numbers close up after the removal, so the former third pair now carries 1.
            Assert.Equal([0, 1], game.BottomItemsData.Select(item => item.ItemTwainID));
            // Two pairs are left, so six more reach the limit of 8, at which the button is
            // disabled.
            for (var i = 2; i < 8; i++)
            {
                // The button has to be scrolled into view before each click, as the rows above it
                // grow in number.
                screen.Find<ScrollBox>("_form").Show(screen.Find<Widget>("AddItemButton"));
                screen.Click("AddItemButton");
            }
            Assert.False(screen.Find<PressButton>("AddItemButton").Enabled);
            Assert.Equal((8, 8), (game.TopItemsData.Count, game.BottomItemsData.Count));
            Assert.Equal([first, last], game.TopItemsData[..2]);
            // Both halves of a pair must carry the same number, or the line between them could not
            // be matched.
            Assert.All(
                game.TopItemsData.Zip(game.BottomItemsData),
                pair => Assert.Equal(pair.First.ItemTwainID, pair.Second.ItemTwainID)
            );

            Leave(screen, "CancelButton");
            screen.Until(() => screen.Shows($"{Lines}: новая"));
            screen.Click($"{Lines}: новая");
            screen.Until(() => Find<GamePreview>(screen).Bridge is not null);
            screen.Click("AddItemButton"); // the first of all
            // A new game starts without pairs, so the first click has no earlier pair to take a
            // number from.
            Assert.Equal(1, ((DrawLine)Edited(screen)).CountOfTwains);
        });

    /// <summary>The pictures that a new letter begins with are in no library yet.</summary>
    [Fact]
    public void ANewLetterIsStoredAsItIsShown() =>
        Visit(screen =>
        {
            SignIn(screen);
            Open(screen, "Раскрась букву: новая");
            // A finished game of another type lends its hint and preview, so the letter's own
            // three pictures are what is left to be stored.
            var other = Stored(screen, StoredGame(screen));
            var game = (PaintLetter)Edited(screen);
            (game.SoundHint, game.PreviewTexture) = (other.SoundHint, other.PreviewTexture);
            screen.Click("SaveButton");
            screen.Until(() => game.ID > 0 && !screen.Shows(nameof(SavingVeil)));

            var stored = (PaintLetter)Stored(screen, game.ID);
            // Compares pixel data, since the pictures read back are other objects than those in
            // the editor.
            Assert.All(
                [
                    (game.CorrectImage, stored.CorrectImage),
                    (game.MaskImage, stored.MaskImage),
                    (game.BorderImage, stored.BorderImage),
                ],
                ((TextureData? Shown, TextureData? Stored) picture) =>
                    Assert.Equal(picture.Shown!.Texture!.Pixels.Data, picture.Stored!.Texture!.Pixels.Data)
            );
        });

    [Fact]
    public void ANumberThatNoGameCanHaveIsSaidBesideItsField() =>
        Visit(screen =>
        {
            SignIn(screen);
            var game = (BuildConstruct)Stored(screen, StoredGame(screen, GameType.Game5));
            // The valid values are read before the next line spoils the game, and serve below to
            // show that nothing was changed.
            var (scale, snapping) = (game.ElementScale, game.SnappingRange);
            (game.SnappingRange, game.TargetPlaces[0].X) = (0, 5000); // as it could be stored once
            OpenStored(screen, game);
            // Opening has already brought both numbers back into range: the snapping from 0 and
            // the place from 5000.
            Assert.True(BuildConstruct.SnappingBounds.Hold(game.SnappingRange));
            Assert.InRange(game.TargetPlaces[0].X, 0, 960);

            Fill(screen, "_scale", "0");
            screen.Click("SaveButton");

            Assert.Contains("Можно от", Message(screen));
            var field = screen.Find<TextFieldView>("_scale");
            // The field keeps the typed "0" for the user to correct, while the game holds on to
            // its last valid scale.
            Assert.Equal(("0", scale), (field.TextInput.Text, game.ElementScale));
            Assert.StartsWith("От ", field.Error);
            // The server still has the first snapping range and not the one corrected on opening,
            // so the whole save was stopped.
            Assert.Equal(snapping, ((BuildConstruct)Stored(screen, game.ID)).SnappingRange); // nothing was saved

            Fill(screen, "_scale", "90");
            screen.Click("SaveButton");
            screen.Until(() => !screen.Shows(nameof(SavingVeil)));
            // A valid number clears the error beside the field and reaches the server.
            Assert.Equal(("", 90), (field.Error, ((BuildConstruct)Stored(screen, game.ID)).ElementScale));
        });

    [Fact]
    public void NobodyIsGivenAGameThatCanNotBeWon() =>
        Visit(screen =>
        {
            SignIn(screen);
            var kinds = Find<GameTypesGridView>(screen);
            var found = new List<string>();
            // Types without an editor are passed over. Enum.GetValues sorts by value, and the
            // expected list below relies on that order.
            foreach (var type in Enum.GetValues<GameType>().Where(type => kinds.GetEditorView(type) is not null))
            {
                var game = Stored(screen, StoredGame(screen, type));
                // Checked before spoiling, so that a flaw found afterwards comes from the change
                // made by Spoil.
                Assert.Null(kinds.GetEditorView(type)!.FindFlaw(game)); // the sample's own can be
                // Types that Spoil does not know return false and add no line.
                if (Spoil(game))
                    found.Add($"{type}: {kinds.GetEditorView(type)!.FindFlaw(game)?.Text}");
            }
            Assert.Equal(
                [
                    "Game4: Для того чтобы сохранить игру, нужно отметить хотя бы одну картинку верной!",
                    "Game5: Дети не увидят, что собирать. Выберите поле с рисунком или разложите детали по местам и снимите пример.",
                    "Game6: Для того чтобы сохранить игру, нужно добавить описание!",
                    "Game11: Строке «Раз» не задано время: она не загорится.",
                    "Game13: Для того чтобы сохранить игру, нужно добавить картинку на каждое место ряда: одно или несколько пусты!",
                    "Game14: Для того чтобы сохранить игру, нужно добавить картинку каждому шару: без неё он не взлетит!",
                ],
                found
            );

            // Breaks the one thing that makes a game of its kind winnable and tells whether it
            // did. It changes the object in memory, and nothing is saved.
            static bool Spoil(MiniGame game)
            {
                switch (game)
                {
                    case ChooseRightItems choice:
                        choice.CorrectIDs.Clear();
                        return true;
                    // Both go together: either a background or a shown example would still tell
                    // the child what to build.
                    case BuildConstruct figure:
                        (figure.Background, figure.showExample) = (null, false);
                        return true;
                    case DrawLine lines:
                        // The text that a new game starts with counts as no description.
                        lines.Description = new MiniGame().Description;
                        return true;
                    case Karaoke song:
                        // The added line has a text but no time.
                        song.KarNodes.Add(new() { text = "Раз" });
                        return true;
                    case Balloons balloons:
                        balloons.textureBalloons![0] = new();
                        return true;
                    // RestoreRow is a kind of CollectWord and is left to the default case, so this
                    // type is spoilt once.
                    case CollectWord and not RestoreRow:
                        var row = (CollectWord)game;
                        // One place more than there are pictures leaves an empty one in the row.
                        row.ItemCount++;
                        row.BoxesToStore();
                        return true;
                    default:
                        return false;
                }
            }
        });

    [Fact]
    public void AColourIsTypedOrTakenFromTheWheel() =>
        Visit(screen =>
        {
            SignIn(screen);
            Open(screen, Choice);
            screen.Click("_descriptionColor");
            Fill(screen, "_red", "300");
            screen.Key(Keys.Enter);
            // 300 is above the range of a colour channel and is cut to 255.
            Assert.Equal("255", screen.Find<TextFieldView>("_red").TextInput.Text);
            Fill(screen, "_hex", "#0a0B0c80");
            screen.Key(Keys.Enter);
            screen.Click("ApplyButton");
            // Letters are stored in capitals, and the typed opacity 80 is replaced by FF: this
            // colour is kept opaque.
            Assert.Equal("#0A0B0CFF", Edited(screen).DescriptionColorData?.ColorHex);

            screen.Click("_descriptionColor");
            var wheel = screen.Find<ColorWheel>("_wheel");
            // Full brightness, because a darker wheel would keep red below the limit checked at
            // the end.
            wheel.Light = 1;
            // Two pixels inside the right edge at half height, where the wheel is almost pure red.
            screen.Click(wheel.ToGlobal(new Point(wheel.Bounds.Width - 2, wheel.Bounds.Height / 2)));
            screen.Click("ApplyButton");
            var color = Edited(screen).DescriptionColorData!.Color;
            // The point is not quite on the rim, hence limits instead of exact values; the colour
            // is printed if they fail.
            Assert.True(color is { X: > 0.97f, Y: < 0.05f, Z: < 0.05f }, $"{color}");
        });

    /// <summary>A service of the editor, whatever runs over it.</summary>
    private static T Find<T>(ScreenDriver screen)
        where T : notnull => screen.Run.Scenes.All[0].Get<T>();

    /// <summary>
    /// Needs an open game page, since Editor is null without one.
    /// </summary>
    private static MiniGame Edited(ScreenDriver screen) => Find<GameEditorPage>(screen).Editor!.Edited;

    private static void Open(ScreenDriver screen, string title)
    {
        screen.Click("Игры");
        screen.Click(title);
        // The preview starts after the page is shown; clicks on it or on the capture need its
        // Bridge.
        screen.Until(() => Find<GamePreview>(screen).Bridge is not null);
        screen.Step(seconds: 0.5);
    }

    private static void OpenStored(ScreenDriver screen, MiniGame game)
    {
        // After leaving an editor the games page is already there, and the menu is needed only
        // from elsewhere.
        if (!screen.Shows($"{Choice}: новая"))
            screen.Click("Игры");
        // The list of links is hidden by hand, because the editor is opened here without a click
        // on one of them.
        Find<TryOutGameEditors>(screen).SetActive(false);
        Find<GameTypesGridView>(screen).GetEditorView(game.GameType)!.Open(game);
        screen.Until(() => Find<GamePreview>(screen).Bridge is not null);
        screen.Step(seconds: 0.5);
    }

    /// <summary>
    /// Goes back through the first link of the path and gives the answer. The title is checked
    /// first, so that the answer goes to the question of the game editor.
    /// </summary>
    private static void Leave(ScreenDriver screen, string answer)
    {
        screen.Click("Link0");
        Assert.Equal("Редактор игр", screen.Find<TextLabel>("_title").Text);
        screen.Click(answer);
    }

    private static void AssertOpen(ScreenDriver screen)
    {
        // Leaves a moment for a page that wrongly goes away to do so before it is checked.
        screen.Step(seconds: 0.2);
        Assert.True(screen.CanClick("SaveButton"));
        Assert.NotNull(Find<GamePreview>(screen).Bridge);
    }

    private static string Message(ScreenDriver screen)
    {
        // Read before Enter closes the popup that holds it.
        var text = screen.Find<TextLabel>("_message").Text;
        screen.Key(Keys.Enter);
        return text;
    }

    /// <summary>
    /// Hidden cards stay in the panel and are skipped, so that the index matches what is seen on
    /// the screen.
    /// </summary>
    private static List<Widget> Cards(ScreenDriver screen) =>
        [.. screen.Find<FlowPanel>("_items").Widgets.Where(card => card.Visible)];

    /// <summary>Takes the first record of this name.</summary>
    private static void Choose(ScreenDriver screen, EditorPage picker, string name = "")
    {
        screen.Step(); // it has its place only now
        var search = picker.Content.FindChildById("_name");
        // Aims 20 pixels above the lower edge, at the input itself and not at what stands over it
        // in the same widget.
        screen.Click(search.ToGlobal(new Point(60, search.Bounds.Height - 20)));
        screen.Key(Keys.LeftControl, Keys.A);
        screen.TypeOn(name);
        screen.Key(Keys.Enter);
        // An empty name types nothing, so the search is started by its button.
        if (name == "")
            screen.Click(PlaceOf(picker.Content.FindChildById("SearchButton")));
        var rows = (RowList)picker.Content.FindChildById("Rows");
        // The rows arrive later. Asking for the name in row 0 keeps a row of the previous list
        // from being clicked; an empty name accepts whichever row comes first.
        screen.Until(() => rows.Rows.TryGetValue(0, out var row) && Text(row).Contains(name));
        screen.Click(PlaceOf(rows.Rows[0]));
        // The picker closes once the choice is taken over, and the form beneath can be used again.
        screen.Until(() => !picker.IsContentActive);

        static string Text(Widget row) =>
            string.Concat(row.GetChildren(recursive: true).OfType<TextLabel>().Select(label => label.Text));
    }

    private static void Fill(ScreenDriver screen, string field, string text)
    {
        var input = screen.Find<TextFieldView>(field).TextInput;
        screen.Click(PlaceOf(input));
        screen.Key(Keys.LeftControl, Keys.A);
        // Typing would replace the selection by itself, but an empty text types nothing, so the
        // old one is deleted first.
        screen.Key(Keys.Delete);
        screen.TypeOn(text);
    }

    /// <summary>
    /// Centre of the widget in screen coordinates, for widgets whose name occurs on several cards
    /// or rows.
    /// </summary>
    private static Point PlaceOf(Widget widget) =>
        widget.ToGlobal(new Point(widget.Bounds.Width / 2, widget.Bounds.Height / 2));

    /// <summary>
    /// Finds games by the common tags of a mini-game and the name of the type, and takes the first.
    /// The sample must hold one of that type, or the index fails.
    /// </summary>
    private static int StoredGame(ScreenDriver screen, GameType type = GameType.Game4)
    {
        var found = Find<ApiService>(screen)
            .SearchGameDataByTags(
                [],
                [.. MiniGame.MetaTags, $"{type}"],
                true,
                false,
                TestContext.Current.CancellationToken
            );
        return screen.Wait(found)![0].Id;
    }

    /// <summary>
    /// Goes through the repository of the editor's own scene, so it works while a game scene runs
    /// on top; the ID must exist.
    /// </summary>
    private static MiniGame Stored(ScreenDriver screen, int id) =>
        screen.Wait(Find<ApiGameRepository>(screen).GetGame(id))!;
}
