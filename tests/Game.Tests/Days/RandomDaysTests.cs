/*
 * Plays a long random session against the servers and collects whatever isn't as the client was
 * told. The loop moves the clock, restarts and greets on a new day, draws a step from the wheel
 * and runs it through OwnPlayer. If the servers carried something out, the client is refreshed and
 * compared with a new start. Faults don't stop the run: they gather in player.Faults and are
 * asserted at the end. The constructor hands random to OwnPlayer too, so steps and disturbances
 * draw from one sequence, and a changed draw shifts the later ones.
 */
using Vortan.Api;
using Vortan.Backend.Rules;
using Vortan.Core;
using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Game.Draws;
using Vortan.Game.Items;
using Vortan.Game.Party;
using Vortan.Game.Results;
using Vortan.Game.Selection;
using Vortan.Game.Shop;
using Vortan.Game.Stories;
using Vortan.Game.Tower;
using Vortan.Game.Widgets;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using static Vortan.Data.Here;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Tests;

/// <summary>
/// One player does what the pages offer, in any order, while days pass. The servers refuse nothing of it, take the price that was shown and
/// give what they tell. After each step the client holds what a new start of the game would load.
/// </summary>
public sealed partial class RandomDaysTests : IDisposable
{
    /// <summary>
    /// Fills places without a fighter in commands, and marks a slot of a piece that holds no
    /// ability.
    /// </summary>
    private const int None = -1;

    /// <summary>DAYS=3,5000 takes seed 3 and 5000 steps. With an even seed the player is new.</summary>
    private static readonly int[] wish = [.. (Environment.GetEnvironmentVariable("DAYS") ?? "1,150").Split(',').Select(int.Parse)];
    /// <summary>
    /// Both numbers must be given: DAYS=3 alone has no second entry, and the class would fail to
    /// initialize.
    /// </summary>
    private static readonly int seed = wish[0],
        steps = wish[1];

    /// <summary>
    /// Initialized before the constructor body runs, which passes the same object on to OwnPlayer.
    /// </summary>
    private readonly Random random = new(seed);
    private readonly OwnPlayer player;
    /// <summary>
    /// What the last Greet asked for, kept until the next new day. Empty at first, so the first
    /// greeting misses nothing.
    /// </summary>
    private List<Item> wished = [];

    public RandomDaysTests() => player = new OwnPlayer(seed, random, isNew: seed % 2 == 0);

    /// <summary>
    /// Read through Here at each use rather than kept in a field, because a restart opens a new
    /// world for the client.
    /// </summary>
    private static UserData Player => Data.Here.Player;

    public void Dispose() => player.Dispose();

    [Fact]
    public void WhatPagesOfferIsGranted()
    {
        // Often done, and seldom.
        Action[] often = [Fight, Fight, Climb, Draw, Trade, Deliver, Train],
            seldom = [SkipFights, Rest, Purchase, TakeGifts, TakeRewards, OpenPanels, OpenBoards, ChangeRibbons, OpenSlots, Sell];
        // Weights are made by repetition. Of the 29 entries Fight has 4, each other frequent step
        // 2, and each of the rest 1.
        Action[] wheel = [.. often, .. often, .. seldom, UsePasses, MakeMasterwork, TakeOutAbility, DressHero, FillUp];
        var done = new Dictionary<string, int>();
        var day = player.Today;
        for (var i = 0; i < steps; i++)
        {
            // One time in four up to 40 hours pass, otherwise less than half an hour. So several
            // steps tend to share a day, and days still change often.
            player.Now += TimeSpan.FromMinutes(random.Next(4) == 0 ? random.Next(2400) : random.Next(30));
            // Now and then 8 to 99 days are skipped.
            if (random.Next(90) == 0)
                player.Now += TimeSpan.FromDays(random.Next(8, 100));
            // A new day leads to the title.
            if (player.Today != day)
            {
                // Steps can move the clock too, so a day that changed within the last step is
                // noticed here. The restart comes first, so that Greet works on freshly loaded
                // data.
                day = player.Today;
                player.Restart();
                Greet();
            }
            var step = Any(wheel);
            player.Step = step.Method.Name;
            // Must come before Done is read: Refresh may send commands of its own, which would
            // otherwise be credited to the step.
            player.Refresh();
            var before = player.Done;
            step();
            // Nothing was carried out, so the step isn't counted and there is nothing new to
            // compare.
            if (player.Done == before)
                continue;
            done[player.Step] = done.GetValueOrDefault(player.Step) + 1;
            // Fetches what a new start would ask for as well, such as data of new pieces. Without
            // it the comparison would report differences that only mean the client hadn't asked
            // yet.
            player.Refresh();
            // If the step ran into another day, the client still holds yesterday's state while a
            // new start would load today's. The next turn of the loop restarts it.
            if (player.Today == day)
                player.CompareWithNewStart();
        }
        var summary = $"Until {player.Now:yyyy-MM-dd}: {string.Join(", ", done.Select(static step => $"{step.Key} {step.Value}"))}";
        TestContext.Current.TestOutputHelper?.WriteLine(summary);
        Assert.True(player.Faults.Count == 0, string.Join("\n", player.Faults.Select(static fault => $"{fault.Key} ({fault.Value})")));
        // A turn adds at most one, so the sum can't exceed steps. At least half must have done
        // something: with 150 steps, 75. This keeps a run from passing because its steps found
        // nothing to do.
        Assert.InRange(done.Values.Sum(), steps / 2, steps);
        // Each frequent step must have succeeded at least once, so a very short run can fail here.
        Assert.Empty(often.Select(static step => step.Method.Name).Except(done.Keys));
    }

