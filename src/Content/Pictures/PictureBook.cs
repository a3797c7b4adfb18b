/*
 * Builds the index of pictures once, in the constructor, from the cast, fixed lists and the master
 * tables. Each entry holds bundle, name, size and a painting delegate; nothing is painted until
 * Picture.Draw runs it, so a wrong name inside a delegate shows up only then. Everything passes
 * through Add, mostly by way of Banner and AddCreative, and under one key the first entry stays.
 * The order of the calls therefore matters, and readers use All and Has.
 */
using Vortan.Assets.Holders;
using Vortan.Content.Battle;
using Vortan.Content.Fighters;
using Vortan.Content.World;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Look;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using static Vortan.Data.Master.PictureBundles;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Content.Pictures;

/// <summary>
/// All pictures that the tables name. Screens load most of them one by one, each from a bundle of its own name; sets of icons
/// share a bundle, in which an icon has the number of its thing.
/// </summary>
public sealed class PictureBook
{
    /// <summary>
    /// Icon must stay 200, because ItemPictures and several icons painted here use fixed
    /// coordinates for that size.
    /// </summary>
    private const int BannerWidth = 1016,
        FigureWidth = 864,
        FigureHeight = 1200,
        Icon = 200;

    /// <summary>Stands in the list where other episodes have a boss.</summary>
    public const string Postcard = "episode_postcard";
    /// <summary>
    /// Keyed by Key, never by the plain name, since the same name occurs in several bundles: each
    /// fighter's card is called "card".
    /// </summary>
    private readonly Dictionary<string, Picture> pictures = [];

    /// <summary>
    /// Walks the tables right away, so a missing row or a bad index outside a delegate stops the
    /// construction. Delegates that read a table row keep it in use for as long as the book lives.
    /// </summary>
    public PictureBook(OriginalMasterData master)
    {
        foreach (var member in Cast.All)
            Fighter(member);
        Stories(master);
        PageGrounds();
        DrawsAndShops(master);
        Visits(master);
        ItemsOf(master);
    }

    /// <summary>
    /// Gives the entries without painting them; don't rely on their order.
    /// </summary>
    public IEnumerable<Picture> All => pictures.Values;

    /// <summary>
    /// The bundle is lowered as in Picture.Bundle, while the name keeps its case.
    /// </summary>
    public static string Key(string bundle, string name) => $"{bundle.ToLowerInvariant()}:{name}";

    /// <summary>
    /// Ignores the case of the bundle but not that of the name.
    /// </summary>
    public bool Has(string bundle, string name) => pictures.ContainsKey(Key(bundle, name));

    /// <summary>
    /// TryAdd drops a second entry for the same key without a word. Loops below rely on this when
    /// table rows repeat a name, and a special picture wins if it is added before the general one.
    /// </summary>
    private void Add(string bundle, string name, int width, int height, Action<Painter> paint, bool isRare = false) =>
        pictures.TryAdd(Key(bundle, name), new Picture(bundle, name, width, height, paint) { IsRare = isRare });

    /// <summary>A picture in a bundle of its own.</summary>
    private void AddCreative(string name, int width, int height, Action<Painter> paint) => Add(Creative + name, name, width, height, paint);

    /// <summary>
    /// Icons go by the member's number and cards by its asset name. The awakened card exists just
    /// for fighters that can awaken, so ask Has before counting on it.
    /// </summary>
    private void Fighter(CastMember member)
    {
        Add(MenuIcons, $"{member.Id}", Icon, Icon, p => Portraits.Icon(p, member));
        var crewFace = CrewFace(member.Id);
        Add(crewFace.Bundle, crewFace.Name, Icon, Icon, p => Portraits.Cutout(p, member), isRare: true);
        Add(PictureBundles.Cards + member.Asset, "card", 600, 840, p => Portraits.Card(p, member));
        if (FighterTables.CanAwaken(member))
            Add(PictureBundles.Cards + member.Asset, "awakened", 600, 840, p => Portraits.Awakened(p, member));
        Add(RibbonIcons, $"{member.Id}", Icon, Icon, p => Portraits.Ribbon(p, member, gold: false));
        Add(GoldRibbonIcons, $"{member.Id}", Icon, Icon, p => Portraits.Ribbon(p, member, gold: true));
        if (member.IsAvatar)
            Looks(member);
    }

