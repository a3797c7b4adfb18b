using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Opponents;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Data.Save;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.Sound;
using Vortan.Engine.Text;
using Vortan.Engine.UI;
using Vortan.Game.Battle;
using Vortan.Game.Home;
using Vortan.Game.Shell;
using Vortan.Game.Tutorial;
using Vortan.Game.Ui;
using Order = Vortan.Battle.Setting.BattlePreviewOrderData.Action;

namespace Vortan.Tests;

/// <summary>Whole fights in their ring, as a player sees and hears them.</summary>
public sealed class FightTests : GameTests
{
    private const int MostFrames = 420 * 60,
        RecordedSeconds = 45;

    [Fact]
    public void AFightIsNeverTooLoudAndNeverRepeatsItself()
    {
        // As loud as the options of a new player make it.
        var usual = new Mixer();
        game.World.AddService<ISoundMixer>(usual);
        game.Enter();
        var recorder = new SoundRecorder(usual);
        game.World.AddService<ISoundMixer>(recorder);
        var scene = Begin(static order =>
        {
            order.Setting.spec.timeLimit = RecordedSeconds;
            return order;
        });
        scene.Ring!.Battle.playerTeam.inputSource = scene.Ring.Battle.playerTeam.aiController;
        game.World.Random = new(1);
        GoOn(() => scene.Ring!.Battle.currentFlowRole == FlowRole.Result, recorder.Listen);
        Assert.Empty(recorder.Faults());
        Assert.True(recorder.Begun > 100, $"Only {recorder.Begun} sounds were heard.");
    }

    /// <summary>However much happens at once, all that is said can be read, and leaves faces and the display alone.</summary>
    [Fact]
    public void NothingThatIsSaidCoversAnythingElse()
    {
        const int frames = 900;
        game.Enter();
        var scene = Begin(static order => order);
        var (ring, hud) = (scene.Ring!, scene.Hud);
        foreach (var team in ring.Battle.Sides())
            team.inputSource = team.aiController;
        var (canvas, said) = (hud.Owner.GetInParents<Canvas>()!, hud.Owner.GetInChildren<FightWords>()!.Owner);
        var (frame, most) = (0, 0);
        GoOn(
            () => frame == frames,
            () =>
            {
                var areas = said.Children.Where(static word => word.Active && TextOf(word).Alpha > 0).Select(LettersOf).ToArray();
                most = Math.Max(most, areas.Length);
                var taken = new[] { HudPart.Cards, HudPart.Ability }
                    .Select(part => hud.Parts[part])
                    .Append(hud.Owner.GetInChildren<FightLine>()!.Owner)
                    .Where(static part => part.GetInParents<CanvasGroup>()!.Alpha > 0)
                    .Select(static part => part.Rect.Area);
                foreach (var (i, area) in areas.Index())
                {
                    Assert.All(
                        areas[(i + 1)..].Concat(taken),
                        other => Assert.True(area.Intersect(other) is { Width: <= 0 } or { Height: <= 0 })
                    );
                    Assert.All(ring.Seen, fighter => Assert.False(area.Contains(HeadOf(fighter))));
                }
                if (frame++ % 12 == 0)
                    foreach (var team in ring.Battle.Sides())
                        SayALot(team, frame);
                // The window is made wide in the middle of the fight.
                Vector2 window = frame < frames / 2 ? new(540, 960) : new(1280, 720);
                canvas.Prepare(window);
                ring.Camera.sceneCamera.Aspect = window.X / window.Y;
            }
        );
        Assert.True(most > 4, $"Only {most} words were seen at once.");

        void SayALot(TeamManager team, int number)
        {
            // Drops are not told.
            const int ALot = 100_000;
            hud.Happenings.SayHealth(team, team.activeCharaIndex, HealthPopUp.Recovery, ALot + number);
            hud.Happenings.SayHealth(team, team.activeCharaIndex, HealthPopUp.Poison, ALot + number);
            hud.Happenings.SayAilment(team, team.activeCharaIndex, (CharacterAilment)(number / 12 % 5), 0);
            hud.Happenings.Say(team, $"Said {number / 24 % 3}", isGood: true);
        }

        static Text TextOf(SceneObject word) => word.AllInChildren<Text>()[0];

        Box LettersOf(SceneObject word)
        {
            var text = TextOf(word);
            var size = new Vector2(text.PreferredSize.X, text.Style.Size * .8f) * word.Transform.LocalScale.X;
            return new(text.Owner.Rect.Area.Center.X - size.X / 2, text.Owner.Rect.Area.Center.Y - size.Y / 2, size.X, size.Y);
        }

        Vector2 HeadOf(FighterView fighter)
        {
            var seen = ring.Camera.Place((fighter.Chara.GetNodePosition(CharacterNode.Id.b_C_Head) + fighter.Crown) / 2);
            return seen.Z > 0 ? (new Vector2(seen.X, seen.Y) - new Vector2(.5f)) * canvas.Size : new(float.MaxValue);
        }
    }

    /// <summary>Only whoever was evaded is told so, and when it would have been better.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AFinisherHasMissedWhenSomebodyStepsAside(bool stepsAside)
    {
        const int AWhile = 90;
        game.Enter();
        var scene = Begin(static order => order);
        var (battle, words) = (scene.Ring!.Battle, scene.Hud.Owner.GetInChildren<FightLine>()!.Owner);
        var (team, enemy) = (battle.playerTeam, battle.enemyTeam);
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        enemy.inputSource = null;
        team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
        team.OnStartRisingRush();
        var (after, said) = (0, new HashSet<string>());
        GoOn(
            () => after > AWhile,
            () =>
            {
                if (stepsAside && team.status.currentConditionFlag.Has(Condition.RisingRushLaunchAttack))
                    enemy.RequestActionTrigger(Trigger.Type.LeftStep);
                if (!team.CanUseRisingRush() && !battle.comboModeManager.isActive)
                    after++;
                said.UnionWith(words.AllInChildren<Text>().Select(static text => text.Content));
            }
        );
        Assert.Equal(stepsAside, said.Contains(Words.Of(game.World, Texts.Btl.FinisherTooSoon)));
    }

