/*
 * Edits one programme. ParseData fills the fields from the record and Typed builds a record back
 * from them; both HasChanges and Store rest on Typed. A click on the published toggle goes through
 * Publish, which looks for a public lesson and asks staff before it leaves the toggle on, and the
 * next save then sends it. Lock ties the toggle and the delete button to that state, so it has to
 * run again whenever the toggle is set by code.
 */
using Myra.Graphics2D.UI;
using Zorvishek.Engine.Forms;
using Zorvishek.School.Core;
using Zorvishek.School.LocalStore;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Editor;

/// <summary>What is written about a programme, for whom it is, and its picture. Once published it stays so.</summary>
public sealed class AdditionalCourseEditorView : EditorViewAbstract<AdditionalCourseInfo>
{
    private readonly PageServices _services;
    private readonly ApiLessonRepository _repository;
    private readonly TextFieldView _title;
    private readonly TextFieldView _shortDescription;
    private readonly TextFieldView _description;
    private readonly (AgeGroup Group, CheckButton Toggle)[] _ages;
    private readonly CheckButton _published;
    private readonly LessonPicture _preview;
    private readonly PressButton _delete;
    /// <summary>
    /// Starts with the SaveId of the opened record and goes along with each update. Every opening
    /// begins a new set, so ids of different programmes don't mix.
    /// </summary>
    private HashSet<string> _saves = [];
    /// <summary>
    /// The last state given to Lock. Publish needs it to refresh the buttons without changing the
    /// lock, and Delete to see whether a lock came while staff were being asked.
    /// </summary>
    private bool _isLocked;

    public AdditionalCourseEditorView(
        PageServices services,
        ApiLessonRepository repository,
        ContentDataRepository content,
        Lazy<ImageBrowserView> browser
    )
        : base(services, "AdditionalCourseEditor")
    {
        (_services, _repository) = (services, repository);
        _title = Find<TextFieldView>("TitleInput");
        _shortDescription = Find<TextFieldView>("ShortDescriptionInput");
        _description = Find<TextFieldView>("DescriptionInput");
        // Toggles are found by the enum's member names, such as age2_3. A new AgeGroup needs a
        // toggle of that name in the form.
        _ages = [.. Enum.GetValues<AgeGroup>().Select(group => (group, Find<CheckButton>($"{group}")))];
        _published = Find<CheckButton>("PublishedToggle");
        _delete = Find<PressButton>("DeleteButton");
        _preview = new(Find<PictureField>("Preview"), content, browser, services.Life, "additional_programm_preview");
        _published.Click += (_, _) => Run(_ => Publish());
    }

    protected override string Title => "Редактор доп программы";
    protected override string SaveFailedText => "Сохранение программы прервано. Ошибка:";
    /// <summary>
    /// Typed makes a new list of ages, and a record compares lists by reference, so the stored list
    /// is put in before comparing. The ages are then compared by content in sorted order: stored 3,
    /// 2 and ticked 2, 3 are no change. The picture's content is left out too; another picture
    /// shows by its GameDataId.
    /// </summary>
    protected override bool HasChanges =>
        Typed() with { AgeGroupIds = Data!.AgeGroupIds, CoursePreview = Data.CoursePreview } != Data
        || !Ages().SequenceEqual(Data.AgeGroupIds.Order());

    public void Open(AdditionalCourseInfo course)
    {
        _saves = [course.SaveId];
        Open(course, course.Name);
    }

    public override void ParseData(AdditionalCourseInfo record)
    {
        Data = record;
        _title.TextInput.Text = record.Name;
        _shortDescription.TextInput.Text = record.ShortDescription;
        _description.TextInput.Text = record.Description;
        foreach (var (group, toggle) in _ages)
            toggle.IsChecked = record.AgeGroupIds.Contains((int)group);
        _published.IsChecked = record.Active;
        _preview.Show($"{record.GameDataId}");
        // Comes after the toggle is set, because Lock reads it: a published record opens with
        // toggle and delete button disabled.
        Lock(false);
    }

    /// <summary>What is still in the making may lack anything.</summary>
    protected override string? Validate() =>
        !_published.IsChecked ? null
        : string.IsNullOrWhiteSpace(_title.TextInput.Text) ? "Дети видят эту программу. Дайте ей название!"
        : !Data!.Active && Ages().Count == 0 ? "Отметьте, для какого возраста программа: иначе её никто не увидит."
        : null;

