/*
 * Holds what the world sells and gives away: the offers of the pin stall, the shop's products, the
 * choices of the morning post and the lantern calendar. AddTo turns the stall, the products, the
 * passes and the welcome gifts into rows of the master tables, while the public lists serve
 * callers who need the goods or prices themselves. WaysToGet stands apart, because it reads stage
 * drops and tandem rewards from the master, so those tables have to be filled before it runs. An
 * offer has no number of its own: its place in the stall array plus one is its row id, both in the
 * table and in StallGoods. Static fields are set from top to bottom, so the stall has to stay
 * above StallGoods, and Products above StorePrices.
 */
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Content.World;

/// <summary>Something that the shop sells for pebbles: prisms, a pack of things, a pass or the better track of a voyage.</summary>
/// <param name="Times">How often a player can buy it; 0 is no limit.</param>
public sealed record Product(int Id, string StoreId, int Price, int Prisms = 0, int Times = 0, int Pass = 0, bool IsVoyage = false)
{
    /// <summary>
    /// Comes on top of Prisms. It is an empty list when a product names none, so it can be walked
    /// without a null test. The monthly pack, product 12, has no prisms and consists of its extras
    /// alone.
    /// </summary>
    public IReadOnlyList<Goods> Extras { get; init; } = [];

    /// <summary>For players who have just begun.</summary>
    public bool IsForBeginners { get; init; }

    /// <summary>It can be bought as often again from the first day of each month.</summary>
    public bool IsMonthly { get; init; }

    /// <summary>Nobody sees it before it can be bought.</summary>
    public bool IsHidden { get; init; }

    /// <summary>What it costs usually; 0 when it is not on sale.</summary>
    public int UsualPrice { get; init; }

    /// <summary>Under this name the store keeps the same thing for its usual price.</summary>
    public string UsualStoreId => UsualPrice > 0 ? $"{StoreId}.usual" : "null";

    /// <summary>What a player needs or must have done to buy it, and which of that kind.</summary>
    public (ProductKey Kind, int First, int Second, int Third)? Key { get; init; }

    /// <summary>The announcement that tells of it then, or after <see cref="ToldAfter"/>.</summary>
    public int Banner { get; init; }

    /// <summary>The stage after which an older offer is announced; 0 for none.</summary>
    public int ToldAfter { get; init; }
}

/// <summary>The pin stall, the shop, and what the morning post brings.</summary>
public static class Offers
{
    /// <summary>
    /// Tabs of a stall. The numbers also rank them: AddTo sorts by them, and when a stall has too
    /// many kinds the lowest keep a tab of their own. Good marks its offers as recommended too. No
    /// offer is filed under Other; it only appears in a stall's list of tabs.
    /// </summary>
    private const int Good = 1,
        Ribbons = 2,
        Draws = 3,
        Equipment = 4,
        Keepsakes = 5,
        Jars = 6,
        Other = 99;

    /// <summary>
    /// Counts the tab Other as well, so a crowded stall names two kinds and then Other.
    /// </summary>
    private const int MostTabs = 3;

    /// <summary>The stall of an event has the event's number, so that its screens find it.</summary>
    private const int PinStall = 2,
        RegattaStall = Stories.Regatta,
        TandemStall = Stories.TwoOnOneKite,
        ParadeStall = Stories.ParadePostman;

    /// <summary>
    /// An offer is a bargain as soon as it has a usual price, and that does more than show a
    /// discount: AddTo marks it as on sale and daily, and WaysToGet leaves it out. A price that is
    /// lowered for good should therefore not be given a UsualPrice.
    /// </summary>
    private sealed record Offer(int Stall, int Tab, Goods Price, Goods Goods, int Times = 0)
    {
        /// <summary>What it costs usually; 0 when it is not cheaper than that.</summary>
        public int UsualPrice { get; init; }

        /// <summary>The bargains of a stall take turns, one for each day.</summary>
        public bool IsBargain => UsualPrice > 0;
    }

