/*
 * Keeps the assets of cut-scenes in one slot per kind: the AddAsset methods start loads that
 * report through a callback, the GetAsset methods read what has arrived. Asking for a scenario or
 * its archive also notes the scene's id, and lookups by a script's names walk these ids in order
 * and take the first match. A lookup therefore depends on which scenes were requested, in which
 * order, and whether their data has come. DisposeAll drops the assets and the ids together.
 * StoryDemoAssets makes the holder and its loader reachable from the asset root.
 */
using Vortan.Assets;
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Engine.Drawing;
using Vortan.Scenario.Data;
using DocumentHolder = Vortan.Battle.Actions.DocumentHolder;

namespace Vortan.Game.Scenario;

/// <summary>
/// What cut-scenes are made of, while they are played. Things that scripts name are looked for in every scene that is held, in
/// the order in which they were asked for.
/// </summary>
public sealed class StoryDemoHolder : HolderBase
{
    /// <summary>
    /// StoryDemoLoader uses the same prefix to tell which backgrounds are maps to load, so both
    /// sides must agree on it.
    /// </summary>
    internal const string EventMap = "story_event_map_bg_";
    /// <summary>
    /// The key for slots that hold a single asset; their paths have no place for a number.
    /// </summary>
    private const int Shared = 0;

    private readonly AssetSlot<StoryDemoMasterData> master;
    private readonly AssetSlot<StoryDemoLocalizeData> localize;
    private readonly AssetSlot<StoryDemoScenarioData> scenario;
    private readonly AssetSlot<StoryDemoScenarioLocalizeData> scenarioLocalize;
    private readonly AssetSlot<StoryDemoScenarioArchiveData> archive;
    private readonly AssetSlot<Sprite> characterDetailCard,
        eventNotice,
        eventMap;
    private readonly AssetSlot<StageModel> stage;
    private readonly AssetSlot<FigureModel> body,
        thing;
    private readonly AssetSlot<MotionSet> motions;
    private readonly AssetSlot<DocumentHolder> actions;
    private readonly List<int> storyDemoIds = [];

    public StoryDemoHolder(AssetLoader loader)
        : base(loader)
    {
        (master, localize) = (
            Slot<StoryDemoMasterData>("StoryDemo/StoryDemoMasterData"),
            Slot<StoryDemoLocalizeData>("StoryDemo/Localize/StoryDemoLocalizeData")
        );
        actions = Slot<DocumentHolder>("StoryDemo/StoryDemoActions");
        // Scene ids are filled up to eight digits: 1234 becomes StoryDemoScenarioData_00001234.
        scenario = Slot<StoryDemoScenarioData>("StoryDemo/Scenario/StoryDemoScenarioData_{0:D8}");
        scenarioLocalize = Slot<StoryDemoScenarioLocalizeData>("StoryDemo/ScenarioLocalize/StoryDemoScenarioLocalizeData_{0:D8}");
        archive = Slot<StoryDemoScenarioArchiveData>("StoryDemo/ScenarioArchive/StoryDemoScenarioArchiveData_{0:D8}");
        (eventNotice, eventMap, stage) = (
            Slot<Sprite>(PictureBundles.Creative + "story_event_{0:D4}"),
            Slot<Sprite>(PictureBundles.Creative + "story_event_map_bg_{0:D2}"),
            Slot<StageModel>("Stage/Data/{0}")
        );
        // The keys of cards, bodies and motions are only numbers to find them by; the bundle is
        // handed over with each load.
        characterDetailCard = Slot<Sprite>("{0}");
        (body, thing, motions) = (Slot<FigureModel>("{0}"), Slot<FigureModel>(FighterBundles.Thing("{0}")), Slot<MotionSet>("{0}"));
    }

    public void AddAssetMaster(Action? onFinish) => master.Load(Shared, onFinish);

    public void AddAssetActions(Action? onFinish) => actions.Load(Shared, onFinish);

    public void AddAssetLocalize(Action? onFinish) => localize.Load(Shared, onFinish);

