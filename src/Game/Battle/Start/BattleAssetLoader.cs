/*
 * Gathers what one battle needs in two waves. The constructor works out the distinct fighters and
 * the stage from the setting and starts the loads that these alone can name. BringBelongings then
 * waits for the data of stage and fighters, and queues the sheets, partners and things named in
 * them. Both waves count in the shared loads, on which IsDone and Progress report. Once IsDone is
 * true, Cast and the properties read the results from the shared holders, which Release empties.
 */
using Vortan.Assets.Holders;
using Vortan.Battle;
using Vortan.Battle.Abilities;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Battle.Tuning;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle.Sounds;

namespace Vortan.Game.Battle;

/// <summary>Brings everything that a battle needs into the holders. A second loader for the same battle finds it there.</summary>
public sealed class BattleAssetLoader : IWait
{
    private readonly World world;
    private readonly PendingLoads loads = new();
    private readonly string stage;

    public BattleAssetLoader(World world, BattleSetting setting)
    {
        this.world = world;
        setting.TellApart();
        CrashReportHelper.AddExtraData(
            CrashReportHelper.Tag.Btl_Ch,
            $"p{Ids(setting.playerTeam, 3)},e{Ids(setting.enemyTeam, 3)},s{Ids(setting.playerSubTeam, 1)}"
        );
        // Ids 11 and 12 against 21, with an empty sub team, give "p11,12,e21,s".
        static string Ids(TeamInfo team, int most) =>
            string.Join(',', team.battleCharacters.Take(most).Select(static fighter => fighter.character_id));
        // Must be set before Faces or Bodies is read, as both derive from it. Keys compare by
        // value, so a fighter who stands on both sides with an equal key is listed once.
        Forms =
        [
            .. setting
                .playerTeam.battleCharaForms.Concat(setting.playerSubTeam.battleCharaForms)
                .Concat(setting.enemyTeam.battleCharaForms)
                .Select(BattleCast.KeyOf)
                .Distinct(),
        ];
        // With 5 rows, a seed of 17 picks index 2. Without rows, Math.Max prevents a division by
        // zero and the place is null.
        var places = Master.stage_master.data;
        // Without a named stage, the seed that both sides share chooses one.
        var place =
            places.Find(row => row.battle_stage_id == setting.stage.id)
            ?? places.ElementAtOrDefault(setting.playerTeam.randomSeed % Math.Max(1, places.Count));
        stage = place?.battle_stage_asset_name ?? "";

        var assets = AssetHolderRoot.Instance;
        assets.battleHolder.AddSystemParam(loads.Add());
        // One model serves all clothes with the same costume, while the portraits below are asked
        // for by the whole of Clothes.
        foreach (var (id, form, clothes) in Faces.DistinctBy(static fighter => (fighter.Id, fighter.Form, fighter.Clothes.Costume)))
            assets.characterModelHolder.AddAsset(id, form, clothes, loads.Add());
        foreach (var (id, form, clothes) in Faces)
            assets.battleHolder.AddPortrait(id, form, clothes, loads.Add());
        foreach (var team in new[] { setting.playerTeam, setting.playerSubTeam, setting.enemyTeam })
            assets.characterModelHolder.AddAccessory(
                team.avatarPartsIds.ElementAtOrDefault((int)UserData.UserUnit.AvatarInfo.CustomizeType.Accessar2),
                loads.Add()
            );
        if (setting.spec.battlePreviewOrderDataName is { Length: > 0 } orders)
            assets.battleHolder.AddPreviewOrderAsset(orders, loads.Add());
        Voices = new BattleDemoVoiceManager(world, setting, Sheets);
        BattleBgmPlayer.Setup(setting, Sheets);
        Sheets.Register(setting.spec.bossIntroVoiceCueSheetName);
        // The entry added here stays open until the coroutine has queued all its loads, so IsDone
        // can't turn true between the two waves.
        assets.loader.Run(BringBelongings(loads.Add()));
    }

    public IReadOnlyList<CastKey> Forms { get; }

    /// <summary>Includes the fighters whose special arts are borrowed.</summary>
    private IEnumerable<(int Id, int Form, Clothes Clothes)> Faces =>
        Forms
            .Select(static fighter => (fighter.Id, fighter.Body, fighter.Clothes))
            .Concat(Forms.Where(static fighter => fighter.Lender > 0).Select(static fighter => (fighter.Lender, 0, default(Clothes))))
            .Distinct();

