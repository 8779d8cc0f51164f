using Xunit;

namespace Zorvishek.Backend.Tests;

/// <summary>What a link in a letter opens, and when no more.</summary>
public sealed class LetterTests
{
    private const string NewPassword = "password=secret2&password_confirmation=secret2&token=";

    [Fact]
    public async Task AGuestWhoGivesAnAddressGetsAPasswordByLetter()
    {
        await using var school = await TestSchool.Open();
        var guest = await Guest(school);
        await guest.Send(27, "name=Петя&avatar=cat&birthday=2022-03-01&remind_about_lessons=0");
        await guest.Send(26, "name=Анна&surname=&patronymic=&phone=&email=anna@example.test");

        await guest.Send(4, "email=anna@example.test");
        Assert.Equal(200, (await guest.Send(36, NewPassword + TokenOfLastLetter(school))).Status);
        var anywhere = await school.Visitor().SignIn("anna@example.test", "secret2");
        Assert.Equal("Петя", (await anywhere.Send(25)).At("data.children.0.name").ToString());

        // from now on the device alone opens it no more
        Assert.Null((await (await Guest(school)).Send(25)).At("data.children.0"));
    }

    [Fact]
    public async Task LettersToAnOldAddressOpenNothing()
    {
        await using var school = await TestSchool.Open();
        var (anna, _) = await school.Family("old@example.test");
        await anna.Send(4, "email=old@example.test");
        var password = TokenOfLastLetter(school);
        await anna.Send(23);
        var confirmation = TokenOfLastLetter(school);
        await anna.Send(26, "name=Анна&surname=&patronymic=&phone=&email=new@example.test");

        Assert.Equal(422, (await anna.Send(36, NewPassword + password)).Status);
        using var http = new HttpClient();
        await http.GetAsync(
            new Uri(school.Address, "/personal/email?token=" + confirmation),
            TestContext.Current.CancellationToken
        );
        Assert.Equal("0", (await anna.Send(25)).At("data.email_verified").ToString());
    }

    private static async Task<TestClient> Guest(TestSchool school)
    {
        var guest = school.Visitor();
        guest.Token = (await guest.Send(14, "device_token=tablet")).At("data.remember_token").ToString();
        return guest;
    }

    private static string TokenOfLastLetter(TestSchool school)
    {
        var letter = File.ReadAllText(Directory.GetFiles(Path.Combine(school.Folder, "mail")).Order().Last());
        return letter.Split("token=")[1].Trim();
    }
}