    public void AddAssetScenario(int id, Action? onFinish)
    {
        // Noted before the data arrives, so the order is that of the requests and not of the
        // loads' ends.
        Remember(id);
        scenario.Load(id, onFinish);
    }

    public void AddAssetScenarioArchive(int id, Action? onFinish)
    {
        // Backgrounds in an archive are reached through the scenario of the same id, so that one
        // has to be loaded as well.
        Remember(id);
        archive.Load(id, onFinish);
    }

    public void AddAssetScenarioLocalize(int id, Action? onFinish) => scenarioLocalize.Load(id, onFinish);

    public void AddAssetEventNoticeSprite(int id, Action? onFinish) => eventNotice.Load(id, onFinish);

    /// <summary>Both pictures of a fighter's card, as an awakened one has another.</summary>
    public void AddAssetCharacterDetailCard(int characterId, Action? onFinish)
    {
        // The number has to match the loads below, as each of them reports once to the shared
        // callback.
        var done = After(2, onFinish);
        foreach (var isPlenty in new[] { false, true })
        {
            var card = CharacterDetailedHolder.GetCard(characterId, isPlenty);
            characterDetailCard.Load(CardId(characterId, isPlenty), done, card.Bundle, card.Name);
        }
    }

    public void AddAssetEventMapSprite(int id, Action? onFinish) => eventMap.Load(id, onFinish);

    public void AddAssetStage(string assetName, Action? onFinish) => stage.Load(assetName, onFinish);

    /// <summary>The body is loaded before it is shown.</summary>
    public void AddAssetCharacter(int characterId, Action? onFinish) => AddBody(characterId, FighterBundles.Shown(characterId), onFinish);

    /// <summary>The hero in another form than her own.</summary>
    public void AddAssetHero(int form, Action? onFinish) =>
        AddBody(-1 - form, FighterBundles.Shown(CharacterID.Ondri_01_9000, form), onFinish);

    /// <summary>
    /// Loads body and motions under one key from one bundle, and reports when both are done. Forms
    /// of the hero use -1 - form as key: form 0 gives -1, form 3 gives -4. That keeps them apart
    /// from characters as long as character ids aren't negative.
    /// </summary>
    private void AddBody(int key, string bundle, Action? onFinish)
    {
        var done = After(2, onFinish);
        body.Load(key, done, bundle);
        motions.Load(key, done, bundle);
    }

    public void AddAssetThing(string name, Action? onFinish) => thing.Load(name, onFinish);

    public StoryDemoMasterData? GetAssetMaster() => master.Get(Shared);

    /// <summary>Actions of fighters shown in full size.</summary>
    public DocumentHolder? GetAssetActions() => actions.Get(Shared);

    /// <summary>
    /// Null until a scene with this production has been loaded; CreateModel of the character model
    /// then makes nothing.
    /// </summary>
    public StoryDemoProductionData? GetAssetProduction(int id) =>
        Find(scene => scene.productionDatas.Find(production => production.ProductionId == id));

    public StoryDemoLocalizeData? GetAssetLocalize() => localize.Get(Shared);

    public StoryDemoScenarioData? GetAssetScenario(int id) => scenario.Get(id);

    public StoryDemoScenarioLocalizeData? GetAssetScenarioLocalize(int id) => scenarioLocalize.Get(id);

    public StoryDemoScenarioArchiveData? GetAssetScenarioArchive(int id) => archive.Get(id);

    public Sprite? GetAssetEventNoticeSprite(int id) => eventNotice.Get(id);

    public Sprite? GetAssetCharacterDetailCard(int characterId, bool isPlenty) => characterDetailCard.Get(CardId(characterId, isPlenty));

    /// <summary>
    /// Gives each character two neighbouring keys: 1201 has 2402 for the plain card and 2403 for
    /// the other, and 1202 goes on with 2404. Loading and reading must both use it.
    /// </summary>
    private static int CardId(int characterId, bool isPlenty) => 2 * characterId + (isPlenty ? 1 : 0);