    /// <summary>
    /// Character data depend on fighter and form alone, so one fighter in two costumes is asked for
    /// once.
    /// </summary>
    private IEnumerable<(int Id, int Form)> Bodies => Faces.Select(static fighter => (fighter.Id, fighter.Form)).Distinct();
    public BattleCueSheetManager Sheets { get; } = new();
    public BattleDemoVoiceManager Voices { get; }
    public bool IsDone => loads.IsDone;

    /// <summary>Counts parts of files, too: the other player gives up after 60 s without progress, and one file can take longer.</summary>
    public float Progress => IsDone ? 1 : (loads.Progress + AssetHolderRoot.Instance.loader.downloadProgress) / 2;

    public BattleSystemParam? Tuning => AssetHolderRoot.Instance.battleHolder.GetSystemParam();
    public AbilityAssets? Abilities => AssetHolderRoot.Instance.battleHolder.GetAbilities();
    public AiPlans? Plans => AssetHolderRoot.Instance.battleHolder.GetPlans();
    /// <summary>
    /// While the holder has none, each read makes a new default object: callers need no null check,
    /// but changes to it would be lost.
    /// </summary>
    public BossIntros BossIntros => AssetHolderRoot.Instance.battleHolder.GetBossIntros() ?? new();
    public RisingKoParams RisingKo => AssetHolderRoot.Instance.battleHolder.GetRisingKo() ?? new();
    public StageModel? Stage => AssetHolderRoot.Instance.battleHolder.GetStageAsset(stage);

    /// <summary>Menus need neither the place nor all these bodies.</summary>
    public static void Release()
    {
        CrashReportHelper.AddExtraData(CrashReportHelper.Tag.Btl_Ch, "");
        // The holders are shared, so data that other callers put there, such as FighterSounds, go
        // too.
        AssetHolderRoot.Instance.battleHolder.DisposeAll(isAssetBundleClear: true);
        AssetHolderRoot.Instance.characterModelHolder.DisposeAll(isAssetBundleClear: true);
    }

    /// <summary>Fighters and places name their own sheets, and fighters what their arts show.</summary>
    private IEnumerator BringBelongings(Action onFinish)
    {
        var assets = AssetHolderRoot.Instance;
        // A count of its own: waiting for loads here would never end, because this coroutine's own
        // entry there closes only with onFinish.
        var named = new PendingLoads();
        assets.battleHolder.AddStageAsset(stage, named.Add());
        foreach (var (id, form) in Bodies)
            assets.battleHolder.AddAsset(id, form, named.Add());
        yield return named;
        Sheets.Register(Stage?.AmbientSound);
        foreach (var data in Forms.Select(fighter => assets.battleHolder.GetAsset(fighter.Id, fighter.Body)))
        {
            yield return data?.LoadDocument();
            Sheets.Register(data?.uniqueSoundCueSheetName);
            Sheets.Register(data?.uniqueVoiceCueSheetName);
        }
        // Unlike the loop above, this one includes the lenders, whose arts may show partners and
        // things as well.
        foreach (var data in Bodies.Select(body => assets.battleHolder.GetAsset(body.Id, body.Form)))
        {
            yield return data?.LoadDocument();
            foreach (var partner in data?.partnerCharacterDataList ?? [])
            {
                assets.characterModelHolder.AddAsset(partner.characterId, 0, default, loads.Add());
                Sheets.Register(partner.uniqueSoundCueSheet);
                Sheets.Register(partner.uniqueVoiceCueSheet);
            }
            if (data?.LoadDocument().GetRootObject() != null)
                foreach (var thing in data.Things)
                    assets.characterModelHolder.AddThing(thing, loads.Add());
        }
        // Comes last, since a sheet registered after this loop would not be fetched by it.
        foreach (var sheet in Sheets.GetCueSheetNameList())
            assets.loader.Run(assets.StreamingLoading(sheet, loads.Add()));
        onFinish();
    }

    /// <summary>All fighters in each of their forms, or null when one could not be loaded.</summary>
    public Dictionary<CastKey, BattleCast>? Cast()
    {
        // Loads can end without success, so every key is checked: with four forms and three found,
        // the result is null. Forms holds no duplicates, so Add can't throw.
        var people = new Dictionary<CastKey, BattleCast>();
        foreach (var key in Forms)
            if (BattleCast.Find(world, key) is { } cast)
                people.Add(key, cast);
        return people.Count == Forms.Count ? people : null;
    }
}