    /// <summary>
    /// The list must not be empty, as there would be no element at index 0.
    /// </summary>
    private T Any<T>(IReadOnlyList<T> all) => all[random.Next(all.Count)];

    /// <summary>Some in any order, at least one if there are any.</summary>
    private List<T> Some<T>(IEnumerable<T> all, int most = 100) => [.. all.OrderBy(_ => random.Next()).Take(random.Next(most) + 1)];

    /// <summary>Commands name nobody for each place that stays empty.</summary>
    private static int[] Filled(IEnumerable<int> fighters) => [.. fighters.Concat(Enumerable.Repeat(None, 6)).Take(6)];

    private static long Held(Category category, int id) => Things.GetItemNum(category, id);

    /// <summary>
    /// Counts the tank along with the current value, so moving stamina between the two doesn't
    /// change the sum.
    /// </summary>
    private static int Stamina => Player.common.stamina.GetCurrentStaminaValue() + Player.common.stamina.tankValue;

    /// <summary>Yesterday's wish comes, another one is made, and a voyage chosen when the last has ended.</summary>
    private void Greet()
    {
        // Turns an item into a tuple, which compares by value, so that Except can match wish and
        // gift.
        static (short, int, int) Thing(Item item) => (item.CategoryId, item.ItemId, item.ItemCount);
        player.Step = nameof(Greet);
        var morning = player.Ask(new CheckNewDayRequest())!;
        var came = morning.LoginBonusItemList.Select(static gain => Thing(gain.Item));
        // Checked only if the servers report a new day. The amount belongs to the comparison: a
        // wish for two isn't met by one.
        player.Expect(morning.NewDay == 0 || !wished.Select(Thing).Except(came).Any(), "the wish doesn't come");
        var post = morning.NextLoginBonusItem;
        // Takes the first things that can be chosen, up to the number allowed. They become the new
        // wish, which must be stored only after the old one was checked.
        var offered = post.LoginBonusItemList.Where(static one => one.SelectType == 0).Take(post.LoginBonusItemSelectCount);
        wished = [.. offered.Select(static one => new Item(one.CategoryId, one.ItemId, one.ItemCount))];
        if (wished.Count > 0)
            player.Ask(new SetNextLoginBonusItemRequest { NextLoginBonusItemList = wished });
        // The restart asked for this before the new day was reported, so the voyage's state is
        // fetched again before it is read below.
        player.Ask(new GetMissionPlanStatusRequest());
        var plans = Master.missionplan_master.data.FindAll(static plan => plan.missionplan_unlock_type == PlanRules.ChosenByPlayers);
        if (Player.MissionPlan.planStatus == UserData.MissionPlanData.ePlanStatus.UNSELECT)
            player.Ask(new SetMissionPlanRequest { MissionPlanId = Any(plans).missionplan_id });
        if (Player.MissionPlan.missionPlanRewardFlg)
            player.Ask(new GetMissionPlanRewardRequest());
    }

