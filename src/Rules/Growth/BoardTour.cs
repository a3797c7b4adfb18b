using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>Panels of one board that are opened together, in their order.</summary>
/// <param name="ForPrisms">Those among them that are paid with prisms.</param>
public sealed record BoardPurchase(BoardPlan Board, List<int> Panels, HashSet<int> ForPrisms);

/// <summary>
/// Everything that a purse can open over several boards of a fighter, one board after the other. The panels of an awakening stay
/// the player's own decision.
/// </summary>
public sealed record BoardTour(IReadOnlyList<BoardPurchase> Boards, BoardPrice Price)
{
    /// <summary>Jars and coins; prisms for what these do not reach; or prisms for everything.</summary>
    public enum Mode
    {
        Soul,
        Soul_Crystal,
        Crystal,
    }

    public int PanelsForPrisms => Boards.Sum(static part => part.ForPrisms.Count);

    /// <param name="open">The open panels of each board that the fighter has, the first board first.</param>
    /// <param name="last">The last board on which panels are opened.</param>
    /// <param name="mostForPrisms">As many panels the player's prisms could pay.</param>
    public static BoardTour Of(
        OriginalMasterData master,
        int fighter,
        int level,
        IReadOnlyList<UInt128> open,
        int last,
        Func<BoardPrice, bool> isPayable,
        Mode mode = Mode.Soul,
        long mostForPrisms = 0
    )
    {
        var boards = new List<BoardPurchase>();
        var (spent, prisms) = (BoardPrice.Of([]), 0);
        for (var number = 1; number <= last; number++)
        {
            if (BoardPlan.Of(master, fighter, number, number <= open.Count ? open[number - 1] : 0, isAwakened: false) is not { } board)
                break;
            var part = new BoardPurchase(board, [], []);
            bool Take(int panel)
            {
                if (mode == Mode.Crystal || !isPayable(spent.Plus(board.PriceOf([.. part.Panels.Except(part.ForPrisms), panel]))))
                {
                    if (mode == Mode.Soul || prisms >= mostForPrisms)
                        return false;
                    part.ForPrisms.Add(panel);
                    prisms++;
                }
                part.Panels.Add(panel);
                return true;
            }
            int before;
            do
            {
                before = part.Panels.Count;
                foreach (var panel in board.Panels.Select(static panel => panel.boost_id).Order())
                    if (panel != BoardPlan.ClassUp && !part.Panels.Contains(panel) && board.With(part.Panels).CanOpen(panel))
                        Take(panel);
            } while (part.Panels.Count > before);
            var full = board.With(part.Panels);
            var rises = number >= open.Count && full.HasMoreThanNeeded && full.CanRise(level) && Take(BoardPlan.ClassUp);
            if (part.Panels.Count > 0)
                boards.Add(part);
            spent = spent.Plus(board.PriceOf(part.Panels.Except(part.ForPrisms)));
            if (number >= open.Count && !rises)
                break;
        }
        return new(boards, spent);
    }
}
