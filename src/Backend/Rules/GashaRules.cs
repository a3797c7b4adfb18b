/*
 * Lists the draws open to a player and carries one out: it takes the price, picks items by weight,
 * adds bonuses and records the result. Listing and draw share the tests for period, step, limit
 * and lock; the draw repeats them because state may have changed since the listing. Progress lives
 * in turn.Player.Draws: counts per pack, the next step and the gust's end per series, and a short
 * history. A Refusal, even one thrown after payment, makes Game forget the changes, so nothing is
 * stored.
 */
using Vortan.Api;
using Vortan.Rules;
using Vortan.Rules.Draws;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>Draws: what they cost, and what comes out by the weights that players can read.</summary>
internal static class GashaRules
{
    /// <summary>
    /// Rates and the gust's factor count in ten-thousandths: 500 is 5 percent, 15,000 is one and a
    /// half times.
    /// </summary>
    private const int MostHistory = 50,
        DrawsPerPage = 10,
        ShownOnceOpen = 0,
        Whole = 10_000,
        LongestWay = 5_000;

    /// <summary>The tutorial's draw.</summary>
    internal const int FirstFlight = 0;

    private const long Minute = 60_000,
        NewcomersTime = 7 * 24 * 60 * Minute;

    private static void Answer(GetGashaInfoRequest request, GetGashaInfoResponse answer, Turn turn)
    {
        var infos = new List<GashaInfo>();
        foreach (var pack in turn.Master.gasha_pack.data)
        {
            if (
                turn.Master.gasha_series.GetData(pack.gasha_series_id) is not { } series
                || !turn.IsOffered(pack, series)
                || !turn.IsNextStep(pack)
                || turn.IsUsedUp(pack)
            )
                continue;
            // The tutorial continues when its draw no longer exists.
            if (series.gasha_series_id == FirstFlight && turn.HowFar().IsOnOwnFeet)
                continue;
            // Most players can use none of the many draws of gold ribbons, and shouldn't wait for a page of them.
            var lockNow = UnlockOf(turn, series);
            if (lockNow == TypeInfoUnlockStatus.Hidden && DrawTerms.AwakenedBy(turn.Master, series.gasha_series_id).Count > 0)
                continue;
            var (steps, open) = (DrawTerms.StepsOf(turn.Master, series.gasha_series_id)[^1].step_number, DrawTerms.PeriodOf(series));
            // A pack is open only while its series is, so the dates sent are the overlap: the
            // later begin and the earlier end. The bonus list holds all candidates, of which a
            // draw gives one per group.
            infos.Add(
                new GashaInfo
                {
                    GashaPackId = pack.gasha_pack_id,
                    GashaPackNameId = pack.gasha_pack_name_id,
                    GashaPackDetailId = pack.gasha_pack_detail_id,
                    GashaSeriesId = series.gasha_series_id,
                    ConsumeItemType = pack.consume_item_type,
                    ConsumeItemId = pack.consume_item_id,
                    ConsumeItemNum = pack.consume_item_num,
                    BonusItemList = [.. BonusOf(turn, pack).Select(Goods)],
                    CurrentDrawCount = turn.Player.Draws.Counts.GetValueOrDefault(pack.gasha_pack_id),
                    LimitDrawCount = pack.draw_limit,
                    BeginDate = Math.Max(open.Begin, Dates.Begin(pack.begin_date)),
                    EndDate = Math.Min(open.End, Dates.End(pack.end_date)),
                    StartDashFlag = (byte)(turn.IsForNewcomers(series) ? 1 : 0),
                    StartDashLimit = turn.IsForNewcomers(series) ? turn.EndForNewcomers() : 0,
                    MaxStep = steps,
                    LastStep = steps,
                    StepNumber = pack.step_number,
                    ReturnToHeadFlag = (byte)series.return_to_head_flag,
                    ResetMode = series.reset_mode,
                    ReturnStepNumber = 1,
                    UnlockStatus = (byte)lockNow,
                    FeverMode = turn.HasGust(series) ? 1 : 0,
                    FeverPower = series.fever_shard_rate,
                    FeverDurationTo = turn.Player.Draws.Gusts.GetValueOrDefault(series.gasha_series_id),
                }
            );
        }
        answer.GashaInfoList = infos;
    }

    private static void Answer(GetGashaItemHistoryRequest request, GetGashaItemHistoryResponse answer, Turn turn) =>
        (answer.PageSize, answer.GashaItemHistoryList) = (DrawsPerPage, [.. turn.Player.Draws.History]);

