using System.Security.Cryptography;
using System.Text;

namespace Vortan.Backend.Players;

/// <summary>Ways from another device into an account: the owner's account at each sign-in service.</summary>
/// <remarks>
/// The account moves when the new device has logged in for the first time, not when it asked for its credentials: if that answer gets
/// lost, the old device still has the account.
/// </remarks>
internal sealed class AccountLinks(Database database, TimeProvider clock)
{
    /// <summary>One person for each service. False when this person has another account.</summary>
    public bool Bind(long uid, int service, string person)
    {
        var print = Print(service, person);
        lock (database.Sync)
        {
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

    public long? Find(int service, string person)
    {
        lock (database.Sync)
            return database.Find<long>("SELECT uid FROM link WHERE code = $0", Print(service, person)) is not 0 and var uid ? uid : null;
    }

    /// <summary>Reserves the account for these credentials. Null when the tie has been withdrawn.</summary>
    public long? Promise(int service, string person, byte[] guid, byte[] key)
    {
        lock (database.Sync)
        {
            // Credentials that are already in use can't be given away again.
            if (database.Find<long>("SELECT COUNT(*) FROM account WHERE guid = $0", guid) > 0)
                return null;
            var isPromised =
                database.Run("UPDATE link SET guid = $1, key = $2 WHERE code = $0", Print(service, person), guid, SHA256.HashData(key)) > 0;
            return isPromised ? Find(service, person) : null;
        }
    }

    /// <summary>
    /// Gives the account to the device that was promised it. From now on the old device's credentials open nothing, nor do other
    /// services to which the account was tied: they may belong to the owner before.
    /// </summary>
    public bool Redeem(byte[] guid, byte[] keyHash)
    {
        var uid = database.Find<long>("SELECT uid FROM link WHERE guid = $0 AND key = $1", guid, keyHash);
        if (uid == 0)
            return false;
        database.Whole(() =>
        {
            database.Run("UPDATE account SET guid = $1, key = $2 WHERE uid = $0", uid, guid, keyHash);
            database.Run("DELETE FROM link WHERE uid = $0 AND (guid IS NULL OR guid <> $1)", uid, guid);
            database.Run("UPDATE link SET guid = NULL, key = NULL WHERE uid = $0", uid);
        });
        return true;
    }

    private static byte[] Print(int service, string person) => SHA256.HashData(Encoding.UTF8.GetBytes($"person {service}:{person}"));
}
