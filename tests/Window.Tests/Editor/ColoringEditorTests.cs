/*
 * Checks that a colouring game stored on the server stays playable when one request of a later
 * save fails. The test signs in, stores a first version, then takes four request types in turn: it
 * makes a new mask, lets that request fail, saves, reads the game back, and saves again without
 * the fault. MakeMask changes the edited object, Save sends it and Stored fetches what the server
 * has, so AssertPlays judges the stored game and not the one in the editor.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.Editor;
using Zorvishek.School.LocalStore;
using Zorvishek.School.MiniGames;
using Zorvishek.School.WebApi;

namespace Zorvishek.Window.Tests;

public sealed class ColoringEditorTests(EditorSchool school) : EditorVisit(school)
{
    /// <summary>A child may play the game at any moment, also while staff give it another picture and the server fails.</summary>
    [Fact]
    public void WhicheverRequestFailsThePublishedGameCanBePlayed() =>
        Visit(screen =>
        {
            SignIn(screen);
            var game = (Coloring)screen.Get<IMiniGameEditor>().Create(GameType.Game8);
            (game.Title, game.Description) = ("Дом", "Раскрась дом");
            game.SoundHint = Any<SoundData>(screen);
            game.PreviewTexture = Any<TextureData>(screen);
            screen.Get<GameTypesGridView>().GetEditorView(GameType.Game8)!.Open(game);
            MakeMask(screen, game);
            Save(screen);
            // Remembered to prove after the loop that replaced pictures are cleaned up.
            var first = Stored(screen, game.ID).CorrectImage!.ID;

            ApiMethodType[] requests =
            [
                ApiMethodType.GAME_DATA_STORE,
                ApiMethodType.GAME_DATA_UPDATE,
                ApiMethodType.GAMES_UPDATE,
                ApiMethodType.GAME_DATA_DELETE,
            ];
            foreach (var request in requests)
            {
                // A fresh mask and capture give each round new pictures to store and old ones to
                // replace.
                MakeMask(screen, game);
                // Keyed to one request type, so the save's other requests still go through and it
                // is left half done.
                Server.Faults.Add(new() { Key = (int)request, Status = 500 });
                Save(screen);
                AssertPlays(Stored(screen, game.ID));

                Server.Faults.Clear();
                Save(screen);
                AssertPlays(Stored(screen, game.ID));
            }
            // The later saves replaced this picture, so fetching it yields null; the server notes
            // the miss, which is announced as expected on the next line.
            Assert.Null(screen.Wait(screen.Get<ContentDataRepository>().GetByID<TextureData>(first)));
            ScreenTest.ExpectFault($"Server had no file for {first}");

            // nothing is judged any longer, so the picture painted right can go
            screen.Find<ScrollBox>("_form").Show(screen.Find<Widget>("_creative"));
            screen.Click("_creative");
            Save(screen);
            // Both alternatives must fail: the win check is off and the right picture is gone.
            Assert.False(Stored(screen, game.ID) is { IsNeedCheckWin: true } or { CorrectImage: not null });
        });

    private static void AssertPlays(Coloring game)
    {
        // 40 is the width of the drawing from MakeMask; a missing image gives null and fails too.
        Assert.Equal(40, game.MaskImage?.Texture?.Width);
        Assert.Equal(40, game.CorrectImage?.Texture?.Width);
        // The corner lies outside the black square, which spans 10 to 19.
        Assert.True(game.CantDrawPoints![0, 0]);
    }

    private static void MakeMask(ScreenDriver screen, Coloring game)
    {
        var before = game.MaskImage;
        var drawing = new Pixels(40, 30);
        Array.Fill(drawing.Data, Color.White);
        // Each pass sets one pixel on each side, which closes a square outline of 10 by 10.
        for (var i = 10; i < 20; i++)
            drawing[i, 10] = drawing[i, 19] = drawing[10, i] = drawing[19, i] = Color.Black;
        var path = Path.GetTempFileName();
        File.WriteAllBytes(path, drawing.EncodePng());
        screen.Find<FileInputController>("_file").Reset(path);
        screen.Find<ScrollBox>("_form").Show(screen.Find<PressButton>("MakeMaskButton"));
        screen.Click("MakeMaskButton");
        // The mask is compared by reference with the earlier one, and the preview must be running
        // again before a picture can be captured.
        screen.Until(() => game.MaskImage != before && screen.Run.Scenes.All[0].Get<GamePreview>().Bridge is not null);
        File.Delete(path);
        screen.Step(seconds: 0.5);
        screen.Find<ScrollBox>("_form").Show(screen.Find<PressButton>("CaptureButton"));
        screen.Click("CaptureButton");
    }

    private static void Save(ScreenDriver screen)
    {
        screen.Click("SaveButton");
        screen.Until(() => !screen.Shows(nameof(SavingVeil)));
        // A failed save leaves a message open, which would cover the next click.
        if (screen.Shows("_details"))
            screen.Key(Keys.Enter);
    }

    private static Coloring Stored(ScreenDriver screen, int id) =>
        (Coloring)screen.Wait(screen.Run.Scenes.All[0].Get<ApiGameRepository>().GetGame(id))!;

    private static T Any<T>(ScreenDriver screen)
        where T : ContentData, IRecordKind
    {
        var repository = screen.Get<ContentDataRepository>();
        var id = screen.Wait(repository.GetAll_IDandNames_ofType<T>())[0].Id;
        return screen.Wait(repository.GetWhole<T>(id))!;
    }
}
