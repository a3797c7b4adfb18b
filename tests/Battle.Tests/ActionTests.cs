/*
 * Checks the actions that fighters play: how their timelines are stored and read, how the engine
 * moves through them, and what their keys do to both fighters. Some tests run a KelvoEngine alone
 * with NoDriver; others take a battle from InRound, set an action on a fighter's engine, and step
 * the session until the frame they want to look at. Steps are 1/60 of a second, which moves an
 * action on by one frame at normal speed. Commanding wraps script commands into such an action,
 * while Another and Text fill and compare keys by reflection, so that new fields are covered
 * without a change to the tests.
 */
using System.Reflection;
using Vortan.Battle.Actions;
using Vortan.Battle.Actors;
using Vortan.Battle.Tests.Plain;
using Vortan.Content.Battle;
using Vortan.Core;
using Vortan.Core.Dom;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Action = Vortan.Battle.Actions.Action;
using SoundKey = Vortan.Battle.Actions.Keys.Sound;

namespace Vortan.Battle.Tests;

public class ActionTests
{
    /// <summary>Every kind of key, with no field at its default, must come back from both stored forms.</summary>
    [Fact]
    public void KeysOfEveryKindSurviveStoring()
    {
        var document = new DocumentRoot();
        // One action with one key is made for each type, with the type's number as its id. A type
        // added before _Num is therefore included by itself.
        for (var type = TimelineKey.Type.Motion; type < TimelineKey.Type._Num; type++)
        {
            var key = new TimelineKey(type)
            {
                slot = 3,
                frameRange = new(4, 9),
                evaluatorId = 7,
                onceOnly = true,
                operatableSide = TimelineKey.OperatableSide.OpponentOnly,
            };
            // The number given to a field depends on its position, so two numeric fields of one
            // key that were swapped in storing would be noticed.
            foreach (var (i, field) in key.data!.GetType().GetFields().Index())
                field.SetValue(key.data, Another(field, i + 2));
            document.actions.Add(
                new Action
                {
                    id = (int)type,
                    name = type.ToString(),
                    loop = 2,
                }
            );
            document.actions[^1].timeline.keys.Add(key);
        }
        document
            .actions[0]
            .timeline.labels.Add(
                new TimelineLabel
                {
                    name = "Hit",
                    frameRange = new(5, 6),
                    method = TimelineLabel.Method.Stop,
                }
            );

        var holder = DocumentHolder.Of(document);
        var read = holder.Read();
        // Pins the size of the binary form, 7960 bytes in all. Another type of key or a wider
        // record changes the sum, and data stored earlier would then no longer have the layout
        // that is read.
        Assert.Equal(12 + 16 * 288 + 16 * 204 + 76, holder.kelvoBinary.Length);
        var text = new JsonDom<DocumentRoot>();
        // The JSON form keeps its own list of resources, whose objects are filled in from the
        // binary holder by guid. Both forms must therefore give the same resource the same guid;
        // First throws if one has no partner.
        var side = new DocumentHolder { referenceHolder = text.LoadFromRootObject(document) };
        foreach (var resource in side.referenceHolder.resources)
            resource.reference = holder.referenceHolder.resources.First(r => r.guid == resource.guid).reference;
        var fromText = new KelvoDocumentLoader(side, text.jsonDocument).GetRootObject()!;
        for (var i = 0; i < document.actions.Count; i++)
        {
            var (before, after) = (document.actions[i].timeline.keys[0], read.actions[i].timeline.keys[0]);
            Assert.Equal(
                (before.slot, before.frameRange, before.evaluatorId, before.onceOnly, before.operatableSide),
                (after.slot, after.frameRange, after.evaluatorId, after.onceOnly, after.operatableSide)
            );
            // The JSON form is compared before the correction below, because it has to keep every
            // field, the shot's last one included.
            Assert.Equal(Text(before.data!), Text(fromText.actions[i].timeline.keys[0].data!));
            // A shot's last field does not fit into the compact form.
            if (after.data is Actions.Keys.Projectile shot)
                shot.ignoreComboCount = true;
            Assert.Equal(Text(before.data!), Text(after.data!));
        }
        Assert.Equal(
            (new SIntRange(5, 6), TimelineLabel.Method.Stop),
            (read.actions[0].timeline.labels[0].frameRange, read.actions[0].timeline.labels[0].method)
        );
        // 5000 of the 7960 bytes break off in the middle of the records. Reading must throw then
        // and not return a document with part of its actions.
        Assert.Throws<InvalidDataException>(() =>
            new DocumentRoot().ConvertFromBinary(holder.kelvoBinary.AsSpan(0, 5000), holder.referenceHolder)
        );
    }

