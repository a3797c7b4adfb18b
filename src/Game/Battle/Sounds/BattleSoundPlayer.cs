using Vortan.Assets.Sounds;
using Vortan.Battle;
using Vortan.Battle.Btl;

namespace Vortan.Game.Battle.Sounds;

/// <summary>Plays sounds of a battle. It is silent while an interrupted battle is played up to where it stopped.</summary>
public class BattleSoundPlayer : SoundPlayer, IEventListener
{
    private const int MostEqual = 3;
    private const double EqualWithin = .05;

    private readonly List<(int Cue, double Time)> recent = [];
    private bool canPlay = true;

    public BattleSoundPlayer(BattleManager battle)
    {
        PitchSpread = .04f;
        battle.RegisterEventListener(this, EventTypeFlag.Flow, EventPriority.Middle);
    }

    /// <summary>A volley that arrives in one moment is heard as a few blows, not as one of many times their loudness.</summary>
    public override int PlaySound(string cueSheetName, int cueId, bool isVoice = false, uint customId = NoCustomId)
    {
        var now = World.Clock.UnscaledTime;
        recent.RemoveAll(sound => now - sound.Time > EqualWithin);
        if (!canPlay || recent.Count(sound => sound.Cue == cueId) >= MostEqual) return -1;
        recent.Add((cueId, now));
        return base.PlaySound(cueSheetName, cueId, isVoice, customId);
    }

    public void OnReceiveEvent(in EventParam param)
    {
        if (param.type == EventType.Flow) canPlay = param.flow != FlowRole.Restore;
    }
}

/// <summary>What the display itself makes heard.</summary>
public sealed class BattleHudSoundPlayer(BattleManager battle) : BattleSoundPlayer(battle)
{
    public int PlayCommonHudSound(CommonHudCue cue) => PlaySound(BattleCueSheetManager.commonCueSheetName, (int)cue);
}

/// <summary>Sounds of the display, by their numbers in the common sheet.</summary>
public enum CommonHudCue
{
    DopChainRankUpLv1 = 2001, DopChainRankUpLv2, DopChainRankUpLv3, DopChainStart, DopDokabakiStart,
    DopDokabakiFailed = 2007, DopDokabakiSuccess, DopHeatGaugeBreak, DopCoverButtonTap, RisingRushPerfect, DopChangeTarget = 2013,
    EnergyGaugeMax = 10033,
    DokabakiStart = 10200, DokabakiGaugeStop, DokabakiGaugeStopPerfect, DokabakiOpponentGaugeIn, DokabakiWin, DokabakiLose,
    ArtsReserve = 10350, ArtsBeAvailable, ArtsDraw, ArtsCantReserve, GetRisingRushBall = 10362,
    AbilityCutIn = 10500,
    RisingRushDisPlayButton = 10600, RisingRushCutIn, RisingRushDisPlayCardSelect, RisingRushCardSelect, RisingRushSuccess = 10605, RisingRushFailed, RisingRushRisingKO,
    RisingRushCountDown_3 = 10610, RisingRushCountDown_2, RisingRushCountDown_1, RisingRushCountDown_0,
    AnnounceFight = 11000, AnnounceDraw = 11009, AnnounceWin, AnnounceLose, AnnounceFinish, DokabakiCutIn,
    CharaChangePlayer = 11020, CharaChangeOpponent, MainAbilityGaugeFilled = 11024, AnnounceUltimateShowdown, AnnounceMytharicFinish = 11027,
    MainAbilityFormChange = 11030, AnnounceBreak, FormChangeHealthRecovery,
}
