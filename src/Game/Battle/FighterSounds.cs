using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Battle;

namespace Vortan.Game.Battle;

/// <summary>The cue sheets of single fighters.</summary>
public static class FighterSounds
{
    /// <summary>Brings a fighter's own sheets, which then stay ready. The names are empty for somebody without any.</summary>
    public static void Load(int characterId, Action<(string Effects, string Voice)> onFinish)
    {
        var assets = AssetHolderRoot.Instance;
        assets.battleHolder.AddAsset(characterId, 0, () =>
        {
            if (assets.battleHolder.GetAsset(characterId) is not { } data) { onFinish(("", "")); return; }
            string[] names = [data.uniqueSoundCueSheetName, data.uniqueVoiceCueSheetName];
            var left = names.Length;
            foreach (var name in names)
                assets.loader.Run(assets.StreamingLoading(name, () =>
                {
                    CueSheetWrapper.RegisterCueSheet(name, assets.GetDownloadingStreamingPath(name));
                    if (--left == 0) onFinish((names[0], names[1]));
                }));
        });
    }
}
