using Vortan.Battle.Actions;
using Vortan.Content.Finales;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using static Vortan.Content.Battle.Calls;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Battle;

// What players wait for. A great art gathers, shows the fighter's face, and ends in the fighter's own way; then the opponent flies.
public sealed partial class FighterActions
{
    /// <summary>Frames that show the fighter alone.</summary>
    private const int CloseUp = 48;

    /// <summary>The frame from which the camera follows the falling fighter to the place of landing.</summary>
    private const int Felled = 4;

    /// <summary>Frames after the last hit up to which the fighter is looked at.</summary>
    private const int LookedAt = 58;

    /// <summary>Frames in which the film of the last fall shows the loser.</summary>
    private const int Counted = 160;

    private const float Apart = Finale.Apart;

    private Color Light =>
        Color.Hex(
            design.Attribute switch
            {
                "RED" => 0xFF5A4A,
                "YEL" => 0xFFC21A,
                "PUR" => 0xB161FF,
                "GRN" => 0x24C274,
                "BLU" => 0x2F9BFF,
                "LGT" => 0xFFD97A,
                _ => 0x8A6CF0,
            }
        );

    /// <summary>The colour of the world while the fighter's element rules it.</summary>
    private uint Night =>
        design.Attribute switch
        {
            "RED" => 0x5A1E5C,
            "YEL" => 0x4E3690,
            "PUR" => 0x34208C,
            "GRN" => 0x14406E,
            "BLU" => 0x1A3A9C,
            "LGT" => 0x5A3A9C,
            _ => 0x221A5A,
        };

    private string Element => $"Element_{design.Attribute}";

    private void SpecialArts()
    {
        const int Hit = 2 * Phase,
            Start = Hit + CloseUp;
        var action = Action(22, "SpecialArts")
            .Motion("SpecialArts", toSeconds: Hit / 60f, head: 3, tail: 0)
            .HitsFrom(Hit)
            .Motion("SpecialOpening", at: Hit, toSeconds: CloseUp / 60f, head: 0, tail: 0)
            .Sound(0, FighterCues.GatherLong)
            .Voice(Hit, Charge)
            .Effect(0, Start, Element, Node.b_C_Pelvis, attached: true)
            .Effect(Hit, Start, "Gather", Node.h_R_Middle1, attached: true)
            .Effect(Hit, Start, "GreatAura", Node.b_C_Pelvis, attached: true)
            .Flames(Hit, Start + 60, Light)
            // From the hands below the face, and up with the blast.
            .Light(
                Hit,
                Start,
                Light,
                add: new(new(0, 0), new(.4f, .3f), new(.7f, .35f), new(1, .15f)),
                turn: new(new(0, 135), new(.7f, 135), new(1, 20))
            )
            .Storm(Hit, Start, 40)
            .WhenHit(
                Hit,
                Start,
                show =>
                    show.Undisturbed(Hit, Start)
                        .Face(Hit, Start, Apart)
                        .Camera("SpecialArtsCamera", Hit, Start, alone: true)
                        .Frame(Hit, Start, Color.Hex(Night))
            );
        var end = End(action, Start, .8f, isGreatest: false);
        action.Darken(Hit, end + 24, .9f, Night).Script(Hit, end + 20, new DisableAdjustDistance());
        if (design.Name == "Sela")
            SpecialAgain();
    }

    /// <summary>Sela's second blow: she runs after the opponent, who still flies.</summary>
    private void SpecialAgain()
    {
        var blow = 14 + BlowOf("Attack3");
        var action = Action(312, "SpecialAgain")
            .Motion("FrontStep", toSeconds: .14f, frames: 14, head: 1, tail: 0)
            .Motion("Attack3", at: 14, head: 2)
            .Label("Hit", 0, 1)
            .Flames(0, blow + 20, Light)
            .AfterImages(0, blow + 4)
            .Sound(0, FighterCues.Dash)
            .Voice(blow - 4, StrikeHeavy)
            .Trail(14, blow + 8, Node.b_R_Foot)
            .Darken(0, blow + 12, .9f, Night)
            .Blow(blow, "DamageBlowFar", effect: "Hit_Heavy", sound: CommonCues.HitHeavy, voice: Fall)
            .Shake(blow, 16, 1.6f)
            .Go(2, blow - 2, [(0, 0, 0), (1, 8, 0)])
            .Script(0, blow + 20, new DisableAdjustDistance());
        design.Temper.Finale.Answer(action, blow);
    }

