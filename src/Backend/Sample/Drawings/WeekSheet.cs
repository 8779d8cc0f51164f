using SkiaSharp;

namespace Zorvishek.Backend.Sample.Drawings;

/// <summary>All games of a week on one picture, as authors want to look them over.</summary>
public static class WeekSheet
{
    private const int Wide = 470;
    private const int High = 250;
    private const int Head = 46;
    private const int Margin = 14;
    private const float Thumb = 54;

    private static readonly SKColor Ink = SKColor.Parse("#35265E");

    public static byte[] Draw(string folder, int programme, int week)
    {
        var lessons = new WrittenProgramme(folder).Lessons(programme).Where(lesson => lesson.Week == week).ToList();
        using var bold = new SKFont(Typeface(900), 22);
        using var plain = new SKFont(Typeface(700), 18);
        using var small = new SKFont(Typeface(600), 13);
        using var ink = new SKPaint { Color = Ink, IsAntialias = true };
        using var white = new SKPaint { Color = SKColors.White, IsAntialias = true };
        using var sheet = Sheet.New(5 * Wide + Margin, lessons.Count * (High + Head) + Margin);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(SKColor.Parse("#EAE4FA"));
        var art = new Art(folder);
        foreach (var (row, lesson) in lessons.Index())
        {
            var top = row * (High + Head);
            var about = $"{lesson.Line.Name}  ·  {string.Join(", ", lesson.Line.Words)}  ·  film {lesson.Line.Film}";
            canvas.DrawText(
                $"{about}  ·  {lesson.Seconds / 60:0.0} min",
                Margin,
                top + 34,
                SKTextAlign.Left,
                bold,
                ink
            );
            foreach (var (column, game) in lesson.Games.Index())
            {
                var (left, y) = (column * Wide + Margin, top + Head + 26f);
                canvas.DrawRoundRect(left, top + Head, Wide - Margin, High - Margin / 2, 12, 12, white);
                Put(game.Tile, SKRect.Create(left + Wide - Margin - 50, top + Head + 4, 44, 44));
                foreach (var text in Lines(game.Game.Song is null ? game.Game.Task : game.Game.Title, plain))
                {
                    canvas.DrawText(text, left + 10, y, SKTextAlign.Left, plain, ink);
                    y += 23;
                }
                Parts(game, left + 10, y - 8);
            }
        }
        using var encoded = sheet.Encode(SKEncodedImageFormat.Png, 100);
        return encoded.ToArray();

        void Parts(LessonGame game, float left, float top)
        {
            var (x, y) = (left, top);
            foreach (var part in game.Game.Parts)
            {
                var size = part.Pictures.Count == 1 && game.Game.Parts.Count == 1 ? 150 : Thumb;
                if (x > left && x + part.Pictures.Count * size > left + Wide - 2 * Margin)
                    (x, y) = (left, y + size + 16);
                canvas.DrawText(part.Name, x, y + 12, SKTextAlign.Left, small, ink);
                foreach (var picture in part.Pictures)
                {
                    if (x + size > left + Wide - 2 * Margin)
                        (x, y) = (left, y + size);
                    Put(picture, SKRect.Create(x, y + 15, size - 3, size - 3));
                    x += size;
                }
                x += 16;
            }
        }

        void Put(Picture picture, SKRect place)
        {
            using var image = SKBitmap.Decode(art.Draw(picture.Drawing));
            var scale = Math.Min(place.Width / image.Width, place.Height / image.Height);
            var size = new SKSize(image.Width * scale, image.Height * scale);
            using var shown = SKImage.FromBitmap(image);
            canvas.DrawImage(
                shown,
                SKRect.Create(place.MidX - size.Width / 2, place.MidY - size.Height / 2, size.Width, size.Height),
                new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
            );
        }

        SKTypeface Typeface(int weight) =>
            SKTypeface.FromFile(Path.Combine(folder, "..", "assets", "fonts", $"Nunito-{weight}.ttf"));
    }

    private static IEnumerable<string> Lines(string text, SKFont font)
    {
        var line = "";
        foreach (var word in text.Split(' '))
        {
            if (font.MeasureText($"{line} {word}") > Wide - 90)
            {
                yield return line;
                line = "";
            }
            line += line == "" ? word : " " + word;
        }
        yield return line;
    }
}