    [Fact]
    public void PlayFollowsLabelsBranchesAndEnds()
    {
        Action Of(int id, string name, byte loop, params TimelineLabel[] labels) =>
            new()
            {
                id = id,
                name = name,
                loop = loop,
                timeline = { frameCount = 30, labels = [.. labels] },
            };
        TimelineLabel Label(string name, int from, int to, TimelineLabel.Method method) =>
            new()
            {
                name = name,
                frameRange = new(from, to),
                method = method,
            };
        // The branch lies on frame 10 and leads to Round by name, so the target is looked up in
        // the document that is playing.
        var jump = new TimelineKey(TimelineKey.Type.Branch) { frameRange = new(10, 11) };
        ((Actions.Keys.Branch)jump.data!).action.actionName = "Round";
        var document = new DocumentRoot
        {
            actions =
            [
                Of(0, "Idle", 1),
                Of(1, "Once", 0),
                Of(2, "Round", 1),
                Of(3, "Held", 0, Label("Ready", 0, 15, TimelineLabel.Method.Stop), Label("Hit", 15, 16, TimelineLabel.Method.None)),
                Of(4, "Circle", 0, Label("Loop", 5, 10, TimelineLabel.Method.Loop)),
                Of(5, "Jump", 0),
            ],
        };
        document.actions[5].timeline.keys.Add(jump);
        var engine = new KelvoEngine(document, new NoDriver());
        (string?, int) After(string action, float frames)
        {
            // Each call starts its action anew at frame 0 on the same engine, so the cases do not
            // depend on where the previous one stopped.
            engine.SetAction(action, 0);
            engine.Play();
            for (var i = 0; i < frames; i++)
                engine.Update(1 / 60f);
            return (engine.currentAction!.name, (int)MathF.Round(engine.currentFrame));
        }

        // The 32 updates go 2 frames past the end at 30. An action with loop 0 hands these over to
        // Idle, and one with loop 1 begins again itself; both stand at frame 2.
        Assert.Equal(("Idle", 2), After("Once", 32));
        Assert.Equal(("Round", 2), After("Round", 32));
        // The Stop label holds the action at its end, frame 15, for all the remaining updates, and
        // the engine counts as not playing.
        Assert.Equal(("Held", 15), After("Held", 50));
        Assert.False(engine.isPlaying);
        // Only a label is given, and the action stays Held. It goes on from the start of Hit at
        // 15, beyond the label that stopped it, and four updates lead to 19. Play is needed
        // because the stop had ended playing.
        engine.ReserveAction("", "Hit");
        engine.SetReservedAction();
        engine.Play();
        for (var i = 0; i < 4; i++)
            engine.Update(1 / 60f);
        Assert.Equal(19, engine.currentFrame, .01);
        // The Loop label sends the action back from 10 to 5 again and again, so after 100 updates
        // it is still between them and has never reached its end at 30.
        Assert.InRange(After("Circle", 100).Item2, 5, 10);
        // The jump happens at frame 10, and the 4 updates left of the 14 are played in Round from
        // its beginning.
        Assert.Equal(("Round", 4), After("Jump", 14));
    }

    /// <summary>The wait ends, and the result is empty.</summary>
    [Fact]
    public void DamagedDocumentEndsItsLoad()
    {
        var whole = DocumentHolder.Of(new DocumentRoot { actions = [new Action { id = 0, name = "Idle" }] });
        Assert.Equal("Idle", new KelvoBinaryLoader([whole]).GetRootObject()!.actions[0].name);
        // One document cut short spoils the load of both, though the first is whole. The loader
        // still reports that it is done, so that whoever polls isDone does not wait forever.
        var loader = new KelvoBinaryLoader([
            whole,
            new DocumentHolder { kelvoBinary = whole.kelvoBinary[..100], referenceHolder = whole.referenceHolder },
        ]);
        Assert.Null(loader.GetRootObject());
        Assert.True(loader.isDone);
    }