    /// <summary>
    /// The place in this array is the identity of an offer: the first has id 1, and the first
    /// bargain, at index 32, has id 33. Taking one out or moving it renumbers those behind it, in
    /// the table and in StallGoods alike. The spreads count too, since their length, from the
    /// number of winds or of fighters who can awaken, sets the ids of what follows.
    /// </summary>
    private static readonly Offer[] stall =
    [
        new(RegattaStall, Good, Pins(Items.BunPin, 300), new(Category.SHARD, 20, 60), 1),
        new(RegattaStall, Draws, Pins(Items.BunPin, 100), new(Category.GASHA_TICKET, Items.DrawTicket), 5),
        new(RegattaStall, Good, Pins(Items.BunPin, 15), new(Category.ENERGY_TICKET, Items.Roll), 20),
        new(RegattaStall, Keepsakes, Pins(Items.BunPin, 20), new(Category.PIECE, 1, 3), 30),
        new(RegattaStall, Jars, Pins(Items.BunPin, 10), new(Category.SOUL, Items.Jar(Wind.Ember, 1), 5)),
        new(PinStall, Good, Pins(Items.BellPin, 200), new(Category.MULTI_SHARD, Items.BlankRibbon, 5), 3),
        // Fighters join after two or three of these.
        new(PinStall, Ribbons, Pins(Items.BellPin, 16), new(Category.SHARD, 9, 10), 10),
        new(PinStall, Ribbons, Pins(Items.BellPin, 16), new(Category.SHARD, 10, 10), 10),
        new(PinStall, Equipment, Pins(Items.BellPin, 150), new(Category.EQUIPMENT, 17), 1),
        new(PinStall, Jars, Pins(Items.BellPin, 10), new(Category.SOUL, Items.Jar(Wind.Leaf, 2), 3)),
        new(PinStall, Jars, Pins(Items.BellPin, 10), new(Category.SOUL, Items.Jar(Wind.Tide, 2), 3)),
        new(PinStall, Good, Pins(Items.RibbonPin, 30), new(Category.MULTI_SHARD, Items.BlankRibbon, 1)),
        new(PinStall, Ribbons, Pins(Items.RibbonPin, 8), new(Category.SHARD, 20, 10), 5),
        new(TandemStall, Good, Pins(Items.TandemPin, 400), new(Category.BLUEPRINT, 1), 5),
        new(TandemStall, Good, Pins(Items.TandemPin, 400), new(Category.BLUEPRINT, 2), 5),
        new(PinStall, Good, Pins(Items.BellPin, 120), new(Category.MULTI_SHARD, Items.StarterRibbon, 2), 3),
        new(PinStall, Good, Pins(Items.RibbonPin, 50), new(Category.MULTI_SHARD, Items.HarbourRibbon, 1)),
        new(PinStall, Equipment, Pins(Items.BellPin, 150), new(Category.EQUIPMENT, 8), 1),
        new(PinStall, Equipment, Pins(Items.RibbonPin, 150), new(Category.EQUIPMENT, 37), 1),
        new(PinStall, Equipment, Pins(Items.BellPin, 40), new(Category.GENERAL, 3), 10),
        new(PinStall, Draws, Pins(Items.BellPin, 30), new(Category.CONTENTS_TRIGGER_KEY, Items.GateKey)),
        new(PinStall, Good, Pins(Items.BellPin, 60), new(Category.GENERAL, 2), 5),
        // Wren's clothes: the first coat is for players who missed it as a reward, the others need an event or patience.
        new(PinStall, Good, Pins(Items.BellPin, 10), new(Category.AVATAR_COSTUME, Items.RainCoat), 1),
        new(PinStall, Good, Pins(Items.BellPin, 80), new(Category.AVATAR_COSTUME, 3), 1),
        new(RegattaStall, Good, Pins(Items.BunPin, 150), new(Category.AVATAR_COSTUME, 4), 1),
        new(PinStall, Good, Pins(Items.BellPin, 20), new(Category.AVATAR_ACCESSORY, 2), 1),
        new(PinStall, Good, Pins(Items.RibbonPin, 40), new(Category.AVATAR_ACCESSORY, 3), 1),
        new(RegattaStall, Good, Pins(Items.BunPin, 80), new(Category.AVATAR_ACCESSORY, 4), 1),
        // Praise for an opponent, cheap enough for a player's first pins.
        new(PinStall, Keepsakes, Pins(Items.BellPin, 10), new(Category.PVP_MESSAGE, 6), 1),
        new(PinStall, Keepsakes, Pins(Items.BellPin, 10), new(Category.PVP_MESSAGE, 7), 1),
        new(PinStall, Keepsakes, Pins(Items.RibbonPin, 10), new(Category.PVP_MESSAGE, 8), 1),
        new(PinStall, Equipment, Pins(Items.BellPin, 40), new(Category.GENERAL, 1, 5), 10),
        Bargain(15, new(Category.GASHA_TICKET, Items.DrawTicket), 30),
        Bargain(10, Goods.Coins(10_000), 25),
        Bargain(20, new(Category.MULTI_SHARD, Items.BlankRibbon), 40),
        Bargain(10, new(Category.TRAINING, Items.Whistle, 5), 25),
        Bargain(15, new(Category.CONTENTS_TRIGGER_KEY, Items.GateKey), 30),
        Bargain(10, new(Category.PIECE, 2, 5), 20),
        Bargain(10, new(Category.SOUL, Items.Jar(Wind.Ember, 3), 5), 30),
        // Trades are counted by an offer's place, so new ones come last.
        new(PinStall, Good, Pins(Items.BellPin, 10), new(Category.AVATAR_ACCESSORY, 1), 1),
        .. Enum.GetValues<Wind>()
            .Select(static wind => new Offer(TandemStall, Jars, Pins(Items.TandemPin, 20), new(Category.SOUL, Items.Jar(wind, 3), 3))),
        .. Cast
            .All.Where(FighterTables.CanAwaken)
            .Select(static member => new Offer(PinStall, Ribbons, Pins(Items.RibbonPin, 100), new(Category.PLENTY_SHARD, member.Id, 10))),
        new(ParadeStall, Good, Pins(Items.TandemPin, 80), new(Category.GASHA_TICKET, Items.DrawTicket), 5),
        new(ParadeStall, Good, Pins(Items.TandemPin, 15), new(Category.ENERGY_TICKET, Items.Roll), 10),
        new(PinStall, Good, Pins(Items.RibbonPin, 40), new(Category.AVATAR_ACCESSORY, 5), 1),
        .. Enum.GetValues<Wind>()
            .Select(static wind => new Offer(
                PinStall,
                Ribbons,
                Pins(Items.RibbonPin, 40),
                new(Category.MULTI_SHARD, Items.RibbonOf(wind))
            )),
        new(PinStall, Ribbons, Pins(Items.RibbonPin, 100), new(Category.MULTI_SHARD, Items.VeteranRibbon)),
        new(PinStall, Ribbons, Pins(Items.RibbonPin, 8), new(Category.SHARD, Cast.Get("Tansy").Id, 10), 5),
        Bargain(20, new(Category.ENERGY_TANK, 0), 40),
    ];

