using Xunit;
using Zorvishek.School.Editor;

namespace Zorvishek.School.Tests.Editor;

public sealed class HeaderPathTests
{
    private HeaderPath _header = new();
    private readonly List<string> _log = [];
    private readonly Dictionary<string, TaskCompletionSource<bool>> _asked = [];

    private string Path => string.Concat(_header.Entries.Select(entry => entry.Value));

    /// <summary>Pages that ask are followed by their answers: "C-" stays, "C+" lets go.</summary>
    [Theory]
    [InlineData("ABC", "0", "A", "close C, close B, open A")]
    [InlineData("ABC", "1", "AB", "close C, open B")]
    [InlineData("ABC", "2", "ABC", "")] // the page that is shown leads nowhere
    [InlineData("ABC-", "0", "ABC", "ask C, open C")]
    [InlineData("ABC+", "0", "A", "ask C, close C, close B, open A")]
    [InlineData("AB-C+", "0", "AB", "ask C, close C, ask B, open B")]
    [InlineData("ABC", "new", "N", "close C, close B, close A, new N")]
    [InlineData("ABC+", "new", "N", "ask C, close C, close B, close A, new N")]
    [InlineData("ABC-", "new", "ABC", "ask C, open C")]
    [InlineData("A-", "new", "A", "ask A, open A")] // the first page may have something to lose, too
    [InlineData("", "new", "N", "new N")]
    public void EachPageOnTheWayIsAskedAndLeft(string pages, string way, string path, string log)
    {
        foreach (var isLate in (bool[])[false, true])
        {
            Fill(pages, isLate);
            Go(way);
            foreach (var (page, answer) in Answers(pages).Reverse())
                _asked.GetValueOrDefault(page)?.TrySetResult(answer);

            Assert.Equal((path, log), (Path, string.Join(", ", _log)));
            Assert.False(_header.IsRequest);
        }
    }

    [Fact]
    public void WhoStaysHasForgottenTheOtherCategory()
    {
        Fill("AB-", isLate: false);
        Go("new");
        _header.Entries[1].RequestAction = null;
        _log.Clear();

        Go("0");

        Assert.Equal(["close B", "open A"], _log);
    }

    [Fact]
    public void AWaitingPageHoldsTheWay()
    {
        Fill("ABC+", isLate: true);
        Go("1");
        Go("0"); // a click while the question stands
        Assert.Equal(("ABC", 1), (Path, _log.Count));

        Go("new"); // another category, or the end of the program
        _asked["C"].SetResult(true);
        Assert.Equal("N", Path);
    }

    [Fact]
    public void AnAnswerThatComesTooLateCountsForNothing()
    {
        Fill("ABC+", isLate: true);
        Go("1");
        _header.Entries[2].RequestAction = null; // deleted meanwhile: it leaves by itself
        _header.GoBack(1);
        Assert.Equal("AB", Path);
        _log.Clear();

        _asked["C"].SetResult(true);

        Assert.Equal("AB", Path);
        Assert.Empty(_log);
    }

    [Fact]
    public void WhoGoesOnInsteadStaysOnTheWay()
    {
        Fill("AB+", isLate: true);
        Go("new");
        _header.SetCurrent("C");

        _asked["B"].SetResult(true);

        Assert.Equal(("ABC", "ask B"), (Path, string.Join(", ", _log)));
        Assert.False(_header.IsRequest);
    }

    [Fact]
    public void APageThatCannotAnswerStays()
    {
        Fill("AB", isLate: false);
        _header.Entries[1].RequestAction = () => throw new IOException("disk");
        Go("0");
        Assert.Equal("AB", Path);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    [InlineData(-1)]
    public void NobodyGoesBackThroughTheWall(int count)
    {
        Fill("ABC", isLate: false);
        _header.GoBack(count);
        Assert.Equal("ABC", Path);
    }

    [Theory]
    [InlineData("Какая бывает погода летом", "Какая бывает погода летом")]
    [InlineData("Какая бывает погода осенью", "Какая бывает погода осень...")]
    public void LongTitlesAreCut(string title, string shown) => Assert.Equal(shown, _header.SetCurrent(title).Value);

    private static Dictionary<string, bool> Answers(string pages)
    {
        var answers = new Dictionary<string, bool>();
        for (var i = 1; i < pages.Length; i++)
        {
            if (pages[i] is '+' or '-')
                answers[pages[i - 1].ToString()] = pages[i] == '+';
        }
        return answers;
    }

    private void Fill(string pages, bool isLate)
    {
        _header = new();
        _log.Clear();
        _asked.Clear();
        var answers = Answers(pages);
        var isFirst = true;
        foreach (var page in pages.Where(char.IsLetter).Select(letter => letter.ToString()))
        {
            Transfer? entry = null;
            if (isFirst)
                _header.SetNewCurrent(page, root => entry = root);
            else
                entry = _header.SetCurrent(page);
            isFirst = false;
            entry!.OpenAction = () => _log.Add($"open {page}");
            entry.CloseAction = () => _log.Add($"close {page}");
            if (!answers.TryGetValue(page, out var answer))
                continue;
            entry.RequestAction = () =>
            {
                _log.Add($"ask {page}");
                return isLate ? (_asked[page] = new()).Task : Task.FromResult(answer);
            };
        }
    }

    private void Go(string way)
    {
        if (way == "new")
            _header.SetNewCurrent("N", _ => _log.Add("new N"));
        else
            _header.Select(int.Parse(way));
    }
}
