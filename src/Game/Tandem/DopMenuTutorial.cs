using Vortan.Battle;
using Vortan.Game.Moments;
using Vortan.Game.Tutorial;
using Vortan.Matches;
using Vortan.Peer.Link;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Tandem;

/// <summary>
/// A first flight beside somebody who has time: it goes the whole way from the stage through the room into the ring, and teaches there all
/// that is left to learn. It cannot be lost, and pays like any other. Whoever breaks it off has seen enough.
/// </summary>
internal static class DopMenuTutorial
{
    public enum eTutorialPart
    {
        Part1,
        Part2,
        Part3Before,
        Part3After,
        Done,
    }

    /// <summary>Joss, who is never in a hurry.</summary>
    private const int Helper = 13;

    /// <summary>In the order of the parts.</summary>
    private static readonly Step[] steps = [Step.DOP_PART1, Step.DOP_PART2, Step.DOP_PART3_BEFORE, Step.DOP_PART3_AFTER];

    private static UserData.TutorialData Learnt => UserDataRoot.Instance.UserData.Tutorial;

    /// <summary>Whoever goes to a giant needs no lesson now.</summary>
    public static eTutorialPart GetTutorialPart(DopType type) =>
        type == DopType.Normal
        && Learnt.isEndFirstTutorial
        && Array.FindIndex(steps, static step => !Learnt.isStepClear(step)) is >= 0 and var next
            ? (eTutorialPart)next
            : eTutorialPart.Done;

    public static bool IsTutorialDone(DopType type) => GetTutorialPart(type) == eTutorialPart.Done;

    /// <summary>The part that is taught now has been learnt.</summary>
    public static IEnumerator UpdateStep()
    {
        if (GetTutorialPart(DopType.Normal) is not eTutorialPart.Done and var part)
            yield return SceneRoot.Instance.UpdateTutorialStepProc(steps[(int)part]);
    }

    public static IEnumerator OnStage(eTutorialPart part, SceneObject party, SceneObject room, Func<bool> isPressed)
    {
        switch (part)
        {
            // Who stopped between two of its parts begins the flight again.
            case eTutorialPart.Part1 or eTutorialPart.Part2 or eTutorialPart.Part3Before:
                yield return TutorialFunction.PlayNaviAndMask(8603, PositionType.Up, () => party.Rect);
                yield return TutorialFunction.PlayNaviAndMask(8604, () => room.Rect, PositionType.Center, isPressed);
                break;
            case eTutorialPart.Part3After:
                yield return UpdateStep();
                yield return SceneRoot.Instance.Open<GreatMoment>(moment =>
                    moment.Setting(Words.Of(party.World, Texts.Dop.ReadyToFly), detail: Words.Of(party.World, Kind.TRL, 8621))
                );
                break;
        }
    }

    public static IEnumerator InRoom(TandemMatch match, SceneObject find, SceneObject ready)
    {
        while (match.State == TandemMatch.eConnectState.None)
            yield return null;
        if (!match.IsOpen)
            yield break;
        yield return TutorialFunction.PlayNaviAndMask(
            8607,
            () => find.Rect,
            PositionType.Center,
            () => match.State != TandemMatch.eConnectState.Setup
        );
        while (match.State is TandemMatch.eConnectState.WaitMatch or TandemMatch.eConnectState.MatchBuddy)
            yield return null;
        if (match.State != TandemMatch.eConnectState.Match)
            yield break;
        yield return TutorialFunction.PlayNaviAndMask(
            8609,
            () => ready.Rect,
            PositionType.Center,
            () => match.IsReady || match.State != TandemMatch.eConnectState.Match
        );
    }

    /// <summary>Who flies along: about as strong as the player, whoever that is.</summary>
    public static PeerTeam GetTutorialBaddyPlayerInfo(TandemMatch match) =>
        PeerTeam.Beside(match.Own, Words.Of(SceneRoot.Instance.World, Kind.CHARACTER_NAME, Helper), Helper);

    /// <summary>All parts of the flight have been learnt; the last one is told on the stage's page.</summary>
    public static IEnumerator Learn()
    {
        foreach (var step in steps.SkipLast(1))
            if (!Learnt.isStepClear(step))
                yield return SceneRoot.Instance.UpdateTutorialStepProc(step);
    }
}
