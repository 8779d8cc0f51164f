/*
 * Works the controls of the try-out pages by pointer and keyboard and checks the texts they show
 * and the events they raise. Run opens the pages afresh for a test, and the controls are then
 * found by their ids. Tests of the lists, the wheel and the hold button first call GoToControls,
 * because those are on the second page. Several tests attach handlers that count or log, since the
 * number and order of events matter as much as the final state.
 */
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;
using Xunit;
using Zorvishek.Engine.Forms;
using Zorvishek.School;

namespace Zorvishek.Window.Tests;

public class TryOutTests
{
    [Fact]
    public void ButtonsAndFieldsAnswer() =>
        Run(screen =>
        {
            screen.Click("CountButton");
            screen.Click("CountButton");
            Assert.Equal("Нажато: 2", screen.Find<Label>("_counter").Text);

            screen.Type("_name", "Ёжик");
            Assert.Equal("Ёжик", screen.Find<TextBox>("_name").Text);
        });

    [Fact]
    public void AButtonThatIsHiddenUnderTheFingerIsNotClickedLater() =>
        Run(screen =>
        {
            var page = screen.Find<Widget>("_buttons");
            screen.Press(screen.PlaceOf("CountButton"));
            page.Visible = false;
            // The step between hiding and releasing lets the form see that the button is gone
            // while the press is still open. The click at the end shows that the button was not
            // left dead by this.
            screen.Step();
            screen.Release();
            page.Visible = true;
            screen.Step();
            Assert.Equal("Нажато: 0", screen.Find<Label>("_counter").Text);
            screen.Click("CountButton");
            Assert.Equal("Нажато: 1", screen.Find<Label>("_counter").Text);
        });

    [Fact]
    public void TypingEndsBeforeTheNextPressHasItsEffect() =>
        Run(screen =>
        {
            // One log for both controls, so that their order shows. Clicking _hints first ends the
            // typing and then has its effect; the return to _name and Enter give the second
            // "ended".
            List<string> log = [];
            screen.Find<InputBox>("_name").EditEnded += (_, _) => log.Add("ended");
            screen.Find<CheckButton>("_hints").IsCheckedChanged += (_, _) => log.Add("pressed");

            screen.Type("_name", "Маша");
            screen.Click("_hints");
            screen.Click("_name");
            screen.Key(Keys.Enter);
            Assert.Equal(["ended", "pressed", "ended"], log);
        });

    [Fact]
    public void TheCaretGoesWhereTheFieldIsTouched() =>
        Run(screen =>
        {
            var name = screen.Find<InputBox>("_name");
            screen.Type("_name", "Маша");
            var field = screen.PlaceOf("_name");
            screen.Click(field + new Point(140, 0)); // far right of the text
            // Four is the length of "Маша": a touch beyond the text puts the caret at its end.
            Assert.Equal(4, name.CursorPosition);

            // One unit inside the left padding, which is before the first letter.
            var left = name.ToGlobal(new Point(name.Padding.Left + 1, 0)).X;
            screen.Click(new Point(left, field.Y));
            Assert.Equal(0, name.CursorPosition);

            // rewritten while it is typed, as a field with a mask does
            name.TextChangedByUser += (_, change) => name.Text = change.NewValue.ToUpperInvariant();
            // Typed at caret 0, the letter gives "яМаша", which the handler replaces by capitals.
            // The caret must still stand after the new letter, at 1, although the whole text was
            // set anew.
            screen.TypeOn("я");
            Assert.Equal("ЯМАША", name.Text);
            Assert.Equal(1, name.CursorPosition);
        });

    [Fact]
    public void TabSkipsHiddenFields() =>
        Run(screen =>
        {
            // Only the panel is hidden, while the field in it keeps its own Visible. Tab must
            // therefore heed a field's parents as well. The panel goes in first, so the tabbing
            // has it in its way.
            var hidden = new Panel { Visible = false };
            hidden.Widgets.Add(new InputBox { Id = "_hidden" });
            ((Panel)screen.Find<Widget>("_controls")).Widgets.Insert(0, hidden);

            screen.Type("_name", "Ю");
            for (var i = 0; i < 8; i++)
            {
                screen.Key(Keys.Tab);
                Assert.False(screen.Find<InputBox>("_hidden").IsKeyboardFocused);
            }
        });

    /// <summary>And what a message covers waits for it.</summary>
    [Fact]
    public void EverythingCanBeDoneByKeyboard() =>
        Run(screen =>
        {
            screen.Click("_name");
            // The bound of 60 ends the loop if the focus never arrives; the count of clicks then
            // fails the test instead of a hang.
            for (var i = 0; i < 60 && !screen.Find<Button>("CountButton").IsKeyboardFocused; i++)
                screen.Key(Keys.Tab);
            var clicks = 0;
            screen.Find<Button>("CountButton").Click += (_, _) => clicks++;
            screen.Key(Keys.Enter);
            screen.Key(Keys.Space);
            Assert.Equal(2, clicks);

            var turned = 0;
            var hints = screen.Find<CheckButton>("_hints");
            hints.Click += (_, _) => turned++;
            for (var i = 0; i < 60 && !hints.IsKeyboardFocused; i++)
                screen.Key(Keys.Tab);
            var before = hints.IsChecked;
            screen.Key(Keys.Space);
            // One press of Space must turn the button once, raise one Click and leave the focus
            // where it was.
            Assert.Equal((!before, 1, true), (hints.IsChecked, turned, hints.IsKeyboardFocused));
        });

