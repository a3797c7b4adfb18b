using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Models;
using Vortan.Content.Fighters;
using Vortan.Content.Finales;
using Vortan.Content.Motions;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using static Vortan.Content.Battle.Calls;
using Keys = Vortan.Battle.Actions.Keys;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Battle;

/// <summary>
/// What every fighter's body can do, as action documents. All share the moves; the temper gives them their time and
/// the attribute the kind of shot, so that no two people fight alike.
/// </summary>
public sealed partial class FighterActions
{
    /// <summary>Frames in which a boss comes in.</summary>
    internal const int EntranceShown = 190;

    /// <summary>Frames of one phase. An attack that announces itself hits in a later phase, at the label "Hit".</summary>
    internal const int Phase = 15;

    /// <summary>The share of a stance at which the body is lowest: three quarters of the first of two breaths.</summary>
    private const float BreathedOut = .375f;

    /// <summary>Frames that a victory is shown.</summary>
    private const int Triumph = 151;

    /// <summary>Attackers run to the opponent.</summary>
    private static readonly (float, float, float)[] rush = [(0, 0, 0), (1, 1.3f, 0)],
        retreat = [(0, 0, 0), (.5f, -1.2f, 0), (1, -1.5f, 0)];

    /// <summary>The change of form.</summary>
    private static GhostAnimationData Awakening =>
        new()
        {
            time = .8f,
            colorAlpha0 = Curve.Linear(0, .7f, 1, 0),
            colorAlpha1 = Curve.Linear(0, 1, 1, .3f),
            scale = Curve.Linear(0, 1, 1, 2.4f),
            distortionIntensity = Curve.Linear(0, .01f, 1, .08f),
        };

    private readonly FighterDesign design;
    private readonly Dictionary<string, Motion> motions;
    private readonly List<ActionBuilder> actions = [];

    public FighterActions(FighterDesign design)
    {
        this.design = design;
        motions = MotionLibrary.For(design.Temper).ToDictionary(m => m.Name);
        Moving();
        Taps();
        Arts();
        LoseBalance();
        Defence();
        Rescue();
        Reactions();
        Comings();
        Crashes();
        Clashes();
        Belongings();
        Companion();
        Shade();
        Greetings();
        // The hardest moments of a fight take the breath away: a heat burst, a lost clash or great art, a guard that was beaten down.
        foreach (var name in (string[])["InflameBurst", "DamageBlowFar", "AutoGuardEnd"])
            Find(name).State(Find(name).Length - 8, "IdleTired", merge: .3f, BreathedOut);
    }

    /// <summary>A document of all actions whose names begin so. Those are not part of later ones.</summary>
    public DocumentHolder Take(string beginning)
    {
        var document = new DocumentRoot();
        document.actions.AddRange(actions.Select(static builder => builder.Build()).Where(action => action.name!.StartsWith(beginning)));
        actions.RemoveAll(builder => document.actions.Contains(builder.Build()));
        return DocumentHolder.Of(document);
    }

    /// <summary>What the opponent does while being held. Only heavy fighters lift opponents up.</summary>
    public static DocumentHolder[] ForOpponents(FighterDesign design)
    {
        if (!Grabs(design))
            return [];
        var held = new ActionBuilder(58, "Held", MotionLibrary.For(design.Temper).ToDictionary(m => m.Name)).Motion(
            "BlownAway",
            frames: 60,
            head: 3
        );
        return [DocumentHolder.Of(new DocumentRoot { actions = [held.Build()] })];
    }

    /// <summary>What a friend does beside this fighter after a victory. Nobody else is asked to.</summary>
    public static DocumentHolder[] ForTeammates(FighterDesign design)
    {
        if (design.Friend < 0)
            return [];
        var beside = new ActionBuilder(300 + design.Id, SharedTriumph(design), MotionLibrary.For(design.Temper).ToDictionary(m => m.Name))
            .Down("DemoWin", Triumph)
            .Script(0, Triumph, new LockTeammate { offsetPos = new(-.62f, 0, -.5f), offsetRot = new(0, 10, 0) })
            .Lasts(Triumph);
        return [DocumentHolder.Of(new DocumentRoot { actions = [beside.Build()] })];
    }

    private static string SharedTriumph(FighterDesign design) => $"TriumphWith{design.Name}";

    /// <summary>Shows triumph on the pages after a fight. The first action counts.</summary>
    public static DocumentHolder ForPictures(FighterDesign design)
    {
        // By then the page can be seen. The burst opens behind the head, and leaves the face free.
        const int Cheers = 40;
        var picture = new ActionBuilder(0, "Picture", MotionLibrary.For(design.Temper).ToDictionary(m => m.Name))
            .Down("DemoWin", 200, head: 9)
            .Stays()
            .Effect(Cheers, Cheers + 1, "Vanish", Node.b_C_Head, offset: new(0, .2f, -.5f));
        return DocumentHolder.Of(new DocumentRoot { actions = [picture.Build()] });
    }

    private static bool Grabs(FighterDesign design) => design.Temper.Weight > 1;

    private ActionBuilder Action(int id, string name)
    {
        var action = new ActionBuilder(id, name, motions);
        actions.Add(action);
        return action;
    }

