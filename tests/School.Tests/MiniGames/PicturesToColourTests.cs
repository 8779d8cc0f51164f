using Microsoft.Xna.Framework;
using Xunit;
using Zorvishek.Backend.Sample;
using Zorvishek.Backend.Sample.Drawings;
using Zorvishek.Backend.Sample.Kinds;
using Zorvishek.Backend.Storage;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.Records.Graphs;
using Zorvishek.School.Core;
using Zorvishek.School.Drawing;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Programme;
using Zorvishek.School.Tests.Programme;

namespace Zorvishek.School.Tests.MiniGames;

/// <summary>
/// Each picture of the programme, painted with the brush that a child finds in its hand. It follows every border with the
/// middle of the brush, so half of it goes over.
/// </summary>
public sealed class PicturesToColourTests
{
    private static readonly string s_sample = new BackendOptions { DataFolder = "" }.SampleFolder;
    private static readonly Tasks s_tasks = new(s_sample);
    private static readonly Art s_art = new(s_sample);

    public static TheoryData<string> Words => [.. s_tasks.Table("tasks/colouring").Select(cells => cells[3])];

    [Theory]
    [MemberData(nameof(Words))]
    public void OnlyAGoodPictureWins(string word)
    {
        var game = GameOf(word);
        using var play = new PlayedLesson(GameResultTests.OfGames(2), game);
        var sheet = new Sheet();
        game.SetDrawController(sheet);
        play.Open(0).Reset();
        var hand = new Hand(sheet, game.CorrectImage!.Texture!.Pixels);
        var palette = game.Colors!.ConvertAll(color => color.ToColor());

        hand.Scribble(palette[0]);
        Check("a scribble", isWin: false);
        game.AttemptsCount = 0;
        game.Reset(); // a new sheet

        var fields = FieldsOf(game); // the smallest first
        if (word != "яблоко") // besides itself it has but a stem and a leaf
        {
            sheet.FillField(fields[^1]);
            Check("one tap on the largest field", isWin: false);
            game.AttemptsCount = 0;
            game.Reset();
        }

        var white = fields.Where((_, i) => (fields.Count - i) % 2 == 1).ToList();
        fields.Except(white).ToList().ForEach(field => hand.Paint(field, field.FieldColor));
        Check("half of it is white", isWin: false);

        var large = fields.Find(field => field.Points.Length >= fields.Sum(one => one.Points.Length) / 5)!;
        var wrong = palette[(palette.IndexOf(large.FieldColor) + 1) % palette.Count];
        white.ForEach(field => hand.Paint(field, field.FieldColor));
        hand.Paint(large, wrong);
        Check("a large field in a wrong colour", isWin: false);

        hand.Paint(large, large.FieldColor);
        Check("all as it should be", isWin: true);

        void Check(string drawing, bool isWin)
        {
            var attempts = game.AttemptsCount;
            game.CheckGameOver();
            play.Until(() => play.Progress.Stored.Count > 0 || game.AttemptsCount > attempts);
            Assert.Equal((drawing, isWin), (drawing, game.AttemptsCount == attempts));
            play.LetNarratorEnd(); // the child goes on with its drawing
        }
    }

    /// <summary>As the sample programme stores it.</summary>
    private static Coloring GameOf(string word)
    {
        var written = new ColouringGame().Make(
            new("раскрась", word, [], Age: 2, IsLate: false, null!, null!, s_tasks, _ => 0, new Random(1))
        );
        var stored = new GraphObject(written.ClassName);
        written.AddMembers(stored);
        var game = (Coloring)new RecordCodec(new(typeof(MiniGame).Assembly)).FromGraph(stored, id: 11).Record;
        var file = s_tasks.Table("tasks/colouring").Find(cells => cells[3] == word)![2];
        game.MaskImage = Picture("outline");
        game.CorrectImage = Picture("correct");
        return game;

        TextureData Picture(string name) =>
            new() { Texture = new(Pixels.DecodeSeen(s_art.Draw($"colouring/{file}/{name}"), out _)) };
    }

    private static List<Field> FieldsOf(Coloring game)
    {
        var picture = game.CorrectImage!.Texture!.Pixels;
        var (outlines, background) = (game.MaskColor.ToColor(), game.BackgroundColor.ToColor());
        var fields = Vector2Utils.GetColorFields(
            picture,
            [outlines, background],
            outlines,
            minCount: 5,
            new Rectangle(0, 0, picture.Width, picture.Height)
        );
        return [.. fields.OrderBy(field => field.Points.Length)];
    }

    private sealed class Hand(Sheet sheet, Pixels picture)
    {
        private const int HalfBrush = 40;

        /// <summary>To and fro over the whole sheet, without lifting the hand.</summary>
        public void Scribble(Color color) =>
            Draw(
                [.. Enumerable.Range(0, 11).Select(i => new Vector2(i % 2 * picture.Width, i * 2 * HalfBrush))],
                color
            );

        public void Paint(Field field, Color color) => LinesThrough(field).ForEach(line => Draw(line, color));

        private void Draw(List<Vector2> corners, Color color)
        {
            sheet.Draw(corners, HalfBrush, color);
            sheet.Lift();
        }

        /// <summary>Row by row from border to border. Where a row is parted, another line begins.</summary>
        private List<List<Vector2>> LinesThrough(Field field)
        {
            var rows = field.Points.GroupBy(point => point / picture.Width).OrderBy(row => row.Key).ToList();
            List<List<Vector2>> lines = [];
            List<(int Left, int Right, List<Vector2> Line)> before = [];
            foreach (var row in rows.Where((_, i) => i % HalfBrush == 0 || i == rows.Count - 1))
            {
                List<(int, int, List<Vector2>)> now = [];
                foreach (var (left, right) in Runs([.. row.Select(point => point % picture.Width).Order()]))
                {
                    var next = before.FindIndex(run => run.Left <= right && left <= run.Right);
                    var line = next < 0 ? [] : before[next].Line;
                    if (next < 0)
                        lines.Add(line);
                    else
                        before.RemoveAt(next);
                    var isLeft = line.Count == 0 || line[^1].X < (left + right) / 2f;
                    line.Add(new(isLeft ? left : right, row.Key));
                    line.Add(new(isLeft ? right : left, row.Key));
                    now.Add((left, right, line));
                }
                before = now;
            }
            return lines;
        }

        private static IEnumerable<(int Left, int Right)> Runs(int[] row)
        {
            var left = row[0];
            for (var i = 1; i <= row.Length; i++)
            {
                if (i < row.Length && row[i] == row[i - 1] + 1)
                    continue;
                yield return (left, row[i - 1]);
                left = i < row.Length ? row[i] : 0;
            }
        }
    }
}
