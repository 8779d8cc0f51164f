using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.WorkDesk;

/// <summary>One programme: its picture on a cloud. The rabbit stands at the one that the child is in.</summary>
internal sealed class AdditionalCourseLable
{
    private readonly Widget _top_rabbitImage;
    private readonly Widget _bottom_rabbitImage;
    private readonly bool _isUpper;

    /// <param name="isUpper">In the upper row: the rabbit stands below, in the middle of the screen.</param>
    public AdditionalCourseLable(
        AdditionalProgram product,
        bool isCurrent,
        string cloud,
        bool isUpper,
        Action<AdditionalProgram> clickAction
    )
    {
        Product = product;
        _isUpper = isUpper;
        var layout = Layout.Load("AdditionalCourse");
        Content = layout.Root;
        Content.Id = $"programme-{product.Id}";
        _top_rabbitImage = layout.Find<PictureBox>("top_rabbitImage");
        _bottom_rabbitImage = layout.Find<PictureBox>("bottom_rabbitImage");
        layout.Find<PictureBox>("cloudImage").Source = cloud;
        layout.Find<PictureBox>("mainImage").Picture = product.ImageData?.Texture;
        var name = layout.Find<TextLabel>("lableTxt");
        name.Text = product.Name;
        name.FitOrCut(new(360, 100), 44, 38, 32, 28);
        layout.Find<PressButton>("myButton").Click += (_, _) => clickAction(Product);
        SetCurrentRabbitOnPlane(isCurrent);
    }

    public AdditionalProgram Product { get; }
    public Widget Content { get; }

    public void SetCurrentRabbitOnPlane(bool isCurrent)
    {
        _bottom_rabbitImage.Visible = isCurrent && _isUpper;
        _top_rabbitImage.Visible = isCurrent && !_isUpper;
    }
}