    /// <summary>
    /// Each bargain costs bell pins, lies in the first tab of the pin stall and can be bought once.
    /// The price of today comes first and the usual one last: 15 and 30 make a draw ticket at half
    /// price. The usual price has to be above 0, or the offer counts as an ordinary one.
    /// </summary>
    private static Offer Bargain(int price, Goods goods, int usualPrice) =>
        new(PinStall, Good, Pins(Items.BellPin, price), goods, Times: 1) { UsualPrice = usualPrice };

    /// <summary>What each offer of the stall gives, by the id of its row; the tables hold only its price.</summary>
    public static IReadOnlyDictionary<int, Goods> StallGoods { get; } =
        stall.Index().ToDictionary(offer => offer.Index + 1, offer => offer.Item.Goods);

    /// <summary>
    /// Each number ties together the product that sells the pass, the row of the pass and its table
    /// of rewards. 0 is taken, as it marks products without a pass.
    /// </summary>
    internal const int BakeryPass = 1,
        PrismPass = 2;

    /// <summary>
    /// Store names have to be unique, because StorePrices is built with ToDictionary, which throws
    /// on a second equal key. A product with a usual price takes two names there: product 5 gives
    /// "orivane.pack.first" for 300 and "orivane.pack.first.usual" for 600. The others all share
    /// the word "null" as their usual name, which is why StorePrices filters them out. Both passes
    /// need a product here, since Passes looks them up.
    /// </summary>
    public static IReadOnlyList<Product> Products { get; } =
    [
        new(1, "orivane.prisms.1", 160, Prisms: 100),
        new(2, "orivane.prisms.2", 800, Prisms: 550),
        new(3, "orivane.prisms.3", 1600, Prisms: 1200),
        new(4, "orivane.pass.bakery", 500, Pass: BakeryPass),
        new(5, "orivane.pack.first", 300, Prisms: 300, Times: 1)
        {
            IsForBeginners = true,
            UsualPrice = 600,
            ToldAfter = Stories.Stage(1, 4),
            Banner = Notices.OfFirstPack,
            Extras = [new(Category.GASHA_TICKET, Items.DrawTicket, 10), Goods.Coins(50_000)],
        },
        new(6, "orivane.pack.ribbons", 900, Prisms: 200, Times: 3)
        {
            UsualPrice = 1200,
            Extras = [new(Category.MULTI_SHARD, Items.BlankRibbon, 10), Goods.Coins(100_000)],
        },
        new(7, "orivane.voyage", 980, IsVoyage: true),
        new(8, "orivane.pass.prisms", 400, Pass: PrismPass),
        new(9, "orivane.pack.mill", 700, Prisms: 400, Times: 1)
        {
            Key = (ProductKey.Stage, Stories.Stage(3, 1), 0, 0),
            Banner = Notices.OfFrostPack,
            Extras = [new(Category.TRAINING, Items.Whistle, 10), new(Category.CONTENTS_TRIGGER_KEY, Items.GateKey)],
        },
        new(10, "orivane.pack.ione", 500, Prisms: 100, Times: 1)
        {
            IsHidden = true,
            Key = (ProductKey.Fighter, Cast.Get("Ione").Id, 0, 0),
            Extras = [new(Category.SHARD, Cast.Get("Ione").Id, 40), new(Category.SOUL, Items.Jar(Wind.Tide, 3), 20)],
        },
        new(11, "orivane.pack.workshop", 600, Prisms: 100, Times: 3)
        {
            Key = (ProductKey.Thing, (int)Category.BLUEPRINT, 1, 1),
            Extras = [new(Category.GENERAL, 3, 5), new(Category.PIECE, 3, 10)],
        },
        new(12, "orivane.pack.month", 300, Times: 1)
        {
            IsMonthly = true,
            UsualPrice = 450,
            Extras =
            [
                new(Category.TRAINING, Items.Whistle, 15),
                new(Category.SKIP_TICKET, Items.Shortcut, 5),
                new(Category.GASHA_TICKET, Items.DrawTicket, 5),
            ],
        },
    ];

