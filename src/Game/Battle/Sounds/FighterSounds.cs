using System.Collections;
using Vortan.Assets.Holders;
using Vortan.Battle;

namespace Vortan.Game.Battle.Sounds;

/// <summary>The calls of single fighters, for menus.</summary>
public static class FighterSounds
{
    /// <summary>Brings a fighter's calls, which then stay ready. The name of their sheet is empty for somebody without any.</summary>
    public static void Load(int characterId, Action<string> onFinish)
    {
        var assets = AssetHolderRoot.Instance;
        assets.battleHolder.AddAsset(characterId, 0, () =>
        {
            if (assets.battleHolder.GetAsset(characterId)?.uniqueVoiceCueSheetName is not { Length: > 0 } name) { onFinish(""); return; }
            assets.loader.Run(Steps(name));
        });

        IEnumerator Steps(string name)
        {
            yield return assets.LoadCueSheet(name);
            onFinish(name);
        }
    }
}
