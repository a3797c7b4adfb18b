/*
 * Turns the content tables into an ordered list of recipes, each a bundle name with a function
 * that returns the finished bytes. All joins the groups, and the models, pictures and motions are
 * only built when AssetPack calls a recipe's Make. The helpers here build their recipes through
 * Quick, and Lasting adds the flag that makes AssetPack keep the result on the disk under a key
 * from Ingredients. IsRare leaves a missing file out of the first round of painting. Names must be
 * unique after lower-casing, because AssetPack puts them into dictionaries that throw on
 * duplicates.
 */
using Vortan.Assets.Bundles;
using Vortan.Assets.Holders;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Content.Pictures;
using Vortan.Content.Portraits;
using Vortan.Content.Scenario;
using Vortan.Content.Stages;
using Vortan.Content.World;
using Vortan.Core;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine.Drawing;
using Vortan.Rules.Stories;

namespace Vortan.Content.Pack;

/// <summary>How one file of the world is made. Recipes run side by side, on any thread.</summary>
/// <param name="Name">Lower case; a variant follows after a dot.</param>
public sealed record BundleRecipe(string Name, Func<byte[]> Make)
{
    /// <summary>
    /// PortraitSize is drawn into the pictures, so a new value changes the code that Ingredients
    /// reads and with it the keys of those bundles. The other three only feed UsualSize, the
    /// estimate that the catalogue gives for a lasting file not yet on the disk; Make does not hold
    /// them, so changing them repaints nothing. PictureSize counts for one picture, the others for
    /// a whole bundle.
    /// </summary>
    private const int PortraitSize = 192,
        BodySize = 2_300_000,
        RingSize = 600_000,
        PictureSize = 40_000;

    /// <summary>Bundles that open with this one.</summary>
    public IReadOnlyList<string> Needs { get; init; } = [];

    /// <summary>Takes long to make, and is kept until something that it is made from changes.</summary>
    public bool IsLasting { get; init; }

    /// <summary>Rarely needed, so it is only made on request.</summary>
    public bool IsRare { get; init; }

    /// <summary>Bytes, for players who download it before it is made. Most are pictures.</summary>
    public uint UsualSize { get; init; } = 45_000;

    /// <summary>
    /// Every bundle that a client may ask for, in the order in which they are painted. Most follow from the tables; nothing is listed
    /// twice by hand.
    /// </summary>
    public static IEnumerable<BundleRecipe> All(ContentPack content) =>
        [
            .. Words,
            .. Fighters,
            .. Pictures(content).Where(IsIconSet),
            .. Outfits,
            .. Heads,
            .. Accessories(content),
            .. HeldThings.All.Keys.Select(static name =>
                Lasting(FighterBundles.Thing(name), bundle => bundle.Model(name, HeldThings.Build(name)))
            ),
            .. Roster
                .All.SelectMany(static design => design.Temper.Finales)
                .SelectMany(static end => end.Things)
                .DistinctBy(static thing => thing.Name)
                .Select(static thing =>
                    Lasting(FighterBundles.Thing(thing.Name), bundle => bundle.Model(thing.Name, Prop.ToModel(thing.Name, thing.Build)))
                ),
            .. StageDesign.All.Select(static place => Ring(place.Name, place.ToModel)),
            Ring("FortyIslands", FilmSets.FortyIslands.ToModel),
            Ring("FestivalEve", FilmSets.FestivalEve.ToModel),
            Ring("SilentMill", FilmSets.SilentMill.ToModel),
            .. WindRealms.All.Select(static realm => Ring(realm.Name, realm.ToModel)),
            Ring("LastBridge", LastBridge.ToModel),
            .. SetPieces.All.Keys.Select(static name =>
                Quick($"stage/data/{SetPieces.Prefix}{name}", bundle => bundle.Stage(SetPieces.Prefix + name, SetPieces.ToModel(name)))
            ),
            .. Pictures(content).Where(static recipe => !IsIconSet(recipe)),
            .. World.Stories.Layouts.Select(static layout =>
                Quick(SelectionStoryLayoutData.BundleOf(layout.PanelMasterId), bundle => bundle.Data("layout", layout))
            ),
            .. CutScenes.Bundles,
            .. Productions.Bundles,
            Quick("battle/system", bundle => bundle.Data("BattleSystemParam", FighterSequences.Tuning)),
            Quick(
                "battle/rules",
                bundle =>
                    bundle
                        .Data("AbilityAssets", AbilityBook.AllAssets)
                        .Data("AiPlans", Plans.All)
                        .Data("RisingKoParams", RisingKos.All)
                        .Data("BossIntros", BossEntrances.All)
            ),
            Quick(
                "battle/previewasset/orderdata",
                static bundle =>
                {
                    // Puts all the orders into one bundle, each under its own name.
                    foreach (var (name, orders) in ShowFights.All)
                        bundle.Data(name, orders);
                }
            ),
            .. ContentPack.CueSheets.Select(sheet => new BundleRecipe(
                $"streamingassetbundles/{sheet.Key.ToLowerInvariant()}",
                () => sheet.Value().Write()
            )),
        ];

