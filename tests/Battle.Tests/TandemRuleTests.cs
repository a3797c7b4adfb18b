/*
 * Checks the rules for two allied players against one strong opponent, each rule an entry in a
 * table of named cases. Together runs once per name and hands the case a fresh Three, which holds
 * a running session and the steps to drive it: Until ticks the battle until a condition holds, and
 * Rest, Help and Hold are built on it. Cases typically write health, heat, cards or inputs
 * straight into the battle, let time pass and then read the state. The two cases about a joint
 * rush ignore the Three they are given and build their own.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Contests;
using Vortan.Battle.Coop;
using Vortan.Battle.Opponents;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Stats;
using Vortan.Battle.Teams;
using Vortan.Battle.Tests.Plain;

namespace Vortan.Battle.Tests;

/// <summary>What two players can do for each other, and what their opponent makes of it.</summary>
public class TandemRuleTests
{
    /// <summary>A player, their partner and the opponent; the test decides what they do.</summary>
    private sealed class Three
    {
        public Three()
        {
            // The opponent has 4,000,000 health against 200,000 for each player, twenty times as
            // much, so a case that needs him to fall first sets his health to 1.
            var setting = PlainFighters.Versus(One(1), One(3, health: 4_000_000));
            (setting.mode, setting.playerSubTeam) = (Mode.Dop, One(2));
            Session = BattleSession.Create(setting, DuelTests.Content, DuelTests.Field());
            Until(() => Session.PhaseCounter >= 6);
        }

        public BattleSession Session { get; }
        public BattleManager Battle => Session.Manager;
        public TeamManager Own => Battle.playerTeam;
        public TeamManager Partner => Battle.playerSubTeam!;
        public TeamManager Giant => Battle.enemyTeam;

        public void Until(Func<bool> condition, int mostSeconds = 40)
        {
            // The condition is tested before each step, so one that already holds costs no time.
            // The default limit is 40 * 60 = 2400 ticks, after which the test fails instead of
            // running on.
            for (var ticks = 0; !condition(); ticks++)
            {
                Assert.True(ticks < mostSeconds * 60, "it never came to that");
                Session.Step(BattleManager.TickTime);
            }
        }

        /// <summary>
        /// Waits for a moment when nobody acts and no rush runs. One entry may still stand in a
        /// team's phaseAction, so the list need not be empty.
        /// </summary>
        public void Rest() =>
            Until(() =>
                Battle.currentFlowRole == FlowRole.Round
                && !Battle.comboModeManager.isActive
                && Array.TrueForAll(
                    [Own, Partner, Giant],
                    static team => !team.activeChara.isActionInProgress && team.control.phaseAction.Count <= 1
                )
            );

        /// <summary>Plays a card of that kind at once.</summary>
        public void Play(TeamManager team, ArtsType type)
        {
            // Energy and the type of card 0 are supplied first, so the play depends on neither the
            // gauge nor the hand the team was dealt.
            team.status.gauges.AddEnergy(100);
            team.status.varTeamStatus.artsCardDeckTypeOverridden[0] = type;
            team.arts.ReserveArtsType(type);
            Assert.True(team.arts.HasReservedArts(), $"{team.side} has no {type}");
        }

        public void Help(TeamManager team, DopAction action)
        {
            // Returns when the reservation is gone, which need not be the end of the action; cases
            // that depend on its outcome wait again.
            team.ReserveDop(action);
            Until(() => !team.IsDopReserved(action));
        }

        /// <summary>Both begin the same attack in the same phase.</summary>
        public void Hold()
        {
            // Provocation turns the giant to Own. The two strikes are then reserved with no step
            // between them, so they begin together and clash into a hold; the wait ends at its
            // first question.
            Help(Own, DopAction.Provocation);
            Rest();
            Play(Own, ArtsType.Strike);
            Play(Giant, ArtsType.Strike);
            Until(() => Battle.sequenceManager.currentDopDokabakiInfo is { isAsked: true });
        }

        private static TeamInfo One(int id, int health = 200_000) =>
            new() { randomSeed = id, battleCharacters = [PlainFighters.Sheet(id) with { health_nonboost = health }] };
    }

    /// <summary>
    /// The key is also the test's name. Entries are set by index, so a repeated name would silently
    /// replace the earlier case.
    /// </summary>
    private static readonly Dictionary<string, Action<Three>> cases = new()
    {
        ["he turns to whoever mocks him"] = three =>
        {
            // He starts out facing Own, so Partner goes first; that way each provocation has to
            // change his target.
            foreach (var team in new[] { three.Partner, three.Own })
            {
                three.Help(team, DopAction.Provocation);
                three.Rest();
                Assert.Same(team, three.Giant.OpponentTeam);
                Assert.True(team.status.HasDopCoolTime(DopAction.Provocation) && !team.CanReserveDop(DopAction.Provocation));
            }
        },
        ["behind his heat he turns to whoever strikes most"] = three =>
        {
            Assert.Same(three.Own, three.Giant.OpponentTeam);
            three.Play(three.Partner, ArtsType.Strike);
            three.Until(() => three.Giant.status.activeCharaVarStatusRef.healthRate < 1);
            three.Rest();
            Assert.Same(three.Partner, three.Giant.OpponentTeam);
        },
        ["whoever steps in takes the blow and keeps him busy"] = three =>
        {
            three.Help(three.Partner, DopAction.Provocation);
            three.Rest();
            three.Play(three.Giant, ArtsType.Strike);
            three.Until(() => three.Partner.status.currentConditionFlag.Has(Condition.Damage));
            // Taken after the blow has begun to land: the later check for the same health shows
            // that what followed went past Partner.
            var health = three.Partner.status.activeCharaVarStatusRef.health;
            three.Help(three.Own, DopAction.Cover);
            Assert.Same(three.Own, three.Giant.OpponentTeam);
            Assert.True(three.Own.status.varDopTeamStatus!.targetLock);
            Assert.Equal(Distance.State.Far, three.Partner.distanceState);
            three.Until(() => !three.Own.status.varDopTeamStatus!.targetLock);
            Assert.Equal(1, three.Own.statsMgr.GetCount(Counter.DopCover));
            Assert.Equal(health, three.Partner.status.activeCharaVarStatusRef.health);
        },
        ["his heat takes most of a blow, and he does not give way"] = three =>
        {
            var full = three.Giant.status.varDopTeamStatus!.heat;
            // One point of health puts him on the edge, so a strike that was not held back by heat
            // would kill him.
            three.Giant.status.activeCharaVarStatusRef.health = 1;
            three.Play(three.Own, ArtsType.Strike);
            three.Until(() => three.Giant.status.varDopTeamStatus!.heat < full);
            three.Until(() => three.Own.activeChara.isProcessedLastHit);
            Assert.False(three.Giant.status.activeCharaVarStatusRef.isDead);
            Assert.DoesNotContain("Blow", ((CharacterBase)three.Giant.activeChara).kelvoEngine.currentAction!.name);
        },
        ["broken, it grows again, and then he throws both away"] = three =>
        {
            var states = new List<DopEnemyHeatState>();
            // Gives the last check something to lose: without these 50 points, a final 0 would
            // prove nothing.
            three.Battle.chainPoints.AddDopChainPoint(50);
            three.Giant.status.SubDopEnemyHeat(float.MaxValue);
            three.Battle.sequenceManager.onClosedPhase += _ =>
            {
                var now = three.Giant.status.varDopTeamStatus!.heatState;
                if (states.Count == 0 || states[^1] != now)
                    states.Add(now);
            };
            three.Until(() => states is [.., DopEnemyHeatState.Heated]);
            Assert.Equal("Cooleddown Heating Inflamed Heated", string.Join(" ", states));
            Assert.Equal((Distance.State.Far, Distance.State.Far), (three.Own.distanceState, three.Partner.distanceState));
            // What they had built up together has made them stronger, until now.
            Assert.Equal(0, three.Battle.chainPoints.dopChainPoint);
        },
        ["who holds him and steps as asked holds on; who does not is struck"] = three =>
        {
            three.Hold();
            var hold = three.Battle.sequenceManager.currentDopDokabakiInfo!;
            var answers = new List<bool>();
            hold.onAnswer += answers.Add;
            three.Own.RequestActionTrigger(hold.askedStep);
            // Waiting for isAsked as well makes sure the next question stands before it is left
            // unanswered.
            three.Until(() => answers.Count == 1 && hold.isAsked);
            Assert.Equal(1f, three.Own.status.activeCharaVarStatusRef.healthRate);
            // Nothing is pressed this time, so the second answer is false, and the damage is
            // waited for only after that.
            three.Until(() => answers.Count == 2);
            Assert.Equal([true, false], answers);
            three.Until(() => three.Own.status.activeCharaVarStatusRef.healthRate < 1);
        },
        ["who learns to cover is called each time"] = static three =>
        {
            // Own provokes and covers first, and Sparring has to override whatever this leaves
            // behind: it gives Partner hate 9999 and Own 0, and clears the target lock.
            three.Help(three.Own, DopAction.Provocation);
            three.Help(three.Own, DopAction.Cover);
            three.Giant.inputSource = three.Partner.inputSource = new Sparring(three.Partner, isMet: false);
            for (var blow = 0; blow < 2; blow++)
            {
                // One blow is the span from Damage set to Damage cleared; without the second wait
                // the next pass would count the same blow again.
                three.Until(() => three.Partner.status.currentConditionFlag.Has(Condition.Damage));
                three.Until(() => !three.Partner.status.currentConditionFlag.Has(Condition.Damage));
            }
            Assert.Equal(1f, three.Own.status.activeCharaVarStatusRef.healthRate);
        },
        ["who learns it meets the giant each time, and so does his partner"] = static three =>
        {
            foreach (var (holder, other) in new[] { (three.Own, three.Partner), (three.Partner, three.Own) })
            {
                three.Rest();
                three.Giant.inputSource = three.Partner.inputSource = new Sparring(holder, isMet: true);
                three.Until(() => three.Giant.OpponentTeam == holder);
                // Partner's strike comes from Sparring, which acts for the team it is given to.
                // Own has no such source here, so the test plays the card.
                if (holder == three.Own)
                    three.Play(holder, ArtsType.Strike);
                three.Until(() =>
                    three.Battle.sequenceManager.currentDopDokabakiInfo is { isAsked: true } hold && hold.holder.team == holder
                );
                // Taken away so that Sparring doesn't strike for the partner once the hold has
                // gone on for two steps; the blow that decides is the one played below.
                three.Giant.inputSource = three.Partner.inputSource = null;
                three.Play(other, ArtsType.Strike);
                three.Until(() => three.Battle.sequenceManager.currentDopDokabakiInfo == null);
            }
            three.Rest();
            // Own finishes once as the holder and once as the one who helps, 1 + 1 = 2.
            Assert.Equal(2, three.Own.statsMgr.GetCount(Counter.DopDokabakiFinish));
        },
        ["a partner's great strike decides what the other one holds"] = three =>
        {
            three.Hold();
            three.Play(three.Partner, ArtsType.Strike);
            three.Until(() => three.Battle.sequenceManager.currentDopDokabakiInfo == null);
            three.Rest();
            Assert.All([three.Own, three.Partner], team => Assert.Equal(1, team.statsMgr.GetCount(Counter.DopDokabakiFinish)));
            Assert.Equal(1f, three.Own.status.activeCharaVarStatusRef.healthRate);
            Assert.True(three.Giant.status.activeCharaVarStatusRef.healthRate < 1);
        },
        ["a rush that both begin is worth twice as much"] = static _ =>
        {
            var damage = new float[2];
            foreach (var isDouble in new[] { false, true })
            {
                var three = new Three();
                foreach (var team in new[] { three.Own, three.Partner })
                    team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
                // With his heat gone the rush's damage goes to his health, which is what the two
                // runs compare.
                three.Giant.status.SubDopEnemyHeat(float.MaxValue);
                three.Giant.status.SetDopEnemyHeatState(DopEnemyHeatState.Heating);
                three.Partner.OnStartRisingRush();
                three.Until(() => three.Partner.status.currentConditionFlag.Has(Condition.RisingRushLaunchAttack));
                if (isDouble)
                {
                    // Late, but not too late: the partner is about to strike, and has to wait.
                    var phase = three.Session.PhaseCounter;
                    // Own joins two phases after the flag was seen: noted in phase 20, this passes
                    // in phase 22.
                    three.Until(() => three.Session.PhaseCounter > phase + 1);
                    three.Own.OnStartRisingRush();
                }
                three.Until(() => three.Battle.comboModeManager.isInput);
                if (isDouble)
                    Assert.Equal(1f, three.Giant.status.activeCharaVarStatusRef.healthRate);
                Assert.Equal(isDouble, three.Battle.comboModeManager.isDoubleMode);
                if (isDouble)
                {
                    // First the partner strikes, then who has begun it.
                    TeamManager leader = three.Battle.comboModeManager.launchTeam!,
                        second = leader.SubTeam!;
                    foreach (var (striker, other) in new[] { (second, leader), (leader, second) })
                    {
                        three.Until(() => striker.activeChara.isProcessedLastHit);
                        Assert.True(striker.activeChara.visible && !other.activeChara.visible);
                        Assert.True(striker.statsMgr.GetCurrentPhaseLogCount(Counter.SentDamage) > 0);
                        // Waits for the leader to appear before the next pass tests whether the
                        // leader's last hit is done.
                        if (striker == second)
                            three.Until(() => leader.activeChara.visible);
                    }
                }
                var acting = new HashSet<TeamManager>();
                three.Battle.comboModeManager.SelectCard(0);
                // Read here, so that damage dealt before this point stays out of the comparison.
                var before = three.Giant.status.activeCharaVarStatusRef.health;
                var (mate, beforeTogether) = (three.Battle.comboModeManager.launchTeam!.SubTeam!, 0);
                // The condition also watches: on each tick it notes who acts and, while the mate
                // acts, how much it has sent. At the end beforeTogether holds the mate's total
                // from its last own turn, and anything beyond it came from the joint blow.
                three.Until(
                    () =>
                    {
                        if (three.Battle.comboModeManager is { isInput: false, actionChara: { } one })
                        {
                            acting.Add(one.teamManager);
                            if (one.teamManager == mate)
                                beforeTogether = Sent();
                        }
                        return !three.Battle.comboModeManager.isActive;
                    },
                    60
                );
                Assert.Equal(2, acting.Count);
                // The joint blow is the leader's, but the partner strikes too.
                Assert.True(beforeTogether > 0 && Sent() > beforeTogether);
                int Sent() => mate.statsMgr.GetCurrentPhaseLogCount(Counter.SentDamage);
                // Own began it with the partner, or only looked on.
                Assert.Equal(
                    [isDouble ? 1 : 0, 1],
                    new[] { three.Own, three.Partner }.Select(static team =>
                        team.statsMgr.GetCurrentPhaseLogCount(Counter.RisingRushFinish)
                    )
                );
                damage[isDouble ? 1 : 0] = before - three.Giant.status.activeCharaVarStatusRef.health;
            }
            // The bounds are wider than the name: 200,000 against 100,000 is 2 and passes, while
            // equal damage gives 1 and fails. A joint rush must deal more than 1.3 and less than 3
            // times as much.
            Assert.True(damage[1] / damage[0] is > 1.3f and < 3, $"{damage[1]} against {damage[0]}");
        },
        ["the player who acts first misses when a rush of both fails"] = static _ =>
        {
            var missed = new HashSet<TeamSide>();
            for (var parity = 0; parity < 2; parity++)
            {
                var three = new Three();
                var rush = three.Battle.comboModeManager;
                foreach (var team in new[] { three.Own, three.Partner })
                {
                    team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
                    // Equal hands: the partner's card is the player's, and the opponent names it.
                    Array.Fill(team.status.varTeamStatus.artsCardDeckTypeOverridden, ArtsType.Shot);
                }
                // One run sets out in an even phase and the other in an odd one, so that each
                // player once has the turn to act first and miss.
                three.Until(() => three.Session.PhaseCounter % 2 == parity);
                three.Partner.OnStartRisingRush();
                three.Until(() => three.Partner.status.currentConditionFlag.Has(Condition.RisingRushLaunchAttack));
                three.Own.OnStartRisingRush();
                three.Until(() => rush.isInput);
                (rush.isResultControl, rush.successPercentage) = (true, new int[4]);
                // The success percentages are all 0 and the result is controlled, so the rush must
                // fail. The handler is attached before the card is chosen and reads actionChara
                // while the failure plays out.
                rush.onRevertHud += () =>
                {
                    Assert.Same(three.Battle.FirstPlayer, rush.actionChara!.teamManager);
                    missed.Add(rush.actionChara.teamManager.side);
                };
                rush.SelectCard(0);
                three.Until(() => !rush.isActive, 60);
                Assert.Equal(ComboModeManager.BonusResult.Failure, rush.bonusResult);
            }
            // A set of two sides means each player missed once; the same player missing twice
            // would leave one.
            Assert.Equal(2, missed.Count);
        },
        ["of two blows at once, one is guarded, and one breaks the armour"] = three =>
        {
            var sequencer = three.Battle.sequenceManager;
            // Guard and armour both answer only to Strike, so the shot is the blow that neither is
            // meant for.
            PhaseAction strike = PhaseTests.Attacks(AttackInfo.Type.Strike),
                shot = PhaseTests.Attacks(AttackInfo.Type.Projectile),
                guard = PhaseTests.Defends(DefenseInfo.Type.Guard, AttackInfo.TypeFlag.Strike),
                armour =
                    new()
                    {
                        armor = true,
                        armorInfo = new ArmorInfo
                        {
                            targetType = AttackInfo.TypeFlag.Strike,
                            targetAttribute = AttackInfo.AttributeFlag.All,
                            targetCategory = AttackInfo.CategoryFlag.All,
                        },
                    };
            // No time passes in this case: the actions are put in by hand and MakeResult is called
            // directly.
            foreach (var info in new[] { sequencer.playerInfo, sequencer.playerSubInfo!, sequencer.enemyInfo })
                info.isAttackSequence = true;
            // The blows change places, so the result must not depend on which player brings which.
            foreach (var (own, partners) in new[] { (strike, shot), (shot, strike) })
            {
                (sequencer.playerInfo.action, sequencer.playerSubInfo!.action) = (own, partners);
                sequencer.enemyInfo.action = guard;
                sequencer.MakeResult();
                Assert.True(sequencer.phaseResult.enemyAction.isSucceed);
                sequencer.enemyInfo.action = armour;
                sequencer.MakeResult();
                // The shot that gets through decides: the armour is broken, and not also counted
                // as having taken the strike.
                Assert.Equal((false, true), (sequencer.phaseResult.enemyAction.receiveArmor, sequencer.phaseResult.enemyAction.breakArmor));
            }
        },
        ["the giant turns at once to a player whose blow it parries"] = three =>
        {
            Assert.Same(three.Own, three.Giant.OpponentTeam);
            var strike = PhaseTests.Attacks(AttackInfo.Type.Strike);
            // Made of two halves, the attack of a strike and the defence of a guard, and added
            // straight to control, without a card.
            var parry = new PhaseAction
            {
                actionType = PhaseAction.ActionType.Parry,
                attackInfo = strike.attackInfo,
                defenseInfo = PhaseTests.Defends(DefenseInfo.Type.Guard).defenseInfo,
            };
            three.Giant.control.phaseAction.Add(parry);
            // At rest, it would turn back to the player who strikes most.
            three.Giant.control.Remove(Condition.General);
            three.Partner.control.phaseAction.Add(strike);
            three.Until(() => three.Giant.control.action == parry);
            CharacterBase giant = (CharacterBase)three.Giant.activeChara,
                struck = (CharacterBase)three.Partner.activeChara;
            Assert.Same(three.Partner, three.Giant.OpponentTeam);
            // Facing is the giant's +Z axis turned by its rotation. A dot product above .99 with
            // the way to Partner leaves about 8 degrees of error.
            var way = Vector3.Normalize(struck.position - giant.position);
            Assert.True(Vector3.Dot(Vector3.Transform(Vector3.UnitZ, giant.rotation), way) > .99f);
        },
        ["a knock-out is counted once, whoever falls later"] = three =>
        {
            three.Help(three.Partner, DopAction.Provocation);
            three.Rest();
            three.Partner.status.activeCharaVarStatusRef.health = 1;
            three.Play(three.Giant, ArtsType.Strike);
            three.Until(() => three.Partner.IsActiveCharaOut);
            three.Until(() => three.Battle.currentFlowRole == FlowRole.Round && three.Giant.OpponentTeam == three.Own);
            // His heat would keep him alive, as another case shows, so it is emptied before his
            // health is set to 1.
            three.Giant.status.SubDopEnemyHeat(float.MaxValue);
            three.Giant.status.SetDopEnemyHeatState(DopEnemyHeatState.Heating);
            three.Giant.status.activeCharaVarStatusRef.health = 1;
            three.Play(three.Own, ArtsType.Strike);
            three.Until(() => three.Session.HasEnded);
            Assert.Equal((1, 1), (three.Partner.statsMgr.GetCount(Counter.Down), three.Giant.statsMgr.GetCount(Counter.Down)));
        },
        ["a great art still lands after the giant has felled the partner in the same phase"] = three =>
        {
            var hits = 0;
            three.Giant.activeChara.onReceivedDamage += _ => hits++;
            // This first, undisturbed art only measures how many hits it has; the second is held
            // against that number.
            three.Play(three.Partner, ArtsType._Ultimate);
            three.Until(() => hits > 0);
            three.Rest();
            var all = hits;
            three.Help(three.Own, DopAction.Provocation);
            three.Rest();
            three.Own.status.activeCharaVarStatusRef.health = 1;
            three.Play(three.Partner, ArtsType._Ultimate);
            // It gathers for a phase longer than a strike.
            var phase = three.Session.PhaseCounter;
            // The art gathers longer, so the giant's strike is reserved two phases later to come
            // out along with it: an art played in phase 30 waits for phase 32.
            three.Until(() => three.Session.PhaseCounter == phase + 2);
            three.Play(three.Giant, ArtsType.Strike);
            three.Until(() => three.Own.IsActiveCharaOut);
            Assert.Equal(all, hits);
            three.Until(() => three.Battle.currentFlowRole == FlowRole.Round && three.Giant.OpponentTeam == three.Partner);
            // The second art lands in full: if the first made 5 hits, the count is now 10.
            Assert.Equal(2 * all, hits);
        },
        ["who is down can still cheer"] = three =>
        {
            three.Own.status.activeCharaVarStatusRef.health = 1;
            three.Play(three.Giant, ArtsType.Strike);
            three.Until(() => three.Own.IsActiveCharaOut);
            three.Until(() => three.Battle.currentFlowRole == FlowRole.Round && three.Giant.OpponentTeam == three.Partner);
            // Health is set low, so there is room for the cheer to raise it above 1000.
            three.Partner.status.activeCharaVarStatusRef.health = 1000;
            three.Help(three.Own, DopAction.Cheering);
            Assert.True(three.Partner.status.activeCharaVarStatusRef.health > 1000 && three.Own.status.HasDopCoolTime(DopAction.Cheering));
        },
    };

    /// <summary>
    /// Only names are passed on, since a lambda can't be written out as test data; Together looks
    /// the case up again.
    /// </summary>
    public static TheoryData<string> Cases => [.. cases.Keys];

    [Theory, MemberData(nameof(Cases))]
    public void Together(string rule) => cases[rule](new Three());
}
