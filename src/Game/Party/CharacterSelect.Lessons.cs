using Vortan.Game.Fighters;
using Vortan.Game.Tutorial;
using Group = Vortan.Data.Player.UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Party;

// The first party is made with the guide. All others explain themselves.
public sealed partial class CharacterSelect
{
    /// <summary>The player chooses three fighters, replaces one, and saves.</summary>
    protected override IEnumerator TutorialProc()
    {
        const int Friends = 3,
            Choose = 5700,
            TakeOut = 5701,
            ChooseOther = 5702,
            Keep = 5703;
        var most = Math.Min(1 + Friends, fighters.Model.All.Count);
        while (draft.Count < most)
            yield return Add(Choose);
        var (last, all) = (draft.Count - 1, draft.Count);
        yield return TutorialFunction.PlayNaviAndMask(
            TakeOut,
            () => party.icons[last].Owner.Rect,
            PositionType.Down,
            () => draft.Count < all
        );
        yield return Add(ChooseOther);
        yield return TutorialFunction.PlayNaviAndMask(
            Keep,
            () => decideButton.Owner.Rect,
            PositionType.Up,
            () => FirstTutorial.Stage != Group.PARTY
        );

        IEnumerator Add(int words)
        {
            var before = draft.Count;
            return TutorialFunction.PlayNaviAndMask(
                words,
                [.. Waiting().Select(unit => (Func<RectTransform?>)(() => fighters.Things.CellOf(unit).Owner.Rect))],
                PositionType.Down,
                () => draft.Count != before
            );
        }
    }

    /// <summary>Fighters outside the party, in the order of the list.</summary>
    private IEnumerable<CharacterSelectList.UnitInfo> Waiting() =>
        fighters.Model.Shown.Where(unit => draft.PlaceOf(unit.Id) == PartyDraft.NoPlace);
}
