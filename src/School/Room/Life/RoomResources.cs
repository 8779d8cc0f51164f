/*
 * Builds the names by which the room's pictures of needs and remedies are found: each property
 * passes a fixed short name to FindSprite, which puts the folder in front, so "mess" becomes
 * "room/mess". Nothing is loaded or checked here.
 */
namespace Zorvishek.School.Room;

/// <summary>The pictures of what living things need, as names of <c>assets/pictures</c>.</summary>
public static class RoomResources
{
    public static string PlaySprite => FindSprite("play");
    public static string DogFeedSprite => FindSprite("dog_feed");
    public static string CatFeedSprite => FindSprite("cat_feed");
    public static string BirdFeedSprite => FindSprite("bird_feed");
    public static string FishFeedSprite => FindSprite("fish_feed");
    public static string WaterFlowerSprite => FindSprite("water");
    public static string MessSprite => FindSprite("mess");
    public static string BroomSprite => FindSprite("broom");

    public static string FindSprite(string name) => "room/" + name;
}