    /// <summary>Nearly no room for anything.</summary>
    private void FillUp()
    {
        player.Change(turn =>
        {
            var holdings = turn.Player.Holdings;
            // Leaves room for 0 to 3 more of each thing held, and never goes below zero where the
            // limit is smaller than that. The keys are copied first because the loop writes to the
            // same collection.
            foreach (var (category, items) in holdings.Items)
                if (category is not (Category.SHARD or Category.PLENTY_SHARD or Category.TITLE or Category.WISHORB or Category.ENERGY_TANK))
                    foreach (var id in items.Keys.ToArray())
                        items[id] = (int)Math.Max(0, turn.LimitOf(category, id) - random.Next(4));
            holdings.Coins = turn.LimitOf(Category.QUIB, 0) - random.Next(3) * 100_000;
            // The limit covers free and paid stones together, so the paid ones are subtracted. The
            // sum ends up 0 to 49 below the limit.
            holdings.FreeStones = (int)turn.LimitOf(Category.STONE, 0) - holdings.PaidStones - random.Next(50);
            // The margin is drawn anew each time around. Two below the limit the loop stops with a
            // chance of one third, one below with two thirds, and at the limit for certain.
            while (turn.Player.Equipment.All.Count < turn.LimitOf(Category.EQUIPMENT, 0) - random.Next(3))
                turn.AddEquipment(Any(turn.Master.item_equipment.data.FindAll(static kind => kind.release_flag != 0)).item_id);
        });
    }

    /// <summary>Without those for two players. The lists ask the same question, and so do the servers, but each with their own data.</summary>
    private static List<story_master.Data> OpenStages(StoryFunction stories) =>
        Master.story_master.data.FindAll(stage =>
            stories.GetStartType(stage.story_master_id) == StoryFunction.StartType.Open
            && !new DopFunction(stories).IsForTwo(stage.story_master_id)
        );

    /// <summary>The game picks a team, the player saves it, and chooses who of it fights.</summary>
    private void Fight()
    {
        var stories = StoryFunction.Mine;
        var open = OpenStages(stories);
        // New ones first, most of the time.
        var fresh = open.FindAll(one => !stories.IsCleared(one.story_master_id));
        // If there are stages not yet won, three out of four fights choose among them; otherwise
        // any open stage may come.
        if (Some(fresh.Count > 0 && random.Next(4) > 0 ? fresh : open, 1) is not [var stage])
            return;
        var id = stage.story_master_id;
        var cost = stories.GetCostStamina(stories.GetNumber(id)!, stage);
        // Lets time pass so that stamina can recover. This may lead into another day, which the
        // main loop deals with after the step.
        if (Stamina < cost)
            player.Now += TimeSpan.FromHours(10);

        var party = Player.party.partyInfo[Player.party.activePartyIndex];
        var teaming = AutoTeaming.ForStory(stage, party.ToDraft().Members);
        var (outcome, picked) = teaming.Make(teaming.CopyOfSaved());
        // Without a complete team nothing has been sent yet, so the step simply doesn't count.
        if (outcome != TeamOutcome.Done)
            return;
        var team = new PartyDraft(picked).Members;
        // Places are counted from 1 in the command, but from 0 in the team.
        var members = team.Select(
            static (one, place) => new PartyCharacterEquipmentInfo((short)one.Fighter, (byte)(place + 1), [.. one.Pieces])
        );
        // Has to be saved before the fight starts, because Enter names the party only by its id.
        player.Ask(new UpdatePartyInfoRequest(0, new PartyInfo((byte)party.id, "Team", [.. members])));
        var terms = stories.GetSortieData(id, OwnStories.FightersOf(party));
        // Passes if the stage sets no terms, if they are empty, or if they are met. Only terms
        // that exist and aren't met are a fault.
        player.Expect(terms is not { IsEmpty: false, IsClear: false }, "the stage refuses the picked team", id);
        var choice = new RingChoice(
            [.. team.Where(static member => !member.IsEmpty).Select(static member => member.Fighter)],
            [.. StoryBattle.AlliesOf(stage).Select(static ally => (int)ally.base_character_id)],
            stage.battle_entry_person_limit,
            terms?.ForceCharaList,
            terms is not { IsOtherFree: false }
        );
        // A mere scene has no fight, so it is entered with an empty ring and needs nobody able to
        // fight.
        var isScene = stage.battle_type == StoryListEpisodeDataHelper.SceneOnly;
        player.Expect(isScene || choice.CanDecide(choice.Default), "nobody of the picked team can fight", id);
        if (Enter(id, cost, 0, isScene ? [] : choice.Default) is not { } session)
            return;

        // Some fights never end, and some end on another day.
        if (random.Next(10) == 0)
            return;
        // One time in eight the fight lasts 1 to 29 hours, which can end it on another day;
        // otherwise two minutes.
        player.Now += random.Next(8) == 0 ? TimeSpan.FromHours(random.Next(1, 30)) : TimeSpan.FromMinutes(2);
        var isWon = random.Next(5) > 0;
        var tasks = isWon ? Any([0, 1, 111, 1_111_111]) : 0;
        // Copied into a set before the result is sent, so the check uses what was shown before the
        // victory.
        var listed = stories.GetRewards(id).Select(static one => (one.itemParam.ItemType, one.itemParam.ItemId)).ToHashSet();
        // A defeat is reported to the servers as well, but brings nothing to check. A refusal ends
        // the step too.
        if (player.Ask(new GetResultStoryBattleRequest(0, (byte)(isWon ? 1 : 0), tasks, session, 0, 0)) is not { } result || !isWon)
            return;
        foreach (var gain in result.StoryBattleBasicReward.Rewards.Concat(result.StoryBattleBasicExReward.Rewards))
            player.Expect(listed.Contains(((Category)gain.Item.CategoryId, gain.Item.ItemId)), "brings what isn't listed", id);
        player.Expect(result.StoryModeStatus.ClearCountTotal > 0, "a victory doesn't count", id);
    }

