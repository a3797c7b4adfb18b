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
        CharaExp,
        ZPower,
        LoginBonus,
        PvpBattle,
        RatingSeason,
        RareMedal,
        FriendBattle = 7,
        StoryChallenge,
        SoulBoost,
        ClassUp,
        Training,
        TrainingDetail,
        SpecialArts,
        Dispatch = 15,
        MissionAndZLevel = 17,
        EquipmentSet,
        EquipmentPowerUp,
        Customize = 21,
        Shop,
        EnergyTank,
        SkipTicket,
        PvPReward,
        EventStoryBonus,
        CharaStatus = 29,
        TotalBattle,
        TotalBattleRetry,
        TotalBattleRelease,
        SyntheticEquipmentList,
        SyntheticEquipment,
        SyntheticEquipmentComplete,
        AlignSearchFake = 38,
        AutoSelectAndPartyPreset,
        MultiZPower,
        Plenty1st,
        Plenty2nd,
        Plenty3rd,
        Cargo,
        CargoEntry,
        CargoRanking,
        CargoBonus,
        CargoFunction,
        Dop,
        DopParty,
        DispatchCharacter = 52,
        DispatchResult,
        DispatchSlot,
        TrainingCharacter,
        RatingBattle,
        SoulBoostBulkUnlock,
        EquipmentSlotErase,
        EventStoryChallenge,
        GasyaCharactorRarity,
        BattlePowerAndAbilityBonus,
        MissionEnergyTank,
        StoryReward,
        BattleMember,
        StoryDifficulty,
        QRCodeScan,
        PlayerStatus,
        PlayerTitle,
        LevelSync,
        Mission,
        MutiZPowerUse,
        MissionPlan,
        FriendshipRank,
        StoryPartSelect,
        EventStoryOriginal,
        EventStoryHowToPlay,
        EventStorySpecial,
    }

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
    public static IEnumerator PlayNaviAndMask(int localizeId, PositionType positionType, params Func<RectTransform?>[] targets) =>
        PlayNaviAndMask(localizeId, positionType, isArrowVisible: false, targets);

    /// <param name="isArrowVisible">A hand points at each of them.</param>
    public static IEnumerator PlayNaviAndMask(
        int localizeId,
        PositionType positionType,
        bool isArrowVisible,
        params Func<RectTransform?>[] targets
    )
    {
        Begin(localizeId, positionType);
        Mask.Mark(targets, isArrowVisible ? targets : [], isDimmed: true, isTouchable: false);
        try
        {
            yield return Mask.TapWaitProc();
        }
        finally
        {
            End();
        }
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

    /// <summary>A hand shows on the free picture what the player has to do.</summary>
    public static IEnumerator PlayGesture(int localizeId, UIMenuMask.Gesture gesture, Func<bool> isDone)
    {
        const float BelowHand = -680;
        Vector2 onFace = new(40, 690);
        Begin(localizeId, PositionType.Down);
        if (localizeId >= 0)
            Mask.navi.Show(BelowHand);
        Mask.Mark([], [], isDimmed: false, isTouchable: true, gesture, onFace);
        try
        {
            yield return Wait.Until(isDone);
        }
        finally
        {
            End();
        }
    }

    /// <summary>Explains subjects on pages of their own.</summary>
    public static IEnumerator OpenTutorialDialog(params eTutorialCategory[] categories)
    {
        yield return TutorialPopupDialog.PicturesOf(categories);
        yield return SceneRoot.Instance.Ask<TutorialPopupDialog>(dialog => dialog.SetCategory(categories));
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
        if (localizeId < 0)
            return;
        Mask.navi.Show(positionType);
        Mask.navi.UpdateTextMessage(localizeId);
    }
}
