using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Battle.Actors;

namespace Vortan.Game.Ui;

/// <summary>The calls of single fighters, for menus.</summary>
public static class FighterSounds
{
    /// <summary>Loads a fighter's calls, which stay ready for a while. The name of their sheet is empty for fighters without any.</summary>
    public static void Load(int characterId, Action<string> onFinish)
    {
        if (!AssetHolderRoot.IsExist)
            return;
        var assets = AssetHolderRoot.Instance;
        assets.loader.Run(Steps());

        IEnumerator Steps()
        {
            var loading = AssetLoader.Take<BattleCharacterData>(FighterBundles.Fighting(characterId));
            yield return loading;
            var name = loading.Result?.uniqueVoiceCueSheetName ?? "";
            if (name != "")
            {
                // A fight releases its voices, but the menus need theirs after it.
                CueSheetWrapper.KeepLatest(name);
                yield return assets.LoadCueSheet(name, isAhead: true);
            }
            onFinish(name);
        }
    }
}
