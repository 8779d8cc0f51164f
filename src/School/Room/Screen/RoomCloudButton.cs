using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.World;

namespace Zorvishek.School.Room;

/// <summary>Floats over a living thing and shows what it needs. A tap gives it.</summary>
public sealed class RoomCloudButton
{
    private readonly PictureBox _frame;
    private IRoomLifeInteraction? _interaction;
    private IRoomObject? _roomObject;

    public RoomCloudButton()
    {
        var layout = Layout.Load("RoomCloud");
        Content = layout.Root;
        Content.Visible = false;
        _frame = layout.Find<PictureBox>("Frame");
        ((PressButton)Content).Click += (_, _) => OnClick();
    }

    public Widget Content { get; }

    public void Show(IRoomLifeInteraction interaction, IRoomObject roomObject)
    {
        (_interaction, _roomObject) = (interaction, roomObject);
        _frame.Source = interaction.GetSprite();
        Content.Visible = true;
    }

    public void Follow(WorldCamera camera, Point canvas)
    {
        if (!Content.Visible)
            return;
        if (
            _roomObject?.GetTransform() is null
            || RoomObjectPrototypeUtility.FindCloudOrigin(_roomObject) is not { } origin
        )
        {
            Content.Visible = false;
            return;
        }
        // the tip of the cloud points at the thing
        var place = camera.ToCanvas(origin.GetWorldPosition(), canvas.ToVector2());
        (Content.Left, Content.Top) = ((int)place.X, -(int)place.Y - Content.Height!.Value / 2);
    }

    private void OnClick()
    {
        if (_interaction?.CanInteract() == true)
            _interaction.Interact();
    }
}
