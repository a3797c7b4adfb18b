/*
 * Lets BoardPlan and the running server judge the same purchases, and compares their verdicts,
 * prices and opened panels. AddBoards gives each fighter in a range of ids an empty board. The
 * large test refills these tables through Replace just before each purchase, and counts on the
 * server reading the same master data. A fixed seed draws the same numbers in each run. The second
 * test uses one panel with a fixed price to check how prisms are exchanged.
 */
using Vortan.Api;
using Vortan.Rules.Master;

namespace Vortan.Tests;

/// <summary>What the game lets a player choose on a board, the server must sell, for the price that was shown, and nothing else.</summary>
public sealed class BoardTests
{
    /// <summary>
    /// The ids 100 to 139 belong to these tests. With 28 players there are at most 28 * 40 = 1120
    /// boards.
    /// </summary>
    private const int First = 100,
        Fighters = 40,
        Players = 28;

    /// <summary>
    /// Each new purchase needs a number of its own; sending the same number again means the same
    /// purchase. Tests of one class run one after another, so a plain increment is enough.
    /// </summary>
    private static long s_nonce;

    [Fact]
    public async Task TheGameAndTheServerAgreeOnAThousandRandomBoards()
    {
        await using var harbour = await Harbour.Open(extend: AddBoards);
        var (master, random, sold) = (harbour.Content.Master, new Random(11), 0);
        for (var player = 0; player < Players; player++)
        {
            using var client = harbour.Create();
            // -1 means not known yet: a player's first purchase only supplies the balance for
            // checking the next one.
            var (coins, jars) = (-1L, -1L);
            foreach (
                var fighter in client
                    .Ask(new GetUserCharacterRequest(0, 1))
                    .Items.Where(static fighter => fighter.CharacterId is >= First and < First + Fighters)
            )
            {
                var size = random.Next(2, 24);
                // All players share these tables, so the players must take their turns, and the
                // plan below must be made after both tables are filled.
                Replace(
                    master.boost_panel_master.GetData(fighter.CharacterId)!.table,
                    Enumerable.Range(1, size).Select(panel => Panel(panel, size, random))
                );
                Replace(
                    master.boost_param_master.GetData(fighter.CharacterId)!.table,
                    Enumerable.Range(1, size).Select(panel => Price((short)panel, random))
                );
                var board = BoardPlan.Of(master, fighter.CharacterId, 1, 0, isAwakened: false)!;
                // What the button chooses, or whatever a finger might.
                var wanted =
                    random.Next(2) == 0
                        ? board.Route(price => price.Coins <= 2000)
                        : [.. Enumerable.Range(0, random.Next(1, 6)).Select(_ => random.Next(1, size + 1))];
                // A finger may hit a panel twice or one that is still locked. The choice is on
                // offer only if Order returns as many panels as were wanted. An empty route is
                // sent too, and the server must refuse it.
                var isOffered = wanted.Count > 0 && board.Order(wanted).Count == wanted.Count;
                var request = new UnlockBoostPanelRequest(0, fighter.CharacterId, 1, wanted, 0, ++s_nonce);
                var answer = client.Ask(request);
                Assert.Equal(isOffered, answer.ResultStatus == 0);
                if (!isOffered)
                    continue;

                sold++;
                var price = board.PriceOf(wanted);
                // The balance comes from the answer before, so this also notices if a refused or
                // repeated request in between has cost something.
                if (coins >= 0)
                    Assert.Equal(coins - price.Coins, answer.CurrentQuib);
                // The jars in the answer are compared only when this purchase takes some;
                // otherwise the earlier count is kept below.
                if (jars >= 0 && price.Jars.Count > 0)
                    Assert.Equal(jars - price.Jars.Values.Sum(), answer.Items.Sum(static item => item.ItemNum));
                // The same purchase again, because its answer got lost, costs nothing more.
                client.Ask(request);
                coins = answer.CurrentQuib;
                jars = price.Jars.Count > 0 ? answer.Items.Sum(static item => item.ItemNum) : jars;
                if (player > 0)
                    continue;
                var opened = client
                    .Ask(new GetUserCharacterRequest(0, 1))
                    .Items.Find(own => own.CharacterId == fighter.CharacterId)!
                    .BoostList[0]
                    .BoostFlag0;
                // Each panel's id is the place of its bit: panels 1 and 3 give 2 | 8 = 10.
                Assert.Equal(wanted.Aggregate(0L, static (all, panel) => all | 1L << panel), opened);
            }
        }
        // Guards the test itself: with too few sales the price checks would hardly run, with too
        // many the refusals.
        Assert.InRange(sold, 300, 1000);
    }

