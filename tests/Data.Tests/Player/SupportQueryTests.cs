/*
 * Takes apart the query that encrypt makes and decrypts it with only its values and the common
 * key, as the receiver has to.
 */
using System.Security.Cryptography;
using System.Text;
using Vortan.Data.Device;

namespace Vortan.Tests.Player;

public class SupportQueryTests
{
    [Fact]
    public void TheHelpDeskReadsWhoAsks()
    {
        const string commonKey = "ABCDEFGHIJKLMNOPQ",
            salt = "abcdefghijklmnopqrst";
        var values = HolentFAQEncryptHelper.encrypt("1234567890", commonKey, salt);
        var (uid, day, time) = (values["uid"], values["dt"], values["tm"]);
        Assert.Equal((140, 8, 4, 4), (uid.Length, day.Length, time.Length, values["rid"].Length));

        // As the site does it, which knows the moment only from the query.
        static string Reversed(string text) => string.Concat(text.Reverse());
        // A time of "1234" gives "2143" here, and a day of "12345678" gives "87432165".
        var password = Reversed(time[2..] + time[..2]) + values["rid"] + Reversed(day[4..6] + day[..4] + day[6..]) + commonKey;
        using var aes = Aes.Create();
        // The uid holds 20 characters of salt, 32 hex digits for the 16 bytes of the vector, and
        // 88 for a Base64 text of two AES blocks.
        aes.Key = Rfc2898DeriveBytes.Pbkdf2(password, Encoding.UTF8.GetBytes(uid[..20]), 1000, HashAlgorithmName.SHA1, 32);
        var cipher = Convert.FromBase64String(Encoding.UTF8.GetString(Convert.FromHexString(uid[52..])));
        var plain = Encoding.UTF8.GetString(aes.DecryptCbc(cipher, Convert.FromHexString(uid[20..52])));
        Assert.Equal("1234567890", Encoding.UTF8.GetString(Convert.FromBase64String(plain)));
    }
}
