using System.Security.Cryptography;
using System.Text;
using Vortan.Backend.Players;
using Vortan.Engine;
using Vortan.Rules.Master;

namespace Vortan.Backend.Web;

/// <summary>
/// Knows who opens the help desk: the game sends the player's ID with the page's address, enciphered. Such an address can be made up,
/// so only the ID of an account here counts.
/// </summary>
internal sealed class HelpDesk(Accounts accounts, common_setting settings)
{
    private const string Mark = "<!--id-->";
    private const int Rounds = 1000,
        KeyBytes = 32,
        IvDigits = 32,
        MostDigits = 512;

    /// <summary>The page with the player's ID, if it is known.</summary>
    public byte[]? Fill(byte[]? page, IQueryCollection query)
    {
        if (page == null || PlayerOf(query) is not { } id)
            return page;
        Log.Info($"{DateTime.Now:yyyy-MM-dd HH:mm:ss} Player {id} has opened the help desk");
        return Encoding.UTF8.GetBytes(Encoding.UTF8.GetString(page).Replace(Mark, $" (<b>{id}</b>)", StringComparison.Ordinal));
    }

    /// <summary>As the player reads it in the game: a digit for the region comes first.</summary>
    private string? PlayerOf(IQueryCollection query)
    {
        var (user, date, time, number) = (
            query["user_id"].ToString(),
            query["dt"].ToString(),
            query["tm"].ToString(),
            query["rid"].ToString()
        );
        var salt = settings.Text("support_salt").Length;
        if (user.Length <= salt + IvDigits || user.Length > MostDigits || date.Length != 8 || time.Length != 4)
            return null;
        try
        {
            static string Reversed(string text) => string.Concat(text.Reverse());
            using var aes = Aes.Create();
            // From minute and hour, and from month, year and day.
            aes.Key = Rfc2898DeriveBytes.Pbkdf2(
                Reversed(time[2..] + time[..2])
                    + number
                    + Reversed(date[4..6] + date[..4] + date[6..])
                    + settings.Text("support_common_key"),
                Encoding.UTF8.GetBytes(user[..salt]),
                Rounds,
                HashAlgorithmName.SHA1,
                KeyBytes
            );
            var cipher = Convert.FromBase64String(Encoding.UTF8.GetString(Convert.FromHexString(user[(salt + IvDigits)..])));
            var plain = Encoding.UTF8.GetString(aes.DecryptCbc(cipher, Convert.FromHexString(user.AsSpan(salt, IvDigits))));
            var id = Encoding.UTF8.GetString(Convert.FromBase64String(plain));
            return id.Length > 1 && char.IsAsciiDigit(id[0]) && accounts.FindByPlayerCode(id[1..]) is { } account
                ? id[0] + account.PlayerCode
                : null;
        }
        catch (Exception error) when (error is FormatException or CryptographicException)
        {
            return null;
        }
    }
}
