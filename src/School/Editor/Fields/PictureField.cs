/*
 * Draws one picture slot in layers: a plus, the picture over it, and a cross at the corner outside
 * the button. Show puts the record's picture at once if it is decoded, otherwise it clears the
 * view and loads the picture in the background. A change of picture or of OnRemove runs through
 * ShowCross, which decides on the cross. Presses only call OnClick and OnRemove; the owner changes
 * the record and calls Show again.
 */
using Myra.Graphics2D;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Records;
using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>
/// A picture of the record that is edited: a press chooses another one, the cross takes it away. Without a picture it
/// shows a plus.
/// </summary>
public sealed class PictureField : ColumnPanel
{
    /// <summary>So far the cross hangs over the corner.</summary>
    private const int Overhang = 10;

    private readonly TextLabel _label = new("staff-second") { Visible = false };
    private readonly PictureBox _view = new()
    {
        HorizontalAlignment = HorizontalAlignment.Stretch,
        VerticalAlignment = VerticalAlignment.Stretch,
    };
    private readonly PictureBox _plus = new()
    {
        Source = "icon-plus",
        Width = 32,
        Height = 32,
        Color = Palette.Disabled,
        HorizontalAlignment = HorizontalAlignment.Center,
        VerticalAlignment = VerticalAlignment.Center,
    };
    private readonly PressButton _cross = new("round-white")
    {
        Id = "CrossButton",
        Icon = "icon-close",
        Size = 36,
        HorizontalAlignment = HorizontalAlignment.Right,
        VerticalAlignment = VerticalAlignment.Top,
        Visible = false,
    };
    /// <summary>
    /// The record asked for last; a load that ends later compares its own record with it.
    /// </summary>
    private TextureData? _shown;

    public PictureField()
    {
        Spacing = 4;
        var content = new Panel();
        content.Widgets.Add(_plus);
        content.Widgets.Add(_view);
        Face = new PressButton("staff-picture")
        {
            Content = content,
            HorizontalAlignment = HorizontalAlignment.Stretch,
            Height = 120,
        };
        var field = new Panel();
        field.Widgets.Add(Face);
        field.Widgets.Add(_cross);
        Widgets.Add(_label);
        Widgets.Add(field);
        Face.Click += (_, _) => OnClick?.Invoke();
        _cross.Click += (_, _) => OnRemove?.Invoke();
    }

    public PressButton Face { get; }

    public Action? OnClick { get; set; }

    /// <summary>Without it there is no cross.</summary>
    public Action? OnRemove
    {
        get;
        set
        {
            field = value;
            ShowCross();
            // The margin at the top and right lets the cross, which sits in the panel's corner,
            // stick out over the face by Overhang. Without a handler no room is kept for it.
            Face.Margin = value is null ? default : new Thickness(0, Overhang, Overhang, 0);
        }
    }

    /// <summary>The cross takes away the picture alone, so there is none without one.</summary>
    public bool IsOptional { get; set; }

    public string? Label
    {
        get => _label.Text;
        set
        {
            _label.Text = value;
            _label.Visible = !string.IsNullOrEmpty(value);
        }
    }

    public int FaceHeight
    {
        get => Face.Height ?? 0;
        set => Face.Height = value;
    }

    /// <summary>Shown while the record has no picture of its own.</summary>
    public Engine.Pictures.Picture? Fallback { get; set; }

    public void Show(TextureData? record)
    {
        _shown = record;
        // A null record or empty data needs no decoding and counts as ready. A decoded picture
        // that was destroyed does not, and is prepared again.
        var isReady = record is not { data.Length: > 0 } || record.Decoded is { IsDestroyed: false };
        // Null while loading brings up the fallback or the plus, so the previous record's picture
        // does not linger.
        Put(isReady ? record?.Texture : null);
        if (!isReady)
            Load(record!).Unawaited();
    }

    private async Task Load(TextureData record)
    {
        var picture = await record.Prepare();
        // The field may have been given another record during the wait, for instance when FormRows
        // reuses it; the late picture must not replace the newer one.
        if (_shown == record)
            Put(picture);
    }

    private void Put(Engine.Pictures.Picture? picture)
    {
        // Fallback is read only here, so it has to be set before Show.
        _view.Picture = picture ?? Fallback;
        _plus.Visible = _view.Picture is null;
        ShowCross();
    }

    /// <summary>
    /// With IsOptional false an empty field keeps its cross, as in CountedPictures, where OnRemove
    /// passes on the place and not the picture.
    /// </summary>
    private void ShowCross() => _cross.Visible = OnRemove is not null && (!IsOptional || _view.Picture is not null);
}
