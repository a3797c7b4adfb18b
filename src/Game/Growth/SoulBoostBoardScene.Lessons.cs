/*
 * Guides the player through opening panels, going on to the second board, and awakening. Each
 * lesson joins a condition on the page to a chain of steps, some of them coroutines that wait
 * until the player has chosen and bought something. Two lessons have a condition but no steps. The
 * coroutines read the page's own choice, board and view, and their waits for a panel or for the
 * buy button also end when the player leaves the page.
 */
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Place = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Growth;

// To open panels, to go on to the next board, and what an awakening adds.
public sealed partial class SoulBoostBoardScene
{
    /// <summary>
    /// The lessons build on each other: the one for boards needs the panel step to be clear, and
    /// the one after awakening needs the awakening step and a plenty rank above 0.
    /// </summary>
    [Lessons]
    private static class Guide
    {
        private static UserData.TutorialData Learnt => Player.Tutorial;

        // Ends lessons for players who have opened enough panels without them.
        private static readonly Lesson knowsPanels = new Lesson<SoulBoostBoardScene>(Step.SOUL_BOOST_PANEL).When(static _ =>
                IsKnown(Step.SOUL_BOOST_PANEL)
            ),
            knowsBoards = new Lesson<SoulBoostBoardScene>(Step.SOUL_BOOST_CLASS_UP, Unlock.SOUL_BOOST).When(static _ =>
                IsKnown(Step.SOUL_BOOST_CLASS_UP)
            ),
            panels = new Lesson<SoulBoostBoardScene>(Step.SOUL_BOOST_PANEL)
                .When(static page => page is { fighterId: CharacterID.Ondri_01_9000, isPlentyTutorial: false })
                .Do(static page => page.Turn(1))
                .Say(Texts.Trl.PanelsMakeStronger)
                .Read(Category.SoulBoost)
                .Say(Texts.Trl.OpenSomeNow)
                .Do(OpenPanels),
            boards = new Lesson<SoulBoostBoardScene>(Step.SOUL_BOOST_CLASS_UP, Unlock.SOUL_BOOST)
                .When(static page =>
                    page is { fighterId: CharacterID.Ondri_01_9000, isPlentyTutorial: false } && Learnt.isStepClear(Step.SOUL_BOOST_PANEL)
                )
                .Do(static page => page.Turn(1))
                .Say(Texts.Trl.AllTenAreOpen)
                .Read(Category.ClassUp)
                .Do(OpenCore)
                .Say(Texts.Trl.NewBoard)
                .Press(Texts.Trl.OpensManyPanels, static page => page.bunchButton)
                .Read(Category.SoulBoostBulkUnlock)
                .Say(Texts.Trl.NowYouPay)
                .Keep()
                .Do(static page => page.Root.GoHome()),
            awakening = new Lesson<SoulBoostBoardScene>(Step.PLENTY, Unlock.PLENTY)
                .When(static page => BoardTabs.IsAwakened(page.Fighter) && page.view.PlaceOf(BoardPlan.AwakeningCore) != null)
                .Do(static page => page.Turn(1))
                .Say(Texts.Trl.FighterCanAwaken)
                .Read(Category.Plenty1st)
                .Say(Texts.Trl.LookAtTheBoard)
                .Do(static page => page.Look(BoardPlan.AwakeningCore))
                .Show(Texts.Trl.CoreAwakens, Place.Down, static page => page.view.PlaceOf(BoardPlan.AwakeningCore))
                .Do(static page => page.Look(BoardPlan.AwakeningCore + 1))
                .Show(Texts.Trl.CoreOpensPanels, Place.Down, static page => page.view.PlaceOf(BoardPlan.AwakeningCore + 1))
                .Read(Category.Plenty2nd)
                .Say(Texts.Trl.CollectGoldRibbons)
                .Keep()
                .Do(static page => page.Root.GoHome()),
            afterAwakening = new Lesson<SoulBoostBoardScene>(Step.PLENTY_AFTER)
                .When(static page =>
                    Learnt.isStepClear(Step.PLENTY) && UserDataRoot.Instance.characterParameter.GetPlentyRank(page.fighterId) > 0
                )
                .Do(static page => page.Turn(1))
                .Say(Texts.Trl.AwakeAtLast)
                .Say(Texts.Trl.PanelsOnEveryBoard)
                .Read(Category.Plenty3rd)
                .Say(Texts.Trl.CoreFirst);

        /// <summary>
        /// The tutorial data decides by its own rule which steps count as known; this only looks
        /// for the step in that list.
        /// </summary>
        private static bool IsKnown(Step step)
        {
            Learnt.RequireTutorialPredicateSoulBoost(out _, out var steps);
            return steps.Contains(step);
        }

