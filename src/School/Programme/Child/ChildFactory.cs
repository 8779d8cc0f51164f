using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>Children are never made by their number: they come with their account.</summary>
public sealed class ChildFactory : ICoreFactory<IChild>
{
    public IChild? Create(int id, Action<IChild?>? onLoaded = null) => throw new NotImplementedException();
}
