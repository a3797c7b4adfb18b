/*
 * Puts false, excessive and random requests to the game and checks that they neither break a rule
 * nor leave a player in debt. Each test has its own world and one ready player. Requests go
 * through world.Ask or directly to game.Answer, and between them the tests read and change the
 * player's state in memory, which lets them set up cases that would take long to play. Time passes
 * where a test moves world.Clock. The last test finds the commands by reflection and fills them
 * through Nonsense.
 */
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Tests;

/// <summary>Clients that fill their messages with nonsense, right next to what is true, or that end in the middle.</summary>
public sealed class HostileTests : IDisposable
{
    /// <summary>
    /// The fixed seed gives the same sequence in each run, so a failure can be repeated.
    /// </summary>
    private readonly Random random = new(11);
    private readonly OwnWorld world = new(seed: 11);
    private readonly Game game;
    private readonly long uid;

    public HostileTests() => (game, uid) = (world.Game, world.Create(StartProfile.Ready));

    public void Dispose() => world.Dispose();

    [Fact]
    public void AShortcutThatBroughtNothingCostsNothing()
    {
        const int Tickets = 3;
        var stage = game.Content.Master.story_main.data[0].story_master_normal_id;
        (int Tickets, long Stamina) Has() =>
            (game.Find(uid).Holdings[Category.SKIP_TICKET, 0], new Turn(game.Find(uid), game, game.Now).StaminaWithTank());
        // With tickets above 0 this is the shortcut, with 0 an ordinary battle. Each call needs a
        // fresh nonce, so that it counts as a new command and not as a repeat.
        PlayStoryBattleResponse Go(int tickets, long nonce) =>
            (PlayStoryBattleResponse)game.Answer(uid, new PlayStoryBattleRequest(0, stage, 0, -1, -1, -1, -1, -1, -1, 0, tickets, nonce))!;
        // Only who has done all the tasks may take it.
        game.Answer(uid, new GetResultStoryBattleRequest(0, 1, 1111111, Go(0, 1).SessionInfo, 0, 2));
        // Taken after the ordinary battle, so that its costs and rewards do not disturb the
        // comparison.
        var before = Has();

        Assert.Equal(0, Go(Tickets, 3).ResultStatus);
        var paid = Has();
        Assert.Equal(before.Tickets - Tickets, paid.Tickets);
        Assert.True(paid.Stamina < before.Stamina);
        // The rewards of the paid shortcut were not collected, so a second start succeeds without
        // taking tickets or stamina again.
        Assert.Equal(0, Go(Tickets, 4).ResultStatus);
        Assert.Equal(paid, Has());
        // A new program can still collect the rewards.
        var open = Go(Tickets, 5).SessionInfo;
        // This request plays the restarted program. The session opened before it must still be
        // accepted, and checking it must not charge anything.
        game.Answer(uid, new GetVersionRequest());
        Assert.Equal(1, ((CheckBattleSessionResponse)game.Answer(uid, new CheckBattleSessionRequest(0, 1, open))!).CheckResult);
        Assert.Equal(paid, Has());
    }

    /// <summary>Prisms cost nothing, but a long log makes each purchase slow. Purchases of limited products are still counted.</summary>
    [Fact]
    public void EndlessShoppingLeavesAShortLog()
    {
        const int Most = 1000;
        var products = game.Content.Products();
        // The endless product has no purchase limit and no ties to VIP or a mission plan; the
        // limited one has a count that the log must keep.
        var (limited, endless) = (
            products.First(static product => product.PurchasableCount > 0),
            products.First(static product => product is { PurchasableCount: < 1, ProductVipId: 0, MissionplanPremiumType: 0 })
        );
        List<PurchaseLog> Log() => game.Find(uid).Purchases.Log;
        PurchaseLog Bought(ShopProduct product) => new() { ShopItemId = product.ShopItemId };
        // Log returns the player's own list, so this fills it directly: 1000 endless entries and
        // then one limited, 1001 in all.
        Log().AddRange([.. Enumerable.Repeat(Bought(endless), Most), Bought(limited)]);
        var (receipt, signature) = game.Store.Sell(new("1", endless.JpnAndroidProductId.ToString(), uid));
        Assert.Equal(0, game.Answer(uid, new PurchaseShopItemRequest(0, receipt, signature, [], "", "XTS", "", 0, 0, 1))!.ResultStatus);
        // After one more endless purchase there are still 1001 entries, and the limited one is
        // still last, so nothing was added behind it.
        Assert.Equal((Most + 1, limited.ShopItemId), (Log().Count, Log()[^1].ShopItemId));
    }

