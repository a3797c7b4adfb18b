using Vortan.Assets;
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Battle.Actors;
using Vortan.Battle.Tuning;
using Vortan.Engine.Drawing;

namespace Vortan.Battle;

/// <summary>What a battle loads beside the bodies: how everybody fights, ways to film it, the place, and the tuning.</summary>
public sealed class BattleHolder : FighterHolder
{
    private const string SystemParam = nameof(BattleSystemParam);

    private readonly AssetSlot<BattleCharacterData> battleCharaData;
    private readonly AssetSlot<CameraSet> cameras;
    private readonly AssetSlot<Sprite> portrait;
    private readonly AssetSlot<StageModel> stage;
    private readonly AssetSlot<BattleSystemParam> system;

    public BattleHolder(AssetLoader loader) : base(loader)
    {
        (battleCharaData, cameras) = (Slot<BattleCharacterData>("Character/Data/Battle/{0}"), Slot<CameraSet>("Character/Data/Battle/{0}"));
        (portrait, stage, system) = (Slot<Sprite>("Character/Data/ModelOrder/{0}"), Slot<StageModel>("Stage/Data/{0}"), Slot<BattleSystemParam>("battle/system"));
    }

    public void AddAsset(int charaId, int formId, Action? onFinish)
    {
        if (NameOf(charaId, formId) is not { Length: > 0 } name) { onFinish?.Invoke(); return; }
        var (key, done) = (KeyOf(charaId, formId), After(3, onFinish));
        battleCharaData.Load(key, done, name);
        cameras.Load(key, done, name);
        portrait.Load(key, done, name);
    }

    public void AddStageAsset(string assetName, Action? onFinish) => stage.Load(assetName, onFinish);
    public void AddSystemParam(Action? onFinish) => system.Load(0, onFinish, asset: SystemParam);

    public BattleCharacterData? GetAsset(int charaId, int formId = 0) => battleCharaData.Get(KeyOf(charaId, formId));
    public CameraSet? GetCameras(int charaId, int formId = 0) => cameras.Get(KeyOf(charaId, formId));
    public Sprite? GetPortrait(int charaId, int formId = 0) => portrait.Get(KeyOf(charaId, formId));
    public StageModel? GetStageAsset(string assetName) => stage.Get(assetName);
    public BattleSystemParam? GetSystemParam() => system.Get(0);
}

public static class BattleHolders
{
    extension(AssetHolderRoot root)
    {
        public BattleHolder battleHolder => root.Get(static loader => new BattleHolder(loader));
    }
}
