using Zorvishek.School.WebApi;

namespace Zorvishek.School.Account;

/// <summary>Who registers from Russia needs an address there. Where nobody can tell the country, any address will do.</summary>
public sealed class RussianEmailRule(ApiService api)
{
    public const string RussianEmailError = "Пожалуйста, используйте российский адрес электронной почты";

    private static readonly string[] s_endings = [".ru", ".su", ".рф", ".xn--p1ai"];

    public async Task<bool> Allows(string email, CancellationToken cancel) =>
        IsRussianEmailDomain(email)
        || !string.Equals(await api.GetCountry(cancel), "RU", StringComparison.OrdinalIgnoreCase);

    public static bool IsRussianEmailDomain(string email)
    {
        var domain = email[(email.LastIndexOf('@') + 1)..].TrimEnd('.');
        return email.Contains('@') && s_endings.Any(end => domain.EndsWith(end, StringComparison.OrdinalIgnoreCase));
    }
}
