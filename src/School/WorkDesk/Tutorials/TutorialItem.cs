using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Records;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>One page of the tutorials.</summary>
public sealed class TutorialItem
{
    private readonly TutorialData _tutorial;
    private readonly PictureBox _mainImage;
    private readonly TextLabel _titleText;

    public TutorialItem(TutorialData tutorial)
    {
        _tutorial = tutorial;
        var layout = Layout.Load("TutorialItem");
        Content = layout.Root;
        _mainImage = layout.Find<PictureBox>("mainImage");
        _titleText = layout.Find<TextLabel>("titleText");
        _titleText.Text = tutorial.Title;
    }

    public Widget Content { get; }

    public async Task LoadTexture(IContentLoader content)
    {
        var record = await content.Load(_tutorial.GameDataId) as TextureData;
        _mainImage.Picture = record is null ? null : await record.Prepare();
        _titleText.Visible = _mainImage.Picture is null; // the header says it, too
    }
}