    /// <summary>A blow makes a fighter forget what he was to do next, but not the player who has touched it. A second touch takes it back.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AFinisherThatIsTouchedUnderBlowsComesAfterThem(bool isTakenBack)
    {
        const int ASecond = 60,
            AWhile = 600;
        game.Enter();
        var scene = Begin(static order => order);
        var (team, wishes) = (scene.Ring!.Battle.playerTeam, scene.Hud.Wishes);
        scene.Ring.Battle.comboModeManager.knownFinishes.AddRange([ArtsType.Strike, ArtsType.Shot, ArtsType.Strike]);
        GoOn(() => team.status.currentConditionFlag.Has(Condition.Damage), static () => { });
        team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
        wishes.Finish();
        // As each blow of a row does.
        team.CancelRisingRushReservation();
        if (isTakenBack)
        {
            team.OpponentTeam.inputSource = null;
            var frame = 0;
            GoOn(() => frame++ == ASecond / 2, team.CancelRisingRushReservation);
            wishes.Finish();
        }
        var (hasBegun, frames) = (false, 0);
        GoOn(() => hasBegun || frames++ == AWhile, () => hasBegun = team.status.currentConditionFlag.Has(Condition.RisingRushLaunchAttack));
        Assert.Equal(!isTakenBack, hasBegun);
    }

    /// <summary>The first blow of a row takes the cards away like all others, before the fighter's condition tells of it.</summary>
    [Fact]
    public void AChosenCardOutlivesTheFirstBlow()
    {
        game.Enter();
        var scene = Begin(static order => order);
        var (team, hasLost) = (scene.Ring!.Battle.playerTeam, false);
        GoOn(() => Threat.IsAnnounced(team), static () => { });
        team.arts.onCancelReservation += () => hasLost |= !team.status.currentConditionFlag.Has(Condition.Damage);
        GoOn(() => hasLost, () => scene.Hud.Wishes.PlayCard(0));
        Assert.True(team.arts.HasReservedArts());
    }

    /// <summary>A great attack fills the picture, but the finger finds everything where it was, and strikes nobody by mistake.</summary>
    [Theory]
    [InlineData(HudPart.Finisher)]
    [InlineData(HudPart.Ability)]
    [InlineData(HudPart.Cards)]
    public void ATouchMeansWhatAGreatAttackHides(HudPart part)
    {
        game.Enter();
        var scene = Begin(static order => order);
        var (team, hud) = (scene.Ring!.Battle.playerTeam, scene.Hud);
        GoOn(() => scene.Ring.Battle.currentFlowRole == FlowRole.Round && hud.IsHandShown, static () => { });
        for (var frame = 0; frame < 60; frame++)
            game.Step();
        team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
        ref var ability = ref team.status.FormOf(team.activeCharaIndex).mainAbilityButtonStatus;
        ability.gauge = ability.gaugeMax;
        var look = hud.Parts[part].GetInParents<CanvasGroup>()!;
        var (input, canvas) = (InputQueue.Of(game.World), hud.Owner.GetInParents<Canvas>()!);
        canvas.Prepare(input.ScreenSize);
        var place = canvas.ToScreen(hud.Parts[part].Rect.Area.Center, input.ScreenSize);
        team.OpponentTeam.LaunchArts(ArtsType.Special);
        GoOn(() => look.Alpha == 0, static () => { });
        var blows = 0;
        team.onReceiveTriggerRequest += asked => blows += asked == Trigger.Type.Attack ? 1 : 0;
        foreach (var phase in new[] { TouchPhase.Began, TouchPhase.Ended })
        {
            input.Touch(0, phase, place);
            game.Step();
        }
        Assert.True(
            part switch
            {
                HudPart.Finisher => hud.Wishes.WantsFinisher,
                HudPart.Ability => team.status.isActiveCharaMainAbilityReserved,
                _ => team.arts.HasReservedArts() || Enumerable.Range(0, 4).Any(hud.Wishes.IsAwaited),
            }
        );
        Assert.Equal(0, blows);
        Assert.Null(hud.Hands.MeantAt!(default));
    }

    /// <summary>Whom the player calls for the fallen one comes in himself. In place of a hurt one a fresher friend does.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoeverIsCalledDuringAFallFights(bool isCalled)
    {
        const int Second = 2;
        game.Enter();
        var scene = Begin(static _ =>
            BattleStart.Between(
                [RunningGame.Wren, RunningGame.Bram, RunningGame.Bram],
                [RunningGame.Bram],
                seed: 7,
                stage: RunningGame.Ring
            )
        );
        var (battle, wishes) = (scene.Ring!.Battle, scene.Hud.Wishes);
        var team = battle.playerTeam;
        team.status.activeCharaVarStatusRef.health = 1;
        if (!isCalled)
            team.status.varCharaStatus[1].health *= .2f;
        GoOn(() => battle.currentFlowRole == FlowRole.RoundFinish, static () => { });
        if (isCalled)
            wishes.Change(Second);
        else
            game.Step();
        Assert.Equal(Second, wishes.Called);
        GoOn(() => battle.currentFlowRole == FlowRole.Round, () => Assert.NotEqual(1, team.activeCharaIndex));
        Assert.Equal(Second, team.activeCharaIndex);
    }

