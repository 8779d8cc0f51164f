using Zorvishek.Engine.Frames;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;

namespace Zorvishek.School.Room;

/// <summary>Opens the room as soon as its scene stands.</summary>
public sealed class RoomStart(RoomOpening opening, IRoomStore store, SceneLife life) : IStarted
{
    public void OnStarted() =>
        life.Run(async ended =>
        {
            Logger.Log("RoomStart - Start");
            await store.LoadPrototypes(ended);
            await opening.Play();
        });
}
