namespace Zorvishek.Backend.Content;

/// <summary>Records that are drawn when somebody first asks for them.</summary>
public interface IDrawings
{
    /// <summary>Finishes those among the wanted records that are still to be drawn.</summary>
    void Draw(IEnumerable<int> ids);

    /// <summary>Finishes what staff's lessons use: a later version may not know any more how to draw it.</summary>
    void DrawForStaff();
}
