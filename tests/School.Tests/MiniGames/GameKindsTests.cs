/*
 * Checks that each game type except Blank and Room has what it needs elsewhere: an installer, a
 * preview picture, a spoken hint, a check of its own, an editor form and a way to be made from a
 * line of a sample lesson. Missing yields one sentence per gap, and EveryKindIsWhole joins them
 * into the failure message, so a single run names the remaining work. The second test starts from
 * the installer classes instead, and finds those left out of the list or sharing a type or scene.
 */
using Autofac;
using Autofac.Core;
using Xunit;
using Zorvishek.Backend.Sample.Kinds;
using Zorvishek.Engine;
using Zorvishek.School.Core;
using Zorvishek.School.Editor;
using Zorvishek.School.MiniGames;
using Zorvishek.School.Programme;

namespace Zorvishek.School.Tests.MiniGames;

/// <summary>What a game needs outside its folder. Whoever writes a new one is told here what it still lacks.</summary>
public sealed class GameKindsTests
{
    public static TheoryData<GameType> Types =>
        [.. Enum.GetValues<GameType>().Where(type => type is not (GameType.Blank or GameType.Room))];

    [Theory]
    [MemberData(nameof(Types))]
    public void EveryKindIsWhole(GameType type)
    {
        var missing = Missing(type).ToList();
        Assert.True(missing.Count == 0, $"{type} still needs:\n{string.Join('\n', missing)}");
    }

    [Fact]
    public void EveryInstallerIsListedWithATypeAndASceneOfItsOwn()
    {
        var written = typeof(GameInstaller).Assembly.GetTypes().Where(t => t.IsSubclassOf(typeof(GameInstaller)));
        Assert.Empty(
            written
                .Where(installer => !installer.IsAbstract)
                .Except(GamesInstaller.Games.Select(game => game.GetType()))
        );
        Assert.Distinct(GamesInstaller.Kinds.Select(kind => kind.MiniGameType));
        Assert.Distinct(GamesInstaller.Kinds.Select(kind => kind.SceneName));
    }

    private static IEnumerable<string> Missing(GameType type)
    {
        // Without an installer there is no sample to examine, so this gap is reported alone.
        if (GamesInstaller.Kinds.FirstOrDefault(kind => kind.MiniGameType == type) is not { } kind)
        {
            yield return $"GamesInstaller: a line for the game of type {type}";
            yield break;
        }

        var sample = kind.Sample();
        if (!File.Exists(Assets.At("pictures", kind.PreviewTexture + ".png")))
            yield return $"assets/pictures/{kind.PreviewTexture}.png: what kind of game it is";
        if (sample is not Karaoke && !File.Exists(sample.SoundHint?.FilePath)) // that one sings
            yield return $"sample/speech: «{sample.Description}» as the narrator says it";
        if ((kind.HasCheckChoice || sample.showReady) && !Judges(sample))
            yield return $"{sample.GetType().Name}.CheckGameOver: the check button asks it";
        if (!Editors().Contains($"{type}EditorView"))
            yield return $"GameEditorsInstaller: a line for {type}EditorView, the form in which staff write such games";
        if (!GameKinds.All.Any(written => written.Type == (int)type))
            yield return $"GameKinds of the back end: how a line of a sample lesson becomes a {type}";
    }

    /// <summary>
    /// GetMethod finds the most derived override, so the declaring type is still MiniGame when no
    /// class below it overrides the method. A second overload of CheckGameOver would make the
    /// lookup throw.
    /// </summary>
    private static bool Judges(MiniGame game) =>
        game.GetType().GetMethod(nameof(MiniGame.CheckGameOver))!.DeclaringType != typeof(MiniGame);

    /// <summary>
    /// Reads type names from the registrations and resolves nothing, so no editor view is
    /// constructed here.
    /// </summary>
    private static IEnumerable<string> Editors()
    {
        var builder = new ContainerBuilder();
        builder.RegisterModule<GameEditorsInstaller>();
        using var editor = builder.Build();
        return editor
            .ComponentRegistry.RegistrationsFor(new TypedService(typeof(IMiniGameEditorView)))
            .Select(page => page.Activator.LimitType.Name);
    }
}
