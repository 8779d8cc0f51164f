namespace Zorvishek.School.Room;

/// <summary>The pictures of what living things need, as names of <c>assets/pictures</c>.</summary>
public static class RoomResources
{
    public static string BroomSprite => FindSprite("broom");

    public static string FindSprite(string name) => "room/" + name;
}
