/*
 * Builds all motions of one temper as a list, which MotionBaker turns into clips. The groups mix
 * the temper's guard, stance, weight, blows and faces with shared poses. From a motion's second
 * step on, repeating the same pose object makes a hold in which Motion.At lets the body sway; a
 * copy made by a with expression is blended instead. A Strike step also counts as a blow, which
 * means 60 frames a second and a blow event. Breath, blinking and trembling sit in Alive; setting
 * it replaces the former function, so Glimpse and Felt call that one themselves.
 */
using Vortan.Engine.Drawing;
using static Vortan.Content.Geometry.Maths;
using static Vortan.Content.Motions.AttackPoses;
using static Vortan.Content.Motions.PoseLibrary;
using static Vortan.Content.Motions.ScenePoses;

namespace Vortan.Content.Motions;

/// <summary>Every movement that a fighter needs, by the names under which battle actions and menus ask for them.</summary>
public static class MotionLibrary
{
    /// <summary>
    /// Seconds from the wound-up pose to the hit. Motions that use it share one speed of striking,
    /// whatever the fighter's weight.
    /// </summary>
    private const float Blow = .07f;

    /// <summary>
    /// The spreads run all groups at once, so each call builds new motions. Only the hold poses at
    /// the end don't depend on the temper.
    /// </summary>
    public static IReadOnlyList<Motion> For(Temper temper) =>
        [
            .. Moving(temper),
            .. Attacks(temper),
            .. Arts(temper),
            .. Defence(temper),
            .. Reactions(temper),
            .. KnockOuts.Of(temper),
            .. Changes(temper),
            .. Scenes(temper),
            .. HoldPoses.Motions,
        ];

    // ---- waiting and moving ----

    private static IEnumerable<Motion> Moving(Temper temper)
    {
        var g = temper.Guard;
        // Glimpse counts in parts of the whole length, which is two breaths. With a breath of 2
        // seconds the motion lasts 4, and the eyes are closed from 2.64 to 2.80.
        yield return Glimpse(Breathing("Idle", g, temper.Breath), Expression.Closed, .66f, .70f);
        // An exhausted fighter looks doubtful.
        yield return Glimpse(
            Breathing(
                "IdleTired",
                Tired(g),
                new Breath(temper.Breath.Seconds * .6f, temper.Breath.Bounce + 1.6f, temper.Breath.Sway * .5f)
            ),
            Expression.Doubt,
            .45f,
            .85f
        );
        // The last two numbers are the direction: forwards or back, then left or right, with left
        // positive.
        yield return Gaits.Of("MoveFront", g, 1, 0);
        yield return Gaits.Of("MoveBack", g, -1, 0);
        yield return Gaits.Of("MoveLeft", g, 0, 1);
        yield return Gaits.Of("MoveRight", g, 0, -1);
        // The second half mirrors the first, so one round of .56 seconds holds two strides. The
        // last key repeats the first, which closes the loop; MotionBaker leaves out the frame at
        // the very end, so the pose isn't shown twice.
        yield return new Motion(
            "Run",
            [
                new(0, RunStride, Ease.Sine),
                new(.14f, RunPassing, Ease.Sine),
                new(.28f, RunStride.Mirrored(), Ease.Sine),
                new(.42f, RunPassing.Mirrored(), Ease.Sine),
                new(.56f, RunStride, Ease.Sine),
            ],
            Loops: true
        );
        // Strike is used for its speed, but it also gives the step a blow event at .08 seconds.
        // Naming Dash twice makes a hold, so the body carries on slightly forwards before it
        // returns to the guard.
        yield return Motion.Of("FrontStep", g, (.08f, Dash, Ease.Strike), (.16f, Dash, Ease.Linear), (.20f, g, Ease.Sine));
        yield return Motion.Of("BackStep", g, (.08f, LeanBack, Ease.Strike), (.14f, LeanBack, Ease.Linear), (.20f, g, Ease.Sine));
        yield return Motion.Of("LeftStep", g, (.08f, StepLeft, Ease.Strike), (.12f, StepLeft, Ease.Linear), (.20f, g, Ease.Sine));
        yield return Motion.Of("RightStep", g, (.08f, StepRight, Ease.Strike), (.12f, StepRight, Ease.Linear), (.20f, g, Ease.Sine));
        // Out to the side, gone by .15 seconds, and back in the same side step at .30. The two
        // Strikes give two blow events, at .05 and .30.
        yield return Motion.Of(
            "LeftVanish",
            g,
            (.05f, StepLeft, Ease.Strike),
            (.10f, Vanish, Ease.Sine),
            (.15f, StepLeft, Ease.Strike),
            (.20f, g, Ease.Sine)
        );
        yield return Motion.Of(
            "RightVanish",
            g,
            (.05f, StepRight, Ease.Strike),
            (.10f, Vanish, Ease.Sine),
            (.15f, StepRight, Ease.Strike),
            (.20f, g, Ease.Sine)
        );
    }

