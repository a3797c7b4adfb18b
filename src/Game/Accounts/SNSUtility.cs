using System.Text;
using Vortan.Assets.Bundles;

namespace Vortan.Game.Accounts;

public static class SNSUtility
{
    /// <summary>Deciphers a setting. False, with the text as it was, when it is a plain one.</summary>
    public static bool Decrypto(ref string text)
    {
        var bytes = new byte[text.Length];
        if (!Convert.TryFromBase64String(text, bytes, out var length))
            return false;
        bytes = bytes[..length];
        if (length == 0 || !AssetBundleCrypto.Standard.Decrypto(ref bytes))
            return false;
        text = Encoding.UTF8.GetString(bytes);
        return true;
    }
}