    /// <summary>The frame in which a clip's blow arrives.</summary>
    private int BlowOf(string clip, int number = 0) => (int)MathF.Round(motions[clip].Blows.ElementAt(number) * 60);

    private void Moving()
    {
        Action(0, "Idle").Lasts(60).Loops();
        Action(1, "FrontStep")
            .Motion("FrontStep", head: 2)
            .Go(0, 14, rush)
            .Sound(0, FighterCues.Dash)
            .Effect(0, 1, "Dust")
            .Trail(0, 14, Node.b_C_Chest)
            .Blur(0, 14, 9)
            .AfterImages(0, 14);
        Action(2, "BackStep")
            .Motion("BackStep", head: 2)
            .Go(0, 14, retreat)
            .Sound(0, FighterCues.DashBack)
            .Effect(0, 1, "Dust")
            .AfterImages(0, 14);
        Step(3, "LeftStep", 1);
        Step(4, "RightStep", -1);
        Vanish(5, "LeftVanish", 1);
        Vanish(6, "RightVanish", -1);
        Action(9, "Charge")
            .Script(0, 61, new RecvDamageEffect { effect = "Armor_Break", launcherNode = Node.b_C_Chest })
            .Motion("Charge", frames: 48)
            .Label("Loop", 0, 48, TimelineLabel.Method.Loop)
            // With full energy the stance is over.
            .WhenCharged(40, 48, static show => show.Script(40, 48, new BreakCurrentActionLabel()))
            .Motion("ChargeEnd", at: 48)
            .Label("End", 48, 61)
            .Effect(0, 48, "Aura", Node.b_C_Pelvis, attached: true)
            .Sound(0, FighterCues.Charge, isHeld: true)
            .Voice(0, Charge);
    }

    private void Step(int id, string name, float side) =>
        Action(id, name)
            .Motion(name, head: 2)
            .Aside(0, 14, side)
            .Sound(0, FighterCues.Step)
            .Effect(0, 1, "Dust")
            .Script(0, 10, new HomingCut())
            .AfterImages(0, 14);

    /// <summary>Gone before the blow arrives, and back beside it.</summary>
    private void Vanish(int id, string name, float side) =>
        Action(id, name)
            .Motion(name, head: 0)
            .Aside(3, 13, side * 1.1f)
            .Script(3, 13, new HideCharacter())
            .Effect(2, 3, "Vanish", Node.b_C_Chest)
            .Effect(13, 14, "Vanish", Node.b_C_Chest)
            .Sound(0, FighterCues.VanishStep)
            .Voice(0, Dash)
            .AfterImages(0, 3);

    private void Taps()
    {
        // The first blow rushes in; those that follow come at once.
        for (var i = 1; i <= 3; i++)
        {
            var (clip, start) = ($"Attack{i}", i == 1 ? Phase : 0);
            var blow = start + BlowOf(clip);
            var action = Action(9 + i, clip);
            if (i == 1)
                action
                    .Motion("FrontStep", toSeconds: .14f, frames: Phase, head: 2, tail: 0)
                    .Go(0, Phase, rush)
                    .Sound(0, FighterCues.Dash)
                    .Effect(0, 1, "Dust");
            (i == 1 ? action.HitsFrom(start) : action.Label("Hit", 0, 1))
                .Motion(clip, at: start, head: 2)
                .Trail(start + 2, blow + 8, design.Temper.Blows.All[i - 1].Limb)
                .Sound(Math.Max(start, blow - 4), i == 3 ? FighterCues.StrikeHeavy : FighterCues.StrikeLight)
                .Voice(start, i == 3 ? StrikeHeavy : Strike)
                .Blow(
                    blow,
                    i switch
                    {
                        1 => "DamageHF",
                        2 => "DamageBF",
                        _ => "DamageHL",
                    },
                    effect: i == 3 ? "Hit_Heavy" : "Hit_Light",
                    sound: i == 3 ? CommonCues.HitMedium : CommonCues.HitLight,
                    voice: Hurt
                );
        }
        var impact = BlowOf("Tackle");
        Action(14, "Tackle")
            .Motion("Tackle", head: 2)
            .HitsFrom(Phase)
            .Go(0, Phase, rush)
            .Sound(0, FighterCues.Dash)
            .Effect(0, 1, "Dust")
            .Trail(2, impact + 6, Node.b_L_Arm1)
            .Blur(0, Phase, 9)
            .Sound(Phase, FighterCues.StrikeLight)
            .Voice(Phase, Strike)
            .Blow(impact, "DamageBF", sound: CommonCues.HitMedium, voice: Hurt);
        if (design.Name == "Sabeth")
            FromBehind();
        var shot = Phase + BlowOf("AttackShot") - 8;
        Action(13, "AttackShot")
            .Motion("AttackShot", toSeconds: .14f, frames: Phase, tail: 0)
            .HitsFrom(Phase)
            .Motion("AttackShot", at: Phase, fromSeconds: .14f, head: 0)
            .Effect(shot, shot + 1, "Muzzle", Node.h_R_Middle1)
            .Sound(shot, FighterCues.Shot)
            .Voice(Phase, Strike)
            .Shot(shot, shot + 60, "Shot", "DamageHF", voice: Hurt);
    }

