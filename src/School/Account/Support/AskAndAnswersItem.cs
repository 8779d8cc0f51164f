using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>A question. A tap unfolds its answer.</summary>
public static class AskAndAnswersItem
{
    public static Widget Make(AskAndAnswerData question)
    {
        var layout = Layout.Load("AskAndAnswersItem");
        layout.Find<TextLabel>("Question_Text").Text = question.Question;
        var answer = layout.Find<TextLabel>("Answer_Text");
        answer.Text = question.Answer;
        var arrow = layout.Find<PictureBox>("Arrow");
        var button = layout.Find<PressButton>("open_close_AnswerButton");
        button.Id = $"question-{question.Id}";
        button.Click += (_, _) =>
        {
            answer.Visible = !answer.Visible;
            arrow.Rotation = answer.Visible ? 180 : 0;
            if (answer.Visible)
                AmplitudeService.LogEvent("View_FaQ", ("question_id", $"{question.Id}"));
        };
        return layout.Root;
    }
}