    /// <returns>Null after a refusal.</returns>
    private SessionInfo? Enter(int stage, int cost, int tickets, IEnumerable<int> ring)
    {
        // Read before the request, since the answer changes the client's data.
        var (stamina, held, party) = (Stamina, Held(Category.SKIP_TICKET, 0), Player.party.partyInfo[Player.party.activePartyIndex].id);
        var request = new PlayStoryBattleRequest(0, stage, (byte)party, 0, 0, 0, 0, 0, 0, 0, tickets, 0)
        {
            SallyCharactersId = Filled(ring),
        };
        var play = player.Ask(request);
        // Less than the shown cost is fine, because stamina can grow while the request is under
        // way. With a cost of 10, going from 50 to 41 passes, while 39 would be a fault. The
        // tickets left are taken from the answer. After a refusal there is nothing to compare.
        var isRight = play == null || stamina - Stamina <= cost && held - play.AfterSkipTicketCount <= tickets;
        player.Expect(isRight, "took more than shown", stage);
        return play?.SessionInfo;
    }

    private void SkipFights()
    {
        var stories = StoryFunction.Mine;
        var cleared = OpenStages(stories).Select(static stage => stage.story_master_id).Where(stories.IsCleared);
        var stages = cleared.Select(id => (Id: id, Number: stories.GetNumber(id)!, Cost: stories.GetCostStamina(stories.GetNumber(id)!)));
        stages = stages.Where(one => stories.GetSkipType(one.Number) == StoryFunction.SkipType.Possible && Stamina >= one.Cost);
        if (Held(Category.SKIP_TICKET, 0) == 0 || Some(stages, 1) is not [var (id, number, cost)])
            return;
        // The smallest of tickets, permitted skips and affordable fights. With 40 tickets, 10
        // skips, 75 stamina and a cost of 10 it is 7. A stage without cost uses 99 in place of the
        // division by zero.
        var most = Math.Min(Math.Min(Held(Category.SKIP_TICKET, 0), stories.MostSkips(number)), cost > 0 ? Stamina / cost : 99);
        foreach (var block in SkipRun.BlocksOf(random.Next((int)most) + 1, cost))
        {
            // Both ends belong to the block, so one from 1 to 5 needs five tickets. Cost and
            // tickets are passed to Enter for the whole block.
            var tickets = block.Until - block.From + 1;
            if (Enter(id, cost * tickets, tickets, []) is not { } session)
                return;
            // The program ends on the way, and collects the rest at its next start or never.
            if (random.Next(8) == 0)
            {
                // After the restart only the session is still in hand. The servers must confirm it
                // with 1 before the result is asked for; half of the time it is left uncollected.
                player.Restart();
                if (random.Next(2) == 0)
                    return;
                player.Expect(player.Ask(new CheckBattleSessionRequest(0, 1, session))!.CheckResult == 1, "can't be collected later");
            }
            player.Ask(new GetResultStoryBattleRequest(0, 1, 0, session, 0, 0));
        }
    }