    /// <summary>
    /// Who misses loses balance. It ends before the last phase that holds the fighter, because a step may begin then. The less time there is, the later
    /// the action is entered.
    /// </summary>
    private void LoseBalance()
    {
        var sequences = FighterSequences.Of(design).sequenceList;
        var wobble = Action(16, "OffBalance").Motion("OffBalance", head: 5).Length;
        Misses("Attack1", Phase, Phase + BlowOf("Attack1") + 7);
        Misses("Tackle", Phase, BlowOf("Tackle") + 7);
        Misses("StrikeArts", Phase, (int)(motions["StrikeArts"].Blows.Last() * 60) + 15);
        // The last shot must have passed: it is only seen during its own action.
        var lastShot = Find("ShotArts").Build().timeline.keys.Last(static key => key.data is Keys.Projectile).frameRange.start;
        Misses("ShotArts", 2 * Phase, (int)lastShot + 24);

        void Misses(string attack, int hit, int earliest)
        {
            var phases = sequences.Find(sequence => sequence.phaseAction[0].actionName == attack)!.phaseAction;
            var blow = phases.FindIndex(static phase => phase.attackInfo != null);
            var free = hit + (phases.Count - blow + phases[blow].attackInfo!.recoveryInfo.miss - 1) * Phase;
            var from = Math.Max(earliest, free - wobble);
            Find(attack).ThenIfMissed(hit, from, "OffBalance", from + wobble - free);
        }
    }

    /// <summary>Sabeth's answer to an attack that she has dodged.</summary>
    private void FromBehind()
    {
        const int Gone = 5;
        var blow = Phase + BlowOf("Attack2");
        Action(310, "AttackFromBehind")
            .Script(0, Gone, new HideCharacter())
            .Behind(Gone, blow)
            .Motion("Attack2", at: Gone, toSeconds: .1f, frames: Phase - Gone, head: 0, tail: 0)
            .HitsFrom(Phase)
            .Motion("Attack2", at: Phase, head: 0)
            .Effect(Gone, Gone + 1, "Vanish", Node.b_C_Chest)
            .Sound(Gone, FighterCues.VanishStep)
            .Trail(Phase + 2, blow + 8, design.Temper.Blows.All[1].Limb)
            .Sound(blow - 4, FighterCues.StrikeLight)
            .Voice(Phase, Strike)
            .Blow(blow, "DamageBB", voice: Hurt);
    }

    private void Arts()
    {
        StrikeArts();
        ShotArts();
        SpecialArts();
        ExtraArts();
        UltimateArts();
        RisingRush();
        ComboMode();
    }

    private void StrikeArts()
    {
        // The clip begins with a fist drawn back and a dash; its blows are the arrivals after it.
        const int Spring = 5;
        var blows = motions["StrikeArts"].Blows.Skip(1).Select(t => (int)MathF.Round(t * 60)).ToArray();
        var action = Action(20, "StrikeArts")
            .Motion("StrikeArts", head: 2)
            .HitsFrom(Phase)
            .Flash(0, Spring, 0xFFB060, .35f)
            .Go(Spring, Phase, rush)
            .Sound(0, FighterCues.Dash)
            .Voice(0, Dash)
            .Effect(Spring, Spring + 1, "Dust")
            .Trail(Spring, 22, Node.b_C_Chest)
            .Blur(Spring, Phase, 12)
            .AfterImages(Spring, 22);
        var reactions = new[] { "DamageHF", "DamageBF", design.Name == "Alder" ? "DamageHooked" : "DamageBlow" };
        for (var i = 0; i < blows.Length; i++)
        {
            var isLast = i == blows.Length - 1;
            action
                .Trail(blows[i] - 6, blows[i] + 6, i == 1 ? Node.b_L_Hand : Node.b_R_Hand)
                .Sound(blows[i] - 4, isLast ? FighterCues.StrikeHeavy : FighterCues.StrikeLight)
                .Voice(blows[i] - 5, isLast ? StrikeHeavy : Strike)
                .Blow(
                    blows[i],
                    isLast ? reactions[^1] : reactions[i % 2],
                    isLast ? .5f : .25f,
                    isLast ? "Hit_Heavy" : "Hit_Light",
                    isLast ? CommonCues.HitHeavy : CommonCues.HitLight,
                    isLast ? Fall : Hurt
                );
        }
        action
            .Shake(blows[^1], 18, 1.8f)
            .WhenHit(
                Phase,
                blows[^1] + 22,
                show =>
                {
                    string[] films = Grabs(design)
                        ? ["LiftCamera", "LiftLowCamera", "LiftHighCamera"]
                        : ["StrikeArtsCamera", "StrikeArtsLowCamera", "StrikeArtsHighCamera"];
                    show.Camera(films[0], Phase, blows[^1] + 22, Phase / 60f, or: films[1..]);
                }
            );
        // Lifted up, and hammered into the ground.
        if (Grabs(design))
            action
                .Grab(blows[^1] - 18, blows[^1] - 3, "Held")
                .WhenHit(
                    blows[^1] - 16,
                    blows[^1] - 15,
                    show => show.Script(blows[^1] - 16, blows[^1] - 15, new PlayVoiceFromOpponent { cueId = Hurt })
                )
                .Effect(blows[^1], blows[^1] + 1, "DustBig")
                .Thud(blows[^1], CommonCues.WallBreak);
    }

