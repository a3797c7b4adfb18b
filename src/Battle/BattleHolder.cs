/*
 * Keeps the assets of a battle in one typed slot per kind, filled by the Add methods and read by
 * the Get methods. An Add method starts the loads and takes a callback for their end; the matching
 * Get method looks in the same slot and may return null, so callers load first and read
 * afterwards. Both sides must build the same key: fighter and form, with clothes for portraits, a
 * name for stages and preview orders, and 0 for the shared tuning. The extension at the end
 * reaches the holder through the asset root.
 */
using Vortan.Assets;
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Battle.Abilities;
using Vortan.Battle.Actors;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Battle.Tuning;
using Vortan.Data.Player;
using Vortan.Engine.Drawing;

namespace Vortan.Battle;

/// <summary>What a battle loads beside the bodies: sequences and actions, films, the stage and the tuning.</summary>
public sealed class BattleHolder : FighterHolder
{
    /// <summary>
    /// Follows the class name, as the nameof arguments below do, so renaming one of these classes
    /// also changes the name of the asset that is asked for.
    /// </summary>
    private const string SystemParam = nameof(BattleSystemParam);

    private readonly AssetSlot<BattleCharacterData> battleCharaData;
    private readonly AssetSlot<CameraSet> cameras;
    private readonly AssetSlot<Sprite> portrait;
    private readonly AssetSlot<StageModel> stage;
    private readonly AssetSlot<BattleSystemParam> system;
    private readonly AssetSlot<AbilityAssets> abilities;
    private readonly AssetSlot<AiPlans> plans;
    private readonly AssetSlot<RisingKoParams> risingKo;
    private readonly AssetSlot<BossIntros> bossIntros;
    private readonly AssetSlot<BattlePreviewOrderData> previewOrders;

    public BattleHolder(AssetLoader loader)
        : base(loader)
    {
        (battleCharaData, cameras, portrait) = (Slot<BattleCharacterData>("{0}"), Slot<CameraSet>("{0}"), Slot<Sprite>("{0}"));
        (stage, system, abilities) = (
            Slot<StageModel>("Stage/Data/{0}"),
            Slot<BattleSystemParam>("battle/system"),
            Slot<AbilityAssets>("battle/rules")
        );
        (plans, risingKo) = (Slot<AiPlans>("battle/rules"), Slot<RisingKoParams>("battle/rules"));
        bossIntros = Slot<BossIntros>("battle/rules");
        previewOrders = Slot<BattlePreviewOrderData>("battle/previewasset/orderdata");
    }

    public void AddAsset(int charaId, int formId, Action? onFinish)
    {
        // Both loads share one callback, and the 2 must match their number; a third load here
        // needs a 3.
        var (key, fighting, done) = (KeyOf(charaId, formId), FighterBundles.Fighting(charaId, formId), After(2, onFinish));
        battleCharaData.Load(key, done, fighting);
        cameras.Load(key, done, fighting);
    }

    /// <summary>
    /// A single load passes onFinish straight on. The clothes are part of the key, so a portrait
    /// loaded for one set isn't found under another.
    /// </summary>
    public void AddPortrait(int charaId, int formId, Clothes clothes, Action? onFinish) =>
        portrait.Load(KeyOf(charaId, formId, clothes), onFinish, FighterBundles.Face(charaId, formId, clothes));

    public void AddStageAsset(string assetName, Action? onFinish) => stage.Load(assetName, onFinish);

    public void AddSystemParam(Action? onFinish)
    {
        // Five loads follow, so the count is 5 and has to change with them. Preview orders aren't
        // among them and need their own call.
        var done = After(5, onFinish);
        system.Load(0, done, asset: SystemParam);
        // This slot and the three after it have the same path and key 0, so the asset name tells
        // their requests apart.
        abilities.Load(0, done, asset: nameof(AbilityAssets));
        plans.Load(0, done, asset: nameof(AiPlans));
        risingKo.Load(0, done, asset: nameof(RisingKoParams));
        bossIntros.Load(0, done, asset: nameof(BossIntros));
    }

    public void AddPreviewOrderAsset(string assetName, Action? onFinish) => previewOrders.Load(assetName, onFinish);

    public BattlePreviewOrderData? GetPreviewOrderAsset(string assetName) => previewOrders.Get(assetName);

    /// <summary>
    /// Without a form this reads form 0, the entry that AddAsset fills when it is called with
    /// formId 0.
    /// </summary>
    public BattleCharacterData? GetAsset(int charaId, int formId = 0) => battleCharaData.Get(KeyOf(charaId, formId));

    public CameraSet? GetCameras(int charaId, int formId = 0) => cameras.Get(KeyOf(charaId, formId));

    public Sprite? GetPortrait(int charaId, int formId, Clothes clothes) => portrait.Get(KeyOf(charaId, formId, clothes));

    public StageModel? GetStageAsset(string assetName) => stage.Get(assetName);

    public BattleSystemParam? GetSystemParam() => system.Get(0);

    public AbilityAssets? GetAbilities() => abilities.Get(0);

    public AiPlans? GetPlans() => plans.Get(0);

    public RisingKoParams? GetRisingKo() => risingKo.Get(0);

    public BossIntros? GetBossIntros() => bossIntros.Get(0);
}

public static class BattleHolders
{
    extension(AssetHolderRoot root)
    {
        public BattleHolder battleHolder => root.Get(static loader => new BattleHolder(loader));
    }
}
