using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Vortan.Backend;

/// <summary>A sale. An order has one receipt, however often it is requested.</summary>
public sealed record StoreReceipt(string Order, string Product, long Buyer);

/// <summary>
/// The store that takes pebbles. It never charges real money, but it writes receipts like any other store, and the game server gives
/// nothing without one.
/// </summary>
public sealed class PracticeStore(string folder)
{
    private const int KeyLength = 32;

    private readonly Lazy<byte[]> key = new(() => OpenKey(Path.Combine(folder, "store.key")));

    /// <summary>A receipt as the game server wants to see it: the text that was signed, and the signature.</summary>
    public (string Json, string Signature) Sell(StoreReceipt receipt)
    {
        var json = JsonSerializer.Serialize(receipt);
        return (json, Convert.ToBase64String(Sign(json)));
    }

    /// <summary>Null unless this store wrote it.</summary>
    public StoreReceipt? Read(string json, string signature)
    {
        var given = new byte[SHA256.HashSizeInBytes];
        if (
            !Convert.TryFromBase64String(signature, given, out var length)
            || length != given.Length
            || !CryptographicOperations.FixedTimeEquals(given, Sign(json))
        )
            return null;
        return JsonSerializer.Deserialize<StoreReceipt>(json);
    }

    private byte[] Sign(string json) => HMACSHA256.HashData(key.Value, Encoding.UTF8.GetBytes(json));

    /// <summary>The first process to start creates the key; the file is complete or missing.</summary>
    private static byte[] OpenKey(string path)
    {
        if (!File.Exists(path))
        {
            var made = $"{path}.{Guid.NewGuid():N}";
            File.WriteAllBytes(made, RandomNumberGenerator.GetBytes(KeyLength));
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(made, UnixFileMode.UserRead | UnixFileMode.UserWrite);
            try
            {
                File.Move(made, path, overwrite: false);
            }
            catch (IOException) when (File.Exists(path))
            {
                File.Delete(made);
            }
        }
        return File.ReadAllBytes(path);
    }
}
