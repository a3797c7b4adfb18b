using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Content.World;

/// <summary>Draws: what each offers, for what price and with which weights.</summary>
public static class Draws
{
    private const int None = -1,
        SinglePrice = 50,
        TenPrice = 500;

    /// <summary>What the tables of a draw are called, where there are several.</summary>
    private const int EveryDraw = 1,
        TenthIsGold = 2,
        TenthIsFeatured = 3;

    /// <summary>What a draw brings, as the question before it says.</summary>
    private const int OneFighter = 1,
        TenFighters = 2,
        FirstOfThree = 3,
        SecondOfThree = 4,
        TenWithFeatured = 5,
        OneBundle = 6,
        TenBundles = 7;

    /// <summary>Texts of the slats on buttons. Only draws that are better than usual have one.</summary>
    private const int OneIsFeatured = 11,
        FeaturedNow = 14,
        FirstStep = 21,
        FirstStepOfNewcomers = 31,
        OnlySoManyHours = 1024;
    private const int GiftOfTen = 1,
        GiftsOfLastStep = 2;

    /// <summary>Every third draw of ten includes a fighter from the picture.</summary>
    private const short Promised = 3;

    /// <summary>What the disclaimers say.</summary>
    private const int EachDraw = 1,
        WithGusts = 2,
        OfSteps = 3,
        OfNewcomers = 4;

    /// <summary>Draws that are closed to the player aren't listed.</summary>
    private const short ShownOnceOpen = 0,
        ShownLocked = 1;

    /// <summary>How much more ribbons a lucky gust brings, and for how many minutes.</summary>
    private const int GustRibbons = 15_000,
        GustMinutes = 24 * 60;

    /// <summary>How many of ten thousand draws raise one. Another one starts it again.</summary>
    private const int GustAfterOne = 200,
        GustAfterTen = 2000;

    /// <summary>Weights are this much finer than the rates of rarities, so that shares of many fighters add up.</summary>
    private const float Fine = 10_000;

    /// <summary>Weights of Silver, Gold and Aurora fighters, and the ribbons that come with each.</summary>
    private static readonly int[] odds = [8200, 1600, 200],
        firstOdds = [4800, 5000, 200],
        odds10 = [0, 9000, 1000],
        ribbons = [60, 60, 100];

    /// <summary>Gold ribbons come in three sizes of bundles.</summary>
    private static readonly (int Weight, int Ribbons)[] bundles = [(7000, 10), (2500, 20), (500, 50)];

    private enum Tab
    {
        Normal,
        Pickup,
        Event,
    }

    private enum Kind
    {
        Usual,
        First,
        Tickets,
        GoldRibbons,
    }

    private enum Key
    {
        Ribbons,
        Items,
        Stage,
    }

    public const int Harbour = 1,
        Courier = 9,
        Latecomers = 14,
        Neighbours = 15;
    private const int GoldRibbons = 11;

    public static int CreativeOf(int draw) => 100 + draw;

    public static int FirstPackOf(int draw) => draw * 100 + 1;

    /// <summary>Draws that players have only in their first days.</summary>
    public static readonly int[] ForNewcomers = [Neighbours];

    /// <summary>Each fighter who can awaken has a draw of gold ribbons: this and the fighter's number. Maro's is older.</summary>
    private const int GoldRibbonsOf = 100;

    /// <summary>The first of the featured fighters gives the draw its picture.</summary>
    private sealed record Draw(int Id, Tab Tab, params string[] Featured)
    {
        public Kind Kind { get; init; }

        /// <summary>Prisms for each step; a free one costs none. After the last the first comes again, but newcomers keep the last.</summary>
        public int[] Steps { get; init; } = [];
        public bool IsForNewcomers => ForNewcomers.Contains(Id);

        /// <summary>What it is called, where several share a name.</summary>
        public int Name => Kind == Kind.GoldRibbons ? GoldRibbons : Id;
        public bool IsNew { get; init; }

        /// <summary>One draw in a player's life that costs nothing.</summary>
        public bool HasGift { get; init; }
        public (Key Key, int Value)? Lock { get; init; }

        /// <summary>Its featured fighters bring twice the ribbons.</summary>
        public bool IsGenerous { get; init; }

        /// <summary>It can raise a lucky gust.</summary>
        public bool IsWindy => Kind == Kind.Usual && Steps.Length == 0;
    }