    /// <summary>The hero in all clothes.</summary>
    private void Looks(CastMember hero)
    {
        // Entry 0 is the hero without a form and the rest follow Windborne.Forms, so the index
        // from the loop is the form's number, as HeroLook.MarkOf and Portraits.Card expect it.
        string[] forms = [hero.Name, .. Windborne.Forms.Select(static form => form.Name)];
        foreach (var (form, body) in forms.Index())
        foreach (var clothes in Roster.Get(body).Wardrobe)
        {
            // The mark goes into the bundle's name, built from form and clothes, whereas the name
            // tells the painter which figure to draw. All but the usual clothes are rare. The
            // variables are new in each round, so every delegate keeps its own.
            var (mark, name, isRare) = (HeroLook.MarkOf(form, clothes), body + clothes.Mark, !clothes.IsUsual);
            Add(MenuIcons + mark, $"{hero.Id}", Icon, Icon, p => Portraits.Icon(p, hero, name), isRare);
            Add(PictureBundles.Cards + hero.Asset + mark, "card", 600, 840, p => Portraits.Card(p, hero, name, form), isRare);
        }
    }

    /// <summary>
    /// The common case. A call has to name isRare or pass a bool in its place to reach the other
    /// overload.
    /// </summary>
    private void Banner(PictureKey picture, int height, string place, params string[] people) =>
        Banner(picture, height, place, isRare: false, people);

    /// <summary>
    /// Takes just the name from the key and puts the picture into a bundle of its own. The first
    /// person sets the light and deep colours, so the order of people matters beyond their places;
    /// with nobody, both are 0.
    /// </summary>
    private void Banner(PictureKey picture, int height, string place, bool isRare, params string[] people) =>
        Add(
            Creative + picture.Name,
            picture.Name,
            BannerWidth,
            height,
            p => p.Banner(place, people.Length > 0 ? Studio.Light(people[0]) : 0, people.Length > 0 ? Studio.Deep(people[0]) : 0, people),
            isRare
        );

