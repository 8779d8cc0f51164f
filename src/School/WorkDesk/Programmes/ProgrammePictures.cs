using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.WorkDesk;

/// <summary>Pictures of a screen, each loaded once and kept until all are freed.</summary>
internal sealed class ProgrammePictures(IContentLoader content)
{
    private readonly Dictionary<int, Task<TextureData?>> _pictures = [];

    /// <summary>When those that were asked for are there.</summary>
    public Task Loaded => Task.WhenAll(_pictures.Values);

    public Task<TextureData?> Get(int id) =>
        _pictures.TryGetValue(id, out var known) ? known : _pictures[id] = Load(id);

    /// <summary>Also those that are still on their way.</summary>
    public void Free()
    {
        foreach (var picture in _pictures.Values)
            Free(picture);
        _pictures.Clear();

        static async void Free(Task<TextureData?> picture) => (await picture)?.TryDestroyTexture();
    }

    private async Task<TextureData?> Load(int id)
    {
        if (await content.Load(id) is not TextureData picture)
            return null;
        await picture.Prepare();
        return picture;
    }
}
