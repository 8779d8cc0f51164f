using Xunit;
using Zorvishek.School.Editor;

namespace Zorvishek.School.Tests.Editor;

public class TableTests
{
    private sealed record Lesson(int Week, string? Name);

    [Fact]
    public void FiltersFindWhatAPlainSearchFinds()
    {
        var random = new Random(5);
        var (table, lessons) = Make(Enumerable.Range(0, 400).Select(_ => new Lesson(random.Next(-20, 300), Word())));
        string[] filters = ["", ""];
        for (var i = 0; i < 300; i++)
        {
            var column = random.Next(2);
            filters[column] = random.Next(3) switch
            {
                0 => "",
                1 => $"{random.Next(30)}",
                _ => Word() is { Length: > 2 } word ? word[..2] : "ё",
            };
            table.SetFilter(column, filters[column]);

            var expected = lessons.Where(lesson =>
                Matches($"{lesson.Week}", filters[0]) && Matches(lesson.Name, filters[1])
            );
            Assert.Equal(expected, Seen(table));
        }

        string? Word() =>
            random.Next(10) == 0
                ? null
                : string.Concat(Enumerable.Range(0, random.Next(1, 9)).Select(_ => "аАёЁжЖйЙ -1"[random.Next(11)]));

        static bool Matches(string? value, string filter) =>
            filter.Length == 0 || value?.Contains(filter, StringComparison.CurrentCultureIgnoreCase) == true;
    }

    [Fact]
    public void RowsComeAndGoUnderAFilter()
    {
        var (table, lessons) = Make([new(1, "Лес"), new(2, "Море"), new(3, "Леса")]);
        table.SetFilter(1, "лес");
        table.SetFilter(7, "лес"); // no such column
        table.AddRow(new(4, "Горы")); // seen until the next filter
        Assert.Equal([1, 3, 4], Seen(table).Select(lesson => lesson.Week));

        table.RemoveRow(lessons[0]);
        Assert.Equal([3, 4], Seen(table).Select(lesson => lesson.Week));
        Assert.Null(table.GetMainCell(2));

        table.Clear();
        table.AddRow(lessons[1]);
        table.SetFilter(0, "");
        Assert.Equal(lessons[1], table.GetMainCell(0));
    }

    private static (Table<Lesson>, List<Lesson>) Make(IEnumerable<Lesson> lessons)
    {
        var table = new Table<Lesson>(lesson => lesson.Week, lesson => lesson.Name);
        List<Lesson> all = [.. lessons];
        all.ForEach(table.AddRow);
        return (table, all);
    }

    private static IEnumerable<Lesson> Seen(Table<Lesson> table) =>
        table.FilteredIntCells.Select((_, row) => table.GetMainCell(row)!);
}
