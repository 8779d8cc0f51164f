using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.Home;

/// <summary>Does on a device what children do, in no order, and whatever fails.</summary>
internal sealed class RandomChild(Household home, Diary diary, Random chance)
{
    public const string Won = "won";
    public const string Passed = "passed"; // a task of a test
    public const string Popped = "popped";
    public const string Gift = "gift";
    public const string Bought = "bought";

    private readonly Kid _kid = new(home);

    public async Task PlayForEver()
    {
        while (true)
        {
            if (home.Session.AuthToken.Length == 0 || home.User is null || chance.Next(8) == 0)
            {
                home.Network.IsAvailable = true;
                await home.SignIn();
            }
            home.Network.IsAvailable = chance.Next(3) > 0;
            await Choose();
            if (home.User?.CurrentChild?.CurrentCourse is not { Weeks.Count: > 0 })
                continue;
            for (var i = chance.Next(1, 4); i > 0; i--)
                await DoSomething();
        }
    }

    private async Task Choose()
    {
        if (home.User is not { Children.Count: > 0 } user)
            return;
        var child = user.Children[chance.Next(user.Children.Count)];
        if (chance.Next(6) == 0 && home.Network.IsAvailable && await ChangeProgramme(child))
            return;
        await user.SetCurrentChild(child.ID);
        if (chance.Next(3) == 0 && home.Network.IsAvailable && child.GetAdditionalCourses() is [var course, ..])
            await child.SetCurrentCourse(isMain: false, course.ID);
    }

    private async Task<bool> ChangeProgramme(IChild child)
    {
        var next = (AgeGroup)chance.Next(1, 5);
        try
        {
            if ((await home.Api.ChildChangeProgram(child.ID, (int)next))?.Success != true)
                return false;
        }
        catch (RequestException)
        {
            return false;
        }
        child.SetAgeGroup(next);
        return await home.User.SetCurrentChild(child.ID, isProgramChanging: true);
    }

    private async Task DoSomething()
    {
        try
        {
            switch (chance.Next(10))
            {
                case 0 when home.Network.IsAvailable:
                    await TakeGift();
                    break;
                case 1 or 2 when home.Network.IsAvailable:
                    await VisitRoom();
                    break;
                case 3 or 4:
                    await TakeTest();
                    break;
                default:
                    await PlayGame();
                    break;
            }
        }
        catch (RequestException) { } // the child is told, and goes on
    }

    private async Task PlayGame()
    {
        var lessons = Lessons().Where(lesson => !lesson.IsTest).ToArray();
        LookForWins(lessons);
        if (lessons.Length == 0)
            return; // the saved account holds no games: they are files of their own

        var lesson = lessons[chance.Next(lessons.Length)];
        if (home.Course.IsMain && !await home.Course.SetCurrentWeekAndLesson(lesson))
            return;
        if (Lessons().Any(other => other.IsAdditional == home.Course.IsMain))
            diary.AddLost($"{_kid.Child.Name} stands on the road of another programme.");
        await Play(lesson, chance.Next(lesson.MiniGames.Count), Won);
        if (chance.Next(2) == 0)
            await Pop(chance.Next(1, 5));
    }

    /// <summary>To its end, with any answers, and at once a second time.</summary>
    private async Task TakeTest()
    {
        if (Lessons().FirstOrDefault(lesson => lesson.IsTest) is not { } test)
            return;
        for (var task = 0; task < 2 * test.MiniGames.Count; task++)
            await Play(test, task % test.MiniGames.Count, Passed);
    }

    private async Task Play(ILesson lesson, int place, string what)
    {
        var isWin = chance.Next(3) > 0;
        var deed = new Deed(_kid.Child.ID, what, lesson.MiniGames[place].ID);
        if (isWin)
            diary.Begin(deed);
        await _kid.Play(lesson, place, isWin);
        if (isWin)
            diary.End(deed);
    }

    private async Task Pop(int balloons)
    {
        var deed = new Deed(_kid.Child.ID, Popped);
        for (var i = 0; i < balloons; i++)
            diary.Begin(deed);
        _kid.Pop(balloons);
        await Task.Run(home.Get<ISettings>().Flush); // written in the background, a moment later
        for (var i = 0; i < balloons; i++)
            diary.End(deed);
    }

    private async Task TakeGift()
    {
        var (child, days) = (_kid.Child, await home.Api.GetDailyAwards());
        if (days is not { FirstLoginToday: true })
            return;
        var deed = new Deed(child.ID, Gift);
        diary.Begin(deed);
        (await home.Api.CheckDailyAwards()).ThrowIfRefused();
        diary.End(deed);
        child.AddTickets(days.Data.First(day => !day.Taked).Reward);
    }

    private async Task VisitRoom()
    {
        var child = _kid.Child;
        var room = new ChildRoom(home, child);
        await room.Open();
        if (!room.IsOwn)
            diary.AddLost($"{child.Name} stands in another child's room.");
        await Buy(child);
        room.PutSomething();
        await room.Send();
    }

    private async Task Buy(IChild child)
    {
        var cheapest = (await home.Api.RoomGetItems(child.ID))
            .Where(thing => thing.TicketsCount > 0)
            .MinBy(thing => thing.TicketsCount)!;
        if (child.Tickets < cheapest.TicketsCount)
            return;
        var deed = new Deed(child.ID, Bought, cheapest.Id);
        diary.Begin(deed);
        await home.Api.RoomItemBuy(child.ID, cheapest.Id, cheapest.TicketsCount);
        diary.End(deed);
        child.AddTickets(-cheapest.TicketsCount);
    }

    /// <summary>What was won here is on the road here, whoever knows of it.</summary>
    private void LookForWins(IEnumerable<ILesson> lessons)
    {
        var won = diary
            .Done.Where(deed => deed.What == Won && deed.Child == _kid.Child.ID)
            .Select(d => d.Of)
            .ToHashSet();
        foreach (var lesson in lessons)
        {
            foreach (var (index, game) in lesson.MiniGames.Index())
            {
                if (won.Contains(game.ID) && !((MiniGameStatus)lesson.CompletedGames[index]).IsCompleted)
                    diary.AddLost($"{_kid.Child.Name} has won the game {game.ID}, and its road does not know it.");
            }
        }
    }

    private IEnumerable<ILesson> Lessons() =>
        home.Course.Weeks.Values.Take(2).SelectMany(week => week).OfType<ILesson>().Where(l => l.MiniGames.Count > 0);
}
