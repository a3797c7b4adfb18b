using Vortan.Assets.Holders;

namespace Vortan.Game.Downloads;

/// <summary>Loads what every later screen shares, once on each way from the title into the game.</summary>
public sealed class CommonAssetLoader : FlowScene
{
    [Screen("CommonAssetLoader")]
    private static SceneObject View(UiKit ui) => Build(ui, new CommonAssetLoader());

    protected override IEnumerator Steps()
    {
        var (assets, loads) = (AssetHolderRoot.Instance, new PendingLoads());
        assets.commonHolder.AddIconSets(loads.Add());
        foreach (var state in new[] { MenuSounds.BgmState.Matching, MenuSounds.BgmState.CharacterSelect, MenuSounds.BgmState.Gacha })
            Run(assets.StreamingLoading(MenuSounds.bgmCueNames[(int)state], loads.Add()));
        yield return loads;
    }
}