    /// <summary>Only where the player has agreed to it.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public async Task PrismsStandInForMissingCoins(int withPrisms, bool isSold)
    {
        await using var harbour = await Harbour.Open(extend: static master =>
        {
            // One prism is worth 1000 coins.
            master.common_setting.data.Add(new("quib_exchange_rate") { value = "1000" });
            AddBoards(master);
            // Six times -1 is a panel without conditions, so only the price can stand in the way.
            var panel = new boost_panel_master.Table { boost_id = 1, boost_unlock_conditions = [-1, -1, -1, -1, -1, -1] };
            master.boost_panel_master.GetData(First)!.table.Add(panel);
            // The price is 2500 above the 5,000,000 coins at hand. That takes three prisms, of
            // which 3000 - 2500 = 500 coins remain, and 3500 - 3 = 3497 prisms.
            master.boost_param_master.GetData(First)!.table.Add(Price(1, 5_002_500, jar: -1));
        });
        using var client = harbour.Create();
        var answer = client.Ask(new UnlockBoostPanelRequest(0, First, 1, [1], withPrisms, ++s_nonce));
        Assert.Equal(isSold, answer.ResultStatus == 0);
        // Three prisms bring 3000 coins, and five million were there.
        if (isSold)
            Assert.Equal((500, 3497), (answer.CurrentQuib, answer.CurrentStone));
    }

    private static void AddBoards(OriginalMasterData master)
    {
        for (var id = First; id < First + Fighters; id++)
        {
            master.character_property_master.data.Add(new(id) { character_release_flag = 1, friendship_table_id = 1 });
            // The same id links the fighter to its class row and its prices, and the class row to
            // its panels. It is cast to short, so the range must stay within that.
            master.character_spec_master.data.Add(new(id) { boost_param_master_id = (short)id, boost_class_up_master_id = (short)id });
            master.boost_class_up_master.data.Add(
                new(id)
                {
                    table =
                    [
                        new(1)
                        {
                            // The only class there is, hence the 1 in the price rows, the plans
                            // and the requests.
                            character_class_id = 1,
                            boost_panel_master_id = (short)id,
                            boost_status1_id = 0,
                            boost_status1_param = 20,
                            boost_status2_id = -1,
                        },
                    ],
                }
            );
            // Empty until a test adds rows; the lists themselves stay the same objects.
            master.boost_panel_master.data.Add(new(id) { table = [] });
            master.boost_param_master.data.Add(new(id) { table = [] });
        }
    }

    private static void Replace<T>(List<T> table, IEnumerable<T> rows)
    {
        // Keeps the list and changes its contents. The rows are lazy and are drawn only in
        // AddRange, after the clearing, so they must not be read from this table.
        table.Clear();
        table.AddRange(rows);
    }

    /// <summary>Hangs on any others, also on later ones and in circles.</summary>
    private static boost_panel_master.Table Panel(int id, int size, Random random) =>
        new()
        {
            boost_id = id,
            condition_type = random.Next(2),
            boost_unlock_conditions =
            [
                .. Enumerable.Range(0, random.Next(3)).Select(_ => random.Next(1, size + 1)).Concat(Enumerable.Repeat(-1, 6)).Take(6),
            ],
        };

    /// <summary>
    /// Costs 0 to 299 coins. One panel in three names no jar, though a count may still be drawn for
    /// it.
    /// </summary>
    private static boost_param_master.Table Price(short panel, Random random) =>
        Price(panel, random.Next(0, 300), random.Next(3) == 0 ? -1 : SmallWorld.Jar, random.Next(0, 3));

    private static boost_param_master.Table Price(short panel, int coins, int jar, int jars = 0) =>
        new()
        {
            character_class_id = 1,
            boost_id = panel,
            boost_cost_quib = coins,
            boost_cost_soul1_id = jar,
            boost_cost_soul1_count = jars,
            boost_cost_soul2_id = -1,
            boost_cost_soul3_id = -1,
            boost_cost_soul4_id = -1,
            boost_cost_soul5_id = -1,
        };
}