    [Fact]
    public void FightersBringAlongWhatOthersDoBecauseOfThem()
    {
        static DocumentHolder Document(int id, string name) =>
            DocumentHolder.Of(new DocumentRoot { actions = [new Action { id = id, name = name }] });
        BattleCharacterData Data(DocumentHolder[] forOpponents, DocumentHolder[] forTeammate) =>
            new(PlainFighters.Sequences, [Document(0, "Idle")])
            {
                kelvoDocumentsForOpponents = forOpponents,
                kelvoDocumentsForTeammate = forTeammate,
            };
        // Just one fighter brings documents for others. All the rest share the single plain data
        // object, on both teams.
        var (strong, plain) = (Data([Document(58, "Held")], [Document(59, "Thrown")]), Data([], []));
        var setting = PlainFighters.Versus(PlainFighters.Team(1), PlainFighters.Team(2));
        // The sheet is picked by identity: sheets are records, and comparing them by value could
        // also match another fighter with the same contents.
        var battle = BattleSession
            .Create(
                setting,
                PlainFighters.Content,
                new BattleField(sheet => ReferenceEquals(sheet, setting.playerTeam.battleCharacters[0]) ? strong : plain)
            )
            .Manager;

        // The fighter who brings Thrown knows it as well, since he is in his team's list. Nobody
        // on his side learns Held, which is meant for opponents.
        Assert.All(battle.playerTeam.charaList, mate => Assert.Equal("Idle, Thrown", Known(mate)));
        Assert.All(battle.enemyTeam.charaList, opponent => Assert.Equal("Idle, Held", Known(opponent)));
        // The added actions must go into a document of each body's own. Written into the shared
        // one, Thrown and Held would reach both teams.
        Assert.Single(plain.Document.actions);

        static string Known(IBattleCharacter body) =>
            string.Join(", ", ((CharacterBase)body).kelvoEngine.documentRoot.actions.Select(action => action.name));
    }

    /// <summary>Whatever an action does to the opponent ends with its key, also when the action is broken off in the middle.</summary>
    [Theory]
    [InlineData(6, false)]
    [InlineData(6, true)]
    public void OpponentIsHeldAsLongAsTheKeyLasts(int until, bool isBrokenOff)
    {
        var action = new Action
        {
            id = 500,
            name = "Hold",
            timeline = { frameCount = 60 },
        };
        // The key creates its data from the type, so T has to be the class that belongs to it;
        // otherwise the cast throws. All keys cover frames 2 to 20.
        T Add<T>(TimelineKey.Type type)
            where T : Actions.Keys.KeyImplBase
        {
            var key = new TimelineKey(type) { frameRange = new(2, 20) };
            action.timeline.keys.Add(key);
            return (T)key.data!;
        }
        foreach (
            var method in (ReadOnlySpan<Actions.Keys.Opponent.Method>)
                [Actions.Keys.Opponent.Method.Hide, Actions.Keys.Opponent.Method.Speed, Actions.Keys.Opponent.Method.DisableRotate]
        )
        {
            var key = Add<Actions.Keys.Opponent>(TimelineKey.Type.Opponent);
            (key.method, key.floatValue) = (method, .5f);
        }
        // The grabbed opponent stands 1 away while the key lasts and is put down 3 away when it
        // ends. The two differ so that the distance tells whether the release has taken place.
        var grab = Add<Actions.Keys.Lock>(TimelineKey.Type.Lock);
        (grab.forOpponent, grab.offsetPos, grab.releasePos) = (true, new(0, 0, 1), new(0, 0, 3));

        var session = InRound();
        var (own, other) = ((CharacterBase)session.Manager.playerTeam.activeChara, (CharacterBase)session.Manager.enemyTeam.activeChara);
        own.kelvoEngine.SetAction(action, 0);
        own.kelvoEngine.Play();
        // Six steps lead well into the keys, which begin at frame 2, and leave them far from their
        // end at 20.
        for (var i = 0; i < until; i++)
            session.Step(1 / 60f);
        // The lock shows its target, even after it was hidden.
        Assert.Equal(
            (true, true, true, .5f),
            (other.visible, other.IsLock(), other.IsDisableRotate(), session.Manager.enemyTeam.deltaTimeMultiplier)
        );
        Assert.Equal(1, Vector3.Distance(own.position, other.position), .01);

        // The end is reached in two ways: by changing to Idle while the keys are still running, or
        // by playing on just past frame 20. Both must undo the same things and release the
        // opponent at the same distance.
        if (isBrokenOff)
            own.kelvoEngine.SetAction("Idle", 0);
        else
            while (own.kelvoEngine.currentFrame < 20.5f)
                session.Step(1 / 60f);
        Assert.Equal(
            (true, false, false, 1f),
            (other.visible, other.IsLock(), other.IsDisableRotate(), session.Manager.enemyTeam.deltaTimeMultiplier)
        );
        Assert.Equal(3, Vector3.Distance(own.position, other.position), .3);
    }