    /// <summary>Out of breath: the back bends, and fists become heavy.</summary>
    private static Pose Tired(Pose guard) =>
        guard with
        {
            Hips = guard.Hips + Vec(0, -.05f, -.02f),
            Spine = guard.Spine + Vec(16, 0, 0),
            Head = guard.Head + Vec(8, 0, 4),
            Expression = Expression.Grit,
            LeftArm = guard.LeftArm with { Fist = guard.LeftArm.Fist + Vec(.05f, -.24f, -.14f) },
            RightArm = guard.RightArm with { Fist = guard.RightArm.Fist + Vec(.07f, -.28f, -.18f) },
        };

    /// <summary>Any stance, alive. Weight goes to one foot and to the other in two breaths.</summary>
    private static Motion Breathing(string name, Pose pose, Breath breath) =>
        new(name, [new(0, pose, Ease.Linear), new(2 * breath.Seconds, pose, Ease.Linear)], Loops: true) { Alive = breath.Move };

    /// <summary>Another face for a part of the time: eyes blink, and thoughts show.</summary>
    private static Motion Glimpse(Motion motion, Expression face, float from, float to) =>
        motion with
        {
            Alive = (pose, time) =>
                (motion.Alive?.Invoke(pose, time) ?? pose) is var alive && time / motion.Length % 1 is var t && t >= from && t < to
                    ? alive with
                    {
                        Expression = face,
                    }
                    : alive,
        };

    // ---- attacks ----

    private static IEnumerable<Motion> Attacks(Temper temper)
    {
        // Weight stretches only winding up and coming back. The blow and the hold after it keep
        // their length, so heavy fighters hit as fast as light ones: with a weight of 1.2 an
        // attack takes .57 seconds instead of .51.
        var (g, w) = (temper.Guard, temper.Weight);
        // Needs at least three blows in the temper. Names count from 1, the list from 0.
        for (var i = 0; i < 3; i++)
        {
            var (windUp, blow, _) = temper.Blows.All[i];
            yield return Motion.Of(
                $"Attack{i + 1}",
                g,
                (.10f * w, windUp, Ease.Sine),
                (Blow, blow, Ease.Strike),
                (.12f, blow, Ease.Linear),
                (.22f * w, g, Ease.Sine)
            );
        }
        // Two steps in a phase, and then the blow.
        yield return Motion.Of(
            "Tackle",
            g,
            (.11f, RamStride, Ease.Sine),
            (.14f, RamStride with { LeftLeg = RamStride.RightLeg, RightLeg = RamStride.LeftLeg }, Ease.Sine),
            (Blow, Ram, Ease.Strike),
            (.12f, Ram, Ease.Linear),
            (.22f, g, Ease.Sine)
        );
        // After a miss. The last stumble alone fills a short time.
        yield return Motion.Of(
            "OffBalance",
            g,
            (.18f, Stumble, Ease.Sine),
            (.24f, Teeter, Ease.Sine),
            (.20f, g, Ease.Sine),
            (.14f, Stumble, Ease.Sine),
            (.30f, g, Ease.Sine)
        );
        // The shot leaves at .14 + .07 = .21 seconds, where the blow event is.
        yield return Motion.Of(
            "AttackShot",
            g,
            (.14f, Gather, Ease.Sine),
            (Blow, temper.Shot, Ease.Strike),
            (.18f, temper.Shot, Ease.Linear),
            (.24f, g, Ease.Sine)
        );
        // Both keys hold the same pose, so all movement comes from the trembling. With only two
        // keys Motion.At doesn't treat this as a hold, and no sway is added.
        yield return Trembling(new Motion("Charge", [new(0, Charge, Ease.Linear), new(.8f, Charge, Ease.Linear)], Loops: true));
        // Begins in the pose that the loop of Charge holds, so it can follow at any moment.
        yield return Motion.Of("ChargeEnd", Charge, (.22f, g, Ease.Sine));
        // Doesn't return to the guard: the fists stay together until another motion takes over.
        yield return Motion.Of("Clash", g, (.12f, PunchWindUp, Ease.Sine), (Blow, FistToFist, Ease.Strike), (.6f, FistToFist, Ease.Linear));
    }