    /// <summary>What the store asks for each thing that it knows, by its name there.</summary>
    public static IReadOnlyDictionary<string, int> StorePrices { get; } =
        Products
            .Select(static product => (product.StoreId, product.Price))
            .Concat(
                Products
                    .Where(static product => product.UsualPrice > 0)
                    .Select(static product => (product.UsualStoreId, product.UsualPrice))
            )
            .ToDictionary();

    /// <summary>Players choose one of these for the next morning.</summary>
    public static IReadOnlyList<Goods> MorningPost { get; } =
    [
        // A draw costs 50. Prisms buy any, tickets only their own.
        Goods.Prisms(40),
        new(Category.ENERGY_TICKET, Items.Bun),
        new(Category.GASHA_TICKET, Items.DrawTicket),
        new(Category.TRAINING, Items.Whistle, 3),
        Goods.Coins(5000),
        new(Category.SKIP_TICKET, Items.Shortcut, 3),
    ];

    /// <summary>On some days one of them gives way to ribbons of a fighter, another day's fighter each time.</summary>
    public static IReadOnlyList<Goods> MorningRibbons { get; } =
    [
        .. Cast
            .All.Where(static member => member is { IsDrawn: true, IsLimited: false })
            .Select(static member => new Goods(Category.SHARD, member.Id, 10)),
    ];

