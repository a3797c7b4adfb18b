using Vortan.Battle.Actions;
using Vortan.Content.Motions;
using Vortan.Engine.Drawing;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Battle;

// What players wait for. A great art gathers, shows the fighter's face, and ends in his own way; then the opponent flies.
public sealed partial class FighterActions
{
    /// <summary>Frames in which nobody but the fighter is seen.</summary>
    private const int CloseUp = 48;

    /// <summary>Metres at which the cameras of the finales expect the opponent.</summary>
    private const float Apart = 3.8f;

    /// <summary>Shares of a finale's damage: what leads up to the last hit, and that one.</summary>
    private const float Before = .6f,
        Last = .4f;

    /// <summary>Frames after the last cut in which both are still in one picture.</summary>
    private const int RushSeen = 8;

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
            .Sound(0, 9)
            .Voice(Hit, Charge)
            .Effect(0, Start, Element, Node.b_C_Pelvis, attached: true)
            .Effect(Hit, Start, "Gather", Node.h_R_Middle1, attached: true)
            .Effect(Hit, Start, "GreatAura", Node.b_C_Pelvis, attached: true)
            .Flames(Hit, Start + 60, Light)
            .Storm(Hit, Start, 40)
            .WhenHit(
                Hit,
                Start,
                show =>
                    show.Undisturbed(Hit, Start)
                        .Face(Hit, Start, Apart)
                        .Camera("SpecialArtsCamera", Hit, Start, cuts: true, alone: true)
                        .Frame(Hit, Start, Color.Hex(Night))
            );
        var end = Finale(action, Start, .8f);
        action.Darken(Hit, end + 24, .9f, Night).Script(Hit, end + 20, new DisableAdjustDistance());
    }

    /// <summary>A stance that turns an attack against its sender: time holds its breath, and one cut answers.</summary>
    private void ExtraArts()
    {
        Action(23, "ExtraArts")
            .Motion("ExtraArts", toSeconds: .58f, frames: 45, head: 3)
            .Motion("ExtraArts", at: 45, fromSeconds: .58f)
            .Effect(0, 45, Element, Node.b_C_Pelvis, attached: true)
            .Sound(0, 9)
            .Voice(4, Guard)
            .Flash(0, 45, 0x9FF6D8, .25f);
        // What was shot at him lies in his hand for a moment.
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
            .Sound(0, 9)
            .Sound(12, 22)
            .Voice(4, Guard)
            .Flash(10, 18, 0x9FF6D8, .5f);
        var blow = 14 + BlowOf("Attack3");
        var action = Action(24, "ExtraCounter")
            .Motion("AutoGuardSuccess", toSeconds: .11f, frames: 14, head: 1, tail: 0)
            .Motion("Attack3", at: 14, head: 2)
            .Label("Hit", 0, 1)
            .Script(0, blow + 4, new BlockTransitionPhase())
            .Thud(0, 6)
            .Voice(10, StrikeHeavy)
            .Effect(0, 1, "Guard_Hit", Node.b_C_Chest)
            .Flames(0, blow + 20, Light)
            .AfterImages(8, blow + 4)
            .Trail(14, blow + 8, Node.b_R_Foot)
            .Camera("Attack3Camera", 4, blow + 7, cuts: true)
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
            .Blow(blow, "DamageBlowFar", effect: "Hit_Heavy", sound: 12, voice: Fall)
            .Shake(blow, 16, 1.6f)
            // Also somebody who has shot from afar is reached.
            .Go(8, blow - 2, [(0, 0, 0), (1, 8, 0)])
            .Script(blow - 2, blow + 20, new DisableAdjustDistance());
        Answer(action, blow);
    }

    /// <summary>Everybody answers in the way of his great art, in the time of one blow.</summary>
    private void Answer(ActionBuilder action, int blow)
    {
        switch (design.Temper.Finale)
        {
            case Motions.Finale.Quake:
                action.EffectOnOpponent(blow, blow + 1, "Crater").Thud(blow, 15);
                for (var i = 0; i < 4; i++)
                    action.Effect(blow + i * 2, blow + i * 2 + 1, "Spike").Offset(i % 2 == 0 ? .3f : -.3f, 0, 1 + i * .5f);
                break;
            case Motions.Finale.Bloom:
                action.Effect(2, blow, "Petals", Node.b_C_Chest, attached: true).EffectOnOpponent(blow, blow + 1, "Blast", Node.b_C_Chest);
                break;
            case Motions.Finale.Meteor:
                action
                    .Go(12, blow + 8, [(0, 0, 0), (.4f, 0, .9f), (.7f, 0, .7f), (1, 0, 0)])
                    .Effect(12, 13, "DustBig")
                    .EffectOnOpponent(blow, blow + 1, "MuzzleBig", Node.b_C_Chest);
                break;
            case Motions.Finale.Rush:
                action
                    .Script(9, blow - 4, new HideCharacter())
                    .Effect(8, 9, "Vanish", Node.b_C_Chest)
                    .Effect(blow - 4, blow - 3, "Vanish", Node.b_C_Chest)
                    .Sound(8, 16);
                for (var i = 0; i < 3; i++)
                    action.EffectOnOpponent(blow - 6 + i * 3, blow - 5 + i * 3, "Slash", Node.b_C_Chest);
                break;
            default:
                action.EffectOnOpponent(blow, blow + 1, "SlashHuge", Node.b_C_Chest);
                break;
        }
    }

    private void UltimateArts()
    {
        const int Hit = 2 * Phase;
        var action = Action(25, "UltimateArts")
            .Motion("Charge", toSeconds: Hit / 60f, head: 3, tail: 0)
            .HitsFrom(Hit)
            .Effect(0, Hit, Element, Node.b_C_Pelvis, attached: true)
            .Sound(0, 9);
        Climax(action, Hit, .9f);
    }

    /// <summary>The face of somebody who gives everything, and his finale at its greatest.</summary>
    private void Climax(ActionBuilder action, int at, float power)
    {
        var start = at + CloseUp + 12;
        action
            .Motion("UltimateOpening", at: at, toSeconds: (start - at) / 60f, head: 0, tail: 0)
            .Sound(at, 9)
            .Voice(at + 8, Charge)
            .Effect(at, start, Element, Node.b_C_Pelvis, attached: true)
            .Effect(at, start, "Gather", Node.b_C_Chest, attached: true)
            .Effect(at, start, "GreatAura", Node.b_C_Pelvis, attached: true)
            .Flames(at, start + 70, Light)
            .Storm(at, start, 0)
            .WhenHit(
                at,
                start,
                show =>
                    show.Undisturbed(at, start)
                        .Face(at, start, Apart)
                        .Camera("UltimateArtsCamera", at, start, cuts: true, alone: true)
                        .Frame(at, start, Color.Hex(Night), 1)
                        .Blur(at, start, 14)
            );
        var end = Finale(action, start, power);
        action
            .WhenHit(end - 2, end + 2, show => show.EffectOnOpponent(end, end + 1, "Pillar").EffectOnOpponent(end, end + 1, "Crater"))
            .Shake(end, 40, 2.2f)
            .Darken(at, end + 24, 1, Night)
            .Slow(end - 3, end + 3, .3f)
            .Script(at, end + 20, new DisableAdjustDistance())
            .Script(at, end + 20, new SetMytharicFinishSection());
    }

    /// <param name="power">Share of the art's damage that it brings.</param>
    /// <returns>The frame of its last hit.</returns>
    private int Finale(ActionBuilder action, int at, float power)
    {
        var blow = at + (int)MathF.Round(motions["Finale"].Blows.Last() * 60);
        action.Motion("Finale", at: at, head: 2).Voice(blow - 3, StrikeHeavy);
        var end = design.Temper.Finale switch
        {
            Motions.Finale.Quake => Quake(action, at, blow, power),
            Motions.Finale.Bloom => Bloom(action, at, blow, power),
            Motions.Finale.Meteor => Meteor(action, at, blow, power),
            Motions.Finale.Rush => Rush(action, at, blow, power),
            _ => Stream(action, at, blow, power),
        };
        // Who cuts has turned his back, and is seen beside the one whom he strikes.
        var (film, from) = design.Temper.Finale == Motions.Finale.Rush ? ("RushBurstCamera", end + RushSeen) : ("ImpactCamera", end + 2);
        action.WhenHit(at, end + 38, show => show.Undisturbed(at, end + 38, withHealth: true));
        action.UnlessWon(from, end + 38, show => show.Camera(film, from, end + 38, cuts: true));
        return end;
    }

    /// <summary>Energy from both hands: first his face in its light, then the one who stands in it.</summary>
    private static int Stream(ActionBuilder action, int at, int blow, float power)
    {
        var end = blow + 48;
        action
            .Effect(blow, blow + 1, "MuzzleBig", Node.h_R_Middle1)
            .Sound(blow, 5)
            .Shake(blow, end - blow, 1.1f)
            .Shot(
                blow + 1,
                end + 22,
                "BeamHead",
                "DamageHF",
                power * Before / 6,
                count: 7,
                between: .08f,
                beam: "Beam",
                last: "DamageBlowFar",
                lastShare: power * Last,
                explosion: "BlastHuge"
            )
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("StreamCamera", at, blow + 8, cuts: true, alone: true)
                        .Camera("HitCamera", blow + 8, blow + 30, cuts: true)
                        .Camera("StruckCamera", blow + 30, end + 2, cuts: true)
            );
        return end;
    }

    /// <summary>Down from above with the whole weight; the ground carries the blow on.</summary>
    private static int Quake(ActionBuilder action, int at, int blow, float power)
    {
        var end = blow + 42;
        action
            .Go(at + 8, blow, [(0, 0, 0), (.35f, 0, 1.9f), (.8f, 0, 2.1f), (1, 0, 0)])
            .Effect(at + 8, at + 9, "DustBig")
            .Sound(at + 8, 18)
            .Effect(blow, blow + 1, "Crater")
            .Offset(0, .1f, .7f)
            .Sound(blow, 21)
            .Shake(blow, end - blow, 1.5f)
            .Blow(blow + 18, "DamageHF", power * Before / 5, "Hit_Energy", 11, Hurt, count: 5, between: .06f)
            .Blow(end, "DamageBlowFar", power * Last, "Hit_Energy", 12, Fall)
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("QuakeCamera", at, blow + 3, cuts: true, alone: true)
                        .Camera("HitCamera", blow + 3, blow + 24, cuts: true)
                        .Camera("StruckCamera", blow + 24, end + 2, cuts: true)
                        .EffectOnOpponent(end, end + 1, "Pillar")
            );
        for (var i = 0; i < 5; i++)
            action
                .Effect(blow + 5 + i * 3, blow + 6 + i * 3, "Spike")
                .Offset(i % 2 == 0 ? .22f : -.22f, 0, 1.1f + i * .62f)
                .Thud(blow + 5 + i * 3, 14);
        return end;
    }

    /// <summary>Shots that open around the fighter like a flower, and close around the opponent.</summary>
    private static int Bloom(ActionBuilder action, int at, int blow, float power)
    {
        const int Petals = 7;
        var end = blow + 22;
        action
            .Effect(at + 6, blow, "Petals", Node.b_C_Chest, attached: true)
            .Sound(at + 6, 22)
            .Sound(blow, 4)
            .Effect(blow, blow + 1, "Muzzle", Node.h_R_Middle1);
        for (var i = 0; i < Petals; i++)
        {
            var (sin, cos) = MathF.SinCos((i + .5f) * MathF.PI / Petals);
            action.Shot(
                blow + 1,
                blow + 60,
                "ShotBig",
                i % 2 == 0 ? "DamageHF" : "DamageBF",
                power * Before / Petals,
                bow: new(cos * 2.6f, .2f + sin * 2.1f, 0),
                voice: Hurt
            );
        }
        action
            .Shot(blow + 12, blow + 70, "ShotBig", "DamageBlowFar", power * Last, voice: Fall, explosion: "BlastHuge")
            .Shake(end, 30, 1.5f)
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("BloomCamera", at, blow - 4, cuts: true, alone: true)
                        .Camera("HitCamera", blow - 4, blow + 6, cuts: true)
                        .Camera("StruckCamera", blow + 6, end + 2, cuts: true)
                        .Slow(blow + 1, blow + 6, .2f)
            );
        return end;
    }

    /// <summary>High above the ring somebody lifts a sun, and lets it fall.</summary>
    private int Meteor(ActionBuilder action, int at, int blow, float power)
    {
        var end = blow + 38;
        action
            .Go(at + 6, end + 20, [(0, 0, 0), (.18f, 0, 2.9f), (.55f, 0, 3.2f), (.85f, 0, 2.9f), (1, 0, 0)])
            .Effect(at + 6, at + 7, "DustBig")
            .Sound(at + 6, 18)
            .Effect(at + 14, blow, "Sun", Node.b_C_Base, attached: true)
            .Offset(0, 2.9f * design.Proportions.Height, -.1f)
            .Sound(at + 14, 9)
            .Sound(blow, 5)
            .Shake(blow + 10, 50, 1.6f)
            .Shot(
                blow + 1,
                end + 24,
                "ShotHuge",
                "DamageHF",
                power * Before / 5,
                count: 6,
                between: .06f,
                last: "DamageBlowFar",
                lastShare: power * Last,
                explosion: "BlastHuge"
            )
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("MeteorCamera", at, blow, cuts: true, alone: true)
                        .Camera("MeteorFallCamera", blow, blow + 10, cuts: true)
                        .Camera("StruckCamera", blow + 10, end + 2, cuts: true)
                        .Slow(blow + 2, blow + 9, .28f)
            );
        return end;
    }

    /// <summary>Gone; cuts from everywhere; and he stands there with his back turned before the other one knows.</summary>
    private static int Rush(ActionBuilder action, int at, int blow, float power)
    {
        const int Cuts = 5;
        var end = blow + 26;
        action
            .Script(at, blow - 2, new HideCharacter())
            .Script(at, end + 39, new HomingCut())
            .Sound(at, 16)
            .Effect(blow - 2, blow - 1, "Vanish", Node.b_C_Chest)
            .Sound(blow, 1);
        for (var i = 0; i < Cuts; i++)
            action
                .Blow(at + 8 + i * 4, i % 2 == 0 ? "DamageHL" : "DamageHR", power * Before / Cuts, "Slash", 10, Hurt)
                .Sound(at + 6 + i * 4, 2);
        action
            .Blow(end, "DamageBlowFar", power * Last, "Blast", 12, Fall)
            .Sound(end, 21)
            .Shake(end, 30, 1.6f)
            .WhenHit(
                at,
                end + 2,
                show =>
                    show.Camera("RushCamera", at, blow - 2, cuts: true)
                        .Camera("RushEndCamera", blow - 2, end + RushSeen, cuts: true)
                        .TurnBack(blow - 2, end - 1, 1.4f)
                        .Slow(blow, blow + 10, .45f)
                        .EffectOnOpponent(end - 4, end - 3, "SlashHuge", Node.b_C_Chest)
            );
        return end;
    }

    private void GreatReactions()
    {
        Action(67, "DamageLaunch")
            .Motion("BlownAway", frames: 150, head: 1, tail: 0)
            .Go(0, 80, [(0, 0, 0), (.12f, -.3f, .9f), (.45f, -.4f, 1.5f), (1, -.5f, 1.25f)])
            .Flash(0, 2, 0xFFFFFF, .8f)
            .Trail(1, 30, Node.b_C_Chest, "TrailLong");
        Action(66, "DamageBlowFar")
            .Motion("DamageBlow", frames: 62, head: 1, tail: 0)
            .Motion("GetUp", at: 62, frames: 26, head: 2)
            .Go(0, 40, [(0, 0, 0), (.3f, -1.1f, 1.6f), (.65f, -1.9f, 1.4f), (1, -2.2f, 0)])
            // Time runs slowly then: longer or brighter, and he would be a ghost.
            .Flash(0, 2, 0xFFFFFF, .2f)
            .Trail(1, 24, Node.b_C_Chest, "TrailLong")
            .Effect(42, 43, "DustBig")
            .Thud(41, 14);
        // Whoever falls last is looked at until he has come to himself.
        const int Counted = 160,
            Felled = 12;
        Action(71, "FinishDie")
            .Motion("FinishDie", toSeconds: Counted / 60f, head: 1, tail: 0)
            .Script(0, Counted, new HomingCut())
            .Script(4, 5, new StartRisingKo())
            .Label("BlowOff", 4, 5)
            .Go(0, 70, [(0, 0, 0), (.35f, -1.3f, 1.5f), (.7f, -2.4f, 1.2f), (1, -3, 0)])
            .Flash(0, 3, 0xFFFFFF, .2f)
            .Voice(0, Fall)
            .Effect(70, 71, "DustBig")
            .Thud(70, 15)
            .Shake(70, 16, 1)
            // First one sees who has struck him.
            .Camera("FinishDieCamera", Felled, Counted, fromSeconds: Felled / 60f, cuts: true, alone: true)
            // The day stays bright: only the corners lead the eye to him.
            .Frame(0, Counted, Color.Hex(Night), .25f)
            .Trail(4, 70, Node.b_C_Chest, "TrailLong");
    }
}
