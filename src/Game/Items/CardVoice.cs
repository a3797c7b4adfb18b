using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;

namespace Vortan.Game.Items;

/// <summary>What fighters say beside their card when they join. Each of them says it only once, so it doesn't stay loaded.</summary>
public static class CardVoice
{
    /// <summary>Brings it to this device, so that it can come with the fighter.</summary>
    public static IEnumerator Load(int fighter)
    {
        if (SheetOf(fighter) is { Length: > 0 } sheet && AssetHolderRoot.IsExist)
            yield return AssetHolderRoot.Instance.LoadCueSheet(sheet, isAhead: true);
    }

    public static bool IsReady(int fighter) =>
        SheetOf(fighter) is var sheet && (sheet == "" || CueSheetWrapper.Get(sheet)?.IsReady(0) == true);

    public static void Play(int fighter)
    {
        if (SheetOf(fighter) is { Length: > 0 } sheet && GeneralRoot.IsExist)
            GeneralRoot.Instance.Sounds.SysSoundPlayer.PlaySound(sheet, 0, isVoice: true);
    }

    public static void Release(int fighter) => CueSheetWrapper.UnregisterCueSheet(SheetOf(fighter));

    private static string SheetOf(int fighter) =>
        Master.character_property_master.GetData(fighter)?.character_asset_name.Split('_') is [_, var voice, ..]
            ? $"gacha_card_vc_{voice.ToLowerInvariant()}"
            : "";
}
