/*
 * Turns each listed pair of tutorial script and guide step into a stop that plays the battle from
 * its beginning to that step and leaves it on screen. All unfolds the table into named stops.
 * Running one calls Play, which starts a fixed battle, waits for its ring and then moves input and
 * world on frame by frame. At every thirtieth frame Act picks what the player does, and the hand
 * that follows the guide is its last resort.
 */
using Vortan.Battle;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Data.Characters;
using Vortan.Engine.Input;
using Vortan.Game.Battle;
using Vortan.Game.Scenario;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>The tutorial battles, played by a hand that follows the guide up to a step: <c>--home --like tutorial-</c>.</summary>
internal static class LessonStops
{
    /// <summary>
    /// Measured in game time, since a frame is a sixtieth of a second: 240 * 60 lets 14400 frames
    /// pass before Play gives up.
    /// </summary>
    private const int MostSeconds = 240;

    /// <summary>Steps with something to look at.</summary>
    private static readonly (Mode Mode, int Script, int[] Steps)[] scripts =
    [
        (Mode.Tutorial, 0, [105, 108, 115, 116, 119, 121, 125, 127]),
        (Mode.Tutorial, 1, [106, 110, 111, 113, 114, 118, 121, 122, 127, 9]),
        (Mode.Tutorial, 2, [108, 110, 117, 118, 124, 125, 130, 131, 135, 139]),
        (Mode.Tutorial, 3, [7]),
        (Mode.DopTutorial, 0, [108, 110, 113, 117, 119]),
        (Mode.DopTutorial, 1, [107, 111, 116]),
        (Mode.DopTutorial, 2, [106, 107, 110, 113, 114]),
    ];

    /// <summary>
    /// Names join mode, script and step: script 1 of DopTutorial at step 107 becomes
    /// "tutorial-pair-1-107". Nothing is played until a stop runs.
    /// </summary>
    public static IEnumerable<Stop> All =>
        scripts.SelectMany(static script =>
            script.Steps.Select(step => new Stop(
                $"tutorial-{(script.Mode == Mode.DopTutorial ? "pair-" : "")}{script.Script}-{step}",
                v => Play(v, script.Mode, script.Script, step)
            ))
        );

    /// <summary>
    /// The step is compared by number with the battle's flow, once before each frame, so it has to
    /// be a value of that enum which the battle reaches.
    /// </summary>
    private static void Play(Visitor v, Mode mode, int script, int step)
    {
        const int AWhile = 75;
        using var _ = v.Host.World.Enter();
        FighterSheet Sheet(int id) => new CharacterMasterProxy(id, 100, 0, 0).ToSheet();
        // In DopTutorial the first id fights alone, so Team(9000, 27, 17) holds just 9000. The
        // seed is the first id in both modes and so the same on each run.
        TeamInfo Team(params int[] ids) =>
            new() { randomSeed = ids[0], battleCharacters = [.. (mode == Mode.DopTutorial ? ids[..1] : ids).Select(Sheet)] };
        var setting = new BattleSetting
        {
            playerTeam = Team(9000, 27, 17),
            playerSubTeam = Team(13),
            enemyTeam = Team(12, 4),
            mode = mode,
            playerInitiative = true,
            winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage),
            spec = { mode = mode, modeParam = script },
        };
        BattleStart.Run(new BattleOrder(setting) { ReturnTag = "Home" });
        // The cast and the Ring on the next line rely on this wait.
        v.Until(static () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true, Ring.Session: not null }, "the ring", 90);
        var battle = ((BattleScene)SceneRoot.Instance.activeScene!).Ring!.Battle;
        // Nothing is drawn on the way there.
        void Step()
        {
            v.Host.Input.NextFrame();
            v.Host.World.Step(1 / 60f);
        }
        var hand = new GuidedHand(v, Step);
        for (var frame = 0; (int)battle.flowMgr.currentFlow != step; frame++)
        {
            if (frame > MostSeconds * 60 || battle.flowMgr.HasEnded)
                throw new TimeoutException($"The lesson stands still in {battle.flowMgr.currentFlow}.");
            if (frame % 30 == 0)
                Act(battle, hand);
            Step();
        }
        v.Frames(AWhile);
    }

    /// <summary>
    /// The order matters: a story, a card choice or a hold that is asked for needs its own answer,
    /// and the guide is followed only when none of them is open.
    /// </summary>
    private static void Act(BattleManager battle, GuidedHand hand)
    {
        if (SceneRoot.Instance.currentScene is StoryDemo { isSceneEnable: true } story)
            story.OnSkip();
        else if (battle.comboModeManager is { isInput: true, canSelectCard: true })
            battle.comboModeManager.SelectCard(0);
        else if (battle.sequenceManager.currentDopDokabakiInfo is { isAsked: true } hold)
            battle.playerTeam.RequestActionTrigger(hold.askedStep);
        else
            hand.Follow();
    }
}