    private static readonly Draw[] draws =
    [
        new(0, Tab.Normal, "Ione", "Bram", "Kesh") { Kind = Kind.First },
        new(Harbour, Tab.Normal, "Ione") { IsNew = true, HasGift = true },
        new(2, Tab.Event, "Maro", "Kesh") { IsNew = true },
        new(3, Tab.Pickup, "Hester"),
        new(5, Tab.Pickup, "Toll", "Sumac") { Lock = (Key.Ribbons, Cast.Get("Rook").Id) },
        new(7, Tab.Pickup, "Sabeth", "Vane") { Lock = (Key.Stage, Stories.Stage(3, 1)) },
        // Before, the story asks who has taken the lantern.
        new(6, Tab.Pickup, "Tansy", "Okka") { Lock = (Key.Stage, Stories.Stage(1, 6)) },
        new(4, Tab.Pickup, "Bram", "Gorse"),
        new(8, Tab.Pickup, "Sela", "Alder", "Lull") { Lock = (Key.Stage, Stories.Stage(1, 8)) },
        new(Courier, Tab.Event, "Joss", "Tovi") { Steps = [300, 400, 0, 500, 500], Lock = (Key.Stage, Stories.Stage(1, 8)) },
        new(10, Tab.Normal, "Dax") { Kind = Kind.Tickets, IsNew = true },
        new(GoldRibbons, Tab.Normal, "Maro") { Kind = Kind.GoldRibbons },
        new(12, Tab.Event, "Vane", "Lull") { Lock = (Key.Items, (int)Category.CONTENTS_TRIGGER_KEY), IsGenerous = true },
        new(13, Tab.Pickup, "Wherry", "Nettle", "Skep") { Lock = (Key.Stage, Stories.Stage(2, 2)) },
        new(Latecomers, Tab.Pickup, "Cicely", "Dulcie", "Gloam") { Lock = (Key.Stage, Stories.Stage(2, 6)) },
        new(Neighbours, Tab.Event, "Brill", "Neri", "Pim") { Steps = [200, 300, TenPrice] },
        .. Cast
            .All.Where(static member => FighterTables.CanAwaken(member) && member.Name != "Maro")
            .Select(static member => new Draw(GoldRibbonsOf + member.Id, Tab.Normal, member.Name)
            {
                Kind = Kind.GoldRibbons,
                Lock = (Key.Ribbons, member.Id),
            }),
    ];

    /// <summary>Who is on the banner of each draw.</summary>
    public static IEnumerable<(int Creative, string[] People)> Banners => draws.Select(static draw => (CreativeOf(draw.Id), draw.Featured));

    /// <summary>Few players ever see these, so their pictures are made when they are asked for.</summary>
    public static bool IsRare(int creative) => creative > CreativeOf(GoldRibbonsOf);