    private void Stories(OriginalMasterData master)
    {
        // Wren stands on the right: the wind blows her hair that way, and it would cover a neighbour.
        const int Prologue = 999;
        // The first person also stands alone on the list banner, so put the one who stands for the
        // chapter first.
        var chapters = new (int Id, string Place, string[] People)[]
        {
            (11, "OldQuay", ["Pim", "Wren"]),
            (12, "SingingQuarry", ["Bram", "Wren"]),
            (13, "SunkenMill", ["Hester", "Kesh"]),
            (Prologue, "FestivalRing", ["Maro", "Kesh"]),
        };
        foreach (var (id, place, people) in chapters)
        {
            // The tall banner heads the page with all its people; the low one in the list has room
            // for one.
            Banner(StoryHolder.GetTopSpriteAsset(StoryHolder.Type.Main, id), 326, place, people);
            Banner(StoryHolder.GetListSpriteAsset(StoryHolder.Type.Main, id), 200, place, people[0]);
            // Lists of episodes show where they happen. The prologue has none.
            if (id != Prologue)
                PageGround(PageHolder.GetChapter(id), place);
        }
        // As with the chapters, the first of the people is the one shown in lists.
        foreach (
            var (id, place, people) in new (int, string, string[])[]
            {
                (World.Stories.Regatta, "OldQuay", ["Brill", "Cob"]),
                (World.Stories.QuietestDuel, "FrostStairs", ["Sabeth", "Lull"]),
                (World.Stories.NightBoat, "LanternPier", ["Toll"]),
                (World.Stories.TwoOnOneKite, "GaleGate", ["Joss", "Wren"]),
                (World.Stories.ForkedRoad, "MillMeadow", ["Pim", "Sela"]),
                (World.Stories.LaundryDay, "OldQuay", ["Toll", "Rook"]),
                (World.Stories.GreetingsFromAbove, "GaleGate", ["Rook", "Gorse"]),
                (World.Stories.HighStrings, "FrostStairs", ["Hester", "Maro"]),
                (World.Stories.ParadePostman, "SingingQuarry", ["WickerPostman", "Cob"]),
                (World.Stories.ParadeCook, "MillMeadow", ["WickerCook", "Pim"]),
                (World.Stories.ParadeCaptain, "OldQuay", ["WickerCaptain", "Brill"]),
                (World.Stories.LostAndFound, "GaleGate", ["Sumac", "Rook"]),
                (World.Stories.AgainstTheWind, "MillMeadow", ["Kesh", "Gorse"]),
                (World.Stories.QuayGuests, "OldQuayAfternoon", ["Cicely", "Wherry"]),
            }
        )
        {
            Banner(StoryHolder.GetTopSpriteAsset(StoryHolder.Type.Event, id), 326, place, people);
            // The same scene again under a second name, with the id padded to four digits: 7
            // becomes story_event_0007.
            Banner(Large($"story_event_{id:0000}"), 326, place, people);
            Banner(StoryHolder.GetListSpriteAsset(StoryHolder.Type.Event, id), 200, place, people[0]);
        }
        // The tutorial's entry isn't among the events above, so it gets its list banner by itself.
        Banner(StoryHolder.GetListSpriteAsset(StoryHolder.Type.Event, DopFunction.TutorialPicture), 200, "FestivalRing", "Joss");
        foreach (
            var (group, place, giant) in new (int, string, string)[]
            {
                (World.Stories.ParadePostman, "SingingQuarry", "WickerPostman"),
                (World.Stories.ParadeCook, "MillMeadow", "WickerCook"),
                (World.Stories.ParadeCaptain, "OldQuay", "WickerCaptain"),
            }
        )
        {
            // The boss pictures are named after the stage of the giant's episode, not after the
            // story group. In the list the giant stands alone; on top Wren faces it.
            var stage = World.Stories.EventStage(group, World.Stories.GiantEpisode);
            Banner(StoryHolder.GetStoryListRaidBossSpriteAsset(stage), 326, place, giant);
            Banner(StoryHolder.GetTopRaidBossSpriteAsset(stage), 326, place, giant, "Wren");
        }
        const string Country = "story_event_map_bg_90";
        // The size is given twice, for the canvas and for the country drawn on it; change both
        // together.
        Add(Creative + Country, Country, 1706, 960, static p => p.Picture(Studio.Country(1706, 960), p.Whole), isRare: true);
        // Several rows may share a battle stage; the first one gives the picture. The name id
        // counts from 1 and is looked up only when painting.
        foreach (var place in master.stage_master.data)
        {
            var ground = StoryHolder.GetMapSpriteAsset(place.battle_stage_id);
            Add(ground.Bundle, ground.Name, 1024, 1080, p => p.Ground(WorldSettings.Places[place.battle_stage_name_id - 1]), isRare: true);
        }
    }

    private void PageGrounds()
    {
        // Grounds by place name; those of the chapters were added in Stories under names of their
        // own.
        foreach (var place in WorldSettings.Places)
            PageGround(PageHolder.GetGround(place), place);
    }

    /// <summary>As wide as a screen that lies: behind an upright page its middle is seen.</summary>
    private void PageGround(PictureKey picture, string place) => AddCreative(picture.Name, 1706, 960, p => p.PageGround(place));

