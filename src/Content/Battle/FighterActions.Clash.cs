using Vortan.Battle.Actions;
using static Vortan.Content.Battle.Calls;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Battle;

// Two arts meet, and both push. The player's fighter leads the picture; its length isn't known before.
public sealed partial class FighterActions
{
    /// <summary>Longer than players may take.</summary>
    private const int Endless = 1200;

    /// <summary>Metres between two who push with their fists.</summary>
    private const float Fists = 1.66f;

    /// <summary>Metres between two whose streams meet: the picture is narrow, and further apart both would be small.</summary>
    private const float Streams = 2.7f;

    /// <summary>Both have been seen; from now on it matters how hard it is.</summary>
    private const int Straining = 64;

    private void Clashes()
    {
        var meet = BlowOf("Clash");
        foreach (var (id, name, isFirst) in new[] { (102, "DokabakiStartA", true), (103, "DokabakiStartB", false) })
        {
            var push = Push(id, name, "Clash", meet, "Clash")
                .Trail(0, meet + 4, Node.b_R_Hand)
                .Effect(meet, Endless, "Sparks", Node.b_R_Hand, attached: true)
                .Sound(0, FighterCues.Dash);
            if (isFirst)
                Lead(push.Face(0, 1, Fists), "ClashCamera").Effect(meet, meet + 1, "Clash", Node.b_R_Hand).Sound(meet, FighterCues.Clash);
        }
        // The gauge stands: now both push as hard as they can.
        foreach (var (id, name, isFirst) in new[] { (105, "DokabakiA", true), (106, "DokabakiB", false) })
        {
            var push = Push(id, name, "Clash", meet, "Clash", from: meet)
                .Effect(0, Endless, "Sparks", Node.b_R_Hand, attached: true)
                .Effect(0, 1, "MuzzleBig", Node.b_R_Hand)
                .Voice(0, StrikeHeavy);
            if (isFirst)
                Lead(push, "ClashCamera", fromSeconds: 1).Sound(0, FighterCues.Finisher);
        }
        var blast = BlowOf("ShotArts", motions["ShotArts"].Blows.Count() - 1) - Phase;
        // The face for a moment, then both fighters again.
        const int Both = Straining + 50;
        var stream = Push(104, "DokabakiShot", "ShotArts", blast, "MuzzleBig", from: 0, skip: Phase)
            .Effect(blast, Endless, "Surge", Node.h_R_Middle1)
            .Sound(blast, FighterCues.Beam)
            .Voice(blast - 4, ShotCall);
        stream.Face(0, 1, Streams).OnlyFor(TimelineKey.OperatableSide.PlayerOnly);
        Lead(stream, "BeamClashCamera", until: Straining)
            .Camera("StrainCamera", Straining, Both)
            .OnlyFor(TimelineKey.OperatableSide.PlayerOnly)
            .Alone(Straining, Both)
            .OnlyFor(TimelineKey.OperatableSide.PlayerOnly)
            .Camera("BeamClashCamera", Both, Endless, fromSeconds: 1)
            .OnlyFor(TimelineKey.OperatableSide.PlayerOnly);

        var blow = BlowOf("Attack3");
        Action(107, "DokabakiAttackWin")
            .Face(0, 1, Fists)
            .Motion("Attack3", head: 2)
            .Trail(0, blow + 8, Node.b_R_Foot)
            .Voice(0, StrikeHeavy)
            .Sound(blow - 3, FighterCues.StrikeHeavy)
            .Flames(0, blow + 20, Light)
            .Slow(blow, blow + 8, .3f)
            .Blow(blow, "DamageBlowFar", effect: "Hit_Heavy", sound: CommonCues.HitHeavy, voice: Fall)
            .Effect(blow, blow + 1, "DustBig")
            .Shake(blow, 20, 2)
            .Camera("KnockCamera", 0, blow + 20)
            .Darken(0, blow + 20, .5f, Night);
        Action(108, "DmgSkillDokabakiAttack").Motion("DamageBF", head: 2);
        // The winner's face was seen already, so the picture follows the loser.
        const int CarriedAway = 26,
            Over = 62;
        Action(109, "DokabakiShotWin")
            .Face(0, 1, Apart)
            .Motion("ShotArts", fromSeconds: (blast + Phase) / 60f, head: 1)
            .Effect(0, 1, "MuzzleBig", Node.h_R_Middle1)
            .Sound(0, FighterCues.Beam)
            .Voice(0, StrikeHeavy)
            .Flames(0, 50, Light)
            .Shot(
                1,
                60,
                "BeamHead",
                "DamageHF",
                .12f,
                count: 5,
                between: .08f,
                beam: "Beam",
                last: "DamageBlowFar",
                lastShare: .5f,
                explosion: "BlastHuge"
            )
            .Shake(0, 40, 1.6f)
            // The counted blows would push the loser out of the picture, and so would the distance that the rules want.
            .Script(0, Over, new DisableAdjustDistance())
            .Script(0, CarriedAway, new KeepOpponentNear { metres = Apart })
            .Camera("StruckCamera", 0, CarriedAway)
            .UnlessWon(
                CarriedAway,
                Over,
                static show =>
                    show.Script(CarriedAway, Over, new KeepOpponentNear { metres = Apart + 1 }).Camera("ImpactCamera", CarriedAway, Over)
            )
            .Darken(0, Over, .9f, Night)
            .Lasts(Over);
        Action(124, "DokabakiShotLose").Motion("AutoGuardSuccess", frames: 50, head: 2);
    }

    /// <summary>A blow that stays where it has met the other one.</summary>
    /// <param name="skip">Frames of the clip that are over when it begins.</param>
    private ActionBuilder Push(int id, string name, string clip, int meet, string flash, int from = 0, int skip = 0)
    {
        var (held, start) = ((meet + skip) / 60f, from == 0 ? meet + 2 : 0);
        var action = Action(id, name).Script(0, Endless, new DisableAdjustDistance()).Flames(start, Endless, Light);
        if (from == 0)
            action
                .Motion(clip, fromSeconds: skip / 60f, toSeconds: held + .03f, head: 1, tail: 0)
                .Effect(meet, meet + 1, flash, Node.b_R_Hand);
        return action.Motion(
            clip,
            at: start,
            fromSeconds: held + .03f,
            toSeconds: held + .06f,
            frames: Endless - start,
            head: from == 0 ? 0 : 2,
            tail: 0
        );
    }

    private ActionBuilder Lead(ActionBuilder push, string camera, float fromSeconds = 0, int until = Endless) =>
        push.Shake(0, Endless, .5f)
            .OnlyFor(TimelineKey.OperatableSide.PlayerOnly)
            .Darken(0, Endless, .6f, Night)
            .OnlyFor(TimelineKey.OperatableSide.PlayerOnly)
            .Camera(camera, 0, until, fromSeconds)
            .OnlyFor(TimelineKey.OperatableSide.PlayerOnly);
}
