/*
 * Turns the player's picture quality, text language and voice language into an ordered list of
 * variant names and gives it to the base manager through variants. Each of the three setters
 * rebuilds the whole list, so it follows later changes of an option too. Initialize forgets what
 * is open, sets the address and the options, and then loads the root manifest.
 */
using Vortan.Core;
using Vortan.Data.Save;
using Vortan.Engine;

namespace Vortan.Assets.Bundles;

/// <summary>The game's bundle manager: it knows which variants this player wants.</summary>
public sealed class AssetBundleManagerVortan(BundleStore store, BundleDownloads downloads) : AssetBundleManager(store, downloads)
{
    public enum QualityKind
    {
        Quality,
        Compact,
    }

    /// <summary>
    /// Must equal the number of words in VariantsFor: each word has one bit, so three words give 1
    /// &lt;&lt; 3 = 8 combinations.
    /// </summary>
    private const int Parts = 3;

    public static new AssetBundleManagerVortan Instance => (AssetBundleManagerVortan)AssetBundleManager.Instance;

    public LanguageKind language
    {
        get;
        set
        {
            field = value;
            ApplyVariants();
        }
    } = LanguageKind.Japanese;
    public LanguageKind voiceLanguage
    {
        get;
        set
        {
            field = value;
            ApplyVariants();
        }
    } = LanguageKind.Japanese;
    public QualityKind quality
    {
        get;
        set
        {
            field = value;
            ApplyVariants();
        }
    }

    /// <summary>Forgets what is open, and fetches the catalogue again.</summary>
    public Routine Initialize(string address, LocalSaveData.Common options, Action? onFinished = null)
    {
        CleanAllAssetBundle();
        baseURL = address;
        (language, voiceLanguage, quality) = (
            options.other.viewLanguage_,
            options.other.voiceLanguage_,
            (QualityKind)options.screen.charaIllustQuarity_
        );
        return LoadRootManifest(onFinished);
    }

    private void ApplyVariants() => variants = VariantsFor(quality, language, voiceLanguage);

    /// <summary>The closest variant first; enciphered ones only where there is no plain one.</summary>
    public static IReadOnlyList<string> VariantsFor(QualityKind quality, LanguageKind view, LanguageKind voice)
    {
        string[] words =
        [
            quality == QualityKind.Compact ? "sd" : "hd",
            WordOf(view),
            voice == LanguageKind.Japanese ? "voice_jpn" : "voice_eng",
        ];
        // A set bit drops the word at that place: 0 gives hd-jpn-voice_jpn, 1 gives jpn-voice_jpn,
        // 4 gives hd-jpn and 7 an empty name. Counting upwards gives up the quality first and the
        // voice last.
        var plain = Enumerable
            .Range(0, 1 << Parts)
            .Select(left => string.Join('-', words.Where((_, part) => (left & 1 << part) == 0)))
            .ToArray();
        // Seven plain names, then eight enciphered ones: the empty name is left out of the first
        // group and becomes a bare crypto in the second.
        return [.. plain.Where(name => name != ""), .. plain.Select(name => name == "" ? "crypto" : $"{name}-crypto")];
    }

    private static string WordOf(LanguageKind language) =>
        language switch
        {
            LanguageKind.Japanese => "jpn",
            LanguageKind.French => "fre",
            LanguageKind.Korean => "kore",
            LanguageKind.Chinese => "chi",
            LanguageKind.Deutschland => "de",
            _ => "eng",
        };
}
