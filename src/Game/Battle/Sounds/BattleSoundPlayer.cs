using Vortan.Assets.Sounds;
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;

namespace Vortan.Game.Battle.Sounds;

/// <summary>Plays sounds of a battle. It is silent while an interrupted battle is played up to where it stopped.</summary>
public class BattleSoundPlayer : SoundPlayer
{
    protected BattleManager Battle { get; }

    public BattleSoundPlayer(BattleManager battle) => (Battle, PitchSpread) = (battle, .04f);

    public override int PlaySound(string cueSheetName, int cueId, bool isVoice = false, uint customId = NoCustomId) =>
        Battle.isRestoring ? -1 : base.PlaySound(cueSheetName, cueId, isVoice, customId);
}

/// <summary>What the display itself makes heard: announcements, and what happens to the player's cards and gauges.</summary>
public sealed class BattleHudSoundPlayer : BattleSoundPlayer
{
    private bool isOwnExtra,
        isOpponentsExtra;

    public BattleHudSoundPlayer(BattleManager battle)
        : base(battle)
    {
        var team = battle.playerTeam;
        team.arts.onReserveArts += (_, _) => PlayCommonHudSound(CommonHudCue.ArtsReserve);
        team.status.hand.onDrawArtsCard += (_, _, isSilent, _) =>
        {
            if (!isSilent)
                PlayCommonHudSound(CommonHudCue.ArtsDraw);
        };
        team.status.hand.onGetRisingRushBall += (_, _) => PlayCommonHudSound(CommonHudCue.GetRisingRushBall);
        team.onChangeActiveChara += (_, _, type) => Change(type, CommonHudCue.CharaChangePlayer);
        battle.enemyTeam.onChangeActiveChara += (_, _, type) => Change(type, CommonHudCue.CharaChangeOpponent);

        void Change(ChangeType type, CommonHudCue cue)
        {
            PlayCommonHudSound(type == ChangeType.FormChange ? CommonHudCue.MainAbilityFormChange : cue);
            // A form that takes over from a defeated one begins with new health.
            if (type == ChangeType.FormChange && battle.currentFlowRole == FlowRole.RoundReset)
                PlayCommonHudSound(CommonHudCue.FormChangeHealthRecovery);
        }
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        SetVolume(Battle.IsPaused(PauseFlag.Hud) ? 0 : 1);
        Warn(Battle.playerTeam, ref isOwnExtra, CommonHudCue.InvokeExtraArtsPlayer);
        Warn(Battle.enemyTeam, ref isOpponentsExtra, CommonHudCue.InvokeExtraArtsOpponent);
    }

    /// <summary>The strongest card is heard before it strikes, so that there is time to get away.</summary>
    private void Warn(TeamManager team, ref bool wasExtra, CommonHudCue cue)
    {
        var isExtra = team.status.currentConditionFlag.Has(Condition.ArtsExtra) && !Battle.comboModeManager.isActive;
        if (isExtra && !wasExtra)
            PlayCommonHudSound(cue);
        wasExtra = isExtra;
    }

    /// <summary>Where the display is not wanted at all, this player is off and silent.</summary>
    public int PlayCommonHudSound(CommonHudCue cue) =>
        IsActiveAndEnabled ? PlaySound(BattleCueSheetManager.commonCueSheetName, (int)cue, customId: (uint)cue) : -1;

    public void StopCommonHudSoundByCue(CommonHudCue cue) => StopSoundByCustomId((uint)cue);
}

/// <summary>Sounds of the display, by their numbers in the common sheet.</summary>
public enum CommonHudCue
{
    DopChainRankUpLv1 = 2001,
    DopChainRankUpLv2,
    DopChainRankUpLv3,
    DopChainStart,
    DopDokabakiStart,
    DopDokabakiFailed = 2007,
    DopDokabakiSuccess,
    DopHeatGaugeBreak,
    DopCoverButtonTap,
    RisingRushPerfect,
    DopChangeTarget = 2013,
    EnergyGaugeMax = 10033,
    DokabakiStart = 10200,
    DokabakiGaugeStop,
    DokabakiGaugeStopPerfect,
    DokabakiOpponentGaugeIn,
    DokabakiWin,
    DokabakiLose,
    ArtsReserve = 10350,
    ArtsBeAvailable,
    ArtsDraw,
    ArtsCantReserve,
    GetRisingRushBall = 10362,
    AbilityCutIn = 10500,
    RisingRushDisPlayButton = 10600,
    RisingRushCutIn,
    RisingRushDisPlayCardSelect,
    RisingRushCardSelect,
    RisingRushSuccess = 10605,
    RisingRushFailed,
    RisingRushRisingKO,
    RisingRushCountDown_3 = 10610,
    RisingRushCountDown_2,
    RisingRushCountDown_1,
    RisingRushCountDown_0,
    AnnounceFight = 11000,
    InvokeExtraArtsPlayer,
    InvokeExtraArtsOpponent = 11004,
    IntroAction,
    AnnounceDraw = 11009,
    AnnounceWin,
    AnnounceLose,
    AnnounceFinish,
    DokabakiCutIn,
    CharaChangePlayer = 11020,
    CharaChangeOpponent,
    MainAbilityGaugeFilled = 11024,
    AnnounceUltimateShowdown,
    AnnounceMytharicFinish = 11027,
    MainAbilityFormChange = 11030,
    AnnounceBreak,
    FormChangeHealthRecovery,
}