    protected override async Task<AdditionalCourseInfo> Store(AdditionalCourseInfo record)
    {
        // The form is read once, before the wait. What is returned is thus what was sent, even if
        // a field changes meanwhile.
        var course = Typed();
        try
        {
            await _repository.UpdateAdditionalCourse(course, _saves);
        }
        catch (RequestException failure) when (failure is { IsRefused: true, IsOutdated: false })
        {
            _published.IsChecked = record.Active; // or nothing else could be saved: nobody can switch it off
            throw;
        }
        return course;
    }

    protected override void Remove()
    {
        // Held here so that the answer concerns the programme that was open when the question was
        // asked.
        var course = Data!;
        _services.ConfirmDelete.Show(
            "Вы действительно хотите удалить дополнительную программу?",
            () => Run(_ => Delete(course))
        );
    }

    protected override void Lock(bool isLocked)
    {
        base.Lock(isLocked);
        _isLocked = isLocked;
        // Unlocking alone is not enough: Lock(false) with the toggle checked still disables both,
        // as a published programme can be neither hidden nor deleted here.
        _published.Enabled = _delete.Enabled = !isLocked && !_published.IsChecked;
    }

    private async Task Delete(AdditionalCourseInfo course)
    {
        if (
            !_isLocked
            && await Delete(() => _repository.DeleteAdditionalCourse(course.Id), "Программа не удалена. Ошибка:")
        )
            Leave();
    }

    /// <summary>Children see the programme after the next save.</summary>
    private async Task Publish()
    {
        // The click has already turned the toggle. Only turning it on needs the questions below.
        if (!_published.IsChecked)
            return;
        _published.IsChecked = false; // until staff are sure: they may save or leave before they are asked
        var course = Data!;
        // Locked only while the lessons are being read. It is unlocked before the question, so
        // staff can go on editing with the toggle off.
        Lock(true);
        var hasLessons = await HasLessons(course);
        Lock(false);
        // The order matters: the question comes only when a public lesson was found and the same
        // programme is still open on an active page. If any condition fails, the toggle stays off.
        var isSure =
            hasLessons
            && Data == course
            && IsContentActive
            && await _services.SaveRequest.AskToPublish(
                "Вы публикуете программу, вы уверены?",
                "Дети увидят её, когда вы сохраните. Скрыть или удалить её потом будет нельзя."
            );
        // Another record was put in the form during the waits. Its toggle was set by ParseData and
        // must not take this answer.
        if (Data != course)
            return;
        _published.IsChecked = isSure;
        // Keeps the lock as it is and only lets the buttons follow the toggle: after a yes both
        // are disabled, after a no they are as before.
        Lock(_isLocked);
    }

    /// <summary>Children would find nothing in the programme. Staff are told so.</summary>
    private async Task<bool> HasLessons(AdditionalCourseInfo course)
    {
        // False stands for two cases, no public lesson and a failed request. Each shows its own
        // message here, so Publish needs to tell nothing.
        try
        {
            var lessons = await _repository.GetAdditionalLessons(course.Id);
            if (lessons.Any(lesson => lesson.IsPublic))
                return true;
            _services.SaveRequest.ShowWarning(
                "Публикация",
                "В программе нет опубликованных уроков. Сначала опубликуйте хотя бы один."
            );
        }
        catch (RequestException failure)
        {
            _services.SaveError.Show("Уроки программы не загружены. Ошибка:", failure);
        }
        return false;
    }

    private List<int> Ages() => [.. _ages.Where(age => age.Toggle.IsChecked).Select(age => (int)age.Group)];

    /// <summary>
    /// Starts from Data, so fields without an input, such as the id, are carried over; Data must be
    /// set before. A picture id that is no number becomes 0, and without a newly chosen file the
    /// stored picture content stays.
    /// </summary>
    private AdditionalCourseInfo Typed() =>
        Data! with
        {
            Name = _title.TextInput.Text,
            ShortDescription = _shortDescription.TextInput.Text,
            Description = _description.TextInput.Text,
            AgeGroupIds = Ages(),
            Active = _published.IsChecked,
            GameDataId = int.TryParse(_preview.Id, out var id) ? id : 0,
            CoursePreview = _preview.File is { } file ? Convert.ToBase64String(file) : Data.CoursePreview,
        };
}
