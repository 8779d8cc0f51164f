namespace Zorvishek.School.WebApi;

/// <summary>Several requests that the server carries out together, with the last of them, or not at all.</summary>
public sealed class JointSave
{
    private int _parts;

    public string Id { get; } = $"{Guid.NewGuid():N}";

    internal void AddTo(Form form, bool isLast)
    {
        form.Add("save_id", Id);
        if (isLast)
            form.Add("save_parts", _parts);
        else
            form.Add("save_part", _parts++);
    }
}
