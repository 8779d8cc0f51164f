using Xunit;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.School.Tests.WorkDesk;

public sealed class RoadRulesTests
{
    [Theory]
    [InlineData(19, 0)]
    [InlineData(20, 1)]
    [InlineData(99, 4)]
    [InlineData(100, 5)]
    [InlineData(101, 0)]
    public void ATestsScoreGivesStars(int percent, int stars) => Assert.Equal(stars, LessonLable.StarsForTest(percent));

    [Theory]
    [InlineData(false, new[] { 1, 3, 6, 9 })]
    [InlineData(true, new int[0])] // has given its mark already
    public void TheFamilyIsAskedForAMarkAfterSomeLessons(bool marked, int[] asked)
    {
        var values = new Dictionary<string, int>();
        var settings = new MemorySettings(values);
        var user = Stub.Of<ICurrentCoreGetter<IUser>>(("Value", Stub.Of<IUser>(("ID", 7), ("Marked", marked))));
        var counter = new CompletedLessonsCounter(settings, user);

        List<int> askedAfter = [];
        for (var lesson = 1; lesson <= 10; lesson++)
        {
            counter.Count();
            if (values.Remove("NeedShowRateApp_7"))
                askedAfter.Add(lesson);
        }

        Assert.Equal(asked, askedAfter);
    }

    private sealed class MemorySettings(Dictionary<string, int> values) : ISettings
    {
        public bool IsNew => false;

        public bool Has(string key) => values.ContainsKey(key);

        public int GetInt(string key, int missing = 0) => values.GetValueOrDefault(key, missing);

        public string GetText(string key, string missing = "") => missing;

        public void Set(string key, int value) => values[key] = value;

        public void Set(string key, string value) { }

        public void Delete(string key) => values.Remove(key);

        public void DeleteAll() => values.Clear();

        public void Flush() { }
    }
}
