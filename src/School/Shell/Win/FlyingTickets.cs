using Microsoft.Xna.Framework;
using Zorvishek.Engine.Stage;

namespace Zorvishek.School.Shell;

/// <summary>The tickets of a win on their way to the child's counter, one behind the other.</summary>
internal sealed class FlyingTickets : Node
{
    private const int Most = 5;
    private const float Speed = 800;
    private const float Between = 0.18f;

    /// <summary>Taken off the size in each frame, until the least size is reached.</summary>
    private const float IncreaseRate = 0.017f;
    private const float MinTicketSize = 0.2f;

    private readonly Ticket[] _tickets;

    public FlyingTickets()
    {
        CatchesPointer = false;
        _tickets = [.. Enumerable.Range(0, Most).Select(_ => Add(new Ticket { Active = false }))];
    }

    /// <summary>Ends when the last one has gone into the counter; false when the page was left before.</summary>
    public async Task<bool> Fly(Vector2 from, Vector2 to, int count, Action landed)
    {
        var flights = _tickets.Take(Math.Clamp(count, 1, Most)).Select((ticket, i) => Fly(ticket, i * Between));
        return Array.TrueForAll(await Task.WhenAll(flights), arrived => arrived);

        async Task<bool> Fly(Ticket ticket, float after)
        {
            if (!await Wait(after))
                return false;
            ticket.Start(from);
            if (!await ticket.FlyTo(to, Speed))
                return false;
            landed();
            return await ticket.Shrink();
        }
    }

    private sealed class Ticket() : IconNode("ticket")
    {
        private TaskCompletionSource<bool>? _shrunk;

        public void Start(Vector2 from)
        {
            (WorldPlace, Scale, Active) = (from, Vector2.One, true);
            _ = this.PopIn();
        }

        public Task<bool> Shrink() => (_shrunk = new()).Task;

        protected override void OnFrame(float seconds)
        {
            if (_shrunk is not { } shrunk)
                return;
            if (Scale.X > MinTicketSize)
            {
                Scale -= new Vector2(IncreaseRate);
                return;
            }
            _shrunk = null;
            Active = false;
            shrunk.SetResult(true);
        }

        protected override void OnDestroyed() => _shrunk?.SetResult(false);
    }
}
