/*
 * Builds the entrances of bosses as timed actions and keeps them in the table All under their
 * names. OnStrings, Greeting and Waiting return an unfinished builder, to which Of adds the voice,
 * the holding label and the final length. Boss and Brace finish their own actions, and FromBelow
 * pairs them. Times are frames from the start of the action, so when one moment moves, whatever is
 * timed to it must move as well.
 */
using Vortan.Battle.Actions;
using Vortan.Battle.Setting;
using Vortan.Content.Motions;
using static Vortan.Content.Battle.Calls;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Content.Battle;

/// <summary>Entrances that any boss can have.</summary>
public static class BossEntrances
{
    /// <summary>Up from under the ring, as giants come.</summary>
    public const string Rise = nameof(Rise);

    /// <summary>Sinks down, and strings draw the body up again.</summary>
    public const string Strings = nameof(Strings);

    /// <summary>Greets the crowd under a rain of paper.</summary>
    public const string Greets = nameof(Greets);

    /// <summary>Has been waiting there, with the back turned.</summary>
    public const string Waits = nameof(Waits);

    /// <summary>
    /// Filled once, by the static initializer, so all who read it share these entries.
    /// </summary>
    public static readonly BossIntros All = new()
    {
        intros = new()
        {
            [Rise] = FromBelow(),
            [BossIntros.OfTandem] = FromBelow(),
            [Strings] = Of(OnStrings()),
            [Greets] = Of(Greeting()),
            [Waits] = Of(Waiting()),
        },
    };

    /// <summary>
    /// Both actions have a stop label that ends at frame 270, and both last 271 frames. Change
    /// their lengths together, or one side runs out before the other.
    /// </summary>
    private static BattleBossIntroData FromBelow() =>
        new()
        {
            bossAction = DocumentHolder.Of(new DocumentRoot { actions = [Boss()] }),
            cameraAction = DocumentHolder.Of(new DocumentRoot { actions = [Brace()] }),
        };

    /// <summary>The player's team stands and watches, as it does by itself.</summary>
    private static BattleBossIntroData Of(ActionBuilder boss) =>
        new()
        {
            bossAction = DocumentHolder.Of(
                new DocumentRoot
                {
                    actions =
                    [
                        // The last picture stays until the boss has finished speaking.
                        boss.Script(40, 41, new PlayBossIntroVoice())
                            .Label("Stay", Watched - 1, Watched, TimelineLabel.Method.Stop)
                            .Lasts(Watched + 1)
                            .Build(),
                    ],
                }
            ),
        };

    /// <summary>
    /// The first way ends .5 m up, and the second, which counts from where it begins, takes .5 m
    /// away, so the body is back on the ground at frame 136. Change both together, or the boss ends
    /// in the air or under the floor.
    /// </summary>
    private static ActionBuilder OnStrings()
    {
        const int Hangs = 62,
            Drops = 128,
            Stands = Drops + 8;
        // Adrift gets 128 - 62 = 66 frames for 1.1 s, which is its own speed. Provocation runs to
        // Watched + 1, the length that Of sets, so there is still a pose where the action holds.
        var boss = Action(90, "BossIntroAction")
            .Motion("DemoLose", toSeconds: 1.1f, frames: Hangs, head: 18, tail: 0)
            .Effect(14, 15, "Dust")
            .Motion("Adrift", at: Hangs, toSeconds: 1.1f, frames: Drops - Hangs, head: 26, tail: 0)
            .Go(Hangs, Drops, [(0, 0, 0), (.7f, 0, .55f), (1, 0, .5f)])
            .Go(Drops, Stands, [(0, 0, 0), (1, 0, -.5f)])
            .Effect(Stands, Stands + 1, "DustBig")
            .Sound(Hangs, FighterCues.GatherLong)
            .Sound(Stands, FighterCues.Land)
            .Shake(Stands, 14, 1)
            .Motion("Provocation", at: Stands, frames: Watched + 1 - Stands, head: 6, tail: 0)
            .Camera("BossIntroCamera", 0, Watched, alone: true);
        // The threads appear at frame 48, 14 before the pull, and end with the drop. Effect
        // changes the builder itself, so its result can be dropped.
        foreach (var joint in (ReadOnlySpan<Node>)[Node.b_L_Hand, Node.b_R_Hand, Node.b_C_Head])
            boss.Effect(Hangs - 14, Drops, "Thread", joint, attached: true);
        return boss;
    }

    /// <summary>
    /// HomeGreet spreads 72 frames of its clip over 92 and so plays slower. The cheer comes 4
    /// frames into DemoWin.
    /// </summary>
    private static ActionBuilder Greeting() =>
        Action(90, "BossIntroAction")
            .Motion("HomeGreet", toSeconds: 1.2f, frames: 92, head: 0, tail: 0)
            .Motion("DemoWin", at: 92, frames: Watched + 1 - 92, toSeconds: 1.65f, head: 10, tail: 0)
            .Effect(10, Watched, "PaperRain")
            .Offset(0, 2.5f, .4f)
            .Voice(96, Cheer)
            .Camera("DemoWinCamera", 0, Watched, alone: true);