    /// <summary>His own fighter has just felled somebody, and is to rest.</summary>
    [Fact]
    public void AFriendWhoIsCalledByKeyWhileAnOpponentFallsComes()
    {
        game.Enter();
        var scene = Begin(static _ =>
            BattleStart.Between(
                [RunningGame.Wren, RunningGame.Bram],
                [RunningGame.Bram, RunningGame.Bram],
                seed: 7,
                stage: RunningGame.Ring
            )
        );
        var (battle, input) = (scene.Ring!.Battle, InputQueue.Of(game.World));
        battle.enemyTeam.inputSource = null;
        battle.enemyTeam.status.activeCharaVarStatusRef.health = 1;
        GoOn(() => battle.currentFlowRole == FlowRole.RoundFinish, scene.Hud.Wishes.Tap);
        input.PressKey(Key.Q);
        game.Step();
        input.ReleaseKey(Key.Q);
        GoOn(() => battle.playerTeam.activeCharaIndex == 1, static () => { });
    }

    /// <summary>The blow that still falls leaves the last opponent on his feet, and the Finisher's own first blows do, too.</summary>
    [Fact]
    public void AFinisherThatIsChosenWhileACardStillHitsEndsTheFight()
    {
        game.Enter();
        var scene = Begin(static _ => BattleStart.Between([RunningGame.Wren], [RunningGame.Bram], seed: 7, stage: RunningGame.Ring));
        var (battle, wishes) = (scene.Ring!.Battle, scene.Hud.Wishes);
        var (team, rush) = (battle.playerTeam, battle.comboModeManager);
        rush.knownFinishes.AddRange([ArtsType.Strike, ArtsType.Strike, ArtsType.Strike]);
        battle.enemyTeam.inputSource = null;
        battle.enemyTeam.status.activeCharaVarStatusRef.health = 2;
        team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
        GoOn(() => team.status.currentConditionFlag.Has(Condition.Arts), () => wishes.PlayCard(0));
        wishes.Finish();
        GoOn(() => rush.isInput, () => Assert.Equal(FlowRole.Round, battle.currentFlowRole));
    }

    /// <summary>The guide's film shows a step aside. Whoever has only watched it still needs the word for it.</summary>
    [Fact]
    public void AFilmThatShowsAStepTeachesNobodyToStep()
    {
        game.Enter();
        var scene = Begin(static order =>
        {
            order.Setting.mode = Mode.BattlePreview;
            return order;
        });
        var (battle, told) = (scene.Ring!.Battle, UserDataRoot.Instance.localSaveData.toldTips);
        (Order What, int Phases)[] film = [(Order.None, 10), (Order.OpponentArts_Shot, 1), (Order.Player_LeftStep, 20), (Order.End, 0)];
        var sheet = new BattlePreviewOrderData
        {
            orderSheet =
            [
                .. film.Select(static order => new BattlePreviewOrderData.Element
                {
                    action = order.What,
                    waitForPhaseCount = order.Phases,
                }),
            ],
        };
        scene.Run(new OrderedPreview(battle, sheet).Play());
        GoOn(() => battle.playerTeam.status.currentConditionFlag.Has(Condition.Dodge), static () => { });
        for (var frame = 0; frame < 30; frame++)
            game.Step();
        Assert.False(told.IsToldOften(Texts.Btl.LearnDodgeWhy.Id, 1));
    }

    /// <summary>The first opponent takes more than others. Whoever looks at the figures believes them all the same.</summary>
    [Fact]
    public void TheFirstOpponentLosesWhatTheFiguresSay()
    {
        game.Enter();
        var scene = Begin(static order => order with { OnBegin = BattleCoach.Join });
        GoOn(() => scene.Hud.HasHint, static () => { });
        var enemy = scene.Ring!.Battle.enemyTeam.status;
        var (before, blows) = (enemy.activeCharaVarStatusRef.health, 0);
        enemy.onChangeStatus += change =>
        {
            if (change.type != SChangeStatusEvent.Type.ComboDamage || change.after <= 0)
                return;
            blows++;
            before = enemy.activeCharaVarStatusRef.health + Math.Max(change.before, 0);
        };
        var frame = 0;
        GoOn(
            () => blows > 2,
            () =>
            {
                if (frame++ % 30 == 0)
                    scene.Hud.Hands.Controller.OnTap();
                if (enemy.comboDamage > 0)
                    Assert.Equal(enemy.comboDamage, before - enemy.activeCharaVarStatusRef.health, 2f);
            }
        );
    }

    /// <summary>What may help in a story's fight is one line: nobody waits for it, and no later fight begins with it again.</summary>
    [Fact]
    public void AStorysFightIsNeverStoppedByWords()
    {
        const int Watched = 20 * 60;
        game.Enter();
        var told = UserDataRoot.Instance.localSaveData.toldTips;
        var before = TipsOf(told);
        var scene = Begin(static order => order with { OnBegin = SignTeacher.Join });
        var (battle, frame) = (scene.Ring!.Battle, 0);
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        GoOn(
            () => ++frame > Watched || battle.battleResult != Result.Undecided,
            () =>
            {
                Assert.False(scene.Hud.HasHint || battle.IsPausedBy(PauseOwner.Guide));
                Assert.NotNull(battle.enemyTeam.inputSource);
            }
        );
        Assert.InRange(TipsOf(told), before + 1, before + 2);

        static int TipsOf(LocalSaveData.ToldTips told) => FightSign.All.Count(sign => told.IsTold(sign.Words.Id));
    }

    /// <summary>What somebody finds out by himself is not taught any more.</summary>
    [Fact]
    public void LessonsFollowThePlayer()
    {
        game.Enter();
        var scene = Begin(static order => order with { OnBegin = BattleCoach.Join });
        var battle = scene.Ring!.Battle;
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        GoOn(
            () => scene.Hud.HasHint,
            () =>
            {
                if (BattleCoach.Hands[0].CountOf(battle.playerTeam) == 0)
                    scene.Hud.Wishes.PlayCard(0);
            }
        );
        Assert.Equal(
            Words.Of(game.World, LanguageMasterData.Kind.TRL, BattleCoach.Hands[1].Words),
            GeneralRoot.Instance.uiTutorial.navi.messageText.Content
        );
    }