    private static BattleSession InRound()
    {
        // Fighters act freely only once the flow has come to Round, so the steps before it are run
        // off here. The loop has no limit of its own and relies on the battle getting there.
        var session = BattleSession.Create(
            Plain.PlainFighters.Versus(Plain.PlainFighters.Team(1), Plain.PlainFighters.Team(2)),
            new BattleContent(FighterSequences.Tuning, []),
            DuelTests.Field()
        );
        while (session.Manager.currentFlowRole != Btl.FlowRole.Round)
            session.Step(1 / 60f);
        return session;
    }

    /// <summary>What a command changes is there one frame after its key began, for as long as it should.</summary>
    [Fact]
    public void CommandsChangeTheBattle()
    {
        var param = FighterSequences.Tuning;
        // Energy starts at 100 and 30 are taken, which leaves 70. The upper bound of 75 allows for
        // what the battle may add during the steps.
        Try(
            new ConsumeEnergyGauge { value = 30 },
            static (own, _) => own.teamStatus.gauges.AddEnergy(100),
            (own, _) => Assert.InRange(own.teamStatus.varTeamStatus.energy, 70, 75)
        );
        Try(
            new Teleportation { distance = Distance.State.Close },
            static (own, other) => own.position = other.position + new Vector3(0, 0, 5),
            (own, other) => Assert.Equal(param.GetDistance(Distance.State.Close), Vector3.Distance(own.position, other.position), .4f)
        );
        // Direction from the opponent to the fighter, kept outside so that the later check can
        // compare with it. Half a turn gives a dot product of -1; up to -.8 is accepted, about 37
        // degrees off.
        var side = Vector3.Zero;
        Try(
            new InvokeVanish { postDistance = Distance.State.Middle, angle = 180 },
            (own, other) =>
            {
                // The state is set to Close first, so that Middle afterwards can only come from
                // the command.
                own.teamManager.distanceState = Distance.State.Close;
                side = Vector3.Normalize(own.position - other.position);
            },
            (own, other) =>
            {
                Assert.InRange(Vector3.Dot(Vector3.Normalize(own.position - other.position), side), -1, -.8f);
                Assert.Equal(
                    (Distance.State.Middle, NearMissMode.Back, 0),
                    (own.teamManager.distanceState, other.nearMissMode, own.teamStatus.varTeamStatus.artsCardHandIndexes.Count(i => i >= 0))
                );
            }
        );
        // The pause has to last exactly as long as the key, so this is the one command that is
        // also looked at after its end.
        Try(
            new PauseEnemyOnly(),
            static (_, _) => { },
            static (own, _) => Assert.True(own.field.battle.IsPaused(Btl.PauseFlag.Opponent | Btl.PauseFlag.Logic)),
            static (own, _) => Assert.False(own.field.battle.IsPaused(Btl.PauseFlag.Opponent))
        );

        static void Try(
            KelvoScriptBase command,
            System.Action<CharacterBase, CharacterBase> before,
            System.Action<CharacterBase, CharacterBase> within,
            System.Action<CharacterBase, CharacterBase>? afterwards = null
        )
        {
            // Every command gets a battle of its own, so nothing carries over. The preparation
            // runs before the action is set and thus before the key can begin.
            var session = InRound();
            var (own, other) = (
                (CharacterBase)session.Manager.playerTeam.activeChara,
                (CharacterBase)session.Manager.enemyTeam.activeChara
            );
            before(own, other);
            own.kelvoEngine.SetAction(Commanding(10, command), 0);
            own.kelvoEngine.Play();
            // The key covers frames 2 to 10. The checks come at 3 and 12, counted in the fighter's
            // own frames and not in steps, because a command may pause the battle or change its
            // speed.
            while (own.kelvoEngine.currentFrame < 3)
                session.Step(1 / 60f);
            within(own, other);
            while (own.kelvoEngine.currentFrame < 12)
                session.Step(1 / 60f);
            afterwards?.Invoke(own, other);
        }
    }

