using Zorvishek.School.Core;
using Zorvishek.School.Programme;
using Zorvishek.School.Shell;
using Zorvishek.School.WorkDesk;

namespace Zorvishek.School.Editor;

/// <summary>The way into the main programme: the age group, then the subject.</summary>
public sealed class MainCoursesView(
    IHeaderView header,
    ContentGridPanel grid,
    CourseDataModel subjects,
    CategoriesSoConfig categories,
    MainCourseEditor editor,
    MainLessonsTableView table
) : IBaseView
{
    public void SetActive(bool state) => grid.SetActive(state);

    public void Open()
    {
        table.Cancel();
        grid.Show(
            [.. Enum.GetValues<AgeGroup>().Select(group => new GridCellData(group.GetDescription(), group))],
            cell => Open((AgeGroup)cell.Target!)
        );
    }

    public void Cancel()
    {
        grid.SetActive(false);
        table.Cancel();
    }

    private void Open(AgeGroup group)
    {
        editor.CurrentAgeGroup = group;
        header.SetCurrent($"Группа {group.GetDescription()}", OfferSubjects);
        OfferSubjects();
    }

    private void OfferSubjects()
    {
        table.Cancel();
        grid.Show(
            [
                .. (subjects.Get(editor.CurrentAgeGroup)?.Lessons ?? []).Select(type => new GridCellData(
                    Caption(type),
                    type,
                    SubjectPictures.Of(type)
                )),
            ],
            cell =>
            {
                grid.SetActive(false);
                editor.SelectedLessonsType = (LessonType)cell.Target!;
                table.Open();
            }
        );
    }

    private string Caption(LessonType type) =>
        type.GetDescription() + (categories.GetSeasonalStatus(type) ? "\n\n(сезонный)" : "");
}
