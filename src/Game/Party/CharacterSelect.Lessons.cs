using Vortan.Data.Rules;
using Vortan.Game.Equipment;
using Vortan.Game.Fighters;
using Vortan.Game.Tutorial;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Step = Vortan.Data.Player.UserData.TutorialData.TUTORIAL_STEP_TYPE;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Party;

// What the guide teaches where parties are made: the first party, later how the game suggests one, and what equipment does.
public sealed partial class CharacterSelect
{
    private static UserData.TutorialData Learnt => UserDataRoot.Instance.UserData.Tutorial;

    private static bool NeedsTeamingWithPresetTutorial =>
        !Learnt.isStepClear(Step.PARTY_TEAMING_PRESET)
        && UserDataRoot.Instance.UserData.unit.unitInfo.Count
            >= DataBaseRoot.Original.common_setting.Number("character_popup_num", int.MaxValue);

    /// <summary>Whoever has dressed somebody by himself knows how it is done.</summary>
    private static bool NeedsEquipChangeTutorial => !Learnt.isStepClear(Step.EQUIP_CHANGE) && EquipListWindow.IdlePieces > 0;

    /// <summary>The first party belongs to the way into the game, which says itself when it begins.</summary>
    private void OfferLessons()
    {
        if (!IsBusyAtFirst && Learnt.isEndFirstTutorial && (NeedsTeamingWithPresetTutorial || NeedsEquipChangeTutorial))
            SetTutorial(true, true);
    }

    protected override IEnumerator TutorialProc()
    {
        if (FirstTutorial.Stage == Group.PARTY)
        {
            yield return FirstTutorialProc();
            yield break;
        }
        // One thing at a visit.
        yield return NeedsTeamingWithPresetTutorial ? TeamingWithPresetTutorialProc() : EquipChangeTutorialProc();
        SetTutorial(false, false);
    }

    /// <summary>The player chooses who fights beside the hero. Those who help them come by themselves.</summary>
    private IEnumerator FirstTutorialProc()
    {
        const int ChooseTwo = 5700,
            OneMore = 5701;
        while (draft.Count < Math.Min(PartyDraft.InRing, fighters.Model.All.Count))
        {
            var before = draft.Count;
            yield return TutorialFunction.PlayNaviAndMask(
                before + 1 < PartyDraft.InRing ? ChooseTwo : OneMore,
                [.. Waiting().Select(unit => (Func<RectTransform?>)(() => fighters.Things.CellOf(unit).Owner.Rect))],
                PositionType.Down,
                () => draft.Count != before
            );
        }
        Touch(FillPlaces);
        yield return TutorialFunction.PlayNaviAndMask(
            5703,
            () => decideButton.Owner.Rect,
            PositionType.Center,
            () => FirstTutorial.Stage != Group.PARTY
        );
    }

    /// <summary>Who is not in the party, the strongest first.</summary>
    private IEnumerable<CharacterSelectList.UnitInfo> Waiting() =>
        fighters
            .Model.Shown.Where(unit => draft.PlaceOf(unit.Id) == PartyDraft.NoPlace)
            .OrderByDescending(static unit => unit.Values.TotalPower);

    /// <summary>How to choose is clear by now; nobody should begin without the help that he could have.</summary>
    private PartyChange FillPlaces()
    {
        foreach (var unit in Waiting().Take(PartyDraft.Places - draft.Count).ToArray())
            draft.Put(unit.Id, draft.Members.ToList().FindIndex(static member => member.IsEmpty));
        return PartyChange.Changed;
    }

    /// <summary>The questions that the button opens explain themselves.</summary>
    private IEnumerator TeamingWithPresetTutorialProc()
    {
        // Whoever has somebody in mind already just goes on.
        yield return TutorialFunction.PlayHint(8802, () => autoButton.Owner.Rect, PositionType.Center);
        yield return Root.UpdateTutorialStepProc(Step.PARTY_TEAMING_PRESET);
    }

    private IEnumerator EquipChangeTutorialProc()
    {
        yield return TutorialFunction.PlayNaviAndMask(7500, () => tabs.tabButtons[^1].Owner.Rect, PositionType.Center, () => IsDressing);
        yield return TutorialFunction.PlayHint(7501, () => wardrobe.Row.bestButton.Owner.Rect, PositionType.Center);
        yield return Root.UpdateTutorialStepProc(Step.EQUIP_CHANGE);
    }
}