    /// <summary>The lantern calendar: a light for each visit, and a feast at the end of each week.</summary>
    public static IReadOnlyList<Goods[]> Lanterns { get; } =
    [
        [Goods.Coins(5000)],
        // Energy that is in the tank already is told apart from the other things, so there have to be some.
        [new(Category.ENERGY_TANK, 0, 40), Goods.Coins(1000)],
        [new(Category.SOUL, Items.Jar(Wind.Ember, 2), 5)],
        [new(Category.TRAINING, Items.Whistle, 3)],
        [new(Category.PIECE, 1, 3)],
        [Goods.Coins(10_000)],
        [Goods.Prisms(100), new(Category.GASHA_TICKET, Items.DrawTicket, 2)],
        [new(Category.SOUL, Items.Jar(Wind.Tide, 2), 5)],
        [new(Category.ENERGY_TANK, 0, 80), Goods.Coins(2000)],
        [Goods.Coins(15_000)],
        [new(Category.SOUL, Items.Jar(Wind.Leaf, 2), 10)],
        [new(Category.TRAINING, Items.Whistle, 5)],
        [new(Category.PIECE, 2, 3)],
        [Goods.Prisms(200), new(Category.GASHA_TICKET, Items.DrawTicket, 5), new(Category.MULTI_SHARD, Items.BlankRibbon, 5)],
    ];

    /// <summary>
    /// Only the stall of the parade has dates of its own; the other event stalls stay open as long
    /// as the pin stall does. AddTo and WaysToGet both ask here, so the guide points to a stall for
    /// just the time that it is open.
    /// </summary>
    private static (string Begin, string End) PeriodOf(int stall) =>
        stall == ParadeStall ? (Dates.ParadeBegins, Dates.ParadeEnd) : (Dates.Start, Dates.End);

    /// <summary>
    /// A price is written as goods as well: the category is EXCHANGE and the id tells which kind of
    /// pin. AddTo splits it into the three need_item columns.
    /// </summary>
    private static Goods Pins(int pin, int count) => new(Category.EXCHANGE, pin, count);

