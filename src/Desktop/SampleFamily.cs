using System.Diagnostics.CodeAnalysis;
using System.Text.Json.Nodes;
using Zorvishek.Backend.Storage;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.Desktop;

/// <summary>A child's scene opened alone needs a family: the one that the sample programme brings.</summary>
internal sealed class SampleFamily(
    Scenes scenes,
    IApiLoginService session,
    ICurrentCoreGetter<IUser> currentUser,
    BackendOptions school,
    SceneLife run
)
{
    private static readonly string[] s_rooms = [nameof(SceneNames.MyRoom), "TryOutRoom"];

    public static bool LivesIn([NotNullWhen(true)] string? scene) =>
        scene is nameof(SceneNames.ZazoDuvaZado) or nameof(SceneNames.GameSettings) || s_rooms.Contains(scene);

    public void SignInAndOpen(string scene) =>
        run.Run(async runEnds =>
        {
            await SignIn(runEnds);
            if (s_rooms.Contains(scene) && currentUser.Value is { } user)
                await user.SetCurrentChild(user.Children[0].ID);
            await scenes.Load(scene);
        });

    private async Task SignIn(CancellationToken runEnds)
    {
        var file = Path.Combine(school.SampleFolder, "accounts.json");
        var accounts = JsonNode.Parse(await File.ReadAllTextAsync(file, runEnds))!.AsArray();
        var parent = accounts.First(account => !account!["isStaff"]!.GetValue<bool>())!;
        await session.LogIn(parent["email"]!.GetValue<string>(), parent["password"]!.GetValue<string>());
        var profile = await session.GetProfile();
        if (!profile.Success)
            Logger.LogError($"The sample family can't sign in: {profile.Text}");
    }
}