    private static ActionBuilder Waiting()
    {
        // The turn takes 7 * 2 = 14 frames, from 84 to 98, where Provocation starts.
        const int Turns = 84,
            Steps = 7,
            Each = 2;
        var boss = Action(90, "BossIntroAction")
            .Motion("HomeIdle", toSeconds: 1.6f, frames: Turns, head: 0, tail: 0)
            .Motion("RightStep", at: Turns, toSeconds: .28f, frames: Steps * Each, head: 3, tail: 0)
            .Motion("Provocation", at: Turns + Steps * Each, frames: Watched + 1 - Turns - Steps * Each, head: 6, tail: 0)
            .Sound(Turns, FighterCues.Step)
            .Camera("BossIntroCamera", 0, Watched, alone: true);
        AwayBy(180, 0, Turns);
        // Dividing by Steps + 1 makes the angles run from 157.5 degrees at frame 84 to 22.5 at
        // frame 96. From 98 no key turns the body, which covers the last 22.5.
        for (var step = 0; step < Steps; step++)
            AwayBy(180 - 180f * (step + 1) / (Steps + 1), Turns + step * Each, Turns + (step + 1) * Each);
        return boss;

        // Each call adds one key with one fixed angle, so the ranges must join without a gap.
        void AwayBy(float degrees, int from, int until) =>
            boss.Script(
                from,
                until,
                new SetNodePose
                {
                    targetNode = Node.b_C_Base,
                    localRotation = Engine.Turn.Degrees(0, degrees, 0),
                    rotation = true,
                }
            );
    }

    /// <summary>The number of what the player's fighter does meanwhile.</summary>
    internal const int Watcher = 145;

    /// <summary>As long as the player's team watches by itself.</summary>
    private const int Watched = FighterActions.EntranceShown;

    /// <summary>As long as Tandem waits.</summary>
    private const int Shown = 270,
        Up = 70,
        Roar = 120;

    /// <summary>
    /// Motion looks up a clip's length here when no end is given, and a missing name throws. The
    /// lengths come from the steady set whichever boss plays the action.
    /// </summary>
    private static ActionBuilder Action(int id, string name) =>
        new(id, name, MotionLibrary.For(Temper.Steady).ToDictionary(static motion => motion.Name));

    /// <summary>
    /// The body drops 3 m in 2 frames and climbs them again by frame 70. The film starts at its own
    /// frame 70, in step with the action. FormChange runs for its clip's length and may stretch the
    /// action, so Lasts must come after it to set 271.
    /// </summary>
    private static Vortan.Battle.Actions.Action Boss() =>
        Action(90, "BossIntroAction")
            .Motion("Charge", frames: Up, head: 0, tail: 0)
            // Down first: a way moves the body by what differs from its beginning.
            .Go(0, 2, [(0, 0, 0), (1, 0, -3)])
            .Go(2, Up, [(0, 0, -3), (.9f, 0, .1f), (1, 0, 0)])
            .Effect(0, 1, "DustBig")
            .Sound(0, FighterCues.Gather)
            .Shake(0, Up, .8f)
            .Motion("FormChange", at: Up, head: 4)
            // Until then the film would begin under the ground.
            .Camera("BossIntroCamera", Up, Shown, fromSeconds: Up / 60f)
            .Script(Up - 10, Up - 9, new PlayBossIntroVoice())
            .Effect(Up, Shown, "Aura", Node.b_C_Pelvis, attached: true)
            .Effect(Up, Roar, "Gather", Node.b_C_Chest, attached: true)
            .Voice(Roar - 8, StrikeHeavy)
            .Effect(Roar, Roar + 1, "MuzzleBig", Node.b_C_Chest)
            .Effect(Roar, Roar + 1, "DustBig")
            .Sound(Roar, FighterCues.Finisher)
            .Shake(Roar, 30, 2)
            .Label("Stay", Shown - 1, Shown, TimelineLabel.Method.Stop)
            .Lasts(Shown + 1)
            .Build();

    /// <summary>The ground shakes, so the player's fighters brace themselves.</summary>
    private static Vortan.Battle.Actions.Action Brace() =>
        Action(Watcher, "BossIntroCamera")
            .Motion("Charge", frames: Shown, head: 8, tail: 0)
            .Script(0, 1, new PlaySubTeamAction { actionName = "GetReady" })
            .Label("Stay", 0, Shown, TimelineLabel.Method.Stop)
            .Label("Out", Shown, Shown + 1)
            .Lasts(Shown + 1)
            .Build();
}
