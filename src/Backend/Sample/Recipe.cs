namespace Zorvishek.Backend.Sample;

/// <summary>
/// The five games of a lesson, by its subject; a tale asks about its film. The first is about what the child surely knows, so that it begins with
/// a success; the last ones are about what is new.
/// </summary>
public static class Recipe
{
    private enum Subject
    {
        Environment = 1,
        ArtToEnvironment = 2,
        ArtToSensory = 4,
        Speech = 5,
        Erudite = 7,
        Mathematics = 9,
        WritingAndReading = 10,
    }

    public static IReadOnlyList<(string Word, string Text)> Of(
        int subject,
        LessonLine lesson,
        int age,
        Pictures pictures,
        Questions questions,
        Tasks tasks,
        Random random
    )
    {
        var words = lesson.Words;
        var (first, second, last) = (words[0], words[words.Count > 2 ? 1 : 0], words[^1]);
        if (questions.AboutFilm(lesson.Film) is { Length: >= 3 } tale)
        {
            random.Shuffle(tale);
            return
            [
                ("найди", first),
                ("вопрос", tale[0].Full),
                ("пары", ""),
                ("вопрос", tale[1].Full),
                ("вопрос", tale[2].Full),
            ];
        }
        return (Subject)subject switch
        {
            Subject.Environment =>
            [
                ("найди", first),
                ("пары", ""),
                ("найди", last),
                age < 3 ? ("такой же", second) : ("лишнее", ""),
                Riddle(last),
            ],
            Subject.ArtToEnvironment or Subject.ArtToSensory =>
            [
                ("такой же", first),
                Riddle(second, "найди"),
                ("пары", ""),
                words.LastOrDefault(CanBeColoured) is { } word ? ("раскрась", word) : ("такой же", last),
                ("найди", last),
            ],
            Subject.Speech => [("найди", first), Riddle(second), ("пары", ""), Riddle(last), Riddle(first)],
            Subject.Erudite => [("найди", first), ("лишнее", ""), Riddle(second), ("все", ""), Riddle(last)],
            Subject.Mathematics =>
            [
                Number(words[1]),
                ("сколько", $"{first} {Sum(words[^2])}"),
                ("пары", string.Join(", ", words.Skip(1).Select(Sum))),
                Number(last),
                ("сколько", $"{first} {Sum(last)}"),
            ],
            Subject.WritingAndReading => Letters(),
            _ => [("найди", first), Riddle(second), ("пары", ""), ("найди", last), Riddle(last)],
        };

        bool CanBeColoured(string word) => tasks.Table("tasks/colouring").Exists(cells => cells[3] == word);

        (string, string) Riddle(string word, string otherwise = "такой же") =>
            questions.About(word, age) is { Length: > 0 } found
                ? ("вопрос", found[random.Next(found.Length)].Full)
                : (otherwise, word);

        (string, string)[] Letters()
        {
            var known = pictures.ByLetter(age);
            var begin = words.Select(letter => known[letter[0]].Select(picture => picture.Word).ToArray()).ToArray();
            foreach (var shuffled in begin)
                random.Shuffle(shuffled);
            return
            [
                ("буква", begin[0][0]),
                ("буква", begin[1][0]),
                ("пары", string.Join(", ", begin.SelectMany(found => found.Take(3)))),
                ("обведи", words[^1]),
                ("буква", begin[^1][0]),
            ];
        }

        (string, string) Number(string number) =>
            number.Contains('+', StringComparison.Ordinal) ? ("плюс", number) : ("счёт", $"{first} {number}");
    }

    private static int Sum(string numbers) =>
        numbers.Split('+').Sum(number => int.Parse(number, System.Globalization.CultureInfo.InvariantCulture));
}
