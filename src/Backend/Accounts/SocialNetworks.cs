using Zorvishek.Backend.Http;

namespace Zorvishek.Backend.Accounts;

public static class SocialNetworks
{
    public const int Facebook = 1;
    public const int Vk = 2;
    public const int Apple = 3;

    /// <summary>Apple accounts come under the name of the game centre.</summary>
    public static int Type(string network) =>
        network switch
        {
            "facebook" => Facebook,
            "vk" => Vk,
            "gamecenter" => Apple,
            _ => throw new Refusal("Такой вход не поддерживается.", "social_network"),
        };
}