    /// <summary>Whoever plays the first card that he is told to sees what it does, also against somebody who sees everything.</summary>
    [Fact]
    public void TheFirstCardHits()
    {
        game.Enter();
        var scene = Begin(static order =>
        {
            order.Setting.enemyTeam.aiDataAssetName = "Duellist3";
            return order with { OnBegin = BattleCoach.Join };
        });
        var battle = scene.Ring!.Battle;
        GoOn(() => scene.Hud.HasHint, static () => { });
        scene.Hud.Wishes.PlayCard(0);
        GoOn(
            () => battle.playerTeam.status.currentConditionFlag.Has(Condition.AttackHit),
            () => Assert.Equal(0, battle.enemyTeam.statsMgr.GetCount(Counter.DodgeSucceeded))
        );
    }

    /// <summary>Whoever strikes as he is told to sees his blow hit, also when he touches twice on a slow machine, and is not struck himself.</summary>
    [Theory]
    [InlineData(1 / 60f, 2)]
    [InlineData(.3f, 5)]
    public void TheFirstStrikeHits(float frameSeconds, float reads)
    {
        const float Touch = .08f,
            Between = .5f,
            Watched = 3;
        game.Enter();
        var scene = Begin(static order =>
        {
            order.Setting.enemyTeam.aiDataAssetName = AiData.Gentle;
            return order with { OnBegin = BattleCoach.Join };
        });
        var (battle, input) = (scene.Ring!.Battle, InputQueue.Of(game.World));
        var (player, enemy) = (battle.playerTeam, battle.enemyTeam);
        string Asked() => scene.Hud.HasHint ? GeneralRoot.Instance.uiTutorial.navi.messageText.Content : "";
        var words = BattleCoach.Hands.Select(lesson => Words.Of(game.World, LanguageMasterData.Kind.TRL, lesson.Words)).ToArray();
        GoOn(
            () => Asked() == words[2],
            () =>
            {
                if (Asked() == words[0])
                    scene.Hud.Wishes.PlayCard(0);
                if (Asked() == words[1])
                    scene.Hud.Hands.Controller.OnFlick(new(100, 0));
            }
        );
        for (var left = reads; left > 0; left -= frameSeconds)
            game.Step(frameSeconds);
        var (hands, before, own) = (
            scene.Hud.Hands,
            enemy.status.activeCharaVarStatusRef.health,
            player.statsMgr.GetCount(Counter.ReceivedDamage)
        );
        var (time, touches, isDown) = (0f, 0, false);
        while (time < Watched)
        {
            if (isDown)
                hands.OnPointerUp(new PointerEvent(0));
            isDown = !isDown && touches < 2 && time >= touches * Between;
            if (isDown)
            {
                touches++;
                hands.OnPointerDown(new PointerEvent(0));
            }
            var step = isDown ? MathF.Max(Touch, frameSeconds) : frameSeconds;
            game.Step(step);
            time += step;
        }
        Assert.True(enemy.status.activeCharaVarStatusRef.health < before, "The blow has missed.");
        Assert.Equal(own, player.statsMgr.GetCount(Counter.ReceivedDamage));
    }

    /// <summary>Whoever walks on is hit by the first blows of a fight all the same. A later one that does nothing is explained.</summary>
    [Fact]
    public void OnlyALaterBlowMissesAndIsTold()
    {
        game.Enter();
        var scene = Begin(static order => order);
        var (battle, hands) = (scene.Ring!.Battle, scene.Hud.Hands);
        var enemy = battle.enemyTeam;
        GoOn(() => battle.currentFlowRole == FlowRole.Round && scene.Hud.IsHandShown, static () => { });
        enemy.inputSource = new AIControllerBase(enemy, PlainPlans.Walker);
        var (line, frame) = (scene.Hud.Owner.GetInChildren<FightLine>()!.Owner.GetInChildren<Text>()!, 0);
        var missed = Words.Of(game.World, Texts.Btl.WalkedPast, scene.Ring.Enemy!.Cast.Name);
        GoOn(
            () => line.Content == missed,
            () =>
            {
                if (frame++ % 90 == 60)
                    hands.Controller.OnTap();
            }
        );
        Assert.InRange(enemy.status.activeCharaVarStatusRef.healthRate, .8f, .999f);
    }

    /// <summary>Nobody is struck while he still reads what his cards are for.</summary>
    [Fact]
    public void WhoHasNotLearntToDodgeIsNotStruck()
    {
        game.Enter();
        var scene = Begin(static order => order with { OnBegin = BattleCoach.Join });
        var dodge = Words.Of(game.World, LanguageMasterData.Kind.TRL, BattleCoach.Hands[1].Words);
        GoOn(
            () => scene.Hud.HasHint && GeneralRoot.Instance.uiTutorial.navi.messageText.Content == dodge,
            () => Assert.Equal(0, scene.Ring!.Battle.playerTeam.statsMgr.GetCount(Counter.ReceivedDamage))
        );
    }

