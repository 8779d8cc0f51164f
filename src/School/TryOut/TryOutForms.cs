using Myra.Graphics2D.UI;
using Zorvishek.Engine;

namespace Zorvishek.School;

/// <summary>Every control in every state, to be looked at and to be tried by hand and by tests.</summary>
public sealed class TryOutForms : IHasContent
{
    public TryOutForms()
    {
        var layout = Layout.Load("TryOut");
        Content = layout.Root;

        var count = 0;
        var counter = layout.Find<Label>("_counter");
        layout.Find<Button>("CountButton").Click += (_, _) => counter.Text = $"Нажато: {++count}";
    }

    public Widget Content { get; }
}
