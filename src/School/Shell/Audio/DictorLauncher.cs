using Autofac;
using Zorvishek.Engine.Frames;
using Zorvishek.School.Core;

namespace Zorvishek.School.Shell;

/// <summary>Speaks a phrase when its scene begins, behind a phrase that is still spoken.</summary>
public sealed class DictorLauncher(IChannelDictor channel, AudioDictors speechType, bool stopOnDisable)
    : IStarted,
        IDisposable
{
    public void OnStarted() => channel.Play(speechType, breakCurrentDictor: false);

    public void Dispose()
    {
        if (stopOnDisable)
            channel.Stop();
    }
}

public static class PhraseRegistration
{
    /// <param name="stopOnDisable">The narrator falls silent when the scene is left.</param>
    public static void RegisterPhrase(this ContainerBuilder builder, AudioDictors phrase, bool stopOnDisable = false) =>
        builder.Register(c => new DictorLauncher(c.Resolve<IChannelDictor>(), phrase, stopOnDisable)).SingleInstance();
}
