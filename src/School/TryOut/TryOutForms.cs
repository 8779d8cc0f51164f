/*
 * Shows a layout full of controls and gives each enough behaviour to be tried. The constructor
 * wires the counter, page dots and motions, and FillControls supplies the wheels, dropdown, hold
 * button and a long list. Counts are kept in local variables that the handlers capture, so they
 * last as long as the page.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;

namespace Zorvishek.School;

/// <summary>Every control in every state, to be looked at and to be tried by hand and by tests.</summary>
public sealed class TryOutForms : IHasContent
{
    private readonly Layout _layout = Layout.Load("TryOut");

    public TryOutForms(SceneLife life, WidgetMotions motions)
    {
        var count = 0;
        var counter = Find<Label>("_counter");
        Find<Button>("CountButton").Click += (_, _) => counter.Text = $"Нажато: {++count}";

        Find<PageDots>("_dots").Pages = Find<PageScroll>("_pages");
        FillControls();

        var popup = Find<Panel>("_popup");
        // The motion runs under the scene's life and gets its token, so it can be ended together
        // with the scene.
        Find<Button>("PopButton").Click += (_, _) => life.Run(ended => motions.PopIn(popup, ended));
        Find<Button>("CloseButton").Click += (_, _) => life.Run(ended => motions.PopOut(popup, ended));
        var star = Find<PictureBox>("_star");
        Find<Button>("SwayButton").Click += (_, _) => life.Run(ended => motions.Sway(star, ended));
    }

    public Widget Content => _layout.Root;

    private T Find<T>(string id)
        where T : Widget => _layout.Find<T>(id);

    private void FillControls()
    {
        var (month, day, chosen) = (Find<EntryWheel>("_month"), Find<EntryWheel>("_day"), Find<Label>("_chosenDay"));
        month.SetEntries(["Январь", "Февраль", "Март", "Апрель", "Май", "Июнь"]);
        // The days don't follow the month: 31 can be chosen along with "Февраль".
        day.SetEntries(Enumerable.Range(1, 31).Select(d => $"{d}"));
        // Show reads both wheels whichever one was turned, so both need their entries before
        // either can report a choice.
        month.Selected += _ => Show();
        day.Selected += _ => Show();

        Find<Dropdown>("_region").SetOptions(["Москва", "Санкт-Петербург", "Казань", "Омск"]);

        var holds = 0;
        var counter = Find<Label>("_holds");
        Find<HoldButton>("HoldButton").Held += (_, _) => counter.Text = $"Удержаний: {++holds}";

        var rows = Find<VerticalStackPanel>("_rows");
        // Ids run from Lesson1 to Lesson30, the same numbers as in the captions.
        for (var i = 1; i <= 30; i++)
            rows.Widgets.Add(new PressButton("calm-white") { Id = $"Lesson{i}", Text = $"Урок {i}" });

        void Show() => chosen.Text = $"{day.Entries[day.SelectedIndex]}, {month.Entries[month.SelectedIndex]}";
    }
}
