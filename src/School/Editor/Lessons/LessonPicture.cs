using System.Globalization;
using Zorvishek.Engine.Scenes;
using Zorvishek.Records;
using Zorvishek.School.LocalStore;

namespace Zorvishek.School.Editor;

/// <summary>The library's picture that a record names by its id. Staff choose another one, or none.</summary>
internal sealed class LessonPicture
{
    private readonly PictureField _field;
    private readonly ContentDataRepository _content;
    private readonly SceneLife _life;
    private TextureData? _shown;

    /// <param name="tags">To search the library by.</param>
    public LessonPicture(
        PictureField field,
        ContentDataRepository content,
        Lazy<ImageBrowserView> browser,
        SceneLife life,
        params IReadOnlyList<string> tags
    )
    {
        (_field, _content, _life) = (field, content, life);
        field.OnClick = () =>
            life.Run(async _ =>
            {
                var asked = Turn;
                if (await browser.Value.Pick(tags) is { ID: > 0 } picture && asked == Turn)
                    Choose(picture);
            });
    }

    /// <summary>By staff.</summary>
    public event Action? Chosen;

    /// <summary>As records hold it: empty for none.</summary>
    public string Id { get; private set; } = "";

    /// <summary>The picture's file; none before it has come.</summary>
    public byte[]? File => _shown?.data;

    /// <summary>Of the record that is shown: what comes for another one is too late.</summary>
    private int Turn { get; set; }

    public void AllowNone()
    {
        _field.IsOptional = true;
        _field.OnRemove = () => Choose(null);
    }

    public void Show(string? id)
    {
        var turn = ++Turn;
        Take(null);
        Id = id ?? "";
        _field.Visible = id is not null;
        if (!int.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out var number) || number == 0)
            return;
        _life.Run(async _ =>
        {
            if (await _content.GetByID<TextureData>(number) is { } picture && turn == Turn && Id == id)
                Take(picture);
        });
    }

    private void Choose(TextureData? picture)
    {
        Take(picture);
        Chosen?.Invoke();
    }

    private void Take(TextureData? picture)
    {
        Id = picture is null ? "" : $"{picture.ID}";
        _shown = picture;
        _field.Show(picture);
    }
}