    private void Climb()
    {
        var now = TimeFunction.NowUnixTime;
        var events = StoryTables.Of(Master).Runs.Where(run => run.Shown.Contains(now)).Select(static run => run.Row.story_event_group_id);
        // Finds the first tower whose event is being shown now. Outside such events the step does
        // nothing.
        if (Master.total_battle_level.data.Find(row => events.Contains(row.total_battle_id))?.total_battle_id is not { } tower)
            return;
        // Asks the servers at each call, so the list after the fight is a new one.
        List<TotalBattleLevelInfo> Stairs() => player.Ask(new GetTotalBattleLevelListRequest(0, tower))!.LevelInfoList;
        // Relies on at least one stair being released, as Any can't choose from an empty list.
        var stair = Any(Stairs().FindAll(static one => one.IsReleased != 0));
        var (id, target) = (stair.TotalBattleLevelId, stair.TargetTotalBattleLayerId);
        var landing = TotalBattleFunction.GetLayerInfo(id, target);
        var info = stair.IsAllLayerCleared != 0 ? null : player.Ask(new GetTotalBattleLayerInfoRequest(0, id, target));
        var rested = Player.unit.unitInfo.Select(static unit => unit.id).Except(info?.UsedCharacterIdList ?? []);
        // If the stair is finished, the landing is unknown or no fighter is left who hasn't been
        // used there, the stair is reset instead, and the step ends.
        if (info == null || landing == null || Some(rested, landing.battle_entry_person_limit) is not { Count: > 0 } ring)
        {
            player.Ask(new ResetTotalBattleRequest(0, id, 0));
            return;
        }
        var request = new PlayTotalBattleRequest(0, id, target, 0, 0, 0, 0, 0, 0, ring, 0) { SallyCharactersId = Filled(ring) };
        if (player.Ask(request) is not { } play || random.Next(8) == 0)
            return;
        player.Now += random.Next(8) == 0 ? TimeSpan.FromHours(20) : TimeSpan.FromMinutes(2);
        var isWon = random.Next(4) > 0;
        var enemies = new TotalBattlePartyInfo { EnemyCharactersId = TotalBattleFunction.EnemiesOf(landing) };
        // A victory brings positive health down to 0 and leaves values below 0 as they are: 500
        // becomes 0, -1 stays -1. After a defeat the enemies keep what they had.
        enemies.EnemyCharactersHealth = [.. info.EnemyPartyInfo.EnemyCharactersHealth.Select(left => isWon ? Math.Min(left, 0) : left)];
        var result = new GetResultTotalBattleRequest(0, play.SessionInfo, (byte)(isWon ? 1 : 0), 0, 0, 0, 0, 0, 0, 0, enemies, 0, 0);
        result.ChallengesCleared = [.. Enumerable.Range(0, 7).Select(_ => isWon ? random.Next(2) : 0)];
        player.Ask(result);
        var after = Stairs().Find(one => one.TotalBattleLevelId == id)!;
        // The last landing has no next one, so a finished stair counts as progress just as a new
        // target does.
        var isHigher = after.IsAllLayerCleared != 0 || after.TargetTotalBattleLayerId != target;
        player.Expect(!isWon || isHigher, "a victory leads nowhere", target);
    }

    private void Rest()
    {
        // Spends from nothing up to all of the stamina, so that there is usually something to
        // recover. Change restarts the client, so the stamina is read after it, and the step
        // counts even if no recovery follows.
        player.Change(turn => turn.SpendStamina(random.Next(turn.Stamina() + 1)));
        var stamina = Player.common.stamina;
        var (missing, spare) = (10 - stamina.GetCurrentStaminaValue(), stamina.tankValue);
        // The price depends on how often stamina was recovered today. Without a row for that
        // number it is 0, which rules out prisms.
        var price = Master.stamina_recover.GetData(stamina.recoveryCountToday)?.healing_cost ?? 0;
        // At most one of the three ways is used. The tank gives no more than it holds and no more
        // than is missing up to 10: with 4 left and 3 in the tank, 3 are taken.
        if (missing > 0 && price > 0 && Player.Item.Stones >= price && random.Next(2) == 0)
            player.Buy(new RecoverStaminaRequest { IsUseStone = 1 }, [new(Category.STONE, 0, price)]);
        else if (random.Next(2) == 0 && Some(Things.ItemsOf(Category.ENERGY_TICKET), 1) is [var ticket])
            player.Buy(
                new RecoverStaminaRequest(0, 0, new((byte)Category.ENERGY_TICKET, ticket.ItemId, 1), 0),
                [new(Category.ENERGY_TICKET, ticket.ItemId, 1)]
            );
        else if (missing > 0 && spare > 0)
            player.Ask(new RecoverStaminaRequest(0, 0, new((byte)Category.ENERGY_TANK, 0, Math.Min(spare, missing)), 0));
    }

