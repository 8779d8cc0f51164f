using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Pictures;
using Zorvishek.School.Core;

namespace Zorvishek.School.WorkDesk;

/// <summary>One lesson of an additional programme, a stop on its rainbow.</summary>
internal sealed class AdditionalLessonLable
{
    private const int NameWidth = 288;

    private readonly PictureBox _mainImage;

    /// <param name="isNext">The child's next step: the rabbit waits there.</param>
    public AdditionalLessonLable(ILesson? lesson, bool isNext, Action<ILesson?> onClickAction)
    {
        var layout = Layout.Load("AdditionalLesson");
        Content = layout.Root;
        var isLocked = lesson is not { IsLockedByProgress: false };
        var isDone = lesson is { IsCompleted: true };
        layout.Find<PictureBox>("disc").Source =
            isLocked ? "stop-locked"
            : isNext ? "stop-next"
            : isDone ? "stop-done"
            : "stop-open";
        layout.Find<PictureBox>("glow").Visible = layout.Find<PictureBox>("rabbit").Visible = isNext;
        layout.Find<PictureBox>("lockImage").Visible = isLocked;
        layout.Find<PictureBox>("lessonCompletedImage").Visible =
            isDone && lesson!.CompletedGames.TrueForAll(status => ((MiniGameStatus)status).IsCompleted);
        layout.Find<PressButton>("myButton").Click += (_, _) => onClickAction(lesson);

        _mainImage = layout.Find<PictureBox>("mainImage");
        _mainImage.Grey = isLocked;
        _mainImage.Opacity = isLocked ? 0.42f : 1;
        var name = layout.Find<TextLabel>("lableTxt");
        name.SetStyle(isLocked ? "caption-locked" : "caption");
        name.Text = lesson?.Name ?? "Закрыто";
        name.FitOrCut(new Point(NameWidth, 80), 28, 24);
        if (lesson is not null)
            Content.Id = $"lesson-{lesson.ID}";
    }

    public Widget Content { get; }

    /// <summary>Without one there is a book.</summary>
    public Picture? Picture
    {
        set => _mainImage.Picture = value;
    }
}