    private static IEnumerable<Motion> Arts(Temper temper)
    {
        var (g, w) = (temper.Guard, temper.Weight);
        var (first, second, finish) = (temper.Blows.All[0], temper.Blows.All[1], temper.Finish);
        // Made once and used for several steps on purpose: as the same object they are holds. Two
        // separate copies with equal values would stand still.
        var (gather, charge) = (Gather with { Expression = temper.Resolve }, Charge with { Expression = temper.Resolve });
        // Tells a strike from a shot.
        var coiled = first.WindUp with
        {
            Hips = first.WindUp.Hips + Vec(0, -.12f, -.08f),
            Spine = first.WindUp.Spine + Vec(12, 0, 0),
            Expression = temper.Resolve,
        };
        // Four Strikes, thus four blow events: with a weight of 1 the dash at .16, then the blows
        // at .41, .68 and 1.07 seconds. Weight delays only the second and the third blow.
        yield return Motion.Of(
            "StrikeArts",
            g,
            (.08f, coiled, Ease.Sine),
            (.08f, Dash, Ease.Strike),
            (.10f, Dash, Ease.Linear),
            (.08f, first.WindUp, Ease.Sine),
            (Blow, first.Blow, Ease.Strike),
            (.08f, first.Blow, Ease.Linear),
            (.12f * w, second.WindUp, Ease.Sine),
            (Blow, second.Blow, Ease.Strike),
            (.12f, second.Blow, Ease.Linear),
            (.18f * w, finish.WindUp, Ease.Sine),
            (.09f, finish.Blow, Ease.Strike),
            (.26f, finish.Blow, Ease.Linear),
            (.30f, g, Ease.Sine)
        );
        // Gathers for .44 seconds before the shot, which comes at .51.
        yield return Motion.Of(
            "ShotArts",
            g,
            (.20f, gather, Ease.Sine),
            (.24f, gather, Ease.Linear),
            (Blow, temper.Shot, Ease.Strike),
            (.36f, temper.Shot, Ease.Linear),
            (.28f, g, Ease.Sine)
        );
        // The blast comes at 1.30 seconds and is held for .90. That is longer than the .65 from
        // which Motion changes the face after a blow: a shout or a fierce look turns to effort
        // after .38 seconds and to triumph after .70.
        yield return Motion.Of(
            "SpecialArts",
            g,
            (.26f, charge, Ease.Sine),
            (.44f, charge, Ease.Linear),
            (.22f, gather, Ease.Sine),
            (.30f, gather, Ease.Linear),
            (.08f, Blast, Ease.Strike),
            (.90f, Blast, Ease.Linear),
            (.34f, g, Ease.Sine)
        ) with
        {
            Alive = Tremble(.5f),
        };
        // The fierce face lasts for the strike only. The step after it is a different object, so
        // it is blended and brings back the temper's own resolve.
        yield return Motion.Of(
            "ExtraArts",
            g,
            (.24f, Focus, Ease.Sine),
            (.34f, Focus, Ease.Linear),
            (.10f, Charge with { Expression = Expression.Fierce }, Ease.Strike),
            (.40f, charge, Ease.Linear),
            (.30f, g, Ease.Sine)
        );
        // This Alive takes the place of any that Into has set.
        yield return temper.Special.Into("SpecialOpening", temper.Resolve) with
        {
            Alive = Tremble(.5f),
        };
        yield return temper.Ultimate.Into("UltimateOpening", temper.Resolve) with
        {
            Alive = Tremble(.5f),
        };
        // The name comes from the art itself, whereas a climax is renamed below. Tempers without a
        // climax simply have no such motion.
        yield return Felt(temper.Finale.Body(temper), temper);
        if (temper.Climax is { } climax)
            yield return Felt(climax.Body(temper), temper) with
            {
                Name = "Climax",
            };
        // Blow events at .14, .63, .90, 1.28 and 1.78 seconds, for dash, punch, uppercut, kick and
        // blast. The last is held for .80 seconds, long enough for the change of face after a
        // great blow.
        yield return Motion.Of(
            "RisingRush",
            g,
            (.14f, Dash, Ease.Strike),
            (.30f, Dash, Ease.Linear),
            (.12f, PunchWindUp, Ease.Sine),
            (Blow, Punch, Ease.Strike),
            (.10f, Punch, Ease.Linear),
            (.10f, UppercutWindUp, Ease.Sine),
            (Blow, Uppercut, Ease.Strike),
            (.16f, Uppercut, Ease.Linear),
            (.14f, KickWindUp, Ease.Sine),
            (.08f, Kick, Ease.Strike),
            (.20f, Kick, Ease.Linear),
            (.22f, gather, Ease.Sine),
            (.08f, Blast, Ease.Strike),
            (.80f, Blast, Ease.Linear),
            (.34f, g, Ease.Sine)
        );
        // What is summoned can appear at .54 seconds, when the Strike arrives.
        yield return Motion.Of(
            "MainAbility",
            g,
            (.22f, Focus, Ease.Sine),
            (.20f, Focus, Ease.Linear),
            (.12f, Summon, Ease.Strike),
            (.50f, Summon, Ease.Linear),
            (.30f, g, Ease.Sine)
        );
        // The held stance has another face and so is a new object: the expression changes during
        // these .50 seconds, and the body doesn't sway.
        yield return Motion.Of(
            "Provocation",
            g,
            (.24f, temper.Stance.Pose, Ease.Sine),
            (.50f, temper.Stance.Pose with { Expression = Expression.Triumph }, Ease.Linear),
            (.26f, g, Ease.Sine)
        );
    }

