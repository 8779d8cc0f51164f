using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.World;
using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>The room on the screen, its buttons, the pets' feed, and a cloud over each living thing that needs something.</summary>
public sealed class RoomUI : IRoomUI, IHasContent, IFrameStep
{
    private readonly IRoomLife _life;
    private readonly RoomTools _tools;
    private readonly IChannelUI_Effects _effects;
    private readonly WorldCamera _camera;
    private readonly Panel _buttons;
    private readonly Panel _clouds;
    private readonly PressButton _exitButton;
    private readonly PressButton _storeButton;
    private readonly Dictionary<RoomLifeType, UIPetAvatar> _avatars;
    private readonly List<RoomCloudButton> _cloudButtons = [];

    public RoomUI(WorldView view, IRoomLife life, RoomTools tools, IChannelUI_Effects effects, Lazy<IRoomMiniGame> game)
    {
        (_life, _tools, _effects, _camera) = (life, tools, effects, view.Camera);
        var layout = Layout.Load("Room");
        Content = layout.Root;
        layout.Find<Panel>("World").Widgets.Add(view);
        _clouds = layout.Find<Panel>("Clouds");
        _buttons = layout.Find<Panel>("Buttons");
        _exitButton = layout.Find<PressButton>("ExitButton");
        _exitButton.Click += (_, _) => game.Value.Exit();
        _storeButton = layout.Find<PressButton>("StoreButton");
        _storeButton.Click += (_, _) => game.Value.OpenStore();
        _avatars = new()
        {
            [RoomLifeType.Dog] = new(life, "york"),
            [RoomLifeType.Cat] = new(life, "cat"),
            [RoomLifeType.Bird] = new(life, "chik"),
            [RoomLifeType.Fish] = new(life, "fish"),
        };
        foreach (var avatar in _avatars.Values)
            layout.Find<VerticalStackPanel>("Avatars").Widgets.Add(avatar.Content);
    }

    public Widget Content { get; }

    public Widget StoreButton => _storeButton;
    public Widget ExitButton => _exitButton;

    /// <summary>They stay while a thing is placed.</summary>
    public IReadOnlyList<Widget> Buttons => [_exitButton, _storeButton];

    public void SetStoreButtonInteractable(bool value) => _storeButton.Enabled = value;

    public void SetExitButtonInteractable(bool value) => _exitButton.Enabled = value;

    public void Show() => _buttons.Visible = true;

    public void Hide() => _buttons.Visible = false;

    public void UpdateLifeObjects()
    {
        Logger.Log("<color=yellow>Update Life Objects started</color>");
        var shown = 0;
        if (!_tools.IsPlacing())
        {
            foreach (var avatar in _avatars.Values)
                avatar.Content.Visible = false;
            foreach (var living in _life.GetAllObjects())
                shown += Offer(living, shown) ? 1 : 0;
        }
        foreach (var cloud in _cloudButtons.Skip(shown))
            cloud.Content.Visible = false;
    }

    void IFrameStep.OnFrame()
    {
        foreach (var cloud in _cloudButtons)
            cloud.Follow(_camera, _clouds.Bounds.Size);
    }

    private bool Offer(IRoomObjectLife living, int place)
    {
        if (living.GetRoomObject() is not { } thing || !thing.IsOnGrid())
            return false;
        if (_avatars.TryGetValue(living.GetLifeType(), out var avatar))
            avatar.Setup(living.GetLifeType());
        if (living.GetInteraction() is not { } interaction)
            return false;

        interaction.SetInteraction();
        if (place == _cloudButtons.Count)
        {
            _cloudButtons.Add(new RoomCloudButton());
            _clouds.Widgets.Add(_cloudButtons[^1].Content);
        }
        var cloud = _cloudButtons[place];
        if (!cloud.Content.Visible)
            _effects.Play(UI_Effects.General_13_10);
        cloud.Show(interaction, thing);
        return true;
    }
}
