/*
 * Turns the calls of the battle logic into announcements, pop-ups and sounds. Most methods pass
 * straight to the hud or to the fighter's view in the ring. Deaths arrive through OnReceiveEvent
 * and the end of the clock through OnTimeUp; both use SayItIsOver for the closing words, which
 * also hides the display once the battle has a result. The ring may still be null for the sound
 * calls, but the handlers for deaths and endings need it.
 */
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;

namespace Vortan.Game.Battle;

// What the battle calls out, and what appears over its fighters.
public sealed partial class BattleScene
{
    void IBattlePresentation.PlayAnnounce(BattleAnnounce.Type type, float seconds) => hud.Announce(type, seconds);

    void IBattlePresentation.StopAnnounce() => hud.StopAnnounce();

    /// <summary>
    /// Without a ring or a view the comparison with true gives false, so nobody counts as speaking.
    /// </summary>
    bool IBattlePresentation.IsSpeaking(IBattleCharacter character) => Ring?.ViewOf(character)?.Sounds.IsSpeaking == true;

    void IBattlePresentation.Silence(IBattleCharacter character) => Ring?.ViewOf(character)?.Sounds.StopSoundAll(immediately: true);

    void IBattlePresentation.PlayRisingRushCutIn(TeamManager by, bool isTogether)
    {
        var isOwn = by.side != TeamSide.Enemy;
        // A rush made together comes first, whichever side it belongs to; only then does the side
        // decide.
        var type =
            isTogether ? BattleAnnounce.Type.UltraRisingRushCutIn
            : isOwn ? BattleAnnounce.Type.RisingRushCutIn
            : BattleAnnounce.Type.RisingRushCutInOpponent;
        hud.Announce(type);
    }

    void IBattlePresentation.ShowRisingRushDamage(int total) => hud.RushDamage.SetTotalDamage(total);

    /// <summary>
    /// A text that isn't found becomes an empty line, and the pop-up still appears with its icon.
    /// </summary>
    void IBattlePresentation.PlayAbilityPopUp(TeamManager team, int charaIndex, Localization.Id text, bool? isGood, SStatusIcon? icon) =>
        hud.Happenings.Say(team, charaIndex, Localization.GetLocText(text) ?? "", icon, isGood);

    void IBattlePresentation.PlayEffectPopUp(TeamManager team, int charaIndex, int name, SStatusIcon? icon, bool? isGood) =>
        hud.Happenings.Say(team, charaIndex, Words.Of(World, Kind.EFFECT_NAME, name), icon, isGood);

    void IBattlePresentation.PlayAilmentPopUp(TeamManager team, int charaIndex, CharacterAilment ailment, int rank) =>
        hud.Happenings.Say(
            team,
            charaIndex,
            Localization.GetAilmentLocText(ailment, rank) ?? "",
            new SStatusIcon(StatusIconKind.Ailment, (int)ailment, rank),
            isGood: false
        );

    void IBattlePresentation.PlayHealthPopUp(TeamManager team, int charaIndex, HealthPopUp kind, int value) =>
        hud.Happenings.SayHealth(team, charaIndex, kind, value);

    /// <summary>The player's fighter on the field speaks a line, which is a sheet of its own.</summary>
    private void Say(string line) => Ring?.Player?.Sounds.PlaySound(line, 0, isVoice: true);

    /// <summary>Nothing is left to do, so the display leaves the picture to the winner.</summary>
    private void EndDisplay()
    {
        // The surrender question may still be open when the fight ends, and would otherwise stay
        // over the picture.
        CloseSurrenderDialog();
        hud.IsShown = false;
        hud.Hands.IsOff = true;
    }

    private void SayItIsOver(BattleAnnounce.Type type, bool isLost)
    {
        // The word is announced before the result is looked at, so it also appears in a battle
        // that goes on; only the display and the music depend on the result.
        hud.Announce(type, isBad: isLost);
        // Lessons go on after a last opponent has fallen.
        if (Ring!.Battle.battleResult == Result.Undecided)
            return;
        EndDisplay();
        // The music is prepared only if a result page follows and the time did not run out. A
        // defeat gets the winning music when the order ends in triumph.
        if (GeneralRoot.IsExist && order.HasResultPage && type != BattleAnnounce.Type.TimeUp)
            General.Sounds.Prepare(
                isLost && !order.EndsInTriumph ? MenuSounds.BgmState.BattleResult_Lose : MenuSounds.BgmState.BattleResult_Win
            );
    }

    /// <summary>Says who has fallen.</summary>
    void IEventListener.OnReceiveEvent(in EventParam died)
    {
        if (order.Setting.mode == Mode.ArtsPreview)
            return;
        var battle = Ring!.Battle;
        // Defeat is judged first: if the last fighters of both sides are down together, it counts
        // as lost.
        var (isLost, isByFinisher) = (battle.AreAllPlayersDown(), battle.comboModeManager.isActive);
        if (isLost || battle.enemyTeam.status.health.GetAliveCharacterNum() == 0)
        {
            // The first match wins: a mytharic finish outranks the rest, then a fall outside combo
            // mode is a plain finish, and only then does the side matter.
            SayItIsOver(
                battle.mytharicFinishSection.isEnable ? BattleAnnounce.Type.MytharicFinish
                    : !isByFinisher ? BattleAnnounce.Type.Finish
                    : isLost ? BattleAnnounce.Type.RisingFinishOpponent
                    : BattleAnnounce.Type.RisingFinishPlayer,
                isLost
            );
            return;
        }
        // True as soon as one of the two player causes is set. The enemy is checked on its own
        // afterwards, so one event can announce a fall on both sides.
        if (died is not { playerActiveCharaDeathCause: DeathCause.Undecided, playerSubActiveCharaDeathCause: DeathCause.Undecided })
            hud.Announce(isByFinisher ? BattleAnnounce.Type.RisingRushKOOpponent : BattleAnnounce.Type.DownPlayer);
        if (died.enemyActiveCharaDeathCause != DeathCause.Undecided)
            hud.Announce(isByFinisher ? BattleAnnounce.Type.RisingRushKO : BattleAnnounce.Type.DownOpponent);
        else if (battle.enemyTeam.status.activeCharaVarStatusRef.deadFormChangeType == DeadFormChangeType.Story)
            hud.Announce(BattleAnnounce.Type.GaugeBreak);
    }

    void IBattlePresentation.OnTimeUp(int playerSentDamage, int enemySentDamage, Result outcome)
    {
        // Only a defeat is marked as bad; a draw is announced like a win.
        SayItIsOver(BattleAnnounce.Type.TimeUp, isLost: outcome == Result.Lose);
        // The damage of both sides is compared on screen only where it decides a battle that ran
        // out of time.
        if (
            order.Setting.winLossCondition is
            { conditions: SWinLossCondition.Conditions.AllKill, timeUpJudgement: SWinLossCondition.TimeUpJudgement.SentDamage }
        )
            DamageJudgement.Play(Root.Ui, content, playerSentDamage, enemySentDamage, outcome);
    }
}