    /// <summary>In seasons with limits each machine weakens only its own team, so the servers judge the opponent's.</summary>
    [Fact]
    public void FightersAboveTheSeasonsLimitAreFound()
    {
        const int Strongest = 1000;
        var nonce = 0L;
        var cheat = world.Create(StartProfile.Ready);
        RatingTopInfoResponse Look() => world.Ask(cheat, new RatingTopInfoRequest());
        // Goes on week by week to a season that has at least two limits, as the test needs a lower
        // and a higher one.
        while (Look().BattleLimit.Count < 2)
            world.Clock.Now += TimeSpan.FromDays(7);
        var (low, high) = (Look().BattleLimit[0], Look().BattleLimit[1]);
        // Pairs the two players, so that uid asks about its own opponent. The callbacks do
        // nothing, because no battle is fought.
        foreach (var player in new[] { uid, cheat })
            game.Matches.Find(player, 1, static (_, _) => { }, static () => { });
        var fighter = game.Find(cheat).Fighters.All[0];
        // Level 1000 is really owned by the cheat, so a report can be found only because of the
        // season's limit and not because of a false level.
        fighter.CharaLevel = Strongest;
        bool IsFound(int level) =>
            world.Ask(uid, new CheckCharacterInfoRequest(0, cheat, 0, [new(fighter.CharacterId, level, 0, 0)], ++nonce)).CheckResult != 0;
        // The limit itself is still allowed; one level above it is found.
        Assert.Equal((false, true, true), (IsFound(low.Level_limit), IsFound(low.Level_limit + 1), IsFound(Strongest)));

        // The client still puts the limits of this rank on the team.
        game.Find(cheat).Versus.Rank = (short)high.Battle_rank_lower;
        // The cheat is shown the limits of this rank, and then its rank falls by one. The verdict
        // must still follow the limits last shown, not those of the new rank.
        Look();
        game.Find(cheat).Versus.Rank--;
        Assert.Equal((false, true), (IsFound(high.Level_limit), IsFound(high.Level_limit + 1)));
    }

    /// <summary>Accounts cost nothing, and a ranking that reads all of them delays all other players.</summary>
    [Fact]
    public void RankingsReadOnlyPlayersWithPoints()
    {
        // Asks for the owners by points, the narrower reading that a ranking can use in place of
        // all owners of Versus.
        bool IsRead() => game.Owners(nameof(Versus), nameof(Versus.Points)).Contains(uid);
        world.Ask(uid, new RatingTopInfoRequest());
        // One look at the rating page is enough to own a Versus entry, but with no points the
        // player stays out of the narrower list.
        Assert.Equal((true, false), (game.Owners(nameof(Versus)).Contains(uid), IsRead()));
        game.Find(uid).Versus.Points = 1;
        world.Ask(uid, new RatingTopInfoRequest());
        Assert.True(IsRead());
    }

    [Fact]
    public void RankingsReadOtherPlayersOnceInAWhile()
    {
        var other = world.Create(StartProfile.Ready);
        // The first request makes sure that the season's entry exists before points are set in
        // memory; the second gives the game a chance to store them.
        void Score(long player, int points)
        {
            world.Ask(player, new RatingTopInfoRequest());
            game.Find(player).Versus.Points = points;
            world.Ask(player, new GetBalanceRequest());
        }
        (int Own, int Others) Look()
        {
            var list = world.Ask(uid, new GetTopRankingRequest(0, 1)).RankingUserList;
            // A player who is missing from the list counts as 0 points.
            int Of(long player) => list.Find(line => line.UserInfo.UserId == player)?.UserInfo.RatingPoint ?? 0;
            return (Of(uid), Of(other));
        }
        const int High = 1_000_000;
        foreach (var player in new[] { uid, other })
            Score(player, High);
        world.Clock.Now += TimeSpan.FromSeconds(30);
        Assert.Equal((High, High), Look());
        foreach (var player in new[] { uid, other })
            Score(player, High + 1);
        // No time has passed since the last look, so the player's own points are current while the
        // other's are still the old ones. Another 30 seconds bring both up to date.
        Assert.Equal((High + 1, High), Look());
        world.Clock.Now += TimeSpan.FromSeconds(30);
        Assert.Equal((High + 1, High + 1), Look());
    }

