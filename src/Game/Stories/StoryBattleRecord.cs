using Vortan.Assets.Bundles;
using Vortan.Data;

namespace Vortan.Game.Stories;

/// <summary>What it takes to fight a battle again that was cut off: the stage, who went there, and the luck of that day.</summary>
public sealed class StoryBattleRecord
{
    public int storyId, seed;
    public int[] fighters = [];
}

/// <summary>The program, pictures and rules under which a battle began. Under others it would be another battle.</summary>
public readonly record struct BattleVersion(string binary, int assetBundle, uint assetBundleHash, int master)
{
    public static BattleVersion Now
    {
        get
        {
            var bundles = AssetBundleManagerVortan.Instance;
            return new(AppVersion.Text, bundles.contentsVersion, bundles.contentsHash, DataBaseRoot.Instance.MasterData.loader.localVersion[OriginalMasterVersion.Whole].version_);
        }
    }
}