    [Fact]
    public void ADragScrollsAndDoesNotClick() =>
        Run(screen =>
        {
            GoToControls(screen);
            var list = screen.Find<ScrollBox>("_lessons");
            var clicks = 0;
            screen.Find<Button>("Lesson5").Click += (_, _) => clicks++;
            // The drag starts on the very button whose click is counted, so the scrolling has to
            // take the press away from it.
            screen.Drag("Lesson5", "Lesson1");
            screen.Step(1);
            Assert.True(list.Down > 0.05f);
            Assert.Equal(0, clicks);

            // Back at the top, a plain click must count, which shows that the zero above did not
            // come from a dead handler.
            list.Down = 0;
            screen.Step();
            screen.Click("Lesson5");
            Assert.Equal(1, clicks);
        });

    [Fact]
    public void AWheelSelectsWhatItStopsAt() =>
        Run(screen =>
        {
            GoToControls(screen);
            var month = screen.Find<EntryWheel>("_month");
            List<int> selected = [];
            var ticks = 0;
            month.Selected += selected.Add;
            month.Tick = () => ticks++;

            var middle = screen.PlaceOf("_month");
            screen.Drag(middle, middle - new Point(0, 100)); // two entries of 76 units
            screen.Step(2);
            // Selected comes once, for the entry where the wheel stops, and not for those it
            // passes. Tick comes for each entry passed, so from 0 to 2 it is heard twice.
            Assert.Equal(month.SelectedIndex, Assert.Single(selected));
            Assert.Equal(month.SelectedIndex, ticks);
            Assert.True(month.SelectedIndex >= 2);

            // The jump is reported as 5. Two entries then leave no index 5, so the selection falls
            // to the last one, 1, and this is not reported.
            month.JumpTo(5);
            month.SetEntries(["Январь", "Февраль"]);
            Assert.Equal([selected[0], 5], selected);
            Assert.Equal(1, month.SelectedIndex);
        });

    [Fact]
    public void AListUnfoldsAndTellsWhoChose() =>
        Run(screen =>
        {
            GoToControls(screen);
            var region = screen.Find<Dropdown>("_region");
            List<string> log = [];
            region.Changed += chosen => log.Add($"changed {chosen}");
            region.ChosenByUser += chosen => log.Add($"by user {chosen}");

            // Leaves no trace in the log. Setting Chosen raises Changed alone, and a click raises
            // Changed and then ChosenByUser.
            region.SetSilently(1);
            region.Chosen = 0;
            screen.Click("_region");
            screen.Click("Option2");
            Assert.Equal(["changed 0", "changed 2", "by user 2"], log);
            // The unfolded list must be taken out of the tree after the choice, not merely hidden.
            Assert.Null(screen.TryFind<Widget>("Option2"));
        });

    [Fact]
    public void AButtonIsHeldOnlyOnceAndOnlyLongEnough() =>
        Run(screen =>
        {
            GoToControls(screen);
            // A short click, then a wait: time after the release must not count as holding.
            screen.Click("HoldButton");
            screen.Step(1);
            Assert.Equal("Удержаний: 0", screen.Find<Label>("_holds").Text);

            screen.Press(screen.PlaceOf("HoldButton"));
            screen.Step(1);
            screen.Release();
            Assert.Equal("Удержаний: 1", screen.Find<Label>("_holds").Text);
        });

    [Fact]
    public void QuickTapsDoNotKeepAPageFromArriving() =>
        Run(screen =>
        {
            var pages = screen.Find<PageScroll>("_pages");
            var arrived = 0;
            pages.Settled += page => arrived = page;
            // Five taps 0.2 seconds apart make one second. If a repeated GoTo began the journey
            // anew, the page would not settle within it and arrived would stay 0.
            for (var tap = 0; tap < 5; tap++)
            {
                pages.GoTo(1);
                screen.Step(seconds: 0.2);
            }
            Assert.Equal(1, arrived);
        });

    private static void Run(Action<ScreenDriver> test) => ScreenTest.Run(new TryOutInstaller(), test);

    /// <summary>
    /// Swipes from the first page to the second, so it must be called while the first is showing.
    /// The check at the end makes a failed swipe show up here and not as a control that cannot be
    /// reached.
    /// </summary>
    private static void GoToControls(ScreenDriver screen)
    {
        var edge = new Point(1200, 700);
        screen.Drag(edge, edge - new Point(700, 0));
        screen.Step(1);
        Assert.Equal(1, screen.Find<PageScroll>("_pages").Current);
    }
}
