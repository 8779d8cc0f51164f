using Zorvishek.School.Core;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>Knows which of the main programmes suits a child.</summary>
public sealed class SuitablePrograms(AgeGroupsLoader ageGroups, TimeProvider clock)
{
    /// <summary>None while the programmes are not known.</summary>
    public AgeGroupsProgramsData? For(IChild child) =>
        Next(child) ?? ChildAge.ProgramFor(AgeOf(child), ageGroups.AgeGroupsProgramsDatas);

    /// <summary>The one that follows when all lessons are done: never an easier one. None before that, and after the last.</summary>
    public AgeGroupsProgramsData? Next(IChild child)
    {
        if (child.GetMainCourse()?.IsFinished() != true)
            return null;

        var harder = ageGroups.AgeGroupsProgramsDatas.Where(program => program.Id > (int)child.AgeGroup).ToList();
        var suited = ChildAge.ProgramFor(AgeOf(child), ageGroups.AgeGroupsProgramsDatas);
        return harder.Find(program => program.Id == suited?.Id) ?? harder.FirstOrDefault();
    }

    public int AgeOf(IChild child)
    {
        var today = DateOnly.FromDateTime(clock.GetLocalNow().Date);
        return ChildAge.On(today, BirthFields.Read(child.Birthday) ?? today);
    }
}
