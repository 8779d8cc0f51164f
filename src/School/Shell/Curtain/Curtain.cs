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
    private readonly CurtainPanel _content;
    private readonly Widget _left;
    private readonly Widget _right;
    private readonly PictureBox[] _cloth;
    private readonly Widget _rabbit;
    private float _closed;
    private bool _opens;

    public Curtain(Layers layers, WidgetMotions motions, SceneLife life)
    {
        _layers = layers;
        _motions = motions;
        _life = life;
        var layout = Layout.Load("Curtain");
        _content = layout.Find<CurtainPanel>("_content");
        _left = layout.Find<Panel>("_left");
        _right = layout.Find<Panel>("_right");
        _cloth = [layout.Find<PictureBox>("_leftCloth"), layout.Find<PictureBox>("_rightCloth")];
        _rabbit = layout.Find<Panel>("_rabbit");
        layers.Add("Curtain", LayerOrder.Curtain).Widgets.Add(_content);
    }

    public void Close()
    {
        _content.Visible = true;
        Move(1, ClosingSeconds);
    }

    public void Open() => Move(0, OpeningSeconds);

    private void Move(float to, float seconds)
    {
        var from = _closed;
        _opens = to < from;
        _life.Run(async ended =>
        {
            var arrived = await _motions.Run(_content, seconds, t => Place(float.Lerp(from, to, Ease.InOut(t))), ended);
            if (arrived)
                _content.Visible = to > 0;
        });
    }

    private void Place(float closed)
    {
        _closed = closed;
        _content.LetsThrough = _opens && closed < 0.5f;
        var half = _layers.Size.X / 2 + Overlap;
        (_left.Width, _right.Width) = (half, half);
        foreach (var cloth in _cloth)
            cloth.Width = half - Edge;
        var away = (int)MathF.Round((1 - closed) * half);
        (_left.Left, _right.Left) = (-away, away);
        _rabbit.Scale = new Vector2(Ease.Over(Math.Clamp(closed * 5 - 4, 0, 1)));
        _rabbit.Visible = closed > 0.8f;
    }
}
