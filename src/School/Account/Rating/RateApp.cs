/*
 * Takes a mark and sends it to the school. A tapped star sets _amount, and the confirm button
 * closes the window and hands it to Rate. Once Send has succeeded, a mark under 4 opens
 * RateAppFewStars, which leads to the support, and a better one brings thanks and, where there is
 * a store, the way to it. Send keeps a failed mark in the settings, and OnStarted tries it again.
 */
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>One to five stars for the program. A mark that could not be sent waits on the device.</summary>
public sealed class RateApp : WindowBase, IStarted
{
    /// <summary>
    /// The setting with the unsent mark. Real marks begin at 1, so 0 can mean that none is waiting.
    /// </summary>
    private const string LocalAppRate = "LocalAppRate";
    private const int MostStars = 5;
    private const int GoodMark = 4;

    private readonly ApiService _api;
    private readonly ISettings _settings;
    private readonly ICurrentCoreGetter<IUser> _currentUser;
    private readonly HeaderViewState _header;
    private readonly SiteLinks _site;
    private readonly RateAppFewStars _rateAppFewStars;
    private readonly IPopUp _popUp;
    private readonly bool _hasStore;
    private readonly PressButton[] _stars;
    private int _amount;

    public RateApp(
        SceneLife life,
        ApiService api,
        ISettings settings,
        ICurrentCoreGetter<IUser> currentUser,
        HeaderViewState header,
        SiteLinks site,
        RateAppFewStars rateAppFewStars,
        IPopUp popUp,
        ILetters? letters = null
    )
        : base(life, layout: "RateApp")
    {
        _api = api;
        _settings = settings;
        _currentUser = currentUser;
        _header = header;
        _site = site;
        _rateAppFewStars = rateAppFewStars;
        _popUp = popUp;
        // Without letters the left side is null and a store is assumed; only a true StayHere rules
        // it out.
        _hasStore = letters?.StayHere != true;
        _stars = [.. Enumerable.Range(1, MostStars).Select(i => Find<PressButton>($"Star{i}"))];
        // The index counts from 0 and marks from 1, hence i + 1: the star at index 2 gives the
        // mark 3.
        foreach (var (i, star) in _stars.Index())
            star.Click += (_, _) => ChangeStar(i + 1);
        Find<PressButton>("ConfirmButton").Click += (_, _) =>
        {
            LeavePanel();
            Run(_ => Rate(_amount));
        };
        Find<PressButton>("CancelButton").Click += (_, _) =>
        {
            AmplitudeService.LogEvent("Close_Rating");
            LeavePanel();
        };
        header.RateAppAsked += ShowSelf;
    }

    /// <summary>Opens by itself once for each time that the child's desk has asked for it.</summary>
    public void ShowRateAppWithCheck()
    {
        // Without a user, or when the user has already given a mark, it ends here and the stored
        // request is left as it is.
        if (_currentUser.Value is not { Marked: false } user)
            return;

        // The user's ID is part of the key, so accounts on one device have separate requests.
        var key = $"NeedShowRateApp_{user.ID}";
        Logger.Log($"Show Rate App With Check - {_settings.GetInt(key)}");
        if (_settings.GetInt(key) == 0)
            return;
        ShowSelf();
        // Uses up the request: the next check reads 0 and returns, until another value is stored.
        _settings.Set(key, 0);
    }

    void IStarted.OnStarted()
    {
        // The pattern rules out 0 and names the mark at once. It goes to Send and not to Rate, so
        // a late mark opens no window at the start.
        if (_settings.GetInt(LocalAppRate) is not 0 and var mark)
            Run(_ => Send(mark));
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        // Each opening begins with five stars, so confirming without touching any sends 5.
        ChangeStar(MostStars);
        AmplitudeService.LogEvent("View_Screen_Rating");
    }

    private void ChangeStar(int amount)
    {
        _amount = amount;
        // For an amount of 3, the stars at 0, 1 and 2 are full and those at 3 and 4 empty.
        foreach (var (i, star) in _stars.Index())
            star.Icon = i < amount ? "star-full" : "star-empty";
    }

    private async Task Rate(int mark)
    {
        AmplitudeService.LogEvent("Put_Rating", ("rating", $"{mark}"));
        // Send has stored the failed mark by now, so there is nothing more to do, and neither
        // thanks nor questions follow.
        if (!await Send(mark))
            return;
        if (mark < GoodMark)
        {
            _rateAppFewStars.ShowSelf();
            return;
        }
        if (!_hasStore) // the school on the family's own machine knows of none
        {
            _popUp.Show(new("Оцените приложение", "Спасибо за оценку!") { Color = ButtonColor.bigGreen });
            return;
        }
        _popUp.Show(
            new("Оцените приложение", "Спасибо за оценку! \n\n Пожалуйста, поставьте её нам и\n в Магазине приложений!")
            {
                Color = ButtonColor.bigGreen,
                OnButton = () => Run(_ => _header.Away(_site.OpenStore)),
                OnClose = () => AmplitudeService.LogEvent("Close_Rating"),
            }
        );
    }

    private async Task<bool> Send(int mark)
    {
        try
        {
            var answer = await _api.RateApp(mark);
            answer.ThrowIfRefused();
            // Also drops an older mark that was still waiting, which would otherwise be sent after
            // this one at a later start.
            _settings.Set(LocalAppRate, 0);
            _currentUser.Value?.Marked = true;
            return true;
        }
        catch (RequestException e)
        {
            Logger.LogError($"Rate app error: {e.Message}");
            // Both a refusal and a missing answer come here. A newer mark replaces the one stored
            // before, so at most one waits.
            _settings.Set(LocalAppRate, mark);
            return false;
        }
    }
}

/// <summary>Who isn't content can say why.</summary>
public sealed class RateAppFewStars : WindowBase
{
    public RateAppFewStars(SceneLife life, HeaderViewState menu, ILetters? letters = null)
        : base(life, layout: "RateAppFewStars")
    {
        // Only a true StayHere replaces the text; otherwise the layout's own remains.
        if (letters?.StayHere == true)
            Find<TextLabel>("Explanation").Text =
                "Школа работает на этом компьютере: письмо сохранится здесь, но ответить на него некому.";
        Find<PressButton>("WriteSupportButton").Click += (_, _) =>
        {
            LeavePanel();
            menu.Open(ParentsTab.Support);
        };
        Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        AmplitudeService.LogEvent("View_Screen_Rating_In_Store");
    }
}