    /// <summary>While the key lasts, the fighter's other form plays the same action in the fighter's place.</summary>
    [Fact]
    public void AnotherFormTakesThePlaceOfTheFighter()
    {
        var own = Plain.PlainFighters.Team(1);
        own.battleCharacters[0] = Plain.PlainFighters.WithSecondForm(own.battleCharacters[0], Btl.FormChangeCondition.Dead_BlowAwayAction);
        var session = BattleSession.Create(
            Plain.PlainFighters.Versus(own, Plain.PlainFighters.Team(2)),
            new BattleContent(FighterSequences.Tuning, []),
            DuelTests.Field()
        );
        while (session.Manager.currentFlowRole != Btl.FlowRole.Round)
            session.Step(1 / 60f);
        var team = session.Manager.playerTeam;
        var fighter = (CharacterBase)team.activeChara;
        // The other form is a body of its own in the team's list; the form info of the active
        // fighter gives its index there.
        var other = (CharacterBase)team.charaList[team.charaFormInfo[team.activeCharaIndex].charaFormIndexes[1]];
        // The offset is added to the id of the action being played: 502 - 502 = 0, so the other
        // form plays its action 0. The id in Commanding and this offset must be changed together.
        var action = Commanding(10, new PlayAnotherFormAction { formIndex = 1, offsetActionId = -502 });
        fighter.kelvoEngine.SetAction(action, 0);
        fighter.kelvoEngine.Play();
        // Frame 5 lies within the key, where the fighter is hidden but keeps his position for the
        // other form to stand on. By frame 12 the key has ended, and the other form must be
        // inactive and not merely invisible.
        Until(5);
        Assert.Equal((false, true, true, 0), (fighter.visible, other.visible, other.active, other.kelvoEngine.currentAction!.id));
        Assert.Equal(fighter.position, other.position);
        Until(12);
        Assert.Equal((true, false, false), (fighter.visible, other.visible, other.active));

        void Until(int frame)
        {
            while (fighter.kelvoEngine.currentFrame < frame)
                session.Step(1 / 60f);
        }
    }

    /// <summary>An action that gives its commands from the third frame on.</summary>
    internal static Action Commanding(int until, params ReadOnlySpan<KelvoScriptBase> commands)
    {
        // All commands get a key with the same frames, so they begin together. The 60 frames leave
        // room to look at what remains after the keys have ended.
        var action = new Action { id = 502, name = "Commanding" };
        action.timeline.frameCount = 60;
        foreach (var command in commands)
        {
            var key = new TimelineKey(TimelineKey.Type.Script) { frameRange = new(2, until) };
            ((Actions.Keys.Script)key.data!).scriptObject.reference = command;
            action.timeline.keys.Add(key);
        }
        return action;
    }

