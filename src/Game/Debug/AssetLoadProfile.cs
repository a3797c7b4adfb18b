using Vortan.Assets.Holders;
using Vortan.Battle.Setting;
using Vortan.Game.Battle;

namespace Vortan.Game.Debug;

/// <summary>How long everything takes that a battle needs: cold, or while some of it is still in memory.</summary>
public sealed class AssetLoadProfile(PageFrame frame, Text log) : LogPage(frame, log)
{
    private int size = 1;

    public required ThingList<stage_master.Data> stages { get; init; }

    [Screen("AssetLoadProfile")]
    private static SceneObject View(UiKit ui)
    {
        AssetLoadProfile page = null!;
        var (lines, log) = Log(ui, 420);
        var list = ui.Rows<stage_master.Data>(
            static (stage, row) => row.Show(stage.battle_stage_asset_name, $"{stage.battle_stage_id}"),
            stage => page.Run(page.TestLoad(stage.battle_stage_id)),
            height: 110
        );
        var people = ui.TabGroup(1024, 88, "One against one", "Two each", "Three each");
        people.SetOnTabChangeEvent(index => page.size = index + 1);
        return ui.Page(
            PageKind.Over,
            "Loading a battle",
            frame => page = new AssetLoadProfile(frame, log) { stages = list },
            people,
            list,
            ui.Row(20, Tool(ui, "Unload", () => page.Run(page.Unload()), 502), Tool(ui, "Clear all files", () => page.CachClear(), 502)),
            lines
        );
    }

    protected override void Show()
    {
        if (DataBaseRoot.IsExist)
            stages.Show(DataBaseRoot.Original.stage_master.data);
    }

    private IEnumerator TestLoad(int stage)
    {
        var setting = BattleStart.Practice(World, size).Setting;
        setting.stage = new StageSetting(stage, isReverse: false);
        var begun = World.Clock.UnscaledTime;
        using (General.UILoading.Hold())
            yield return new BattleAssetLoader(World, setting);
        Write($"Complete:{Math.Ceiling((World.Clock.UnscaledTime - begun) * 100) / 100}sec, stage {stage}, {size} against {size}");
    }

    private IEnumerator Unload()
    {
        BattleAssetLoader.Release();
        yield return AssetHolderRoot.Instance.loader.UnloadAsset();
        Write("Unload");
    }

    private void CachClear()
    {
        BattleAssetLoader.Release();
        AssetHolderRoot.Instance.loader.AssetBundleCacingClear();
        Write("CachClear");
    }

    public override void Dispose()
    {
        BattleAssetLoader.Release();
        base.Dispose();
    }
}
