using System.Security.Cryptography;

namespace Zorvishek.Backend.Accounts;

public static class Passwords
{
    private const int Rounds = 210_000;
    private const int SaltLength = 16;
    private const int HashLength = 32;

    public static string Hash(string password)
    {
        var salt = RandomNumberGenerator.GetBytes(SaltLength);
        return $"{Rounds}.{Convert.ToBase64String(salt)}.{Convert.ToBase64String(Derive(password, salt, Rounds))}";
    }

    /// <summary>Takes as long for an unknown account, which has no hash, as for a known one.</summary>
    public static bool Match(string password, string? stored)
    {
        if (stored?.Split('.') is not [var rounds, var salt, var hash])
        {
            Derive(password, new byte[SaltLength], Rounds);
            return false;
        }

        return CryptographicOperations.FixedTimeEquals(
            Derive(password, Convert.FromBase64String(salt), int.Parse(rounds)),
            Convert.FromBase64String(hash)
        );
    }

    private static byte[] Derive(string password, byte[] salt, int rounds) =>
        Rfc2898DeriveBytes.Pbkdf2(password, salt, rounds, HashAlgorithmName.SHA512, HashLength);
}