    /// <summary>Straw Sam's extra art: the body shakes and glows for three phases, then explodes.</summary>
    private void GoOff()
    {
        const int Hit = 3 * Phase,
            Bang = Hit + 4,
            // The blow knocks Straw Sam out, which ends the action: the explosion must be seen before.
            Falls = Bang + 6;
        Action(23, "ExtraArts")
            .Motion("DmgStatusParalyze", frames: Bang, head: 3, tail: 0)
            .HitsFrom(Hit)
            .Effect(0, Bang, "Sparks", Node.b_C_Chest, attached: true)
            .Effect(Phase, Bang, "Gather", Node.b_C_Chest, attached: true)
            .Flash(0, Phase, 0xFF7A3A, .25f)
            .Flash(Phase, 2 * Phase, 0xFF7A3A, .5f)
            .Flash(2 * Phase, Bang, 0xFF7A3A, .8f)
            .Sound(0, FighterCues.GatherLong)
            .Effect(Bang, Bang + 1, "Blast", Node.b_C_Chest)
            .Effect(Bang, Bang + 1, "Burst_E8C860", Node.b_C_Chest)
            .Effect(Bang, Bang + 1, "DustBig")
            .Thud(Bang, CommonCues.WallBreak)
            .Shake(Bang, 24, 2)
            .Blow(Falls, "DamageBlowFar", effect: "Hit_Heavy", sound: CommonCues.HitHeavy, voice: Fall)
            .Lasts(Falls + 20);
    }

    /// <summary>The light of Tansy's lamp or Brill's wave runs over the ground to the opponent.</summary>
    private void SendWave()
    {
        const int Sent = 2 * Phase + 2,
            Arrives = Sent + 12;
        Action(23, "ExtraArts")
            .Motion("MainAbility", head: 3)
            .HitsFrom(2 * Phase)
            .Effect(0, Sent, "Gather", Node.h_R_Middle1, attached: true)
            .Sound(0, FighterCues.Gather)
            .Voice(Sent - 4, ShotCall)
            // Early enough to come in the same phase on two machines, of which one may wait for the other.
            .Script(8, 9, new InvokeAbility())
            .Script(Sent, Sent + 40, new GenerateAreaEffect { effect = design.Attribute == "BLU" ? "Breaker" : "Shine" })
            .Sound(Sent, FighterCues.ShotBig)
            .Blow(Arrives, "DamageBlow", effect: "Hit_Energy", sound: CommonCues.HitEnergy, voice: Fall)
            .Shake(Arrives, 14, .8f);
    }

    /// <summary>A stance that turns an attack against its sender: time holds its breath, and one cut answers.</summary>
    private void ExtraArts()
    {
        if (design.Name == "StrawSam")
        {
            GoOff();
            return;
        }
        if (FighterSequences.SendsWave(design.Name))
        {
            SendWave();
            return;
        }
        Action(23, "ExtraArts")
            .Motion("ExtraArts", toSeconds: .58f, frames: 45, head: 3)
            .Motion("ExtraArts", at: 45, fromSeconds: .58f)
            .Effect(0, 45, Element, Node.b_C_Pelvis, attached: true)
            .Sound(0, FighterCues.Gather)
            .Voice(4, Guard)
            .Flash(0, 45, 0x9FF6D8, .25f)
            // Early enough to come in the same phase on two machines, of which one may wait for the other.
            .Script(8, 9, new InvokeAbility());
        // The caught shot lies in the hand for a moment.
        Action(26, "ExtraAbsorb")
            .Motion("Charge", head: 2)
            .Script(
                0,
                14,
                new GenerateOpponentShotEffect
                {
                    launcherNode = Node.h_R_Middle1,
                    positionParentNode = Node.h_R_Middle1,
                    stopImmediately = true,
                }
            )
            .Effect(0, 30, "Gather", Node.b_C_Chest, attached: true)
            .Effect(8, 44, "Aura", Node.b_C_Pelvis, attached: true)
            .Flames(0, 44, Light)
            .Sound(0, FighterCues.Gather)
            .Sound(12, FighterCues.Heal)
            .Voice(4, Guard)
            .Flash(10, 18, 0x9FF6D8, .5f);
        var blow = 14 + BlowOf("Attack3");
        var action = Action(24, "ExtraCounter")
            .Motion("AutoGuardSuccess", toSeconds: .11f, frames: 14, head: 1, tail: 0)
            .Motion("Attack3", at: 14, head: 2)
            .Label("Hit", 0, 1)
            .Script(0, 10, new PauseEnemyOnly())
            .Script(0, blow + 4, new BlockTransitionPhase())
            .Thud(0, CommonCues.Guard)
            .Voice(10, StrikeHeavy)
            .Effect(0, 1, "Guard_Hit", Node.b_C_Chest)
            .Flames(0, blow + 20, Light)
            .AfterImages(8, blow + 4)
            .Trail(14, blow + 8, Node.b_R_Foot)
            .Camera("Attack3Camera", 4, blow + 7)
            .Undisturbed(4, blow + 7, withHealth: true)
            .Script(
                2,
                blow,
                new ShowOpponentOutline
                {
                    statusColor = Color.Hex(0x9FF6D8, .3f),
                    outlineColor = Light,
                    outlineWidth = 2.2f,
                    outlineBias = .08f,
                }
            )
            .Slow(2, 12, .3f)
            .Darken(0, blow + 12, .9f, 0x9FD8E0)
            .Frame(0, blow, Color.Hex(0x0C5A5A), .9f)
            .Blow(blow, "DamageBlowFar", effect: "Hit_Heavy", sound: CommonCues.HitHeavy, voice: Fall)
            .Shake(blow, 16, 1.6f)
            // Reaches opponents who shoot from afar, too.
            .Go(8, blow - 2, [(0, 0, 0), (1, 8, 0)])
            .Script(blow - 2, blow + 20, new DisableAdjustDistance());
        // The answer looks like the fighter's ultimate art, in the time of one blow.
        design.Temper.Finale.Answer(action, blow);
    }

