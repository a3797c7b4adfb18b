using System.Security.Cryptography;
using System.Text;

namespace Vortan.Assets.Bundles;

/// <summary>
/// Enciphered bundles: a bundle that holds another one as text. The key is known to every program that reads them, so this
/// keeps surprises from curious players and protects nothing.
/// </summary>
public sealed record AssetBundleCrypto(string Password, byte[] Salt)
{
    private const string kCryptoPath = "crypto";
    private const int Iterations = 128,
        KeyBytes = 16;

    /// <summary>What the game's own bundles are made with, unless the program is told otherwise.</summary>
    public static AssetBundleCrypto Standard { get; } =
        new("Nine lanterns lead us home", [.. Enumerable.Range(0, 256).Select(i => (byte)(i * 167 + 13))]);

    public static bool IsCrypto(string name) => name.Contains(kCryptoPath, StringComparison.OrdinalIgnoreCase);

    public byte[] Encrypt(byte[] bytes)
    {
        using var aes = Create(out var start);
        return aes.EncryptCbc(bytes, start);
    }

    /// <summary>False, with the bytes as they were, when they are damaged or made with another key.</summary>
    public bool Decrypto(ref byte[] bytes)
    {
        try
        {
            using var aes = Create(out var start);
            bytes = aes.DecryptCbc(bytes, start);
            return true;
        }
        catch (CryptographicException)
        {
            return false;
        }
    }

    private Aes Create(out byte[] start)
    {
        var derived = Rfc2898DeriveBytes.Pbkdf2(Encoding.UTF8.GetBytes(Password), Salt, Iterations, HashAlgorithmName.SHA1, KeyBytes * 2);
        start = derived[KeyBytes..];
        var aes = Aes.Create();
        aes.Key = derived[..KeyBytes];
        return aes;
    }
}