    public Sprite? GetAssetEventMapSprite(int id) => eventMap.Get(id);

    /// <summary>By the name that scenes have for the map; null for all other names.</summary>
    public Sprite? GetAssetEventMapSprite(string name) =>
        name.StartsWith(EventMap, StringComparison.Ordinal) && int.TryParse(name.AsSpan(EventMap.Length), out var id)
            ? GetAssetEventMapSprite(id)
            : null;

    /// <summary>By the asset's own name.</summary>
    public StageModel? GetAssetStage(string assetName) => stage.Get(assetName);

    /// <summary>What a script calls a place.</summary>
    public StageData? GetStageData(string stageName) => Find(scene => scene.stages.Find(stage => stage.name == stageName));

    /// <summary>
    /// Looks in a scene's own list, then in its archive if it uses one, and only then in the next
    /// scene. An archived background of the first scene thus wins over one with the same id in the
    /// second.
    /// </summary>
    public StoryDemoBgData? GetAssetBg(string id) =>
        Find(scene =>
            scene.bgs.Find(bg => bg.BgId == id)
            ?? (scene.isUseScenarioArchiveData ? GetAssetScenarioArchive(scene.DemoId)?.bgs.Find(bg => bg.BgId == id) : null)
        );

    public StoryDemoSpriteData? GetAssetSprite(string id)
    {
        // Walks the ids itself instead of using Find, which passes over scenes without a scenario;
        // here the localized sprites are searched even then. Within a scene, the scenario's sprite
        // comes before the localized one.
        foreach (var scene in storyDemoIds)
            if (
                (
                    GetAssetScenario(scene)?.sprites.Find(sprite => sprite.SpriteId == id)
                    ?? GetAssetScenarioLocalize(scene)?.spriteDatas.Find(sprite => sprite.spriteId == id)?.sprite
                ) is
                { } found
            )
                return found;
        return null;
    }

    /// <summary>Scenes never stay half held.</summary>
    public override void DisposeAll(bool isAssetBundleClear)
    {
        // Passes true whatever the caller asked for, so a call with false clears the bundles as
        // well.
        base.DisposeAll(true);
        // Otherwise a scene that is asked for again later would keep its old rank in the lookups.
        storyDemoIds.Clear();
    }

    private void Remember(int id)
    {
        // A repeated request keeps the first place: 7, 3, 7 leaves 7, 3. A scene asked for both as
        // scenario and as archive is also searched only once.
        if (!storyDemoIds.Contains(id))
            storyDemoIds.Add(id);
    }

    /// <summary>
    /// Leaves out scenes whose scenario isn't there yet and stops at the first hit, so later scenes
    /// aren't searched. A null from the given function means "not in this scene" and leads on to
    /// the next.
    /// </summary>
    private T? Find<T>(Func<StoryDemoScenarioData, T?> find)
        where T : class =>
        storyDemoIds.Select(GetAssetScenario).OfType<StoryDemoScenarioData>().Select(find).FirstOrDefault(static found => found != null);
}

/// <summary>
/// Emoji gives null while there is no asset root or the shared settings haven't loaded, so text can
/// be laid out before either.
/// </summary>
public static class StoryDemoAssets
{
    /// <summary>A picture among the words of scenes.</summary>
    public static Sprite? Emoji(string name) =>
        AssetHolderRoot.IsExist
            ? AssetHolderRoot.Instance.StoryDemoHolder.GetAssetMaster()?.emojiData.Find(sign => sign.Name == name)
            : null;

    extension(AssetHolderRoot root)
    {
        // The root gets the way to make the holder along with the request, so callers needn't set
        // it up first.
        public StoryDemoHolder StoryDemoHolder => root.Get(static loader => new StoryDemoHolder(loader));

        /// <summary>One for the whole run.</summary>
        public StoryDemoLoader StoryDemoLoader => root.GetOrAdd<StoryDemoLoader>();
    }
}
