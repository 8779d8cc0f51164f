/*
 * Carries the parent's account together with its children and social network bindings, fixed once
 * created. Text and lists start empty, so an answer that lacks a field leaves no null in them.
 */
using System.Text.Json.Serialization;
using Zorvishek.School.Core;

namespace Zorvishek.School.WebApi;

/// <summary>The parent's account.</summary>
public sealed record UserAnswer
{
    public int Id { get; init; }
    public string Name { get; init; } = "";
    public string Surname { get; init; } = "";
    public string Patronymic { get; init; } = "";
    public string Email { get; init; } = "";
    public string Phone { get; init; } = "";
    public bool EmailVerified { get; init; }
    public string RegionName { get; init; } = "";
    public string Timezone { get; init; } = "";
    public string ReferralCode { get; init; } = "";
    public IReadOnlyList<ChildAnswer> Children { get; init; } = [];
    public bool FacebookConnected { get; init; }
    public int TiedFacebook { get; init; }
    public int TiedApple { get; init; }
    public bool TestAccount { get; init; }
    /// <summary>
    /// Unlike the texts and lists, this is null when the answer has none, so check it before use.
    /// </summary>
    public Region? Region { get; init; }
    public bool Marked { get; init; }

    /// <summary>
    /// The explicit name overrides the serializer's naming policy, so the property can be renamed
    /// freely.
    /// </summary>
    [JsonPropertyName("bindingUserSocialNetworks")]
    public IReadOnlyList<UserSocialBind> BindingUserSocialNetworks { get; init; } = [];

    [JsonPropertyName("showTutorial")]
    public bool ShowTutorial { get; init; }
}
