namespace Zorvishek.School.MiniGames;

/// <summary>Where the balloons begin: in rows below the field, counted from its lower left corner.</summary>
public static class BalloonRows
{
    private const float FirstRow = -100;
    private const float Step = 175;

    /// <param name="width">Of the field.</param>
    /// <param name="shift">How far each balloon swings to both sides.</param>
    /// <param name="heightOf">The height of a balloon's picture.</param>
    public static void Place(
        IReadOnlyList<Balloon> balloons,
        float width,
        float shift,
        Func<Balloon, float> heightOf,
        Random random
    )
    {
        var (x, y, tallest) = (0f, FirstRow, 0f);
        foreach (var (index, balloon) in balloons.Index())
        {
            var radius = RadiusOf(balloon);
            var isNewRow = x > width;
            if (isNewRow)
                y -= tallest + random.Next(50, 100);
            else
                tallest = Math.Max(tallest, heightOf(balloon));
            if (isNewRow || x == 0)
                x = (width - Length(balloons, index, width, shift)) / 2 + shift + radius;

            balloon.horizontalStartPosition = x + radius;
            balloon.verticalStartPosition = index % 2 == 0 ? y - Step : y;
            x += 2 * (radius + shift);
        }
    }

    /// <summary>A guess at how long the row is that begins here.</summary>
    private static float Length(IReadOnlyList<Balloon> balloons, int first, float width, float shift)
    {
        var length = shift + RadiusOf(balloons[first]);
        for (var i = first + 1; i < balloons.Count && length < width; i++)
            length += 2 * shift + RadiusOf(balloons[i]);
        return length;
    }

    private static float RadiusOf(Balloon balloon) => balloon.size * Balloons.ballonStandartSize / 2;
}
