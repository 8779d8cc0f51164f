using System.Text.Json.Serialization;
using Dapper;
using Zorvishek.Backend.Children;
using Zorvishek.Backend.Http;
using Zorvishek.Backend.Storage;

namespace Zorvishek.Backend.Accounts;

public sealed class Profiles(Database database, Pupils pupils, Links links)
{
    public ProfileAnswer Read(Caller caller)
    {
        var account = caller.AccountId;
        using var connection = database.Open();
        using var snapshot = connection.BeginTransaction(deferred: true);
        var profile = connection.QuerySingle<ProfileAnswer>(
            "SELECT *, mark AS marked, tutorial_seen AS show_tutorial FROM accounts WHERE id = @account",
            new { account }
        );
        var networks = connection
            .Query<(int Type, string Id)>(
                "SELECT type_id, network_id FROM social_bindings WHERE account_id = @account ORDER BY type_id",
                new { account }
            )
            .Select(binding => new BindingAnswer(binding.Type, binding.Id, ""))
            .ToList();
        var facebook = networks.Exists(n => n.SocialNetworkTypeId == SocialNetworks.Facebook);
        var apple = networks.Exists(n => n.SocialNetworkTypeId == SocialNetworks.Apple);
        return profile with
        {
            Region = new RegionAnswer(profile.RegionName, profile.Timezone),
            ReferralCode = links.To("/invitation/" + profile.ReferralCode),
            FacebookConnected = facebook,
            TiedFacebook = facebook ? 1 : 0,
            AppleConnected = apple,
            TiedApple = apple ? 1 : 0,
            BindingUserSocialNetworks = networks,
            Children = pupils.ReadShort(connection, caller),
        };
    }
}

public sealed record ProfileAnswer
{
    public required int Id { get; init; }
    public required string Name { get; init; }
    public required string Surname { get; init; }
    public required string Patronymic { get; init; }
    public required string Email { get; init; }
    public required string Phone { get; init; }
    public required int EmailVerified { get; init; }
    public required string RegionName { get; init; }
    public required string Timezone { get; init; }
    public required RegionAnswer Region { get; init; }
    public required string ReferralCode { get; init; }
    public required bool FacebookConnected { get; init; }
    public required int TiedFacebook { get; init; }
    public required bool AppleConnected { get; init; }
    public required int TiedApple { get; init; }
    public int TestAccount { get; init; }
    public required bool Marked { get; init; }

    /// <summary>Whether the parent has seen it.</summary>
    [JsonPropertyName("showTutorial")]
    public required bool ShowTutorial { get; init; }

    [JsonPropertyName("bindingUserSocialNetworks")]
    public required IReadOnlyList<BindingAnswer> BindingUserSocialNetworks { get; init; }
    public required IReadOnlyList<ChildAnswer> Children { get; init; }
}

public sealed record RegionAnswer(string Name, string Timezone);

public sealed record BindingAnswer(int SocialNetworkTypeId, string SocialNetworkId, string SocialNetworkToken);
