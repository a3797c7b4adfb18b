/*
 * Times how long the assets of a chosen stage and two teams of fighters take to load, and logs
 * each result. A button hands one of the load routines to Measure, which runs it as a routine of
 * its own and follows the clock until it is done. The stage and the teams picked on the page feed
 * these loads. After loading a whole battle or just the stage, ShowPlace builds the place into the
 * view. Unloading, clearing and leaving the page all go through Release, which removes that place
 * first.
 */
using Vortan.Assets.Holders;
using Vortan.Battle;
using Vortan.Battle.Setting;
using Vortan.Game.Battle;

namespace Vortan.Game.Debug;

/// <summary>Measures how long a battle's assets take to load, all together or one kind at a time.</summary>
public sealed class AssetLoadProfile(PageFrame frame, Text log) : LogPage(frame, log)
{
    private const float ToolWidth = 241;

    /// <summary>
    /// Both teams stay empty until the fighter picker closes; until then the loads of fighters and
    /// actions have nothing to ask for.
    /// </summary>
    private IReadOnlyList<FighterSheet> player = [],
        enemy = [];
    /// <summary>
    /// Null until Show finds a stage in the master data, so the loads have to cope with no choice.
    /// </summary>
    private stage_master.Data? chosen;
    private SceneObject? place;

    public required ThingList<stage_master.Data> stages { get; init; }
    public required Text completeText { get; init; }

    /// <summary>Shows the place that was loaded.</summary>
    public required FigureView view { get; init; }

    private static AssetHolderRoot Assets => AssetHolderRoot.Instance;

    [Screen("AssetLoadProfile")]
    private static SceneObject View(UiKit ui)
    {
        // The callbacks below capture this variable, not its value. It is null until the page
        // factory assigns it, so none of them may run while the view is still being built.
        AssetLoadProfile page = null!;
        var (lines, log) = Log(ui, 240);
        var view = ui.Figure(1024, 400);
        var complete = ui.Label("", Style.Cell, width: 1024);
        var list = ui.Rows<stage_master.Data>(
            (stage, row) =>
                row.Show(
                    stage.battle_stage_asset_name,
                    $"{stage.battle_stage_id}",
                    stage == page.chosen ? Surfaces.Cell.Selected : Surfaces.Cell.Normal
                ),
            stage => page.Choose(stage),
            height: 110
        );
        // The steps are made inside the click, because an iterator runs only once and each press
        // needs a new one. The name is both the button's caption and the entry in the log.
        ButtonExpansion Load(string name, Func<AssetLoadProfile, IEnumerator> steps) =>
            Tool(ui, name, () => page.Run(page.Measure(name, steps(page))), ToolWidth);
        return ui.Page(
            PageKind.Over,
            "Loading a battle",
            frame =>
                page = new AssetLoadProfile(frame, log)
                {
                    stages = list,
                    completeText = complete,
                    view = view,
                    bgmState = (int)MenuSounds.BgmState.None,
                },
            list,
            view,
            ui.Row(
                20,
                Load("All", static page => page.TestLoad()),
                Load("Stage", static page => page.StageAssetLoad()),
                Load("Fighters", static page => page.CharaAssetLoad()),
                Load("Actions", static page => page.KelvoAssetLoad())
            ),
            ui.Row(
                20,
                Tool(ui, "Who", () => page.ChooseFighters(), ToolWidth),
                Tool(ui, "Unload", () => page.Run(page.Unload()), ToolWidth),
                Tool(ui, "Clear bundles", () => page.Run(page.ClearAssetBundle()), ToolWidth),
                Tool(ui, "Clear all files", () => page.CachClear(), ToolWidth)
            ),
            complete,
            lines
        );
    }

    protected override void Show()
    {
        if (!DataBaseRoot.IsExist)
            return;
        // A stage already chosen survives another Show. The first row is only the starting choice,
        // and an empty table leaves it null.
        chosen ??= Master.stage_master.data.FirstOrDefault();
        stages.Show(Master.stage_master.data);
    }

    private void Choose(stage_master.Data stage)
    {
        chosen = stage;
        // The highlight is worked out while a row is filled, by comparing its stage with the
        // chosen one, so the rows have to be filled again.
        stages.Refresh();
    }

    /// <summary>
    /// The teams are taken over when the picker closes, as lists made at that moment; side 0 is the
    /// player's and side 1 the enemy's.
    /// </summary>
    private void ChooseFighters() =>
        Root.Over<DebugCharacterSelectViewer>(onClose: page =>
        {
            (player, enemy) = (page.FightersOf(0), page.FightersOf(1));
            Write($"Player:{Names(player)} Enemy:{Names(enemy)}");
        });

    private static string Names(IEnumerable<FighterSheet> fighters) => string.Join(' ', fighters.Select(static one => one.character_id));

