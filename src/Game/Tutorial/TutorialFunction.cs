using PositionType = Vortan.Game.Tutorial.UIMenuMask.Navi.PositionType;

namespace Vortan.Game.Tutorial;

/// <summary>
/// What tutorials are made of. The guide leaves with the screen that called it, at the latest.
/// <code>yield return TutorialFunction.PlayNavi(Texts.Trl.WinsEarnPoints, PositionType.Center);
/// yield return TutorialFunction.PlayNaviAndMask(Texts.Trl.NextStageIsHere, () => cell, PositionType.Down, () => isPressed);</code>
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
    public static IEnumerator PlayNavi(TextId? text, PositionType positionType)
    {
        Begin(text, positionType);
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
    public static IEnumerator PlayNaviAndMask(TextId? text, PositionType positionType, params Func<RectTransform?>[] targets) =>
        PlayNaviAndMask(text, positionType, isArrowVisible: false, targets);

    /// <param name="isArrowVisible">A hand points at each of them.</param>
    public static IEnumerator PlayNaviAndMask(
        TextId? text,
        PositionType positionType,
        bool isArrowVisible,
        params Func<RectTransform?>[] targets
    )
    {
        Begin(text, positionType);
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
        TextId? text,
        Func<RectTransform?> target,
        PositionType positionType,
        Func<bool> buttonEvent
    ) => PlayNaviAndMask(text, [target], positionType, buttonEvent);

    /// <summary>The same with one of several elements. The hand points at the first.</summary>
    public static IEnumerator PlayNaviAndMask(
        TextId? text,
        Func<RectTransform?>[] targets,
        PositionType positionType,
        Func<bool> buttonEvent
    )
    {
        Begin(text, positionType);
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
    public static IEnumerator PlayGesture(TextId? text, UIMenuMask.Gesture gesture, Func<bool> isDone)
    {
        const float BelowHand = -680;
        Vector2 onFace = new(40, 690);
        Begin(text, PositionType.Down);
        if (text != null)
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

    private static void Begin(TextId? text, PositionType positionType)
    {
        Mask.Show();
        if (text is not { } known)
            return;
        Mask.navi.Show(positionType);
        Mask.navi.UpdateTextMessage(known);
    }
}
