namespace Zorvishek.School.Shell;

/// <summary>What lies above the scenes, from below.</summary>
public static class LayerOrder
{
    public const int Video = 300;
    public const int Curtain = 400;
    public const int Wheel = 450;
    public const int PopUp = 500;
    public const int Console = 900;
}