    /// <summary>What the results say of a Finisher is what its own page has said.</summary>
    [Fact]
    public void AFinishersDamageIsOneNumber()
    {
        game.Enter();
        var scene = Begin(static order => order);
        var (battle, hud) = (scene.Ring!.Battle, scene.Hud);
        var (team, enemy, hand) = (battle.playerTeam, battle.enemyTeam, new OwnHand(battle.playerTeam));
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        enemy.inputSource = null;
        var rush = battle.comboModeManager;
        (rush.isResultControl, rush.successPercentage) = (true, [100, 100, 100, 100]);
        team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
        team.OnStartRisingRush();
        const int untilItCounts = 60;
        var (hasBegun, over, shown) = (false, 0, "");
        var title = Words.Of(game.World, Texts.Btl.TotalDamage);
        var total = hud.Owner.AllInChildren<Text>().Single(text => text.Content == title).Owner.Parent!;
        GoOn(
            () => over > untilItCounts,
            () =>
            {
                hasBegun |= rush.isActive;
                over += hasBegun && !rush.isActive ? 1 : 0;
                if (rush.isInput)
                    rush.SelectCard(0);
                if (total.Get<CanvasGroup>()!.Alpha > 0)
                    shown = total.AllInChildren<Text>().Single(text => text.Content != title).Content;
            }
        );
        Assert.Contains($" {shown} ", hand.Tell(game.World));
    }

    /// <summary>Whoever does again what he has just been taught is not struck for it, but only by attacks that he can see coming.</summary>
    [Fact]
    public void ABeginnersBlowIsNeverAnswered()
    {
        const int blows = 40,
            pause = 40;
        game.Enter();
        var scene = Begin(static order =>
        {
            order.Setting.enemyTeam.aiDataAssetName = AiData.Gentle;
            return order with { OnBegin = scene => BattleCoach.Join(scene, [BattleCoach.Hands[2]]) };
        });
        var (battle, frame) = (scene.Ring!.Battle, 0);
        GoOn(() => scene.Hud.HasHint, static () => { });
        battle.playerTeam.status.onChangeStatus += change =>
            Assert.False(
                change is { type: SChangeStatusEvent.Type.ComboDamage, after: > 0 } && battle.enemyTeam.aiController is { hasOpened: false }
            );
        GoOn(
            () => ++frame > blows * pause || battle.currentFlowRole != FlowRole.Round,
            () =>
            {
                if (frame % pause == 0)
                    scene.Hud.Wishes.Tap();
            }
        );
    }

    /// <summary>Whoever touches AUTO gets it, at once and as everywhere. He has heard enough, also while everything waits for him.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void AutoEndsTheLesson(int lesson)
    {
        game.Enter();
        var scene = Begin(order => order with { OnBegin = scene => BattleCoach.Join(scene, [BattleCoach.Hands[lesson]]) });
        GoOn(() => scene.Hud.HasHint, static () => { });
        var battle = scene.Ring!.Battle;
        PressAuto();
        Assert.NotNull(battle.playerTeam.inputSource);
        game.Step();
        GoOn(() => battle.currentFlowRole == FlowRole.Result, () => Assert.False(scene.Hud.HasHint || battle.IsPausedBy(PauseOwner.Guide)));
        Assert.Equal(Result.Win, battle.battleResult);
    }

    /// <summary>A card that was touched between two blows is not forgotten with the second: he plays it as soon as he can.</summary>
    [Fact]
    public void WhoeverIsStruckKeepsTheCardInMind()
    {
        game.Enter();
        var scene = Begin(static order => order);
        var (battle, wishes) = (scene.Ring!.Battle, scene.Hud.Wishes);
        var (team, card) = (battle.playerTeam, -1);
        GoOn(
            () => battle.battleResult != Result.Undecided || card >= 0 && team.status.GetArtsCardHand(0).indexInDeck != card,
            () =>
            {
                if (card >= 0 || !team.status.currentConditionFlag.Has(Condition.Damage))
                    return;
                wishes.PlayCard(0);
                card = team.status.GetArtsCardHand(0).indexInDeck;
                // As every blow does.
                team.arts.CancelReservation();
            }
        );
        Assert.Equal(Result.Undecided, battle.battleResult);
    }

    /// <summary>Goals keep nobody waiting, and lie in nobody's way.</summary>
    [Fact]
    public void GoalsAreToldWhileTheFightBegins()
    {
        game.Enter();
        var scene = Begin(static order => order with { Aims = static () => [new BattleGoal("Win", false)] });
        var battle = scene.Ring!.Battle;
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        Assert.NotNull(scene.Hud.Owner.GetInChildren<GoalList>());
        scene.Hud.Wishes.PlayCard(0);
        Assert.True(battle.playerTeam.arts.HasReservedArts() || scene.Hud.Wishes.IsAwaited(0));
    }

    /// <summary>A new fight is the player's own, and whoever acts himself keeps it until he asks for AUTO again.</summary>
    [Fact]
    public void AutoPlaysOnlyWhenAsked()
    {
        game.Enter();
        UserDataRoot.Instance.localSaveData.common.UpdateStoryBattleAuto(true);
        var scene = BeginWithFriend();
        var (battle, team) = (scene.Ring!.Battle, scene.Ring.Battle.playerTeam);
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        Assert.Null(team.inputSource);
        // What was chosen before does not count as taking over.
        for (var slot = 0; slot < 4; slot++)
            scene.Hud.Wishes.PlayCard(slot);
        Assert.True(team.arts.HasReservedArts());
        PressAuto();
        var begun = battle.sequenceManager.phaseCounter;
        GoOn(() => battle.sequenceManager.phaseCounter > begun + 8, static () => { });
        Assert.Same(team.aiController, team.inputSource);
        // Whoever only wants to see somebody else is still helped.
        GoOn(() => team.CanCharaChange(team.GetCharaIndexByFormIndex(team.teamFormIndexQueue[1])), static () => { });
        var fighter = team.activeCharaIndex;
        scene.Hud.Wishes.Change(1);
        GoOn(() => team.activeCharaIndex != fighter, static () => { });
        Assert.Same(team.aiController, team.inputSource);
        scene.Hud.Hands.Controller.OnTap();
        GoOn(() => team.inputSource == null, static () => { });
        var phase = battle.sequenceManager.phaseCounter;
        GoOn(() => battle.battleResult != Result.Undecided || battle.sequenceManager.phaseCounter > phase + 30, static () => { });
        Assert.Null(team.inputSource);
    }