    /// <summary>
    /// Only appends and does not look for rows that are there already, so a second call on the same
    /// master would double them all.
    /// </summary>
    internal static void AddTo(OriginalMasterData master)
    {
        // A new stall has to be named here as well; otherwise its offers would be written with the
        // number of a group that has no row.
        foreach (var id in new[] { PinStall, RegattaStall, TandemStall, ParadeStall })
        {
            // These dates go into the row of the stall; its offers carry none themselves.
            var (begin, end) = PeriodOf(id);
            // Taken from the offers themselves, so a new kind of offer brings its tab along. The
            // sorting matters for the next step, which keeps the first ones.
            int[] kinds = [.. stall.Where(offer => offer.Stall == id).Select(offer => offer.Tab).Distinct().Order()];
            // The pin stall has all six kinds, 1 to 6, and gets 1, 2 and 99. The regatta's has 1,
            // 3, 5 and 6 and gets 1, 3 and 99. The tandem stall has just 1 and 6 and keeps both.
            int[] tabs = kinds.Length > MostTabs ? [.. kinds.Take(MostTabs - 1), Other] : kinds;
            // The stall's number serves as its id, its picture and its place in the list. All but
            // the pin stall are flagged as events, and only the regatta has a notice to link to;
            // the others get -1.
            master.medal_group_master.data.Add(
                new medal_group_master.Data
                {
                    medal_group_id = id,
                    list_show_flag = 1,
                    event_flag = (short)(id == PinStall ? 0 : 1),
                    change_item_flag = 1,
                    creative_id = id,
                    info_id = id == RegattaStall ? Stories.RegattaNotice : -1,
                    display_order = id,
                    start_date = begin,
                    end_date = end,
                }.Fill("tab_group#", tabs)
            );
        }
        // The index counts through all stalls together, not from the start of each one. Its sign
        // in display_order parts bargains from the rest: the first bargain gets 32, while the gate
        // key at index 20 gets -20. Ordinary offers thus get lower numbers the later they stand in
        // the array. An offer without a usual price writes 0 as its undiscounted price.
        foreach (var (index, offer) in stall.Index())
            master.medal_shop_master.data.Add(
                new()
                {
                    medal_shop_item_id = index + 1,
                    medal_group_id = offer.Stall,
                    tab_group = offer.Tab,
                    need_item_type = (int)offer.Price.Category,
                    need_item_id = offer.Price.Id,
                    need_item_num = offer.Price.Count,
                    recommend_flg = (short)(offer.Tab == Good ? 1 : 0),
                    sale_id = (short)(offer.IsBargain ? 1 : 0),
                    daily_flg = (short)(offer.IsBargain ? 1 : 0),
                    undiscounted_price = offer.UsualPrice,
                    display_order = (short)(offer.IsBargain ? index : -index),
                    tradable_count = offer.Times,
                }
            );
        // One store name serves both systems, at home and abroad. For a product that is not on
        // sale the undiscounted name is the text "null", not a missing value.
        foreach (var product in Products)
            master.shop_item.data.Add(
                new()
                {
                    jpn_ios_product_id = product.StoreId,
                    jpn_android_product_id = product.StoreId,
                    other_ios_product_id = product.StoreId,
                    other_android_product_id = product.StoreId,
                    jpn_android_undiscount_product_id = product.UsualStoreId,
                    other_android_undiscount_product_id = product.UsualStoreId,
                }
            );
        // The pattern does not match a Key that is null, so products open to everyone get no row.
        // Product 9 writes the stage 3-1 as its first parameter and 0 for the other two. IsHidden
        // is written nowhere but here, so in these tables it has an effect only together with a
        // Key.
        foreach (var product in Products)
            if (product.Key is var (kind, first, second, third))
                master.shop_open_trigger.data.Add(
                    new()
                    {
                        shop_item_id = product.Id,
                        condition_id = (short)kind,
                        condition_param1 = first,
                        condition_param2 = second,
                        condition_param3 = third,
                        lock_show_flag = (short)(product.IsHidden ? 0 : 1),
                    }
                );
        // Neither this nor the next call reads the rows made above, so their order is free.
        Passes(master);
        Welcome(master);
    }

