using Vortan.Data.Master;

namespace Vortan.Data.Rules;

/// <summary>Everything that a purse can open over several boards of a fighter, one board after the other.</summary>
public sealed record BoardTour(IReadOnlyList<(BoardPlan Board, List<int> Panels)> Boards, BoardPrice Price)
{
    /// <param name="open">The open panels of each board that the fighter has, the first board first.</param>
    /// <param name="last">The last board on which panels are opened.</param>
    public static BoardTour Of(OriginalMasterData master, int fighter, int level, IReadOnlyList<UInt128> open, int last, bool isAwakened, Func<BoardPrice, bool> isPayable)
    {
        var boards = new List<(BoardPlan, List<int>)>();
        var spent = BoardPrice.Of([]);
        for (var number = 1; number <= last; number++)
        {
            if (BoardPlan.Of(master, fighter, number, number <= open.Count ? open[number - 1] : 0, isAwakened) is not { } board) break;
            var panels = board.Route(price => isPayable(spent.Plus(price)));
            var rises = number >= open.Count && number < last && board.With(panels).CanRise(level) && isPayable(spent.Plus(board.PriceOf([.. panels, BoardPlan.ClassUp])));
            if (rises) panels.Add(BoardPlan.ClassUp);
            if (panels.Count > 0) boards.Add((board, panels));
            spent = spent.Plus(board.PriceOf(panels));
            if (number >= open.Count && !rises) break;
        }
        return new(boards, spent);
    }
}
