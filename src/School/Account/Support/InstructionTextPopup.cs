using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>An instruction to read.</summary>
public sealed class InstructionTextPopup : WindowBase
{
    public InstructionTextPopup(SceneLife life)
        : base(life, layout: "InstructionText") => Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();

    public void Open(InstructionData instruction)
    {
        Find<TextLabel>("Title").Text = instruction.Name;
        Find<TextLabel>("instructions_text").Text = instruction.Body;
        ShowSelf();
    }
}
