using Vortan.Data.Master;
using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Content.World;

/// <summary>Draws: what each offers, for what price and with which weights.</summary>
internal static class Draws
{
    private const int None = -1, SinglePrice = 50, TenPrice = 500;

    /// <summary>Weights of Silver, Gold and Aurora fighters, and the ribbons that come with each.</summary>
    private static readonly int[] odds = [6900, 2500, 600], odds10 = [0, 9000, 1000], ribbons = [60, 60, 100];

    private enum Tab { Normal, Pickup, Event }

    /// <summary>The first of the featured fighters gives the draw its picture.</summary>
    private sealed record Draw(int Id, Tab Tab, params string[] Featured)
    {
        public bool HasSteps { get; init; }
        public bool IsNew { get; init; }
    }

    private static readonly Draw[] draws =
    [
        new(0, Tab.Normal, "Ione", "Bram", "Kesh"),
        new(1, Tab.Pickup, "Ione") { IsNew = true },
        new(2, Tab.Event, "Maro", "Kesh") { IsNew = true },
        new(3, Tab.Pickup, "Hester"),
        new(4, Tab.Pickup, "Bram", "Gorse"),
        new(5, Tab.Pickup, "Toll", "Sumac"),
        new(6, Tab.Pickup, "Tansy", "Okka"),
        new(7, Tab.Pickup, "Sabeth", "Vane"),
        new(8, Tab.Pickup, "Sela", "Alder", "Lull"),
        new(9, Tab.Event, "Joss", "Tovi") { HasSteps = true },
        new(10, Tab.Normal, "Dax"),
        new(11, Tab.Normal, "Maro"),
    ];

    private const int Tutorial = 0, Tickets = 10, GoldRibbons = 11;

    /// <summary>Who is on the banner of each draw.</summary>
    public static IEnumerable<(int Creative, string[] People)> Banners => draws.Select(draw => (100 + draw.Id, draw.Featured));

    public static void AddTo(OriginalMasterData master)
    {
        foreach (var draw in draws)
        {
            master.gasha_series.data.Add(new()
            {
                gasha_series_id = draw.Id, gasha_series_name_id = draw.Id, gasha_series_disclame_id = 1, gasha_type_id = (short)draw.Tab, display_order = (short)(draw.Id == Tutorial ? 99 : draw.Id),
                stepup_gasha_flag = (short)(draw.HasSteps ? 1 : 0), return_to_head_flag = 1, key_item_type = None, key_item_id = None, info_uri = 1001, chara_list_display_flag = 1, new_gasha_flag = (short)(draw.IsNew ? 1 : 0),
                begin_date = Dates.Start, end_date = Dates.End,
            });
            foreach (var name in draw.Featured)
                master.character_gasha_correlation_master.data.Add(new() { id = master.character_gasha_correlation_master.Count + 1, gasha_series_id = draw.Id, character_id = Cast.Get(name).Id });

            switch (draw.Id)
            {
                case Tutorial:
                    Pack(master, draw, 10, Goods.Prisms(TenPrice), limit: 1);
                    break;
                case Tickets:
                    Pack(master, draw, 1, new(Category.GASHA_TICKET, Items.DrawTicket, 1));
                    Pack(master, draw, 10, new(Category.GASHA_TICKET, Items.DrawTicket, 10));
                    break;
                case GoldRibbons:
                    Pack(master, draw, 1, Goods.Prisms(SinglePrice), prize: Category.PLENTY_SHARD);
                    break;
                default:
                    if (draw.HasSteps)
                        for (short step = 1; step <= 3; step++) Pack(master, draw, 10, Goods.Prisms(TenPrice - (3 - step) * 100), step);
                    else
                    {
                        Pack(master, draw, 1, Goods.Prisms(SinglePrice));
                        Pack(master, draw, 10, Goods.Prisms(TenPrice));
                    }
                    break;
            }
        }
    }

    private static void Pack(OriginalMasterData master, Draw draw, int count, Goods price, short step = None, int limit = 0, Category prize = Category.SHARD)
    {
        var id = draw.Id * 100 + (step > 0 ? step : count == 1 ? 1 : 10);
        master.gasha_pack.data.Add(new()
        {
            gasha_pack_id = id, gasha_pack_type = (short)(count == 1 ? 0 : 1), gasha_pack_name_id = count, gasha_pack_detail_id = count == 1 ? None : 10, gasha_pack_ex = "-1", gasha_series_id = draw.Id,
            step_number = step, step_detail_id = step > 0 ? 20 + step : None, step_type = (short)(step == 3 ? 1 : 0), creative_image_id = 100 + draw.Id, draw_limit = (short)limit,
            consume_item_type = (short)price.Category, consume_item_id = price.Id, consume_item_num = price.Count, reward_pack_id = count == 10 ? 1 : None, begin_date = Dates.Start, end_date = Dates.End,
        });
        if (master.gasha_reward.Count == 0) master.gasha_reward.data.Add(new() { reward_id = 1, reward_pack_id = 1, reward_group_id = 1, item_type = (short)Category.EXCHANGE, item_id = Items.BellPin, item_num = 10 });

        // Of ten, one is Gold or better.
        Table(master, draw, id * 10 + 1, id, count == 1 ? 1 : count - 1, odds, 1, prize);
        if (count > 1) Table(master, draw, id * 10 + 2, id, 1, odds10, 2, prize);
    }

    private static void Table(OriginalMasterData master, Draw draw, int id, int pack, int count, int[] weights, int name, Category prize)
    {
        master.gasha_table.data.Add(new() { gasha_table_id = id, gasha_pack_id = pack, lottery_num = (short)count, gasha_table_name_id = name, gasha_table_disclame_id = 1 });
        var number = 0;
        for (var rarity = 2; rarity >= 0; rarity--)
        {
            if (weights[rarity] == 0) continue;
            var members = Cast.All.Where(member => member.IsDrawn && member.Rarity == rarity && (prize == Category.SHARD || rarity == 2)).ToArray();
            // Featured fighters share half of their rarity's part.
            var featured = members.Count(member => draw.Featured.Contains(member.Name));
            foreach (var member in members)
            {
                var isFeatured = draw.Featured.Contains(member.Name);
                var share = featured == 0 || featured == members.Length ? 1f / members.Length : isFeatured ? .5f / featured : .5f / (members.Length - featured);
                master.gasha_table_item.data.Add(new()
                {
                    gasha_table_id = id, gasha_item_id = (short)++number, pickup_flag = (short)(rarity == 2 ? 2 : rarity), featured_flag = (short)(isFeatured ? 1 : 0), new_flag = (short)(isFeatured && draw.IsNew ? 1 : 0),
                    weight = (int)(weights[rarity] * 100 * share), item_type = (short)prize, item_id = member.Id, item_num = prize == Category.SHARD ? ribbons[rarity] : 20,
                });
            }
        }
    }
}