    private void DrawsAndShops(OriginalMasterData master)
    {
        // Indexed by creative number minus 100, so the sixteen entries serve 100 to 115: 102 is
        // the FestivalRing. Keep the order, and add an entry for each further number.
        string[] places =
        [
            "OldQuay",
            "OldQuay",
            "FestivalRing",
            "SunkenMill",
            "SingingQuarry",
            "GaleGate",
            "LanternPier",
            "FrostStairs",
            "MillMeadow",
            "OldQuay",
            "FestivalRing",
            "LanternPier",
            "GaleGate",
            "MillMeadow",
            "FestivalRing",
            "OldQuay",
        ];
        foreach (var (creative, people) in Draws.Banners)
        {
            var isRare = Draws.IsRare(creative);
            // Rare draws share one place and skip the list, so their numbers may lie outside it.
            // The place is chosen here and not in a delegate, so a common number beyond the list
            // throws during construction.
            Banner(GashaBannerHolder.GetAsset(creative), 560, isRare ? "LanternPier" : places[creative - 100], isRare, people);
        }
        Banner(Large("banner_draw"), 326, "OldQuay", "Ione");
        Banner(Large("banner_regatta"), 326, "OldQuay", "Brill", "Cob");
        Banner(Large("banner_postcard"), 326, "GaleGate", "Rook");
        AddCreative(Postcard, 256, 256, static p => p.Postcard("GaleGate"));
        Banner(Large("banner_voyage"), 326, "GaleGate", "Joss");
        Banner(Large("banner_pack"), 326, "FrostStairs", "Vane");
        Banner(Large("banner_first_pack"), 326, "OldQuay", "Pim", "Tovi");
        Banner(Large("banner_tandem"), 326, "FestivalRing", "Tovi", "Joss");
        Banner(Large("banner_invite"), 326, "OldQuay", "Brill", "Tovi");
        // Medal shops: the list picture adds Wren after the shop's own people, who keep the lead
        // and the colours.
        foreach (
            var (id, place, people) in new (int, string, string[])[]
            {
                (2, "LanternPier", ["Okka"]),
                (World.Stories.Regatta, "OldQuay", ["Cob"]),
                (World.Stories.TwoOnOneKite, "FestivalRing", ["Tovi", "Joss"]),
                (World.Stories.ParadePostman, "SingingQuarry", ["WickerPostman"]),
            }
        )
        {
            Banner(MedalShopHolder.GetAssetTop(id), 326, place, people);
            Banner(MedalShopHolder.GetAssetList(id), 326, place, [.. people, "Wren"]);
        }
        foreach (var tier in master.guild_tier.data)
        {
            // The boat grows with the tier, from 82 in tier 1 to 170 in tier 5, and its centre
            // rises by half as much, so the lower edge stays at 196. ElementAt counts from 0, so
            // tier 1 has the second of the attributes' colours.
            AddCreative(
                tier.asset_name,
                Icon,
                Icon,
                p =>
                    Things
                        .Get("boat")
                        .Paint(
                            p,
                            100,
                            196 - (60 + tier.tier_id * 22) / 2f,
                            60 + tier.tier_id * 22,
                            Emblem.Attributes.Values.ElementAt(tier.tier_id),
                            Tint.Gold
                        )
            );
            // Here the tier counts from 1: tier 1 lies at the first place.
            AddCreative(
                tier.bg_asset_name,
                BannerWidth,
                420,
                p => p.Scene(WorldSettings.Places[tier.tier_id - 1], Shapes.Area(0, 0, BannerWidth, 420), .4f)
            );
        }
        // Named by the product's id, which ItemPictures.Product may also read as the number of
        // rows in a heap of prisms.
        foreach (var product in Offers.Products)
            AddCreative($"shop_{product.Id}", Icon, Icon, p => ItemPictures.Product(p, product));
        foreach (
            var (set, place, person) in new[]
            {
                (1, "MillMeadow", "Wren"),
                (2, "OldQuay", "Tovi"),
                (3, "FestivalRing", "Dax"),
                (World.Stories.Regatta, "OldQuay", "Cob"),
                (5, "GaleGate", "Joss"),
                (6, "MillMeadow", "Sela"),
                (7, "FestivalRing", "Tovi"),
                (8, "LanternPier", "Okka"),
                (9, "FrostStairs", "Vane"),
                (10, "OldQuay", "Wren"),
            }
        )
        {
            // A set's banner and its group picture show the same scene under two names.
            Banner(MissionHolder.GetBannerData(set), 200, place, person);
            Banner(MissionHolder.GetGroupData(set), 200, place, person);
        }
        foreach (var plan in master.missionplan_master.data)
        {
            // Plans without a line of their own look like the third choice, so a new plan has
            // pictures at once.
            var (place, person, sign) = plan.missionplan_id switch
            {
                1 => ("GaleGate", "Joss", "kite"),
                2 => ("MillMeadow", "Sela", "map"),
                _ => ("LanternPier", "Okka", "star"),
            };
            // Banner and icon both take their names from the plan's icon_name.
            Banner(MissionPlanHolder.GetBannerData(plan.icon_name), 200, place, person);
            AddCreative(MissionPlanHolder.GetIconData(plan.icon_name).Name, Icon, Icon, p => p.Icon(sign, 100, 100, 150));
        }
    }

