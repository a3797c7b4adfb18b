using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Tutorial;

/// <summary>
/// What tutorials are made of. The guide leaves with the screen that called it, at the latest.
/// <code>yield return TutorialFunction.PlayNavi(6100, PositionType.Center);
/// yield return TutorialFunction.PlayNaviAndMask(5002, () => cell, PositionType.Down, () => isPressed);</code>
/// </summary>
public static class TutorialFunction
{
    /// <summary>Subjects of the pages, as the tables number them.</summary>
    public enum eTutorialCategory
    {
        LoginBonus = 2,
        PvpBattle = 3,
        RatingSeason,
        RareMedal,
        FriendBattle = 7,
        SpecialArts = 13,
        Shop = 22,
        PvpReward = 25,
        EventStoryBonus = 26,
        TotalBattle = 30,
        Align = 38,
        Dop = 49,
        DopParty = 50,
        RatingBattle = 56,
        EventStoryChallenge = 59,
        BattleMember = 64,
        HardMode = 65,
        QRCodeScan = 66,
        TitlePlate = 68,
        SameLevel = 69,
        MultiShard = 71,
        HardRewards = 74,
        EventStoryOriginal = 75,
        EventStoryHowToPlay,
        EventStorySpecial = 77,
    }

    /// <summary>Seconds in which an element may still come into sight.</summary>
    private const float Coming = 1.5f;

    private static UIMenuMask Mask => GeneralRoot.Instance.uiTutorial;

    /// <summary>The guide says something; a touch goes on.</summary>
    public static IEnumerator PlayNavi(int localizeId, PositionType positionType)
    {
        Begin(localizeId, positionType);
        try
        {
            yield return Mask.TapWaitProc();
        }
        finally
        {
            End();
        }
    }

    /// <summary>The guide tells of some elements, which stay bright; a touch goes on.</summary>
    public static IEnumerator PlayNaviAndMask(int localizeId, PositionType positionType, params Func<RectTransform?>[] targets)
    {
        Begin(localizeId, positionType);
        Mask.UpdateMask(isTouchable: false, targets);
        try
        {
            yield return Mask.TapWaitProc();
        }
        finally
        {
            End();
        }
    }

    /// <summary>The same, the first time that the player meets the subject. While none of the elements is seen, it waits for another visit.</summary>
    public static IEnumerator TellOnce(
        UserData.TutorialData.TUTORIAL_STEP_TYPE step,
        int localizeId,
        PositionType positionType,
        params Func<RectTransform?>[] targets
    )
    {
        if (UserDataRoot.Instance.UserData.Tutorial.isStepClear(step))
            yield break;
        bool IsNowhere() => targets.Length > 0 && !targets.Any(static target => UIMenuMask.IsSeen(target()));
        for (var waited = 0f; waited < Coming && IsNowhere(); waited += Mask.World.Clock.UnscaledDelta)
            yield return null;
        if (IsNowhere())
            yield break;
        yield return PlayNaviAndMask(localizeId, positionType, targets);
        yield return SceneRoot.Instance.UpdateTutorialStepProc(step);
    }

    /// <summary>The player has to do something with one element. Nothing else can be touched until then.</summary>
    public static IEnumerator PlayNaviAndMask(
        int localizeId,
        Func<RectTransform?> target,
        PositionType positionType,
        Func<bool> buttonEvent
    ) => PlayNaviAndMask(localizeId, [target], positionType, buttonEvent);

    /// <summary>The same with one of several elements. The hand points at the first.</summary>
    public static IEnumerator PlayNaviAndMask(
        int localizeId,
        Func<RectTransform?>[] targets,
        PositionType positionType,
        Func<bool> buttonEvent
    )
    {
        Begin(localizeId, positionType);
        Mask.UpdateMask(isTouchable: true, targets);
        try
        {
            yield return Wait.Until(buttonEvent);
        }
        finally
        {
            End();
        }
    }

    /// <summary>Explains subjects on pages of their own.</summary>
    public static IEnumerator OpenTutorialDialog(params eTutorialCategory[] categories) =>
        SceneRoot.Instance.Ask<TutorialPopupDialog>(dialog => dialog.SetCategory(categories));

    /// <summary>The same, the first time that the player meets them.</summary>
    public static IEnumerator OpenTutorialDialogOnce(UserData.TutorialData.TUTORIAL_STEP_TYPE step, params eTutorialCategory[] categories)
    {
        if (UserDataRoot.Instance.UserData.Tutorial.isStepClear(step))
            yield break;
        yield return TutorialPopupDialog.PicturesOf(categories);
        yield return OpenTutorialDialog(categories);
        yield return SceneRoot.Instance.UpdateTutorialStepProc(step);
    }

    /// <summary>Lessons also end because the program does, and then there is no guide any more.</summary>
    private static void End()
    {
        if (GeneralRoot.IsExist)
            Mask.Hide();
    }

    private static void Begin(int localizeId, PositionType positionType)
    {
        Mask.Show();
        Mask.navi.Show(positionType);
        Mask.navi.UpdateTextMessage(localizeId);
    }
}
