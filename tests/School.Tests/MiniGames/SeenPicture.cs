using Zorvishek.Engine.Pictures;
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.Tests.MiniGames;

/// <summary>The smallest picture that can be shown: games leave out what nobody can see.</summary>
internal static class SeenPicture
{
    public static TextureData Of(int id) => new() { ID = id, Texture = new Picture(new Pixels(1, 1)) };
}
