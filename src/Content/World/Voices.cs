using Vortan.Sound;

namespace Vortan.Content.World;

/// <summary>All cue sheets by name: music, places, the system's sounds, and each fighter's calls and blows.</summary>
public static class Voices
{
    private const string SystemVoice = "reed";

    private static readonly Dictionary<string, string> kinds = new()
    {
        ["Wren"] = "reed", ["Bram"] = "oak", ["Ione"] = "cloud", ["Tovi"] = "lark", ["Kesh"] = "mask", ["Maro"] = "flint", ["Sela"] = "reed", ["Okka"] = "reed", ["Dax"] = "flint", ["Neri"] = "cloud",
        ["Rook"] = "oak", ["Pim"] = "lark", ["Joss"] = "flint", ["Gorse"] = "oak", ["Tansy"] = "lark", ["Sabeth"] = "cloud", ["Brill"] = "reed", ["Toll"] = "mask", ["Hester"] = "cloud", ["Cob"] = "oak",
        ["Sumac"] = "reed", ["Alder"] = "oak", ["Vane"] = "mask", ["Lull"] = "cloud", ["StrawSam"] = "flint",
    };

    /// <summary>Sheets are made when first asked for; they hold recipes, so that making one costs next to nothing.</summary>
    public static IReadOnlyDictionary<string, Func<CueSheet>> Sheets { get; } = Create();

    /// <summary>The calls of a fighter in battle.</summary>
    public static string Calls(string fighter) => $"btl_vc_{fighter.ToLowerInvariant()}";

    /// <summary>The sounds of a fighter's arts.</summary>
    public static string Effects(string fighter) => $"btl_se_{fighter.ToLowerInvariant()}";

    private static Dictionary<string, Func<CueSheet>> Create()
    {
        var sheets = new Dictionary<string, Func<CueSheet>>
        {
            ["sys"] = CueSheets.System, ["btl_cmn"] = CueSheets.BattleCommon,
            ["sys_vc"] = () => CueSheets.Voice("sys_vc", SystemVoice), ["titlecall"] = () => CueSheets.Voice("titlecall", SystemVoice),
        };
        foreach (var name in CueSheets.Music) sheets.Add(name, () => CueSheets.OfMusic(name));
        foreach (var name in CueSheets.Places) sheets.Add(name, () => CueSheets.OfPlace(name));
        foreach (var (index, (fighter, kind)) in kinds.Index())
        {
            // A few per cent up or down, so that no two people sound the same.
            var (pitch, size) = (1 + (index * 7 % 9 - 4) * .02, 1 + (index * 5 % 9 - 4) * .01);
            sheets.Add(Effects(fighter), () => CueSheets.FighterEffects(Effects(fighter)));
            foreach (var name in new[] { Calls(fighter), $"gacha_card_vc_{fighter.ToLowerInvariant()}" })
                sheets.Add(name, () => CueSheets.Voice(name, kind, pitch, size));
        }
        return sheets;
    }
}
