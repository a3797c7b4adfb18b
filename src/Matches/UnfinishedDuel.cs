using System.Collections;
using Vortan.Api;
using Vortan.Battle.Btl;
using Vortan.Data.Player;
using Vortan.Data.Save;

namespace Vortan.Matches;

/// <summary>A battle against another player of whose end the servers have not heard. A note on the disk outlives the program.</summary>
public static class UnfinishedDuel
{
    /// <summary>The servers have the result already, and only their answer got lost.</summary>
    private const short NoOpenBattle = (short)Status.NotFound;

    /// <summary>Notes what the next visit reports if the program is closed now. Friendly fights count for nothing.</summary>
    internal static IEnumerator Note(OnlineBattleType type, Action<LocalSaveData.OnlineBattleCash> change)
    {
        if (type == OnlineBattleType.Friend)
            yield break;
        change(Saved.onlineBattleCash);
        yield return Saved.onlineBattleCash.SaveProc();
    }

    /// <summary>Leaves the next visit nothing to report.</summary>
    internal static IEnumerator Forget(OnlineBattleType type) => Note(type, static note => note.ClearCash());

    /// <summary>
    /// Reports the noted battle, if there is one. One that was left by closing the program is lost: call this before the next search, and
    /// tell the player.
    /// </summary>
    /// <param name="onDone">What the player is told: a win, a battle that was left (unjust), or one that doesn't count (undecided).</param>
    public static IEnumerator Settle(Action<Result?> onDone)
    {
        var note = Saved.onlineBattleCash;
        if (!note.isCash)
        {
            onDone(null);
            yield break;
        }
        var (kind, result) = (note.onlineBattleType, note.result);
        var duel = Duel.Of(kind);
        var (isAccepted, isRefused, isKnown, isSettled) = (false, duel.IsForgiven, false, false);
        var session = note.sessionInfo!;
        bool Refuse(short status)
        {
            isRefused = true;
            return false;
        }

        if (!isRefused && note.isUnopened)
        {
            UserDataRoot.Instance.sessionInfo = session;
            if (note.terms.Get<DuelTerms>() is { } terms)
                yield return duel.Open(terms, static () => { }, Refuse);
            // A battle that never began is no news.
            isSettled = isRefused;
            session = UserDataRoot.Instance.sessionInfo;
        }
        if (!isRefused)
            yield return duel.Report(
                new DuelReport(session, result, note.isAborted, note.beaten, note.lost, IsShifted: note.isShifted),
                _ => isAccepted = true,
                answer =>
                {
                    isKnown = answer.ResultStatus == OnlineMatch.LeftCupBattle;
                    isSettled = answer.ResultStatus is NoOpenBattle or OnlineMatch.LeftCupBattle or OnlineMatch.BattleClosed;
                    return Refuse(answer.ResultStatus);
                }
            );
        var isLeft = (isAccepted || isKnown) && result == DuelReport.Abandoned;
        if (isAccepted || isLeft)
            yield return duel.Remember(isLeft);
        if (isAccepted || isRefused)
            note.ClearCash();
        yield return note.SaveProc();
        onDone(
            isLeft ? Result.Unjust
            : kind == OnlineBattleType.Friend || duel.IsForgiven || isSettled ? null
            : isRefused ? Result.Undecided
            : isAccepted && result == Duel.Number(Result.Win) ? Result.Win
            : null
        );
    }
}
