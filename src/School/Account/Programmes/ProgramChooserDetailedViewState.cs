/*
 * Shows one programme with a button for each of its topics and can change the current child to it.
 * OpenAndLoadInfo comes first, as it stores the programme that the topic buttons and ChangeProgram
 * read later. ChangeProgram asks the school, and only when that has succeeded does it close the
 * window, update the child and the user, and raise Changed, on which ProgramChooserViewState shows
 * the student's page.
 */
using Microsoft.Xna.Framework;
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>One programme and its subjects. Where it was opened to choose, the current child can change to it.</summary>
public sealed class ProgramChooserDetailedViewState : WindowBase
{
    private readonly ICurrentCoreGetter<IUser> _currentUser;
    private readonly ICurrentCoreGetter<IChild> _currentChild;
    private readonly ApiService _api;
    private readonly ILoadWheel _wheel;
    private readonly IPopUp _popUp;
    private readonly PressButton _actionButton;
    private AgeGroupsProgramsData _program = new();

    public ProgramChooserDetailedViewState(
        SceneLife life,
        ICurrentCoreGetter<IUser> currentUser,
        ICurrentCoreGetter<IChild> currentChild,
        ApiService api,
        ILoadWheel wheel,
        IPopUp popUp
    )
        : base(life, layout: "ProgramDetails")
    {
        _currentUser = currentUser;
        _currentChild = currentChild;
        _api = api;
        _wheel = wheel;
        _popUp = popUp;
        _actionButton = Find<PressButton>("Action_button");
        _actionButton.Click += (_, _) => Run(_ => ChangeProgram());
        Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();
    }

    /// <summary>The current child has changed its programme.</summary>
    public event Action? Changed;

    /// <param name="toChoose">Offers to change to it. A child's own programme is never offered.</param>
    public void OpenAndLoadInfo(AgeGroupsProgramsData program, bool toChoose)
    {
        _program = program;
        var title = Find<TextLabel>("Title");
        title.Text = $"Программа обучения для детей {program.Name.Replace("года", "лет")}";
        title.Fit(new Point(1180, 70), 48, 40, 34);
        // Compared as int?, so without a current child the left side is null and differs from the
        // Id. ChangeProgram therefore checks for a child once more.
        _actionButton.Visible = toChoose && (int?)_currentChild.Value?.AgeGroup != program.Id;

        var buttons = Find<Grid>("customButtons");
        buttons.Widgets.Clear();
        foreach (var (i, topic) in program.Topics.Index())
        {
            var button = Layout.Load("TopicButton");
            button.Find<PictureBox>("button_image").Source = SubjectPictures.Of(topic.Name);
            button.Find<TextLabel>("button_text").Text = topic.Name;
            var press = button.Find<PressButton>("Topic");
            // Each turn of the loop has its own i, so the handler keeps the index of its own
            // topic.
            press.Click += (_, _) => SetCategoryDescription(i);
            Grid.SetColumn(press, i % 2);
            // Two columns, filled row by row: the topic with index 3 stands in column 1 of row 1.
            Grid.SetRow(press, i / 2);
            buttons.Widgets.Add(press);
        }
        SetCategoryDescription(0);
        ShowSelf();
    }

    private void SetCategoryDescription(int index)
    {
        // A programme without topics gives null here instead of an exception, and below there is
        // then no button to mark.
        Find<TextLabel>("Category_Description_Text").Text = _program.Topics.ElementAtOrDefault(index)?.Description;
        // The grid holds just the buttons that OpenAndLoadInfo added, in the order of the topics,
        // so one index serves for both.
        PressButton[] buttons = [.. Find<Grid>("customButtons").Widgets.Cast<PressButton>()];
        if (buttons.Length > 0)
            buttons.Choose(index);
    }

    private async Task ChangeProgram()
    {
        if (_currentUser.Value is not { } user || _currentChild.Value is not { } child)
            return;

        using var turning = _wheel.ShowLoadWheel(); // a second tap would ask for it again
        try
        {
            var answer = await _api.ChildChangeProgram(child.ID, _program.Id);
            // Turns a refusal into an exception, so that it ends in the catch below like a lost
            // connection, and the child keeps its programme.
            answer.ThrowIfRefused();
        }
        catch (RequestException e)
        {
            _popUp.Show(
                e.IsRefused // without an answer the support could do no more than the parent
                    ? new("ОШИБКА", "Для смены возрастной группы обратитесь в тех. поддержку!")
                    : new("Изменение программы", "Не удалось связаться со школой. Попробуйте ещё раз.")
            );
            return;
        }

        LeavePanel();
        child.ChangeProgramName = null;
        // The child here follows only after the school has agreed. SetCurrentChild is awaited next
        // and Changed comes after it, so listeners find the new programme already set.
        child.SetAgeGroup((AgeGroup)_program.Id);
        await user.SetCurrentChild(child.ID, isProgramChanging: true);
        Changed?.Invoke();
        _popUp.Show(
            new(
                "Изменение программы",
                "Программа успешно изменена.\n"
                    + $"Действующая программа - для детей от {_program.StartingAge} до {_program.FinalAge} лет."
            )
        );
    }
}