    private void Visits(OriginalMasterData master)
    {
        // Left and right images are pooled, as the same figure may stand on either side. The
        // painter gets the name after the prefix: title_Pim would show Pim.
        foreach (
            var image in master.title_setting.data.SelectMany(static row => new[] { row.chara_img_left, row.char_img_right }).Distinct()
        )
            Add(Titles + image, image, FigureWidth, FigureHeight, p => Figure(p, image["title_".Length..]));
        const string Face = "face_";
        // Both tables may name the same face; the repeated one is dropped by Add. The text after
        // the prefix has to be a name in the cast.
        foreach (
            var face in master
                .guild_tier.data.Select(static tier => tier.chara_asset_name)
                .Concat(master.mission_complete_setting.data.Select(static row => row.char_asset_name))
        )
            AddCreative(face, Icon, Icon, p => Portraits.Icon(p, Cast.Get(face[Face.Length..])));
        foreach (var image in master.loading_character.data.Select(static row => row.chara_asset_name).Distinct())
            AddCreative(image, FigureWidth, FigureHeight, p => Figure(p, image["loading_".Length..]));
        Banner(LoginBonusHolder.GetBannerData(1), 326, "OldQuay", "Joss", "Wren");
        Banner(Large("login_first"), 326, "MillMeadow", "Pim", "Wren");
        // Each topic has a dark pair for its plates and a bright pair for its button. The plates
        // take the bright pair's lower colour as their accent, and the button turns this round
        // with white on the bright pair.
        foreach (
            var (about, ground, bright) in new (string, Blend2, Blend2)[]
            {
                (Notices.Growing, (Tint.Night500, Tint.Night800), (Tint.LimeHigh, Tint.Lime)),
                (Notices.Getting, (0x74491A, 0x3C210E), (Tint.GoldHigh, Tint.Gold)),
                (Notices.Playing, (0x9A3358, 0x40122E), (0xFFD0D6, 0xFF94A4)),
                (Notices.Together, (0x1A5F7A, 0x0E2C46), (0xB4FFF8, Tint.Aqua)),
            }
        )
        {
            AddCreative($"Recommend_pop_plateM_{about}", 1000, 250, p => p.Advice(ground, bright.Bottom));
            AddCreative($"Recommend_pop_plateL_{about}", 1000, 450, p => p.Advice(ground, bright.Bottom));
            AddCreative($"Recommend_pop_button_{about}", 300, 96, p => p.Advice(bright, Tint.White));
        }
        Banner(Large("login_lanterns"), 326, "LanternPier", "Okka", "Pim");
        Banner(Large("login_comeback"), 326, "LanternPier", "Tansy");
        Banner(InviteHolder.GetTopBanner(1), 326, "OldQuay", "Brill", "Tovi");
        Banner(InviteHolder.GetMenuBanner(1), 560, "OldQuay", "Tovi");
        Banner(Large("movie_opening"), 420, "FestivalRing", "Maro", "Kesh");
        Banner(Large(Movies.PosterOfTwo), 420, "LanternPier", "Kesh", "Maro");
        // A film's stage counts from 1 in the list of places. It is looked up at once, so a wrong
        // number fails during construction.
        foreach (var film in Movies.Introductions)
            Banner(Large(film.Poster), 420, WorldSettings.Places[film.Stage - 1], film.Fighter);
        // The asset name holds the place: what follows place_ must be a place that can be painted.
        // The cut is made here, so a shorter name throws at once.
        foreach (var place in master.dispatch_place.data)
            Place(place.place_asset_name, place.place_asset_name["place_".Length..]);
        // Ordered by training_place_id from 1 to 7, because these asset names aren't used to find
        // the place.
        string[] yards = ["MillMeadow", "OldQuay", "FrostStairs", "SingingQuarry", "GaleGate", "FestivalRing", "LanternPier"];
        foreach (var yard in master.training_place.data)
            Place(yard.training_asset_name, yards[yard.training_place_id - 1]);
        foreach (var page in master.tutorial_guide_master.data)
            AddCreative(page.guide_asset_name, GuidePictures.Width, GuidePictures.Height, p => p.Guide(page.id));
        AddCreative("guide_winds", 900, 900, GuidePictures.WindCircle);
        AddCreative("guide_refill", 900, 900, GuidePictures.Refill);
        AddCreative("guide_tired", 900, 900, GuidePictures.Tired);
        AddCreative("Tutorial_pop_05_01", 900, 900, GuidePictures.MoreToDo);

        // The area repeats the canvas size, so that the scene fills the picture.
        void Place(string name, string place) => AddCreative(name, 1016, 420, p => p.Scene(place, Shapes.Area(0, 0, 1016, 420), .4f));
    }

