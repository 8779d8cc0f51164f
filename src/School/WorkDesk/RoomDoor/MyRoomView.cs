using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>The way to the child's room.</summary>
public sealed class MyRoomView : IHasContent
{
    private static readonly string s_room = SceneNames.MyRoom.GetDescription();

    private readonly ApiService _api;
    private readonly IPopUp _popUp;
    private readonly IFadeLogic _fade;
    private readonly RoomLoadingTime _loadingTime;

    public MyRoomView(
        Scenes scenes,
        SwipeScreens swipeScreens,
        RemindCloud remindCloud,
        ApiService api,
        IPopUp popUp,
        IFadeLogic fade,
        RoomLoadingTime loadingTime
    )
    {
        _api = api;
        _popUp = popUp;
        _fade = fade;
        _loadingTime = loadingTime;
        var layout = Layout.Load("RoomDoor");
        Content = layout.Root;
        layout.Find<Panel>("Cloud").Widgets.Add(remindCloud.Cloud);
        RoomButton = layout.Find<PressButton>("RoomButton");
        RoomButton.Click += (_, _) => LoadRoomScene();
        if (scenes.Has(s_room))
            swipeScreens.ObjectsToHide.Add(Content);
        else
            Content.Visible = false;
    }

    public Widget Content { get; }
    public PressButton RoomButton { get; }

    private void LoadRoomScene()
    {
        if (!_api.IsNetworkAvailable)
        {
            _popUp.ShowNoNetwork();
            return;
        }

        AmplitudeService.LogEvent("Open_Room");
        _loadingTime.StartLoadingTime();
        _fade.LoadLevel(s_room).Unawaited();
    }
}
