using Microsoft.Xna.Framework;
using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.MiniGames;

/// <summary>A sorting game to try without a lesson.</summary>
public static class MovingObjectsConfig
{
    private const string Task = "Фрукты положи к яблоку, а овощи к морковке!";
    private const float BoxY = 60;
    private const float StartY = -390;
    private const float InBox = 76;

    /// <summary>Where the disc on a box's front begins, in its pixels from the lower left corner.</summary>
    private static readonly Point s_disc = new(192, 60);

    private static readonly (string Label, string[] Things)[] s_boxes =
    [
        ("яблоко", ["банан", "груша", "виноград"]),
        ("морковь", ["огурец", "лук", "кукуруза"]),
    ];

    public static MovingObjects GetMiniGame()
    {
        var game = new MovingObjects(-1)
        {
            Title = "Разложи по местам",
            Description = Task,
            showReady = false,
            AllowWrongPlace = false,
            BoxSize = new(172, 172),
            ItemSize = new(140, 140),
            SoundHint = SampleContent.Speech(Task),
            CongratulationsPause = 2,
        };
        var pictures = SampleContent.Pictures(s_boxes.SelectMany(box => box.Things)).ToList();
        var things = pictures.Count;
        foreach (var (index, (label, words)) in s_boxes.Index())
        {
            game.Boxes.Add(
                new()
                {
                    BackImage = SampleContent.Asset("box-back", 100),
                    FrontImage = Front(label, 101 + index),
                    Items = pictures.FindAll(picture => words.Contains(picture.Name)),
                    Place = new(index == 0 ? -400 : 400, BoxY),
                }
            );
            game.InBoxPlaces!.Add(
                index + 1,
                [.. Enumerable.Range(0, things).Select(i => new Vector2store((i % words.Length - 1) * 110, InBox))]
            );
        }
        game.ItemPlaces =
        [
            .. Enumerable.Range(0, things).Select(i => new Vector2store((i - (things - 1) / 2f) * 280, StartY)),
        ];
        return game;
    }

    /// <summary>A box's front with a picture at half its size on the disc.</summary>
    private static TextureData Front(string label, int id)
    {
        var front = SampleContent.Asset("box-front", id);
        var picture = Pixels.Decode(SampleContent.Pictures(label).Single().data!);
        for (var y = 0; y < picture.Height / 2; y++)
        for (var x = 0; x < picture.Width / 2; x++)
        {
            ref var pixel = ref front.Texture!.Pixels[x + s_disc.X, y + s_disc.Y];
            pixel = new Color((Over(pixel, 0, 0) + Over(pixel, 1, 0) + Over(pixel, 0, 1) + Over(pixel, 1, 1)) / 4);

            Vector4 Over(Color below, int right, int up)
            {
                var colour = picture[2 * x + right, 2 * y + up];
                return Vector4.Lerp(below.ToVector4(), new(colour.ToVector3(), 1), colour.A / 255f);
            }
        }
        return front;
    }
}
