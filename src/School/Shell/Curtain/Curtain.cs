using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;

namespace Zorvishek.School.Shell;

/// <summary>Two halves that meet in the middle, where the rabbit waits with the child.</summary>
public sealed class Curtain
{
    /// <summary>How far each half reaches beyond the middle, so that its waves leave no gap.</summary>
    private const int Overlap = 150;

    /// <summary>The width of the waves, less a little: cloth and waves must not part.</summary>
    private const int Edge = 298;

    private const float ClosingSeconds = 0.5f;
    private const float OpeningSeconds = 0.4f;

    private readonly Layers _layers;
    private readonly WidgetMotions _motions;
    private readonly SceneLife _life;
    private readonly Panel _content;
    private readonly Widget _left;
    private readonly Widget _right;
    private readonly PictureBox[] _cloth;
    private readonly Widget _rabbit;
    private float _closed;
    private Task _closing = Task.CompletedTask;
    private int _changes;

    public Curtain(Layers layers, WidgetMotions motions, SceneLife life)
    {
        _layers = layers;
        _motions = motions;
        _life = life;
        var layout = Layout.Load("Curtain");
        _content = layout.Find<Panel>("_content");
        _left = layout.Find<Panel>("_left");
        _right = layout.Find<Panel>("_right");
        _cloth = [layout.Find<PictureBox>("_leftCloth"), layout.Find<PictureBox>("_rightCloth")];
        _rabbit = layout.Find<Panel>("_rabbit");
        layers.Add("Curtain", LayerOrder.Curtain).Widgets.Add(_content);
    }

    /// <summary>The wheel brings a rabbit of its own.</summary>
    public bool HidesRabbit
    {
        get;
        set
        {
            field = value;
            ShowRabbit();
        }
    }

    public void Close()
    {
        _changes++;
        _content.Visible = true;
        _life.Run(ended => _closing = Move(1, ClosingSeconds, ended));
    }

    /// <summary>
    /// Once it has begun to close, it closes: the second tap of busy fingers is still on its way, and not meant for what
    /// appears behind.
    /// </summary>
    public void Open() =>
        _life.Run(async ended =>
        {
            var change = ++_changes;
            await _closing;
            if (change == _changes && await Move(0, OpeningSeconds, ended))
                _content.Visible = false;
        });

    /// <returns>False if another movement has taken over.</returns>
    private Task<bool> Move(float to, float seconds, CancellationToken ended)
    {
        var from = _closed;
        return _motions.Run(_content, seconds, t => Place(float.Lerp(from, to, Ease.InOut(t))), ended);
    }

    private void Place(float closed)
    {
        _closed = closed;
        var half = _layers.Size.X / 2 + Overlap;
        (_left.Width, _right.Width) = (half, half);
        foreach (var cloth in _cloth)
            cloth.Width = half - Edge;
        var away = (int)MathF.Round((1 - closed) * half);
        (_left.Left, _right.Left) = (-away, away);
        _rabbit.Scale = new Vector2(Ease.Over(Math.Clamp(closed * 5 - 4, 0, 1)));
        ShowRabbit();
    }

    private void ShowRabbit() => _rabbit.Visible = _closed > 0.8f && !HidesRabbit;
}