    /// <summary>A label holds an action for one who waits; the command lets it go.</summary>
    [Theory, InlineData(TimelineLabel.Method.Stop), InlineData(TimelineLabel.Method.Loop)]
    public void AHeldActionGoesOnWhenItsLabelIsBroken(TimelineLabel.Method method)
    {
        // The command runs at frame 2, inside the label that lasts to 10. Without it Stop would
        // hold the action at 10 and Loop would send it back to 0; with it 20 updates lead to frame
        // 20.
        var action = Commanding(3, new BreakCurrentActionLabel());
        action.timeline.AddLabel(
            new TimelineLabel
            {
                name = "Ready",
                frameRange = new(0, 10),
                method = method,
            }
        );
        var engine = new KelvoEngine(new DocumentRoot { actions = [action] }, new NoDriver());
        engine.SetAction(action, 0);
        engine.Play();
        for (var i = 0; i < 20; i++)
            engine.Update(1 / 60f);
        Assert.Equal(20, engine.currentFrame, .1);
    }

    /// <summary>
    /// Counts how often its key is started, which shows whether an evaluator let the key through.
    /// </summary>
    private sealed class Count : KelvoScriptBase
    {
        public int times;

        protected override void OnStart(KelvoEngine engine) => times++;
    }

    /// <summary>When an action starts over, an evaluator is asked again only if its key ends with its frames.</summary>
    [Theory]
    [InlineData(TimelineKey.TerminationTrigger.KeyEnd, 1)]
    [InlineData(TimelineKey.TerminationTrigger.ChangeAction, 2)]
    public void EvaluatorsOfAnActionThatStartsOver(TimelineKey.TerminationTrigger trigger, int times)
    {
        var command = new Count();
        // The shared number 7 ties the command's key to the evaluator: with Include the command
        // starts only if evaluator 7 holds.
        var action = Commanding(10, command);
        (action.timeline.keys[0].evaluationMethod, action.timeline.keys[0].evaluatorId) = (TimelineKey.EvaluationMethod.Include, 7);
        var question = new TimelineKey(TimelineKey.Type.Evaluator) { frameRange = new(0, 20), terminationTrigger = trigger };
        var evaluator = (Actions.Keys.Evaluator)question.data!;
        (evaluator.id, evaluator.method) = (7, Actions.Keys.Evaluator.EvaluatorMethod.Delegate);
        action.timeline.keys.Add(question);
        var engine = new KelvoEngine(new DocumentRoot { actions = [action] }, new NoDriver());
        // The answer is yes in the first round and no in the second. With KeyEnd the second start
        // asks again, hears no and leaves the count at 1. With ChangeAction the first answer is
        // kept, since the same action is set again, and the command runs twice. Eight updates pass
        // the command's start at 2 but do not reach the evaluator's end at 20.
        foreach (var holds in new[] { true, false })
        {
            engine.OnEvalueteDelegateEvaluator = (_, _) => holds;
            engine.SetAction(action, 0);
            engine.Play();
            for (var i = 0; i < 8; i++)
                engine.Update(1 / 60f);
        }
        Assert.Equal(times, command.times);
    }

    /// <summary>A later document may replace what single keys do. All bodies share the first one, so it stays as it is.</summary>
    [Fact]
    public void LaterDocumentsReplaceKeysInACopy()
    {
        // Both documents use action id 1 and override id 7, so the later key finds the one it is
        // to replace. The cue tells which of them is in place.
        static DocumentRoot Document(Action.OverrideMethod method, int cue)
        {
            var key = new TimelineKey(TimelineKey.Type.Sound) { overrideId = 7 };
            ((SoundKey)key.data!).cueId = cue;
            return new()
            {
                actions =
                [
                    new Action
                    {
                        id = 1,
                        overrideMethod = method,
                        timeline = new() { keys = [key] },
                    },
                ],
            };
        }
        static int CueOf(DocumentRoot document) => ((SoundKey)document.actions[0].timeline.keys[0].data!).cueId;
        var shared = Document(Action.OverrideMethod.All, cue: 5);
        // The list is new, but the actions in it are the same objects as in the shared document.
        // Overriding must therefore copy the action and its key before changing them, or the
        // shared cue would turn from 5 into 6.
        var own = new DocumentRoot { actions = [.. shared.actions] };
        own.OverrideActions(Document(Action.OverrideMethod.Key, cue: 6));
        Assert.Equal((5, 6), (CueOf(shared), CueOf(own)));
    }