    /// <summary>When one's own fighter falls, many want help: AUTO hears each touch, whatever the display does meanwhile.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AutoHearsEveryTouchDuringAFall(bool isByFinisher)
    {
        const int Between = 14;
        game.Enter();
        var scene = BeginWithFriend();
        var (battle, team) = (scene.Ring!.Battle, scene.Ring.Battle.playerTeam);
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        GoOn(() => !Finger.Find("AUTO").isResting, static () => { });
        var place = Finger.PlaceOf(Finger.Find("AUTO"));
        team.status.activeCharaVarStatusRef.health = 1;
        if (isByFinisher)
        {
            // It fills the picture, and the display comes back slowly.
            team.OpponentTeam.inputSource = null;
            team.OpponentTeam.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
            team.OpponentTeam.OnStartRisingRush();
        }
        GoOn(() => team.status.activeCharaVarStatusRef.isDead, static () => { });
        var (fallen, touches, after) = (team.activeCharaIndex, 0, 0);
        // In a clash any touch stops the bar.
        for (var frame = 0; after < 2 * 60 && !battle.dokabakiManager.isActive; frame++)
        {
            var isAuto = team.inputSource != null;
            if (frame % Between == 0)
                InputQueue.Of(game.World).Touch(0, TouchPhase.Began, place);
            if (frame % Between == 2)
                InputQueue.Of(game.World).Touch(0, TouchPhase.Ended, place);
            game.Step(1 / 60f);
            after += team.activeCharaIndex != fallen && battle.currentFlowRole == FlowRole.Round ? 1 : 0;
            if (frame % Between != 0)
                continue;
            touches++;
            Assert.True(isAuto != (team.inputSource != null), $"Touch {touches} is lost, in {battle.currentFlowRole}.");
        }
        Assert.True(touches > 10);
    }

    private static BattleCoach.Lesson Dodging => BattleCoach.Hands.Single(static lesson => lesson.IsDodge);

    /// <summary>Touching something else is no dodge: everything waits on, and nothing of it happens afterwards.</summary>
    [Fact]
    public void OnlyADodgeEndsTheLessonInDodging()
    {
        const int Touches = 300;
        game.Enter();
        var lesson = Dodging;
        var scene = Begin(order => order with { OnBegin = scene => BattleCoach.Join(scene, [lesson]) });
        var (battle, frame) = (scene.Ring!.Battle, 0);
        GoOn(() => scene.Hud.HasHint, static () => { });
        GoOn(
            () => ++frame > Touches,
            () =>
            {
                scene.Hud.Wishes.UseAbility();
                scene.Hud.Wishes.PlayCard(0);
                Assert.True(scene.Hud.HasHint);
                Assert.False(battle.playerTeam.status.isActiveCharaMainAbilityReserved || battle.playerTeam.arts.HasReservedArts());
            }
        );
        Assert.Equal(0, lesson.CountOf(battle.playerTeam));
    }

    /// <summary>Whoever does what the guide says, however slowly, has dodged, on a slow machine too.</summary>
    [Theory]
    [InlineData(1 / 60f)]
    [InlineData(.2f)]
    public void ALessonInDodgingWaitsForTheSwipe(float frameSeconds)
    {
        game.Enter();
        var lesson = Dodging;
        var scene = Begin(order => order with { OnBegin = scene => BattleCoach.Join(scene, [lesson]) });
        var battle = scene.Ring!.Battle;
        var hinted = 0;
        GoOn(
            () => lesson.CountOf(battle.playerTeam) > 0,
            () =>
            {
                if (scene.Hud.HasHint && ++hinted == 90)
                    scene.Hud.Hands.Controller.OnFlick(new(100, 0));
            },
            frameSeconds
        );
        Assert.Equal(90, hinted);
        Assert.Equal(0, battle.playerTeam.statsMgr.GetCount(Counter.ReceivedDamage));
    }

    /// <summary>Stages ask for a victory in so many seconds. Reading what the guide says costs none of them.</summary>
    [Fact]
    public void NobodyLosesTimeOverAHintForWhichTheOpponentRests()
    {
        const int ReadingFrames = 5 * 60;
        game.Enter();
        var scene = Begin(static order => order with { OnBegin = BattleCoach.Join });
        var (battle, hinted, left) = (scene.Ring!.Battle, 0, 0);
        GoOn(
            () => hinted > ReadingFrames,
            () =>
            {
                if (scene.Hud.HasHint && hinted++ == 0)
                    left = battle.battleTimer;
            }
        );
        Assert.Equal(left, battle.battleTimer);
    }

    /// <summary>
    /// Whoever only taps, or does nothing at all, is attacked, and wins with the Finisher. It waits for him for a minute, and so do its cards.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(15)]
    public void TheFirstFightIsWonWithTheFinisherByAnybody(int framesBetweenTaps)
    {
        const int Minute = 60 * 60;
        game.Enter();
        var scene = Begin(static order => order with { OnBegin = BattleCoach.Join });
        var battle = scene.Ring!.Battle;
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        var (frame, ready, begun, chosen) = (0, 0, 0, 0);
        battle.comboModeManager.onActivateComboMode += _ => begun = begun == 0 ? frame : begun;
        battle.comboModeManager.onSelectCard += () => chosen = chosen == 0 ? frame : chosen;
        GoOn(
            () => battle.currentFlowRole == FlowRole.Result,
            () =>
            {
                if (framesBetweenTaps > 0 && frame % framesBetweenTaps == 0)
                    scene.Hud.Hands.Controller.OnTap();
                frame++;
                if (ready > 0 || !battle.playerTeam.CanUseRisingRush())
                    return;
                ready = frame;
                battle.enemyTeam.status.activeCharaVarStatusRef.health = 2;
            }
        );
        Assert.Equal(Result.Win, battle.battleResult);
        Assert.True(begun - ready >= Minute, "The Finisher did not wait.");
        Assert.True(chosen - begun >= Minute, "Its cards did not wait.");
        Assert.True(battle.playerTeam.statsMgr.GetCount(Counter.ReceivedDamage) > 0, "Nobody has attacked him.");
    }

