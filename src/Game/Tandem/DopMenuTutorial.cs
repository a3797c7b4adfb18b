using Vortan.Battle;
using Vortan.Game.Tutorial;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Tandem;

/// <summary>
/// Leads the player through his first stage for two: what it is, how a partner is found, and that both say when they are ready.
/// </summary>
internal static class DopMenuTutorial
{
    private static readonly Step[] steps = [Step.DOP_PART1, Step.DOP_PART2, Step.DOP_PART3_BEFORE, Step.DOP_PART3_AFTER];

    private static UserData.TutorialData Learnt => UserDataRoot.Instance.UserData.Tutorial;

    /// <summary>Whoever goes to a giant or follows somebody's call needs no lesson now.</summary>
    public static bool IsDue(DopType type, bool isGuest) =>
        type == DopType.Normal && !isGuest && Learnt.isEndFirstTutorial && !steps.All(step => Learnt.isStepClear(step));

    public static IEnumerator OnStage(SceneObject opponent, SceneObject party, SceneObject room, Func<bool> isPressed)
    {
        yield return TutorialFunction.PlayNaviAndMask(9200, PositionType.Down, () => opponent.Rect);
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

    private static IEnumerator Finish()
    {
        foreach (var step in steps)
            if (!Learnt.isStepClear(step)) yield return SceneRoot.Instance.UpdateTutorialStepProc(step);
    }
}
