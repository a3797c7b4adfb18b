/*
 * Plays a story battle from its first picture to its end as a person might, saving a picture every
 * 20 frames. Whole starts the battle for an episode; PlayWhole then steps the world itself, a
 * sixtieth of a second at a time, and answers what it sees with delays counted in frames. It ends
 * when the battle scene is left or after 9000 frames.
 */
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Data.Master;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;

namespace Vortan.Tour;

// A whole fight as a new player sees it, from the first picture to the page of the result.
public static partial class BattleStops
{
    /// <summary>The fight of an episode, with the party that the player has; 0 is the first one of the first event: <c>--won 2 --whole 3</c>.</summary>
    public static Stop Whole(int episode) =>
        new(
            $"whole-{episode}",
            v =>
            {
                using var _ = v.Host.World.Enter();
                v.CloseAll();
                var (root, tables) = (SceneRoot.Instance, DataBaseRoot.Original);
                // Episode 0 takes the first event group; from 1 on the number counts the main
                // story, so episode 3 reads data[2].
                var stage = tables.story_master.GetData(
                    episode > 0
                        ? tables.story_main.data[episode - 1].story_master_normal_id
                        : tables.story_event_group.data[0].story_event_story_master_normal_id
                )!;
                root.Run(new StoryBattle(root, stage).Start(ring: [HourStops.Wren, .. HourStops.Friends.Take(episode == 1 ? 0 : 2)]));
                PlayWhole(v, $"whole-{episode}");
            }
        );

    /// <summary>By somebody who looks most of the time.</summary>
    internal static void PlayWhole(Visitor v, string name)
    {
        const int Step = 20,
            Reaction = 24,
            Pause = 45,
            Thinks = 80;
        using var _ = v.Host.World.Enter();
        var root = SceneRoot.Instance;
        v.Until(() => root.activeScene is BattleScene { isSceneEnable: true, Ring.Session: not null }, "the battle", 60);
        // The fixed seed gives each run the same row of random choices.
        var (random, next, warned, asked) = (new Random(3), 0, 0, 0);
        var steadiness = new Steadiness(name);
        for (var frame = 0; frame < 150 * 60 && root.activeScene is BattleScene scene; frame++)
        {
            if (frame % Step == 0)
                Guide.SavePicture(v.Host, Path.Combine(Guide.Folder, $"{name}-{frame:00000}.png"));
            v.Host.World.Step(1 / 60f);
            if (root.activeScene != scene)
                break;
            if (root.currentScene is ClearCondition { isSceneEnable: true })
                v.Tap(.5f, .5f);
            steadiness.Look(Ring.Camera, frame, Moment());
            if (Ring.Battle.currentFlowRole != FlowRole.Round)
                continue;
            var (own, rush) = (Ring.Battle.playerTeam, Ring.Battle.comboModeManager);
            asked = rush.isInput ? asked + 1 : 0;
            // Equality makes the choice once per question, after 80 frames or about 1.3 seconds.
            if (asked == Thinks)
                rush.SelectCard(random.Next(4));
            warned = Threat.CanBeEvaded(own) ? warned + 1 : 0;
            // Reacts once to a threat, 24 frames after it could first be evaded, and lets about
            // one in four pass.
            if (warned == Reaction && random.Next(4) > 0)
            {
                Hand(v).OnFlick(new(random.Next(2) == 0 ? -200 : 200, 0));
                next = frame + Pause;
            }
            // While a threat lasts no card is played, even with the pause over.
            if (frame < next || rush.isActive || warned > 0)
                continue;
            next = frame + Pause;
            // Finishing goes first; a change of fighter is tried only in frames 841 to 899 of each
            // 900.
            if (own.CanUseRisingRush() && !Ring.Battle.playerTeam.status.varTeamStatus.isRisingRushReserved)
                Scene.Hud.Hands.Finish();
            else if (frame % 900 > 840)
                Scene.Hud.Hands.Change(random.Next(1, 3));
            else if (random.Next(5) == 0)
                Hand(v).OnTap();
            else
                Scene.Hud.Hands.PlayCard(random.Next(4));
        }
    }
}