    private void Draw()
    {
        var all = player.All(static page => new GetGashaInfoRequest(0, page), static answer => (answer.GashaInfoList, answer.LastPage));
        // Offers only packs of unlocked series whose price the purse can meet, so a refusal would
        // be a fault.
        var offers = GachaSeries
            .Of(all, isTutorial: false)
            .Where(static series => series.Main.UnlockStatus == (byte)TypeInfoUnlockStatus.Unlocked)
            .SelectMany(static series => series.Infos)
            .Where(static info => !Purse.IsShort(GachaFunction.PriceOf(info)));
        if (Some(offers, 1) is not [var pack])
            return;
        if (player.Ask(new ExecuteGashaRequest(0, pack.GashaPackId, (byte)(GachaFunction.HasGust(pack) ? 1 : 0), 0)) is not { } drawn)
            return;
        player.Expect(drawn.GashaRewardList.Count == GachaFunction.CountOf(pack), "another number comes", pack.GashaPackId);
        // What is spent comes as a negative change, hence the sign: a price of 300 has to match
        // -300. A price below zero counts as free.
        player.Expect(-drawn.ConsumeItem.ItemVar == Math.Max(0, GachaFunction.PriceOf(pack).Count), "another price", pack.GashaPackId);
    }

    private void Trade()
    {
        // The result isn't used here, but the request must come first: the offers read below
        // depend on what the client was told about the stalls.
        player.All(static page => new GetMedalShopItemListRequest(0, page), static answer => (answer.MedalShopItemList, answer.LastPage));
        var stalls = Master.medal_group_master.data.SelectMany(static stall => ExchangeOffer.Of(stall.medal_group_id));
        if (Some(stalls.Where(static offer => offer.IsAffordable && !offer.IsOverLimit), 1) is not [var offer])
            return;
        var (goods, price) = (offer.Goods, offer.Price);
        // Pieces of all kinds share their room, and so do slips.
        var isPlain = ItemParameter.IsCounted(goods.ItemType) && goods.ItemType is not (Category.EQUIPMENT or Category.DISPATCH);
        // For things without a room of their own the limit is left at 0. Their count is then fixed
        // at one, so the slider isn't consulted.
        var (owned, room) = (Held(goods.ItemType, goods.ItemId), isPlain ? Things.GetItemCountLimit(goods.ItemType, goods.ItemId) : 0);
        ItemChangeSlider.ChangingItemData gain = new(owned, room, goods.Count, offer.Row.tradable_count, offer.Info.TradedCount, 0);
        ItemChangeSlider.UsingItemData cost = new(Held(price.ItemType, price.ItemId), price.Count);
        var count = isPlain && offer.Energy == 1 ? random.Next(ItemChangeSlider.MostOf(gain, cost)) + 1 : 1;
        // What comes is a price below nothing.
        var promised = goods.Count * offer.Energy * count;
        // The gain can be checked to the piece only if it fits into the room. With 20 held, 15
        // promised and room for 30 it can't, and the entry becomes 0, which Buy skips.
        var isWhole = isPlain && goods.ItemType is not (Category.SHARD or Category.CONTENTS_TRIGGER_KEY) && owned + promised <= room;
        ItemParamData[] terms =
        [
            new(price.ItemType, price.ItemId, price.Count * count),
            new(goods.ItemType, goods.ItemId, isWhole ? -promised : 0),
        ];
        var request = new TradeMedalItemRequest(0, offer.Info.MedalShopItemId, offer.Row.sale_id, count, 0);
        // If goods and price are of one type, paying and receiving could change the same number,
        // so no price is checked. Otherwise a gain of 15 is expected as -15, since Buy subtracts
        // the new amount from the old.
        player.Buy(request, goods.ItemType == price.ItemType ? [] : terms, Status.ExchangeOver);
    }

