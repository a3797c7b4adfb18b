/*
 * Opens panels on a fighter's boost boards and takes the payment for them. The three requests
 * differ in how they build the panel list: panels of one board, the ClassUp panel that leads to
 * the next board, or several boards at once. Each list goes through Open, which checks first, then
 * pays, then marks the panels in the fighter's flags and returns the kinds of jar spent, so that
 * the answer can show what is left. OpenBoards marks panels directly, without those checks or a
 * payment.
 */
using Vortan.Api;
using Vortan.Rules;
using Vortan.Rules.Master;

namespace Vortan.Backend.Rules;

/// <summary>Boost boards: panels are opened along their links, and the first panel of a board opens the next board.</summary>
internal static class BoardRules
{
    private const int WithStones = 1;

    private static void Answer(UnlockBoostPanelRequest request, UnlockBoostPanelResponse answer, Turn turn)
    {
        var jars = turn.Open(request.CharacterId, request.ClassId, [.. request.PanelIdList.Select(id => (id, 0))], request.StoneFlg != 0);
        (answer.CurrentQuib, answer.CurrentStone, answer.Items) = (
            turn.Player.Holdings.Coins,
            turn.Player.Holdings.Stones,
            turn.Left(Category.SOUL, jars)
        );
    }

    private static void Answer(UnlockBoostBoardRequest request, UnlockBoostBoardResponse answer, Turn turn)
    {
        // A board is opened by the ClassUp panel of the one before it: a request for board 3 works
        // on board 2. A request for board 1 gives class 0, which Open refuses.
        var jars = turn.Open(request.CharacterId, request.BoardId - 1, [(BoardPlan.ClassUp, 0)], request.StoneFlg != 0);
        (answer.CurrentQuib, answer.CurrentStone, answer.Items) = (
            turn.Player.Holdings.Coins,
            turn.Player.Holdings.Stones,
            turn.Left(Category.SOUL, jars)
        );
    }

    private static void Answer(UnlockBoostBoardBulkRequest request, UnlockBoostBoardBulkResponse answer, Turn turn)
    {
        var jars = new HashSet<int>();
        // Lower boards go first, because a ClassUp panel on board 1 adds board 2, and Open refuses
        // a board that isn't in the list yet.
        foreach (var board in request.BoardList.OrderBy(board => board.ClassId))
            jars.UnionWith(
                turn.Open(
                    request.CharacterId,
                    board.ClassId,
                    [.. board.PanelList.Select(panel => ((int)panel.PanelId, (int)panel.UnlockType))]
                )
            );
        (answer.CurrentQuib, answer.CurrentStone, answer.Items) = (
            turn.Player.Holdings.Coins,
            turn.Player.Holdings.Stones,
            turn.Left(Category.SOUL, jars)
        );
    }

    /// <summary>Opens whole boards, without a price, until the fighter may have this level.</summary>
    public static void OpenBoards(this Turn turn, CharacterInfo fighter, int level)
    {
        var classes = Levels.BoardsOf(turn.Master, fighter.CharacterId);
        // Each round adds one board, so the loop ends at the last class even if the cap stays
        // below the level.
        while (turn.LevelCap(fighter) < level && fighter.BoostList.Count < classes.Count)
        {
            var row = classes.Find(row => row.character_class_id == fighter.BoostList.Count);
            var panels = turn.Master.boost_panel_master.GetData(row?.boost_panel_master_id ?? 0)?.table ?? [];
            foreach (var panel in panels.Where(panel => panel.show_condition == 0))
                Mark(fighter.BoostList[^1], panel.boost_id);
            fighter.BoostList.Add(new CharacterBoostInfo((byte)(fighter.BoostList.Count + 1), 0, 0));
        }
    }

    /// <summary>The guide pays for the first panels of the hero.</summary>
    private static bool IsInLesson(this Turn turn, int fighter) => turn.HowFar().IsGuidePaying(fighter);

    /// <param name="coversCoins">Prisms pay for coins that are missing.</param>
    /// <returns>The kinds of wind jar that were used up.</returns>
    private static IEnumerable<int> Open(
        this Turn turn,
        int id,
        int boardClass,
        List<(int Id, int Payment)> panels,
        bool coversCoins = false
    )
    {
        var fighter = turn.Player.Fighters.Find(id) ?? throw new Refusal(Status.NotFound);
        Refusal.Unless(boardClass >= 1 && boardClass <= fighter.BoostList.Count, Status.NotFound);
        var held = fighter.BoostList[boardClass - 1];
        var isAwakened =
            fighter.CharaRank >= BoardPlan.AwakeningRank && turn.Master.character_property_master.GetData(id)?.awake_available_flag >= 1;
        // BoostFlag1 is the upper half, so that bit n stands for panel n, just as Mark sets it.
        var board =
            BoardPlan.Of(
                turn.Master,
                id,
                boardClass,
                new UInt128((ulong)held.BoostFlag1, (ulong)held.BoostFlag0),
                isAwakened,
                turn.IsInLesson(id)
            ) ?? throw new Refusal(Status.NotFound);

        // Twice the same one, one that is open, and one that cannot be reached fall out of the order.
        var wanted = panels.ConvertAll(static panel => panel.Id);
        Refusal.Unless(wanted.Count > 0 && board.Order(wanted).Count == wanted.Count, Status.InvalidParameter);
        Refusal.Unless(wanted.TrueForAll(panel => board.WorthOf(panel) != null), Status.NotFound);
        Refusal.Unless(turn.Held(Category.PLENTY_SHARD, id) >= board.PriceOf(wanted).GoldRibbons, Status.NotEnough);
        // The wanted panels count as open here, so ClassUp may come in the same request as the
        // panels it depends on.
        Refusal.Unless(!wanted.Contains(BoardPlan.ClassUp) || board.With(wanted).CanRise(fighter.CharaLevel));

        var forStones = panels.Count(static panel => panel.Payment == WithStones);
        Refusal.Unless(
            forStones == 0 || turn.Master.character_property_master.GetData(id) is not { event_character_flag: 1 },
            Status.InvalidParameter
        );
        // A flat price for each panel: 3 panels at a crystal_cost of 5 take 15, and a cost of 0
        // still takes 3.
        if (forStones > 0)
            turn.Pay(Category.STONE, 0, forStones * Math.Max(1, turn.Master.common_setting.Number("crystal_cost", 1)));
        // Panels paid with stones are left out, so their coins and jars are neither charged nor
        // returned.
        var price = board.PriceOf(panels.Where(static panel => panel.Payment != WithStones).Select(static panel => panel.Id));
        turn.PayCoins(price.Coins, coversCoins);
        foreach (var (jar, count) in price.Jars)
            turn.Pay(Category.SOUL, jar, count);

        // Marked only after the payments: if one of them throws, the flags are still unchanged.
        foreach (var panel in wanted)
            Mark(held, panel);
        // Only the newest board adds another. On an older one the next board is already in the
        // list and would appear twice.
        if (wanted.Contains(BoardPlan.ClassUp) && fighter.BoostList.Count == boardClass)
            fighter.BoostList.Add(new CharacterBoostInfo((byte)(boardClass + 1), 0, 0));
        turn.Count(MissionCondition.PanelOpened, panels.Count, id);
        return price.Jars.Keys;
    }

    private static void Mark(CharacterBoostInfo board, int panel)
    {
        // Panel 70 becomes bit 6 of BoostFlag1. The shift needs 1L, as an int would wrap at 32,
        // and ids have to stay below 128.
        if (panel < 64)
            board.BoostFlag0 |= 1L << panel;
        else
            board.BoostFlag1 |= 1L << (panel - 64);
    }
}
