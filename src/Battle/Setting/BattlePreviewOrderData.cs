using Vortan.Battle.Teams;

namespace Vortan.Battle.Setting;

/// <summary>A scripted fight: who does what, and how many phases pass until the next order.</summary>
public sealed class BattlePreviewOrderData
{
    /// <summary>For fighters: the number of the side plus the action. 102 is the player's special arts.</summary>
    public enum Action
    {
        None,
        PlayIntroVoice,
        StartBgm,
        StopBgm,
        PlayMainAbilitySE,
        PlayMainAbilityVoice,
        PlayerArts_Strike = 100,
        PlayerArts_Shot,
        PlayerArts_Special,
        PlayerArts_AdvancedSpecial,
        PlayerArts_Extra,
        PlayerArts_Ultimate,
        Player_FrontStep = 110,
        Player_LeftStep,
        Player_RightStep,
        Player_BackStep,
        Player_StyleAction,
        Player_Attack,
        PlayerMainAbility = 120,
        PlayerFormChangeReturn,
        PlayerChangeTo0 = 130,
        PlayerChangeTo1,
        PlayerChangeTo2,
        PlayerDopAssist = 140,
        PlayerDopProvocation,
        Player_ResetConditionVariation = 150,
        Player_UniqueMax,
        OpponentArts_Strike = 200,
        OpponentArts_Shot,
        OpponentArts_Special,
        OpponentArts_AdvancedSpecial,
        OpponentArts_Extra,
        OpponentArts_Ultimate,
        Opponent_FrontStep = 210,
        Opponent_LeftStep,
        Opponent_RightStep,
        Opponent_BackStep,
        Opponent_StyleAction,
        Opponent_Attack,
        OpponentMainAbility = 220,
        OpponentFormChangeReturn,
        OpponentChangeTo0 = 230,
        OpponentChangeTo1,
        OpponentChangeTo2,
        Opponent_ResetConditionVariation = 250,
        Opponent_UniqueMax,
        BuddyArts_Strike = 300,
        BuddyArts_Shot,
        BuddyArts_Special,
        BuddyArts_AdvancedSpecial,
        BuddyArts_Extra,
        BuddyArts_Ultimate,
        Buddy_FrontStep = 310,
        Buddy_LeftStep,
        Buddy_RightStep,
        Buddy_BackStep,
        Buddy_StyleAction,
        Buddy_Attack,
        BuddyMainAbility = 320,
        BuddyFormChangeReturn,
        BuddyChangeTo0 = 330,
        BuddyChangeTo1,
        BuddyChangeTo2,
        BuddyDopAssist = 340,
        BuddyDopProvocation,
        Buddy_ResetConditionVariation = 350,
        Buddy_UniqueMax,
        PrepareOpponentDead = 9000,
        PreparePlayerDead,
        PrepareBuddyDead,
        ResetConditionVariation,
        End = 9999,
    }

    public sealed class Element
    {
        public Action action { get; init; }
        public int waitForPhaseCount { get; init; }

        /// <summary>What the guide says meanwhile; nothing below 0.</summary>
        public int words { get; init; } = -1;
    }

    /// <summary>Frames between the last hit of the player's last great arts and the end.</summary>
    public int waitFrameTheLastHitAfter { get; init; } = -1;
    public Element[] orderSheet { get; init; } = [];

    /// <summary>The display is seen, the clock runs, and the player's cards are played as if they were tapped.</summary>
    public bool hudVisible { get; init; }

    /// <summary>No fighter is knocked out, and gauges and cards are always sufficient.</summary>
    public bool useCheat { get; init; }

    /// <summary>The player's cards come in this order instead.</summary>
    public bool useCustomDeck { get; init; }
    public ArtsType[] customDeck { get; init; } = [];

    /// <summary>Removes all ailments and weakening effects.</summary>
    public bool addAntiDebuff { get; init; }

    /// <summary>Arts with which a fight may end.</summary>
    public static bool IsFinishing(Action action) =>
        action is Action.PlayerArts_Special or Action.PlayerArts_Extra or Action.PlayerArts_Ultimate;
}
