using Myra.Graphics2D.UI;
using Zorvishek.Engine.Device;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;

namespace Zorvishek.School.Account;

/// <summary>
/// The meadow of the parents' first screens. Their panels stand beside the rabbit, on an upright phone below the
/// school's name.
/// </summary>
public sealed class SignInLand : IHasContent, IDisposable
{
    private readonly Layers _layers;
    private readonly Widget _title;
    private readonly Widget _rabbit;
    private readonly List<Widget> _panels = [];

    public SignInLand(Layers layers, IDevice device)
    {
        _layers = layers;
        var layout = Layout.Load("SignInLand");
        Content = layout.Root;
        _title = layout.Find<PictureBox>("_title");
        _rabbit = layout.Find<PictureBox>("_rabbit");
        layout.Find<TextLabel>("_version").Text = $"Школа зорвишек. Версия {device.ProgramVersion}";
        layers.Resized += Place;
        Place();
    }

    public Widget Content { get; }

    /// <summary>A phone was turned.</summary>
    public event Action? Turned;

    public bool IsUpright => _layers.Reference.Y > _layers.Reference.X;

    public void Add(Widget panel)
    {
        _panels.Add(panel);
        Place(panel);
    }

    public void Dispose() => _layers.Resized -= Place;

    private void Place()
    {
        _rabbit.Visible = !IsUpright;
        (_title.Left, _title.Top) = IsUpright ? (0, -720) : (-430, -290);
        _panels.ForEach(Place);
        Turned?.Invoke();
    }

    private void Place(Widget panel) => (panel.Left, panel.Top) = IsUpright ? (0, 150) : (490, 0);
}
