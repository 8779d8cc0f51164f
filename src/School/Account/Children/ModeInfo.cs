using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;

namespace Zorvishek.School.Account;

/// <summary>Whether the games of a lesson open one after the other.</summary>
public sealed class ModeInfo : WindowBase
{
    private const string EasyText =
        "Данный режим позволяет в пределах программы обучения на один месяц просматривать уроки и выполнять задания в "
        + "произвольном порядке.\n<b>Плюсы:</b> ребёнку более комфортна возможность свободного выбора и отсутствие "
        + "дополнительных правил.\n<b>Особенности:</b> часть учебного материала может быть пропущена или не закреплена "
        + "выполнением заданий.";

    private const string SerialText =
        "Предполагает последовательный просмотр уроков и выполнение заданий в установленном программой порядке.\n"
        + "<b>Плюсы:</b> ребёнок просмотрит максимум уроков и выполнит максимум заданий, усвоит и закрепит полученные "
        + "знания, а также будет практиковать системность, дисциплину и преодоление задач при достижении результата.\n"
        + "<b>Особенности:</b> чтобы у ребёнка не ослабевал интерес, если что-то не будет получаться, мы добавили "
        + "возможность перейти к следующему заданию, как в случае успешного выполнения, так и в случае трёх неудачных "
        + "попыток. Тем не менее, рекомендуем Вам поддерживать ребёнка в том, что у него всё получится, пусть пробует "
        + "ещё. В случае необходимости - немного помогите, задавая наводящие вопросы. Опыт маленьких побед будет очень "
        + "полезен малышу!";

    private readonly ICurrentCoreGetter<IChild> _currentChild;
    private readonly RadioButton _easyToggle;
    private readonly RadioButton _serialToggle;
    private readonly TextLabel _text;

    public ModeInfo(SceneLife life, ICurrentCoreGetter<IChild> currentChild)
        : base(life, layout: "ModeInfo")
    {
        _currentChild = currentChild;
        _easyToggle = Find<RadioButton>("_easyToggle");
        _serialToggle = Find<RadioButton>("_serialToggle");
        _text = Find<TextLabel>("_modeText");
        _easyToggle.Click += (_, _) => ChangeMode(isEasy: true);
        _serialToggle.Click += (_, _) => ChangeMode(isEasy: false);
        Find<PressButton>("ConfirmButton").Click += (_, _) => Run(_ => ApplyModel());
        Find<PressButton>("CloseButton").Click += (_, _) => LeavePanel();
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        ChangeMode(_currentChild.Value?.Study_mode == StudyMode.Easy);
    }

    private void ChangeMode(bool isEasy)
    {
        (isEasy ? _easyToggle : _serialToggle).IsPressed = true;
        _text.Text = isEasy ? EasyText : SerialText;
    }

    private async Task ApplyModel()
    {
        if (_currentChild.Value is not { } child)
            return;

        var mode = _easyToggle.IsPressed ? StudyMode.Easy : StudyMode.Serial;
        if (await child.UpdateInfo(child.Info with { StudyMode = mode }))
            LeavePanel();
    }
}
