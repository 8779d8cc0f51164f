using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.WorkDesk;

/// <summary>A list of what the current child has learned in its course. Its back button leads to the choice of lists.</summary>
public abstract class LearnedList : WindowBase
{
    /// <summary>What has not come by then is missing in the list this time.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(10);

    private readonly ILoadWheel _wheel;
    private readonly TimeProvider _time;
    private readonly Widget _text;

    /// <param name="picture">Of <c>assets/pictures</c>.</param>
    /// <param name="nothing">What is said while the list is empty.</param>
    protected LearnedList(
        SceneLife life,
        ILoadWheel wheel,
        TimeProvider time,
        string title,
        string picture,
        string nothing
    )
        : base(life, layout: "LearnedList")
    {
        _wheel = wheel;
        _time = time;
        _text = Find<Panel>("text");
        Find<TextLabel>("_titleText").Text = title;
        Find<PictureBox>("_titleImage").Source = picture;
        Find<TextLabel>("_nothingText").Text = nothing;
        LeaveOnAppPause = true;
    }

    /// <summary>Where the child chose this list.</summary>
    public WindowBase? Choice { get; set; }

    protected RowList Items => Find<RowList>("_itemsParent");

    public override void BackButtonAction()
    {
        if (Choice is null)
            base.BackButtonAction();
        else
            SwitchPanel(Choice);
    }

    /// <summary>Else nothing lies over the cards that would catch their taps.</summary>
    protected void ShowText(bool isEmpty) => (_text.Visible, Items.Visible) = (isEmpty, !isEmpty);

    /// <summary>Has the missing records fetched, and then lists what there is.</summary>
    protected void List(Func<Task> fetch, Action show)
    {
        (_text.Visible, Items.Visible) = (false, false);
        Run(async sceneEnded =>
        {
            using (_wheel.ShowLoadWheel())
                await Task.WhenAny(fetch(), Task.Delay(s_patience, _time, sceneEnded));
            sceneEnded.ThrowIfCancellationRequested();
            if (IsContentActive)
                show();
        });
    }
}
