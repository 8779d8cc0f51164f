using Xunit;
using Zorvishek.School.WebApi;

namespace Zorvishek.School.Tests.WebApi;

public sealed class SignInTests
{
    private static readonly CancellationToken _cancel = TestContext.Current.CancellationToken;
    private static readonly SignInDevice _device = new("push", "Linux", "6.1", "PC");

    [Theory]
    [InlineData("", 1)]
    [InlineData(""", "errors":{}""", 0)] // present, if empty: the server had something to object
    public async Task SigningInKeepsTheTokensAndTellsOfASuccess(string errors, int told)
    {
        await using var server = await ScriptedServer.Start(
            200,
            $$$"""{"success":true,"data":{"remember_token":"abc","uid_token":" u "}{{{errors}}}}"""
        );
        using var client = new TestClient(server.Url);
        var successes = 0;
        client.Api.LoginSuccess += () => successes++;

        await client.Api.Login(ApiService.LoginAppType.Game, "Mama@Mail.ru", "Q", _device, _cancel);

        Assert.Equal(("Bearer abc", "u"), (client.Settings.UserToken, client.Settings.UserUidToken));
        Assert.Equal(told, successes);
        Assert.StartsWith("email=mama%40mail.ru&password=Q&device_token=push", server.Requests.Single().Body);
        Assert.DoesNotContain("client", server.Requests.Single().Body);
    }

    [Theory]
    [InlineData("""{"success":false,"message":"Неверный пароль"}""", "Неверный пароль")]
    [InlineData("<html></html>", null)]
    public async Task ASignInWithoutTokensFails(string body, string? reasons)
    {
        await using var server = await ScriptedServer.Start(200, body);
        using var client = new TestClient(server.Url);
        client.Settings.UpdateAuthToken("old");

        var failure = await Assert.ThrowsAsync<RequestException>(() => client.Api.LoginGuest(_device));

        Assert.Equal(reasons, failure.Refusal?.Reasons);
        Assert.Equal("Bearer old", client.Settings.UserToken);
    }

    [Theory]
    [InlineData("abc", "Bearer abc")]
    [InlineData("Bearer x", "Bearer x")]
    [InlineData("   ", "")]
    public void ATokenIsKeptAsItIsSent(string given, string kept)
    {
        using var client = new TestClient("");

        client.Settings.UpdateAuthToken(given);

        Assert.Equal(kept, client.Settings.UserToken);
    }
}
