using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>Courses are never made by their number: they come with their child.</summary>
public sealed class CourseFactory : ICoreFactory<ICourse>
{
    public ICourse? Create(int id, Action<ICourse?>? onLoaded = null) => throw new NotImplementedException();
}