    /// <summary>Shots look like the fighter's attribute.</summary>
    private void ShotArts()
    {
        const int Hit = 2 * Phase;
        (int Count, int Between, float Bow, string Shot) kind = design.Attribute switch
        {
            "RED" => (2, 10, 0, "ShotBig"),
            "YEL" => (6, 4, .3f, "Shot"),
            "PUR" => (4, 5, 1.5f, "Shot"),
            "GRN" => (4, 6, .6f, "Shot"),
            "BLU" => (5, 5, .9f, "Shot"),
            "LGT" => (3, 7, 0, "ShotBig"),
            _ => (1, 0, 0, "ShotBig"),
        };
        var action = Action(21, "ShotArts")
            .Motion("ShotArts", head: 3)
            .HitsFrom(Hit)
            .Effect(4, Hit, "Gather", Node.h_R_Middle1, attached: true)
            .Sound(2, FighterCues.Gather)
            .Voice(Hit - 4, ShotCall);
        for (var i = 0; i < kind.Count; i++)
        {
            var (at, isLast) = (Hit + 2 + i * kind.Between, i == kind.Count - 1);
            var side = i % 2 == 0 ? 1 : -1;
            action
                .Shot(
                    at,
                    at + 80,
                    kind.Shot,
                    isLast ? "DamageBlow"
                        : i % 2 == 0 ? "DamageHL"
                        : "DamageHR",
                    1f / kind.Count,
                    bow: kind.Bow == 0 ? default : new(side * kind.Bow, kind.Bow * .35f, 0),
                    voice: isLast ? Fall : Hurt
                )
                .Effect(at, at + 1, "Muzzle", Node.h_R_Middle1)
                .Sound(at, isLast ? FighterCues.ShotBig : FighterCues.Shot);
        }
        var shot = Hit + 2 + (kind.Count - 1) * kind.Between;
        action
            .Lasts(Math.Max(action.Length, shot + kind.Between + 30))
            .WhenHit(Hit, shot + 14, show => show.Camera(null, Hit, shot + 14, Hit / 60f, or: ["ShotArtsSideCamera", "ShotArtsLowCamera"]));
    }

    private void Defence()
    {
        // The guard holds, but the blow pushes the fighter back.
        Action(40, "AutoGuardSuccess")
            .Motion("AutoGuardSuccess", head: 1)
            .Go(0, 12, [(0, 0, 0), (.4f, -.3f, 0), (1, -.4f, 0)])
            .Effect(6, 7, "Dust")
            .Voice(0, Guard);
        Action(41, "AutoGuardLastSuccess").Motion("AutoGuardLastSuccess", head: 1).Effect(0, 1, "Guard_Hit", Node.b_C_Chest);
        Action(42, "AutoGuardEnd").Motion("AutoGuardEnd", head: 1);
        // A teammate takes the blow: with spread arms, shoving the other one aside, or with a blow of their own, which is only seen.
        foreach (var (id, kind) in new[] { (43, "Wall"), (45, "Push"), (47, "Attack") })
        {
            Cover(Action(id, $"CoverIn{kind}"), kind, 0).Label("Hit", 0, 1);
            var leaves = Action(id + 1, $"CoverOut{kind}");
            if (kind == "Push")
                leaves
                    .Motion("DamageHL", toSeconds: .27f, head: 1, tail: 0)
                    .Aside(0, 12, -1.6f)
                    .Effect(4, 5, "Dust")
                    .Voice(2, Hurt)
                    .Script(12, 16, new HideCharacter());
            else
                leaves.Motion("CoverOut", head: 1).Script(8, 12, new HideCharacter());
        }
    }

    /// <summary>Wherry runs in from behind, takes the teammate on her back and leaps away. Then she enters again.</summary>
    private void Rescue()
    {
        const int Lifts = 12,
            Gone = 30;
        const float LiftShare = (float)Lifts / Gone;
        (float, float, float)[] away = [(LiftShare, 0, 0), (LiftShare + .2f, -.6f, 1.6f), (1, -1.6f, 7)];
        Action(49, "RescueIn")
            .Motion("FrontStep", toSeconds: .16f, frames: Lifts, head: 0, tail: 0)
            .Motion("ChangeOut", at: Lifts, frames: Gone - Lifts, head: 2, tail: 0)
            .Go(0, Gone, [(0, -1.4f, 0), .. away])
            .Label("Hit", 0, 1)
            .Sound(0, FighterCues.Dash)
            .Voice(Lifts - 4, StrikeHeavy)
            .Effect(Lifts, Lifts + 1, "DustBig")
            .Sound(Lifts, FighterCues.Jump)
            .Script(Gone - 1, Gone + 10, new HideCharacter())
            .Lasts(Gone + 10)
            .Stays();
        Action(59, "RescueOut")
            .Motion("DamageBF", toSeconds: .2f, frames: Lifts, head: 1, tail: 0)
            .Motion("BlownAway", at: Lifts, frames: Gone - Lifts, head: 3, tail: 0)
            .Go(0, Gone, [(0, 0, 0), .. away])
            .Script(Gone - 1, Gone + 10, new HideCharacter())
            .Lasts(Gone + 10);
        // Partners have teams and actions of their own.
        Action(210, "DopRescueIn")
            .Imports(Find("RescueIn"))
            .Script(0, Lifts, new LockSubTeamChara { reverse = true, offsetPos = new(0, 0, .4f) })
            .Script(1, 2, new PlaySubTeamAction { actionName = "DopRescueOut" })
            .Stays();
        Action(211, "DopRescueOut").Imports(Find("RescueOut")).Stays();
    }