    private void UltimateArts()
    {
        const int Hit = 2 * Phase;
        var action = Action(25, "UltimateArts")
            .Motion("Charge", toSeconds: Hit / 60f, head: 3, tail: 0)
            .HitsFrom(Hit)
            .Effect(0, Hit, Element, Node.b_C_Pelvis, attached: true)
            .Sound(0, FighterCues.Gather);
        Climax(action, Hit, .9f);
    }

    /// <summary>The fighter's face, then the finale at its greatest.</summary>
    private void Climax(ActionBuilder action, int at, float power)
    {
        var start = at + CloseUp + 12;
        action
            .Motion("UltimateOpening", at: at, toSeconds: (start - at) / 60f, head: 0, tail: 0)
            .Sound(at, FighterCues.GatherLong)
            .Voice(at + 8, Charge)
            .Effect(at, start, Element, Node.b_C_Pelvis, attached: true)
            .Script(
                at,
                start,
                new CreateCharacterModelEffect
                {
                    effect = "Shards",
                    launcherNode = Node.b_C_Base,
                    positionParentNode = Node.b_C_Base,
                    materialControlList = [new() { lightToonColor = Light, addBlendRateOffset = Curve.Linear(0, 0, 1, .5f) }],
                }
            )
            .Effect(at, start, "GreatAura", Node.b_C_Pelvis, attached: true)
            .Flames(at, start + 70, Light)
            .Storm(at, start, 0)
            .WhenHit(
                at,
                start,
                show =>
                    show.Undisturbed(at, start)
                        .Face(at, start, Apart)
                        .Camera("UltimateArtsCamera", at, start, alone: true)
                        .Frame(at, start, Color.Hex(Night), 1)
                        .Blur(at, start, 14)
            );
        var end = End(action, start, power, isGreatest: true, design.Temper.Climax);
        // Otherwise a waiting card cuts off the last look at the fighter. The shade's own key already holds the phase longer, and of
        // two such keys the first that ends would let the phase go on. It begins before the last blow, after which the art no longer
        // counts as a hit.
        if (!design.HasShade)
            action.WhenHit(end - 2, end + 27, show => show.Script(end - 2, end + 27, new BlockTransitionPhase()));
        action
            .WhenHit(end - 2, end + 2, show => show.EffectOnOpponent(end, end + 1, "Crater"))
            .Shake(end, 40, 2.2f)
            .Darken(at, end + 24, 1, Night)
            .Slow(end - 3, end + 3, .3f)
            .Script(at, end + 20, new DisableAdjustDistance())
            .Script(at, end + 20, new SetMytharicFinishSection())
            .Script(at + 4, at + 5, new InvokeAbility())
            .Script(end + 20, end + 21, new FlushPooledAbilityPopup());
        if (design.Temper.Climax?.Audience is { } audience)
            Bow(action, end, audience);
    }

    /// <summary>The art that has won the fight was triumph enough: the fighter bows to those who have heard it.</summary>
    private void Bow(ActionBuilder art, int end, string audience)
    {
        const string Name = "BowToAudience";
        // When the art's own section is over, and while it still holds the phase.
        const int Leads = 22,
            Fallen = Counted - Leads + 4,
            Over = Fallen + 88,
            // The result comes by then.
            Rest = Over + 240;
        art.LeadsTo(Name, end + Leads);
        Action(27, Name)
            .Motion("HomeIdle", frames: Fallen, toSeconds: 1, head: 8, tail: 0)
            .Motion(Name, at: Fallen, frames: Over - Fallen, head: 4, tail: 0)
            .Motion("HomeIdle", at: Over, frames: Rest - Over, toSeconds: 3, head: 12, tail: 0)
            .Thing(audience, Rest, [new(0, 0, 0, 2)], isSky: true)
            .Camera("DemoWinCamera", Fallen, Rest, fromSeconds: .6f, alone: true)
            .Voice(Fallen + 30, Cheer)
            .Script(Fallen + 16, Fallen + 17, new PlayResultAnnounce())
            .Script(0, Over, new BlockTransitionPhase())
            .Script(0, Rest, new SetMytharicFinishSection { skipWinnerDemo = true })
            .Script(0, Rest, new HomingCut());
    }

