using Vortan.Data.Rules;
using Vortan.Game.Fighters;
using Vortan.Game.Tutorial;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Party;

// The first party is made with the guide. All others explain themselves.
public sealed partial class CharacterSelect
{
    /// <summary>The player chooses who fights beside the hero. Those who help them come by themselves.</summary>
    protected override IEnumerator TutorialProc()
    {
        const int ChooseTwo = 5700,
            OneMore = 5701;
        while (draft.Count < Math.Min(PartyDraft.InRing, fighters.Model.All.Count))
        {
            var before = draft.Count;
            yield return TutorialFunction.PlayNaviAndMask(
                before + 1 < PartyDraft.InRing ? ChooseTwo : OneMore,
                [.. InOrder().Select(unit => (Func<RectTransform?>)(() => fighters.Things.CellOf(unit).Owner.Rect))],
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

    /// <summary>Who is not in the party, as they stand there: above the first ones is room for the hand, which would cover somebody else.</summary>
    private IEnumerable<CharacterSelectList.UnitInfo> InOrder() =>
        fighters.Model.Shown.Where(unit => draft.PlaceOf(unit.Id) == PartyDraft.NoPlace);

    /// <summary>The strongest first.</summary>
    private IEnumerable<CharacterSelectList.UnitInfo> Waiting() => InOrder().OrderByDescending(static unit => unit.Values.TotalPower);

    /// <summary>How to choose is clear by now; nobody should begin without the help that he could have.</summary>
    private PartyChange FillPlaces()
    {
        foreach (var unit in Waiting().Take(PartyDraft.Places - draft.Count).ToArray())
            draft.Put(unit.Id, draft.Members.ToList().FindIndex(static member => member.IsEmpty));
        return PartyChange.Changed;
    }
}
