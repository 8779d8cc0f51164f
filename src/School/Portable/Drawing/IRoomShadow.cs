namespace Zorvishek.School.Portable;

/// <summary>Which cells of the ground belong to the room.</summary>
public interface IRoomShadow
{
    /// <summary>For a ground of this size, no cell of it in the room.</summary>
    void Initialize(int width, int height);

    /// <summary>Of the cells beyond the ground nothing is said.</summary>
    void SetRegion(int x, int y, int width, int height, float value);

    /// <summary>Shows what was set.</summary>
    void RenderShadowTexture();
}
