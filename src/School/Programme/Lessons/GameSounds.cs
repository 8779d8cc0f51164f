/*
 * Picks the interface sound for a game event from the pair of game kind and action number, as a
 * plain lookup without state.
 */
using Zorvishek.School.Core;
using static Zorvishek.School.Core.GameType;
using static Zorvishek.School.Core.UI_Effects;

namespace Zorvishek.School.Programme;

/// <summary>The sound of each kind of game for what happens in it.</summary>
public static class GameSounds
{
    /// <summary>
    /// The same action number means something else in each kind, so both parts are needed. Pairs
    /// without an arm give null, which callers must expect: Game12 with 1 shares its sound with
    /// Game1, Game12 with 4 has an arm of its own, and Game1 with 4 gives null.
    /// </summary>
    public static UI_Effects? Of(GameType kind, int action) =>
        (kind, action) switch
        {
            (Game1 or Game12 or Game13, 0) => General_1_1,
            (Game1 or Game12 or Game13, 1) => General_10_2_2_7,
            (Game4, 0) => General_4_1,
            (Game4, 1) => General_4_0,
            (Game4, 5) => General_13_19,
            (Game5, 1) => General_5_0,
            (Game5, 2) => General_7_0,
            (Game6, 0) => General_6_2,
            (Game6, 1) => General_6_1,
            (Game6, 2) => General_6_0_8,
            (Game7, 0) => General_7_1,
            (Game7, 1) => General_7_2,
            (Game7, 2) => General_7_0,
            (Game9, 0) => General_9_3,
            (Game9, 1 or 2) => General_10_2_2_7,
            (Game10, 0) => General_10_2_3,
            (Game10, 1) => General_10_2_2_7,
            (Game10, 2) => General_10_2_0,
            (Game10, 3) => General_10_2_1,
            (Game12, 4) => General_10_1_2,
            _ => null,
        };
}