    /// <summary>Before its end the first opponent feels little of each blow, but more of the greatest card than of any other.</summary>
    [Fact]
    public void TheGreatestCardHurtsMostInTheFirstFight()
    {
        const int Beat = 10,
            Longest = 90 * 60;
        const float Late = .3f;
        game.Enter();
        var scene = Begin(static order => order with { OnBegin = BattleCoach.Join });
        var battle = scene.Ring!.Battle;
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        var (team, enemy) = (battle.playerTeam.status, battle.enemyTeam.status.activeCharaVarStatusRef);
        var (frame, most, before) = (0, new Dictionary<bool, float>(), 0f);
        GoOn(
            () => most.Count == 2 && !team.currentConditionFlag.Has(Condition.ArtsUltimate) || frame > Longest,
            () =>
            {
                var isGreatest = team.currentConditionFlag.Has(Condition.ArtsUltimate);
                if (enemy.health < before)
                    most[isGreatest] = most.GetValueOrDefault(isGreatest) + before - enemy.health;
                if (!isGreatest)
                    enemy.health = (int)(battle.enemyTeam.status.activeCharaStatusRef.status.healthMax * Late);
                before = enemy.health;
                if (frame++ % Beat != 0 || battle.playerTeam.arts.HasReservedArts())
                    return;
                if (most.ContainsKey(false) && !team.HasUltimate)
                    team.DisguiseArtsCardHand(0, ArtsType._Ultimate);
                team.AddEnergy(float.MaxValue);
                battle.playerTeam.arts.ReserveArtsSlot(0);
            }
        );
        Assert.True(most[true] > 5 * most[false], $"{most[true]} against {most[false]}.");
    }

    /// <summary>Nobody is kept in the first fight beside a partner, and its giant falls to the Finisher, not to a thousand blows.</summary>
    [Fact]
    public void WhoOnlyPlaysCardsIsSoonThroughTheFirstTandem()
    {
        const int LongestSeconds = 120,
            Beat = 20;
        const float LeastHealth = .25f;
        game.Enter();
        var partner = BattleStart.Between([RunningGame.Bram], [RunningGame.Wren], seed: 4).Setting.playerTeam;
        partner.aiDataAssetName = AiData.Partner;
        var scene = Begin(order =>
        {
            (order.Setting.mode, order.Setting.playerSubTeam) = (Mode.Dop, partner);
            return order with { OnBegin = BattleCoach.JoinPair };
        });
        var (battle, input) = (scene.Ring!.Battle, InputQueue.Of(game.World));
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        var (frame, least, isRushing) = (0, 1f, false);
        battle.comboModeManager.onActivateComboMode += _ => isRushing = true;
        GoOn(
            () => battle.currentFlowRole > FlowRole.Round || frame > LongestSeconds * 60,
            () =>
            {
                if (!isRushing)
                    least = Math.Min(least, battle.enemyTeam.status.activeCharaVarStatusRef.healthRate);
                // Turns the guide's pages.
                if (frame % Beat == 0 && battle.IsPaused(PauseFlag.All))
                    input.Touch(0, TouchPhase.Began, input.ScreenSize / 2);
                if (frame % Beat == Beat / 2 && input.Touches.Count > 0)
                    input.Touch(0, TouchPhase.Ended, input.ScreenSize / 2);
                if (frame++ % Beat == 0 && !battle.playerTeam.arts.HasReservedArts())
                    battle.playerTeam.arts.ReserveArtsSlot(frame / Beat % 4);
            }
        );
        Assert.True(battle.enemyTeam.IsActiveCharaOut, "The giant stands.");
        Assert.True(isRushing, "He fell before the Finisher.");
        Assert.InRange(frame / 60, 0, LongestSeconds);
        Assert.InRange(least, LeastHealth, 1);
    }

    /// <summary>At five pictures in a second every touch lasts as long as a hold does elsewhere.</summary>
    [Fact]
    public void ATapStrikesOnASlowMachineToo()
    {
        const float SlowFrame = .2f;
        game.Enter();
        var scene = Begin(static order => order);
        var (battle, hands, asked) = (scene.Ring!.Battle, scene.Hud.Hands, new List<Trigger.Type>());
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        battle.playerTeam.onReceiveTriggerRequest += asked.Add;
        hands.OnPointerDown(new PointerEvent(0));
        game.Step(SlowFrame);
        hands.OnPointerUp(new PointerEvent(0));
        Assert.Equal([Trigger.Type.Attack], asked);
    }

    /// <summary>Whoever goes on after a pause presses his next card while its page still fades.</summary>
    [Fact]
    public void AKeyRightAfterThePauseCounts()
    {
        const int Card = 2;
        game.Enter();
        var scene = Begin(static order => order with { Rest = static (_, _) => Fade() });
        var (battle, input) = (scene.Ring!.Battle, InputQueue.Of(game.World));
        GoOn(() => battle.currentFlowRole == FlowRole.Round && scene.Hud.IsHandShown, static () => { });
        foreach (var key in new[] { Key.Back, Key.D1 + Card })
        {
            input.PressKey(key);
            game.Step();
            input.ReleaseKey(key);
            game.Step();
        }
        GoOn(() => !battle.IsPausedBy(PauseOwner.Menu), static () => { });
        Assert.True(battle.playerTeam.arts.reservedInfo.Exists(static card => card.slotIndex == Card) || scene.Hud.Wishes.IsAwaited(Card));

        static System.Collections.IEnumerator Fade()
        {
            yield return Wait.Seconds(.5f);
        }
    }