    /// <summary>All other languages show English.</summary>
    public static IEnumerable<BundleRecipe> Words =>
        new[] { ("", LanguageKind.English), (".jpn", LanguageKind.Japanese) }.Select(language =>
            Quick(
                $"languagedata/asset/masterlanguagedata{language.Item1}",
                bundle => bundle.Words("masterlanguagedata", ContentPack.Texts(language.Item2))
            )
        );

    /// <summary>
    /// Relies on People giving each asset once: a second body with the same asset would repeat both
    /// bundle names and stop the pack from opening.
    /// </summary>
    private static IEnumerable<BundleRecipe> Fighters => People.SelectMany(body => Bodies(body.Asset, body.Name));

    /// <summary>Several cards may show the same person, and the hero has a body for each of her forms.</summary>
    private static IEnumerable<(string Asset, string Name)> People =>
        Cast
            .All.Select(static member => (member.Asset, member.Name))
            .Concat(Windborne.Forms.Select(static form => (form.Asset, form.Name)))
            .DistinctBy(static body => body.Asset);

    /// <summary>
    /// The asset names the bundles and their entries, while the name finds the design; several
    /// assets may share one name. An asset "abc" gives "character/data/modelorder/abc", which is
    /// lasting, and "character/data/battle/abc", which is not.
    /// </summary>
    private static IEnumerable<BundleRecipe> Bodies(string asset, string name) =>
        [
            Lasting(
                $"character/data/modelorder/{asset}",
                bundle =>
                {
                    // The lambda holds the name as text. That is how Ingredients finds the
                    // fighter's entry and takes it into the key, so a changed design gives a new
                    // file without touching the other fighters.
                    var fighter = Studio.Fighter(name);
                    bundle.Model(asset, fighter.Model).Motions(asset, fighter.Bake()).Picture(fighter.Icon(PortraitSize));
                }
            ) with
            {
                UsualSize = BodySize,
            },
            Quick(
                $"character/data/battle/{asset}",
                bundle =>
                {
                    // Cameras are baked from the design's temper and height, so a change to either
                    // also changes this bundle. It has no key of its own on the disk.
                    var design = Roster.Get(name);
                    bundle.Data(asset, design.ToBattle()).Cameras(asset, CameraMotions.Bake(design.Temper, design.Proportions.Height));
                }
            ),
        ];

    /// <summary>A body for each outfit of the hero, in each of her forms.</summary>
    private static IEnumerable<BundleRecipe> Outfits =>
        from hero in Cast
            .All.Where(static member => member.Id == CharacterID.Ondri_01_9000)
            .Select(static member => (member.Asset, member.Name, IsForm: false))
            .Concat(Windborne.Forms.Select(static form => (form.Asset, form.Name, IsForm: true)))
        from number in Enumerable.Range(HeroLook.Usual + 1, Roster.Get(hero.Name).Outfits.Length)
        let asset = hero.Asset + FighterBundles.OutfitMark(number)
        let name = hero.Name + new Clothes(number, HeroLook.Usual).Mark
        select Lasting(
            $"character/data/modelorder/{asset}",
            bundle =>
            {
                // The name is the hero's name with the mark of the clothes, and the asset has a
                // mark for the same number. Numbers begin just after HeroLook.Usual: three outfits
                // give Usual + 1 to Usual + 3, and the usual clothes are left to Bodies.
                var fighter = Studio.Fighter(name);
                // Unlike in Bodies, no portrait is added; Heads gives the dressed designs of the
                // Roster bundles for theirs.
                bundle.Model(asset, fighter.Model).Motions(asset, fighter.Bake());
            }
        ) with
        {
            IsRare = hero.IsForm,
            UsualSize = BodySize,
        };

    /// <summary>In battle, faces match the clothes.</summary>
    private static IEnumerable<BundleRecipe> Heads =>
        Roster
            .Dressed.Select(static design => design.Name)
            .Select(static name =>
                Lasting($"character/data/modelorder/fighter_{name}", bundle => bundle.Picture(Studio.Fighter(name).Icon(PortraitSize))) with
                {
                    IsRare = true,
                }
            )
            .Concat(People.Select(static body => OppositeHead(body.Asset, body.Name)));