    /// <summary>
    /// Each pass becomes two rows: one for the pass itself and one that holds the gifts of all its
    /// days.
    /// </summary>
    private static void Passes(OriginalMasterData master)
    {
        // Days count from 0, so a week ends on day 6. In 30 days that is true of days 6, 13, 20
        // and 27: four times 50 prisms, and a bun on the other 26 days. The last two days begin a
        // fifth week and bring buns.
        const int month = 30,
            week = 7;
        // A bun each morning, and prisms at the end of each week.
        Add(BakeryPass, month, static day => day % week == week - 1 ? Goods.Prisms(50) : new Goods(Category.ENERGY_TICKET, Items.Bun));
        // The same gift on each of the seven days, 420 prisms in all.
        Add(PrismPass, week, static _ => Goods.Prisms(60));

        // The gift is asked for once for each day from 0 to days - 1, while the tables are built.
        void Add(int pass, int days, Func<int, Goods> gift)
        {
            // Throws when no product sells the pass. The product's id also picks the name, the
            // description and the icon: the bakery pass is sold as product 4 and shows "shop_4",
            // the prism pass as product 8 shows "shop_8".
            var product = Products.First(product => product.Pass == pass).Id;
            // The number of days is both how long the pass lasts and how many gifts it has, so
            // that neither runs out before the other.
            master.vip_master.data.Add(
                new()
                {
                    vip_id = pass,
                    vip_group_id = 1,
                    vip_name_id = product,
                    vip_detail_id = product,
                    vip_reward_table_id = pass,
                    vip_duration_time = (short)days,
                    next_reward_duration_time = 1,
                    max_count = (short)days,
                    icon_asset_name = $"shop_{product}",
                    release_flag = 1,
                    visible_start_date = Dates.Start,
                    end_date = Dates.End,
                }
            );
            // Has the same table id as the row above, which is how a pass finds its gifts. The
            // index in the second Select equals the day, because the range starts at 0. Of the two
            // numbers made from it, reward_id starts at 1 and reward_pack_id at 0.
            master.vip_reward.data.Add(
                new()
                {
                    vip_reward_table_id = pass,
                    table =
                    [
                        .. Enumerable
                            .Range(0, days)
                            .Select(gift)
                            .Select(
                                static (goods, day) =>
                                    new vip_reward.Table
                                    {
                                        reward_id = day + 1,
                                        reward_pack_id = day,
                                        reward_group_id = 1,
                                        item_type = (short)goods.Category,
                                        item_id = goods.Id,
                                        item_num = goods.Count,
                                    }
                            ),
                    ],
                }
            );
        }
    }

    /// <summary>
    /// Where the guide sends players who need something: to stages that drop it, the cheapest first, and to the stall. Tandem comes after
    /// the story, and Normal before Hard there: everyone can enter its hardest stages, but few can win them.
    /// </summary>
    internal static void WaysToGet(OriginalMasterData master)
    {
        // The kinds of places, as text because the column for the mode holds text. A begin of -1
        // stands for no first day.
        const string stage = "0",
            tandem = "3",
            exchange = "4",
            always = "-1";
        // Higher advice comes first. Tandem is turned below zero to stay behind all else:
        // difficulty 0 becomes -1 and difficulty 3 becomes -4, so easier rounds lead, while stages
        // and the stall never fall under 0. Without dates of its own a way is open from the
        // beginning until the end of the world's time.
        void Add(string place, Goods goods, int id, int advice, string begin = always, string end = Dates.End) =>
            master.item_get_correlation.data.Add(
                new()
                {
                    mode = place,
                    item_category = (int)goods.Category,
                    item_id = goods.Id,
                    story_id = id,
                    advice_rate = place == tandem ? -1 - advice : advice,
                    begin_date = begin,
                    end_date = end,
                }
            );

        // Reads what other code has put into the master, so drops that are added after this call
        // stay unknown to the guide.
        foreach (var row in master.story_item_drop.data)
        {
            // The tables for defeats belong to no stage.
            if (master.story_master.GetData(row.story_item_drop_id) is not { } battle)
                continue;
            // Tandem rounds share their ids with the battles of the story table and the drop
            // table, so one id is enough to tell them apart from stages.
            var isTandem = master.coop_level.data.Exists(round => round.id == row.story_item_drop_id);
            // For a stage of the story their number is a divisor in the advice, so its row has to
            // list at least one.
            Goods[] drops = [.. row.Goods("story_drop_item#_item_category", "story_drop_item#_id")];
            // All stages drop equally many of their goods: more goods make each one rarer.
            var advice = isTandem ? battle.difficulty_type : 100 / (drops.Length * Math.Max(1, (int)battle.consumption_stamina));
            // Each of the goods gets a row with the same advice. A stage with two goods and a cost
            // of 5 stamina has 100 / (2 * 5) = 10; with four goods it has 5. A stage that costs
            // nothing counts as if it cost 1, which avoids a division by zero. The division drops
            // fractions, so very dear stages can end at 0.
            foreach (var goods in drops)
                Add(isTandem ? tandem : stage, goods, row.story_item_drop_id, advice);
        }
        // Tandem rounds also give rewards from two tables of their own, the usual one and the raid
        // bonus. A round without one of them is no error: the missing table counts as empty. Goods
        // that are in both tables get a row for each.
        foreach (var round in master.coop_level.data)
        foreach (var table in new[] { round.coop_reward_table_id, round.coop_raid_reward_bonus_table_id })
        foreach (var entry in master.coop_reward.GetData(table)?.table ?? [])
            Add(tandem, new Goods((Category)entry.item_type, entry.item_id, entry.item_num), round.id, round.difficulty_type);
        // Bargains are left out, because they take turns and may not be there on the day a player
        // looks. The id is that of the stall, not of the offer, so blank ribbons, sold there for
        // two kinds of pins, lead to the pin stall twice.
        foreach (var offer in stall.Where(static offer => !offer.IsBargain))
            Add(exchange, offer.Goods, offer.Stall, 0, PeriodOf(offer.Stall).Begin, PeriodOf(offer.Stall).End);
    }

