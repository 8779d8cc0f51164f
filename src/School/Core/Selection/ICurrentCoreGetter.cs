namespace Zorvishek.School.Core;

/// <summary>Reads one current object: the user, child, course, lesson or mini-game.</summary>
public interface ICurrentCoreGetter<out T>
    where T : class
{
    T? Value { get; }
    event Action? ValueChanged;
}

/// <summary>Who signs in tells it here.</summary>
public interface ISingleUserHolder
{
    void ChangeUser(IUser newUser);
}

/// <summary>The content editor chooses its current objects itself.</summary>
public interface ICurrentCoreAdmin
{
    void SetChild(IChild? child);
    void SetCourse(ICourse? course);
    void SetLesson(ILesson? lesson);
    void SetMiniGame(IMiniGame? game);
}

/// <summary>Runs a game outside any lesson.</summary>
public interface IStandaloneGame
{
    void SetStandAloneGame(IMiniGame? game);
}

/// <summary>Makes a model object for a server id. An id of 0 or less gives a blank one at once.</summary>
public interface ICoreFactory<T>
    where T : class
{
    /// <summary>
    /// Returns none while the object is still being fetched; <paramref name="onLoaded"/> then delivers it, or none when
    /// it can't be had.
    /// </summary>
    T? Create(int id, Action<T?>? onLoaded = null);
}
