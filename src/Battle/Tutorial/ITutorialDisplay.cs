using System.Collections;

namespace Vortan.Battle.Tutorial;

/// <summary>What a lesson brings forward while the rest of the picture is dimmed.</summary>
[Flags]
public enum HighlightFlag : long
{
    None,
    Card0 = 1,
    Card1 = 1 << 1,
    Card2 = 1 << 2,
    Card3 = 1 << 3,
    MainCharacter = 1 << 4,
    SubCharacterTop = 1 << 5,
    SubCharacterBottom = 1 << 6,
    EnergyGauge = 1 << 7,
    RisingRushButton = 1 << 8,
    RisingRushGauge = 1 << 9,
    HealthGauge = 1 << 10,
    Card123 = 1 << 11,
    VanishingGauge = 1 << 12,
    AttributeAdvantage = 1 << 13,
    DopHeatGauge = 1 << 14,
    DopBuddyInfo = 1 << 15,
    DopCoverButton = 1 << 16,
    DopKizunaImpact = 1 << 17,
    DopLink = 1 << 18,
    DopPlayerTarget = 1 << 19,
    DopProvocationButton = 1 << 20,
    Background = 1 << 21,
    MainCharacterBuffIcon = 1 << 22,
}

/// <summary>Pointers, gestures, pictures and the box with the text.</summary>
[Flags]
public enum GuideFlag : long
{
    None,
    Arrow_Card0 = 1,
    Arrow_Card1 = 1 << 1,
    Arrow_Card2 = 1 << 2,
    Arrow_Card3 = 1 << 3,
    Arrow_MainCharacter = 1 << 4,
    Arrow_SubCharacterTop = 1 << 5,
    Arrow_SubCharacterBottom = 1 << 6,
    Arrow_EnergyGauge = 1 << 7,
    Arrow_RisingRushButton = 1 << 8,
    Info_Highest = 1 << 9,
    Info_Higher = 1 << 10,
    Info_Center = 1 << 11,
    Info_Lower = 1 << 12,
    Info_Tap = 1 << 13,
    InfoPanel_Attribute = 1 << 14,
    Announce_Good = 1 << 15,
    Operation_Drag = 1 << 16,
    Operation_Flick = 1 << 17,
    Operation_Hold = 1 << 18,
    Arrow_HealthGauge = 1 << 19,
    Arrow_RisingRushGauge = 1 << 20,
    InfoPanel_ArtsCard = 1 << 21,
    Operation_Tap = 1 << 22,
    Arrow_VanishingGauge = 1 << 23,
    Arrow_AttributeAdvantage = 1 << 24,
    Dop_Arrow_ProvocationButton = 1 << 25,
    Dop_Arrow_CoverIcon = 1 << 26,
    Dop_Arrow_Info = 1 << 27,
    Dop_KizunaImpact_Input_Up = 1 << 28,
    Dop_KizunaImpact_Input_Down = 1 << 29,
    Dop_KizunaImpact_Input_Left = 1 << 30,
    Dop_KizunaImpact_Input_Right = 1L << 31,
    Dop_RisingRush_Perfect = 1L << 32,
    MainCharacterBuffIcon = 1L << 33,
    Info_Lowest = 1L << 34,
    AllPanels = Info_Highest | Info_Higher | Info_Center | Info_Lower | Info_Lowest,
}

/// <summary>Parts of the HUD that a scripted battle does without.</summary>
[Flags]
public enum HudParts
{
    Time = 1,
    RisingRushGauge = 2,
    AbilityButton = 4,
    DamageViews = 8,
}

/// <summary>The guide of the tutorial battles, drawn above the HUD. The script says what it shows.</summary>
public interface ITutorialDisplay
{
    /// <summary>Replaces everything that is shown, except for the text.</summary>
    void SetTutorialDisplayFlag(HighlightFlag highlight, GuideFlag guides);

    /// <param name="localizeId">-1 for no text.</param>
    void SetTutorialDisplayFlag(HighlightFlag highlight, GuideFlag guides, int localizeId);

    /// <summary>Where along the health gauge its pointer stands, 0 to 1.</summary>
    void SetHealthGaugeArrowPosition(float rate);

    /// <summary>Ends after a new touch, when all fingers have left the screen.</summary>
    IEnumerator WaitForTap();

    void SetHudVisibility(bool isVisible);
    void DisableHud(HudParts parts);

    /// <summary>The picture turns white and the music ends.</summary>
    void FadeToWhite();
}
