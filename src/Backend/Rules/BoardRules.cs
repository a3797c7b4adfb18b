using Vortan.Api;
using Vortan.Data.Master;

namespace Vortan.Backend.Rules;

/// <summary>Boost boards: panels are opened along their links, and the first panel of a board opens the next board.</summary>
static class BoardRules
{
    const int NextBoard = 0, WithStones = 1;

    static void Answer(UnlockBoostPanelRequest request, UnlockBoostPanelResponse answer, Turn turn)
    {
        Refusal.Unless(request.StoneFlg == 0, Status.InvalidParameter);
        var jars = turn.Open(request.CharacterId, request.ClassId, [.. request.PanelIdList.Select(id => (id, 0))]);
        (answer.CurrentQuib, answer.CurrentStone, answer.Items) = (turn.Player.Holdings.Coins, turn.Player.Holdings.Stones, turn.Left(Category.SOUL, jars));
    }

    static void Answer(UnlockBoostBoardRequest request, UnlockBoostBoardResponse answer, Turn turn)
    {
        Refusal.Unless(request.StoneFlg == 0, Status.InvalidParameter);
        var jars = turn.Open(request.CharacterId, request.BoardId, [(NextBoard, 0)]);
        (answer.CurrentQuib, answer.CurrentStone, answer.Items) = (turn.Player.Holdings.Coins, turn.Player.Holdings.Stones, turn.Left(Category.SOUL, jars));
    }

    static void Answer(UnlockBoostBoardBulkRequest request, UnlockBoostBoardBulkResponse answer, Turn turn)
    {
        var jars = new HashSet<int>();
        foreach (var board in request.BoardList.OrderBy(board => board.ClassId))
            jars.UnionWith(turn.Open(request.CharacterId, board.ClassId, [.. board.PanelList.Select(panel => ((int)panel.PanelId, (int)panel.UnlockType))]));
        (answer.CurrentQuib, answer.CurrentStone, answer.Items) = (turn.Player.Holdings.Coins, turn.Player.Holdings.Stones, turn.Left(Category.SOUL, jars));
    }

    /// <summary>Opens whole boards, without a price, until the fighter may have this level.</summary>
    public static void OpenBoards(this Turn turn, CharacterInfo fighter, int level)
    {
        var classes = turn.Master.character_spec_master.GetData(fighter.CharacterId) is { } spec
            ? turn.Master.boost_class_up_master.GetData(spec.boost_class_up_master_id)?.table ?? [] : [];
        while (turn.LevelCap(fighter) < level && fighter.BoostList.Count < classes.Count)
        {
            var panels = turn.Master.boost_panel_master.GetData(classes[fighter.BoostList.Count - 1].boost_panel_master_id)?.table ?? [];
            foreach (var panel in panels.Where(panel => panel.show_condition == 0)) Mark(fighter.BoostList[^1], panel.boost_id);
            fighter.BoostList.Add(new CharacterBoostInfo((byte)(fighter.BoostList.Count + 1), 0, 0));
        }
    }

    /// <returns>The kinds of wind jar that were used up.</returns>
    static HashSet<int> Open(this Turn turn, int id, int boardClass, List<(int Id, int Payment)> panels)
    {
        var (fighter, spec) = (turn.Player.Fighters.Find(id), turn.Master.character_spec_master.GetData(id));
        Refusal.Unless(fighter != null && spec != null && boardClass >= 1 && boardClass <= fighter.BoostList.Count, Status.NotFound);
        var classes = turn.Master.boost_class_up_master.GetData(spec!.boost_class_up_master_id)?.table ?? [];
        var board = fighter!.BoostList[boardClass - 1];
        var links = turn.Master.boost_panel_master.GetData(classes.Find(row => row.character_class_id == boardClass)?.boost_panel_master_id ?? 0)?.table ?? [];
        var costs = turn.Master.boost_param_master.GetData(spec.boost_param_master_id)?.table.FindAll(row => row.character_class_id == boardClass) ?? [];
        var jars = new HashSet<int>();

        Refusal.Unless(panels.TrueForAll(panel => !IsOpen(board, panel.Id)) && panels.DistinctBy(panel => panel.Id).Count() == panels.Count, Status.InvalidParameter);
        // All at once: a panel may hang on another one of the same purchase.
        foreach (var (panel, _) in panels) Mark(board, panel);
        foreach (var (panel, payment) in panels)
        {
            var cost = costs.Find(row => row.boost_id == panel) ?? throw new Refusal(Status.NotFound);
            var needs = links.Find(row => row.boost_id == panel) is { } link ? Numbered.Column(link, "boost_unlock_condition#").Where(need => need >= 0).ToList() : [];
            Refusal.Unless(needs.Count == 0 || needs.Exists(need => IsOpen(board, (int)need)));
            Refusal.Unless(turn.Held(Category.PLENTY_SHARD, id) >= cost.awaken_cost, Status.NotEnough);
            if (payment == WithStones) turn.Pay(Category.STONE, 0, Math.Max(1, turn.Master.common_setting.Number("crystal_cost", 1)));
            else
            {
                turn.Pay(Category.QUIB, 0, cost.boost_cost_quib);
                foreach (var (jar, count) in Numbered.Column(cost, "boost_cost_soul#_id").Zip(Numbered.Column(cost, "boost_cost_soul#_count"))
                    .Where(soul => soul.First >= 0 && soul.Second > 0))
                {
                    turn.Pay(Category.SOUL, (int)jar, count);
                    jars.Add((int)jar);
                }
            }
            if (panel == NextBoard && classes.Find(row => row.character_class_id == boardClass + 1) is { } next)
            {
                Refusal.Unless(fighter.CharaLevel >= next.base_unlock_level);
                if (fighter.BoostList.Count == boardClass) fighter.BoostList.Add(new CharacterBoostInfo((byte)(boardClass + 1), 0, 0));
            }
        }
        turn.Count(MissionCondition.PanelOpened, panels.Count, id);
        return jars;
    }

    static bool IsOpen(CharacterBoostInfo board, int panel) => panel is >= 0 and < 128 && ((panel < 64 ? board.BoostFlag0 : board.BoostFlag1) >> (panel & 63) & 1) == 1;

    static void Mark(CharacterBoostInfo board, int panel)
    {
        Refusal.Unless(panel is >= 0 and < 128, Status.InvalidParameter);
        if (panel < 64) board.BoostFlag0 |= 1L << panel;
        else board.BoostFlag1 |= 1L << (panel - 64);
    }
}
