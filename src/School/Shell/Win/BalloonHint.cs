using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Stage;
using Zorvishek.Engine.Storage;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>Shows a child once that balloons can be popped: all grows dim but the balloons, and one is pointed at.</summary>
internal sealed class BalloonHint : Node
{
    private const string HintId = "PopBubble";
    private const float TransitionSeconds = 0.5f;
    private const float TapSeconds = 1.2f;
    private const float MaxTransitionValue = 0.5f;

    private readonly ISettings _settings;
    private readonly ICurrentCoreGetter<IChild> _currentChild;
    private readonly Widget _hintContent;
    private readonly IconNode _hand;
    private string? _key;

    /// <param name="hintContent">The dark, below the balloons.</param>
    public BalloonHint(ISettings settings, ICurrentCoreGetter<IChild> currentChild, Widget hintContent)
    {
        _hintContent = hintContent;
        _settings = settings;
        _currentChild = currentChild;
        Anchors = Anchors.Fill;
        (Active, CatchesPointer) = (false, false);
        _hand = Add(new IconNode("subjects/Sensory") { Size = new Vector2(190) });
    }

    /// <summary>False when there is nobody to show it to, or the child knows it.</summary>
    public bool Show(Node target)
    {
        if (_currentChild.Value is not { } child)
            return false;
        var key = $"{HintId}_{child.ID}";
        if (_settings.GetText(key) == "showed")
            return false;

        _key = key;
        Active = _hintContent.Visible = true;
        _ = Animate(TransitionSeconds, t => _hintContent.Opacity = t * MaxTransitionValue);
        var place = target.WorldPlace + new Vector2(60, -70);
        _hand.Repeat(
            TapSeconds,
            t =>
            {
                // comes, presses and goes back
                var away = MathF.Abs(MathF.Cos(t * MathF.PI));
                _hand.Place = place + new Vector2(70, -90) * away;
                _hand.Swell = 0.85f + 0.15f * away;
            },
            _hand
        );
        return true;
    }

    /// <summary>The child has popped one.</summary>
    public void Done()
    {
        if (_key is { } key)
            _settings.Set(key, "showed");
        Leave();
    }

    public void Leave()
    {
        _key = null;
        Active = _hintContent.Visible = false;
    }
}
