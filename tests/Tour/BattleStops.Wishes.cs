/*
 * Shows what the battle screen does when the player asks for something while his fighter is
 * struck, fallen or short of energy, and how changes of the hand and clashes look. BeginRound
 * starts a fresh battle; a stop without it goes on from the one before, as wish-friend does after
 * wish-finisher. BeStruck brings the moment in which the fighter is being hit, and SeeResult and
 * SeeDamage wait for two later moments of a clash.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Teams;
using Vortan.Game.Tutorial;

namespace Vortan.Tour;

// What the player touches while his fighter cannot do it yet.
public static partial class BattleStops
{
    public static IEnumerable<Stop> Wishes =>
        [
            new(
                "wish-finisher",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    Ring.Battle.playerTeam.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
                    BeStruck(v);
                    // Asked for while the fighter is still being hit, with the balls already
                    // there, so only his condition stands in the way.
                    Scene.Hud.Hands.Finish();
                    v.Frames(16);
                }
            ),
            new(
                "wish-friend",
                v =>
                {
                    // The finisher wished for in the stop before must have run and used up the
                    // balls.
                    Until(v, b => !b.IsContestActive && b.playerTeam.status.varTeamStatus.risingRushBallFlag == 0);
                    BeStruck(v);
                    Scene.Hud.Hands.Change(2);
                    v.Frames(16);
                }
            ),
            new(
                "wish-card",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    BeStruck(v);
                    // Emptied only after the blow, so that the card is asked for with no energy at
                    // all.
                    Ring.Battle.playerTeam.status.varTeamStatus.energy = 0;
                    Scene.Hud.Hands.PlayCard(1);
                    v.Frames(16);
                }
            ),
            new(
                "wish-card-after-a-fall",
                v =>
                {
                    // The blow comes from the opponent's computer, which BeStruck switched on in
                    // wish-card.
                    FallDown(v, 60);
                    Scene.Hud.Hands.PlayCard(2);
                    v.Frames(34);
                }
            ),
            new(
                "wish-gold",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    Ring.Battle.playerTeam.status.hand.DisguiseArtsCardHand(1, ArtsType._Ultimate);
                    v.Frames(30);
                }
            ),
            new(
                "card-played",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    Play(v, ArtsType.Strike);
                }
            ),
            new(
                "card-lost",
                v =>
                {
                    Until(v, b => !b.playerTeam.activeChara.isActionInProgress);
                    Ring.Battle.playerTeam.status.hand.DisposeArtsCardHandAtRandom(2);
                    v.Frames(2);
                }
            ),
            new(
                "card-pennant",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    v.Frames(30);
                    Ring.Battle.playerTeam.status.hand.GainRisingRushBallAtRandom(VarTeamStatus.RisingRushBallNum);
                    v.Frames(2);
                }
            ),
            new(
                "wish-clash",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    Clash(v, ArtsType.Strike);
                    Until(v, b => b.dokabakiManager.timeLeft < 2.4f);
                }
            ),
            new("wish-clash-late", v => Until(v, b => b.dokabakiManager.timeLeft < .8f)),
            new(
                "clash-early",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    Clash(v, ArtsType.Strike);
                    Until(v, static b => b.dokabakiManager is { isChallenge: true, currentGauge: > .12f });
                    // Pressed when the gauge has barely passed .12, long before the .95 of
                    // clash-hit.
                    Scene.Hud.Hands.OnPointerDown(new(0));
                    v.Frames(12);
                }
            ),
            new("clash-missed", v => SeeResult(v)),
            new("clash-cost", v => SeeDamage(v)),
            new(
                "clash-hit",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    Clash(v, ArtsType.Strike);
                    Until(v, static b => b.dokabakiManager is { isChallenge: true, currentGauge: > .95f });
                    // Stops the gauge directly, as soon as it was seen above .95.
                    Ring.Battle.dokabakiManager.StopGauge();
                    SeeResult(v);
                }
            ),
            new("clash-brought", v => SeeDamage(v)),
        ];

    private static void SeeResult(Visitor v)
    {
        var isSeen = false;
        // Subscribed before the world is stepped again, so that a result shown in the next frame
        // is not missed.
        Ring.Battle.dokabakiManager.onDisplayResult += (_, _, _, _, _) => isSeen = true;
        v.Until(() => isSeen, "the result of the clash", 90);
        v.Frames(20);
    }

    private static void SeeDamage(Visitor v)
    {
        Until(v, static b => !b.dokabakiManager.isActive);
        v.Frames(40);
    }

    private static void BeStruck(Visitor v)
    {
        // SkipIntro took the opponent's input source away, so the computer is put back to deal the
        // blow.
        Ring.Battle.enemyTeam.inputSource = Ring.Battle.enemyTeam.aiController;
        // A blow that is already being felt must end first, so that the second wait catches the
        // start of a new one.
        Until(v, b => !b.playerTeam.status.currentConditionFlag.Has(Condition.Damage));
        Until(v, b => b.playerTeam.status.currentConditionFlag.Has(Condition.Damage));
    }
}