    /// <summary>How a fighter steps between the blow and another one.</summary>
    private ActionBuilder Cover(ActionBuilder action, string kind, int at)
    {
        var clip = kind == "Wall" ? "CoverIn" : $"Cover{kind}";
        var (meets, isAttack) = (at + BlowOf(clip), kind == "Attack");
        return action
            .Motion(clip, at: at, head: at == 0 ? 0 : 1)
            .Sound(at, kind == "Push" ? FighterCues.Dash : FighterCues.Jump)
            .Sound(meets, isAttack ? FighterCues.StrikeHeavy : FighterCues.Land)
            .Effect(meets, meets + 1, isAttack ? "Hit_Light" : "Guard_Hit", isAttack ? design.Temper.Blows.All[0].Limb : Node.b_C_Chest);
    }

    private void Reactions()
    {
        foreach (var (id, name) in new[] { (50, "DamageHF"), (51, "DamageHL"), (52, "DamageHR"), (53, "DamageBF"), (54, "DamageBB") })
            Action(id, name)
                .Motion(name, head: 1)
                .Flash(0, 4, 0xFFFFFF, .16f)
                .Go(0, 14, [(0, 0, 0), (.35f, -.4f, 0), (1, -.55f, 0)])
                .Effect(8, 9, "Dust");
        Action(311, "DamageHooked")
            .Motion("DamageBB", frames: 50, head: 1)
            .Flash(0, 4, 0xFFFFFF, .16f)
            .Go(0, 20, [(0, 0, 0), (.5f, .8f, 0), (1, 1, 0)])
            .Effect(2, 3, "Dust")
            .Effect(14, 15, "Dust");
        // Away, down, and up again before the rules let the next one begin.
        Action(55, "DamageBlow")
            .Motion("DamageBlow", head: 1, tail: 0)
            .Flash(0, 3, 0xFFFFFF, .2f)
            .Go(0, 30, [(0, 0, 0), (.35f, -.7f, .55f), (.7f, -1.25f, .4f), (1, -1.6f, 0)])
            .Effect(32, 33, "Dust")
            .Thud(31, CommonCues.KnockDown)
            .Motion("GetUp", at: 56, frames: 30, head: 2);
        Action(56, "DmgStatusFaint")
            .Motion("DamageBF", toSeconds: .17f, head: 1, tail: 0)
            .Label("Loop", 10, 11)
            .Motion("DmgStatusFaint", at: 10, toSeconds: 2.8f);
        // The head moves first and the body follows.
        Action(57, "Paralyze")
            .Motion("DmgStatusParalyze", head: 6, comesIn: new(new CurveKey(0, 0), new CurveKey(.2f, .8f), new CurveKey(1, 1)))
            .Effect(0, 40, "Sparks", Node.b_C_Chest, attached: true);
        foreach (
            var (id, name, clip) in new[]
            {
                (60, "DogHF1", "DamageHF"),
                (61, "DogHL1", "DamageHL"),
                (62, "DogHR1", "DamageHR"),
                (63, "DogBF1", "DamageBF"),
            }
        )
            Action(id, name).Motion(clip, head: 1);
        foreach (var (id, name) in new[] { (64, "DogBlow"), (65, "DogBlowOnly") })
            Action(id, name).Motion("BackStep", head: 1).Go(0, 12, [(0, 0, 0), (1, -.9f, 0)]);
        Together();
        const int Fallen = 110,
            Sits = 26,
            // Here the film of the fall begins. Until then the art shows the struck fighter; a shorter view would only flash up.
            Watched = Finale.LooksRound;
        Action(70, "Die")
            .Motion("Die", toSeconds: Fallen / 60f, head: 1, tail: 0)
            // Away from the attacker, because the body bends forwards.
            .Go(0, Sits, [(0, 0, 0), (.3f, -.6f, 0), (1, -1, 0)])
            .Flash(0, 3, 0xFFFFFF, .2f)
            .Effect(Sits, Sits + 1, "Dust")
            .Thud(Sits, CommonCues.KnockDown)
            .Voice(0, Fall)
            // The camera shows the beaten fighter while the player chooses the next one.
            .Camera("DieCamera", Watched, Fallen, alone: true)
            .Undisturbed(Watched, Fallen, withHealth: true)
            .OnlyFor(TimelineKey.OperatableSide.WorldOrgTeamsOpponentOnly);
        GreatReactions();
    }

