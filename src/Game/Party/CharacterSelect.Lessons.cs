/*
 * Teaches the party editor in two ways: lessons tied to a tutorial step, and a coroutine that
 * guides the player through the very first party. The coroutine changes nothing itself; it points
 * at a fighter, an icon or a button and waits until a condition on the draft or on the tutorial
 * stage comes true. Its stages build on each other, since the icon to take out and the free spot
 * to fill exist only after the party has been filled.
 */
using Vortan.Game.Fighters;
using Vortan.Game.Tutorial;
using Category = Vortan.Game.Tutorial.TutorialFunction.eTutorialCategory;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Party;

public sealed partial class CharacterSelect
{
    [Lessons]
    private static class Guide
    {
        /// <summary>
        /// In the last step Math.Max keeps the index at 0 or above, so a negative draft.First still
        /// points at the first icon.
        /// </summary>
        private static readonly Lesson teaming = new Lesson<CharacterSelect>(Step.PARTY_TEAMING_PRESET)
                .When(static _ => Master.common_setting.Number("character_popup_num", int.MaxValue) <= Player.unit.unitInfo.Count)
                .Say(Texts.Trl.WhoShouldFight)
                .Point(Texts.Trl.HowStrongPartyIs, static page => page.party.powerBand)
                .Read(Category.BattlePowerAndAbilityBonus)
                .Use(Texts.Trl.ChoosesAParty, static page => page.autoButton.Owner, place: PositionType.Up)
                .Read(Category.AutoSelectAndPartyPreset)
                .Point(Texts.Trl.SpotsCanStillChange, static page => page.party.icons[Math.Max(0, page.draft.First)].Owner),
            equipment = new Lesson<CharacterSelect>(Step.EQUIP_CHANGE)
                .When(static _ => Player.Tutorial.isGameModeUnlockClear(Unlock.EQUIP_CHANGE))
                .Say(Texts.Trl.CanWearEquipment, PositionType.Up)
                .Read(Category.EquipmentSet)
                .Say(Texts.Trl.ChooseAPiece);
    }

    /// <summary>In the first tutorial the player chooses three fighters, replaces one, and saves.</summary>
    protected override IEnumerator TutorialProc()
    {
        const int Friends = 3;
        // The cap keeps the loop from waiting for fighters the player does not own: with 10
        // fighters the goal is 4, with 2 it is 2.
        var most = Math.Min(1 + Friends, editor.Fighters.Model.All.Count);
        while (draft.Count < most)
            yield return Add(Texts.Trl.ChooseThree);
        // Both values are taken before the tap. With four members, last is 3 and the step ends
        // once the count falls below 4.
        var (last, all) = (draft.Count - 1, draft.Count);
        yield return TutorialFunction.PlayNaviAndMask(
            Texts.Trl.TapTwiceToTakeOut,
            () => party.icons[last].unitIcon.Owner.Rect,
            PositionType.Down,
            () => draft.Count < all
        );
        yield return Add(Texts.Trl.ChooseForFreeSpot);
        // Decide calls Finish for this group after a successful save, and this step waits until
        // the stage is no longer PARTY.
        yield return TutorialFunction.PlayNaviAndMask(
            Texts.Trl.SaveParty,
            () => decideButton.Owner.Rect,
            PositionType.Up,
            () => FirstTutorial.Stage != Group.PARTY
        );

        IEnumerator Add(TextId words)
        {
            // Add is no iterator, so the count is read anew at each call. Taking a fighter out
            // also ends the step, and the loop above then asks again.
            var before = draft.Count;
            return TutorialFunction.PlayNaviAndMask(
                words,
                [.. Waiting().Select(unit => (Func<RectTransform?>)(() => editor.Fighters.Things.CellOf(unit).Owner.Rect))],
                PositionType.Down,
                () => draft.Count != before
            );
        }
    }

    /// <summary>Fighters outside the party, in the order of the list.</summary>
    private IEnumerable<CharacterSelectList.UnitInfo> Waiting() =>
        editor.Fighters.Model.Shown.Where(unit => draft.PlaceOf(unit.Id) == PartyDraft.NoPlace);
}