    public static void AddTo(OriginalMasterData master)
    {
        // Enough stamina for the first days.
        Gift(master, GiftOfTen, Goods.Coins(3000));
        Gift(
            master,
            GiftsOfLastStep,
            new(Category.MULTI_SHARD, Items.BlankRibbon, 10),
            new(Category.TRAINING, Items.Whistle, 5),
            new(Category.ENERGY_TICKET, Items.Bun, 5)
        );
        foreach (var draw in draws)
        {
            master.gasha_series.data.Add(
                new()
                {
                    gasha_series_id = draw.Id,
                    gasha_series_name_id = draw.Name,
                    gasha_series_disclame_id =
                        draw.IsForNewcomers ? OfNewcomers
                        : draw.IsWindy ? WithGusts
                        : draw.Steps.Length > 0 ? OfSteps
                        : EachDraw,
                    gasha_type_id = (short)draw.Tab,
                    display_order = (short)OrderOf(draw),
                    // Nobody arrives with gold ribbons, so there is no film.
                    gasha_demo_type = (short)(draw.Kind == Kind.GoldRibbons ? None : 1),
                    fever_shard_rate = draw.IsWindy ? GustRibbons : 0,
                    fever_duration = draw.IsWindy ? GustMinutes : 0,
                    stepup_gasha_flag = (short)(draw.Steps.Length > 0 ? 1 : 0),
                    return_to_head_flag = (short)(draw is { Steps.Length: > 0, IsForNewcomers: false } || draw.IsWindy ? 1 : 0),
                    // Without a ticket, the Ticket Draw is no news.
                    key_item_type = (short)(draw.Kind == Kind.Tickets ? (int)Category.GASHA_TICKET : None),
                    key_item_id = draw.Kind == Kind.Tickets ? Items.DrawTicket : None,
                    info_uri = 1001,
                    chara_list_display_flag = 1,
                    new_gasha_flag = (short)(draw.IsNew || draw.Lock is { Key: Key.Stage } ? 1 : 0),
                    begin_date = Dates.Start,
                    end_date = Dates.End,
                }
            );
            if (draw.Lock is { } gate)
                master.gasha_open_trigger.data.Add(
                    new()
                    {
                        gasha_series_id = draw.Id,
                        condition_id = (short)gate.Key,
                        condition_param1 = gate.Value,
                        condition_param2 =
                            gate.Key == Key.Ribbons ? Growth.RibbonsToJoin(Cast.All.First(member => member.Id == gate.Value)) : 1,
                        condition_param3 = 1,
                        // Stages come by themselves, and gold ribbons only help seven stars. The others need a choice.
                        lock_show_flag = gate.Key == Key.Stage || draw.Kind == Kind.GoldRibbons ? ShownOnceOpen : ShownLocked,
                        label_flag = (short)(gate.Key == Key.Items ? 1 : 0),
                        label_title_id = gate.Key == Key.Items ? OnlySoManyHours : None,
                    }
                );
            if (draw.Kind == Kind.GoldRibbons)
                foreach (var name in draw.Featured)
                    master.character_gasha_correlation_master.data.Add(
                        new()
                        {
                            id = master.character_gasha_correlation_master.Count + 1,
                            gasha_series_id = draw.Id,
                            character_id = Cast.Get(name).Id,
                        }
                    );

            switch (draw)
            {
                case { Kind: Kind.First }:
                    Pack(master, draw, 10, Goods.Prisms(0), limit: 1, isFeatured: true);
                    break;
                case { Kind: Kind.Tickets }:
                    Pack(master, draw, 1, new(Category.GASHA_TICKET, Items.DrawTicket, 1));
                    Pack(master, draw, 10, new(Category.GASHA_TICKET, Items.DrawTicket, 10));
                    break;
                case { Steps.Length: > 0 }:
                    foreach (var (index, price) in draw.Steps.Index())
                        Pack(master, draw, 10, Goods.Prisms(price), (short)(index + 1));
                    break;
                default:
                    Pack(master, draw, 1, Goods.Prisms(SinglePrice));
                    if (draw.HasGift)
                        Pack(master, draw, 1, Goods.Prisms(0), limit: 1);
                    for (short time = 1; time <= Promised; time++)
                        Pack(master, draw, 10, Goods.Prisms(TenPrice), time, isFeatured: time == Promised && draw.Kind == Kind.Usual);
                    break;
            }
        }
    }

    /// <summary>The greatest comes first.</summary>
    private static int OrderOf(Draw draw) =>
        // The page opens with the free draw at the harbour.
        draw.IsForNewcomers
            ? 100 - Harbour - 1
        // Steps are the cheapest way to ten fighters.
        : draw.Steps.Length > 0 ? 200 - draw.Id
        : 100 - draw.Id;

    private static void Gift(OriginalMasterData master, int pack, params Goods[] oneOf)
    {
        foreach (var (category, id, count) in oneOf)
            master.gasha_reward.data.Add(
                new()
                {
                    reward_id = master.gasha_reward.Count + 1,
                    reward_pack_id = pack,
                    reward_group_id = 1,
                    item_type = (short)category,
                    item_id = id,
                    item_num = count,
                }
            );
    }