    [Fact]
    public void AHeadStartAloneBringsNoPlace()
    {
        RatingTopInfoResponse Look() => world.Ask(uid, new RatingTopInfoRequest());
        Look();
        // The rank is set without a single battle. Four weeks later it still brings points, Rp
        // above 0, but a ranking of 0, which means no place.
        game.Find(uid).Versus.Rank = 50;
        Look();
        world.Clock.Now += TimeSpan.FromDays(28);
        var next = Look();
        Assert.Equal((true, 0), (next.Rp > 0, next.SeasonRanking));
    }

    [Fact]
    public void NonsenseNeitherBreaksARuleNorPays()
    {
        // Reflection picks up a new request class by itself, so there is no list to keep up to
        // date here.
        var commands = typeof(Request)
            .Assembly.GetTypes()
            .Where(type => type.Namespace == "Vortan.Api" && type.IsSubclassOf(typeof(Request)) && !type.IsSubclassOf(typeof(Response)))
            .ToList();
        var failed = new SortedSet<string>();
        // All rounds use the same player, so each command meets the state that earlier nonsense
        // left behind.
        for (var round = 0; round < 150; round++)
            foreach (var command in commands)
            {
                // No answer at all is accepted; only an internal error, an overlong answer or a
                // negative holding counts as a failure.
                var answer = game.Answer(uid, (Request)Nonsense(command));
                if (answer?.ResultStatus == (short)Status.InternalServerError)
                    failed.Add(command.Name);
                if (answer != null && answer.ToByteString().Length > 4996)
                    failed.Add($"{command.Name}: too long");
                var holdings = game.Find(uid).Holdings;
                if (
                    holdings.FreeStones < 0
                    || holdings.PaidStones < 0
                    || holdings.Coins < 0
                    || holdings.Items.Values.Any(items => items.Values.Any(count => count < 0))
                )
                {
                    failed.Add($"{command.Name}: debts");
                    // Debts would be blamed on each later command too, so the search ends here.
                    // The break leaves only the inner loop; round++ then gives int.MaxValue and
                    // ends the outer one. Starting from int.MaxValue, the step would wrap to a
                    // negative number and the rounds would go on.
                    round = int.MaxValue - 1;
                    break;
                }
            }
        Assert.Empty(failed);
    }

    /// <summary>
    /// Chooses by type, and the order matters: bool is a primitive as well and must be handled
    /// before the numbers, and StringN before the general case, because it is built from a string.
    /// Messages and lists call this method again for their parts.
    /// </summary>
    private object Nonsense(Type type)
    {
        if (type == typeof(string))
            return random.Next(3) switch
            {
                0 => "",
                1 => "' OR 1=1 --",
                _ => new string('é', 200),
            };
        if (type.IsEnum)
            return Enum.ToObject(type, random.Next(4));
        if (type == typeof(bool))
            return random.Next(2) == 1;
        if (type == typeof(byte[]))
            return new byte[256];
        if (type.IsPrimitive)
        {
            // Five of ten draws give an extreme or special number, the other five a small one from
            // 0 to 11, which is more likely to match something real.
            var number = random.Next(10) switch
            {
                0 => -1,
                1 => long.MaxValue,
                2 => long.MinValue,
                3 => 9000,
                4 => 10010101,
                _ => random.Next(12),
            };
            // Narrowing keeps the low bits: 9000 becomes 40 as a byte, and long.MaxValue becomes
            // -1 as an int. The cast to object lets each arm box its own type; otherwise all would
            // widen to long, and SetValue would refuse them for smaller properties.
            return type == typeof(byte) ? (byte)number
                : type == typeof(short) ? (short)number
                : type == typeof(int) ? (int)number
                : (object)number;
        }
        if (type.IsGenericType)
        {
            var list = (System.Collections.IList)Activator.CreateInstance(type)!;
            // Gives 0 to 3 entries, so empty lists are tried too.
            for (var count = random.Next(4); count > 0; count--)
                list.Add(Nonsense(type.GetGenericArguments()[0]));
            return list;
        }
        if (typeof(StringN).IsAssignableFrom(type))
            return Activator.CreateInstance(type, Nonsense(typeof(string)))!;
        var message = Activator.CreateInstance(type)!;
        // Only properties with a public setter are filled. Arrays keep their default, so byte
        // arrays are made only as entries of lists.
        foreach (
            var property in type.GetProperties()
                .Where(property => property.SetMethod is { IsPublic: true } && !property.PropertyType.IsArray)
        )
            property.SetValue(message, Nonsense(property.PropertyType));
        return message;
    }
}