    /// <summary>A borrowed action has its own keys; the owner's stay as they are.</summary>
    [Fact]
    public void BorrowedKeysLeaveTheOwnersTimeline()
    {
        // The slot only serves to tell the keys apart in the result.
        static TimelineKey Key(int slot, SKeyFilter.Flag flag) =>
            new(TimelineKey.Type.Sound) { slot = slot, outputFilter = { flag = flag } };
        var timeline = new Timeline
        {
            keys = [Key(0, SKeyFilter.Flag.All), Key(1, SKeyFilter.Flag.Inherit), Key(2, SKeyFilter.Flag.Original)],
        };
        Assert.True(timeline.HasInheritKey);
        // The inherited key goes, and the Original one stays but is marked All from then on. After
        // this the timeline no longer reports a key to inherit.
        timeline.DeleteAllInheritKey();
        Assert.Equal([(0, SKeyFilter.Flag.All), (2, SKeyFilter.Flag.All)], timeline.keys.Select(key => (key.slot, key.outputFilter.flag)));
        Assert.False(timeline.HasInheritKey);
    }

    /// <summary>
    /// The least that placing needs: a position, a rotation and an engine that has the doll itself
    /// as its driver. There is no team, so code that asks for one would fail here.
    /// </summary>
    private sealed class Doll : IActionBody, IKelvoDriver
    {
        public Doll() => kelvoEngine = new KelvoEngine(new DocumentRoot(), this);

        public Teams.TeamManager teamManager => null!;
        public KelvoEngine kelvoEngine { get; }
        public Vector3 position { get; set; }
        public Quaternion rotation { get; set; } = Quaternion.Identity;
        public bool visible { get; set; }
        public Vector3 chest => position;

        /// <summary>
        /// Every node lies one above the body, given without the body's rotation; whoever uses the
        /// offset has to turn it.
        /// </summary>
        public Vector3? GetNodeOffset(CharacterNode.Id node) => Vector3.UnitY;
    }

    /// <summary>A throw turns the opponent and lifts them by the chest in the same moment.</summary>
    [Fact]
    public void LiftedFighterIsAtOnceWhereTheHandIs()
    {
        var (lifted, hand) = (new Doll(), new Vector3(0, 2, 0));
        // Turning by 90 degrees about x brings the chest from above the body to one unit along z.
        // The position must be worked out with the new rotation. With the old one the body would
        // be put at (0, 1, 0), and the turned chest would miss the hand at (0, 2, 0) by about 1.4.
        lifted.AdjustPosition(CharacterNode.Id.b_C_Chest, new Doll(), CharacterNode.Id.Null, hand, new(-90, 0, 0));
        Assert.Equal(0, Vector3.Distance(hand, lifted.position + Vector3.Transform(Vector3.UnitY, lifted.rotation)), .001);
    }

    [Fact]
    public void TwoWhoPlaceEachOtherStayWhereTheyAre()
    {
        static Action Placing(float metres)
        {
            var action = new Action { id = 501, name = "Placing" };
            action.timeline.frameCount = 40;
            var key = new TimelineKey(TimelineKey.Type.Lock) { frameRange = new(2, 30) };
            action.timeline.keys.Add(key);
            var grab = (Actions.Keys.Lock)key.data!;
            (grab.forOpponent, grab.offsetPos, grab.releasePos) = (true, new(0, 0, metres), new(0, 0, metres));
            return action;
        }
        var session = InRound();
        var (own, other) = ((CharacterBase)session.Manager.playerTeam.activeChara, (CharacterBase)session.Manager.enemyTeam.activeChara);
        // Each holds the other at a different distance, 2 and 3, so no position satisfies both. If
        // every placing built on the one before, the two would drift further with each step.
        foreach (var (fighter, metres) in new[] { (own, 2f), (other, 3f) })
        {
            fighter.kelvoEngine.SetAction(Placing(metres), 0);
            fighter.kelvoEngine.Play();
        }
        // 25 steps remain inside the keys, which end at 30, so both holds are still at work when
        // the positions are checked.
        for (var i = 0; i < 25; i++)
            session.Step(1 / 60f);
        Assert.InRange(own.position.Length(), 0, 8);
        Assert.InRange(other.position.Length(), 0, 8);
    }

