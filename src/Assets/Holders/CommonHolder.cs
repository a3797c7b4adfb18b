using Vortan.Assets.Bundles;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Engine.Drawing;

namespace Vortan.Assets.Holders;

/// <summary>What every screen shares: the words, and the icons of fighters, things and ranks.</summary>
public sealed class CommonHolder : HolderBase
{
    private readonly LanguageMasterData noWords = new();
    private readonly HashSet<int> shownFirst = [];
    private int shownLast = -1;

    public CommonHolder(AssetLoader loader) : base(loader)
    {
        Langage = Slot<LanguageMasterData>("languagedata/asset/masterlanguagedata");
        MenuIcon = Slot<SpriteData>(PictureBundles.MenuIcons);
        ZPowerIcon = Slot<SpriteData>(PictureBundles.RibbonIcons);
        EquipIcon = Slot<SpriteData>(PictureBundles.EquipmentIcons);
        ItemData = Slot<SpriteData>(PictureBundles.ItemIcons);
        ArtsCard = Slot<SpriteData>(PictureBundles.CardFaces);
        OndriFormChangeIcon = Slot<SpriteData>(PictureBundles.FormIcons);
        CustomzieIcon = Slot<SpriteData>(PictureBundles.Parts);
        MessageIconData = Slot<SpriteData>(PictureBundles.Cheers);
        MessageSpriteData = Slot<SpriteData>(PictureBundles.Signals);
        TitlePlateSpriteData = Slot<SpriteData>(PictureBundles.TitlePlates);
        PlentyIcon = Slot<SpriteData>(PictureBundles.GoldRibbonIcons);
    }

    public AssetSlot<LanguageMasterData> Langage { get; }
    public AssetSlot<SpriteData> MenuIcon { get; }
    public AssetSlot<SpriteData> ZPowerIcon { get; }
    public AssetSlot<SpriteData> EquipIcon { get; }
    public AssetSlot<SpriteData> ItemData { get; }
    public AssetSlot<SpriteData> ArtsCard { get; }
    public AssetSlot<SpriteData> OndriFormChangeIcon { get; }
    public AssetSlot<SpriteData> CustomzieIcon { get; }
    public AssetSlot<SpriteData> MessageIconData { get; }
    public AssetSlot<SpriteData> MessageSpriteData { get; }
    public AssetSlot<SpriteData> TitlePlateSpriteData { get; }
    public AssetSlot<SpriteData> PlentyIcon { get; }

    /// <summary>The icon sets, which the first download brings before any screen opens.</summary>
    private IReadOnlyList<AssetSlot<SpriteData>> IconSets =>
        [MenuIcon, ItemData, ZPowerIcon, PlentyIcon, EquipIcon, OndriFormChangeIcon, CustomzieIcon, MessageIconData, MessageSpriteData, TitlePlateSpriteData, ArtsCard];

    public IEnumerable<string> needInitialPaths => IconSets.Select(static set => set.PathOf(""));

    public void AddIconSets(Action? onFinish)
    {
        var done = After(IconSets.Count, onFinish);
        foreach (var set in IconSets) set.Load(0, done);
    }

    /// <summary>Empty words while none are loaded: screens then show numbers instead of failing.</summary>
    public LanguageMasterData GetLanguageMasterData() => Langage.Get(0) ?? noWords;

    public Sprite? GetCharacterIconSprite(int id) => MenuIcon.Get(0)?.GetSprite(id);
    public Sprite? GetEquipIconSprite(int id) => EquipIcon.Get(0)?.GetSprite(id);

    /// <summary>
    /// Draws who is shown while something loads, by the weights of the table. Nobody comes twice running, and those with
    /// priority come first, each once.
    /// </summary>
    public int GetLoadingCharacterId()
    {
        var rows = DataBaseRoot.Original.loading_character.data;
        if (rows.Count < 2) return rows.Count == 0 ? 0 : rows[0].ID;
        var open = rows.Where(row => row.ID != shownLast && TimeFunction.IsNow(row.begin_date, row.end_date)).ToArray();
        var first = open.Where(row => row.priority == 1 && !shownFirst.Contains(row.ID)).ToArray();
        var drawn = World.Current.Random.Draw(first.Length > 0 ? first : open, static row => row.probability)?.ID ?? 0;
        if (first.Length > 0) shownFirst.Add(drawn);
        return shownLast = drawn;
    }
}
