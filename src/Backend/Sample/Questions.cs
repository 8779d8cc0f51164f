using System.Globalization;

namespace Zorvishek.Backend.Sample;

/// <param name="Place">The age from which it is asked, or the number of the film that it is about.</param>
/// <param name="Text">With the stresses that the narrator needs.</param>
/// <param name="Word">The word that calls for it: mostly the answer, sometimes its colour.</param>
public sealed record Question(int Place, string Text, Picture Right, IReadOnlyList<Picture> Wrong, string Word)
{
    /// <summary>Several questions may have the same text: "Что здесь красное?"</summary>
    public string Full => $"{Text} {Right.Word}";
}

/// <summary>Questions with one sure answer, from riddles.txt and tales.txt.</summary>
public sealed class Questions
{
    private readonly List<Question> _riddles;
    private readonly List<Question> _tales;

    public Questions(string folder, Pictures pictures)
    {
        _riddles = Read(Path.Combine(folder, "riddles.txt"), pictures);
        _tales = Read(Path.Combine(folder, "tales.txt"), pictures);
    }

    public Question[] AboutFilm(int film) => [.. _tales.Where(question => question.Place == film)];

    public Question Asked(string text) =>
        _riddles.Concat(_tales).FirstOrDefault(question => Plain(question.Text) == text || Plain(question.Full) == text)
        ?? throw new InvalidDataException($"Nobody has written the question «{text}».");

    /// <summary>Lessons name a question without its stresses.</summary>
    private static string Plain(string text) => text.Replace("+", "", StringComparison.Ordinal);

    private static List<Question> Read(string path, Pictures pictures)
    {
        var questions = new List<Question>();
        var place = 0;
        Picture[] answers = [];
        foreach (var line in File.ReadLines(path).Where(line => line != "" && line[0] != '#'))
        {
            if (char.IsDigit(line[0]))
            {
                var parts = line.Split(": ");
                place = int.Parse(parts[0], CultureInfo.InvariantCulture);
                answers = [.. parts[1].Split(", ").Select(pictures.Word)];
                continue;
            }
            var end = line.IndexOf('?', StringComparison.Ordinal) + 1;
            var answer = line[end..].Split('/', StringSplitOptions.TrimEntries);
            var right = pictures.Word(answer[0]);
            if (!answers.Contains(right))
                throw new InvalidDataException($"«{right.Word}» does not stand above «{line}».");
            var wrong = answers.Where(picture => !pictures.AreAlike(picture, right));
            questions.Add(new Question(place, line[..end], right, [.. wrong], answer[^1]));
        }
        return questions;
    }
}
