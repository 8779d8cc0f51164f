using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>A box of tickets for every day on which the child comes.</summary>
public sealed class DailyAwards : WindowBase, IDisposable
{
    private const string Title = "Ежедневные награды";
    private const float TicketMoveSpeed = 500;
    private const float MinTicketSize = 0.2f;

    private static readonly TimeSpan s_pause = TimeSpan.FromMinutes(1);

    private readonly ICurrentCoreGetter<IChild> _currentChildHolder;
    private readonly ApiService _api;
    private readonly IProgressManagerService _progress;
    private readonly IPopUp _popUp;
    private readonly ILoadWheel _wheel;
    private readonly IChannelUI_Effects _effects;
    private readonly WidgetMotions _motions;
    private readonly TimeProvider _time;
    private readonly DailyAwardButton _takeAwardButton;
    private readonly TicketsView _counter;
    private readonly Widget _row;
    private readonly HorizontalStackPanel _daysPanel;
    private readonly Widget _dayViewPanel;
    private readonly Widget _boxBack;
    private readonly Widget _box;
    private readonly Widget _boxLid;
    private readonly Widget _halo;
    private readonly Widget _tickets;
    private DataDayBonus? _currentDayBonus;
    private CancellationTokenSource _shown = new(); // ends when the window is hidden, whoever hides it
    private int _checks;

    public DailyAwards(
        SceneLife life,
        ICurrentCoreGetter<IChild> currentChildHolder,
        ApiService api,
        IProgressManagerService progress,
        IPopUp popUp,
        ILoadWheel wheel,
        IChannelUI_Effects effects,
        WidgetMotions motions,
        TimeProvider time,
        DailyAwardButton takeAwardButton,
        TicketsView counter
    )
        : base(life, layout: "DailyAwards")
    {
        _currentChildHolder = currentChildHolder;
        _api = api;
        _progress = progress;
        _popUp = popUp;
        _wheel = wheel;
        _effects = effects;
        _motions = motions;
        _time = time;
        _takeAwardButton = takeAwardButton;
        _counter = counter;
        _row = Find<Panel>("Panel");
        _daysPanel = Find<HorizontalStackPanel>("_daysPanel");
        _dayViewPanel = Find<Panel>("_dayViewPanel");
        _boxBack = Find<PictureBox>("_boxBack");
        _box = Find<Panel>("_box");
        _boxLid = Find<PictureBox>("_boxLid");
        _halo = Find<PictureBox>("_ticketsHalo");
        _tickets = Find<Panel>("_tickets");
        LeaveOnAppPause = true; // whoever returns may be another child
        takeAwardButton.Tapped += Open;
        currentChildHolder.ValueChanged += CheckForShowButton;
        CheckForShowButton();
        Run(LookForNextDay);
    }

    public void Dispose()
    {
        _currentChildHolder.ValueChanged -= CheckForShowButton;
        _shown.Cancel();
    }

    /// <summary>Shows the gift on the desk if the current child may take one today.</summary>
    public void CheckForShowButton()
    {
        var check = ++_checks;
        _takeAwardButton.IsOffered = false;
        _currentDayBonus = null;
        if (_currentChildHolder.Value is null || !_api.IsNetworkAvailable)
            return;

        Run(async ended =>
        {
            try
            {
                var answer = await _api.GetDailyAwards(ended);
                answer.ThrowIfRefused();
                if (check != _checks)
                    return; // another child's, or taken meanwhile
                _currentDayBonus = answer;
                _takeAwardButton.IsOffered = answer.FirstLoginToday;
            }
            catch (RequestException e)
            {
                Logger.Log($"[DailyAwards] No offer: {e.Message}");
            }
        });
    }

    protected override void ContentDeactivated()
    {
        _shown.Cancel();
        base.ContentDeactivated();
    }

    /// <summary>
    /// A program may stay open for days, on a computer that sleeps at night. The school's day need not begin with ours, so
    /// it is asked with each new hour, and soon again if it has not answered.
    /// </summary>
    private async Task LookForNextDay(CancellationToken ended)
    {
        var asked = Hour();
        while (true)
        {
            await Task.Delay(s_pause, _time, ended);
            if (_takeAwardButton.IsOffered || IsContentActive || (_currentDayBonus is not null && Hour() == asked))
                continue;
            asked = Hour();
            CheckForShowButton();
        }

        DateTime Hour()
        {
            var now = _time.GetLocalNow();
            return now.Date.AddHours(now.Hour);
        }
    }

    private void Open()
    {
        if (_currentDayBonus is not { } bonus)
            return;

        _shown = new();
        (_row.Visible, _dayViewPanel.Visible) = (true, false);
        ShowHideBackButton(true);
        _daysPanel.Widgets.Clear();
        for (var i = 0; i < bonus.Data.Count; i++)
        {
            var canTake = !bonus.Data[i].Taked && (i == 0 || bonus.Data[i - 1].Taked);
            var box = new DayBox(bonus.Data[i], canTake, OpenDailyBox);
            _daysPanel.Widgets.Add(box.Content);
            if (canTake)
                Run(_ => Bob(box, _shown.Token));
        }
        ShowSelf();
        _effects.Play(UI_Effects.General_13_16);
        AmplitudeService.LogEvent("View_Reward");
    }

