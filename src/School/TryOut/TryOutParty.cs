/*
 * Lays a stage over ordinary widgets and fills it with a celebration at the press of a button.
 * Celebrate starts the confetti, sends up four balloons and lets tickets go one after another,
 * then stops the confetti. Fly takes a ticket to its counter in the layout below, and Rise moves a
 * balloon up until it leaves the screen or is popped.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School;

/// <summary>A stage over widgets: tickets fly to their counter, balloons rise and can be popped, the button below still works.</summary>
public sealed class TryOutParty : IHasContent
{
    private const int Tickets = 5;

    private readonly Stage _stage;
    private readonly Random _random;
    private readonly Widget _ticket;
    private readonly Label _tickets;
    private readonly ConfettiNode[] _confetti;
    /// <summary>
    /// Tickets that have arrived since the page was made; a new party adds to it.
    /// </summary>
    private int _count;

    public TryOutParty(SceneLife life, Stage stage, Random random)
    {
        _stage = stage;
        _random = random;
        var layout = Layout.Load("TryOutParty");
        _ticket = layout.Find<PictureBox>("_ticket");
        _tickets = layout.Find<Label>("_tickets");
        layout.Find<Button>("PartyButton").Click += (_, _) => life.Run(_ => Celebrate());

        // One strip over the left two fifths and one over the right two fifths, so the middle
        // fifth stays free.
        _confetti = [AddConfetti(left: 0, right: 0.4f), AddConfetti(left: 0.6f, right: 1)];
        // The stage is added after the layout, so it is drawn on top of it.
        var screen = new Panel();
        screen.Widgets.Add(layout.Root);
        screen.Widgets.Add(stage);
        Content = screen;
    }

    public Widget Content { get; }

    private async Task Celebrate()
    {
        foreach (var confetti in _confetti)
            confetti.Start();
        foreach (var colour in (string[])["coral", "green", "blue", "yellow"])
            Rise(new IconNode("balloon-" + colour) { Name = "balloon-" + colour });

        for (var i = 0; i < Tickets; i++)
        {
            // Not awaited, so the next ticket sets out while this one is still on its way. Five
            // waits of 0.15 and the wait of 4 below let the confetti fall for about 4.75 seconds.
            _ = Fly(_stage.Root.Add(new IconNode("ticket")));
            await _stage.Root.Wait(0.15f);
        }
        await _stage.Root.Wait(4);
        foreach (var confetti in _confetti)
            confetti.Stop();
    }

    private async Task Fly(Node ticket)
    {
        // Keeps a flying ticket from taking taps meant for what lies beneath it.
        ticket.CatchesPointer = false;
        await ticket.PopIn();
        // A flight that reports false is not counted, and the ticket is left as it is.
        if (!await ticket.FlyTo(_stage.PlaceOf(_ticket), speed: 1500))
            return;
        ticket.Destroy();
        _tickets.Text = $"{++_count}";
    }

    private void Rise(Node balloon)
    {
        // Places are counted from the middle of the stage. On one 1000 wide, balloons start
        // between -400 and 399, just below the lower edge; a stage narrower than 200 would make
        // Next throw.
        var half = _stage.Root.Size / 2;
        balloon.Place = new(_random.Next((int)-half.X + 100, (int)half.X - 100), -half.Y - balloon.Size.Y);
        _stage.Root.Add(balloon);
        // Takes 5 to 8 seconds, as the upper bound is excluded, so the balloon is already out of
        // sight when it is destroyed after 9.
        _ = balloon.MoveTo(new(balloon.Place.X, half.Y + balloon.Size.Y), _random.Next(5, 9), Ease.Even);
        balloon.DestroyAfter(9);
        balloon.PointerDown += _ =>
        {
            // Off before the motions start, so a second tap can't pop the balloon again. Growing
            // and fading take 0.12 seconds and end before the removal at 0.15.
            balloon.CatchesPointer = false;
            balloon.ScaleTo(1.4f, 0.12f, Ease.Out);
            balloon.FadeTo(0, 0.12f);
            balloon.DestroyAfter(0.15f);
        };
    }

    private ConfettiNode AddConfetti(float left, float right) =>
        _stage.Root.Add(new ConfettiNode(_random) { Anchors = new(new(left, 0), new(right, 1)) });
}