    private IEnumerator Measure(string what, IEnumerator steps)
    {
        var begun = World.Clock.Time;
        // Rounds up to hundredths of a second: 1.234 becomes 123.4, then 124, and is shown as
        // 1.24sec. Each call reads the clock anew.
        string LoadTime() => $"{Math.Ceiling((World.Clock.Time - begun) * 100) / 100}sec";
        // The hold on the loading display covers just the loop. The load runs beside this routine,
        // which looks once a frame whether it is done, so the measured time is in whole frames.
        using (General.UILoading.Hold())
            for (var load = Run(steps); !load.IsDone; )
            {
                completeText.Content = $"Loading:{LoadTime()}";
                yield return null;
            }
        completeText.Content = $"Complete:{LoadTime()}";
        Write($"{completeText.Content}, {what}, {chosen?.battle_stage_asset_name}");
    }

    private IEnumerator TestLoad()
    {
        // The practice order supplies the settings that this page doesn't offer. Both teams are
        // then replaced, even by an empty list, and without a chosen stage the id is 0.
        var setting = BattleStart.Practice(World, size: 1).Setting;
        foreach (var (team, wanted) in new[] { (setting.playerTeam, player), (setting.enemyTeam, enemy) })
        {
            team.battleCharacters.Clear();
            team.battleCharacters.AddRange(wanted);
        }
        setting.stage = new StageSetting(chosen?.battle_stage_id ?? 0, isReverse: false);
        yield return new BattleAssetLoader(World, setting);
        ShowPlace();
    }

    private IEnumerator StageAssetLoad()
    {
        // Each request gets its own callback from loads, and the yield waits for the whole group.
        // With no stage chosen the group stays empty.
        var loads = new PendingLoads();
        if (chosen != null)
            Assets.battleHolder.AddStageAsset(chosen.battle_stage_asset_name, loads.Add());
        yield return loads;
        ShowPlace();
    }

    private void ShowPlace()
    {
        // The former place goes first, so that two never stand in the view together. If the new
        // model is missing, the view stays hidden.
        HidePlace();
        if (chosen == null || Assets.battleHolder.GetStageAsset(chosen.battle_stage_asset_name) is not { } model)
            return;
        // The place is built under the object that carries the camera's owner. That parent must
        // exist, and it is moved to the origin before building.
        var stage = view.Camera.Owner.Parent!;
        stage.Transform.Position = default;
        place = model.Build(stage);
        (view.HasPlace, view.Camera.Far, view.Picture.Enabled) = (true, 300, true);
        view.Look(new(0, 3, 16), new(0, 2, 0), 40);
    }

    private void HidePlace()
    {
        // May be called with nothing shown. Clearing the field keeps a second call from destroying
        // the same object again.
        place?.Destroy();
        (place, view.Picture.Enabled) = (null, false);
    }

    /// <summary>
    /// Gives each fighter, then its further forms: one with two further forms counts as three
    /// bodies. It is worked out anew for each loop, and a fighter in both teams appears twice.
    /// </summary>
    private IEnumerable<FighterSheet> Bodies => player.Concat(enemy).SelectMany(static one => one.furtherForms.Prepend(one));

    private IEnumerator CharaAssetLoad()
    {
        var loads = new PendingLoads();
        foreach (var body in Bodies)
            Assets.characterModelHolder.AddAsset(body.character_id, body.form_id, default, loads.Add());
        yield return loads;
    }

    /// <summary>
    /// Works in two passes: the assets are requested together, then their documents are loaded one
    /// after another, since a document is reached through its asset. A missing asset yields null in
    /// place of a load.
    /// </summary>
    private IEnumerator KelvoAssetLoad()
    {
        var loads = new PendingLoads();
        foreach (var body in Bodies)
            Assets.battleHolder.AddAsset(body.character_id, body.form_id, loads.Add());
        yield return loads;
        foreach (var body in Bodies)
            yield return Assets.battleHolder.GetAsset(body.character_id, body.form_id)?.LoadDocument();
    }

    private void Release()
    {
        // The place built from a stage asset is destroyed before the loader's release.
        HidePlace();
        BattleAssetLoader.Release();
    }

    private IEnumerator Unload()
    {
        Release();
        yield return Assets.loader.UnloadAsset();
        Write("Unload");
    }

    /// <summary>The next load takes everything from the files again.</summary>
    private IEnumerator ClearAssetBundle()
    {
        // Its pictures would stay in memory.
        Release();
        // Unlike a plain unload, this closes the pools before the assets are unloaded.
        Assets.loader.ClosePools();
        yield return Assets.loader.UnloadAsset();
        Write("ClearAssetBundle");
    }

    private void CachClear()
    {
        Release();
        Assets.loader.AssetBundleCacingClear();
        Write("CachClear");
        SceneRest();
    }

    /// <summary>Opens the page again.</summary>
    private void SceneRest() => Root.ChangeScene(sceneTag);

    public override void Dispose()
    {
        // Leaving the page also removes the place and releases the battle's assets, before the
        // base class cleans up.
        Release();
        base.Dispose();
    }
}
