using Zorvishek.School.Core;

namespace Zorvishek.School.Programme;

/// <summary>Accounts are never made by their number: they come from the server and from the user file.</summary>
public sealed class UserFactory : ICoreFactory<IUser>
{
    public IUser? Create(int id, Action<IUser?>? onLoaded = null) => throw new NotImplementedException();
}