    [Fact]
    public void RangesTellWhatTheyCover()
    {
        // A range made from one number is one frame long, from 3 to 4. Neither limit counts as
        // contained, but 3.5 does.
        Assert.Equal(
            (1, false, true, false),
            (new SIntRange(3).length, new SIntRange(3).Contains(3), new SIntRange(3).Contains(3.5f), new SIntRange(3).Contains(4))
        );
        // Ranges that only touch at 5 do not meet, while an empty range meets itself and a range
        // inside another meets it. Each pair is tried both ways round, as the order must not
        // matter.
        foreach (
            var (a, b, isHit) in ((SIntRange, SIntRange, bool)[])
                [(new(0, 5), new(5, 10), false), (new(0, 5), new(4, 10), true), (new(2, 2), new(2, 2), true), (new(0, 10), new(2, 3), true)]
        )
            Assert.True(a.HitTest(b) == isHit && b.HitTest(a) == isHit, $"{a} and {b}");
    }

    /// <summary>
    /// Writes each public field as name and value, so that two records can be compared as text and
    /// a failure names the field. Curves, gradients and references are written by their contents,
    /// because the objects read back are different ones from those stored.
    /// </summary>
    private static string Text(Actions.Keys.KeyImplBase record) =>
        string.Join(
            ' ',
            record
                .GetType()
                .GetFields()
                .Select(f =>
                    $"{f.Name}={f.GetValue(record) switch
    {
        Curve c => CurveSerializer.Serialize(c), Gradient g => GradientSerializer.Serialize(g), Actions.Keys.AnimationClipReference r => r.reference, Actions.Keys.SceneObjectReference r => r.reference,
        Actions.Keys.KelvoCurveReference r => CurveSerializer.Serialize(r.reference!.curve), Actions.Keys.KelvoScriptReference r => StoredFields.ToJson(r.reference!), var other => other?.ToString(),
    }}"
                )
        );

    /// <summary>
    /// Gives each field type a value other than its default, so that a field lost in storing shows
    /// up. Enums take their last value. The last arm takes whatever type is left for a node
    /// reference, so a field of a new type needs an arm of its own, or SetValue throws.
    /// </summary>
    private static object Another(FieldInfo field, int n) =>
        field.FieldType switch
        {
            var t when t.IsEnum => Enum.GetValues(t).GetValue(Enum.GetValues(t).Length - 1)!,
            var t when t == typeof(int) => n,
            var t when t == typeof(float) => n + .5f,
            var t when t == typeof(bool) => true,
            var t when t == typeof(string) => $"text {n}",
            var t when t == typeof(Vector2) => new Vector2(n, 1),
            var t when t == typeof(Vector3) => new Vector3(n, 1, 2),
            var t when t == typeof(Color) => new Color(.5f, 1, 0, .25f),
            var t when t == typeof(Curve) => Curve.Linear(0, 0, 1, n),
            var t when t == typeof(Gradient) => new Gradient(Color.White, Color.Black),
            var t when t == typeof(Actions.Keys.AnimationClipReference) => new Actions.Keys.AnimationClipReference
            {
                reference = $"clip {n}",
            },
            var t when t == typeof(Actions.Keys.SceneObjectReference) => new Actions.Keys.SceneObjectReference
            {
                reference = $"effect {n}",
            },
            var t when t == typeof(Actions.Keys.KelvoCurveReference) => new Actions.Keys.KelvoCurveReference
            {
                reference = new(Curve.Linear(0, n, 1, 0)),
            },
            var t when t == typeof(Actions.Keys.KelvoScriptReference) => new Actions.Keys.KelvoScriptReference
            {
                reference = new ChangePlaybackSpeed { speedMultiplier = .5f },
            },
            var t when t == typeof(Actions.Keys.ActionReference) => new Actions.Keys.ActionReference { actionName = "Next" },
            _ => new Actions.Keys.CharacterNodeReference { nodeId = CharacterNode.Id.b_R_Hand },
        };
}
