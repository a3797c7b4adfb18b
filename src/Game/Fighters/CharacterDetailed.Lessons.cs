using Vortan.Game.Tutorial;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Fighters;

// The guide's round through a fighter's page, on the way into the game: every face of the sheet, his picture, and the way out.
public sealed partial class CharacterDetailed
{
    private const float PictureTime = 1.8f;

    private bool hasLeft;

    protected override IEnumerator TutorialProc()
    {
        yield return TutorialFunction.PlayNaviAndMask(7901, PositionType.Up, () => panel.Owner.Rect);
        yield return TutorialFunction.PlayNaviAndMask(
            7906,
            () => sheet.tabs.tabButtons[FighterSheet.Arts].Owner.Rect,
            PositionType.Up,
            () => sheet.tabs.currentIndex == FighterSheet.Arts
        );
        yield return TutorialFunction.PlayNaviAndMask(7907, PositionType.Up, () => panel.Owner.Rect);
        foreach (var (face, words) in new[] { (FighterSheet.Abilities, 7908), (FighterSheet.Growth, 7909) })
        {
            sheet.tabs.Choose(face);
            yield return TutorialFunction.PlayNaviAndMask(words, PositionType.Up, () => sheet.tabs.Owner.Rect, () => panel.Owner.Rect);
        }
        yield return TutorialFunction.OpenTutorialDialog(TutorialFunction.eTutorialCategory.CharaStatus);
        yield return TutorialFunction.PlayNaviAndMask(7902, () => pictureButton.Owner.Rect, PositionType.Center, () => isWhole);
        // Nothing may lie over what he has just uncovered.
        using (General.SubCast.ActiveScope())
            yield return Wait.Seconds(PictureTime);
        ShowWhole(false);
        yield return TutorialFunction.PlayNaviAndMask(7911, () => backButton.Owner.Rect, PositionType.Center, () => hasLeft);
        // Then it is time for a name.
        yield return new FirstTutorial(Root).Finish(UserData.TutorialData.FIRST_TUTORIAL_GROUP_TYPE.CHARACTER_DETAIL);
    }

    /// <summary>The guide knows where he goes on.</summary>
    protected override void GoBack()
    {
        hasLeft = true;
        if (!tutorial.tutorialFlag)
            base.GoBack();
    }
}
