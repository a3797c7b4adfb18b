using System.Security.Cryptography;
using System.Text;
using Vortan.Rules;

namespace Vortan.Backend.Players;

/// <summary>Ways from another device into an account: one code for each sign-in service. The code itself is not kept, only its print.</summary>
/// <remarks>
/// A code is used up when the new device has logged in for the first time, not when it asked for its credentials: if that answer
/// gets lost, the old device still has the account and the code still works.
/// </remarks>
sealed class AccountLinks(Database database, TimeProvider clock)
{
    const string Alive = "since > $1";

    long Oldest => (clock.GetUtcNow() - LinkCode.Lifetime).ToUnixTimeMilliseconds();

    /// <summary>A newer code takes the place of the service's last one. False when another account has this code.</summary>
    public bool Bind(long uid, int service, string code)
    {
        var print = Print(service, code);
        lock (database.Sync)
        {
            database.Run("DELETE FROM link WHERE since <= $0", Oldest);
            if (database.Find<long>("SELECT uid FROM link WHERE code = $0", print) is not 0 and var owner && owner != uid)
                return false;
            database.Run(
                "INSERT OR REPLACE INTO link (uid, service, code, since) VALUES ($0, $1, $2, $3)",
                uid,
                service,
                print,
                clock.GetUtcNow().ToUnixTimeMilliseconds()
            );
            return true;
        }
    }

    public bool Unbind(long uid, int service)
    {
        lock (database.Sync)
            return database.Run("DELETE FROM link WHERE uid = $0 AND service = $1", uid, service) > 0;
    }

    public long? Find(int service, string code)
    {
        lock (database.Sync)
            return
                database.Find<long>($"SELECT uid FROM link WHERE code = $0 AND {Alive}", Print(service, code), Oldest) is not 0 and var uid
                ? uid
                : null;
    }

    /// <summary>Reserves the account for these credentials. Null when the code has been used or withdrawn.</summary>
    public long? Promise(int service, string code, byte[] guid, byte[] key)
    {
        lock (database.Sync)
        {
            // Credentials that are already in use can't be given away again.
            if (database.Find<long>("SELECT COUNT(*) FROM account WHERE guid = $0", guid) > 0)
                return null;
            var isPromised =
                database.Run(
                    $"UPDATE link SET guid = $2, key = $3 WHERE code = $0 AND {Alive}",
                    Print(service, code),
                    Oldest,
                    guid,
                    SHA256.HashData(key)
                ) > 0;
            return isPromised ? Find(service, code) : null;
        }
    }

    /// <summary>Gives the account to the device that was promised it. From now on the old device's credentials open nothing.</summary>
    public bool Redeem(byte[] guid, byte[] keyHash)
    {
        var uid = database.Find<long>("SELECT uid FROM link WHERE guid = $0 AND key = $1", guid, keyHash);
        if (uid == 0)
            return false;
        database.Whole(() =>
        {
            database.Run("UPDATE account SET guid = $1, key = $2 WHERE uid = $0", uid, guid, keyHash);
            // Codes of other services would lead the old owner back in.
            database.Run("DELETE FROM link WHERE uid = $0", uid);
        });
        return true;
    }

    static byte[] Print(int service, string code) => SHA256.HashData(Encoding.UTF8.GetBytes($"{service}:{LinkCode.Read(code)}"));
}