    private async Task Bob(DayBox box, CancellationToken shown)
    {
        try
        {
            await _motions.Bob(box.BoxImage, shown);
        }
        catch (OperationCanceledException) { }
    }

    private void OpenDailyBox(DayBox box)
    {
        if (!box.CanTake || _currentChildHolder.Value is not { } child)
            return;
        if (!_api.IsNetworkAvailable)
        {
            TellThatItNeedsNetwork();
            return;
        }

        var shown = _shown.Token;
        Run(async ended =>
        {
            if (!await Take(child, shown))
                return;

            if (child == _currentChildHolder.Value)
            {
                _checks++;
                _takeAwardButton.IsOffered = false;
            }
            AmplitudeService.LogEvent("Take_Reward", ("reward", $"{box.Award}"));
            using var seen = CancellationTokenSource.CreateLinkedTokenSource(ended, shown);
            try
            {
                await OpenBoxAnim(box.Award, seen.Token);
            }
            catch (OperationCanceledException) when (shown.IsCancellationRequested) { }
            finally
            {
                child.AddTickets(box.Award); // the server has given them, whoever leaves before they have landed
                _progress.RefreshTickets(child).Unawaited(); // its total may have come meanwhile
            }
            if (!shown.IsCancellationRequested)
                LeavePanel();
        });
    }

    private async Task<bool> Take(IChild child, CancellationToken shown)
    {
        using var turning = _wheel.ShowLoadWheel();
        try
        {
            var answer = await _api.CheckDailyAwards();
            answer.ThrowIfRefused();
            return true;
        }
        catch (RequestException e)
        {
            Logger.Log($"[DailyAwards] {e.Message}");
            // it may be taken, on another device or here with a lost answer: its tickets are the child's
            Run(_ => _progress.RefreshTickets(child));
            if (shown.IsCancellationRequested)
                return false;
            if (!e.IsRefused)
            {
                TellThatItNeedsNetwork();
                return false;
            }
            _takeAwardButton.IsOffered = false;
            _popUp.Show(new(Title, "Вы сегодня уже забирали награду!") { OnButton = LeavePanel, OnClose = LeavePanel });
        }
        return false;
    }

    private void TellThatItNeedsNetwork() =>
        _popUp.Show(new(Title, "Награду нельзя забрать без доступа к интернету") { OnButton = LeavePanel });

    /// <summary>The box falls, hops and throws its lid aside; its tickets rise and fly to the counter.</summary>
    private async Task OpenBoxAnim(int award, CancellationToken ended)
    {
        ShowHideBackButton(false);
        Find<TextLabel>("_countTicketsText").Text = $"{award}";
        (_row.Visible, _dayViewPanel.Visible) = (false, true);
        (_halo.Visible, _tickets.Visible, _boxBack.Visible) = (false, false, false);
        ThrowLid(0);
        _box.Scale = Vector2.One;
        var ground = _boxBack.Top;

        await Move(_box, 0.58f, t => (_box.Top, _box.Opacity) = (ground - (int)(70 * (1 - t)), t));
        await Move(_box, 0.33f, t => _box.Top = ground - (int)(20 * MathF.Sin(t * MathF.PI)));
        _effects.Stop();
        _effects.Play(UI_Effects.General_13_15);
        await Move(_box, 0.5f, t => _box.Scale = new Vector2(1 + 0.05f * MathF.Sin(t * 2 * MathF.Tau)));

        _boxBack.Visible = true;
        await Move(_boxLid, 0.55f, ThrowLid);
        _tickets.Scale = Vector2.One;
        (_tickets.Left, _tickets.Top, _tickets.Visible) = (0, ground, true);
        await Move(_tickets, 0.83f, t => _tickets.Top = ground - (int)(250 * Ease.Out(t)));

        _halo.Visible = true;
        _effects.Play(UI_Effects.General_13_17);
        var (from, way) = (new Vector2(_tickets.Left, _tickets.Top), MiddleOf(_counter.Ticket) - MiddleOf(_tickets));
        await Move(
            _tickets,
            way.Length() / TicketMoveSpeed,
            t => (_tickets.Left, _tickets.Top) = ((int)(from.X + way.X * t), (int)(from.Y + way.Y * t))
        );
        _halo.Visible = false;
        await Move(_tickets, 0.78f, t => _tickets.Scale = new Vector2(float.Lerp(1, MinTicketSize, t)));
        _tickets.Visible = false;

        Task Move(Widget widget, float seconds, Action<float> step) => _motions.Run(widget, seconds, step, ended);
    }

    /// <summary>Up, over the edge, and down beside the box, where it leans.</summary>
    private void ThrowLid(float share)
    {
        var height = 220 * MathF.Sin(share * MathF.PI) - 210 * share;
        (_boxLid.Left, _boxLid.Top, _boxLid.Rotation) = ((int)(300 * share), -(int)height, 24 * share);
    }

    /// <summary>In this window's units.</summary>
    private Vector2 MiddleOf(Widget widget) => Content.ToLocal(widget.ToGlobal(widget.ActualBounds.Center.ToVector2()));
}
