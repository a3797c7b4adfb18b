/*
 * Collects the names of bundles to fetch before the first screens. The list joins what the current
 * preview rows name with fixed lists of music, sounds and battle assets, and the paths that
 * CommonHolder needs. Each name passes through the local Add, which drops those already on the
 * device. SizeOf then measures such a list.
 */
using Vortan.Assets;
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;

namespace Vortan.Game.Downloads;

/// <summary>The bundles that a player needs before the first screen, as far as this device lacks them.</summary>
public static class InitialAssets
{
    /// <summary>
    /// Each of these is requested twice, as it stands and with "_strm" added: "bgm_btl_pvp" and
    /// "bgm_btl_pvp_strm".
    /// </summary>
    private static readonly string[] music =
    [
        "bgm_gacha_movie",
        "bgm_gasha_card",
        "bgm_menu_matching",
        "bgm_charasele",
        "bgm_gasha_main",
        "bgm_result_win",
        "bgm_result_lose",
        "bgm_result_draw",
        "bgm_btl_npc_norm",
        "bgm_btl_npc_mill",
        "bgm_btl_npc_lantern",
        "bgm_btl_npc_gale",
        "bgm_btl_npc_boss_a",
        "bgm_btl_pvp",
        "bgm_btl_rising_rush",
    ];
    /// <summary>
    /// Unlike music, these are requested under the one name only.
    /// </summary>
    private static readonly string[] sounds =
    [
        "VFX_Gasha_LightBurst",
        "gacha_cmn",
        "VFX_Opning01",
        "btl_cmn",
        "str_vc_announcement",
        "sys_vc",
        "rankup_cmn",
    ];
    private static readonly string[] battles =
    [
        "battle/previewasset/orderdata",
        "battle/previewasset/character2d",
        "ui/texture/localize/menu/gashapickuplineup",
        "character/common",
        "particlesystem/cmn",
        "particlesystem/cmn_texture",
        "Character/Data/Ability",
        "gacha/production_01",
        "battle/system",
        "battle/rules",
    ];

    public static IReadOnlyCollection<string> GetDLAssetLavels()
    {
        // Voices from the rows wait in a list of their own, because they need the streaming format
        // that is applied further down.
        var (list, streaming) = (new List<string>(), new List<string>());
        // Takes rows that end later than now. The end date is read as Japanese time.
        foreach (
            var row in Master.battleprevieworder_master.data.Where(static row =>
                TimeFunction.GetUnixDateDateTime(row.end_date, isJSTString: true) > TimeFunction.NowDateTime
            )
        )
        {
            foreach (var name in row.dl_list.Split(';', StringSplitOptions.RemoveEmptyEntries))
                Add(name);
            Add(PictureBundles.Large(row.gasha_creative_aseet_name).Bundle);
            // "-1" and "none" mark an empty voice slot, not a bundle.
            streaming.AddRange(row.previews_voice_name.Where(static name => name is not ("-1" or "none")));
        }
        foreach (var name in streaming.Concat(music.SelectMany(static name => new[] { name, $"{name}_strm" })).Concat(sounds))
            Add(string.Format(AssetLoader.StreamingFormat, name));
        foreach (var name in battles.Concat(CommonHolder.needInitialPaths))
            Add(name);
        return list;

        void Add(string name)
        {
            // Rows and fixed lists may name the same bundle. The first mention keeps its place and
            // later ones are dropped, so it isn't downloaded or counted twice.
            if (name != "" && !AssetLoader.isCashAssetBundle(name) && !list.Contains(name))
                list.Add(name);
        }
    }

    public static long SizeOf(IReadOnlyCollection<string> names) => AssetBundleManagerVortan.Instance.GetDownloadSize(names);
}
