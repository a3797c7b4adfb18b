using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Data.Save;
using Vortan.Game.Missions;
using Vortan.Game.Results;
using Vortan.Matches;

namespace Vortan.Game.Battle;

/// <summary>
/// Takes a match whose opponent is ready into the ring: <c>BattleStart.Run(OnlineBattle.Order(match) with { ReturnTag =
/// "OnlineBattleTop" });</c>
/// </summary>
public static class OnlineBattle
{
    private const int NoStory = -1;

    /// <summary>The match hears of the end and reports it. Its reward is there when its state is over.</summary>
    public static BattleOrder Order(OnlineMatch match) =>
        new(match.Setting ?? throw new InvalidOperationException("Nobody is ready yet."))
        {
            Link = match.Link,
            CanGiveUp =
                match.Type == OnlineBattleType.Friend
                || UserDataRoot.Instance.UserData.Tutorial.isStepClear(UserData.TutorialData.TUTORIAL_STEP_TYPE.RATING1),
            OnBegin = scene =>
            {
                match.BeforeReport = (battle, done) => CountForMissions(match.Type, battle, done);
                match.Attach(scene.Ring!.Battle);
            },
            OnLost = (isLocalCause, hasStopped) =>
            {
                match.Lose(isLocalCause, hasStopped);
                return match.Type == OnlineBattleType.Friend ? "BattleResultFriend"
                    : match.Ending == null ? "OnlineBattleTop"
                    : match.Type == OnlineBattleType.Tournament ? "BattleResultTournament"
                    : "BattleResultOnline";
            },
            // Reported already, unless the battle was left before its result.
            OnEnd = outcome => match.Report(outcome.Manager),
        };

    /// <summary>What a player reads when a line has broken for good.</summary>
    internal static TextId LossOf(bool isDop, bool isLocalCause) =>
        (isDop, isLocalCause) switch
        {
            (true, true) => Texts.Dop.OwnLineLost,
            (true, false) => Texts.Dop.PartnerLeft,
            (false, true) => Texts.Onl.OwnLineLost,
            _ => Texts.Onl.FriendLeft,
        };

    /// <summary>Neither friends nor somebody who gives up can fill missions by fights that were none.</summary>
    private static IEnumerator CountForMissions(OnlineBattleType type, BattleManager battle, Action<int> done)
    {
        var isWanted = type != OnlineBattleType.Friend && battle.battleResult != Result.Surrendered;
        while (isWanted)
        {
            yield return MissionManager.Instance.BattleRequest(
                battle,
                NoStory,
                (isAccepted, pages) =>
                {
                    isWanted = !isAccepted;
                    done(pages);
                },
                type == OnlineBattleType.Rating
            );
            if (isWanted)
                yield return SceneRoot.Instance.AskToSendAgain(isYes => isWanted = isYes);
        }
    }
}
