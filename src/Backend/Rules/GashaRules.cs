using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Data.Master;

namespace Vortan.Backend.Rules;

/// <summary>Draws: what they cost, and what comes out by the weights that players can read.</summary>
static class GashaRules
{
    const int NoStep = -1, MostHistory = 50, StartsAgain = 1;
    /// <summary>A draw that a player has once in his life makes his first party, in which nobody should stand twice.</summary>
    const int Once = 1;

    const byte Unlocked = 1, Locked = 3;

    static void Answer(GetGashaInfoRequest request, GetGashaInfoResponse answer, Turn turn)
    {
        foreach (var pack in turn.Master.gasha_pack.data)
        {
            if (turn.Master.gasha_series.GetData(pack.gasha_series_id) is not { } series || !turn.IsOffered(pack, series)) continue;
            var steps = turn.Master.gasha_pack.Rows(row => row.gasha_series_id, series.gasha_series_id).Max(row => row.step_number);
            answer.GashaInfoList.Add(new GashaInfo
            {
                GashaPackId = pack.gasha_pack_id, GashaPackNameId = pack.gasha_pack_name_id, GashaPackDetailId = pack.gasha_pack_detail_id,
                GashaSeriesId = series.gasha_series_id,
                ConsumeItemType = pack.consume_item_type, ConsumeItemId = pack.consume_item_id, ConsumeItemNum = pack.consume_item_num,
                BonusItemList = Bonus(turn, pack), CurrentDrawCount = turn.Player.Draws.Counts.GetValueOrDefault(pack.gasha_pack_id), LimitDrawCount = pack.draw_limit,
                BeginDate = Dates.Begin(pack.begin_date), EndDate = Dates.End(pack.end_date), MaxStep = steps, LastStep = steps, StepNumber = pack.step_number,
                ReturnToHeadFlag = (byte)series.return_to_head_flag, ResetMode = series.reset_mode, ReturnStepNumber = 1, UnlockStatus = UnlockOf(turn, series),
            });
        }
    }

    static void Answer(GetGashaItemHistoryRequest request, GetGashaItemHistoryResponse answer, Turn turn) => answer.GashaItemHistoryList = [.. turn.Player.Draws.History];

    static void Answer(ExecuteGashaRequest request, ExecuteGashaResponse answer, Turn turn)
    {
        var draws = turn.Player.Draws;
        var pack = turn.Master.gasha_pack.GetData(request.GashaId) ?? throw new Refusal(Status.NotFound);
        var series = turn.Master.gasha_series.GetData(pack.gasha_series_id) ?? throw new Refusal(Status.NotFound);
        var drawn = draws.Counts.GetValueOrDefault(pack.gasha_pack_id);
        Refusal.Unless(turn.IsOffered(pack, series) && UnlockOf(turn, series) == Unlocked, Status.DrawClosed);
        Refusal.Unless(pack.draw_limit < 1 || drawn < pack.draw_limit, Status.DrawUsedUp);
        var (category, cost) = ((Category)pack.consume_item_type, pack.consume_item_num);
        if (cost > 0) turn.Pay(category, pack.consume_item_id, cost);

        var items = new List<Item>();
        foreach (var table in turn.Master.gasha_table.Rows(table => table.gasha_pack_id, pack.gasha_pack_id))
            for (var i = 0; i < table.lottery_num; i++) items.Add(Draw(turn, table.gasha_table_id, pack.draw_limit == Once ? items : []));
        Refusal.Unless(items.Count > 0, Status.DrawClosed);
        (answer.GashaRewardList, answer.BonusItemList) = (turn.Give(items), turn.Give(Bonus(turn, pack)));
        answer.ConsumeItem = turn.Change(category, pack.consume_item_id, -cost);

        draws.Counts[pack.gasha_pack_id] = drawn + 1;
        if (pack.step_number != NoStep) draws.Steps[series.gasha_series_id] = NextStep(turn, pack, series);
        draws.History.Insert(0, new GashaItemHistory(turn.Now, pack.gasha_pack_id, new Item(pack.consume_item_type, pack.consume_item_id, cost),
            [.. answer.GashaRewardList.Select(Entry)]));
        if (draws.History.Count > MostHistory) draws.History.RemoveAt(MostHistory);
        turn.Count(MissionCondition.Drawn, items.Count, series.gasha_series_id);
    }

    /// <param name="drawn">What comes again only when there is nothing else.</param>
    static Item Draw(Turn turn, int table, List<Item> drawn)
    {
        var choices = turn.Master.gasha_table_item.Rows(table);
        if (choices.Where(choice => !drawn.Exists(item => (item.CategoryId, item.ItemId) == (choice.item_type, choice.item_id))).ToList() is { Count: > 0 } others) choices = others;
        var left = turn.Random.NextInt64(Math.Max(1, choices.Sum(choice => (long)choice.weight)));
        foreach (var choice in choices)
            if ((left -= choice.weight) < 0) return new Item(choice.item_type, choice.item_id, choice.item_num);
        throw new Refusal(Status.DrawClosed);
    }

    static GashaItem Entry(RewardResult reward)
    {
        var medal = reward.ItemInsList.Find(change => change.ItemType == (short)Category.EXCHANGE && change.ItemType != reward.Item.CategoryId);
        return new GashaItem(reward.Item, medal == null ? new Item() : new Item(medal.ItemType, medal.ItemId, medal.ItemVar));
    }

    static List<Item> Bonus(Turn turn, gasha_pack.Data pack) =>
        [.. turn.Master.gasha_reward.Rows(row => row.reward_pack_id, pack.reward_pack_id).Select(row => new Item(row.item_type, row.item_id, row.item_num))];

    static bool IsOffered(this Turn turn, gasha_pack.Data pack, gasha_series.Data series) =>
        turn.IsNow(series.begin_date, series.end_date) && turn.IsNow(pack.begin_date, pack.end_date)
        && (pack.step_number == NoStep || pack.step_number == turn.Player.Draws.Steps.GetValueOrDefault(series.gasha_series_id, 1));

    /// <summary>After the last step comes the first again, or that step stays.</summary>
    static int NextStep(Turn turn, gasha_pack.Data pack, gasha_series.Data series) =>
        turn.Master.gasha_pack.Rows(row => row.gasha_series_id, series.gasha_series_id).Any(row => row.step_number == pack.step_number + 1) ? pack.step_number + 1
        : series.return_to_head_flag == StartsAgain ? 1 : pack.step_number;

    static byte UnlockOf(Turn turn, gasha_series.Data series)
    {
        const int ribbons = 0, items = 1, stage = 2;
        var isOpen = turn.Master.gasha_open_trigger.Rows(series.gasha_series_id).All(key => key.condition_id switch
        {
            ribbons => turn.Held(Category.SHARD, key.condition_param1) >= key.condition_param2,
            items => turn.Held((Category)key.condition_param1, key.condition_param2) >= Math.Max(1, key.condition_param3),
            stage => turn.Player.Stories.Records.GetValueOrDefault(key.condition_param1)?.Clears > 0,
            _ => true,
        });
        return isOpen ? Unlocked : Locked;
    }
}
