/*
 * Plays a team through the trees of AIControllerBase, and adds a record of what the opposing
 * player has chosen and the odds of clashes and rising rushes from its AiData. The constructor
 * hands over the clash values once, while the rising rush odds are set whenever combo mode starts.
 * In each phase TryGet stores the player's action and then calls the base, which ticks the trees
 * during a round and returns the input.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Sequence;
using Vortan.Battle.Teams;

namespace Vortan.Battle.Opponents;

/// <summary>Plays the player's opponents and partners: it sees what the player does, and how hard contests are belongs to its plan.</summary>
public sealed class AIController : AIControllerBase
{
    /// <summary>
    /// Each value from Idle on is a bit position in the result of ToFlag, so the order here fixes
    /// the bits, and a value above 31 would not fit.
    /// </summary>
    public enum PlayerActionType
    {
        None = -1,
        Idle,
        FrontMove,
        BackMove,
        SideMove,
        FrontStep,
        BackStep,
        SideStep,
        Charge,
        NormalAttack,
        StrikeArts,
        ShotArts,
        SpecialArts,
        ExtraArts,
        Change,
        RisingRush,
        Ultimate,
        Ailment_Paralyze,
        Ailment_Faint,
    }

    private uint playerActionFlag;

    public AIController(TeamManager ownTeam, AiData data)
        : base(ownTeam, data)
    {
        ownTeam.battle.comboModeManager.onActivateComboMode += OnActivateComboMode;
        ownTeam.battle.dokabakiManager.cpuScoreRate = data.dokabakiScoreRate;
        ownTeam.battle.dokabakiManager.cpuScoreVariabilityRate = data.dokabakiScoreVariabilityRate;
    }

    /// <summary>What the opposing player does in this phase, as a bit of <see cref="PlayerActionType"/>.</summary>
    public uint GetPlayerActionFlag() => playerActionFlag;

    public override bool TryGet(TeamManager team, int phase, out PhaseInput input)
    {
        // Must come before the base call, which may tick the trees; ticks from UpdateFrame see the
        // value stored here last.
        playerActionFlag = ToFlag(team.OpponentTeam.control.candidateType);
        return base.TryGet(team, phase, out input);
    }

    /// <summary>
    /// Left and right share one bit, as do a change and its cancelling. Charge is 7 and gives 1
    /// &lt;&lt; 7 = 128. None must not reach the shift, since C# masks the count and -1 would set
    /// bit 31; it gives 0.
    /// </summary>
    public static uint ToFlag(CandidateType candidate) =>
        candidate switch
        {
            CandidateType.Idle => PlayerActionType.Idle,
            CandidateType.FrontMove => PlayerActionType.FrontMove,
            CandidateType.BackMove => PlayerActionType.BackMove,
            CandidateType.LeftMove or CandidateType.RightMove => PlayerActionType.SideMove,
            CandidateType.FrontStep => PlayerActionType.FrontStep,
            CandidateType.BackStep => PlayerActionType.BackStep,
            CandidateType.LeftStep or CandidateType.RightStep => PlayerActionType.SideStep,
            CandidateType.Charge => PlayerActionType.Charge,
            CandidateType.Attack => PlayerActionType.NormalAttack,
            CandidateType.StrikeArts => PlayerActionType.StrikeArts,
            CandidateType.ShotArts => PlayerActionType.ShotArts,
            CandidateType.SpecialArts => PlayerActionType.SpecialArts,
            CandidateType.ExtraArts => PlayerActionType.ExtraArts,
            CandidateType.Change or CandidateType.CancelChange => PlayerActionType.Change,
            CandidateType.RisingRush => PlayerActionType.RisingRush,
            CandidateType.Ultimate or CandidateType.Arousal => PlayerActionType.Ultimate,
            CandidateType.Paralyze => PlayerActionType.Ailment_Paralyze,
            CandidateType.Faint => PlayerActionType.Ailment_Faint,
            _ => PlayerActionType.None,
        }
            is not PlayerActionType.None
                and var action
            ? 1u << (int)action
            : 0;

    private void OnActivateComboMode(TeamManager launchTeam)
    {
        // The subscription outlasts a switch to another input source, which must keep its own
        // odds.
        if (ownTeam.inputSource != this)
            return;
        var contest = ownTeam.battle.comboModeManager;
        contest.isResultControl = data.useRisingRushResultControl;
        // An enemy launch needs the reverse of the player's chance to escape: 30 becomes 70, and
        // 130 is clamped and becomes 0. ConvertAll fills a new array, so the plan keeps its
        // numbers.
        contest.successPercentage =
            launchTeam.side != TeamSide.Enemy
                ? data.playerOffenseRRWinPercentage
                : Array.ConvertAll(data.playerDefenseRRWinPercentage, static percent => 100 - Math.Clamp(percent, 0, 100));
    }
}