    private void Purchase()
    {
        player.Ask(new RegisterBirthdayRequest(0, 0, 1980_01_01));
        var products = player.All(
            static page => new GetShopItemListRequest(0, page, 0, 0),
            static answer => (answer.ShopItemList, answer.TotalPage)
        );
        // Locked products and those with nothing remaining aren't for sale.
        products.RemoveAll(static one => one.UnlockStatus == (byte)TypeInfoUnlockStatus.Locked || one.RemainingCount == 0);
        if (Some(products, 1) is not [var product])
            return;
        // Too many stones or a spent month are proper answers here, and the step ends before any
        // payment. Once paid, the purchase itself must be granted.
        var check = new CheckBeforePurchaseRequest(0, PurchaseLimit.Currency, product.ShopItemId, 0, 0);
        if (player.Ask(check, Status.TooManyStones, Status.MonthIsSpent) == null)
            return;
        var order = $"{random.NextInt64()}";
        var (json, signature) = player.Pay(order, $"{product.JpnAndroidProductId}");
        // The receipt may come late.
        player.Now += TimeSpan.FromHours(random.Next(6) == 0 ? random.Next(80) : 0);
        if (player.Ask(new PurchaseShopItemRequest(0, json, signature, [], order, PurchaseLimit.Currency, "", 0, 0, 0)) is not { } bought)
            return;
        var came = bought.BonusItemList.Select(static gain => (gain.Item.CategoryId, gain.Item.ItemId, gain.Item.ItemCount));
        var shown = product.BonusItemList.Select(static item => (item.CategoryId, item.ItemId, item.ItemCount));
        // The extras must match in kind, amount and order, not just as a set.
        player.Expect(bought.Addition == product.ProductNum && came.SequenceEqual(shown), "other things than shown", order);
    }

    private void UsePasses()
    {
        // A reward is claimed only if the pass is active, with status 1, and the date of the next
        // reward is negative.
        foreach (var id in Player.Vip.Available)
            if (player.Ask(new GetVipRewardInfoRequest(0, id)) is { VipStatus: 1, NextVipRewardDate: < 0 })
                player.Ask(new GiveVipRewardRequest(0, id));
    }

    private void TakeGifts()
    {
        // Only the first page is read, so the wanted gifts come from there.
        var wanted = Some(player.Ask(new GetPresentBoxRequest(0, 1))!.PresentBoxList.Select(static gift => gift.PresentBoxId));
        if (wanted.Count > 0)
            player.Expect(player.Ask(new ReceivePresentBoxRequest(0, wanted))!.GivenItemList.Count == wanted.Count, "some are missing");
    }

    /// <summary>Of missions.</summary>
    private void TakeRewards()
    {
        var sets = player.All(
            static page => new GetMissionTypeRequest(0, page),
            static answer => (answer.MissionTypeInfoList, answer.LastPage)
        );
        // Drops sets still waiting for stones to be used, and those whose status lies above
        // Unlocked. What remains supplies the ids for the next list.
        sets.RemoveAll(static set =>
            set.StoneConsumeStatus == (byte)StoneConsumeStatus.Unused || set.UnlockStatus > (byte)TypeInfoUnlockStatus.Unlocked
        );
        List<int> ids = [.. sets.Select(static set => set.MissionSetId)];
        var missions = player.All(
            page => new GetMissionInfoRequest(0, ids, page),
            static answer => (answer.MissionInfoList, answer.LastPage)
        );
        // Only missions with a status other than 0 have their reward asked for.
        var wanted = Some(missions.Where(static mission => mission.MissionStatus != 0).Select(static mission => mission.MissionId));
        if (wanted.Count == 0)
            return;
        // The day is noted before the request, because Ask may let time pass. If the day changes
        // on the way, the points may differ from the shown sum and aren't compared.
        var (points, day) = (wanted.Sum(static id => Master.mission_master.GetData(id)!.reward_flarion_point), player.Today);
        var answer = player.Ask(new GetMissionRewardRequest(0, wanted, 0));
        player.Expect(answer == null || answer.GainedSp == points || player.Today != day, "other points than shown");
    }
}
