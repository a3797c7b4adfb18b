using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Vortan.Rules.Master;

namespace Vortan.Data.Device;

/// <summary>Tells the help desk's site who is asking, so that the player need not type it and others cannot read it.</summary>
public static class HolentFAQEncryptHelper
{
    private const int Rounds = 1000,
        KeyBytes = 32;

    public static string CreateQuery()
    {
        var settings = Here.Master.common_setting;
        var player = Here.Saved.userData.GetAddedRegionCodePlayerId();
        var values = encrypt(player, settings.Text("support_common_key"), settings.Text("support_salt"));
        return $"?link={settings.Text("support_link")}&user_id={values["uid"]}&dt={values["dt"]}&tm={values["tm"]}&rid={values["rid"]}";
    }

    /// <summary>The site makes the same key from the time, the number and its own copy of the common key.</summary>
    public static Dictionary<string, string> encrypt(string appUserId, string commonKey, string saltStr)
    {
        var now = DateTime.Now;
        string Time(string format) => now.ToString(format, CultureInfo.InvariantCulture);
        string Reversed(string format) => string.Concat(Time(format).Reverse());
        var number = RandomNumberGenerator.GetInt32(10000).ToString("0000", CultureInfo.InvariantCulture);

        using var aes = Aes.Create();
        aes.Key = Rfc2898DeriveBytes.Pbkdf2(
            Reversed("mmHH") + number + Reversed("MMyyyydd") + commonKey,
            Encoding.UTF8.GetBytes(saltStr),
            Rounds,
            HashAlgorithmName.SHA1,
            KeyBytes
        );
        var plain = Convert.ToBase64String(Encoding.UTF8.GetBytes(appUserId));
        var cipher = Convert.ToBase64String(aes.EncryptCbc(Encoding.UTF8.GetBytes(plain), aes.IV));
        return new()
        {
            ["uid"] = saltStr + Convert.ToHexString(aes.IV) + Convert.ToHexString(Encoding.UTF8.GetBytes(cipher)),
            ["dt"] = Time("yyyyMMdd"),
            ["tm"] = Time("HHmm"),
            ["rid"] = number,
        };
    }
}