    /// <param name="isFeatured">One of the people on the picture comes for sure.</param>
    private static void Pack(
        OriginalMasterData master,
        Draw draw,
        int count,
        Goods price,
        short step = None,
        int limit = 0,
        bool isFeatured = false
    )
    {
        var id =
            draw.Id * 100
            + (
                draw.Steps.Length > 0 ? step
                : count == 1 ? 1 + limit
                : step == None ? 10
                : 10 + step
            );
        // The lasting step of newcomers is a usual draw.
        var isLast = step == draw.Steps.Length && !draw.IsForNewcomers;
        var gusts =
            !draw.IsWindy ? 0
            : count == 1 ? GustAfterOne
            : GustAfterTen;
        var promise =
            !isFeatured ? None
            : step == None ? OneIsFeatured
            : FeaturedNow;
        var contents = (draw.Kind, count, step) switch
        {
            (Kind.GoldRibbons, _, _) => count == 1 ? OneBundle : TenBundles,
            (_, 1, _) => OneFighter,
            _ when isFeatured => TenWithFeatured,
            _ when !draw.IsWindy => TenFighters,
            (_, _, Promised - 1) => SecondOfThree,
            _ => FirstOfThree,
        };
        master.gasha_pack.data.Add(
            new()
            {
                gasha_pack_id = id,
                gasha_pack_type = (short)(count == 1 ? 0 : 1),
                gasha_pack_name_id = contents,
                gasha_pack_detail_id = promise,
                gasha_pack_ex = promise == FeaturedNow ? $"gasha_{CreativeOf(draw.Id)}" : "-1",
                gasha_series_id = draw.Id,
                step_number = step,
                step_detail_id = draw.Steps.Length == 0 ? promise : (draw.IsForNewcomers ? FirstStepOfNewcomers : FirstStep) - 1 + step,
                step_type = (short)(isLast ? 1 : 0),
                creative_image_id = CreativeOf(draw.Id),
                draw_limit = (short)limit,
                fever_start_rate = gusts,
                fever_continue_rate = gusts,
                consume_item_type = (short)price.Category,
                consume_item_id = price.Id,
                consume_item_num = price.Count,
                reward_pack_id =
                    isLast ? GiftsOfLastStep
                    : count == 10 && draw.Kind != Kind.First ? GiftOfTen
                    : None,
                begin_date = Dates.Start,
                end_date = Dates.End,
            }
        );
        if (draw.Kind == Kind.GoldRibbons)
        {
            Table(master, id * 10 + 1, id, count, None);
            foreach (var (grade, bundle) in bundles.Index())
            foreach (var name in draw.Featured)
                Choice(
                    master,
                    id * 10 + 1,
                    Category.PLENTY_SHARD,
                    Cast.Get(name).Id,
                    bundle.Ribbons,
                    bundle.Weight,
                    pickup: grade,
                    isFeatured: true
                );
            return;
        }
        var drawn = Cast.All.Where(member => member.IsDrawn && (!member.IsLimited || draw.Featured.Contains(member.Name))).ToArray();
        Fighters(
            master,
            draw,
            id * 10 + 1,
            id,
            count == 1 ? 1 : count - 1,
            draw.Kind == Kind.First ? firstOdds : odds,
            count == 1 ? None : EveryDraw,
            drawn
        );
        if (count == 1)
            return;
        var (title, last) = isFeatured
            ? (TenthIsFeatured, [.. drawn.Where(member => draw.Featured.Contains(member.Name))])
            : (TenthIsGold, drawn);
        Fighters(master, draw, id * 10 + 2, id, 1, odds10, title, last);
    }

    private static void Fighters(
        OriginalMasterData master,
        Draw draw,
        int id,
        int pack,
        int count,
        int[] weights,
        int name,
        CastMember[] people
    )
    {
        Table(master, id, pack, count, name);
        for (var rarity = 2; rarity >= 0; rarity--)
        {
            if (weights[rarity] == 0)
                continue;
            var members = people.Where(member => member.Rarity == rarity).ToArray();
            // Featured fighters share half of their rarity's part.
            var featured = members.Count(member => draw.Featured.Contains(member.Name));
            foreach (var member in members)
            {
                var isFeatured = draw.Featured.Contains(member.Name);
                var share =
                    featured == 0 || featured == members.Length ? 1f / members.Length
                    : isFeatured ? .5f / featured
                    : .5f / (members.Length - featured);
                var hasMoreRibbons = isFeatured && draw.IsGenerous;
                Choice(
                    master,
                    id,
                    Category.SHARD,
                    member.Id,
                    ribbons[rarity] * (hasMoreRibbons ? 2 : 1),
                    (int)MathF.Round(weights[rarity] * Fine * share),
                    pickup: isFeatured ? 1 : 0,
                    isFeatured,
                    isNew: isFeatured && draw.IsNew,
                    hasMoreRibbons
                );
            }
        }
    }

    private static void Table(OriginalMasterData master, int id, int pack, int count, int name) =>
        master.gasha_table.data.Add(
            new()
            {
                gasha_table_id = id,
                gasha_pack_id = pack,
                lottery_num = (short)count,
                gasha_table_name_id = name,
                gasha_table_disclame_id = None,
            }
        );

    private static void Choice(
        OriginalMasterData master,
        int table,
        Category category,
        int id,
        int count,
        int weight,
        int pickup,
        bool isFeatured,
        bool isNew = false,
        bool hasMoreRibbons = false
    ) =>
        master.gasha_table_item.data.Add(
            new()
            {
                gasha_table_id = table,
                gasha_item_id = (short)(master.gasha_table_item.data.Count(row => row.gasha_table_id == table) + 1),
                pickup_flag = (short)pickup,
                featured_flag = (short)(
                    !isFeatured ? 0
                    : hasMoreRibbons ? 2
                    : 1
                ),
                new_flag = (short)(isNew ? 1 : 0),
                weight = weight,
                item_type = (short)category,
                item_id = id,
                item_num = count,
            }
        );
}