    /// <summary>Adds an expression to special arts that don't set one.</summary>
    private static Motion Felt(Motion art, Temper temper)
    {
        // A fighter who is sure of winning smiles, anyone else looks serious.
        var own = temper.Resolve == Expression.Triumph ? Expression.Smile : Expression.Serious;
        return art with
        {
            Alive = (pose, time) =>
            {
                // The art's own life goes first, because it may set a face. Calm counts as none
                // set, so an art can't keep a calm face on purpose.
                var now = art.Alive?.Invoke(pose, time) ?? pose;
                return now.Expression == Expression.Calm ? now with { Expression = own } : now;
            },
        };
    }

    // ---- guard and hits ----

    private static IEnumerable<Motion> Defence(Temper temper)
    {
        var g = temper.Guard;
        // Block under pressure: lower, further back and with the spine bent back. Going there and
        // returning to Block shows the force of the hit without opening the guard.
        var pushed = Block with { Hips = Block.Hips + Vec(0, -.04f, -.10f), Spine = Block.Spine + Vec(-8, 0, 0) };
        yield return Motion.Of("AutoGuardSuccess", g, (.06f, Block, Ease.Strike), (.05f, pushed, Ease.Strike), (.14f, Block, Ease.Sine));
        // Begins in Block, not in the guard, as the arms are already up; AutoGuardEnd then brings
        // them down.
        yield return Motion.Of("AutoGuardLastSuccess", Block, (.05f, pushed, Ease.Strike), (.20f, Block, Ease.Sine));
        yield return Motion.Of("AutoGuardEnd", Block, (.22f, g, Ease.Sine));
        // Comes in out of a leap and ends in Cover, the pose in which CoverOut begins.
        yield return Motion.Of("CoverIn", Leap, (.12f, Cover, Ease.Strike), (.40f, Cover, Ease.Linear));
        yield return Motion.Of(
            "CoverPush",
            Leap,
            (.12f, Shove, Ease.Strike),
            (.14f, Shove, Ease.Linear),
            (.08f, Cover, Ease.Sine),
            (.18f, Cover, Ease.Linear)
        );
        // Strikes straight out of the leap, without winding up, and ends in Block, where
        // AutoGuardEnd can begin.
        yield return Motion.Of(
            "CoverAttack",
            Leap,
            (.12f, temper.Blows.All[0].Blow, Ease.Strike),
            (.18f, temper.Blows.All[0].Blow, Ease.Linear),
            (.08f, Block, Ease.Sine),
            (.14f, Block, Ease.Linear)
        );
        yield return Motion.Of("CoverOut", Cover, (.20f, Leap, Ease.Sine));
    }

