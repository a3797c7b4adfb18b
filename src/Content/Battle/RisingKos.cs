/*
 * Builds the battle actions for a Finisher that ends in the sky, and maps the final's stage to
 * them. The two uppercuts differ in their lead-in: one gathers for 18 frames first, the other
 * strikes at once. Both name "DamageSky" in their blow, which is the name of the action that
 * Reaction builds, so the three belong together and a rename must reach them all. Times are in
 * frames, mostly set off from the frame of the blow.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Setting;
using Vortan.Content.Motions;
using static Vortan.Content.Battle.Calls;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Battle;

/// <summary>Stages where a Finisher ends in the sky: a last uppercut, and the opponent is a star for a moment.</summary>
public static class RisingKos
{
    /// <summary>The place of the final.</summary>
    private const int FinalRing = 3;

    /// <summary>
    /// FinalRing is the only stage with an entry. The document carries the reaction beside the two
    /// blows that name it.
    /// </summary>
    public static readonly RisingKoParams All = new()
    {
        stages = new()
        {
            [FinalRing] = new()
            {
                actionType = RisingKoParam.ActionType.Sky,
                kelvoDocuments = [DocumentHolder.Of(new DocumentRoot { actions = [Uppercut(), TeamUppercut(), Reaction()] })],
            },
        },
    };

    /// <summary>Every body plays it, so it uses only motions that all have.</summary>
    private static ActionBuilder Action(int id, string name) =>
        new(id, name, MotionLibrary.For(Temper.Steady).ToDictionary(static motion => motion.Name));

    /// <summary>
    /// Its id and name differ from the team's version, but the blow leads to the same reaction.
    /// </summary>
    private static Vortan.Battle.Actions.Action Uppercut()
    {
        // Voice, sound, slow motion and script are set off from Blow, here at frames 24, 27, 28 to
        // 34 and 36, so they move with it.
        const int Blow = 30,
            End = 130;
        // Attack2 starts at frame 18, when the 18 frames of Charge end, so the blow at 30 falls 12
        // frames into it. Moving Blow alone would part the hit from the swing.
        return Action(200, "ComboModeOffenseBlowSky")
            .Face(0, 2, 1.3f)
            .Motion("Charge", frames: 18, head: 1, tail: 0)
            .Effect(0, 18, "Gather", Node.b_C_Chest, attached: true)
            .Label("Blow", 18, 19)
            .Motion("Attack2", at: 18, head: 1)
            .Voice(Blow - 6, StrikeHeavy)
            .Sound(Blow - 3, FighterCues.StrikeHeavy)
            .Trail(18, Blow + 20, Node.b_R_Hand)
            .Blow(Blow, "DamageSky", 1, "Hit_Heavy", CommonCues.HitHeavy, Fall)
            .Effect(Blow, Blow + 1, "DustBig")
            .Shake(Blow, 30, 2.2f)
            .Slow(Blow - 2, Blow + 4, .3f)
            .Script(Blow + 6, Blow + 7, new RisingRushDamageResult())
            .Lasts(End)
            .Build();
    }

    /// <summary>After the blast of the whole team, the leader strikes without gathering again.</summary>
    private static Vortan.Battle.Actions.Action TeamUppercut()
    {
        // Both are 18 less than in Uppercut, because the gathering is left out: the blow still
        // falls 12 frames into Attack2, and 100 frames still follow it.
        const int Blow = 12,
            End = 112;
        // The builder stays open here, because the craters are still to be added.
        var action = Action(202, "ComboModeOffenseBlowSkyMulti")
            .Face(0, 2, 1.3f)
            .Motion("Attack2", head: 1)
            .Voice(Blow - 6, StrikeHeavy)
            .Sound(Blow - 3, FighterCues.StrikeHeavy)
            .Trail(0, Blow + 20, Node.b_R_Hand)
            .Blow(Blow, "DamageSky", 1, "Hit_Heavy", CommonCues.HitHeavy, Fall)
            .Shake(Blow, 30, 2.4f)
            .Slow(Blow - 2, Blow + 4, .3f)
            .Script(Blow + 6, Blow + 7, new RisingRushDamageResult())
            .Lasts(End);
        // Must come before Build, and takes the same Blow so that the craters appear with the hit.
        FighterActions.Craters(action, Blow);
        return action.Build();
    }

    /// <summary>
    /// Its name must stay "DamageSky", or the blows of both uppercuts would name another action.
    /// </summary>
    private static Vortan.Battle.Actions.Action Reaction()
    {
        // The trail pauses from Gone to Back, 48 frames, while the opponent is a star.
        const int Gone = 26,
            Back = 74,
            Landed = 92;
        // The first numbers in Go are shares of the flight: .28 of 92 frames is about 26, Gone,
        // and .8 is about 74, Back. They don't follow the constants, so change both together.
        // After landing, DamageBlow fills frames 92 to 122, where GetUp takes over.
        return Action(201, "DamageSky")
            .Motion("Adrift", frames: Landed, toSeconds: Landed / 60f, head: 1, tail: 0)
            .Go(0, Landed, [(0, 0, 0), (.28f, -1, 9), (.8f, -1.6f, 9), (1, -1.8f, 0)])
            .Trail(0, Gone, Node.b_C_Chest, "TrailLong")
            .Effect(Gone, Gone + 1, "MuzzleBig", Node.b_C_Chest)
            .Trail(Back, Landed, Node.b_C_Chest, "TrailLong")
            .Effect(Landed, Landed + 1, "DustBig")
            .Thud(Landed, CommonCues.WallBreak)
            .Motion("DamageBlow", at: Landed, fromSeconds: .5f, frames: 30, head: 0, tail: 0)
            .Motion("GetUp", at: Landed + 30, frames: 30, head: 2)
            .Build();
    }
}