    /// <summary>Where two fight side by side: one covers the other, and the opponent throws both away.</summary>
    private void Together()
    {
        foreach (var (id, kind) in new[] { (130, "Wall"), (131, "Push"), (132, "Attack") })
            Cover(Action(id, $"DopCoverIn{kind}").Motion("FrontStep", toSeconds: .2f, frames: 10, head: 1, tail: 0), kind, 10)
                .Script(0, 10, new LockSubTeamChara { reverse = true, offsetPos = new(0, 0, .9f) })
                .Sound(0, FighterCues.Dash)
                .AfterImages(0, 10)
                .Trail(0, 10, Node.b_C_Chest)
                .Flames(0, 40, Light);
        Action(133, "DopCoverOut")
            .Motion("BackStep", head: 1)
            .Sound(0, FighterCues.DashBack)
            .AfterImages(0, 12)
            .Script(12, 13, new UpdateSubTeamPositionImmediately());
        Action(134, "InflameBurst")
            .Motion("FormChange", head: 2)
            .Effect(0, 16, "Gather", Node.b_C_Chest, attached: true)
            .Sound(0, FighterCues.Gather)
            .Voice(6, StrikeHeavy)
            .Flash(0, 16, 0xFF7A3A, .5f)
            .Flames(0, 60, Light)
            .Effect(14, 15, "MuzzleBig", Node.b_C_Chest)
            .Effect(14, 15, "Pillar")
            .Effect(14, 15, "DustBig")
            .Effect(14, 60, "GreatAura", Node.b_C_Pelvis, attached: true)
            .Script(14, 44, new GenerateAreaEffect { effect = "Wave" })
            // The burst comes in the phase in which the action begins, on every machine.
            .Script(0, 16, new BlockTransitionPhase())
            .Script(14, 15, new InflameBurstHitbox())
            .Sound(14, FighterCues.Finisher)
            .Shake(14, 30, 2.2f)
            .Script(14, 15, new PlayGhostAnimation { animationData = Awakening })
            .Script(14, 70, new PlayAnnounce { type = BattleAnnounce.Type.HeatBurst });
    }

    private static PlayTeammateAction Beside(int place, string action) =>
        new()
        {
            criteria = PlayTeammateAction.SearchCriteria.CHARACTER_INDEX,
            intValue = place,
            actionName = action,
        };

    /// <summary>Up and away, before the next one lands in the same place. Further back would be too near to the camera.</summary>
    private static readonly (float, float, float)[] leap = [(0, 0, 0), (.3f, -.5f, 1.5f), (1, -1.4f, 7)];