    private static IEnumerable<Motion> Reactions(Temper temper)
    {
        var g = temper.Guard;
        // As long as a tap stuns, so that the blow is visible in the body. The rules never wait longer.
        foreach (var (name, pose) in ((string, Pose)[])[("HF", Hit), ("HL", HitLeft), ("HR", HitRight), ("BF", HitBody), ("BB", HitBack)])
            yield return Motion.Of(
                $"Damage{name}",
                g,
                (.05f, pose, Ease.Strike),
                (.13f, pose, Ease.Linear),
                (.12f, name == "HR" ? StaggerToRight : Stagger, Ease.Sine),
                (.20f, g, Ease.Sine)
            );
        // Starts from Hit and never returns to the guard: after .96 seconds the fighter lies in
        // KnockedDown, which is the first pose of GetUp.
        yield return Motion.Of(
            "DamageBlow",
            Hit,
            (.08f, BlownAway, Ease.Strike),
            (.36f, BlownAway with { Pelvis = BlownAway.Pelvis + Vec(-16, 20, 0) }, Ease.Linear),
            (.18f, KnockedDown, Ease.Fall),
            (.10f, Rebound, Ease.Sine),
            (.10f, KnockedDown, Ease.Fall),
            (.14f, KnockedDown, Ease.Linear)
        );
        // Floats to a slightly turned pelvis and back in .8 seconds. The first and last keys have
        // to stay the same pose.
        yield return new Motion(
            "BlownAway",
            [
                new(0, BlownAway, Ease.Linear),
                new(.4f, BlownAway with { Pelvis = BlownAway.Pelvis + Vec(-8, 12, 6) }, Ease.Sine),
                new(.8f, BlownAway, Ease.Sine),
            ],
            Loops: true
        );
        yield return Drifting.Of(temper);
        // Kneel is copied twice, so the two steps are different objects: the fighter rests for .14
        // seconds without swaying.
        yield return Motion.Of(
            "GetUp",
            KnockedDown,
            (.34f, Kneel with { Expression = Expression.Grit }, Ease.Sine),
            (.14f, Kneel with { Expression = Expression.Grit }, Ease.Linear),
            (.30f, g, Ease.Sine)
        );
        // Reels from one side to the other and back. Mirroring gives the second side, so a change
        // to Dazed changes both.
        yield return new Motion(
            "DmgStatusFaint",
            [new(0, Dazed, Ease.Linear), new(.7f, Dazed.Mirrored(), Ease.Sine), new(1.4f, Dazed, Ease.Sine)],
            Loops: true
        );
        // Like Charge, one pose that moves only through trembling, which needs a face that Tremble
        // accepts.
        yield return Trembling(
            new Motion("DmgStatusParalyze", [new(0, HitBody, Ease.Linear), new(.8f, HitBody, Ease.Linear)], Loops: true)
        );
    }

    // ---- coming and going ----

