using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;

namespace Zorvishek.School;

/// <summary>Leads from one try-out page to the next. Each is a scene, so going round also tries the changes of scenes.</summary>
public sealed class TryOutPages : IHasContent
{
    public TryOutPages(Scenes scenes)
    {
        var layout = Layout.Load("TryOutPages");
        Content = layout.Root;
        foreach (var button in layout.Root.GetChildren().OfType<Button>())
            button.Click += (_, _) => scenes.Load(button.Id);
    }

    public Widget Content { get; }
}
