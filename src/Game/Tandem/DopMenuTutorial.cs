using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Battle;
using Vortan.Game.Tutorial;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Tandem;

/// <summary>
/// Leads the player through his first stage for two: what it is, how a partner is found, and that both say when they are ready.
/// </summary>
internal static class DopMenuTutorial
{
    /// <summary>Joss, who is never in a hurry.</summary>
    private const int Helper = 13;
    private static readonly Step[] steps = [Step.DOP_PART1, Step.DOP_PART2, Step.DOP_PART3_BEFORE, Step.DOP_PART3_AFTER];

    private static UserData.TutorialData Learnt => UserDataRoot.Instance.UserData.Tutorial;

    /// <summary>Whoever goes to a giant or follows somebody's call needs no lesson now.</summary>
    public static bool IsDue(DopType type, bool isGuest) =>
        type == DopType.Normal && !isGuest && Learnt.isEndFirstTutorial && !steps.All(step => Learnt.isStepClear(step));

    public static IEnumerator OnStage(int dopId, SceneObject opponent, SceneObject party, SceneObject room, Func<bool> isPressed)
    {
        yield return TutorialFunction.PlayNaviAndMask(9200, PositionType.Down, () => opponent.Rect);
        if (!Learnt.isStepClear(Step.DOP_PART1))
        {
            yield return TutorialFunction.PlayNavi(9206, PositionType.Center);
            Practise(dopId);
            yield break;
        }
        yield return TutorialFunction.PlayNaviAndMask(9201, PositionType.Up, () => party.Rect);
        yield return TutorialFunction.PlayNaviAndMask(9202, () => room.Rect, PositionType.Center, isPressed);
    }

    public static IEnumerator InRoom(TandemMatch match, SceneObject invite, SceneObject find, SceneObject ready)
    {
        while (match.State == TandemMatch.eConnectState.None) yield return null;
        if (!match.IsOpen) yield break;
        yield return TutorialFunction.PlayNaviAndMask(9203, PositionType.Center, () => invite.Rect);
        if (!match.IsOpen) yield break;
        yield return TutorialFunction.PlayNaviAndMask(9204, () => find.Rect, PositionType.Center, () =>
            match.State != TandemMatch.eConnectState.Setup);
        while (match.State is TandemMatch.eConnectState.WaitMatch or TandemMatch.eConnectState.MatchBuddy) yield return null;
        if (match.State != TandemMatch.eConnectState.Match) yield break;
        // The lesson is over, whatever becomes of this partner.
        SceneRoot.Instance.Run(Finish());
        yield return TutorialFunction.PlayNaviAndMask(9205, () => ready.Rect, PositionType.Center, () => match.IsReady
            || match.State != TandemMatch.eConnectState.Match);
    }

    /// <summary>The first time beside somebody who has time, against the giant of the stage. Nothing is won or lost there.</summary>
    private static void Practise(int dopId)
    {
        var (root, party) = (SceneRoot.Instance, UserDataRoot.Instance.UserData.party);
        var (seed, leader) = (root.World.Random.Next(1, int.MaxValue),
            party.partyInfo[party.activePartyIndex].ToDraft().Members.First(static member => !member.IsEmpty));
        var partner = new TeamInfo
        {
            name = Words.Of(root.World, Kind.CHARACTER_NAME, Helper), randomSeed = ~seed & int.MaxValue,
            battleCharacters = [new CharacterMasterProxy(Helper, UserDataRoot.Instance.characterParameter.GetLevel(leader.Fighter),
                rank: 0, plentyRank: 0).ToSheet()],
        };
        BattleStart.Run(TandemBattle.Order(dopId, TeamBuilder.Own([leader], new TeamTerms(seed)), partner, seed) with
        {
            ReturnTag = "DopBattleDetail",
            OnBegin = static scene => BattleCoach.Join(scene, BattleCoach.Together, () => scene.Ring!.Battle.Terminate(Result.Undecided)),
            // Who breaks it off has chosen to learn by himself.
            OnEnd = _ =>
            {
                root.Run(root.UpdateTutorialStepProc(Step.DOP_PART1));
                if (root.activeScene is DopBattleDetail page) page.Setting(dopId);
            },
        });
    }

    private static IEnumerator Finish()
    {
        foreach (var step in steps)
            if (!Learnt.isStepClear(step)) yield return SceneRoot.Instance.UpdateTutorialStepProc(step);
    }
}
