/*
 * Plays battles in the running game frame by frame and checks what a player sees, hears and causes
 * by touch or key. A test enters the game, lets Begin start a battle and wait for its ring, then
 * calls GoOn to step until a condition holds. Most input goes through the world's InputQueue and
 * is followed by a step, so that the game can read it. Several tests collect the orders of the
 * player's team through onReceiveTriggerRequest and compare them with the touches or keys that
 * were sent.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Coop;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Battle.Tutorial;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Input;
using Vortan.Engine.Sound;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Game.Stories;

namespace Vortan.Tests;

/// <summary>Whole fights in their ring, as a player sees and hears them.</summary>
public sealed class FightTests : GameTests
{
    /// <summary>
    /// 420 seconds of 60 frames are 25,200 frames, or seven minutes. The limit holds for one call
    /// of GoOn, not for a whole test.
    /// </summary>
    private const int MostFrames = 420 * 60,
        RecordedSeconds = 45;

    [Fact]
    public void AFightIsNeverTooLoudAndNeverRepeatsItself()
    {
        // As loud as the options of a new player make it.
        var usual = new Mixer();
        // The order matters: the plain mixer is in place while the game is entered, and the
        // recorder built on it is added afterwards, before the battle begins.
        game.World.AddService<ISoundMixer>(usual);
        game.Enter();
        var recorder = new SoundRecorder(usual);
        game.World.AddService<ISoundMixer>(recorder);
        var scene = Begin(static order =>
        {
            order.Setting.spec.timeLimit = RecordedSeconds;
            return order;
        });
        // The computer plays the player's side too, so the fight needs no input until its result.
        scene.Ring!.Battle.playerTeam.inputSource = scene.Ring.Battle.playerTeam.aiController;
        // Seeded this late, so that random numbers drawn while the game and the ring were starting
        // can't shift the course of the fight.
        game.World.Random = new(1);
        // Listen runs after each step up to the result, which the shortened time limit brings on
        // early.
        GoOn(() => scene.Ring!.Battle.currentFlowRole == FlowRole.Result, recorder.Listen);
        Assert.Empty(recorder.Faults());
        // A recorder that heard next to nothing would find no faults either, so a least number of
        // sounds is asked for too.
        Assert.True(recorder.Begun > 100, $"Only {recorder.Begun} sounds were heard.");
    }

    /// <summary>A page of the guide holds a tutorial battle until it is touched, but not in its first moment.</summary>
    [Fact]
    public void ATutorialBattleWaitsForItsReader()
    {
        const int TooSoon = 20;
        game.Enter();
        var scene = Begin(static order =>
        {
            (order.Setting.mode, order.Setting.spec.modeParam) = (Mode.Tutorial, 3);
            return order;
        });
        var (battle, guide, input, frame) = (scene.Ring!.Battle, GeneralRoot.Instance.uiTutorial, InputQueue.Of(game.World), 0);
        GoOn(() => guide.isShow, static () => { });
        // The condition counts its own calls. It is false while frame goes from 0 to 20 and true
        // at 21, so 21 steps pass. Other tests wait in the same way.
        GoOn(() => frame++ > TooSoon, static () => { });
        // An early touch. The flow must still be at Ready once the sign to tap is up, so it takes
        // the second touch to let the round begin.
        Touch();
        GoOn(() => guide.navi.tapObj.Active, static () => { });
        Assert.Equal(FlowRole.Ready, battle.currentFlowRole);
        Touch();
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        Assert.True(scene.Hud.IsShown && !guide.isShow);

        void Touch()
        {
            // Down and up get a step each. Sent within one step, the finger would not rest on the
            // screen for a single frame.
            input.Touch(0, TouchPhase.Began, input.ScreenSize / 2);
            game.Step();
            input.Touch(0, TouchPhase.Ended, input.ScreenSize / 2);
            game.Step();
        }
    }

    /// <summary>
    /// Before the first blow of a story's fight everything waits until the player has read what wins it. Who came in beside a boss doesn't
    /// stand behind the dialog.
    /// </summary>
    [Fact]
    public void TheClearConditionWaitsForATap()
    {
        const int AWhile = 300;
        game.Enter();
        var scene = Begin(
            static order =>
            {
                (order.Setting.mode, order.Setting.spec.storyId) = (Mode.Story, DataBaseRoot.Original.story_master.data[0].story_master_id);
                // Adds the two intros and keeps the flags that the setting already has.
                order.Setting.spec.directionFlag |= DirectionFlag.HasIntroAction | DirectionFlag.Play_BossIntroAction;
                return order;
            },
            RunningGame.Bram,
            RunningGame.Wren,
            RunningGame.Bram
        );
        var (battle, frame) = (scene.Ring!.Battle, 0);
        GoOn(() => SceneRoot.Instance.currentScene is ClearCondition { isSceneEnable: true }, static () => { });
        // Checked after each of 301 steps, not just at the end. Three opponents are in the order,
        // yet two fighters in all may be seen while the dialog is open.
        GoOn(() => frame++ > AWhile, () => Assert.Equal((FlowRole.Ready, 2), (battle.currentFlowRole, scene.Ring.Seen.Count())));
        var input = InputQueue.Of(game.World);
        input.PressKey(Key.Enter);
        game.Step();
        // No step follows here: the release waits in the queue for the first step of the next
        // GoOn.
        input.ReleaseKey(Key.Enter);
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        // Reaching the round isn't enough, the pause that held the fight has to be lifted as well.
        Assert.False(battle.IsPaused(PauseFlag.All));
    }

    /// <summary>AUTO begins as it was left, rests for a moment after an own touch, and stays on.</summary>
    [Fact]
    public void AutoOnlyRestsAfterAnOwnTouch()
    {
        game.Enter();
        // Written before the battle starts, since the fight has to take the option over at its
        // beginning, which the first Assert.Same checks.
        UserDataRoot.Instance.localSaveData.common.UpdateStoryBattleAuto(true);
        var scene = Begin(static order => order);
        var (battle, team) = (scene.Ring!.Battle, scene.Ring.Battle.playerTeam);
        GoOn(() => battle.currentFlowRole == FlowRole.Round && scene.Hud.IsShown, static () => { });
        Assert.Same(team.aiController, team.inputSource);
        // The tap goes straight to the controller, past the input queue, so no step is needed for
        // it.
        scene.Hud.Hands.Controller.OnTap();
        var (begun, blows) = (battle.sequenceManager.phaseCounter, team.statsMgr.GetCount(Counter.NormalAttackStart));
        // If the tap fell in phase 10, this ends in phase 14. That gives AUTO several phases in
        // which it could wrongly strike.
        GoOn(() => battle.sequenceManager.phaseCounter > begun + 3, static () => { });
        // One more blow than before is the tapped one, so AUTO has rested. What the running phase
        // has logged is added, so that a blow begun in it counts too.
        Assert.Equal(
            blows + 1,
            team.statsMgr.GetCount(Counter.NormalAttackStart) + team.statsMgr.GetCurrentPhaseLogCount(Counter.NormalAttackStart)
        );
        // The rest leaves the computer in place as input source. Pressing AUTO is what takes it
        // away and leaves null.
        Assert.Same(team.aiController, team.inputSource);
        PressAuto();
        Assert.Null(team.inputSource);
    }

    /// <summary>At five frames in a second every touch lasts as long as a hold does elsewhere.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ATapStrikesOnASlowMachineToo(bool isWalking)
    {
        // The second finger stays down for two such frames, .4 seconds. At 60 frames a second that
        // would be 24 frames, more than the 20 that other tests use for a hold, and still it must
        // strike.
        const float SlowFrame = .2f;
        game.Enter();
        var scene = Begin(static order => order);
        var (battle, input, asked) = (scene.Ring!.Battle, InputQueue.Of(game.World), new List<Trigger.Type>());
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        battle.playerTeam.onReceiveTriggerRequest += asked.Add;
        var middle = input.ScreenSize / 2;
        Finger.Arrange(game.World);
        // The first finger moves 90 to the side and stays down to the end, so the strike has to
        // come from the second finger while the first one walks.
        if (isWalking)
        {
            input.Touch(0, TouchPhase.Began, middle);
            game.Step();
            input.Touch(0, TouchPhase.Moved, middle + new Vector2(90, 0));
            game.Step();
        }
        input.Touch(1, TouchPhase.Began, middle);
        game.Step(SlowFrame);
        game.Step(SlowFrame);
        input.Touch(1, TouchPhase.Ended, middle);
        game.Step(SlowFrame);
        // Compared without Distinct: one order in all, so the walking finger may not add a step or
        // a charge.
        Assert.Equal([Trigger.Type.Attack], asked);
    }

    /// <summary>Also one that ends in the very frame in which it would have become a hold.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void EveryTouchStrikesOrCharges(bool isKey)
    {
        game.Enter();
        var scene = Begin(static order => order);
        var (battle, input, asked) = (scene.Ring!.Battle, InputQueue.Of(game.World), new List<Trigger.Type>());
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        battle.playerTeam.onReceiveTriggerRequest += asked.Add;
        Finger.Arrange(game.World);
        // Touches of 10 to 15 frames, about .17 to .25 seconds, lie around the moment when a touch
        // becomes a hold. One frame more each time makes sure that the release also meets that
        // very frame.
        for (var frames = 10; frames < 16; frames++)
        {
            asked.Clear();
            if (isKey)
                input.PressKey(Key.Enter);
            else
                input.Touch(0, TouchPhase.Began, input.ScreenSize / 2);
            for (var i = 0; i < frames; i++)
                game.Step();
            if (isKey)
                input.ReleaseKey(Key.Enter);
            else
                input.Touch(0, TouchPhase.Ended, input.ScreenSize / 2);
            game.Step();
            // Distinct allows the same order to be sent repeatedly. Single then fails both when a
            // touch is lost and when it strikes and charges at once.
            Assert.Single(asked.Distinct());
        }
    }

    /// <summary>A gamepad has these keys, and other keyboards have other letters where ours walk.</summary>
    [Fact]
    public void ArrowsAndEnterPlayAFight()
    {
        const int LongerThanAHold = 20;
        game.Enter();
        var scene = Begin(static order => order);
        var (battle, hands, asked) = (scene.Ring!.Battle, scene.Hud.Hands, new List<Trigger.Type>());
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        battle.playerTeam.onReceiveTriggerRequest += asked.Add;
        // Two frames make a tap and 20 a hold. None marks the case in which the key walks and must
        // give no order.
        foreach (
            var (key, frames, order) in new[]
            {
                (Key.Up, 2, Trigger.Type.FrontStep),
                (Key.Down, 2, Trigger.Type.BackStep),
                (Key.Left, 2, Trigger.Type.LeftStep),
                (Key.Right, 2, Trigger.Type.RightStep),
                (Key.Enter, 2, Trigger.Type.Attack),
                (Key.Enter, LongerThanAHold, Trigger.Type.StyleAction),
                (Key.Right, LongerThanAHold, Trigger.Type.None),
            }
        )
        {
            asked.Clear();
            InputQueue.Of(game.World).PressKey(key);
            for (var i = 0; i < frames; i++)
                game.Step();
            // Checked while the key is still down: a hold may show just for the charge, and a move
            // to the right just for the long press. Right after two frames must therefore give
            // (false, false), and after 20 frames (false, true).
            Assert.Equal(
                (order == Trigger.Type.StyleAction, order == Trigger.Type.None),
                (hands.Controller.isHold, battle.playerTeam.requestMove.X > 0)
            );
            // The order is read after this release and one more step, because a short press can't
            // be told from a hold before the key is up.
            InputQueue.Of(game.World).ReleaseKey(key);
            game.Step();
            Assert.Equal(order == Trigger.Type.None ? [] : [order], asked.Distinct());
            // The release must end the hold too, or the next case would begin with it.
            Assert.False(hands.Controller.isHold);
        }

        // A gamepad's right stick, which scrolls elsewhere.
        foreach (var (key, help) in new[] { (Key.PageUp, Key.C), (Key.PageDown, Key.T) })
        {
            // The page keys must count as presses of C and T, which the display asks for by their
            // own names.
            InputQueue.Of(game.World).PressKey(key);
            game.Step();
            Assert.True(hands.WasPressed(help, HudGroup.Hand));
            InputQueue.Of(game.World).ReleaseKey(key);
        }

        var (clash, isStopped) = (battle.dokabakiManager, false);
        // Both sides may declare a score, so the flag is set by the player's alone and then stays
        // set.
        clash.onDeclareScore += (_, _, isPlayer, _) => isStopped |= isPlayer;
        // Started directly, since bringing both fighters to a clash by play would take long and
        // depend on their moves.
        clash.Activate(DokabakiType.Strike);
        GoOn(() => clash.isChallenge, static () => { });
        // Pressing must be enough to stop the clash. The key is not released before the check.
        InputQueue.Of(game.World).PressKey(Key.Enter);
        game.Step();
        Assert.True(isStopped);
    }

    /// <summary>On a slow machine, a quick hand lets go and presses again within one frame.</summary>
    [Fact]
    public void EnterStrikesEachTimeOnASlowMachineToo()
    {
        const int LongerThanAHold = 20,
            Times = 3;
        game.Enter();
        var scene = Begin(static order => order);
        var (battle, input, asked) = (scene.Ring!.Battle, InputQueue.Of(game.World), new List<Trigger.Type>());
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        battle.playerTeam.onReceiveTriggerRequest += asked.Add;
        for (var i = 0; i < Times; i++)
        {
            // Release and press reach the game in the same step. The first release finds no key
            // down; from the second round on it ends the press before it, so three rounds and the
            // last release make three strikes.
            input.ReleaseKey(Key.Enter);
            input.PressKey(Key.Enter);
            game.Step();
        }
        input.ReleaseKey(Key.Enter);
        // Leaves 20 frames for an order that comes late or twice, which would then lengthen the
        // list.
        for (var i = 0; i < LongerThanAHold; i++)
            game.Step();
        // Without Distinct, since the number of strikes is the point here: neither a lost nor a
        // doubled one passes.
        Assert.Equal(Enumerable.Repeat(Trigger.Type.Attack, Times), asked);
    }

    /// <summary>In another window the player can't fight. AUTO can, and another player does not wait.</summary>
    [Theory]
    [InlineData(Mode.Story, false, true)]
    [InlineData(Mode.Story, true, false)]
    [InlineData(Mode.Online, false, false)]
    public void LeavingTheWindowPausesAFight(Mode mode, bool isAuto, bool isPaused)
    {
        const int AWhile = 30;
        game.Enter();
        var (desk, frame) = (new Desk(), 0);
        // Added before the battle begins, so that the fight asks this platform whether the player
        // is away.
        game.World.AddService<IPlatform>(desk);
        var scene = Begin(order =>
        {
            order.Setting.mode = mode;
            return order;
        });
        var battle = scene.Ring!.Battle;
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        // Set for each case, so that the result doesn't hang on the saved AUTO option.
        battle.playerTeam.inputSource = isAuto ? battle.playerTeam.aiController : null;
        desk.IsAway = true;
        GoOn(() => frame++ > AWhile, static () => { });
        // Dialog and pause are checked apart: an open dialog over a running fight would fail, and
        // so would a pause that nobody can end.
        Assert.Equal(isPaused, SceneRoot.Instance.currentScene is StoryBattlePauseDialog);
        Assert.Equal(isPaused, battle.IsPaused(PauseFlag.All));
    }

    /// <summary>
    /// A platform without a window: the test sets IsAway, while the other members do nothing or
    /// give back plain values.
    /// </summary>
    private sealed class Desk : IPlatform
    {
        public bool IsAway { get; set; }
        public string Clipboard { get; set; } = "";
        public string DataFolder => "";

        public bool OpenExternal(Uri address) => false;

        public void SetTextInput(bool isOn, Box area) { }

        public void CallAttention(string title, string message) { }
    }

    /// <summary>Only a touch of the fight itself gathers energy, and a quick flick still becomes a step after that has begun.</summary>
    [Fact]
    public void AHoldIsJudgedOnce()
    {
        const int LongerThanAHold = 30;
        game.Enter();
        var scene = Begin(static order => order);
        var (battle, hands, asked, frame) = (scene.Ring!.Battle, scene.Hud.Hands, new List<Trigger.Type>(), 0);
        // Listens before the round, so that an order from the early finger can't slip by.
        battle.playerTeam.onReceiveTriggerRequest += asked.Add;
        var finger = new PointerEvent();
        // Put down as soon as the ring is there and kept down for 31 steps of the round. Lifting
        // it must give neither a blow nor a charge.
        hands.OnPointerDown(finger);
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        GoOn(() => frame++ > LongerThanAHold, static () => { });
        hands.OnPointerUp(finger);
        Assert.Empty(asked);
        var input = InputQueue.Of(game.World);
        var middle = input.ScreenSize / 2;
        Finger.Arrange(game.World);
        input.Touch(0, TouchPhase.Began, middle);
        GoOn(() => hands.Controller.isHold, static () => { });
        // From the middle to the left edge within one frame: that is the flick. It comes after the
        // hold has begun, so the charge and then the step are expected, in this order.
        input.Touch(0, TouchPhase.Ended, middle with { X = 0 });
        game.Step();
        Assert.Equal([Trigger.Type.StyleAction, Trigger.Type.LeftStep], asked.Distinct());
    }

    /// <summary>A finger that has moved and come back is still no hold.</summary>
    [Fact]
    public void DraggingBackDoesNotCharge()
    {
        const int LongerThanAHold = 30;
        game.Enter();
        var scene = Begin(static order => order);
        var (input, frame, hasCharged) = (InputQueue.Of(game.World), 0, false);
        GoOn(() => scene.Ring!.Battle.currentFlowRole == FlowRole.Round, static () => { });
        var (middle, isTouched) = (input.ScreenSize / 2, false);
        // Proves that the finger reached the hands at all. Otherwise a touch that went astray
        // would also pass as one that doesn't charge.
        scene.Hud.Hands.Tapped += () => isTouched = true;
        Finger.Arrange(game.World);
        // The finger ends where it began and stays down, so its place alone can't tell it from a
        // resting one.
        foreach (var (phase, aside) in new[] { (TouchPhase.Began, 0), (TouchPhase.Moved, 90), (TouchPhase.Moved, 0) })
        {
            input.Touch(0, phase, middle + new Vector2(aside, 0));
            game.Step();
        }
        Assert.True(isTouched);
        // The flag keeps even a hold that lasts a single frame, where a look at the end would miss
        // it.
        GoOn(() => frame++ > LongerThanAHold, () => hasCharged |= scene.Hud.Hands.Controller.isHold);
        Assert.False(hasCharged);
    }

    /// <summary>One thumb walks, the other one strikes, and walks on when the first one is lifted.</summary>
    [Fact]
    public void EachFingerCountsByItself()
    {
        game.Enter();
        var scene = Begin(static order => order);
        var (battle, input, asked) = (scene.Ring!.Battle, InputQueue.Of(game.World), new List<Trigger.Type>());
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        battle.playerTeam.onReceiveTriggerRequest += asked.Add;
        var middle = input.ScreenSize / 2;
        Finger.Arrange(game.World);
        // The second finger goes down and up at the same place, so it taps, although it is left of
        // the middle. The first one must go on walking right meanwhile.
        Touch((0, TouchPhase.Began, 0), (0, TouchPhase.Moved, 90), (1, TouchPhase.Began, -90), (1, TouchPhase.Ended, -90));
        Assert.Equal([Trigger.Type.Attack], asked);
        Assert.True(battle.playerTeam.requestMove.X > 0);
        // The second finger is already down when the first one lifts, and then moves left. The
        // walk must follow it from there, so X turns negative.
        Touch((1, TouchPhase.Began, 0), (0, TouchPhase.Ended, 90), (1, TouchPhase.Moved, -90));
        Assert.True(battle.playerTeam.requestMove.X < 0);

        void Touch(params (int Finger, TouchPhase Phase, int Aside)[] touches)
        {
            foreach (var (finger, phase, aside) in touches)
            {
                input.Touch(finger, phase, middle + new Vector2(aside, 0));
                game.Step();
            }
            // One more step, so that what the last touch caused has reached the team before the
            // test looks.
            game.Step();
        }
    }

    /// <summary>
    /// Also when only a ghost fights for the other player: leaving in time would bring points otherwise. A second press of the back key
    /// only closes the question.
    /// </summary>
    [Fact]
    public void GivingUpAgainstAPlayerIsADefeat()
    {
        game.Enter();
        var scene = Begin(order =>
        {
            order.Setting.mode = Mode.Online;
            return order;
        });
        GoOn(() => scene.Ring!.Battle.currentFlowRole == FlowRole.Round, static () => { });
        PressBack();
        GoOn(() => IsAsked, static () => { });
        // The same key that asked the question now closes it. The hands must come back and the
        // result stay open, so the player has given up nothing.
        PressBack();
        GoOn(() => !scene.Hud.Hands.IsOff, static () => { });
        Assert.Equal(Result.Undecided, scene.Ring!.Battle.battleResult);
        PressBack();
        GoOn(() => IsAsked, static () => { });
        // The question is asked anew and answered this time, which must end the fight as a
        // surrender.
        Finger.Press(Finger.Find("Give up"), game.Step);
        GoOn(() => scene.Ring!.Battle.battleResult != Result.Undecided, static () => { });
        Assert.Equal(Result.Surrendered, scene.Ring!.Battle.battleResult);
        GoOn(() => scene.Ring!.Battle.currentFlowRole == FlowRole.Result, static () => { });
        // The call that opens a round must not show over the result. First throws if the text is
        // missing, so a renamed call can't pass unseen.
        var begin = scene.Owner.AllInChildren<Text>().First(static text => text.Content == "FIGHT!");
        Assert.Equal(0, begin.Owner.GetInParents<CanvasGroup>()!.Alpha);

        void PressBack()
        {
            InputQueue.Of(game.World).PressKey(Key.Back);
            game.Step();
            InputQueue.Of(game.World).ReleaseKey(Key.Back);
        }
    }

    /// <summary>
    /// Being the current scene isn't enough: the dialog must be enabled too before a key or a press
    /// is sent to it.
    /// </summary>
    private static bool IsAsked => SceneRoot.Instance.currentScene is CommonDialog { isSceneEnable: true };

    /// <summary>Nobody celebrates before the player knows why the fight is over.</summary>
    [Fact]
    public void ALostLineIsToldBeforeTheResult()
    {
        const int AWhile = 60;
        game.Enter();
        var scene = Begin(static order => order);
        var (battle, frame) = (scene.Ring!.Battle, 0);
        // The pattern is simply false when there is no active fighter or no current action, so it
        // can be asked in any frame.
        bool IsCelebrating() => battle.enemyTeam.activeChara is CharacterBase { kelvoEngine.currentAction.name: "DemoWin" };
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        battle.LoseOpponent(isLocalCause: true, goesOn: false);
        GoOn(() => SceneRoot.Instance.currentScene is CommonDialog { isSceneEnable: true }, static () => { });
        // The dialog stays unanswered for 61 frames, and the winner must not celebrate after any
        // of them.
        GoOn(() => frame++ > AWhile, () => Assert.False(IsCelebrating()));
        Finger.Press(Finger.Find("OK"), game.Step);
        // Shows that the celebration was held back and not lost: it has to come once the dialog is
        // answered.
        GoOn(IsCelebrating, static () => { });
    }

    /// <summary>A beaten fighter stays down until the next one comes in.</summary>
    [Fact]
    public void AFallenFighterStaysDown()
    {
        // Shares of the fighter's height, measured at the head. With a height of 2, the head
        // counts as down below 1.2 and may not rise above 1.44 afterwards. The gap leaves room for
        // small movements on the ground.
        const float Down = .6f,
            Standing = .72f;
        game.Enter();
        var scene = Begin(static order => order, RunningGame.Bram, RunningGame.Wren);
        var battle = scene.Ring!.Battle;
        battle.playerTeam.inputSource = battle.playerTeam.aiController;
        // The opponent gets no orders, so that the fall comes from the computer's blows.
        battle.enemyTeam.inputSource = null;
        var first = scene.Ring.Enemy!;
        // Next to no health, so that the fight reaches the fall soon.
        battle.enemyTeam.status.activeCharaVarStatusRef.health = 2;
        var (isDown, highest) = (false, 0f);
        GoOn(
            () => battle.enemyTeam.activeChara != first.Chara,
            () =>
            {
                // Frames with a hidden body or a living fighter don't count, or an ordinary crouch
                // could pass for a fall.
                if (!first.Body.Active || !first.Chara.IsDead())
                    return;
                var head = first.Model.GetNodeTransform(CharacterNode.Id.b_C_Head)!.Position.Y / first.Height;
                isDown |= head < Down;
                // Heights count from the first frame on the ground. The head is high at the
                // beginning of the fall and would spoil the maximum.
                if (isDown)
                    highest = Math.Max(highest, head);
            }
        );
        // Checked first, because highest stays 0 for a fighter who was not seen down, and the
        // range would then pass.
        Assert.True(isDown);
        Assert.InRange(highest, 0, Standing);
    }

    /// <summary>A fighter who takes the waiting place of one with a cool time is ready.</summary>
    [Fact]
    public void AWaitingPlaceShowsOnlyItsOwnCoolTime()
    {
        game.Enter();
        // Ignores the usual order and brings its own, since the player needs a second fighter for
        // the waiting place.
        var scene = Begin(static _ =>
            BattleStart.Between([RunningGame.Wren, RunningGame.Bram], [RunningGame.Bram], seed: 7, stage: RunningGame.Ring)
        );
        var (battle, team, place) = (scene.Ring!.Battle, scene.Ring.Battle.playerTeam, scene.Hud.Parts[HighlightFlag.SubCharacterBottom]);
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        // Index 1 is the waiting fighter, whose remaining time the place must show as a number.
        team.status.gauges.AddCoolTime(1, 50);
        game.Step();
        Assert.True(IsCounting());
        team.DeadCharaChange(entryAction: false);
        // After the change the first fighter waits. Just index 0 is cleared here, so a display
        // that kept looking at index 1 could still show a number.
        team.status.gauges.ClearCoolTime(0);
        game.Step();
        Assert.False(IsCounting());

        // A digit in any text of the place counts as a countdown.
        bool IsCounting() => place.AllInChildren<Text>().Any(static text => text.Content.Any(char.IsDigit));
    }

    /// <summary>The option was dropped here twice.</summary>
    [Fact]
    public void TouchMarksFollowTheirOption()
    {
        game.Enter();
        // Set before Begin, because the test looks at the display as the battle builds it and
        // changes nothing afterwards.
        UserDataRoot.Instance.localSaveData.common.UpdateIsTapEffectView(false);
        Assert.Empty(Begin(static order => order).Hud.Owner.AllInChildren<BattleTapEffect>());
    }

    /// <summary>Words and cards that fly away come back to their place. The menu hides them all, and has the keys.</summary>
    [Fact]
    public void TheDisplayRestsAndReturns()
    {
        game.Enter();
        var scene = Begin(static order => order);
        var (input, pointer) = (InputQueue.Of(game.World), game.World.Service<PointerInput>());
        GoOn(() => scene.Ring!.Battle.currentFlowRole == FlowRole.Round && scene.Hud.IsShown, static () => { });
        foreach (
            var (part, leaves, comes) in new[]
            {
                (scene.Hud.Parts[HighlightFlag.AttributeAdvantage], "up out", "down out"),
                (scene.Hud.PlaceOf(ArtsType.Strike)!.Parent!, "go", "fall"),
            }
        )
        {
            // Searched by the animation it has, since a part can hold several animators.
            var moving = part.AllInChildren<Animator>().First(one => one.Has(leaves));
            // Playing from the start sets the resting place, which is read next. No step lies
            // between these calls, so Play itself has to move the part.
            moving.Play(leaves);
            var place = moving.Owner.Rect.AnchoredPosition;
            moving.Play(leaves, normalizedTime: 1);
            // Without this check, an animation that moves nothing would pass the comparison after
            // it.
            Assert.NotEqual(place, moving.Owner.Rect.AnchoredPosition);
            moving.Play(comes);
            Assert.Equal(place, moving.Owner.Rect.AnchoredPosition);
        }
        // An action that hides the display leaves the pop-ups.
        var view = scene.Ring!.Player!;
        view.HudWish = VisibleKind.Hide;
        game.Step();
        Assert.Equal(1, scene.Hud.PopUps.Alpha);
        view.HudWish = VisibleKind.Show;

        // The pointer leaves the keys to the fight while it runs, and takes them once the menu is
        // open.
        Assert.False(pointer.UsesKeys);
        input.PressKey(Key.Back);
        game.Step();
        input.ReleaseKey(Key.Back);
        GoOn(() => SceneRoot.Instance.currentScene is StoryBattlePauseDialog { isSceneEnable: true }, static () => { });
        // Checked when the dialog is enabled: the whole display must be gone by then, the pop-ups
        // included.
        Assert.Equal((0, true), (scene.Hud.Everything.Alpha, pointer.UsesKeys));
        Finger.Press(Finger.Find("Continue"), game.Step);
        GoOn(() => scene.Hud.Everything.Alpha == 1, static () => { });
    }

    /// <summary>Hidden cards can't be touched, and their keys do nothing either.</summary>
    [Fact]
    public void KeysPlayOnlyCardsThatAreSeen()
    {
        game.Enter();
        var scene = Begin(static order => order);
        var (battle, arts, chosen) = (scene.Ring!.Battle, scene.Ring.Battle.playerTeam.arts, 0);
        arts.onReserveArts += (_, _) => chosen++;
        // Slot 0 must be playable before the keys are tried. Otherwise a press without effect
        // would say nothing about hidden cards.
        GoOn(() => battle.currentFlowRole == FlowRole.Round && scene.Hud.IsShown && arts.CanReserveSlot(0), static () => { });
        // The count is not set back between the rounds, so the order matters: hidden cards leave
        // it at 0, then shown ones bring it to 1.
        foreach (var hidden in new[] { HudGroup.Hand, HudGroup.None })
        {
            scene.Hud.Disabled = hidden;
            game.Step();
            InputQueue.Of(game.World).PressKey(Key.D1);
            game.Step();
            InputQueue.Of(game.World).ReleaseKey(Key.D1);
            Assert.Equal(hidden == HudGroup.None ? 1 : 0, chosen);
        }
    }

    /// <summary>In Tandem, the arrow goes with the next phase, long before the battle judges the step.</summary>
    [Fact]
    public void ARightStepOfAHoldIsConfirmedAtOnce()
    {
        game.Enter();
        var scene = Begin(static order =>
        {
            // Just the player's side of this second setting is used, as the partner's team.
            var partner = BattleStart.Between([RunningGame.Bram], [RunningGame.Bram], seed: 9).Setting.playerTeam;
            (order.Setting.mode, order.Setting.playerSubTeam) = (Mode.Dop, partner);
            return order;
        });
        var (battle, own, giant) = (scene.Ring!.Battle, scene.Ring.Battle.playerTeam, scene.Ring.Battle.enemyTeam);
        var arrow = scene.Hud.Parts[HighlightFlag.DopKizunaImpact].AllInChildren<Image>().First();
        var all = battle.Sides().ToArray();
        // No computer plays on any side, so nothing but the orders given below can start an
        // action.
        foreach (var team in all)
            team.inputSource = null;
        Rest();
        own.ReserveDop(DopAction.Provocation);
        // The reservation is gone once the provocation has been used. Rest then waits until its
        // action is over.
        GoOn(() => !own.IsDopReserved(DopAction.Provocation), static () => { });
        Rest();
        foreach (var team in new[] { own, giant })
        {
            // Both sides get energy and a Strike in the first slot, then reserve it, so that their
            // meeting leads to the hold.
            team.status.gauges.AddEnergy(100);
            team.status.varTeamStatus.artsCardDeckTypeOverridden[0] = ArtsType.Strike;
            team.arts.ReserveArtsType(ArtsType.Strike);
        }
        GoOn(() => arrow.Enabled, static () => { });
        // Read after the arrow shows, because before that there may be no hold to ask.
        var (hold, phase, isJudged) = (battle.sequenceManager.currentDopDokabakiInfo!, battle.sequenceManager.phaseCounter, false);
        hold.onAnswer += _ => isJudged = true;
        // Unanswered, the arrow must stay: if it appears in phase 40, it is watched until phase
        // 42.
        GoOn(() => battle.sequenceManager.phaseCounter > phase + 1, () => Assert.True(arrow.Enabled));
        // The step is taken from the hold itself, so the answer is right whichever direction was
        // drawn.
        own.RequestActionTrigger(hold.askedStep);
        GoOn(() => !arrow.Enabled, static () => { });
        // The arrow has gone out although onAnswer has not been raised, so the sign can't have
        // waited for the judgement.
        Assert.False(isJudged);

        // Waits for a moment in which the round runs and no active fighter on any side is busy, so
        // that a new order isn't lost in an old action.
        void Rest() =>
            GoOn(
                () => battle.currentFlowRole == FlowRole.Round && all.All(static team => !team.activeChara.isActionInProgress),
                static () => { }
            );
    }

    /// <summary>
    /// Calls the button's click directly, so it takes effect without a step.
    /// </summary>
    private static void PressAuto() => Finger.Find("AUTO").OnPointerClick(new());

    /// <summary>
    /// The given function gets the usual order, Wren against Bram with a fixed seed, and may change
    /// it or return another. Without opponents, Bram stands in. It returns once the ring has its
    /// session, which can be before the round, so tests that need the round wait for it themselves.
    /// </summary>
    private BattleScene Begin(Func<BattleOrder, BattleOrder> order, params int[] opponents)
    {
        BattleStart.Run(
            order(
                BattleStart.Between([RunningGame.Wren], opponents is [] ? [RunningGame.Bram] : opponents, seed: 7, stage: RunningGame.Ring)
            )
        );
        game.Wait(static () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true, Ring.Session: not null }, "the ring");
        return (BattleScene)SceneRoot.Instance.activeScene!;
    }

    /// <summary>Nothing comes from outside any more: the same frames on every machine.</summary>
    private void GoOn(Func<bool> isOver, Action eachFrame, float frameSeconds = 1 / 60f)
    {
        // A condition that already holds costs no step, and eachFrame doesn't run then. Otherwise
        // eachFrame sees the state after the step, before the condition is asked again. An
        // assertion in it therefore also covers the frame that ends the wait.
        for (var frame = 0; !isOver(); frame++)
        {
            Assert.True(frame < MostFrames, "The fight does not go on.");
            game.Step(frameSeconds);
            eachFrame();
        }
    }
}
