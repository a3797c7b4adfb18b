using Vortan.Data.Rules;
using Vortan.Game.Tutorial;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Growth;

// What the guide teaches at the boards: to open panels, to go on to the next board, and what an awakening adds. Every wait also ends
// when the player has left or has done something else that serves as well.
public sealed partial class SoulBoostBoardScene
{
    private enum Lesson
    {
        None,
        Basic,
        Plenty,
        PlentyAfter,
    }

    private Lesson lesson;
    private bool isPlentyTutorial;

    private static UserData.TutorialData Learnt => User.Tutorial;

    /// <summary>The guide pays for the first panels of the hero until the lesson is done.</summary>
    private static bool IsInLesson(int fighter) => fighter == CharacterID.Ondri_01_9000 && !Learnt.isStepClear(Step.SOUL_BOOST_CLASS_UP);

    protected override IEnumerator Load()
    {
        // Without a fighter, the first of the party is shown.
        if (User.unit.GetUnit(fighterId) == null)
            fighterId =
                User.party.partyInfo.ElementAtOrDefault(User.party.activePartyIndex)?.characters.FirstOrDefault()?.characterId is { } leader
                && User.unit.GetUnit(leader) != null
                    ? leader
                    : User.unit.unitInfo[0].id;
        yield return UpdateSoulBoostTutorialIfNeeded();
        lesson = DueLesson();
        if (lesson == Lesson.None)
            yield break;
        boardClass = 1;
        SetTutorial(true, true);
    }

    private Lesson DueLesson()
    {
        if (!isPlentyTutorial && IsInLesson(fighterId))
            return Lesson.Basic;
        if (User.unit.GetUnit(fighterId) is not { } fighter || !IsAwakened(fighter))
            return Lesson.None;
        if (!Learnt.isStepClear(Step.PLENTY))
            return Lesson.Plenty;
        return !Learnt.isStepClear(Step.PLENTY_AFTER) && UserDataRoot.Instance.characterParameter.GetPlentyRank(fighterId) > 0
            ? Lesson.PlentyAfter
            : Lesson.None;
    }

    /// <summary>A player who has opened enough panels without the lesson doesn't need it any more.</summary>
    private IEnumerator UpdateSoulBoostTutorialIfNeeded()
    {
        if (
            Learnt.isGameModeUnlockClear(Unlock.SOUL_BOOST)
            && Learnt.isStepClear(Step.SOUL_BOOST_PANEL)
            && Learnt.isStepClear(Step.SOUL_BOOST_CLASS_UP)
        )
            yield break;
        Learnt.RequireTutorialPredicateSoulBoost(out var modes, out var steps);
        foreach (var mode in modes)
            yield return Root.UpdateGameModeUnlockProc((int)mode);
        foreach (var step in steps)
            yield return Root.UpdateTutorialStepProc(step);
    }

    protected override IEnumerator TutorialProc()
    {
        switch (lesson)
        {
            case Lesson.Basic:
                yield return TutorialFunction.PlayNavi(6300, PositionType.Center);
                if (!Learnt.isStepClear(Step.SOUL_BOOST_PANEL))
                    yield return PanelTutorialProc();
                if (!IsGone)
                    yield return ClassUpTutorialProc();
                break;
            case Lesson.Plenty:
                yield return PlentyTutorialProc();
                break;
            case Lesson.PlentyAfter:
                yield return PlentyAfterTutorialProc();
                break;
        }
        lesson = Lesson.None;
        SetTutorial(false, false);
        // From now on the player pays for panels.
        if (!IsGone)
            Refresh();
    }

    /// <summary>What opens over this screen does not end the lesson.</summary>
    private bool IsGone => Root.activeScene != this || Root is { isChange: true, isOpenSceneNow: false };

    /// <summary>Chooses the panels that the guide pays for, and waits until the player opens them.</summary>
    private IEnumerator PanelTutorialProc()
    {
        while (board.OpenCount < BoardPlan.LessonPanels && !IsGone)
        {
            chosen.Clear();
            chosen.AddRange(board.LessonRoute);
            ShowChoice();
            yield return Buy(6303);
        }
        yield return Root.UpdateTutorialStepProc(Step.SOUL_BOOST_PANEL);
    }

    /// <summary>Points at the button until the player has decided one way or the other.</summary>
    private IEnumerator Buy(int words)
    {
        yield return TutorialFunction.PlayNaviAndMask(
            words,
            () => boostButton.Owner.Rect,
            PositionType.Up,
            () => Root.piledScene != null || chosen.Count == 0 || IsGone
        );
        yield return WaitForDialogs();
    }

    private IEnumerator WaitForDialogs()
    {
        // No dialog is open while the server is asked, so wait for a quiet second.
        for (
            var quiet = 0f;
            quiet < 1 && !IsGone;
            quiet = Root.piledScene != null || Root.isOpenSceneNow || General.UILoading.display ? 0 : quiet + World.Clock.UnscaledDelta
        )
            yield return null;
    }

    private IEnumerator ClassUpTutorialProc()
    {
        while (Fighter.boost.Count < 2 && board.CanRise(Fighter.level) && !IsGone)
        {
            chosen.Clear();
            chosen.Add(BoardPlan.ClassUp);
            ShowChoice();
            yield return Buy(6502);
        }
        yield return Root.UpdateTutorialStepProc(Step.SOUL_BOOST_CLASS_UP);
        yield return Root.UpdateGameModeUnlockProc((int)Unlock.SOUL_BOOST);
    }

    private IEnumerator PlentyTutorialProc()
    {
        if (view.PlaceOf(BoardPlan.AwakeningCore) != null)
        {
            Look(BoardPlan.AwakeningCore);
            yield return TutorialFunction.PlayNaviAndMask(8402, PositionType.Down, () => view.PlaceOf(BoardPlan.AwakeningCore));
            Look(BoardPlan.AwakeningCore + 1);
            yield return TutorialFunction.PlayNaviAndMask(8403, PositionType.Down, () => view.PlaceOf(BoardPlan.AwakeningCore + 1));
        }
        yield return Root.UpdateTutorialStepProc(Step.PLENTY);
        yield return Root.UpdateGameModeUnlockProc((int)Unlock.PLENTY);
    }

    private static IEnumerator PlentyAfterTutorialProc() => TutorialFunction.TellOnce(Step.PLENTY_AFTER, 8405, PositionType.Up);

    /// <summary>Tells about a panel without choosing it.</summary>
    private void Look(int panel)
    {
        looked = panel;
        chosen.Clear();
        ShowChoice();
    }
}