    private void Comings()
    {
        // Small fighters fall from lower down: their camera hangs lower, and must see them as early as tall ones.
        (float, float, float)[] down = [(0, 0, 0), (.15f, 0, 2.8f * design.Proportions.Height), (.9f, 0, 0), (1, 0, 0)];
        Action(80, "ChangeIn")
            .Script(0, 3, new HideCharacter())
            .Go(0, 14, down)
            .Motion("ChangeIn", frames: 30, head: 0)
            .Effect(13, 14, "DustBig")
            .Sound(0, FighterCues.Jump)
            .Sound(13, FighterCues.Land)
            // The camera waits until the new fighter is seen. Opponents may strike at once, so they land in the player's view.
            .Alone(3, 30)
            .OnlyFor(TimelineKey.OperatableSide.PlayerAndPlayerSub)
            .Camera("ChangeInCamera", 3, 30)
            .OnlyFor(TimelineKey.OperatableSide.PlayerAndPlayerSub)
            // Scarves and long hair fly to the left: from the right they don't hide the opponent.
            .Script(4, 5, new SetPlayerCameraOffsetSide { side = SetPlayerCameraOffsetSide.Side.Right })
            .OnlyFor(TimelineKey.OperatableSide.PlayerOnly)
            .Shake(13, 10, .7f);
        // In a row there is no time for a film. The kick is that of the Finisher's row.
        const float KickBegins = 1.06f,
            KickEnds = 1.48f;
        var kick = Phase + (int)MathF.Round((motions["RisingRush"].Blows.First(static time => time > KickBegins) - KickBegins) * 60);
        Action(15, "RelayIn")
            .Script(0, 3, new HideCharacter())
            .Go(0, 14, down)
            .Motion("ChangeIn", toSeconds: .25f, frames: Phase, head: 0, tail: 0)
            .HitsFrom(Phase)
            .Motion("RisingRush", at: Phase, fromSeconds: KickBegins, toSeconds: KickEnds, head: 2)
            .Effect(13, 14, "Dust")
            .Sound(0, FighterCues.Jump)
            .Trail(Phase + 2, kick + 6, Node.b_R_Foot)
            .Sound(kick - 4, FighterCues.StrikeLight)
            .Voice(Phase, Strike)
            .Blow(kick, "DamageHL", sound: CommonCues.HitMedium, voice: Hurt);
        Action(81, "ChangeOut")
            .Motion("ChangeOut", head: 2, fromSeconds: .1f)
            .Go(0, 14, leap)
            .Sound(0, FighterCues.Jump)
            .Script(14, 27, new HideCharacter())
            // By then the camera follows the next fighter, who comes down the same way.
            .Script(3, 27, new HideCharacter())
            .OnlyFor(TimelineKey.OperatableSide.PlayerAndPlayerSub);
        Action(82, "ForceChangeOut")
            .Motion("ForceChangeOut", head: 1)
            .Label("Out", 6, 7)
            .Go(0, 24, [(0, 0, 0), (1, -5, 3)])
            .Script(20, 24, new HideCharacter());
        const int Seen = 110;
        Land(Action(83, "DemoStart").Motion("DemoStart", head: 0), "DustBig", .8f)
            .Voice(52, Cheer)
            .Camera("DemoStartCamera", 0, Seen)
            .Alone(0, Seen);
        Action(84, "DemoWin")
            .Down("DemoWin", Triumph)
            .Script(0, 1, new HideParticleSystemAll())
            .Voice(40, Cheer)
            .Camera("DemoWinCamera", 0, Triumph)
            .Label("Stay", 100, Triumph - 1, TimelineLabel.Method.Stop)
            .Lasts(Triumph);
        // The wind leaves the hero after a victory.
        const int Leaves = 72;
        if (Roster.Forms.Any(form => form.Name == design.Name))
            Find("DemoWin")
                .Flash(Leaves - 4, Leaves + 6, 0xFFFFFF, .5f)
                .Effect(Leaves, Leaves + 1, "DustBig")
                .Script(Leaves, Triumph, new PlayAnotherFormAction { formIndex = 0 });
        Action(85, "DemoLose").Motion("DemoLose");
        var burst = BlowOf("FormChange");
        Action(86, "FormChangeIn")
            .Motion("FormChange", head: 0)
            .Script(0, 1, new HideCharacter())
            .Undisturbed(0, burst + 40)
            .Camera("FormChangeCamera", 0, burst + 40, alone: true)
            .Darken(0, burst + 20, .6f)
            .Effect(0, burst, "Gather", Node.b_C_Chest, attached: true)
            .Effect(0, burst + 40, "Aura", Node.b_C_Pelvis, attached: true)
            .Sound(0, FighterCues.Gather)
            .Voice(burst - 6, StrikeHeavy)
            .Flash(burst - 2, burst + 8, 0xFFFFFF)
            .Effect(burst, burst + 1, "MuzzleBig", Node.b_C_Chest)
            .Effect(burst, burst + 1, "DustBig")
            .Sound(burst, FighterCues.Finisher)
            .Shake(burst, 26, 1.6f)
            .Script(burst, burst + 1, new PlayGhostAnimation { animationData = Awakening });
        Action(87, "FormChangeOut").Motion("Charge", toSeconds: .1f, head: 0).Script(1, 6, new HideCharacter());
        // A close-up: hide the opponent's effects.
        Find("FormChangeIn")
            .Script(0, burst + 40, new TemporarilyHideParticleSystem { targetSide = TemporarilyHideParticleSystem.TeamSide.OPPONENT });
        // The wind form ends without an effect.
        Action(88, "FormReturnIn")
            .Motion("BackStep", head: 0)
            .Script(0, 1, new HideCharacter())
            .Flash(0, 8, 0xFFFFFF, .5f)
            .Effect(0, 1, "DustBig")
            .Effect(0, 16, "Gather", Node.b_C_Chest, attached: true)
            .Sound(0, FighterCues.DashBack)
            .AfterImages(0, 12);
        // Remove this fighter's flames first.
        Action(89, "FormReturnOut")
            .Motion("Charge", toSeconds: .1f, head: 0)
            .Script(0, 6, new HideSecondaryModelByTag { tag = CharacterModelManager.Tag.Burner });
        const int Shown = EntranceShown,
            Roar = 120;
        // The team that watches a boss come in stands behind its leader; a partner in Tandem gets ready, too.
        Arrive(142, "StandBehind", 0, Shown, .9f, -1.2f);
        Action(144, "GetReady").Motion("Charge", frames: Shown, head: 8);
        Action(BossEntrances.Watcher, "BossIntroCamera")
            .Motion("Charge", frames: Shown, head: 8, tail: 0)
            .Script(0, Shown, Beside(1, "StandBehindLeft"))
            .Script(0, Shown, Beside(2, "StandBehindRight"))
            .Script(0, 1, new PlaySubTeamAction { actionName = "GetReady" })
            .Label("Stay", 0, Shown, TimelineLabel.Method.Stop)
            .Label("Out", Shown, Shown + 1)
            .Lasts(Shown + 1);
        Land(Action(90, "BossIntroAction").Motion("DemoStart", head: 0), "DustBig", 1.2f)
            .Camera("BossIntroCamera", 0, Shown, alone: true)
            .Flames(0, Shown, Light)
            .Effect(14, Shown, "Aura", Node.b_C_Pelvis, attached: true)
            .Script(40, 41, new PlayBossIntroVoice())
            .Effect(Roar - 40, Roar, "Gather", Node.b_C_Chest, attached: true)
            .Sound(Roar - 40, FighterCues.Gather)
            .Voice(Roar - 8, StrikeHeavy)
            .Effect(Roar, Roar + 1, "MuzzleBig", Node.b_C_Chest)
            .Effect(Roar, Roar + 1, "DustBig")
            .Flash(Roar - 2, Roar + 8, 0xFFFFFF, .6f)
            .Sound(Roar, FighterCues.Finisher)
            // Around the face.
            .Effect(Roar, Roar + 42, "FocusLines", beforeLens: new(0, .3f, 3))
            .Shake(Roar, 30, 2)
            // The last picture stays until the boss has finished speaking.
            .Label("Stay", Shown - 1, Shown, TimelineLabel.Method.Stop)
            .Lasts(Shown + 1);
        Action(92, "Provocation").Motion("Provocation").Voice(10, Cheer);
        Action(93, "MainAbility")
            .Motion("MainAbility")
            .Sound(0, FighterCues.Heal)
            .Voice(8, Cheer)
            .Script(
                0,
                50,
                new ChangeParticleInstance
                {
                    launcherNode = Node.b_C_Pelvis,
                    positionParentNode = Node.b_C_Pelvis,
                    changeFrame = 14,
                    beforParticleList = ["Gather"],
                    afterParticleList = ["Aura"],
                }
            );
    }

