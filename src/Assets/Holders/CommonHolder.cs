using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Engine;
using static Vortan.Data.Master.PictureBundles;

namespace Vortan.Assets.Holders;

/// <summary>What every screen shares. Its icon sets stay open for the whole game, so that lists fill at once.</summary>
public sealed class CommonHolder(AssetLoader loader) : HolderBase(loader)
{
    public const string langageDataPath = "languagedata/asset/masterlanguagedata";

    private readonly HashSet<int> shownFirst = [];

    /// <summary>The last fighter who was chosen; -1 for none.</summary>
    public int shownLast { get; private set; } = -1;

    /// <summary>The icon sets, which the first download brings before any screen opens.</summary>
    public static IReadOnlyList<string> needInitialPaths { get; } =
    [MenuIcons, ItemIcons, RibbonIcons, GoldRibbonIcons, EquipmentIcons, FormIcons, Parts, Cheers, Signals, TitlePlates];

    public void AddIconSets(Action? onFinish)
    {
        var done = After(needInitialPaths.Count, onFinish);
        foreach (var set in needInitialPaths)
            Loader.LoadBundle(set, Name, onFinish: done);
    }

    /// <summary>
    /// Chooses the fighter shown while something loads, by the weights of the table. Never the same twice in a row; those with
    /// priority come first, each once.
    /// </summary>
    public int GetLoadingCharacterId()
    {
        var rows = DataBaseRoot.Original.loading_character.data;
        if (rows.Count < 2)
            return rows.Count == 0 ? 0 : rows[0].ID;
        var open = rows.Where(row => row.ID != shownLast && TimeFunction.IsNow(row.begin_date, row.end_date)).ToArray();
        var first = open.Where(row => row.priority == 1 && !shownFirst.Contains(row.ID)).ToArray();
        var drawn = World.Current.Random.Draw(first.Length > 0 ? first : open, static row => row.probability)?.ID ?? 0;
        if (first.Length > 0)
            shownFirst.Add(drawn);
        return shownLast = drawn;
    }
}
