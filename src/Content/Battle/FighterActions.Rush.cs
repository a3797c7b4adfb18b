/*
 * Builds the timed actions of the rising rush and of the card chain that follows it, each under a
 * fixed id and name, on a clock of 60 frames a second. RisingRush makes the opening that throws
 * the opponent up. ComboMode then makes the strikes, throws, shot, special, chase, escape and
 * finish. Blow frames are read from the films in motions, so sounds, shakes and cameras move with
 * the film, while constants give the run-ups and holds. The parts of the chain close with Ends,
 * which runs ComboModePlayNext shortly after the blow; the gathering runs ComboModePlayFinish, and
 * the finishing blows run RisingRushDamageResult.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Contests;
using static Vortan.Content.Battle.Calls;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Battle;

// The rising rush: one blow throws the opponent up, and the cards are chosen meanwhile. Then each card is one
// quick attack with a cut of its own, and in the end the whole party strikes.
public sealed partial class FighterActions
{
    /// <summary>Frames after which the next attack of the chain cuts in.</summary>
    private const int ToNext = 13;

    /// <summary>The run-up, swing and film of a strike in the chain. Each of the named strikes plays one of them with a blow of its own.</summary>
    private const string Swing = "ComboSwing";

    /// <summary>Where a strike sends the opponent, with its reactions.</summary>
    private static readonly (string Stem, string[] Reactions)[] ways =
    [
        ("Launch", ["DamageLaunch", "DamageLaunch"]),
        ("Fall", ["DamageBF", "DamageBB"]),
        ("Blow", ["DamageHF", "DamageBF", "DamageHL", "DamageHR"]),
    ];

    /// <summary>How the opponent is held, in degrees, and the turn in each step of the throw.</summary>
    private static readonly (string Name, Node Hand, Node Held, Vector3 Lies, Vector3 Turns)[] grips =
    [
        ("GiantSwing", Node.b_R_Hand, Node.b_L_Foot, new(-80, 180, 0), new(0, 45, 0)),
        ("BodySlam", Node.b_R_Hand, Node.b_C_Chest, new(-85, 90, 0), new(0, 0, 0)),
        ("Ipponzeoi", Node.b_R_Hand, Node.b_L_Hand, new(0, 180, 0), new(-18, 0, 0)),
        ("Kubinage", Node.b_L_Hand, Node.b_C_Neck1, new(-20, 180, 0), new(-12, 20, 0)),
        ("LegThrow", Node.b_R_Foot, Node.b_C_Pelvis, new(-30, 180, 0), new(-22, 0, 0)),
        ("PowerBomb", Node.b_C_Head, Node.b_C_Pelvis, new(-60, 180, 0), new(8, 0, 0)),
        ("Screwdriver", Node.b_R_Hand, Node.b_C_Pelvis, new(-170, 180, 0), new(0, 60, 0)),
        ("Frankensteiner", Node.b_R_Foot, Node.b_C_Head, new(-40, 180, 0), new(-24, 0, 0)),
    ];

    /// <summary>
    /// Makes the opening twice from one film: action 30 plays it in one piece, while 135 and 137
    /// cut it into a run-up and a strike. ThrowUp adds the two blows to both versions, so a change
    /// there is seen in each.
    /// </summary>
    private void RisingRush()
    {
        // Both values are frames of the whole film, counted from its start. They fit the clock of
        // action 30, which plays the film from the beginning, but not that of action 137.
        var (first, up) = RushBlows;
        var launch = Action(30, "RisingRush")
            .Motion("RisingRush", toSeconds: (up + 6) / 60f, head: 2, tail: 0)
            .HitsFrom(Phase)
            .Go(2, Phase, rush)
            .Sound(0, FighterCues.Dash)
            .Voice(0, Dash)
            .Trail(0, 26, Node.b_C_Chest)
            .Effect(0, 26, "SpeedLines", beforeLens: AboveFaces)
            .Effect(0, 26, "SpeedLines", beforeLens: BelowFaces)
            .AfterImages(0, up);
        // The film stops six frames after the second blow, and ThrowUp holds its last pose from
        // there until up + Hangs. The cut-in, camera and darkness end on that same frame.
        ThrowUp(launch, Phase, first, up)
            .WhenHit(
                Phase,
                up + Hangs,
                show =>
                    show.Script(Phase, up + Hangs, new RisingRushCutIn())
                        .Camera("RushLaunchCamera", Phase, up + Hangs)
                        .Darken(Phase, up + Hangs, .5f, Night)
            );
        // Two partners run up together, and then strike in turn.
        const int RunUp = 26,
            Lead = 9;
        // Plays the film up to Lead frames before the first blow, fitted into RunUp frames. With a
        // first blow at film frame 40, 31 frames of film fill 26 frames of action. Action 137
        // takes the film up at the same second, so both must keep using first - Lead, and first
        // has to be greater than Lead.
        Action(135, "ComboModeStart")
            .Motion("RisingRush", toSeconds: (first - Lead) / 60f, frames: RunUp, head: 2, tail: 0)
            .Go(2, Phase, rush)
            .Sound(0, FighterCues.Dash)
            .Voice(0, Dash)
            .Trail(0, RunUp, Node.b_C_Chest)
            .Effect(0, RunUp, "SpeedLines", beforeLens: AboveFaces)
            .Effect(0, RunUp, "SpeedLines", beforeLens: BelowFaces)
            .AfterImages(0, RunUp)
            .Script(0, RunUp, new RisingRushCutIn());
        // Starts in the middle of the film, so its frame 0 is film frame first - Lead and the
        // first blow falls on frame Lead. The seconds given here are still counted in the whole
        // film.
        var turn = Action(137, "SkillAttack")
            .Face(0, Lead, Fists)
            .Motion("RisingRush", fromSeconds: (first - Lead) / 60f, toSeconds: (up + 6) / 60f, head: 0, tail: 0)
            .AfterImages(0, Lead);
        // Moves the second blow from the film's clock to that of action 137. With blows at film
        // frames 40 and 70 it becomes 70 + 9 - 40 = 39. This has to come after the Motion call
        // above, which needs the film's own value.
        up += Lead - first;
        // The pose hangs for 30 frames here instead of Hangs. The camera starts on frame 0 rather
        // than on Phase, so its film is entered Phase frames late to show the same view.
        ThrowUp(turn, 0, Lead, up, hangs: 30).Camera("RushLaunchCamera", 0, up + 30, Phase / 60f).Darken(0, up + 30, .5f, Night);
    }

    /// <summary>Where lines of speed are seen, in metres before the camera.</summary>
    private static readonly Vector3 AboveFaces = new(0, 1.2f, 2.8f),
        BelowFaces = new(0, -.9f, 2.8f);

    /// <summary>How long the last pose of the launch is held, so that the cards can be chosen. Frames.</summary>
    private const int Hangs = 100;

    /// <summary>The frames of the two blows that throw the opponent up.</summary>
    private (int First, int Up) RushBlows
    {
        get
        {
            // The first blow marked in the film is passed over and the next two are taken, each
            // turned from seconds into the nearest frame. The film therefore needs at least three
            // marked blows, or the indexing below throws.
            var blows = motions["RisingRush"].Blows.Skip(1).Take(2).Select(t => (int)MathF.Round(t * 60)).ToArray();
            return (blows[0], blows[1]);
        }
    }

    /// <summary>
    /// Adds both blows and all that belongs to them to an action whose film is already running.
    /// first and up are frames of that action, not of the film, and sounds and voices start a few
    /// frames ahead of them. The blows carry shares of .3 and .7, which make 1 together; other
    /// actions here split their blows in the same way.
    /// </summary>
    private ActionBuilder ThrowUp(ActionBuilder launch, int from, int first, int up, int hangs = Hangs)
    {
        // Read again from the film instead of taken from up, because the caller may have moved up
        // to another clock. The hold repeats the last sixtieth of a second before this point for
        // hangs - 6 frames, starting at up + 6, so it ends exactly at up + hangs.
        var held = (RushBlows.Up + 6) / 60f;
        return launch
            .Motion("RisingRush", at: up + 6, fromSeconds: held - 1 / 60f, toSeconds: held, frames: hangs - 6, head: 0)
            .Script(from, up + hangs, new DisableAdjustDistance())
            .Blow(first, "DamageBF", .3f, "Hit_Heavy", CommonCues.HitMedium, Hurt)
            .Sound(first - 4, FighterCues.StrikeHeavy)
            .Voice(first - 5, Strike)
            .Shake(first, 10, 1)
            .Blow(up, "DamageRushed", .7f, "Hit_Heavy", CommonCues.HitHeavy, Fall)
            .LeadsOn()
            .Sound(up - 4, FighterCues.StrikeHeavy)
            .Voice(up - 6, StrikeHeavy)
            .Shake(up, 14, 1.8f)
            .Trail(up - 8, up + 30, Node.b_R_Hand)
            .Flames(up, up + hangs, Light);
    }

    /// <summary>
    /// Builds everything after the opening. The vanishing attack, id 115, exists only for fighters
    /// with a weight below 1, so nothing may count on finding it for the others.
    /// </summary>
    private void ComboMode()
    {
        ComboStrikes();
        ComboThrows();
        ComboShot();
        ComboSpecial();
        if (StrikesFromEverySide)
            ComboExtra();
        Chase();
        Escape();
        TeamFinish();

        // Everything that the fighter has left.
        var blow = Action(122, "ComboModeOffenseBlow").Face(0, 2, Apart).Flames(0, 90, Light);
        // End adds the closing blow and gives back its frame. Result, crater, shake, darkness and
        // slow motion below are all timed from it, so they follow if the blow moves.
        var end = End(blow, 0, 1, isGreatest: true);
        blow.Script(end + 4, end + 5, new RisingRushDamageResult())
            .WhenHit(end - 2, end + 2, show => show.EffectOnOpponent(end, end + 1, "Crater"))
            // Two partners whose cards both beat the defence.
            .WhenFinisher("IsSuperSuccess", end - 2, end + 2, show => show.EffectOnOpponent(end, end + 1, "Pillar"))
            .Shake(end, 40, 2.2f)
            .Darken(0, end + 42, 1, Night)
            .Slow(end - 3, end + 3, .3f)
            .Label("Blow", 0, 1);
        TeamBlow();
    }

    /// <summary>The leader's last blow grows out of the blast of the whole team.</summary>
    private void TeamBlow()
    {
        // Inside this method End is a number of frames and hides the method of the same name that
        // ComboMode calls.
        const int Blow = 34,
            End = Blow + LookedAt;
        // The frame of the film's last blow, turned back into seconds. The action shows only the
        // stretch from .3 to .7 seconds after it, slowed down to fill all End frames.
        var hand = BlowOf("SpecialArts", motions["SpecialArts"].Blows.Count() - 1) / 60f;
        // Four shots of .15 and the blow of .4 make up the whole share of 1. The stream stops two
        // frames before the blow, and the result is worked out four frames after it.
        var action = Action(138, "ComboModeOffenseBlowMulti")
            .Face(0, 2, Apart)
            // The hands are still stretched out.
            .Motion("SpecialArts", fromSeconds: hand + .3f, toSeconds: hand + .7f, frames: End, head: 0)
            .Flames(0, End, Light)
            .Voice(4, StrikeHeavy)
            .Sound(0, FighterCues.Beam)
            .Shot(0, Blow - 2, "BeamHead", "DamageHF", .15f, count: 4, between: .06f, beam: "Beam")
            .Effect(16, 17, "MuzzleBig", Node.h_R_Middle1)
            .Blow(Blow, "DamageBlowFar", .4f, "BlastHuge", CommonCues.HitHeavy, Fall)
            .Script(Blow + 4, Blow + 5, new RisingRushDamageResult())
            .Shake(0, Blow, .9f)
            .Shake(Blow, 40, 2.4f)
            .Slow(Blow - 3, Blow + 3, .3f)
            .Darken(0, Blow + 42, 1, Night)
            .WhenHit(
                0,
                Blow + 2,
                show =>
                    show.Script(0, Blow, new KeepOpponentNear { metres = Apart })
                        .Camera("HitCamera", 0, Blow + 2)
                        .Undisturbed(0, Blow + 2, withHealth: true)
            )
            .HoldFilm(Blow + Felled + 2)
            .UnlessWon(Blow + 2, End, static show => show.Camera("ImpactCamera", Blow + 2, End));
        // Two partners leave craters .8 to either side on frame 34; three leave them at -1.7, 0
        // and 1.7 on frame 36. The two windows, 34 to 36 and 36 to 38, meet but do not overlap.
        Craters(action, Blow);
    }

    /// <summary>As wide as the team that strikes together.</summary>
    internal static void Craters(ActionBuilder action, int blow) =>
        action
            .WhenFinisher("CharaNum", blow, blow + 2, show => Row(show, blow, -.8f, .8f), number: 2)
            // Later, as both questions have one answer.
            .WhenFinisher("CharaNum", blow + 2, blow + 4, show => Row(show, blow + 2, -1.7f, 0, 1.7f), number: 3);

    private static void Row(ActionBuilder action, int at, params float[] places)
    {
        // Each place gets an effect of its own, and Offset follows directly on the effect that it
        // moves.
        foreach (var aside in places)
            action.EffectOnOpponent(at, at + 1, "Crater").Offset(aside, 0, 0);
    }

    /// <summary>One part of the chain, seen from its own place.</summary>
    private ActionBuilder ComboPart(int id, string name, float apart) => Action(id, name).Face(0, 1, apart).AfterImages(0, 12);

    /// <summary>
    /// Closes a part of the chain around its blow: with a blow on frame 30, ComboModePlayNext runs
    /// on frame 43, and camera and darkness last until 44, so they still cover the frame of the
    /// cut. A part without this call would not ask for the next card's attack.
    /// </summary>
    private void Ends(ActionBuilder part, int blow, string camera, float fromSeconds) =>
        part.Shake(blow, 10, 1.2f)
            .WhenHit(
                0,
                blow + ToNext + 1,
                show => show.Camera(camera, 0, blow + ToNext + 1, fromSeconds).Darken(0, blow + ToNext + 1, .5f, Night)
            )
            .Script(blow + ToNext, blow + ToNext + 1, new ComboModePlayNext());

    /// <summary>
    /// Makes three swings that carry no blow, then the named strikes, which import a swing and add
    /// the blow. The swings have to come first, since the strikes look them up by name and use
    /// their blow frames.
    /// </summary>
    private void ComboStrikes()
    {
        const int Run = 7;
        var blows = new int[3];
        for (var i = 0; i < blows.Length; i++)
        {
            var clip = $"Attack{i + 1}";
            // The attack film starts only after the run, so its blow is moved by Run. The frame is
            // kept in blows because the named strikes must hit at the very moment the swing
            // arrives.
            var blow = blows[i] = Run + BlowOf(clip);
            var swing = ComboPart(110 + i, Swing + (i + 1), 2.5f)
                .Motion("FrontStep", toSeconds: .12f, frames: Run, head: 1, tail: 0)
                .Go(0, Run, [(0, 0, 0), (1, 1.4f, 0)])
                .Sound(0, FighterCues.Dash)
                .Motion(clip, at: Run, head: 1)
                .Trail(Run, blow + 8, design.Temper.Blows.All[i].Limb)
                .Voice(Run, Strike)
                .Sound(blow - 3, FighterCues.StrikeHeavy);
            Ends(swing, blow, $"{clip}Camera", 0);
        }
        // Ids are handed out in loop order: 150 is LaunchSideA, 151 LaunchSideB, 152 LaunchUpA,
        // and the last, BlowDownD, is 173. Adding or moving a reaction in ways shifts all ids
        // after it. Each reaction takes three ids, and the throws begin at 180, so there is room
        // for two more.
        var id = 150;
        foreach (var (stem, reactions) in ways)
        foreach (var from in new[] { "Side", "Up", "Down" })
        foreach (var (variant, reaction) in reactions.Index())
        {
            // An opponent in the air is hit from below, one on the ground with the foot.
            var swing = from switch
            {
                "Up" => 1,
                "Down" => 2,
                _ => variant % 3,
            };
            // From the side the swing changes with the variant, so BlowSideD, variant 3, uses the
            // first swing again. The fighter is placed anew in the four frames before the blow, at
            // half the distance for strikes from above or below.
            Action(id++, $"ComboModeOffenseStrike{stem}{from}{(char)('A' + variant)}")
                // The opponent may still fly away from the strike before.
                .Face(blows[swing] - 4, blows[swing], from == "Side" ? 1.1f : .55f)
                .Imports(Find(Swing + (swing + 1)))
                .Blow(blows[swing], reaction, 1, "Hit_Heavy", CommonCues.HitMedium, Hurt);
        }
    }

    /// <summary>Light fighters strike from all sides instead of lifting the opponent.</summary>
    private bool StrikesFromEverySide => design.Temper.Weight < 1;

    /// <summary>
    /// One throw for each row of grips, with ids from 180 in the order of the table, so new rows
    /// belong at its end.
    /// </summary>
    private void ComboThrows()
    {
        const int Grip = 8,
            Steps = 10,
            Each = 2;
        // Frame 28: the grip on frame 8 and ten steps of two frames.
        const int Release = Grip + Steps * Each;
        foreach (var (i, (name, hand, held, lies, turns)) in grips.Index())
        {
            // The light blow comes one frame before the grip, so that the opponent is already
            // reacting when the hold begins. The heavy one follows two frames after the release.
            // Their shares are .2 and .8.
            var part = ComboPart(180 + i, "ComboModeOffenseExtra" + name, 1.2f)
                .Motion("FrontStep", toSeconds: .12f, frames: Grip, head: 1, tail: 0)
                .Motion("Attack2", at: Grip, frames: Release - Grip, head: 2, tail: 0)
                .Motion("Attack1", at: Release, head: 1)
                .Sound(0, FighterCues.Dash)
                .Voice(Grip, StrikeHeavy)
                .Blow(Grip - 1, "DamageLaunch", .2f, "Hit_Light", CommonCues.HitLight)
                .Trail(Grip, Release + 6, hand)
                .Blow(Release + 2, "DamageBF", .8f, "Hit_Heavy", CommonCues.HitHeavy, Hurt);
            // The hold is a row of short fixed poses without gaps, from 8 to 10 up to 26 to 28,
            // each turned further by turns. In the GiantSwing the second angle goes from 180 to
            // 180 + 9 * 45 = 585 degrees, a little more than one full round.
            for (var step = 0; step < Steps; step++)
                part.Hold(Grip + step * Each, Grip + (step + 1) * Each, hand, held, lies + turns * step);
            Ends(part, Release + 2, "StrikeArtsCamera", .25f);
        }
    }

    private void ComboShot()
    {
        const float From = .42f;
        // The film is entered at From, so the 25 frames cut away are taken off the frame of its
        // last blow. That blow must lie later than From, or the shots would start before the
        // action does.
        var fire = BlowOf("ShotArts", motions["ShotArts"].Blows.Count() - 1) - (int)(From * 60);
        // Three shots leave four frames apart, each with a third of the share. The first two bow
        // out to opposite sides and the third flies straight, with the heavier reaction.
        var part = ComboPart(113, "ComboModeOffenseShot", Apart).Motion("ShotArts", fromSeconds: From, head: 1).Voice(0, ShotCall);
        for (var i = 0; i < 3; i++)
            part.Shot(
                    fire + i * 4,
                    fire + i * 4 + 60,
                    "ShotBig",
                    i == 2 ? "DamageBF" : "DamageHF",
                    1 / 3f,
                    bow: i == 2 ? default : new(i == 0 ? .8f : -.8f, .3f, 0),
                    voice: Hurt
                )
                .Effect(fire + i * 4, fire + i * 4 + 1, "Muzzle", Node.h_R_Middle1)
                .Sound(fire + i * 4, FighterCues.Shot);
        // The blow handed over is an assumed moment of impact, 14 frames after the first shot, as
        // the shots have no blow frame in the film.
        Ends(part, fire + 14, "ShotArtsCamera", From + .09f);
        // Then the opponent is seen being hit, at the distance that this film expects.
        var end = fire + 15 + ToNext;
        // The window closes together with the one made by Ends: fire + 14 + ToNext + 1 is the same
        // frame as fire + 15 + ToNext. If one of these numbers changes, the other has to follow.
        part.WhenHit(
            fire,
            end,
            show =>
                show.Script(fire, end, new DisableAdjustDistance())
                    .Script(fire, end, new KeepOpponentNear { metres = Apart })
                    .Camera("StruckCamera", fire + 6, end)
        );
    }

    /// <summary>A short stream of the fighter's own energy; alone it also has to be the finish.</summary>
    private void ComboSpecial()
    {
        const float From = 1.02f;
        // As in ComboShot, the skipped start of the film, here 61 frames, is taken off. The
        // gathering lasts from frame 0 until this frame, so the last blow has to come well after
        // From.
        var blast = BlowOf("SpecialArts", motions["SpecialArts"].Blows.Count() - 1) - (int)(From * 60);
        // Five shots: four of .15 and a last one of .4 with its own reaction, together 1. They
        // start one frame after the muzzle flash and sound.
        var part = ComboPart(114, "ComboModeOffenseSpecial", Apart)
            .Motion("SpecialArts", fromSeconds: From, toSeconds: From + 1, head: 1)
            .Effect(0, blast, "Gather", Node.b_C_Chest, attached: true)
            .Voice(0, StrikeHeavy)
            .Flames(0, blast + 24, Light)
            .Effect(blast, blast + 1, "MuzzleBig", Node.h_R_Middle1)
            .Sound(blast, FighterCues.Beam)
            .Shot(
                blast + 1,
                blast + 40,
                "BeamHead",
                "DamageBF",
                .15f,
                count: 5,
                between: .05f,
                beam: "Beam",
                last: "DamageBlow",
                lastShare: .4f,
                voice: Hurt
            );
        Ends(part, blast + 18, "ComboBeamCamera", 0);
    }

    /// <summary>Gone, and there again from every side.</summary>
    private void ComboExtra()
    {
        const int Gone = 14;
        var blow = Gone + BlowOf("Attack2");
        // The fighter is hidden from frame 3 to 14 and moved on frame 13, the last hidden one, so
        // the jump is not seen. Moving either window needs the other to move too.
        var part = ComboPart(115, "ComboModeOffenseExtra", 1.1f)
            .Motion("LeftVanish", toSeconds: .1f, frames: 4, head: 0, tail: 0)
            .Script(3, Gone, new HideCharacter())
            .Script(Gone - 1, Gone, new Teleportation { distance = Distance.State.Close })
            .Effect(2, 3, "Vanish", Node.b_C_Chest)
            .Sound(0, FighterCues.VanishStep)
            .Effect(Gone, Gone + 1, "Vanish", Node.b_C_Chest)
            .Motion("Attack2", at: Gone, head: 0)
            .Voice(Gone, StrikeHeavy)
            .Trail(Gone, blow + 8, design.Temper.Blows.All[1].Limb)
            .Blow(blow, "DamageHR", .55f, "Hit_Heavy", CommonCues.HitMedium, Hurt);
        // These blows land on frames 4, 7 and 10, all while the fighter is hidden, each one frame
        // after its sound. Three times .15 and the final .55 make 1.
        for (var i = 0; i < 3; i++)
            part.Blow(4 + i * 3, i % 2 == 0 ? "DamageHL" : "DamageHR", .15f, "Slash", CommonCues.HitLight)
                .Sound(3 + i * 3, FighterCues.StrikeHeavy);
        Ends(part, blow, "Attack2Camera", 0);
    }

    /// <summary>Follows the opponent. Now the deciding cards are turned over.</summary>
    private void Chase()
    {
        const int Reveal = 14,
            End = 84;
        // About a quarter of a second of film is stretched over all 84 frames. The bonus is worked
        // out on frame 14, early enough for most of the chase to follow it.
        Action(116, "ComboModeOffenseChase")
            // Held all the time: at a low frame rate a single frame can be missed, and the fighter would show at the old place.
            .Face(0, End, 2.1f, above: .7f)
            .Motion("RisingRush", fromSeconds: .14f, toSeconds: .40f, frames: End, head: 2)
            .Sound(0, FighterCues.Dash)
            .Voice(2, Dash)
            .Trail(0, End, Node.b_C_Chest)
            .Trail(0, End, Node.b_R_Foot)
            .Blur(0, End, 18)
            .AfterImages(0, End)
            .Flames(0, End, Light)
            .Go(0, End, [(0, 0, 0), (.1f, 0, .7f), (1, 0, .9f)])
            .Camera("ChaseCamera", 0, End)
            .Darken(0, End, .6f, Night)
            .Script(Reveal, Reveal + 1, new RisingRushBonusResult());
        // The opponent's side of the chase. Its film is fitted to the same End, so both actions
        // last equally long.
        Action(117, "ComboModeDefenseChase")
            .Motion("Adrift", toSeconds: End / 60f, head: 1, tail: 0)
            .Trail(0, End, Node.b_C_Chest, "TrailLong");
    }

    /// <summary>The last blow meets nothing, and the answer comes from behind.</summary>
    private void Escape()
    {
        const int Run = 7,
            Gone = 12,
            Back = 26,
            Answered = 74;
        // miss and blow belong to one clock that both actions below share: the attacker swings at
        // miss, and the answer lands at blow. The two actions have to start together for this to
        // hold.
        var miss = Run + BlowOf("Attack3");
        var blow = Back + BlowOf("Attack1");
        // No blow is added, so the swing touches nothing. The action lasts until 30 frames after
        // the answer or until the swing's film has run out, whichever is later, so neither is cut
        // short.
        Action(118, "ComboModeOffenseEscape")
            .Face(0, 1, 3.1f)
            .Motion("FrontStep", toSeconds: .12f, frames: Run, head: 1, tail: 0)
            .Go(0, Run, [(0, 0, 0), (1, 1.4f, 0)])
            .Motion("Attack3", at: Run, head: 1)
            .Voice(Run, StrikeHeavy)
            .Trail(Run, miss + 8, design.Temper.Blows.All[2].Limb)
            .Sound(miss, FighterCues.StrikeHeavy)
            // The film would whirl round with the fighter.
            .Script(0, blow + 30, new HomingCut())
            .Camera("EscapeCamera", 0, blow + 30)
            .Lasts(Math.Max(blow + 30, Run + (int)(motions["Attack3"].Length * 60)));
        // Hidden from frame 11 to 26, while the place behind the attacker is taken from frame 22.
        // The second HideCharacter must stay after Behind, or the fighter would be seen before the
        // flash on frame 26.
        Action(119, "ComboModeDefenseEscape")
            .Motion("LeftVanish", toSeconds: .1f, frames: Gone, head: 1, tail: 0)
            .Script(Gone - 1, Back, new HideCharacter())
            .Effect(Gone - 2, Gone - 1, "Vanish", Node.b_C_Chest)
            .Sound(Gone - 2, FighterCues.VanishStep)
            .Behind(Back - 4, Back + 1, 1.1f)
            // Taking a place shows both fighters, so this one has to be hidden again after it.
            .Script(Back - 4, Back, new HideCharacter())
            .Effect(Back, Back + 1, "Vanish", Node.b_C_Chest)
            .Motion("Attack1", at: Back, head: 0)
            .Voice(Back, StrikeHeavy)
            .Trail(Back, blow + 8, design.Temper.Blows.All[0].Limb)
            .Sound(blow - 3, FighterCues.StrikeHeavy)
            .Blow(blow, "DamageBlow", 1, "Hit_Heavy", CommonCues.HitHeavy, Fall)
            .Shake(blow, 14, 1.6f)
            .Face(blow, blow + 1, 1.1f)
            // The other one's film ends with the blow.
            .Camera("CounterCamera", blow, blow + Answered);
    }

    /// <summary>One after the other they gather; then they stand side by side.</summary>
    private void TeamFinish()
    {
        const int Look = 36,
            Call = 22,
            Stand = 26,
            Fire = 20;
        Action(120, "ComboModeOffenseCharge")
            .Motion("RushCall", frames: Look, head: 1, tail: 0)
            .Effect(0, Look, Element, Node.b_C_Pelvis, attached: true)
            .Flames(0, Look, Light)
            .Sound(0, FighterCues.Gather)
            .Voice(2, Charge)
            .Camera("ChargeCamera", 0, Look, alone: true)
            .Frame(0, Look, Engine.Drawing.Color.Hex(Night), 1)
            .Darken(0, Look, 1, Night);
        // Shorter than action 120, and the one that starts the finish, on its last frame. The
        // darkness runs four frames longer than the rest, so it does not lift at the change.
        Action(121, "ComboModeOffenseGather")
            .Face(0, 1, Apart)
            .Motion("RushCall", frames: Call, head: 1, tail: 0)
            .Effect(0, Call, Element, Node.b_C_Pelvis, attached: true)
            .Flames(0, Call, Light)
            .Sound(0, FighterCues.Gather)
            .Voice(0, Charge)
            .Camera("ChargeCamera", 0, Call, alone: true)
            .Frame(0, Call, Engine.Drawing.Color.Hex(Night), 1)
            .Darken(0, Call + 4, 1, Night)
            .Script(Call - 1, Call, new ComboModePlayFinish());
        // Frames 30 and 50: the shots leave four frames after the stance ends and are taken to
        // arrive Fire frames later.
        var (blast, struck) = (Stand + 4, Stand + 4 + Fire);
        // Helpless before all of them, until the first blast arrives.
        Action(136, "ComboModeDefenseSpecial").Motion("Adrift", toSeconds: struck / 60f, head: 1, tail: 0);
        // The film is entered .06 seconds before its last blow, on frame 26, so the hands thrust
        // forward at about frame 30, together with the blast. Six shots of .1 and a last of .4
        // make 1. The cameras follow each other without a gap, from 0 to 26, 50 and 74, and the
        // result is worked out on frame 70, inside the last of them.
        Action(123, "ComboModeOffenseFinish")
            .Motion("Charge", frames: Stand, head: 0, tail: 0)
            .Motion(
                "SpecialArts",
                at: Stand,
                fromSeconds: BlowOf("SpecialArts", motions["SpecialArts"].Blows.Count() - 1) / 60f - .06f,
                toSeconds: BlowOf("SpecialArts", motions["SpecialArts"].Blows.Count() - 1) / 60f + .7f,
                head: 1
            )
            .Effect(0, Stand, "Gather", Node.b_C_Chest, attached: true)
            .Flames(0, blast + 50, Light)
            .Voice(Stand - 4, StrikeHeavy)
            .Effect(blast, blast + 1, "MuzzleBig", Node.h_R_Middle1)
            .Sound(blast, FighterCues.Beam)
            .Shot(
                blast,
                blast + Fire + 40,
                "BeamHead",
                "DamageHF",
                .1f,
                count: 7,
                between: .06f,
                beam: "Beam",
                last: "DamageHF",
                lastShare: .4f,
                explosion: "Blast"
            )
            .Shake(blast, 40, 1.4f)
            .WhenFinisher("CharaNum", blast - 2, blast + 2, show => show.Effect(blast, blast + 1, "DustBig"), number: 3)
            .Script(blast + 40, blast + 41, new RisingRushDamageResult())
            .WhenHit(
                0,
                blast + 44,
                show =>
                    show.Camera("TeamCamera", 0, Stand, alone: true)
                        .Camera("TeamFireCamera", Stand, struck)
                        .Camera("StruckCamera", struck, blast + 44)
                        .Darken(0, blast + 44, 1, Night)
            );
    }
}