    /// <summary>Also when only a ghost fights for the other player: leaving in time would bring points otherwise.</summary>
    [Fact]
    public void WhoeverGivesUpAgainstAPlayerHasLost()
    {
        game.Enter();
        var scene = Begin(order =>
        {
            order.Setting.mode = Mode.Online;
            return order;
        });
        GoOn(() => scene.Ring!.Battle.currentFlowRole == FlowRole.Round, static () => { });
        InputQueue.Of(game.World).PressKey(Key.Back);
        game.Step();
        InputQueue.Of(game.World).ReleaseKey(Key.Back);
        for (var presses = 0; presses < 2; presses++)
            Finger.Press(Finger.Find("Give up"), game.Step);
        GoOn(() => scene.Ring!.Battle.battleResult != Result.Undecided, static () => { });
        Assert.Equal(Result.Surrendered, scene.Ring!.Battle.battleResult);
    }

    /// <summary>Whoever has been felled sits or lies there until the next one comes in.</summary>
    [Fact]
    public void AFallenFighterStaysDown()
    {
        const float Down = .6f,
            Standing = .72f;
        game.Enter();
        var scene = Begin(static order => order, RunningGame.Bram, RunningGame.Wren);
        var battle = scene.Ring!.Battle;
        battle.playerTeam.inputSource = battle.playerTeam.aiController;
        battle.enemyTeam.inputSource = null;
        var first = scene.Ring.Enemy!;
        battle.enemyTeam.status.activeCharaVarStatusRef.health = 2;
        var (isDown, highest) = (false, 0f);
        GoOn(
            () => battle.enemyTeam.activeChara != first.Chara,
            () =>
            {
                if (!first.Body.Active || !first.Chara.IsDead())
                    return;
                var head = first.Model.GetNodeTransform(CharacterNode.Id.b_C_Head)!.Position.Y / first.Height;
                isDown |= head < Down;
                if (isDown)
                    highest = Math.Max(highest, head);
            }
        );
        Assert.True(isDown);
        Assert.InRange(highest, 0, Standing);
    }

    /// <summary>Whoever falls has the picture to himself, also when something new was being read.</summary>
    [Fact]
    public void NoHintStandsOverTheFallen()
    {
        const int Leaves = 20;
        game.Enter();
        var scene = Begin(static order => order, RunningGame.Bram, RunningGame.Wren);
        var battle = scene.Ring!.Battle;
        var look = scene.Hud.Owner.GetInChildren<FightLine>()!.Owner.Get<CanvasGroup>()!;
        battle.playerTeam.inputSource = battle.playerTeam.aiController;
        battle.enemyTeam.inputSource = null;
        var (first, told, down, most) = (scene.Ring.Enemy!.Chara, 0, 0, 0f);
        GoOn(() => battle.currentFlowRole == FlowRole.Round, static () => { });
        battle.enemyTeam.status.activeCharaVarStatusRef.health = 2;
        GoOn(
            () => battle.enemyTeam.activeChara != first,
            () =>
            {
                if (!first.IsDead())
                    scene.Hud.Happenings.Teach($"Lesson {told++ / 60}", FightSign.All[0].Look(), static () => false);
                else if (battle.currentFlowRole > FlowRole.Round && ++down > Leaves)
                    most = Math.Max(most, look.Alpha);
            }
        );
        Assert.True(down > Leaves);
        Assert.Equal(0, most);
    }

    /// <summary>The second time in a fight it is shorter by itself. Who knows it from other fights taps it away the first time, too.</summary>
    [Fact]
    public void AGreatAttackThatIsKnownHoldsNobodyUp()
    {
        const int Reading = 60;
        game.Enter();
        var ring = Begin(static order => order).Ring!;
        var (own, other) = (ring.Battle.playerTeam, ring.Battle.enemyTeam);
        other.inputSource = null;
        GoOn(() => ring.Battle.currentFlowRole == FlowRole.Round, static () => { });
        var (first, second) = (Show(own), Show(own));
        Assert.InRange(second, first / 2, first * .7f);
        for (var fight = 0; fight < 3; fight++)
            UserDataRoot.Instance.localSaveData.seenFilms.Add($"{RunningGame.Bram} SpecialArts");
        Assert.InRange(Show(other, isTouched: true), Reading, Reading + (first - Reading) / 3);

        int Show(TeamManager by, bool isTouched = false)
        {
            var frames = 0;
            GoOn(() => !own.activeChara.isActionInProgress && !other.activeChara.isActionInProgress, static () => { });
            by.OpponentTeam.status.activeCharaVarStatusRef.health = 99_999_999;
            by.LaunchArts(ArtsType.Special);
            GoOn(() => ring.IsShow, static () => { });
            GoOn(
                () => !ring.IsShow,
                () =>
                {
                    if (frames++ == Reading && isTouched)
                        InputQueue.Of(game.World).Touch(0, TouchPhase.Began, default);
                    else if (frames == Reading + 4 && isTouched)
                        InputQueue.Of(game.World).Touch(0, TouchPhase.Ended, default);
                }
            );
            return frames;
        }
    }

    private static void PressAuto() => Finger.Find("AUTO").Get<PressedAtOnce>()!.OnPointerDown(new(0));

    /// <summary>With somebody who can take the first one's place.</summary>
    private BattleScene BeginWithFriend() =>
        Begin(static order =>
        {
            order.Setting.playerTeam.battleCharacters.Add(
                BattleStart.Between([RunningGame.Bram], [RunningGame.Wren], seed: 4).Setting.playerTeam.battleCharacters[0]
            );
            return order;
        });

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
        for (var frame = 0; !isOver(); frame++)
        {
            Assert.True(frame < MostFrames, "The fight does not go on.");
            game.Step(frameSeconds);
            eachFrame();
        }
    }
}