    /// <param name="power">Share of the art's damage that it brings.</param>
    /// <param name="climax">In place of the usual finale.</param>
    /// <returns>The frame of its last hit.</returns>
    private int End(ActionBuilder action, int at, float power, bool isGreatest, Finale? climax = null)
    {
        var (finale, body) = climax == null ? (design.Temper.Finale, "Finale") : (climax, "Climax");
        var blow = at + (int)MathF.Round(motions[body].Blows.Last() * 60);
        action.Voice(blow - 3, StrikeHeavy);
        var end = finale.Play(action, design, at, blow, power, isGreatest);
        finale.Leave(action, end);
        var (looks, until) = (end + Finale.LooksRound, end + LookedAt);
        var look = isGreatest ? "UltimateLook" : "SpecialLook";
        action
            .Motion(body, at: at, toSeconds: MathF.Min((looks - at) / 60f, motions[body].Length), head: 2)
            .Motion(look, at: looks, frames: until - looks, toSeconds: (until - looks) / 60f, head: 3, tail: 0);
        action.WhenHit(at, end, show => show.Script(at, end, new KeepOpponentNear { metres = Apart + finale.Drift }));
        var (film, from) = finale.Ending(end);
        // A film that has seen the last blow goes on: from its beginning it would jump.
        var seconds = action.LastFilm is var last && last.Clip == film ? last.Seconds : 0;
        action.HoldFilm(end + Felled + 2);
        action.WhenHit(at, end + Finale.Over, show => show.Undisturbed(at, end + Finale.Over, withHealth: true).Thud(end, ArtCues.Last));
        action.Prolong(end + Finale.Over, until);
        action.UnlessWon(from, until, show => show.Camera(film, from, looks, seconds).Camera("LookCamera", looks, until));
        return end;
    }

    private void GreatReactions()
    {
        Launched(67, "DamageLaunch", (0, 0, 0), (.12f, -.9f, 1), (.45f, -1.1f, 1.5f), (1, -1.15f, 1.25f));
        // This picture stays while the player chooses a card, so feet and fists must not cover each other or a face.
        Launched(79, "DamageRushed", (0, 0, 0), (.12f, -1.4f, 1.3f), (.45f, -2, 1.9f), (1, -2.2f, 1.7f));
        Action(66, "DamageBlowFar")
            .Motion("DamageBlow", frames: 62, head: 1, tail: 0)
            .Motion("GetUp", at: 62, frames: 26, head: 2)
            .Go(0, 40, [(0, 0, 0), (.3f, -1.1f, 1.6f), (.65f, -1.9f, 1.4f), (1, -2.2f, 0)])
            // Time runs slowly then: longer or brighter, it would look like a ghost.
            .Flash(0, 2, 0xFFFFFF, .2f)
            .Trail(1, 24, Node.b_C_Chest, "TrailLong")
            .Effect(42, 43, "DustBig")
            .Thud(41, CommonCues.KnockDown);
        // The camera stays on the fallen fighter until the recovery.
        Action(71, "FinishDie")
            .Motion("FinishDie", toSeconds: Counted / 60f, head: 1, tail: 0)
            .Script(0, Counted, new HomingCut())
            .Script(4, 5, new StartRisingKo())
            .Label("BlowOff", 4, 5)
            .Go(0, 70, [(0, 0, 0), (.35f, -1.3f, 1.5f), (.7f, -2.4f, 1.2f), (1, -3, 0)])
            .Flash(0, 3, 0xFFFFFF, .2f)
            .Voice(0, Fall)
            .Effect(70, 71, "DustBig")
            .Thud(70, CommonCues.WallBreak)
            .Shake(70, 16, 1)
            .Camera("FinishDieCamera", Felled, Counted, fromSeconds: Felled / 60f, alone: true)
            // The day stays bright: only the corners grow dark.
            .Frame(0, Counted, Color.Hex(Night), .25f)
            .Trail(4, 70, Node.b_C_Chest, "TrailLong");

        void Launched(int number, string name, params (float Share, float Front, float Up)[] way) =>
            Action(number, name)
                .Motion("Adrift", toSeconds: 2.5f, head: 1, tail: 0)
                .Go(0, 80, way)
                .Flash(0, 2, 0xFFFFFF, .3f)
                .Trail(1, 30, Node.b_C_Chest, "TrailLong");
    }
}