    private static IEnumerable<Motion> Changes(Temper temper)
    {
        var g = temper.Guard;
        // Lands within .18 seconds and straightens up. ChangeOut goes the other way, through the
        // same two poses, and ends in the leap.
        yield return Motion.Of("ChangeIn", Leap, (.18f, Landing, Ease.Strike), (.10f, Landing, Ease.Linear), (.24f, g, Ease.Sine));
        yield return Motion.Of("ChangeOut", g, (.12f, Landing, Ease.Sine), (.12f, Leap, Ease.Strike), (.20f, Leap, Ease.Linear));
        yield return Motion.Of("ForceChangeOut", Hit, (.10f, BlownAway, Ease.Strike), (.30f, BlownAway, Ease.Linear));
        // Power breaks out at .24 + .60 + .12 = .96 seconds. It is held for .60, just under the
        // .65 from which Motion would change the face.
        yield return Motion.Of(
            "FormChange",
            g,
            (.24f, Focus, Ease.Sine),
            (.60f, Focus, Ease.Linear),
            (.12f, Charge, Ease.Strike),
            (.60f, Charge, Ease.Linear),
            (.30f, g, Ease.Sine)
        ) with
        {
            Alive = Tremble(.6f),
        };
    }

    private static IEnumerable<Motion> Scenes(Temper temper)
    {
        var (g, rest) = (temper.Guard, temper.Stance.Pose);
        // A triumph pose without a face of its own gets a triumphant one; other faces stay.
        // TriumphAgain below always gets it.
        var won = temper.Triumph.Expression == Expression.Calm ? temper.Triumph with { Expression = Expression.Triumph } : temper.Triumph;
        yield return temper.Entrance.Into(g, "DemoStart");
        // Varies from fight to fight.
        yield return temper.Entrance.EndingIn(temper.Greeting).Into(g, "DemoStartAgain");
        // Loops for as long as the fighter is shown.
        yield return Breathing("Arrived", temper.Entrance.Look, temper.Breath);
        yield return Triumph("DemoWin", temper, g, rest, won);
        yield return Triumph("DemoWinAgain", temper, g, rest, temper.TriumphAgain with { Expression = Expression.Triumph });
        // Looks up: closed eyes and a bowed head would look like resting.
        var beaten = Sit with
        {
            Head = Vec(-4, 0, 10),
            Expression = Expression.Sad,
        };
        // The first .60 seconds are only breath, as a first step is never a hold. The fighter sits
        // at 1.10 and stays there until 2.30; the motion doesn't loop.
        yield return Motion.Of("DemoLose", Kneel, (.60f, Kneel, Ease.Linear), (.50f, beaten, Ease.Sine), (1.20f, beaten, Ease.Linear)) with
        {
            Alive = new Breath(1.3f, Sway: .4f).Move,
        };
        yield return temper.Stance.Alone("HomeIdle");
        // Wag replaces the usual breath, so it has to supply all extra movement of the greeting.
        yield return Motion.Of(
            "HomeGreet",
            rest,
            (.36f, temper.Greeting, Ease.Sine),
            (.80f, temper.Greeting, Ease.Linear),
            (.40f, rest, Ease.Sine)
        ) with
        {
            Alive = Greetings.Wag,
        };
        yield return Motion.Of(
            "HomeTalk",
            rest,
            (.30f, Explain, Ease.Sine),
            (.90f, Explain with { Expression = Expression.Smile }, Ease.Linear),
            (.36f, rest, Ease.Sine)
        );
        // The same crouch comes before and after the jump: once to gather strength, once to take
        // up the landing.
        yield return Motion.Of(
            "HomeCheer",
            rest,
            (.18f, Landing with { Expression = Expression.Smile }, Ease.Sine),
            (.16f, Cheer, Ease.Strike),
            (.14f, Cheer, Ease.Linear),
            (.16f, Landing with { Expression = Expression.Smile }, Ease.Sine),
            (.34f, rest, Ease.Sine)
        );
        yield return Look("SpecialLook", temper.Greeting);
        yield return Look("UltimateLook", temper.Picture);
        // Draws: the player's hand sets how far the letter is folded, and how strongly the line is pulled.
        yield return Motion.Of("FoldLetter", WithLetter, (1, Folding, Ease.Linear));
        // One second and a linear way make time the same as the share of the pull: at .25 the line
        // is pulled by a quarter. It ends in the pose with which LetLineGo begins.
        yield return Motion.Of("PullLine", AtLine, (1, PullingLine, Ease.Linear));
        // Other tempers lack this motion, so it can't be asked for without knowing that there is
        // an audience.
        if (temper.Climax?.Audience != null)
            yield return Motion.Of(
                "BowToAudience",
                rest,
                (.36f, Bow, Ease.Sine),
                (.70f, Bow, Ease.Linear),
                (.40f, rest with { Expression = Expression.Joy }, Ease.Sine)
            );
        // Lets go once in .3 seconds, then repeats only the looking. That part lasts two breaths,
        // so the weight is back where it was when the loop starts again.
        yield return new Motion(
            "LetLineGo",
            [
                new(0, PullingLine, Ease.Linear),
                new(.3f, LookingAfter, Ease.Strike),
                new(.3f + 2 * temper.Breath.Seconds, LookingAfter, Ease.Linear),
            ],
            Loops: true
        )
        {
            LoopsFrom = .3f,
            Alive = temper.Breath.Move,
        };
        yield return Breathing("Portrait", temper.Picture, temper.Breath);
        // A default head is one without any turn: it looks straight ahead, whatever the growing
        // pose had.
        yield return Breathing("Grow", temper.Growing with { Head = default, Expression = Expression.Smile }, temper.Breath);
        // One full swing in 1.8 seconds, the length of the loop; the two numbers have to stay
        // equal. At .45 seconds swing is 1: the pelvis tips by 7 degrees, and the right leg goes
        // further than the left, .16 against .12. The pattern always matches and only gives the
        // sine a name.
        yield return new Motion("HangOn", [new(0, Hanging, Ease.Linear), new(1.8f, Hanging, Ease.Linear)], Loops: true)
        {
            Alive = static (pose, time) =>
                MathF.Sin(time * Turn / 1.8f) is var swing
                    ? pose with
                    {
                        Pelvis = pose.Pelvis + Vec(7 * swing, 0, 0),
                        LeftLeg = pose.LeftLeg with { Ankle = pose.LeftLeg.Ankle + Vec(0, 0, .12f * swing) },
                        RightLeg = pose.RightLeg with { Ankle = pose.RightLeg.Ankle + Vec(0, .05f * swing, .16f * swing) },
                    }
                    : pose,
        };
        // How a mood holds the body during speech.
        foreach (
            var (name, pose) in ((string, Pose)[])
                [
                    ("Happy", Happy),
                    ("Angry", Angry),
                    ("Sad", Sad),
                    ("Surprised", Surprised),
                    ("Serious", temper.Stance.HasHandsOnHips ? Proud : Serious),
                    ("Hurt", Hurt),
                    ("Explain", Explain),
                    ("Sorry", Sorry),
                    ("Hold", Hold),
                ]
        )
            yield return Breathing($"Talk{name}", pose, temper.Breath);
        // Calls out to teammates.
        var called = Charge with
        {
            Expression = Expression.Shout,
            Spine = Vec(-4, 0, 0),
            Head = Vec(4, 0, 0),
        };
        // Held for .5 seconds, too short for the change of face after a blow, so the shout stays
        // to the end. That shout is also what lets Tremble act.
        yield return Motion.Of(
            "RushCall",
            Gather with
            {
                Expression = Expression.Serious,
            },
            (.14f, called, Ease.Strike),
            (.5f, called, Ease.Linear)
        ) with
        {
            Alive = Tremble(.5f),
        };
    }

