using Vortan.Data.Rules;
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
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

    private static UserData.TutorialData Learnt => User.Tutorial;

    /// <summary>The first panels of the player's own fighter cost nothing until he knows how boards work.</summary>
    private static bool IsInLesson(int fighter) => fighter == CharacterID.Ondri_01_9000 && !Learnt.isStepClear(Step.SOUL_BOOST_CLASS_UP);

    protected override IEnumerator Load()
    {
        yield return UpdateSoulBoostTutorialIfNeeded();
        lesson = DueLesson();
        if (lesson == Lesson.None)
            yield break;
        if (lesson == Lesson.Basic)
            Setting(CharacterID.Ondri_01_9000, 1);
        if (lesson == Lesson.Plenty)
            boardClass = 1;
        SetTutorial(true, true);
    }

    private Lesson DueLesson()
    {
        if (!Learnt.isStepClear(Step.SOUL_BOOST_PANEL) || !Learnt.isStepClear(Step.SOUL_BOOST_CLASS_UP))
            return User.unit.GetUnit(CharacterID.Ondri_01_9000) == null ? Lesson.None : Lesson.Basic;
        if (User.unit.GetUnit(fighterId) is not { } fighter || !IsAwakened(fighter))
            return Lesson.None;
        if (!Learnt.isStepClear(Step.PLENTY))
            return Lesson.Plenty;
        return !Learnt.isStepClear(Step.PLENTY_AFTER) && UserDataRoot.Instance.characterParameter.GetPlentyRank(fighterId) > 0
            ? Lesson.PlentyAfter
            : Lesson.None;
    }

    /// <summary>Who has opened enough panels by himself needs no lesson any more.</summary>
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
    }

    /// <summary>What opens over this screen does not end the lesson.</summary>
    private bool IsGone => Root.activeScene != this || Root is { isChange: true, isOpenSceneNow: false };

    private IEnumerator PanelTutorialProc()
    {
        yield return TutorialFunction.PlayNavi(6300, PositionType.Up);
        yield return TutorialFunction.OpenTutorialDialog(Category.SoulBoost);
        yield return TutorialFunction.PlayNavi(6302, PositionType.Up);
        var isFirst = true;
        while (board.OpenCount < BoardPlan.LessonPanels && !IsGone)
        {
            for (var panel = 1; panel <= BoardPlan.LessonPanels && !IsGone; panel++)
            {
                if (chosen.Contains(panel) || !CanChoose(panel))
                    continue;
                var wanted = panel;
                yield return TutorialFunction.PlayNaviAndMask(
                    isFirst ? 6305 : 6307,
                    () => view.PlaceOf(wanted),
                    PositionType.Down,
                    () => chosen.Contains(wanted) || IsGone
                );
                if (isFirst)
                    yield return TutorialFunction.PlayNaviAndMask(6306, PositionType.Up, () => infoTitle.Owner.Parent!.Rect);
                isFirst = false;
            }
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
            () => Root.piledScene != null || IsGone
        );
        yield return WaitForDialogs();
    }

    private IEnumerator WaitForDialogs()
    {
        // Between the question and the celebration the server is asked, and no dialog is open.
        for (
            var quiet = 0f;
            quiet < .4f && !IsGone;
            quiet = Root.piledScene != null || Root.isOpenSceneNow || General.UILoading.display ? 0 : quiet + World.Clock.UnscaledDelta
        )
            yield return null;
    }

    private IEnumerator ClassUpTutorialProc()
    {
        yield return TutorialFunction.PlayNavi(6501, PositionType.Up);
        yield return TutorialFunction.OpenTutorialDialog(Category.ClassUp);
        while (Fighter.boost.Count < 2 && board.CanRise(Fighter.level) && !IsGone)
        {
            if (!chosen.Contains(BoardPlan.ClassUp))
                yield return TutorialFunction.PlayNaviAndMask(
                    6502,
                    () => view.PlaceOf(BoardPlan.ClassUp),
                    PositionType.Down,
                    () => chosen.Contains(BoardPlan.ClassUp) || IsGone
                );
            yield return Buy(6503);
        }
        yield return TutorialFunction.PlayNavi(6505, PositionType.Up);
        yield return TutorialFunction.PlayNaviAndMask(6507, PositionType.Up, () => bunchButton.Owner.Rect);
        yield return TutorialFunction.OpenTutorialDialog(Category.SoulBoostBulkUnlock);
        yield return TutorialFunction.PlayNavi(6506, PositionType.Up);
        yield return Root.UpdateTutorialStepProc(Step.SOUL_BOOST_CLASS_UP);
        yield return Root.UpdateGameModeUnlockProc((int)Unlock.SOUL_BOOST);
        if (!IsGone)
            Root.Go("Home");
    }

    private IEnumerator PlentyTutorialProc()
    {
        if (view.PlaceOf(BoardPlan.AwakeningCore) != null)
        {
            yield return TutorialFunction.PlayNavi(8400, PositionType.Up);
            yield return TutorialFunction.OpenTutorialDialog(Category.Plenty1st);
            yield return TutorialFunction.PlayNavi(8401, PositionType.Up);
            Look(BoardPlan.AwakeningCore);
            yield return TutorialFunction.PlayNaviAndMask(8402, PositionType.Down, () => view.PlaceOf(BoardPlan.AwakeningCore));
            Look(BoardPlan.AwakeningCore + 1);
            yield return TutorialFunction.PlayNaviAndMask(8403, PositionType.Down, () => view.PlaceOf(BoardPlan.AwakeningCore + 1));
            yield return TutorialFunction.OpenTutorialDialog(Category.Plenty2nd);
            yield return TutorialFunction.PlayNavi(8404, PositionType.Up);
        }
        yield return Root.UpdateTutorialStepProc(Step.PLENTY);
        yield return Root.UpdateGameModeUnlockProc((int)Unlock.PLENTY);
        if (!IsGone)
            Root.Go("Home");
    }

    private IEnumerator PlentyAfterTutorialProc()
    {
        yield return TutorialFunction.PlayNavi(8405, PositionType.Up);
        yield return TutorialFunction.PlayNavi(8406, PositionType.Up);
        yield return TutorialFunction.OpenTutorialDialog(Category.Plenty3rd);
        yield return TutorialFunction.PlayNavi(8407, PositionType.Up);
        yield return Root.UpdateTutorialStepProc(Step.PLENTY_AFTER);
    }

    /// <summary>Tells about a panel without choosing it.</summary>
    private void Look(int panel)
    {
        looked = panel;
        chosen.Clear();
        ShowChoice();
    }
}