    private void ItemsOf(OriginalMasterData master)
    {
        // For things that look like themselves: the same category and id give both the name and
        // the motif.
        void Set(Category category, int id) => Paint(category, id, p => Thing(p, category, id));
        // Keeps the key apart from the motif, so that one item can be filed under its own name and
        // show another.
        void Paint(Category category, int id, Action<Painter> paint)
        {
            var (bundle, name) = PictureBundles.Icon(category, id, () => master);
            Add(bundle, name, Icon, Icon, paint);
        }
        // Id 0 stands for the kind as a whole, where an amount or a shared picture is meant
        // instead of one item.
        Set(Category.STONE, 0);
        Set(Category.QUIB, 0);
        Set(Category.FLARION_POINT, 0);
        Set(Category.MISSIONPLAN_POINT, 0);
        // All of these share one picture.
        Set(Category.EQUIPMENT, 0);
        Set(Category.TITLE, 0);
        Set(Category.PVP_MESSAGE, 0);
        // A plan looks like what it makes.
        foreach (var plan in master.super_equipment_blueprint.data)
            Paint(Category.BLUEPRINT, plan.item_id, p => Thing(p, Category.EQUIPMENT, plan.super_equipment_item_id));
        // Must follow the plans: ItemPictures.Paint has no case for BLUEPRINT, so if the tables
        // list plans here too, the entries made above have to be in place already. For categories
        // whose items share one icon name, the first entry stays.
        foreach (var category in Enum.GetValues<Category>())
        foreach (var item in ItemTables.Of(master, category))
            Set(category, item.item_id);

        // A lime kite behind marks the gift as one for coming back. It is painted first, and only
        // the first item of the day is shown on it.
        foreach (var day in master.login_bonus_comeback_item.data)
            AddCreative(
                day.icon_asset_name,
                Icon,
                Icon,
                p =>
                {
                    p.Icon("kite", 100, 100, 190, Tint.Lime, Tint.Lime);
                    Thing(p, (Category)day.items_item_category[0], day.items_id[0]);
                }
            );
        // Speakers take turns by the signal's number, starting again when the list ends; numbers
        // count from 1.
        foreach (var signal in master.message_content.data)
            Add(
                Signals,
                signal.message_illust,
                Icon,
                Icon,
                p => Portraits.Icon(p, Cast.Get(World.Versus.Speakers[(signal.message_content_id - 1) % World.Versus.Speakers.Length]))
            );
        // The position in the table chooses the sign, not the category's id, so moving rows
        // changes the icons. The fourth row has the fist again.
        foreach (var (index, cheer) in master.message_category.data.Index())
            Add(
                Cheers,
                cheer.message_category_icon,
                Icon,
                Icon,
                p => p.Icon(((string[])["fist", "bolt", "heart"])[index % 3], 100, 100, 150)
            );
        // Same motif as the item of this form, filed under the icon name that the form's table
        // gives.
        foreach (var form in master.avatar_form_change.data)
            Add(FormIcons, form.icon_asset_name, Icon, Icon, p => Thing(p, Category.FORM_CHANGE, form.form_change_id));
        // Rank gives the number of dots and the size of a plain letter; category 1 is the sealed
        // delivery.
        foreach (var job in master.dispatch_master.data)
            Add(Slips, job.icon_asset_name, Icon, Icon, p => ItemPictures.Slip(p, job.dispatch_rank, isSealed: job.dispatch_category == 1));
        foreach (var plate in master.item_title_plate.data)
            Add(TitlePlates, plate.plate_asset_name, 640, 120, p => ItemPictures.TitlePlate(p, plate.title_plate_id));
        // Few are ever seen, and most show a fighter: they are painted on request.
        foreach (var sleeve in master.cardsleeve_corellation.data)
        {
            // The condition comes first because get_param_1 then holds a fighter's id, which might
            // equal the number of the costume category. In the second case it is that category and
            // get_param_2 the clothes. Null means that no figure is shown.
            var figure =
                sleeve.get_condition == World.Items.OfAwakened ? Cast.All.First(member => member.Id == sleeve.get_param_1).Name
                : sleeve.get_param_1 == (int)Category.AVATAR_COSTUME ? "Wren" + new Clothes(sleeve.get_param_2, HeroLook.Usual).Mark
                : sleeve.id == World.Items.TitleCards + World.Items.GiantCatcher ? "WickerPostman"
                : null;
            // Title cards are numbered from TitleCards on, so the difference tells which title it
            // is. Any sleeve without a special title gets the kite, and the sign matters only
            // where there is no figure.
            var sign = (sleeve.id - World.Items.TitleCards) switch
            {
                World.Items.CupWinner => "trophy",
                World.Items.SecretTitle => "feather",
                _ => "kite",
            };
            // The index goes into the file's name and the kind's name decides the view, so the
            // order of CardKinds is part of the naming.
            foreach (var (kind, name) in CardKinds.Index())
            {
                var face = CardFace(kind, sleeve.card_asset_name);
                Add(
                    face.Bundle,
                    face.Name,
                    250,
                    308,
                    p =>
                    {
                        // With a figure each kind has its own view; with a sign all kinds of the
                        // sleeve get the same picture.
                        if (figure != null)
                            ItemPictures.CardGround(p, figure, name);
                        else
                            ItemPictures.CardGround(p, sign);
                    },
                    isRare: true
                );
            }
        }
    }

    /// <summary>
    /// Stretches the full figure over the whole canvas, so the canvas should have the figure's
    /// proportions.
    /// </summary>
    private static void Figure(Painter p, string name) => p.Picture(Studio.Full(name), Shapes.Area(0, 0, p.Width, p.Height));

    private static void Thing(Painter p, Category category, int id) => ItemPictures.Paint(p, category, id);
}