    /// <summary>The joy of the winner, as a loop: hops, or arms that go down a little and up again.</summary>
    private static Motion Triumph(string name, Temper temper, Pose guard, Pose rest, Pose won)
    {
        // Must be the sum of the first three steps: .40 + .20 + .24. The third step is derived
        // from it, so it has to stay above .60.
        const float Begins = .84f;
        // If even the lower ankle is above .1, both feet are off the ground.
        var isJump = MathF.Min(won.LeftLeg.Ankle.Y, won.RightLeg.Ankle.Y) > .1f;
        // The low point between two high ones. A jumper bends the knees on standing feet; anyone
        // else only sinks by .05 and keeps the legs as they are.
        var low = won with
        {
            // Shown for long: the eyes open again with every breath.
            Expression = won.Expression switch
            {
                Expression.Joy => Expression.Triumph,
                Expression.Wink => Expression.Smile,
                var face => face,
            },
            Hips = won.Hips with { Y = isJump ? -.12f : won.Hips.Y - .05f },
            Spine = won.Spine + Vec(7, 0, 0),
            LeftArm = Lower(won.LeftArm),
            RightArm = Lower(won.RightArm),
            LeftLeg = isJump ? Stand.LeftLeg : won.LeftLeg,
            RightLeg = isJump ? Stand.RightLeg : won.RightLeg,
        };
        (float, Pose, Ease)[] once = isJump
            ? [(.22f, low, Ease.Fall), (.3f, low, Ease.Linear), (.26f, won, Ease.Sine), (.22f, won, Ease.Linear)]
            : [(.3f, low, Ease.Sine), (.25f, won, Ease.Sine), (.45f, won, Ease.Linear)];
        // Two breaths bring the weight back to where it was.
        var rounds = once.Concat(once).Select(step => (step.Item1 * temper.Breath.Seconds, step.Item2, step.Item3));
        // The parts of one round add up to 1 and are multiplied by the seconds of a breath, so two
        // rounds last exactly two breaths. They end in won, the pose at .84 seconds to which the
        // loop returns.
        return Motion.Of(
            name,
            guard,
            [(.40f, rest, Ease.Sine), (.20f, rest, Ease.Linear), (Begins - .60f, won, Ease.Strike), .. rounds]
        ) with
        {
            Loops = true,
            LoopsFrom = Begins,
            Alive = temper.Breath.Move,
        };

        // Only arms held high go down: a fist at .94 comes to .64, while one at .1 stays, as it
        // may rest on the hip.
        static ArmPose Lower(ArmPose arm) => arm.Fist.Y < .2f ? arm : arm with { Fist = arm.Fist + Vec(.06f, -.3f, .08f) };
    }

