using Vortan.Assets.Holders;
using Vortan.Assets.Sounds;
using Vortan.Scenario.Data;
using Vortan.Scenario.Sheets;

namespace Vortan.Game.Scenario;

/// <summary>
/// Brings everything that cut-scenes need before they begin: queue them with <see cref="AddLoadStoryDemoId"/>, then
/// <see cref="StartLoadStoryDemo"/>. Leaving the scenes releases them.
/// </summary>
public sealed class StoryDemoLoader : Component
{
    public enum LoadState
    {
        NONE,
        LOADING,
        LOADED,
    }

    private readonly Dictionary<int, LoadState> loadingStoryDemos = [];
    private readonly HashSet<string> loadingSounds = [];
    private Routine? loading;

    /// <summary>The settings that all scenes share, to which the scenes of a visit are added.</summary>
    public ScenarioChapter? ChapterData { get; private set; }

    private static AssetHolderRoot Assets => AssetHolderRoot.Instance;

    public void AddLoadStoryDemoId(int storyDemoId) => loadingStoryDemos.TryAdd(storyDemoId, LoadState.NONE);

    /// <summary>Brings a scene that certainly follows while the player still looks at something else.</summary>
    public Routine? Prepare(int storyDemoId)
    {
        if (storyDemoId < 0)
            return null;
        AddLoadStoryDemoId(storyDemoId);
        return Load(isAhead: true);
    }

    public bool IsLoadedStoryDemo(int storyDemoId) => loadingStoryDemos.GetValueOrDefault(storyDemoId) == LoadState.LOADED;

    /// <summary>The result ends when all is there; what cannot be had is left out.</summary>
    /// <param name="isArchive">Changes nothing here: a scene says itself what its archive needs.</param>
    public Routine StartLoadStoryDemo(Action? onFinish = null, bool isArchive = false) => Load(isAhead: false, onFinish);

    private Routine Load(bool isAhead, Action? onFinish = null)
    {
        var before = loading;
        // Also for the rest of what was begun ahead of time.
        Assets.StoryDemoHolder.IsAhead = isAhead;
        return loading = Run(Steps());

        IEnumerator Steps()
        {
            // Loading may have started ahead of time.
            if (before is { IsDone: false })
                yield return before;
            var holder = Assets.StoryDemoHolder;
            var (shared, loads) = (new PendingLoads(), new PendingLoads());
            holder.AddAssetMaster(shared.Add());
            holder.AddAssetLocalize(shared.Add());
            holder.AddAssetActions(shared.Add());
            int[] fresh = [.. loadingStoryDemos.Where(static demo => demo.Value == LoadState.NONE).Select(static demo => demo.Key)];
            foreach (var id in fresh)
            {
                loadingStoryDemos[id] = LoadState.LOADING;
                holder.AddAssetScenario(id, shared.Add());
            }
            yield return shared;
            ChapterData = holder.GetAssetMaster()?.masterChapter.Copy() ?? ChapterData;

            foreach (var scene in fresh.Select(holder.GetAssetScenario).OfType<StoryDemoScenarioData>())
                Load(scene, holder, loads);
            yield return loads;
            var forms = new PendingLoads();
            foreach (var archive in fresh.Select(holder.GetAssetScenarioArchive).OfType<StoryDemoScenarioArchiveData>())
            {
                AddLoadingSounds(archive.bgmSheets, archive.seSheets, archive.voiceSheets);
                foreach (var form in archive.heroForms)
                    holder.AddAssetHero(form, forms.Add());
            }
            yield return forms;
            var sounds = loadingSounds.Select(name => Run(Assets.LoadCueSheet(name, holder.IsAhead))).ToArray();
            foreach (var sound in sounds)
                yield return sound;
            // The first piece takes a moment to make, in which the scene would begin without it.
            if (fresh.Select(holder.GetAssetScenario).OfType<StoryDemoScenarioData>().FirstOrDefault()?.bgmSheets is [var music, ..])
                _ = CueSheetWrapper.MakeFirstAsync(music);
            foreach (var id in fresh)
                if (loadingStoryDemos.ContainsKey(id))
                    loadingStoryDemos[id] = LoadState.LOADED;
            onFinish?.Invoke();
        }
    }

    /// <summary>The loads of the holder stop, too. What has not come yet is asked for again when it is wanted.</summary>
    public void StopLoadRoutine()
    {
        StopAll();
        foreach (var id in loadingStoryDemos.Keys.ToArray())
            if (!IsLoadedStoryDemo(id))
                loadingStoryDemos.Remove(id);
    }

    public void ReleaseStoryDemoAll()
    {
        StopAll();
        loadingStoryDemos.Clear();
        foreach (var name in loadingSounds)
            CueSheetWrapper.UnregisterCueSheet(name);
        loadingSounds.Clear();
        Assets.StoryDemoHolder.DisposeAll(true);
    }

    private void Load(StoryDemoScenarioData scene, StoryDemoHolder holder, PendingLoads loads)
    {
        AddLoadingSounds(scene.bgmSheets, scene.seSheets, scene.voiceSheets);
        if (scene.isUseScenarioLocalizeData)
            holder.AddAssetScenarioLocalize(scene.DemoId, loads.Add());
        if (scene.isUseScenarioArchiveData)
            holder.AddAssetScenarioArchive(scene.DemoId, loads.Add());
        foreach (var id in scene.eventNoticeSpriteIds)
            holder.AddAssetEventNoticeSprite(id, loads.Add());
        foreach (var id in scene.characterDetailCardIds)
            holder.AddAssetCharacterDetailCard(id, loads.Add());
        foreach (var id in scene.bgIds)
            if (
                id.StartsWith(StoryDemoHolder.EventMap, StringComparison.Ordinal)
                && int.TryParse(id.AsSpan(StoryDemoHolder.EventMap.Length), out var map)
                && holder.GetAssetEventMapSprite(map) == null
            )
                holder.AddAssetEventMapSprite(map, loads.Add());
        // Places and people are there when the curtain rises, so that nothing pops up later.
        foreach (var asset in scene.stages.SelectMany(static stage => stage.pieces.Append(stage.asset)))
            holder.AddAssetStage(asset, loads.Add());
        foreach (var id in scene.modelCharaIds)
            holder.AddAssetCharacter(id, loads.Add());
        foreach (var thing in scene.things)
            holder.AddAssetThing(thing, loads.Add());
    }

    /// <summary>Doesn't release sheets that were loaded elsewhere.</summary>
    private void AddLoadingSounds(params List<string>[] sheets)
    {
        foreach (var name in sheets.SelectMany(static list => list))
            if (name != "" && CueSheetWrapper.Get(name) == null)
                loadingSounds.Add(name);
    }
}