    /// <summary>The first seven posts are bigger, and so are those after a long absence.</summary>
    private static void Welcome(OriginalMasterData master)
    {
        // One list serves both new and returning players, so a change here reaches both. The place
        // in it is the day, and its length sets how many days there are.
        Goods[] days =
        [
            Goods.Prisms(100),
            Goods.Coins(10_000),
            new(Category.ENERGY_TANK, 0, 120),
            new(Category.SOUL, Items.Jar(Wind.Leaf, 2), 20),
            Goods.Prisms(100),
            new(Category.TRAINING, Items.Whistle, 10),
            new(Category.GASHA_TICKET, Items.DrawTicket, 10),
        ];
        // The rows of the single days refer to this one by its id, 1.
        master.login_bonus_first_master.data.Add(
            new()
            {
                login_bonus_first_id = 1,
                asset_name = "login_first",
                start_date = Dates.Start,
                end_date = Dates.End,
            }
        );
        // blank_date_count says how long an absence has to be before the bigger posts come again.
        master.login_bonus_comeback_master.data.Add(
            new()
            {
                login_bonus_comeback_id = 1,
                asset_name = "login_comeback",
                blank_date_count = 14,
                begin_date = Dates.Start,
                end_date = Dates.End,
            }
        );
        // Days count from 1 in the tables but from 0 in the array, hence the day - 1 below.
        for (short day = 1; day <= days.Length; day++)
        {
            // Only the last day gets day_type 1. That follows the length of the list, so a longer
            // one moves the mark along by itself.
            master.login_bonus_first_item_master.data.Add(
                new login_bonus_first_item_master.Data
                {
                    login_bonus_first_id = 1,
                    item_day_id = day,
                    day_type = (short)(day == days.Length ? 1 : 0),
                }.FillGoods("item#_category", "item#_id", "item#_num", days[day - 1])
            );
            // The same goods as for new players, but with an icon for each day, "comeback_1" to
            // "comeback_7", and no mark on the last one. A longer list would ask for more icons.
            master.login_bonus_comeback_item.data.Add(
                new login_bonus_comeback_item.Data
                {
                    login_bonus_comeback_id = 1,
                    login_bonus_comeback_days = day,
                    icon_asset_name = $"comeback_{day}",
                }.FillGoods("item#_item_category", "item#_id", "item#_item_num", days[day - 1])
            );
        }
        // Only the frame of the daily post is written here, without any goods: the choices are in
        // MorningPost and MorningRibbons, which are not put into the tables by this class. The -1
        // means that no story belongs to it.
        master.login_bonus_daily_master.data.Add(
            new()
            {
                login_bonus_daily_id = 1,
                begin_date = Dates.Start,
                end_date = Dates.End,
                name_id = 1,
                banner_id = 1,
                select_normal = 1,
                select_vip = 2,
                login_bonus_daily_story_id = -1,
                release_flag = 1,
            }
        );
    }
}