    /// <summary>After a special art: turns round to the camera, pleased.</summary>
    private static Motion Look(string name, Pose pose)
    {
        // Away from the opponent, and a little towards the camera.
        var turned = pose with
        {
            Whole = Vec(0, 163, 0),
            Expression = pose.Expression is Expression.Calm or Expression.Closed ? Expression.Triumph : pose.Expression,
        };
        // Turns by 93 degrees in .12 seconds, from 70 to 163, and then holds. The opening pose
        // keeps its own face.
        return Motion.Of(name, pose with { Whole = Vec(0, 70, 0) }, (.12f, turned, Ease.Sine), (.60f, turned, Ease.Linear));
    }

    // ---- life on top ----

    private static Motion Trembling(Motion motion) => motion with { Alive = Tremble(1) };

    /// <summary>The strain of holding power; the period divides the loops' length.</summary>
    private static Func<Pose, float, Pose> Tremble(float strength) =>
        (pose, time) =>
        {
            // Only a strained face trembles. In an art with several poses the shaking therefore
            // starts and stops by itself as the expression changes.
            if (pose.Expression is not (Expression.Grit or Expression.Shout or Expression.Pain))
                return pose;
            // Ten shakes a second, so eight whole ones in a loop of .8 seconds, and no jump where
            // it closes. At 30 frames a second each shake has just three frames; much faster ones
            // couldn't be shown.
            var shake = strength * MathF.Sin(time * Turn * 10);
            return pose with { Spine = pose.Spine + Vec(.9f * shake, 0, .7f * shake), Hips = pose.Hips + Vec(.002f * shake, 0, 0) };
        };
}
