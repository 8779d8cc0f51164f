/*
 * Adds the fields of one social network binding to those of the base response, on the same level.
 */
namespace Zorvishek.School.WebApi;

/// <summary>Stands beside "success", not in "data".</summary>
public sealed record BindSocialData : BaseResponse
{
    public int Id { get; init; }
    public int UserId { get; init; }
    public int SocialNetworkTypeId { get; init; }
    public string SocialNetworkId { get; init; } = "";
    public string SocialNetworkToken { get; init; } = "";
}
