/*
 * Tests FitNumbers of the games through one table: each row names a scene, a path to a number in
 * its sample game, and what three stored values have to become. The values are far too small, zero
 * and far too large, so a row shows both ends of a range and how zero is treated. Get and Set
 * reach the members by reflection, so a renamed field or property breaks its row only when the
 * test runs.
 */
using System.Collections;
using Xunit;
using Zorvishek.School.MiniGames;

namespace Zorvishek.School.Tests.MiniGames;

/// <summary>Numbers that staff once stored come into bounds inside which a child can see the game, and win it.</summary>
public sealed class NumberBoundsTests
{
    /// <summary>
    /// A number below the range does not always become its minimum. A GapSize of -7000 turns into
    /// 20 while 0 stays 0, and a PictureSize.X of -7000 turns into 860 while 0 becomes 300.
    /// </summary>
    [Theory]
    [InlineData("ChooseRightItems", "CongratulationsPause", 0, 0, 30)]
    [InlineData("Memory", "GapSize", 20, 0, 20)]
    [InlineData("MovingObjects", "ItemPlaces.X", -900, 0, 900)]
    [InlineData("MovingObjects", "ItemPlaces.Y", -520, 0, 390)]
    [InlineData("CollectWord", "distance", 20, 0, 20)]
    [InlineData("RestoreRow", "distance", 20, 0, 20)]
    [InlineData("RestoreRow", "ShowTime", 0, 0, 30)]
    [InlineData("RestoreCards", "ShowTime", 0, 0, 30)]
    [InlineData("Balloons", "balloons.size", 2, 2, 16)]
    [InlineData("Balloons", "rightBalloons.size", 2, 2, 16)]
    [InlineData("Balloons", "verticalSpeed", 0.5f, 0.5f, 10)]
    [InlineData("Balloons", "horizontalSpeed", 0, 0, 10)]
    [InlineData("Balloons", "horizontalShift", 0, 0, 300)]
    [InlineData("BuildConstruct", "TargetPlaces.X", -900, 0, 900)]
    [InlineData("BuildConstruct", "TargetPlaces.Y", -520, 0, 390)]
    [InlineData("BuildConstruct", "SnappingRange", 30, 30, 300)]
    [InlineData("BuildConstruct", "ElementScale", 26, 26, 203)] // as its pictures allow
    [InlineData("Karaoke", "KarNodes.startTime", 0, 0, 400)]
    [InlineData("Karaoke", "KarNodes.endTime", 0, 0, 400)]
    [InlineData("Karaoke", "FontSize", 20, 20, 200)]
    [InlineData("Coloring", "AutofillTreshold", 0.05f, 0.05f, 0.9f)]
    [InlineData("Coloring", "MaxBackgroundTreshold", 0.01f, 0.01f, 1)]
    [InlineData("DrawLetter", "MaxBackgroundTreshold", 0.02f, 0.02f, 0.8f)]
    [InlineData("PaintLetter", "MaxBackgroundTreshold", 0.02f, 0.02f, 0.8f)]
    [InlineData("CollectPuzzle", "PictureSize.X", 860, 300, 860)] // a size that is none becomes the usual one
    [InlineData("CollectPuzzle", "PictureSize.Y", 650, 200, 650)]
    [InlineData("CollectPuzzle", "SizeInQuad.X", 1, 1, 14)]
    [InlineData("CollectPuzzle", "SizeInQuad.Y", 1, 1, 10)]
    public void AStoredNumberComesInside(string scene, string name, float ofMinus7000, float of0, float of100000)
    {
        Assert.Equal((ofMinus7000, of0, of100000), (Fitted(-7000), Fitted(0), Fitted(100_000)));

        float Fitted(float stored)
        {
            // Each value gets a new sample, so one fitting can't influence the next.
            var game = GamesInstaller.Kinds.Single(kind => kind.SceneName == scene).Sample();
            object record = game;
            // Walks to the record that holds the number, taking the first item of a list:
            // "KarNodes.startTime" leads to the first node. The sample therefore needs at least
            // one item in such a list. Each record on the way must be a class, because reflection
            // would return a boxed copy of a struct and the number set on it would be lost.
            foreach (var member in name.Split('.').SkipLast(1))
                record = Get(record, member) is IList list ? list[0]! : Get(record, member);
            var last = name.Split('.')[^1];
            Set(record, last, stored);
            game.FitNumbers();
            return Convert.ToSingle(Get(record, last));
        }
    }

    private static object Get(object record, string member) =>
        (
            record.GetType().GetField(member)?.GetValue(record)
            ?? record.GetType().GetProperty(member)?.GetValue(record)
        )!;

    private static void Set(object record, string member, float number)
    {
        // The type comes from the member's present value, so the sample must already have one; for
        // a nullable number this gives the plain type that ChangeType can convert to.
        var value = Convert.ChangeType(number, Get(record, member).GetType());
        // The name belongs to a field or a property, and the call for the other kind finds null
        // and does nothing.
        record.GetType().GetField(member)?.SetValue(record, value);
        record.GetType().GetProperty(member)?.SetValue(record, value);
    }
}
