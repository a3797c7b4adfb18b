using Vortan.Game.Tutorial;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Fighters;

// The guide's round through a fighter's page, on the way into the game. It is short: whoever has just won ten fighters wants to fight
// with them, and the other faces of the sheet explain themselves.
public sealed partial class CharacterDetailed
{
    protected override IEnumerator TutorialProc()
    {
        yield return TutorialFunction.PlayNaviAndMask(
            7906,
            () => sheet.tabs.tabButtons[FighterSheet.Arts].Owner.Rect,
            PositionType.Down,
            () => sheet.tabs.currentIndex == FighterSheet.Arts
        );
        yield return TutorialFunction.PlayNaviAndMask(7907, PositionType.Down, () => panel.Owner.Rect);
        // Then it is time for a name.
        yield return new FirstTutorial(Root).Finish(UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE.CHARACTER_DETAIL);
    }

    /// <summary>The guide knows where he goes on.</summary>
    protected override void GoBack()
    {
        if (!tutorial.tutorialFlag)
            base.GoBack();
    }
}
