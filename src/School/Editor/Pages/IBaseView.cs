using Zorvishek.School.Core;

namespace Zorvishek.School.Editor;

/// <summary>A page of the editor.</summary>
public interface IBaseView
{
    /// <summary>Shows or hides it with all that it holds.</summary>
    void SetActive(bool state);

    /// <summary>Goes to the page.</summary>
    void Open();
    void Cancel();
}

/// <summary>The tests of an age group.</summary>
public interface ITestsTableView : IBaseView
{
    void Open(AgeGroup ageGroup, bool isSeasonal);
}
