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

    private readonly ICurrentCoreGetter<IChild> _currentChildHolder;
    private readonly ApiService _api;
    private readonly IPopUp _popUp;
    private readonly ILoadWheel _wheel;
    private readonly IChannelUI_Effects _effects;
    private readonly WidgetMotions _motions;
    private readonly DailyAwardButton _takeAwardButton;
    private readonly TicketsView _counter;
    private readonly Widget _row;
    private readonly HorizontalStackPanel _daysPanel;
    private readonly Widget _dayViewPanel;
    private readonly Widget _closedBox;
    private readonly Widget[] _openBox;
    private readonly Widget _halo;
    private readonly Widget _tickets;
    private DataDayBonus? _currentDayBonus;
    private bool _boxOpened;
    private int _checks;

    public DailyAwards(
        SceneLife life,
        ICurrentCoreGetter<IChild> currentChildHolder,
        ApiService api,
        IPopUp popUp,
        ILoadWheel wheel,
        IChannelUI_Effects effects,
        WidgetMotions motions,
        DailyAwardButton takeAwardButton,
        TicketsView counter
    )
        : base(life, layout: "DailyAwards")
    {
        _currentChildHolder = currentChildHolder;
        _api = api;
        _popUp = popUp;
        _wheel = wheel;
        _effects = effects;
        _motions = motions;
        _takeAwardButton = takeAwardButton;
        _counter = counter;
        _row = Find<Panel>("Panel");
        _daysPanel = Find<HorizontalStackPanel>("_daysPanel");
        _dayViewPanel = Find<Panel>("_dayViewPanel");
        _closedBox = Find<PictureBox>("_closedBox");
        _openBox = [Find<PictureBox>("_boxBack"), Find<PictureBox>("_boxFront")];
        _halo = Find<PictureBox>("_ticketsHalo");
        _tickets = Find<Panel>("_tickets");
        takeAwardButton.Tapped += Open;
        currentChildHolder.ValueChanged += CheckForShowButton;
        CheckForShowButton();
    }

    public void Dispose() => _currentChildHolder.ValueChanged -= CheckForShowButton;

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

    private void Open()
    {
        if (_currentDayBonus is not { } bonus)
            return;

        _boxOpened = false;
        (_row.Visible, _dayViewPanel.Visible) = (true, false);
        ShowHideBackButton(true);
        _daysPanel.Widgets.Clear();
        for (var i = 0; i < bonus.Data.Count; i++)
        {
            var canTake = !bonus.Data[i].Taked && (i == 0 || bonus.Data[i - 1].Taked);
            _daysPanel.Widgets.Add(new DayBox(bonus.Data[i], canTake, OpenDailyBox).Content);
        }
        ShowSelf();
        _effects.Play(UI_Effects.General_13_16);
        AmplitudeService.LogEvent("View_Reward");
    }

    private void OpenDailyBox(DayBox box)
    {
        if (!box.CanTake || _boxOpened || _currentChildHolder.Value is not { } child)
            return;
        if (!_api.IsNetworkAvailable)
        {
            TellThatItNeedsNetwork();
            return;
        }

        _boxOpened = true;
        Run(async ended =>
        {
            if (!await Take())
                return;

            _checks++;
            _takeAwardButton.IsOffered = false;
            AmplitudeService.LogEvent("Take_Reward", ("reward", $"{box.Award}"));
            try
            {
                await OpenBoxAnim(box.Award, ended);
            }
            finally
            {
                child.AddTickets(box.Award); // the server has given them, whoever leaves before they have landed
            }
            LeavePanel();
        });
    }

    private async Task<bool> Take()
    {
        using var turning = _wheel.ShowLoadWheel();
        try
        {
            var answer = await _api.CheckDailyAwards();
            answer.ThrowIfRefused();
            return true;
        }
        catch (RequestException e) when (e.IsNetworkError)
        {
            Logger.Log($"[DailyAwards] {e.Message}");
            _boxOpened = false;
            TellThatItNeedsNetwork();
        }
        catch (RequestException e)
        {
            Logger.Log($"[DailyAwards] {e.Message}");
            _takeAwardButton.IsOffered = false;
            _popUp.Show(new(Title, "Вы сегодня уже забирали награду!") { OnButton = LeavePanel, OnClose = LeavePanel });
        }
        return false;
    }

    private void TellThatItNeedsNetwork() =>
        _popUp.Show(new(Title, "Награду нельзя забрать без доступа к интернету") { OnButton = LeavePanel });

    /// <summary>The box falls, hops and opens; its tickets rise and fly to the counter.</summary>
    private async Task OpenBoxAnim(int award, CancellationToken ended)
    {
        ShowHideBackButton(false);
        Find<TextLabel>("_countTicketsText").Text = $"{award}";
        (_row.Visible, _dayViewPanel.Visible) = (false, true);
        (_halo.Visible, _tickets.Visible, _closedBox.Visible) = (false, false, true);
        ShowOpenBox(false);
        var ground = _openBox[0].Top;

        await Move(_closedBox, 0.58f, t => (_closedBox.Top, _closedBox.Opacity) = (ground - (int)(70 * (1 - t)), t));
        await Move(_closedBox, 0.33f, t => _closedBox.Top = ground - (int)(20 * MathF.Sin(t * MathF.PI)));
        _effects.Stop();
        _effects.Play(UI_Effects.General_13_15);
        await Move(_closedBox, 0.5f, t => _closedBox.Scale = new Vector2(1 + 0.05f * MathF.Sin(t * 2 * MathF.Tau)));

        _closedBox.Visible = false;
        ShowOpenBox(true);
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

    private void ShowOpenBox(bool shown)
    {
        foreach (var part in _openBox)
            part.Visible = shown;
    }

    /// <summary>In this window's units.</summary>
    private Vector2 MiddleOf(Widget widget) => Content.ToLocal(widget.ToGlobal(widget.ActualBounds.Center.ToVector2()));
}
