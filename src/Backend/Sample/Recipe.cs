namespace Zorvishek.Backend.Sample;

/// <summary>
/// The five games of a lesson that names none. It begins with what the child surely knows, says the new word before it
/// asks for it, and between two games of taps the hand drags or draws.
/// </summary>
public static class Recipe
{
    public static IReadOnlyList<(string Word, string Text)> Of(
        LessonLine lesson,
        int age,
        Pictures pictures,
        Questions questions,
        Tasks tasks,
        Random random
    )
    {
        var words = lesson.Words;
        var known = words.SkipLast(1).TakeLast(2).ToList();
        var tale = questions.AboutFilm(lesson.Film);
        random.Shuffle(tale);
        var (play, make) = Hands();
        return
        [
            tale.Length > 0 ? ("вопрос", Plain(tale[0].Full)) : ("найди", string.Join(", ", known)),
            play,
            ("это", words[^1]),
            make,
            random.Next(2) == 0 ? ("шарики", words[^1]) : ("пары", ""),
        ];

        // What fits the lesson best, else any picture that children like to make.
        ((string, string) Play, (string, string) Make) Hands()
        {
            var colouring = tasks.Table("tasks/colouring").Where(cells => IsFor(cells[0])).ToList();
            var jigsaws = tasks.Table("tasks/jigsaws");
            var colour = colouring.Find(cells => words.Contains(cells[3])) ?? colouring[random.Next(colouring.Count)];
            (string, string)[] play = [("тени", ""), ("ряд", ""), .. Fitting("sorting", "разложи")];
            (string, string)[] make =
            [
                ("раскрась", colour[3]),
                ("пазл", Plain(jigsaws[random.Next(jigsaws.Count)][1])),
                .. Fitting("lines", "линии"),
            ];
            return (play[random.Next(play.Length)], make[random.Next(make.Length)]);
        }

        IEnumerable<(string, string)> Fitting(string table, string word) =>
            tasks
                .Table("tasks/" + table)
                .Where(cells => IsFor(cells[0]) && words.Any(w => cells[2].Contains(w, StringComparison.Ordinal)))
                .Select(cells => (word, Plain(cells[1])));

        bool IsFor(string group) => group[0] - '0' <= Math.Min(4, age - 1);

        static string Plain(string task) => task.Replace("+", "", StringComparison.Ordinal);
    }
}