    private static void Answer(ExecuteGashaRequest request, ExecuteGashaResponse answer, Turn turn)
    {
        var draws = turn.Player.Draws;
        var pack = turn.Master.gasha_pack.GetData(request.GashaId) ?? throw new Refusal(Status.NotFound);
        var series = turn.Master.gasha_series.GetData(pack.gasha_series_id) ?? throw new Refusal(Status.NotFound);
        var drawn = draws.Counts.GetValueOrDefault(pack.gasha_pack_id);
        var (category, cost) = ((Category)pack.consume_item_type, pack.consume_item_num);
        Refusal.Unless(turn.IsOffered(pack, series), Status.DrawClosed);
        Refusal.Unless(turn.IsNextStep(pack), Status.DrawStepChanged);
        Refusal.Unless(UnlockOf(turn, series) == TypeInfoUnlockStatus.Unlocked, Status.DrawLocked);
        Refusal.Unless(!turn.IsUsedUp(pack), Status.DrawUsedUp);
        // A cost of zero or less is free and skips both this test and the payment.
        Refusal.Unless(cost <= 0 || turn.Held(category, pack.consume_item_id) >= cost, Status.DrawTooDear);
        if (cost > 0)
            turn.Pay(category, pack.consume_item_id, cost);

        // Each table of the pack is drawn from lottery_num times: two tables with 9 and 1 give ten
        // items. ToList runs the picks once here; a lazy query would draw anew whenever it is
        // read.
        var items = turn
            .Master.gasha_table.Rows(table => table.gasha_pack_id, pack.gasha_pack_id)
            .SelectMany(table => Enumerable.Repeat(turn.Master.gasha_table_item.Rows(table.gasha_table_id), table.lottery_num))
            .Select(choices => DrawOdds.Pick(choices, turn.Random) ?? throw new Refusal(Status.DrawClosed))
            .Select(static choice => new Item(choice.item_type, choice.item_id, choice.item_num))
            .ToList();
        // Without table rows, or with lottery_num at 0 throughout, nothing comes out; the refusal
        // undoes the payment too.
        Refusal.Unless(items.Count > 0, Status.DrawClosed);
        // Read before the roll below, so a gust that starts now does not raise this draw. With the
        // end at 100,000, a draw flagged by the client and arriving at 104,000 still counts, as
        // 100,000 > 99,000; unflagged it does not.
        var hadGust = turn.HasGust(series, late: request.IsDrawFever == 1 ? LongestWay : 0);
        answer.BeforeFeverMode = hadGust ? 1 : 0;
        // At 15,000, ten ribbons become 15 and five become 7, since the division drops the
        // fraction. The product is a long because it could exceed an int before it is divided.
        if (hadGust)
            items = items.ConvertAll(item =>
                (Category)item.CategoryId == Category.SHARD
                    ? new Item(item.CategoryId, item.ItemId, (int)((long)item.ItemCount * series.fever_shard_rate / Whole))
                    : item
            );
        answer.GashaRewardList = turn.Give(items);
        // Of each group one comes.
        answer.BonusItemList = turn.Give(
            BonusOf(turn, pack).GroupBy(row => row.reward_group_id).Select(group => Goods(group.ElementAt(turn.Random.Next(group.Count()))))
        );
        answer.ConsumeItem = turn.Change(category, pack.consume_item_id, -cost);

        // Next gives 0 to 9,999, so a rate of 0 fails and 10,000 succeeds for certain. A hit sets
        // the end anew from now instead of adding to it; a miss leaves a running gust alone.
        if (turn.Random.Next(Whole) < (hadGust ? pack.fever_continue_rate : pack.fever_start_rate))
            draws.Gusts[series.gasha_series_id] = turn.Now + series.fever_duration * Minute;
        (answer.FeverMode, answer.FeverPower, answer.FeverDurationTo) = (
            turn.HasGust(series) ? 1 : 0,
            series.fever_shard_rate,
            draws.Gusts.GetValueOrDefault(series.gasha_series_id)
        );

        draws.Counts[pack.gasha_pack_id] = drawn + 1;
        // Only stepped packs move the series on; the stored step is what IsNextStep compares next
        // time.
        if (pack.step_number != DrawTerms.NoStep)
            draws.Steps[series.gasha_series_id] = DrawTerms.NextStep(turn.Master, pack);
        draws.History.Insert(
            0,
            new GashaItemHistory(
                turn.Now,
                pack.gasha_pack_id,
                new Item(pack.consume_item_type, pack.consume_item_id, cost),
                [.. answer.GashaRewardList.Select(Entry)]
            )
        );
        // The newest entry stands first, so index 50 holds the oldest. One draw adds one entry, so
        // one removal keeps the limit.
        if (draws.History.Count > MostHistory)
            draws.History.RemoveAt(MostHistory);
        turn.Count(MissionCondition.Drawn, items.Count, series.gasha_series_id);
        turn.TellCrewOfDraw(series.gasha_series_id, answer.GashaRewardList);
    }

    private static GashaItem Entry(RewardResult reward)
    {
        // Finds an exchange item that came along with a reward of another kind. When the reward is
        // itself an exchange item, the entry gets an empty Item instead of naming it twice.
        var medal = reward.ItemInsList.Find(change =>
            change.ItemType == (short)Category.EXCHANGE && change.ItemType != reward.Item.CategoryId
        );
        return new GashaItem(reward.Item, medal == null ? new Item() : new Item(medal.ItemType, medal.ItemId, medal.ItemVar));
    }

