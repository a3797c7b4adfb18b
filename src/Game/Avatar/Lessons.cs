using Vortan.Game.Tutorial;
using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Avatar;

// The guide leads to the hero's first other form.
public sealed partial class AvatorCustomizeTop
{
    private static UserData.TutorialData Tutorial => UserDataRoot.Instance.UserData.Tutorial;

    /// <summary>Forms are open, and the player has not been there yet.</summary>
    internal static bool IsLessonDue =>
        !Tutorial.isGameModeUnlockClear(Unlock.AVATOR_FORMSELECT) && Tutorial.isRequireTutorial((int)Unlock.AVATOR_FORMSELECT);

    protected override IEnumerator TutorialProc() =>
        TutorialFunction.PlayNaviAndMask(8001, () => formRow.Rect, PositionType.Up, () => Root.nextSceneTag != sceneTag);
}

public sealed partial class AvatorFormSelect
{
    private const float Jump = 2.4f;

    protected override IEnumerator Load()
    {
        yield return base.Load();
        if (UserDataRoot.IsExist && AvatorCustomizeTop.IsLessonDue)
            SetTutorial(true, true);
    }

    protected override IEnumerator TutorialProc()
    {
        var other = choices.Model.Shown.FirstOrDefault(form => form != HeroLook.Now.Form);
        yield return TutorialFunction.PlayNaviAndMask(
            8002,
            [() => choices.CellOf(other).Owner.Rect, () => figure.Owner.Rect],
            PositionType.Down,
            () => Chosen.Form == other
        );
        // Shows the new form before the next words.
        yield return Wait.Seconds(Jump);
        isSaved = false;
        yield return TutorialFunction.PlayNaviAndMask(
            8003,
            [() => decideButton.Owner.Rect, () => figure.Owner.Rect],
            PositionType.Down,
            () => isSaved
        );
    }

    private bool isSaved;

    protected override IEnumerator Leave()
    {
        isSaved = true;
        if (AvatorCustomizeTop.IsLessonDue)
        {
            yield return Root.UpdateGameModeUnlockProc((int)Unlock.AVATOR_FORMSELECT);
            // The first new form gets its own dialog.
            yield return Root.Open<CommonRewardDialog>(dialog =>
                dialog.Setting(NameOf(World, Chosen.Form), Words.Of(World, Texts.Cus.NewForm))
            );
            SetTutorial(false, false);
        }
        yield return base.Leave();
    }
}
