using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Shell;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>Instructions, questions with their answers, and what the programmes teach.</summary>
public sealed class HelpViewState : ParentsPage, IFoldingPage
{
    private readonly ApiService _api;
    private readonly AgeGroupsLoader _ageGroups;
    private readonly FullscreenVideoPopup _video;
    private readonly SiteLinks _site;
    private readonly IPopUp _popUp;
    private readonly InstructionTextPopup _instructionText;
    private readonly ProgramChooserDetailedViewState _choosedProgram;
    private readonly HelpButtonsSwitch _tabs;
    private readonly ColumnPanel _instructions;
    private readonly ColumnPanel _answers;

    public HelpViewState(
        SceneLife life,
        OpenPage open,
        ApiService api,
        AgeGroupsLoader ageGroups,
        FullscreenVideoPopup video,
        SiteLinks site,
        IPopUp popUp,
        InstructionTextPopup instructionText,
        ProgramChooserDetailedViewState choosedProgram
    )
        : base(life, open, layout: "Help")
    {
        _api = api;
        _ageGroups = ageGroups;
        _video = video;
        _site = site;
        _popUp = popUp;
        _instructionText = instructionText;
        _choosedProgram = choosedProgram;
        _instructions = Find<ColumnPanel>("TextContent");
        _answers = Find<ColumnPanel>("AnswersContent");
        _tabs = new HelpButtonsSwitch(
            [Find<PressButton>("InstructionsTab"), Find<PressButton>("AnswersTab"), Find<PressButton>("ProgramsTab")],
            Find<Widget>("Instructions"),
            Find<Widget>("Answers"),
            Find<Widget>("Programs")
        );
    }

    void IFoldingPage.Fold(bool isNarrow)
    {
        var tabs = Find<Widget>("Tabs");
        tabs.HorizontalAlignment = isNarrow ? HorizontalAlignment.Left : HorizontalAlignment.Right;
        (tabs.Left, tabs.Top) = isNarrow ? (40, 136) : (-40, 32);
        foreach (var page in (string[])["Instructions", "Answers", "Programs"])
            Find<Widget>(page).Margin = new(40, isNarrow ? 252 : 136, page == "Programs" ? 0 : 40, 38);
        _instructions.Width = _answers.Width = isNarrow ? 1112 : 1460;
        Find<ProgramList>("HelpProgramsParent").InRow = isNarrow ? 2 : 4;
    }

    protected override void ContentActivated()
    {
        base.ContentActivated();
        AmplitudeService.LogEvent("Take_Help_Section");
        _tabs.On_Button_Click(0);
        Find<ProgramList>("HelpProgramsParent")
            .Show(
                _ageGroups.AgeGroupsProgramsDatas,
                program => _choosedProgram.OpenAndLoadInfo(program, toChoose: false)
            );
        if (_instructions.Widgets.Count == 0)
            Run(ended => Fill("InstructionsWait", async () => ShowInstructions(await _api.GetInstructions(ended))));
        if (_answers.Widgets.Count == 0)
            Run(ended => Fill("AnswersWait", async () => ShowAnswers(await _api.GetAskAndAnswers(ended))));
    }

    /// <summary>Says what the page waits for, or that it waits in vain.</summary>
    private async Task Fill(string wait, Func<Task> load)
    {
        var text = Find<TextLabel>(wait);
        (text.Visible, text.Text) = (true, "Загружаем…");
        try
        {
            await load();
            text.Visible = false;
        }
        catch (RequestException)
        {
            text.Text = "Не удалось загрузить. Проверьте интернет и откройте эту страницу ещё раз.";
        }
    }

    private void ShowInstructions(Response<IReadOnlyList<InstructionData>>? answer)
    {
        answer.ThrowIfRefused();
        foreach (var instruction in answer.Data ?? [])
        {
            var item = Layout.Load("InstructionItem");
            item.Find<Widget>("preview").Visible = instruction.Video.Length > 0;
            item.Find<TextLabel>("preview_text").Text = instruction.Name;
            var button = item.Find<PressButton>("preview_Text_Button");
            button.Id = $"instruction-{instruction.Id}";
            button.Click += (_, _) => Open(instruction);
            _instructions.Widgets.Add(item.Root);
        }
    }

    private void Open(InstructionData instruction)
    {
        AmplitudeService.LogEvent("Take_instruction", ("instruction_id", $"{instruction.Id}"));
        var isVideo = instruction.Video.Length > 0;
        if (!instruction.Active)
            _popUp.Show(
                new(
                    "Инструкция",
                    isVideo
                        ? "Вы можете посмотреть эту инструкцию на сайте!"
                        : "По техническим причинам эту инструкцию можно посмотреть только на сайте."
                )
                {
                    Button = "Перейти",
                    Color = ButtonColor.bigGreen,
                    OnButton = () => _site.OpenInstruction(instruction.Id),
                }
            );
        else if (isVideo)
            Run(_ => _video.LoadVideo(ParentsFilm.Link, "View_Video_Tutorial"));
        else
            _instructionText.Open(instruction);
    }

    private void ShowAnswers(Response<IReadOnlyList<AskAndAnswerData>>? answer)
    {
        answer.ThrowIfRefused();
        foreach (var paragraph in (answer.Data ?? []).GroupBy(question => question.ParagraphId).OrderBy(p => p.Key))
        {
            _answers.Widgets.Add(
                new TextLabel("calm-heading")
                {
                    Text = paragraph.First().FaqParagraphs?.Title ?? paragraph.First().ParagraphName,
                }
            );
            foreach (var question in paragraph)
                _answers.Widgets.Add(AskAndAnswersItem.Make(question));
        }
    }
}
