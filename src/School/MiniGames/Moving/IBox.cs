using Microsoft.Xna.Framework;

namespace Zorvishek.School.MiniGames;

/// <summary>A box on the screen, as the rules see it.</summary>
public interface IBox
{
    /// <summary>Its index on the board; 0 is the start area.</summary>
    int BoxId { get; }

    /// <summary>Where a picture comes to rest in it, in the units of the pictures.</summary>
    Vector2 TakePlace(int itemId);
}

/// <summary>A picture that the child drags, as the rules see it.</summary>
public interface IItem
{
    /// <summary>Its number among all pictures of the board.</summary>
    int ItemID { get; set; }

    /// <summary>The box in which it belongs; 0 for none.</summary>
    int BoxId { get; set; }

    /// <summary>Equal pictures share one record.</summary>
    int TextureId { get; }

    /// <summary>The box in which it lies.</summary>
    IBox? inBoxObj { get; set; }

    void ToStartPlace();
    void ToBoxPlace(Vector2 target, IBox box);

    /// <summary>All is judged, and this one lies where it does not belong.</summary>
    void ShowWrong();
}