    private static IReadOnlyList<gasha_reward.Data> BonusOf(Turn turn, gasha_pack.Data pack) =>
        turn.Master.gasha_reward.Rows(row => row.reward_pack_id, pack.reward_pack_id);

    private static Item Goods(gasha_reward.Data row) => new(row.item_type, row.item_id, row.item_num);

    /// <summary>For a while after a lucky draw the same one brings more ribbons.</summary>
    /// <param name="late">Milliseconds that a draw from its last moment may have been on the way.</param>
    private static bool HasGust(this Turn turn, gasha_series.Data series, int late = 0) =>
        turn.Player.Draws.Gusts.GetValueOrDefault(series.gasha_series_id) > turn.Now - late;

    /// <summary>
    /// Three windows must be open at once: the series, the pack and, for newcomers' draws, the
    /// seven days after the player's profile was created.
    /// </summary>
    private static bool IsOffered(this Turn turn, gasha_pack.Data pack, gasha_series.Data series) =>
        DrawTerms.PeriodOf(series).Contains(turn.Now)
        && turn.IsNow(pack.begin_date, pack.end_date)
        && (!turn.IsForNewcomers(series) || turn.Now < turn.EndForNewcomers());

    private static bool IsForNewcomers(this Turn turn, gasha_series.Data series) =>
        turn.Game.Content.NewcomerDraws.Contains(series.gasha_series_id);

    private static long EndForNewcomers(this Turn turn) => turn.Player.Profile.CreatedAt + NewcomersTime;

    /// <summary>
    /// A limit of 0 or less means none. With a limit of 3, the pack is closed after the third draw.
    /// </summary>
    private static bool IsUsedUp(this Turn turn, gasha_pack.Data pack) =>
        pack.draw_limit > 0 && turn.Player.Draws.Counts.GetValueOrDefault(pack.gasha_pack_id) >= pack.draw_limit;

    /// <summary>
    /// A series not drawn from yet stands at step 1; packs without steps pass whatever is stored.
    /// </summary>
    private static bool IsNextStep(this Turn turn, gasha_pack.Data pack) =>
        pack.step_number == DrawTerms.NoStep || pack.step_number == turn.Player.Draws.Steps.GetValueOrDefault(pack.gasha_series_id, 1);

    private static TypeInfoUnlockStatus UnlockOf(Turn turn, gasha_series.Data series)
    {
        const int ribbons = 0,
            items = 1,
            stage = 2;
        // RanksFor gives null for a fighter the player lacks, which the pattern below does not
        // match; one such fighter is enough to keep the series from being hidden here.
        var awakened = DrawTerms.AwakenedBy(turn.Master, series.gasha_series_id);
        // No fighter is left who could use it.
        if (awakened.Count > 0 && awakened.All(row => turn.RanksFor(row.character_id) is { Awakening: >= Awakening.Most }))
            return TypeInfoUnlockStatus.Hidden;
        var keys = turn.Master.gasha_open_trigger.Rows(series.gasha_series_id);
        // All triggers must hold, and a series without any passes that part. A required number of
        // 0 still asks for one item, and a condition of another kind counts as met.
        var isOpen =
            (awakened.Count == 0 || DrawTerms.CanAwaken(turn.Master, series.gasha_series_id, turn.RanksFor))
            && keys.All(key =>
                key.condition_id switch
                {
                    ribbons => turn.Held(Category.SHARD, key.condition_param1) >= Math.Max(1, key.condition_param2),
                    items => turn.Held((Category)key.condition_param1, key.condition_param2) >= Math.Max(1, key.condition_param3),
                    stage => turn.Player.Stories.Records.GetValueOrDefault(key.condition_param1)?.Clears > 0,
                    _ => true,
                }
            );
        // One trigger with the flag at 0 is enough to hide a closed series, even if its other
        // triggers would show it as locked.
        return isOpen ? TypeInfoUnlockStatus.Unlocked
            : keys.Any(key => key.lock_show_flag == ShownOnceOpen) ? TypeInfoUnlockStatus.Hidden
            : TypeInfoUnlockStatus.Locked;
    }

    /// <summary>
    /// Both ranks are worked out from the items held at this moment; null means the player has no
    /// such fighter.
    /// </summary>
    private static (int Rank, int Awakening)? RanksFor(this Turn turn, int fighter) =>
        turn.Player.Fighters.Find(fighter) == null
            ? null
            : (
                Ranks.RankOf(
                    turn.Master,
                    turn.Master.character_property_master.GetData(fighter)?.character_rarity ?? 0,
                    turn.Held(Category.SHARD, fighter)
                ),
                Awakening.RankOf(turn.Master, fighter, turn.Held(Category.PLENTY_SHARD, fighter))
            );
}