    /// <summary>For a battle against the same fighter.</summary>
    private static BundleRecipe OppositeHead(string asset, string name) =>
        Lasting(
            $"character/data/modelorder/{asset}{Clothes.OppositeMark}",
            bundle => bundle.Picture(Studio.Fighter(name).Icon(PortraitSize, palette: FigureModel.OppositePalette))
        ) with
        {
            IsRare = true,
        };

    /// <summary>
    /// Each id needs a row in item_avatar_accessory and must fit into a short. The rows are read
    /// while All builds its list, so a null row would stop the whole list and not just one
    /// accessory.
    /// </summary>
    private static IEnumerable<BundleRecipe> Accessories(ContentPack content) =>
        Trinkets.Ids.Select(id =>
        {
            // Read outside the recipe on purpose of the key: the inner lambda then holds only the
            // name and the id. If it used content itself, Ingredients would walk through the whole
            // ContentPack, and any change there would repaint every accessory.
            var name = content.Master.item_avatar_accessory.GetData((short)id)!.icon_asset_name;
            return Lasting($"character/data/accessory/{name}", bundle => bundle.Model(name, Trinkets.Build(id)));
        });

    /// <summary>A place with everything around it.</summary>
    private static BundleRecipe Ring(string name, Func<StageModel> make) =>
        Lasting($"stage/data/Stage_{name}", bundle => bundle.Stage($"Stage_{name}", make())) with
        {
            UsualSize = RingSize,
        };

    /// <summary>The first download of a new player contains these.</summary>
    private static bool IsIconSet(BundleRecipe recipe) =>
        CommonHolder.needInitialPaths.Contains(recipe.Name, StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// All calls this twice with opposite filters, so each bundle comes once, icon sets early and
    /// the rest later. Grouping and the test for cards heed upper and lower case, but recipe names
    /// do not: a bundle must be spelled alike in all its pictures, or two groups would end up with
    /// one name. A card bundle "x" gives "x" and "x.sd".
    /// </summary>
    private static IEnumerable<BundleRecipe> Pictures(ContentPack content) =>
        content
            .Pictures.All.GroupBy(picture => picture.Bundle)
            .SelectMany(static group =>
                group.Key.StartsWith(PictureBundles.Cards, StringComparison.Ordinal)
                    ? [Painted(group), Light(group)]
                    : new[] { Painted(group) }
            );

    /// <summary>
    /// One picture that is not rare is enough to have the whole set painted ahead. The size grows
    /// with the set: 12 pictures are announced as 12 × 40,000 = 480,000 bytes. Variant and scale
    /// are both held by the recipe, so the full and the light bundle have different keys.
    /// </summary>
    private static BundleRecipe Painted(IGrouping<string, Picture> pictures, string variant = "", float scale = 1) =>
        Lasting(
            pictures.Key + variant,
            bundle =>
            {
                // Pictures are drawn in parallel but come back in the order of the group, and only
                // this loop writes to the bundle. Without AsOrdered, their order in the file would
                // depend on which was finished first.
                foreach (var picture in pictures.AsParallel().AsOrdered().Select(picture => picture.Draw(scale)))
                    bundle.Picture(picture);
            }
        ) with
        {
            IsRare = pictures.All(static picture => picture.IsRare),
            // Sets of icons are most of a new player's first download.
            UsualSize = PictureSize * (uint)pictures.Count(),
        };

    /// <summary>Fighters in half the size, for players who chose light pictures.</summary>
    private static BundleRecipe Light(IGrouping<string, Picture> pictures) => Painted(pictures, ".sd", .5f) with { IsRare = true };

    /// <summary>
    /// Whatever shapes the result must be reachable from fill, as a value it holds or code it
    /// calls. Ingredients sees nothing else, so a result that depended on, say, a file read at run
    /// time would keep its key, and the old bundle would go on being served.
    /// </summary>
    private static BundleRecipe Lasting(string name, Action<BundleWriter> fill) => Quick(name, fill) with { IsLasting = true };

    /// <summary>
    /// Only the recipe's name is lower-cased; the writer gets the name as it was passed.
    /// Ring("LastBridge") is listed as "stage/data/stage_lastbridge" but written as
    /// "stage/data/Stage_LastBridge". Without IsLasting, AssetPack.Create runs the recipe before it
    /// returns and holds the bytes in memory, so fill should be short.
    /// </summary>
    internal static BundleRecipe Quick(string name, Action<BundleWriter> fill) =>
        new(
            name.ToLowerInvariant(),
            () =>
            {
                // Each run has a writer of its own, so recipes that run side by side do not mix
                // their entries.
                var bundle = new BundleWriter(name);
                // If this throws, no bytes are returned and nothing reaches the disk. In
                // AssetPack.Create, a failing quick recipe stops the opening of the pack, while a
                // lasting one fails only for its own file.
                fill(bundle);
                return bundle.ToArray();
            }
        );
}