        /// <summary>The player chooses the first ten, one after the other, and the guide pays.</summary>
        private static IEnumerator OpenPanels(SoulBoostBoardScene page)
        {
            // The first panel gets its own words and an explanation; the later ones share one
            // text.
            var isFirst = true;
            // If the player declines the purchase, too few panels are open and another round
            // starts. Panels still chosen from the last round are skipped, so it goes almost
            // straight back to buying.
            while (page.board.OpenCount < BoardPlan.LessonPanels && !Lessons.HasLeft(page))
            {
                // ToArray settles the panels of this round before the first tap changes the
                // choice.
                foreach (var panel in page.board.LessonRoute.Except(page.chosen).ToArray())
                {
                    yield return TutorialFunction.PlayNaviAndMask(
                        isFirst ? Texts.Trl.TapThisPanel : Texts.Trl.AllTenOneByOne,
                        () => page.view.PlaceOf(panel)?.Rect,
                        Place.Down,
                        () => page.chosen.Contains(panel) || Lessons.HasLeft(page)
                    );
                    // This has to wait for the first tap, because the list of rises is filled only
                    // once a closed panel is looked at.
                    if (isFirst)
                        yield return TutorialFunction.PlayNaviAndMask(
                            Texts.Trl.WhatPanelDoes,
                            Place.Center,
                            () => page.rises.Owner.Parent!.Rect
                        );
                    isFirst = false;
                }
                yield return Buy(page, Texts.Trl.IPayOpenThem, Texts.Trl.WrenIsStronger);
            }
        }

        private static IEnumerator OpenCore(SoulBoostBoardScene page)
        {
            // Fewer than two boards means that the first core is still closed. Without CanRise the
            // guide would wait for a tap that CanChoose refuses.
            while (page.Fighter.boost.Count < 2 && page.board.CanRise(page.Fighter.level) && !Lessons.HasLeft(page))
            {
                // After a declined purchase the core is still chosen, and a second tap would take
                // it out again, so this step is skipped.
                if (!page.chosen.Contains(BoardPlan.ClassUp))
                    yield return TutorialFunction.PlayNaviAndMask(
                        Texts.Trl.CoreLeadsOn,
                        () => page.view.PlaceOf(BoardPlan.ClassUp)?.Rect,
                        Place.Down,
                        () => page.chosen.Contains(BoardPlan.ClassUp) || Lessons.HasLeft(page)
                    );
                yield return Buy(page, Texts.Trl.IPayForCore, Texts.Trl.CoreIsOpen);
            }
        }

        /// <summary>Until the player has bought the chosen panels, and everything has been told.</summary>
        /// <param name="praise">Said beside what the purchase brought.</param>
        private static IEnumerator Buy(SoulBoostBoardScene page, TextId words, TextId? praise)
        {
            // The wait ends when a dialog lies over the page, or when nothing is chosen any
            // longer, as after a purchase, when Turn empties the choice.
            yield return TutorialFunction.PlayNaviAndMask(
                words,
                () => page.boostButton.Owner.Rect,
                Place.Up,
                () => page.Root.piledScene != null || page.chosen.Count == 0 || Lessons.HasLeft(page)
            );
            // Quiet is stepped by hand instead of being yielded whole, so that each step can first
            // look for a dialog that needs guiding.
            var told = Lessons.Quiet(page, 1);
            while (told.MoveNext())
            {
                // Points to the last button of the question until the dialog is disabled or no
                // longer on top.
                if (page.Root.piledScene is BoostConfirmationDialog { isSceneEnable: true } question)
                    yield return TutorialFunction.PlayNaviAndMask(
                        null,
                        () => question.buttons[^1].Owner.Rect,
                        Place.Center,
                        () => !question.isSceneEnable || page.Root.piledScene != question
                    );
                // The done dialog can stay for many steps; setting praise to null makes sure it is
                // said once.
                if (page.Root.piledScene is BoostDoneDialog { isSceneEnable: true } && praise != null)
                {
                    yield return TutorialFunction.PlayNavi(praise, Place.Up);
                    praise = null;
                }
                // Hands on whatever Quiet waits for, so its own timing is kept.
                yield return told.Current;
            }
        }
    }

    /// <summary>
    /// While true, the lessons for panels and boards don't start, so they can't mix with the
    /// introduction of awakening.
    /// </summary>
    private bool isPlentyTutorial;

    /// <summary>Tells about a panel without choosing it.</summary>
    private void Look(int panel)
    {
        // Both fields are set before ShowChoice, which draws from them. Emptying the choice also
        // disables the buy button.
        looked = panel;
        chosen.Clear();
        ShowChoice();
        view.Centre(panel);
    }
}