    /// <summary>Sounds of a fall on this ground, and steps for those who walk in.</summary>
    private ActionBuilder Land(ActionBuilder action, string dust, float shake, int from = 0)
    {
        if (design.Temper.Entrance.Lands <= 0)
            return action;
        var landing = from + (int)MathF.Round(design.Temper.Entrance.Lands * 60);
        action.Effect(landing, landing + 1, dust);
        return shake <= 0 ? action : action.Sound(0, FighterCues.Jump).Sound(landing, FighterCues.Land).Shake(landing, 13, shake);
    }

    /// <summary>Two actions for those who come in behind their leader, one on either side, and leave again.</summary>
    /// <param name="from">Frames of the leader's action, with which theirs runs in step.</param>
    private void Arrive(int id, string name, int from, int until, float aside, float behind)
    {
        foreach (var (i, side, sign) in new[] { (0, "Left", 1), (1, "Right", -1) })
            Land(Action(id + i, name + side).Motion("DemoStart", at: from, frames: until - from, head: 0, tail: 0), "Dust", 0, from)
                .Script(from, until, new LockTeammate { offsetPos = new(sign * aside, 0, behind), offsetRot = new(0, sign * -10, 0) })
                // Hidden at the cut. The next view would show the legs of a leap, or an effect right before the camera.
                .Script(until, until + 14, new HideCharacter())
                .Lasts(until + 14)
                .Sound(until, FighterCues.Jump);
    }

    /// <summary>The weapon comes into the hand, and the fist of a heavy blow is larger.</summary>
    private void Belongings()
    {
        if (design.IsArmed)
            foreach (
                var name in (string[])
                    [
                        "Attack1",
                        "Attack2",
                        "Attack3",
                        "StrikeArts",
                        "RisingRush",
                        .. FighterSequences.SendsWave(design.Name) ? new[] { "ExtraArts" } : [],
                    ]
            )
                Find(name)
                    .Script(
                        0,
                        Find(name).Length - 10,
                        new SwitchSecondaryModelByIndex { group = CharacterModelManager.Group.Accesory2, index = 1 }
                    );
        else if (design.Temper.Weight > 1)
            foreach (var name in (string[])["Attack3", "StrikeArts", "RisingRush"])
                Find(name)
                    .Script(
                        0,
                        Find(name).Length - 16,
                        new SetNodePose
                        {
                            targetNode = Node.b_R_Hand,
                            localScale = new(1.45f),
                            scale = true,
                        }
                    );
        // A thing on the ground is seen for longer than a copy of the body, but never more of them than a step has room for.
        if (design.LeavesBehind != "")
            foreach (var key in actions.SelectMany(static action => action.Build().timeline.keys))
                if ((key.data as Keys.Script)?.scriptObject.reference is GenerateAfterImage trail)
                    (trail.count, trail.freqencyFrame) = (8, 4);
        // Beaten fighters lose their hats, winners keep them.
        if (design.Hat is { trigger: AccesoryFunction.Trigger.Kelvo })
        {
            var fly = new PlayAccessoryAnimation { accesoryName = "Accessory" };
            Find("Die").Script(2, 3, fly);
            Find("FinishDie").Script(2, 3, fly);
        }
        // In the dust of the fall.
        if (design.TurnsToBronze)
            foreach (var part in (FigurePart[])[FigurePart.Body, FigurePart.Face, FigurePart.Accessory])
                Find("FinishDie")
                    .Script(
                        70,
                        71,
                        new CopyBodyMaterialTo
                        {
                            nodePathFrom = $"{CharacterNode.GetNodePath(Node.b_C_Head)}/{FigurePart.Accessory}",
                            nodePathTo = part.ToString(),
                        }
                    );
        if (design.Items is not [var item, ..])
            return;
        Find("ShotArts").Script(2 * Phase, Find("ShotArts").Length - 12, new HideItemNodes());
        // It grows with the ability, is put down after a victory and lost in a defeat.
        Find("MainAbility")
            .Script(
                14,
                50,
                new SetNodePoseByNodePath
                {
                    nodePath = item,
                    localScale = new(1.5f),
                    scale = true,
                }
            );
        var gone = new SetNodePoseByNodePath
        {
            nodePath = item,
            localScale = Vector3.Zero,
            scale = true,
        };
        Find("DemoWin").Script(0, Find("DemoWin").Length, gone);
        Find("FinishDie").Script(4, Find("FinishDie").Length, gone);
    }

    /// <summary>Two light attacks that meet: sparks between them, and both spring back.</summary>
    private void Crashes()
    {
        foreach (var (id, name) in new[] { (100, "NormalAttackCrashA"), (101, "NormalAttackCrashB") })
            Action(id, name)
                .Motion("Clash", toSeconds: .30f, head: 1, tail: 0)
                .Effect(10, 11, "Clash", Node.b_R_Hand)
                .Sound(10, FighterCues.Clash)
                .Shake(10, 12, 1.2f)
                .Motion("BackStep", at: 18, head: 2);
    }
}
