using Zorvishek.Engine.Forms;

namespace Zorvishek.School.Editor;

/// <summary>The number beside a slider.</summary>
public sealed class SliderTextField() : TextLabel("staff")
{
    public void SetNumber(float number) => Text = number.ToString("0.00");
}
