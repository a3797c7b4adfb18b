/*
 * Describes the guided lessons for the workbench and for making the first masterwork. Each lesson
 * is tied to a page type and a tutorial step, and lists its words and presses in order. The
 * masterwork is one step spread over several pages: choosing the plan, filling the spots, choosing
 * a piece, confirming. The lambdas get the page as an argument, so controls are looked up when a
 * step needs them, not when the lesson is declared.
 */
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Place = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;

namespace Vortan.Game.Equipment;

[Lessons]
internal static class EquipmentLessons
{
    /// <summary>
    /// Only this lesson belongs to EQUIP_LIST. The plan lesson waits for a list that isn't empty,
    /// because it points at the first plan in it.
    /// </summary>
    private static readonly Lesson bench = new Lesson<EquipPowerup>(Step.EQUIP_LIST)
            .Say(Texts.Trl.ThisIsTheWorkbench)
            .Read(Category.EquipmentPowerUp)
            .Say(Texts.Trl.AbilitiesCanChange)
            .Read(Category.EquipmentSlotErase)
            .Press(Texts.Trl.EquipmentBook, static page => page.archiveButton)
            .Press(Texts.Trl.ReadHowItWorks, static page => page.informationButton)
            .Say(Texts.Trl.ChoosePieceAndTry),
        // The first masterwork is made of what the guide has brought. Each page has its part.
        plan = new Lesson<SyntheticEquipmentSelect>(Step.COMPOSE_EQUIPMENT)
            .When(static page => page.list.Model.Shown.Count > 0)
            .Say(Texts.Trl.ThisIsTheWorkshop)
            .Read(Category.SyntheticEquipmentList)
            .Say(Texts.Trl.MasterworksNeedPlans)
            .Use(
                Texts.Trl.HereIsThePlan,
                static page => page.list.CellOf(page.list[0]).Owner,
                static page => page.list.Model.Chosen.Count > 0
            )
            .Show(Texts.Trl.WhatPlanNeeds, Place.Center, static page => page.detailButton.Owner)
            .Use(Texts.Trl.TapToSeePlan, static page => page.detailButton.Owner)
            .Use(Texts.Trl.NowTapMake, static page => page.SyntheticButton.Owner)
            .GoOn(),
        sure = new Lesson<SyntheticEquipmentConfirm>(Step.COMPOSE_EQUIPMENT)
            .Say(Texts.Trl.PiecesAreUsedUp)
            .Use(Texts.Trl.TapMake, static page => page.SyntheticButton.Owner)
            .Answer(Texts.Trl.SureTapHere)
            .GoOn();
}

public sealed partial class SyntheticEquipmentEdit
{
    /// <summary>
    /// Being nested, the guide can use private members of the page, so a renamed member has to be
    /// changed here too.
    /// </summary>
    [Lessons]
    private static class Guide
    {
        /// <summary>
        /// Both lessons share page and step, and hasMade tells them apart: the first needs it
        /// false, the second true. IsFirst limits the first one further. PickForMe comes before the
        /// words that say the piece is in its spot, so that they are true even if the player chose
        /// nothing.
        /// </summary>
        private static readonly Lesson pieces = new Lesson<SyntheticEquipmentEdit>(Step.COMPOSE_EQUIPMENT)
                .When(static page => page is { IsFirst: true, hasMade: false })
                .Say(Texts.Trl.OldEquipmentGoesIn, Place.Down)
                .Read(Category.SyntheticEquipment)
                .Use(Texts.Trl.SpotIsFree, static page => page.needs.CellOf(page.needs[0]).Owner, place: Place.Up)
                // The player may have left the spot's page without a choice.
                .Do(static page => page.PickForMe())
                .Say(Texts.Trl.PieceIsInItsSpot, Place.Down)
                .Press(Texts.Trl.FillsAllSpots, static page => page.AutoButton, Place.Down)
                .Use(Texts.Trl.AllThereTapMake, static page => page.DecideButton.Owner)
                .GoOn(),
            made = new Lesson<SyntheticEquipmentEdit>(Step.COMPOSE_EQUIPMENT)
                .When(static page => page.hasMade)
                .Read(Category.SyntheticEquipmentComplete)
                .Keep()
                .Do(static page => page.Root.Back());
    }
}

public sealed partial class SyntheticEquipmentElementSelect
{
    [Lessons]
    private static class Guide
    {
        /// <summary>
        /// Needs a lent piece and at least one shown, since it points at Shown[0]. The test on
        /// Chosen goes with the first step, ahead of the one that points at the decide button.
        /// </summary>
        private static readonly Lesson piece = new Lesson<SyntheticEquipmentElementSelect>(Step.COMPOSE_EQUIPMENT)
            .When(static page => page.lent != null && page.equipment.Model.Shown.Count > 0)
            .Use(
                Texts.Trl.ChooseThisPiece,
                static page => page.equipment.Things.CellOf(page.equipment.Model.Shown[0]).Owner,
                static page => page.Chosen.Length > 0,
                Place.Down
            )
            .Use(null, static page => page.DecideButton.Owner)
            .GoOn();
    }
}
