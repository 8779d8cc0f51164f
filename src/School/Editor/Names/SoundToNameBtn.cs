using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>One tone of a name, and which recording it has.</summary>
public sealed class SoundToNameBtn : Panel
{
    private readonly Layout _layout = Layout.Load("SoundToName");

    public SoundToNameBtn(NameVariants tone, Action<NameVariants> edit)
    {
        Widgets.Add(_layout.Root);
        _layout.Find<TextLabel>("NameTypeTitle").Text = $"{tone}";
        var button = _layout.Find<PressButton>("EditBtn");
        button.Id = $"Edit{tone}";
        button.Click += (_, _) => edit(tone);
    }

    public void SetSound(VoiceItem sound)
    {
        _layout.Find<TextLabel>("ID").Text = sound.IsBlank ? "" : $"{sound.ID}";
        _layout.Find<TextLabel>("Name").Text = sound.IsBlank ? "Звук не назначен" : sound.Name;
    }
}
