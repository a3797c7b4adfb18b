using Vortan.Battle.Btl;
using Vortan.Data.Save;
using Vortan.Game.Missions;
using Vortan.Game.Results;
using Vortan.Matches;

namespace Vortan.Game.Battle;

/// <summary>
/// Takes a match whose opponent is ready into the ring: <c>BattleStart.Run(OnlineBattle.Order(match) with { Next =
/// BackSceneInfo.To&lt;OnlineBattleTop&gt;() });</c>
/// </summary>
public static class OnlineBattle
{
    private const int NoStory = -1;

    /// <summary>The match hears of the end and reports it. Its reward is there when its state is over.</summary>
    public static BattleOrder Order(OnlineMatch match) =>
        new(match.Setting ?? throw new InvalidOperationException("Nobody is ready yet."))
        {
            Link = match.Link,
            HasResultPage = match.Type != OnlineBattleType.Friend,
            CanGiveUp =
                match.Type == OnlineBattleType.Friend || Player.Tutorial.isStepClear(UserData.TutorialData.TUTORIAL_STEP_TYPE.RATING1),
            OnBegin = scene =>
            {
                match.AskToSendAgain = answer => SceneRoot.Instance.AskToSendAgain(Saved.onlineBattleCash, answer);
                // Neither battles with friends nor those that were given up count for missions.
                match.Upload = (battle, done) =>
                    match.Type == OnlineBattleType.Friend || battle.battleResult == Result.Surrendered
                        ? Skip(done)
                        : MissionManager.Instance.BattleRequest(battle, NoStory, done, match.Type == OnlineBattleType.Rating);
                match.Attach(scene.Ring!.Battle);
            },
            OnLost = (isLocalCause, hasStopped) =>
            {
                match.Lose(isLocalCause, hasStopped);
                return new(match.Type != OnlineBattleType.Friend && match.Ending == null ? "OnlineBattleTop" : ResultTag(match.Type));
            },
            OnNotLoaded = () =>
            {
                match.CallOff();
                return new(ResultTag(match.Type));
            },
            // Reported already, unless the battle was left before its result.
            OnEnd = outcome => match.Report(outcome.Manager),
        };

    public static string ResultTag(OnlineBattleType type) =>
        type switch
        {
            OnlineBattleType.Friend => "BattleResultFriend",
            OnlineBattleType.Tournament => "BattleResultTournament",
            _ => "BattleResultOnline",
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

    private static IEnumerator Skip(Action<bool, int> done)
    {
        done(true, 0);
        yield break;
    }
}
