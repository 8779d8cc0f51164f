using System.Text.Json.Nodes;
using Zorvishek.Engine.Scenes;
using Zorvishek.School.Core;
using Zorvishek.School.Programme;

namespace Zorvishek.Desktop;

/// <summary>A child's scene opened alone needs a family: the one that the sample programme brings.</summary>
internal sealed class SampleFamily(Scenes scenes, IApiLoginService session, SceneLife run)
{
    public void SignInAndOpen(string scene) =>
        run.Run(async runEnds =>
        {
            await SignIn(runEnds);
            await scenes.Load(scene);
        });

    private async Task SignIn(CancellationToken runEnds)
    {
        var file = Path.Combine(LocalServer.SampleFolder(), "accounts.json");
        var accounts = JsonNode.Parse(await File.ReadAllTextAsync(file, runEnds))!.AsArray();
        var parent = accounts.First(account => !account!["isStaff"]!.GetValue<bool>())!;
        await session.LogIn(parent["email"]!.GetValue<string>(), parent["password"]!.GetValue<string>());
        var profile = await session.GetProfile();
        if (!profile.Success)
            Logger.LogError($"The sample family can't sign in: {profile.Text}");
    }
}
