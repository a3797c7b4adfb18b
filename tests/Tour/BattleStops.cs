/*
 * Drives real battles to chosen moments so that they can be pictured or filmed. The public lists
 * give named stops, whose actions prepare a battle, step the world through the visitor and return
 * when the moment has come. Begin or BattleStart makes an order, Enter runs it, ReachRound and
 * SkipIntro pass the entrance, and Play, Until and UntilHit work on the fight. They share the
 * battle on the screen, read anew through Scene and Ring, so it must be loaded before they are
 * used. In All and Endings many stops go on from where the one before ended.
 */
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Conditions;
using Vortan.Battle.Sequence;
using Vortan.Battle.Setting;
using Vortan.Battle.Teams;
using Vortan.Content.World;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Engine.UI;
using Vortan.Game.Battle;
using Vortan.Game.Shell;
using Vortan.Game.Stories;
using Vortan.Game.Tutorial;
using Vortan.Peer.Messages;
using Vortan.Tests;

namespace Vortan.Tour;

/// <summary>One real battle, looked at in its moments.</summary>
public static partial class BattleStops
{
    /// <summary>
    /// The stops lead through one battle in this order: only the first begins it, and later ones
    /// need the energy, balls, health and fighters that earlier ones left.
    /// </summary>
    public static IEnumerable<Stop> All =>
        [
            new(
                "battle-versus",
                v =>
                {
                    Begin(v, 9000, 3, 2);
                    // Six children are the three fighters of each side, so both teams are on the
                    // screen before the 8 frames begin.
                    v.Until(() => SceneRoot.Instance.activeScene is BeforeBattleLoad { content.Children.Count: 6 }, "both teams");
                    v.Frames(8);
                }
            ),
            new(
                "battle-start",
                v =>
                {
                    // Later stops read Ring and Ring.Battle directly, so the session has to be
                    // there first.
                    v.Until(() => SceneRoot.Instance.activeScene is BattleScene { Ring.Session: not null }, "the battle", 60);
                    v.Frames(70);
                }
            ),
            new(
                "battle-fight",
                v =>
                {
                    // Also takes the input source from the opponent, so that his attacks do not
                    // disturb the next stops.
                    SkipIntro(v);
                    v.Frames(60);
                }
            ),
            new(
                "battle-auto",
                v =>
                {
                    v.Press(Finger.Find("AUTO"));
                    v.Frames(8);
                }
            ),
            new(
                "battle-tap",
                v =>
                {
                    // The same button as in battle-auto, pressed again so that the computer gives
                    // the fighter back before the tap.
                    v.Press(Finger.Find("AUTO"));
                    Until(v, b => b.playerTeam.activeChara.isActionInProgress == false);
                    Hand(v).OnTap();
                    // Counts from here on, so a hit before the tap does not end the wait.
                    UntilHit(v);
                    v.Frames(2);
                }
            ),
            new(
                "battle-dash",
                v =>
                {
                    // Play has already let 2 frames pass after the reservation, so the stop ends 8
                    // frames after it.
                    Play(v, ArtsType.Strike);
                    v.Frames(6);
                }
            ),
            new(
                "battle-strike",
                v =>
                {
                    UntilHit(v);
                    v.Frames(10);
                    // Starts a new count, so this is a later hit than the one above, 10 frames or
                    // more after it.
                    UntilHit(v);
                    v.Frames(1);
                }
            ),
            new(
                "battle-evade",
                v =>
                {
                    // Both must stand still first, or the last wait of this stop would be
                    // satisfied by an action that was running before the flick.
                    Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
                    Hand(v).OnFlick(new(-200, 0));
                    Until(v, b => b.playerTeam.activeChara.isActionInProgress);
                }
            ),
            new(
                "battle-shot",
                v =>
                {
                    Play(v, ArtsType.Shot);
                    // A reserved card takes a while to bring forth its shot, so the view of it is
                    // awaited and not a number of frames.
                    v.Until(() => Ring.Owner.AllInChildren<ShotView>().Any(), "a shot");
                    v.Frames(4);
                }
            ),
            new(
                "battle-launch",
                v =>
                {
                    Play(v, ArtsType.Special);
                    v.Until(() => Ring.Camera.isMotionCameraEnabled, "a closer look");
                    v.Frames(26);
                }
            ),
            new(
                "battle-beam",
                v =>
                {
                    // The special art was reserved in battle-launch; a shot without a beam does
                    // not count.
                    v.Until(() => Ring.Owner.AllInChildren<ShotView>().Any(s => s.Shot.WithBeam), "a beam");
                    v.Frames(24);
                }
            ),
            new(
                "battle-hits",
                v =>
                {
                    UntilHit(v);
                    v.Frames(30);
                }
            ),
            new(
                "battle-status",
                v =>
                {
                    Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
                    var (battle, surely) = (Ring.Battle, 99_999);
                    var (own, other) = (battle.playerTeam.status, battle.enemyTeam.status);
                    // Ailments are sent in both directions, two through the player's status and
                    // one through the opponent's, so both displays have something to show.
                    foreach (var ailment in new[] { CharacterAilment.Poison, CharacterAilment.Paralyze })
                        own.SendHitAilment(0, other, battle.enemyTeam.activeCharaIndex, ailment, surely, 0);
                    other.SendHitAilment(battle.enemyTeam.activeCharaIndex, own, 0, CharacterAilment.Bleeding, surely, 1);
                    // Raised by hand, so that abilities waiting for this trigger can answer
                    // without a real extra art.
                    battle.abilityMediator.EmitActivateTrigger(
                        Vortan.Battle.Abilities.AbilityTrigger.ArtsEnd_Extra,
                        -1,
                        battle.enemyTeam,
                        battle.enemyTeam.activeChara
                    );
                    v.Frames(50);
                }
            ),
            new(
                "battle-ability",
                v =>
                {
                    v.Until(() => !Ring.IsShow, "the end of the show");
                    Ring.Battle.playerTeam.status.gauges.ProgressMainAbilityGauge(0, 999);
                    v.Frames(30);
                }
            ),
            new(
                "battle-ability-used",
                v =>
                {
                    Until(v, b => !b.playerTeam.activeChara.isActionInProgress);
                    Scene.Hud.Hands.UseAbility();
                    v.Until(() => Scene.content.AllInChildren<CutIn>().Any(), "the ability");
                    v.Frames(24);
                }
            ),
            new(
                "battle-ready",
                v =>
                {
                    Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
                    // The flag takes the whole set at once, which the finisher in battle-duel
                    // needs.
                    Ring.Battle.playerTeam.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
                    v.Frames(20);
                }
            ),
            new(
                "battle-duel",
                v =>
                {
                    Ring.Battle.playerTeam.OnStartRisingRush();
                    Until(v, b => b.comboModeManager.isInput);
                    v.Frames(40);
                }
            ),
            new(
                "battle-finisher",
                v =>
                {
                    // Answers the question left open by battle-duel; the input closes when the
                    // answer is taken.
                    Ring.Battle.comboModeManager.SelectCard(0);
                    v.Until(() => !Ring.Battle.comboModeManager.isInput, "the last blow");
                    v.Frames(22);
                }
            ),
            new(
                "battle-form",
                v =>
                {
                    Until(v, b => !b.playerTeam.activeChara.isActionInProgress);
                    // With 1 health the next hit fells him, and Begin has given this opponent a
                    // second form with form_id 1 to rise in.
                    Ring.Battle.enemyTeam.status.activeCharaVarStatusRef.health = 1;
                    Play(v, ArtsType.Strike);
                    Until(v, b => b.enemyTeam.activeChara.charaMaster.form_id == 1);
                    v.Frames(44);
                }
            ),
            new(
                "battle-risen",
                v =>
                {
                    // The flow and the fighter are both awaited, because either may be ready while
                    // the other still finishes the change of form.
                    Until(v, b => b.currentFlowRole == FlowRole.Round && !b.enemyTeam.activeChara.isActionInProgress);
                    v.Frames(30);
                }
            ),
            new(
                "battle-change",
                v =>
                {
                    v.Frames(60);
                    // The second fighter's cool time is cleared so that the button works now.
                    Ring.Battle.playerTeam.status.gauges.ClearCoolTime(1);
                    Ring.Battle.playerTeam.OnClickCharaButton(1);
                    Until(v, b => b.playerTeam.activeCharaIndex != 0);
                    v.Frames(12);
                }
            ),
            // What only the way here has shown leaves memory after some seconds.
            new("battle-calm", v => v.Frames(660)),
            new(
                "battle-pause",
                v =>
                {
                    v.Frames(90);
                    v.Press(Engine.Input.Key.Back);
                    v.Frames(20);
                }
            ),
            new(
                "battle-win",
                v =>
                {
                    // The same key that opened the pause closes it, so that the battle can go on
                    // to its end.
                    v.Press(Engine.Input.Key.Back);
                    var battle = Ring.Battle;
                    // The reserves are weakened too, so the computer needs little more than one
                    // hit for each.
                    foreach (var other in battle.enemyTeam.status.varCharaStatus)
                        other.health = 1;
                    battle.playerTeam.inputSource = battle.playerTeam.aiController;
                    // Without input the opponent does not hold up the victory while the computer
                    // plays the player's side.
                    battle.enemyTeam.inputSource = null;
                    Until(v, b => b.currentFlowRole == FlowRole.Result, 60);
                    v.Frames(30);
                }
            ),
            new("battle-result", v => v.Frames(150)),
            new(
                "battle-left",
                v =>
                {
                    v.Tap(.66f, .943f);
                    v.Until(
                        () => SceneRoot.Instance.activeScene is { isSceneEnable: true } and not BattleScene,
                        "the screen after the battle"
                    );
                    // A root of this name in some scene would mean that the battle's ring outlived
                    // its screen, so the stop fails.
                    if (v.Host.World.Scenes.All.Any(s => s.Roots.Any(r => r.Name == "ring")))
                        throw new InvalidOperationException("the ring is still there");
                }
            ),
        ];

    /// <summary>Duels that the computer fights with itself.</summary>
    private static readonly (int Own, int Other, int Stage)[] watched = [(7, 14, 2), (16, 19, 4), (4, 23, 5)];

    /// <summary>Whole battles, each from the first look to the last page: other people, places, finishers and endings.</summary>
    private static readonly (int[] Own, int[] Other, int Stage)[] wholes =
    [
        ([24, 14, 7], [10, 3, 12], 1),
        ([2, 5, 19], [16, 8, 21], 2),
        ([4, 12], [23, 9], 3),
        ([8, 17, 3], [2, 6, 13], 4),
        ([11, 9000, 20], [18, 15, 5], 6),
        ([16], [4, 22], 8),
    ];

    /// <summary>
    /// Taken by position: enters-3 is the third pair on stage 3. The victory films use just the
    /// first opponent of a pair.
    /// </summary>
    private static readonly (int[] Own, int[] Other)[] openings =
    [
        ([9000, 3, 2], [6, 8, 7]),
        ([9, 15, 4], [5, 12, 17]),
        ([4, 20], [10, 16]),
        ([12, 2, 6], [20, 21, 11]),
        ([17], [15]),
    ];

    /// <summary>Fights from 1-1 to 2-3.</summary>
    private const int FirstTales = 11;

    /// <summary>What the camera makes of a fight is judged in films.</summary>
    public static IEnumerable<Stop> Films =>
        [
            new(
                "watched-battle",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    // Both sources are set after BeginRound, whose SkipIntro clears the
                    // opponent's; set earlier, his would be lost.
                    Ring.Battle.playerTeam.inputSource = Ring.Battle.playerTeam.aiController;
                    Ring.Battle.enemyTeam.inputSource = Ring.Battle.enemyTeam.aiController;
                }
            ),
            // The entrances were tapped away.
            new(
                "watched-ready",
                v =>
                {
                    BeginTale(v, 9);
                    // The same two taps as in SkipIntro, without its wait for the round, so the
                    // film starts on what follows them.
                    v.Tap(.5f, .5f);
                    v.Frames(4);
                    v.Tap(.5f, .5f);
                }
            ),
            // His fighter is down, and he may say who comes.
            new(
                "watched-next",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    var (battle, own) = (Ring.Battle, Ring.Battle.playerTeam.status);
                    own.varCharaStatus[0].health = 1;
                    // The next fighter is hurt as well, so the choice offers fighters in different
                    // states.
                    own.varCharaStatus[1].health *= .4f;
                    battle.enemyTeam.inputSource = battle.enemyTeam.aiController;
                    v.Until(() => battle.currentFlowRole == FlowRole.RoundFinish, "the fall", 60);
                    v.Frames(60);
                }
            ),
            .. watched.Select(static pair => new Stop(
                $"watched-{pair.Own}-{pair.Other}",
                v => Watch(v, [pair.Own], [pair.Other], pair.Stage)
            )),
            .. watched.Select(static pair => new Stop(
                $"framed-{pair.Own}-{pair.Other}",
                v =>
                {
                    Watch(v, [pair.Own], [pair.Other], pair.Stage);
                    StayInPicture(v, $"framed-{pair.Own}-{pair.Other}");
                }
            )),
            // Everybody is seen from behind, and faces somebody.
            .. Enumerable
                .Range(0, Cast.Playable.Length / 2)
                .Select(static i => new Stop(
                    $"framed-{i + 1}",
                    v =>
                    {
                        // Neighbours in the cast meet two from its end: i = 0 sets entries 0 and 1
                        // against the last and the last but one, and i = 1 sets 2 and 3 against
                        // the last but one and the one before it. The stage runs from 1 to 8 and
                        // starts over at i = 8.
                        Watch(
                            v,
                            [Cast.Playable[i * 2].Id, Cast.Playable[i * 2 + 1].Id],
                            [Cast.Playable[^(i + 1)].Id, Cast.Playable[^(i + 2)].Id],
                            1 + i % 8
                        );
                        StayInPicture(v, $"framed-{i + 1}");
                    }
                )),
            .. wholes.Select(static (whole, i) => new Stop($"whole-{i + 1}", v => WatchWhole(v, whole.Own, whole.Other, whole.Stage))),
            .. wholes
                .Concat(wholes.Select(static whole => (Own: whole.Other, Other: whole.Own, Stage: 1 + whole.Stage % 8)))
                .Select(
                    static (whole, i) =>
                        new Stop(
                            $"judged-{i + 1}",
                            v =>
                            {
                                // Six battles come as listed and six with the sides exchanged on
                                // the next stage: judged-7 is [10, 3, 12] against [24, 14, 7] on
                                // stage 2, and judged-12 goes from stage 8 round to 1.
                                WatchWhole(v, whole.Own, whole.Other, whole.Stage);
                                Judge(v, $"judged-{i + 1}");
                            }
                        )
                ),
            // A quick victory, the second time with wings that must hide nobody. The other side leads who is in the own team too.
            .. Enumerable
                .Range(0, 2)
                .Select(static form => new Stop(
                    $"won-{form}",
                    v =>
                    {
                        var order = BattleStart.Between([9000, 5, 14], [5, 14, 12], seed: 5, stage: 2) with
                        {
                            ReturnTag = "ComponentSheet",
                        };
                        // The order is changed before Enter runs it; form is 0 for won-0 and 1 for
                        // won-1.
                        order.Setting.playerTeam.battleCharacters[0] = new CharacterMasterProxy(9000, 100, form, 0).ToSheet(form);
                        Enter(v, order);
                        v.Until(
                            () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true, Ring.Session: not null },
                            "the battle",
                            60
                        );
                        // No SkipIntro here, so the entrance can play in the film; the health is
                        // cut as soon as the fighters exist.
                        foreach (var fighter in Ring.Battle.enemyTeam.status.varCharaStatus)
                            fighter.health = 10;
                        Ring.Battle.playerTeam.inputSource = Ring.Battle.playerTeam.aiController;
                    }
                )),
            // What a new player sees of his first chapters.
            .. Enumerable.Range(0, FirstTales).Select(static i => new Stop($"tale-{i + 1}", v => WatchTale(v, i))),
            .. Enumerable
                .Range(0, FirstTales)
                .Select(static i => new Stop(
                    $"tale-judged-{i + 1}",
                    v =>
                    {
                        WatchTale(v, i);
                        Judge(v, $"tale-judged-{i + 1}");
                    }
                )),
            .. Enumerable
                .Range(0, FirstTales)
                .Select(static i => new Stop(
                    $"tale-framed-{i + 1}",
                    v =>
                    {
                        WatchTale(v, i);
                        // The wait in the finally block runs even if StayInPicture throws, so the
                        // following tale does not start inside this battle.
                        try
                        {
                            StayInPicture(v, $"tale-framed-{i + 1}");
                        }
                        finally
                        {
                            // The next one begins where this one has been told.
                            v.Until(static () => SceneRoot.Instance.activeScene is not BattleScene, "the page of the result", 60);
                        }
                    }
                )),
            .. Enumerable.Range(0, FirstTales).Select(static i => new Stop($"tale-begins-{i + 1}", v => BeginTale(v, i))),
            // How both teams come in: filmed from the first moment, --film 12 --step 24.
            .. openings.Select(static (pair, i) => new Stop($"enters-{i + 1}", v => WatchWhole(v, pair.Own, pair.Other, i + 1))),
            // From the last blow to the last word, as after every fight: --film 16 --step 24.
            .. openings.Select(
                static (pair, i) =>
                    new Stop(
                        $"victory-{i + 1}",
                        v =>
                        {
                            // Only one opponent is taken from the pair, so that one fall ends the
                            // fight. The product comes before the remainder: i from 0 to 4 gives
                            // the stages 1, 3, 5, 7 and 1.
                            Enter(
                                v,
                                BattleStart.Between(pair.Own, pair.Other[..1], seed: i, stage: 1 + 2 * i % 8) with
                                {
                                    ReturnTag = "ComponentSheet",
                                }
                            );
                            ReachRound(v);
                            using var _ = v.Host.World.Enter();
                            StartStops.Exhaust(isWon: true);
                            // Returns at the start of the finish, so the film begins near the last
                            // blow.
                            Until(v, b => b.currentFlowRole == FlowRole.RoundFinish);
                        }
                    )
            ),
            // White clothes tell whether a place's light is too bright, dark ones whether it is too dark.
            .. from place in Enumerable.Range(1, 12)
            from isDark in new[] { false, true }
            select new Stop(
                $"{(isDark ? "dark" : "white")}-{place}",
                v =>
                {
                    // Only the fighters differ between the two films of a place: white-4 and
                    // dark-4 have the same stage and seed.
                    var (own, other) = isDark ? (2, 8) : (9000, 9003);
                    Enter(v, BattleStart.Between([own], [other], seed: place, stage: place) with { ReturnTag = "ComponentSheet" });
                    ReachRound(v);
                    v.Frames(90);
                }
            ),
            new(
                "watched-tandem",
                v =>
                {
                    BeginTandem(v);
                    // Two of the three sides are handed over here; the partner keeps the input
                    // source that the battle gave it.
                    Ring.Battle.playerTeam.inputSource = Ring.Battle.playerTeam.aiController;
                    Ring.Battle.enemyTeam.inputSource = Ring.Battle.enemyTeam.aiController;
                }
            ),
            new(
                "next-card",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    Ring.Battle.playerTeam.status.varTeamStatus.nextArtsCardFakeType = ArtsType._Ultimate;
                    v.Frames(20);
                }
            ),
            new(
                "locked-cards",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    // Put on together so that one picture shows a sealed kind of card and a
                    // forbidden change.
                    foreach (var ailment in new[] { TeamAilment.SealedArts_Special, TeamAilment.ForbiddenChange })
                        Ring.Battle.playerTeam.status.condVariationMgr.AddAilment(ailment, new ConditionElement(0, 8));
                    v.Frames(20);
                }
            ),
            new(
                "closed-cards",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    Ring.Battle.playerTeam.status.condVariationMgr.AddAilment(TeamAilment.ClosedCard, new ConditionElement(0, 8));
                    v.Frames(20);
                }
            ),
            // She pays for slipping out of blows.
            new(
                "watched-slipping",
                v =>
                {
                    BeginRound(v, 24, 3, 2);
                    // Only the opponent is given a computer here, so the film is about his blows
                    // and how she slips out of them.
                    Ring.Battle.enemyTeam.inputSource = Ring.Battle.enemyTeam.aiController;
                }
            ),
            .. Content.Battle.Windborne.Forms.Select(
                static (form, i) =>
                    new Stop(
                        $"watched-{form.Name.ToLowerInvariant()}",
                        v =>
                        {
                            var order = BattleStart.Between([9000, 3], [5, 7], seed: 5, stage: 2) with { ReturnTag = "ComponentSheet" };
                            // The index counts from 0 and the sheet is asked for i + 1, so the
                            // first entry of the list takes form 1.
                            order.Setting.playerTeam.battleCharacters[0] = new CharacterMasterProxy(9000, 100, 0, 0).ToSheet(i + 1);
                            Enter(v, order);
                            ReachRound(v);
                            v.Frames(40);
                            // Filled first, because the ability asked for in the next line needs
                            // the gauge.
                            Ring.Battle.playerTeam.status.gauges.ProgressMainAbilityGauge(0, 999);
                            Scene.Hud.Hands.UseAbility();
                        }
                    )
            ),
            // She does it as its owner does.
            .. new[] { 2, 3, 5 }.Select(static lender => new Stop(
                $"watched-lent-{lender}",
                v =>
                {
                    var order = BattleStart.Between([9000, 3], [5, 7], seed: 5, stage: 2) with { ReturnTag = "ComponentSheet" };
                    // Only the lent art differs between the three films; the fighter and the rest
                    // of the order stay the same, so they can be compared.
                    order.Setting.playerTeam.battleCharacters[0] = new CharacterMasterProxy(9000, 100, 0, 0).ToSheet(
                        avatarInheritedArtsId: lender
                    );
                    Enter(v, order);
                    ReachRound(v);
                    v.Frames(40);
                    Play(v, ArtsType.Special);
                }
            )),
            // Hair and scarves fly to where the camera stands now.
            new(
                "watched-left",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    // The goal is pushed to the negative end of the camera's range, which makes it
                    // move far to one side.
                    Ring.Camera.defaultCameraController.externalGoalX = -PlayerCamera.cameraLimitX;
                }
            ),
            .. Enumerable
                .Range(1, 3)
                .Select(static kind => new Stop(
                    $"watched-ghost-{kind}",
                    v =>
                    {
                        // Kinds 1, 2 and 3 give the opponents 9, 10 and 11 and the stage of the
                        // same number.
                        var order = BattleStart.Between([9000], [kind + 8], seed: 5, stage: kind) with { ReturnTag = "ComponentSheet" };
                        var members = order.Setting.enemyTeam.battleCharacters;
                        // The changed copy has to be stored back, since with leaves the record it
                        // copies as it was.
                        members[0] = members[0] with { miasma_type = kind };
                        Enter(v, order);
                        ReachRound(v);
                        v.Frames(40);
                    }
                )),
            new(
                "watched-victory",
                v =>
                {
                    BeginRound(v, 9000, 3, 2);
                    // Applied to the whole enemy team, so the computer needs no long fight to
                    // reach the result.
                    foreach (var other in Ring.Battle.enemyTeam.status.varCharaStatus)
                        other.health = 1;
                    Ring.Battle.playerTeam.inputSource = Ring.Battle.playerTeam.aiController;
                    Until(v, b => b.currentFlowRole == FlowRole.Result, 60);
                }
            ),
            // He gets up in his next form.
            new(
                "watched-rise",
                v =>
                {
                    const int LastOfChapter = 100_101_081;
                    var order = BattleStart.Between([9000, 3], [5], seed: 5, stage: 7) with { ReturnTag = "ComponentSheet" };
                    // The single opponent is replaced by a story fighter who has a further form;
                    // the last wait of this stop relies on that form.
                    order.Setting.enemyTeam.battleCharacters[^1] = new CharacterMasterProxy(NpcTable.Story, LastOfChapter, 0).ToSheet();
                    Enter(v, order);
                    ReachRound(v);
                    Ring.Battle.enemyTeam.status.activeCharaVarStatusRef.health = 1;
                    Play(v, ArtsType.Strike);
                    Until(v, b => b.enemyTeam.activeChara.charaMaster.form_id > 0);
                }
            ),
            new(
                "watched-draw",
                v =>
                {
                    Enter(v, BattleStart.Between([4], [12], seed: 5, stage: 2) with { ReturnTag = "ComponentSheet" });
                    ReachRound(v);
                    Ring.Battle.enemyTeam.status.activeCharaVarStatusRef.health = 1;
                    Play(v, ArtsType.Strike);
                    // No frame passes between the end of this wait and the broadcast below, so the
                    // battle meets both falls together.
                    Until(v, b => b.enemyTeam.IsActiveCharaOut);
                    var own = Ring.Battle.playerTeam;
                    (own.status.activeCharaVarStatusRef.health, own.status.activeCharaVarStatusRef.deathCause) = (
                        0,
                        DeathCause.NormalDamage
                    );
                    // A changed health value moves nobody; the fall is played by force, as the
                    // strike may still be running.
                    own.activeChara.PlayAction("Die", "", isForce: true);
                    // Tells the battle of a death that no blow has caused.
                    Ring.Battle.BroadcastCharacterDied();
                }
            ),
            new(
                "watched-entrance",
                v =>
                {
                    Begin(v, 9000, 3, 2);
                    v.Until(
                        () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true, Ring.Session: not null },
                        "the battle",
                        60
                    );
                }
            ),
            new(
                "watched-absorb",
                v =>
                {
                    BeginRound(v, 3, 9);
                    var (own, other) = (Ring.Battle.playerTeam, Ring.Battle.enemyTeam);
                    (own.status.varTeamStatus.artsCardDeckTypeOverridden[0], other.status.varTeamStatus.artsCardDeckTypeOverridden[0]) = (
                        ArtsType.Extra,
                        ArtsType.Shot
                    );
                    // Put in place after the overrides, since OneCard reads deck place 0: the
                    // opponent shoots again and again while the own fighter uses his extra art,
                    // until one shot is drained.
                    other.inputSource = new OneCard();
                    own.inputSource = new OneCard();
                    Until(v, b => b.playerTeam.status.currentConditionFlag.Has(Condition.Drain));
                }
            ),
            new(
                "watched-giant",
                v =>
                {
                    // EnterTandem and not BeginTandem, because that one would tap the entrance
                    // away.
                    EnterTandem(v, 0, 9000, 3);
                    v.Until(
                        () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true, Ring.Session: not null },
                        "the giant",
                        60
                    );
                }
            ),
            new(
                "watched-boss",
                v =>
                {
                    const int LastOfChapter = 100_101_081;
                    var order = BattleStart.Between([9000, 3], [5, 10, 13], seed: 5, stage: 7) with { ReturnTag = "ComponentSheet" };
                    order.Setting.SetBossIntro(1, "", "");
                    // The third opponent becomes the story fighter, as ^1 is the last place of a
                    // team of three.
                    order.Setting.enemyTeam.battleCharacters[^1] = new CharacterMasterProxy(NpcTable.Story, LastOfChapter, 0).ToSheet();
                    Enter(v, order);
                    v.Until(
                        () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true, Ring.Session: not null },
                        "the battle",
                        60
                    );
                }
            ),
            // In a story a fighter meets their double.
            new(
                "watched-twins",
                v =>
                {
                    var order = BattleStart.Between([5, 3], [5], seed: 5, stage: 7) with { ReturnTag = "ComponentSheet" };
                    order.Setting.spec.storyId = 10_010_108;
                    Enter(v, order);
                    ReachRound(v);
                    v.Frames(30);
                }
            ),
            new(
                "watched-line",
                v =>
                {
                    // WeakLine reports a bad connection and delivers nothing, so the fight goes on
                    // from this side alone while the line counts as weak.
                    Enter(v, BattleStart.Between([9000, 3], [5], seed: 5) with { Link = new WeakLine(), ReturnTag = "ComponentSheet" });
                    ReachRound(v);
                    v.Frames(90);
                }
            ),
            // What a draw's page shows of somebody.
            new(
                "watched-arts",
                v =>
                {
                    var fighter = new CharacterMasterProxy(5, 500, 0, 0).ToSheet();
                    var arts = ArtsPreviewModeParam.Ultimate | ArtsPreviewModeParam.DeadBranch;
                    Enter(v, BattleStart.Show(fighter, arts, v.Host.World) with { ReturnTag = "ComponentSheet" });
                    v.Until(
                        () => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true, Ring.Session: not null },
                        "the ring",
                        60
                    );
                }
            ),
            new(
                "watched-charge",
                v =>
                {
                    BeginRound(v, 7, 3);
                    // A hold with no release after it, so the charge can still be going on when
                    // the 36 frames are over.
                    Hand(v).OnHold();
                    v.Frames(36);
                }
            ),
            new(
                "watched-grab",
                v =>
                {
                    BeginRound(v, 2, 3);
                    Play(v, ArtsType.Strike);
                }
            ),
            new(
                "watched-parry",
                v =>
                {
                    BeginRound(v, 9000, 3);
                    var battle = Ring.Battle;
                    battle.enemyTeam.status.activeCharaVarStatusRef.health /= 20;
                    battle.playerTeam.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
                    battle.playerTeam.OnStartRisingRush();
                    Until(v, b => b.comboModeManager.isInput);
                    (battle.comboModeManager.isResultControl, battle.comboModeManager.successPercentage) = (true, [0, 0, 0, 0]);
                    // Chosen only after the result has been fixed: a chance of 0 for the four
                    // cards means that card 0 cannot succeed.
                    battle.comboModeManager.SelectCard(0);
                }
            ),
            new(
                "own-duel",
                v =>
                {
                    BeginRound(v, 9000, 3);
                    var team = Ring.Battle.playerTeam;
                    team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
                    team.OnStartRisingRush();
                    // Stops at the open question and selects nothing, so the choice stays on the
                    // screen.
                    Until(v, b => b.comboModeManager.isInput);
                    v.Frames(50);
                }
            ),
            new(
                "watched-guess",
                v =>
                {
                    BeginRound(v, 7, 3);
                    var enemy = Ring.Battle.enemyTeam;
                    enemy.inputSource = enemy.aiController;
                    // Here the opponent holds the balls, and his computer decides when to use
                    // them; the wait covers the time until then.
                    enemy.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
                    Until(v, b => b.comboModeManager.isInput);
                    v.Frames(30);
                }
            ),
            new(
                "watched-finger",
                v =>
                {
                    BeginRound(v, 7, 3);
                    // A touch that begins and is not ended keeps the finger down through the 40
                    // frames; the factors place it at 64 and 44 percent of the screen's size.
                    v.Host.Input.Touch(0, Engine.Input.TouchPhase.Began, v.Host.Input.ScreenSize * new Vector2(.64f, .44f));
                    v.Frames(40);
                }
            ),
        ];

    /// <summary>Plays the first card of his deck again and again.</summary>
    private sealed class OneCard : IPhaseInputSource
    {
        /// <summary>
        /// Fills the energy first and then reserves deck place 0 at the price of the card there, so
        /// the card can be paid whenever the battle asks. useOverride makes it see a kind that a
        /// film has put in that place.
        /// </summary>
        public bool TryGet(TeamManager team, int phase, out PhaseInput input)
        {
            input = PhaseInput.CreateEmpty();
            team.status.gauges.AddEnergy(float.MaxValue);
            var kind = team.status.varTeamStatus.GetCardDeckArtsType(0, useOverride: true);
            input.reserves.SetList([new ReservedInfo(0, -1, -1, team.status.GetArtsCost(kind))]);
            return true;
        }
    }

    /// <summary>
    /// The first own id is also the seed, so own must not be empty, and a pairing gets the same
    /// seed each time. Both computers start only after SkipIntro, which clears the opponent's
    /// source.
    /// </summary>
    private static void Watch(Visitor v, int[] own, int[] other, int stage)
    {
        Enter(v, BattleStart.Between(own, other, seed: own[0], stage: stage) with { ReturnTag = "ComponentSheet" });
        v.Until(() => SceneRoot.Instance.activeScene is BattleScene { Ring.Session: not null }, "the battle", 60);
        v.Frames(2);
        SkipIntro(v);
        Ring.Battle.playerTeam.inputSource = Ring.Battle.playerTeam.aiController;
        Ring.Battle.enemyTeam.inputSource = Ring.Battle.enemyTeam.aiController;
    }

    /// <summary>Tired fighters with all that a finisher needs: the last blow comes within the minute that a film lasts.</summary>
    private static void WatchWhole(Visitor v, int[] own, int[] other, int stage)
    {
        // Unlike Watch this sends no taps and returns while the entrance may still run. A fighter
        // of 10000 health starts with 3000.
        const float Health = .3f;
        Enter(v, BattleStart.Between(own, other, seed: own[0], stage: stage) with { ReturnTag = "ComponentSheet" });
        v.Until(() => SceneRoot.Instance.activeScene is BattleScene { isSceneEnable: true, Ring.Session: not null }, "the battle", 60);
        foreach (var team in Ring.Battle.Sides())
        {
            foreach (var fighter in team.status.varCharaStatus)
                fighter.health *= Health;
            team.inputSource = team.aiController;
        }
        // Only the player's side is given the balls, so his computer can use the finisher early.
        Ring.Battle.playerTeam.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
    }

    /// <summary>A fight of the story, without its scenes and lessons; the computer plays both sides.</summary>
    private static void WatchTale(Visitor v, int index)
    {
        BeginTale(v, index);
        StartStops.Fight(v);
        using var _ = v.Host.World.Enter();
        foreach (var team in Ring.Battle.Sides())
            team.inputSource = team.aiController;
        // A new player's blows are weaker than this one's, and his battles as much longer.
        foreach (var other in Ring.Battle.enemyTeam.status.varCharaStatus)
            other.health *= 6;
    }

    /// <summary>
    /// Starts the tale at this position of the main story, counted from 0, with a fixed party, and
    /// returns while the entrance is still to come.
    /// </summary>
    internal static void BeginTale(Visitor v, int index)
    {
        using var _ = v.Host.World.Enter();
        v.CloseAll();
        var (root, tables) = (SceneRoot.Instance, DataBaseRoot.Original);
        var stage = tables.story_master.GetData(tables.story_main.data[index].story_master_normal_id)!;
        var before = root.activeScene;
        root.Run(new StoryBattle(root, stage).Start(ring: [9000, 3, 2]));
        // A tale may start while the battle of the last one is still on the screen, and that old
        // battle would satisfy the next wait; so the scene has to change first.
        v.Until(() => root.activeScene != before, "the way to the battle");
        v.Until(() => root.activeScene is BattleScene { isSceneEnable: true, Ring.Session: not null }, "the battle", 60);
    }

    /// <summary>
    /// Stands at the start of a round against the opponents 5, 11 and 8 from Begin, the first of
    /// whom rises once; SkipIntro has left them without an input source.
    /// </summary>
    private static void BeginRound(Visitor v, params int[] own)
    {
        Begin(v, own);
        ReachRound(v);
    }

    /// <summary>Another one, which ends by time.</summary>
    public static IEnumerable<Stop> Endings =>
        [
            new(
                "ending-refused",
                v =>
                {
                    var order = BattleStart.Between([9000, 3, 2], [5, 11, 8], seed: 7, stage: 1) with { ReturnTag = "ComponentSheet" };
                    // Set in the order before the battle is made; the short limit lets
                    // ending-time-up come soon.
                    order.Setting.spec.timeLimit = 16;
                    Enter(v, order);
                    v.Until(() => SceneRoot.Instance.activeScene is BattleScene { Ring.Session: not null }, "the battle", 60);
                    v.Frames(10);
                    SkipIntro(v);
                    var team = Ring.Battle.playerTeam;
                    // A negative gain takes 80 away, so that the card asked for next is too dear;
                    // the finisher after it lacks its balls.
                    team.status.gauges.AddEnergy(-80);
                    Scene.Hud.Hands.PlayCard(0);
                    Scene.Hud.Hands.Finish();
                    v.Frames(4);
                }
            ),
            new(
                "ending-threatened",
                v =>
                {
                    Until(v, b => Vortan.Battle.Opponents.Threat.IsAnnounced(b.playerTeam));
                    v.Frames(3);
                }
            ),
            new(
                "ending-down",
                v =>
                {
                    FallDown(v, 16);
                }
            ),
            new(
                "ending-next",
                v =>
                {
                    // The flow comes back to Round when the next fighter has taken over.
                    Until(v, b => b.currentFlowRole == FlowRole.Round);
                    v.Frames(20);
                }
            ),
            new(
                "ending-hurry",
                v =>
                {
                    Until(v, b => b.battleTimer == 2);
                    v.Frames(4);
                }
            ),
            new(
                "ending-time-up",
                v =>
                {
                    // A fall also leads to RoundFinish; only the timer at 0 tells that time has
                    // run out.
                    Until(v, b => b.currentFlowRole == FlowRole.RoundFinish && b.battleTimer == 0);
                    v.Frames(30);
                }
            ),
            new("ending-judged", v => v.Frames(50)),
            new(
                "ending-result",
                v =>
                {
                    Until(v, b => b.currentFlowRole == FlowRole.Result);
                    v.Frames(120);
                }
            ),
            new(
                "ending-called",
                v =>
                {
                    // As against another player: only a word follows.
                    var order = BattleStart.Between([9000, 3, 2], [5, 11, 8], seed: 7, stage: 1) with
                    {
                        ReturnTag = "ComponentSheet",
                    };
                    order.Setting.spec.timeLimit = 14;
                    // A fight that runs out of time is judged by the damage sent, and only the
                    // opponent is given a computer below, so the two sides can differ by then.
                    order.Setting.winLossCondition = SWinLossCondition.AllKill(SWinLossCondition.TimeUpJudgement.SentDamage);
                    Enter(v, order);
                    v.Until(() => SceneRoot.Instance.activeScene is BattleScene { Ring.Session: not null }, "the battle", 60);
                    v.Frames(10);
                    SkipIntro(v);
                    Ring.Battle.enemyTeam.inputSource = Ring.Battle.enemyTeam.aiController;
                    Until(v, b => b.currentFlowRole == FlowRole.Result);
                    v.Frames(24);
                }
            ),
            new(
                "ending-last",
                v =>
                {
                    // One against one, so that the fall of this fighter leaves nobody to follow
                    // him.
                    Enter(v, BattleStart.Between([9000], [5], seed: 9, stage: 2) with { ReturnTag = "ComponentSheet" });
                    v.Until(() => SceneRoot.Instance.activeScene is BattleScene { Ring.Session: not null }, "the battle", 60);
                    v.Frames(10);
                    SkipIntro(v);
                    Ring.Battle.enemyTeam.inputSource = Ring.Battle.enemyTeam.aiController;
                    Ring.Battle.playerTeam.status.activeCharaVarStatusRef.health = 15000;
                    Until(v, b => b.currentFlowRole == FlowRole.RoundFinish);
                }
            ),
        ];

    /// <summary>
    /// The last blow, and the picture that stays after it: everybody falls somewhere else, in every place, also near the ring's edge; as the
    /// last opponent, before others, and as the player's own with friends left. For --film 7 --step 28.
    /// </summary>
    public static IEnumerable<Stop> KnockOuts =>
        [
            .. from kind in new[] { "knock-out", "knocked-down", "own-down" }
            from place in Cast.Playable.Index()
            select new Stop(
                $"{kind}-{place.Item.Name}",
                v => KnockOut(v, place.Item.Id, place.Index, kind == "own-down", kind == "knock-out")
            ),
            new(
                "tale-down",
                v =>
                {
                    // The index counts from 0, so this is the ninth tale; SkipIntro then leads to
                    // the round that Fell needs.
                    BeginTale(v, 8);
                    SkipIntro(v);
                    Fell(v, isOwn: true, ArtsType.Strike);
                }
            ),
        ];

    /// <summary>
    /// isOwn decides on which side the falling fighter stands, and isLast whether he has friends
    /// left. The index i spreads the cast over the stages: i = 0 and i = 8 both fight on stage 1.
    /// </summary>
    private static void KnockOut(Visitor v, int fallen, int i, bool isOwn, bool isLast)
    {
        const float FromMiddle = 3.5f;
        // The friends avoid doubles: 5 falls before 11 and 13, 13 before 5 and 8, others before 5
        // and 13. The striker is 9000, or 2 when 9000 falls.
        int[] falling = isLast ? [fallen] : [fallen, fallen == 5 ? 11 : 5, fallen == 13 ? 8 : 13],
            striking = [fallen == 9000 ? 2 : 9000];
        var order = isOwn
            ? BattleStart.Between(falling, striking, seed: i, stage: 1 + i % 8)
            : BattleStart.Between(striking, falling, seed: i, stage: 1 + i % 8);
        Enter(v, order with { ReturnTag = "ComponentSheet" });
        ReachRound(v);
        // The fighters are moved only while both stand still, so that no action under way carries
        // on from the old place.
        Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
        // Steps of 2.4 radians, about 137.5 degrees, turn the direction well away from the last
        // one: i = 0 gives a shift of (0, 0, 3.5), i = 1 about (2.4, 0, -2.6).
        var (sin, cos) = MathF.SinCos(i * 2.4f);
        // Both get the same shift, so the distance between them stays as it was.
        foreach (var team in Ring.Battle.Sides())
            ((CharacterBase)team.activeChara).position += new Vector3(sin, 0, cos) * FromMiddle;
        // Every third index falls to the special art, beginning with 0; the rest fall to a strike.
        Fell(v, isOwn, i % 3 == 0 ? ArtsType.Special : ArtsType.Strike);
    }

    /// <summary>
    /// isOwn names the side that falls, so the striker is the other one. A battle must be running;
    /// the health is cut to 1 before the strike, so that a light hit is enough.
    /// </summary>
    internal static void Fell(Visitor v, bool isOwn, ArtsType art)
    {
        var striker = isOwn ? Ring.Battle.enemyTeam : Ring.Battle.playerTeam;
        striker.OpponentTeam.status.activeCharaVarStatusRef.health = 1;
        StrikeDown(v, striker, art);
    }

    /// <summary>The picture of everybody's victory, with friends who change, in every place; and alone below the last word.</summary>
    public static IEnumerable<Stop> Winners =>
        from isAlone in new[] { false, true }
        from place in Cast.Playable.Index()
        select Winner(place.Item, place.Index, isAlone);

    private static Stop Winner(CastMember member, int i, bool isAlone) =>
        new(
            $"{(isAlone ? "alone" : "winner")}-{member.Name}",
            v =>
            {
                // The remainder leads past the end of the cast to its beginning: with 20 members,
                // i = 18 and 5 places give 23 % 20 = 3.
                int FriendAfter(int places) => Cast.Playable[(i + places) % Cast.Playable.Length].Id;
                int[] team = isAlone ? [member.Id] : [member.Id, FriendAfter(5), FriendAfter(11)];
                var order = BattleStart.Between(team, [5], seed: 5, stage: 1 + i % 8);
                Enter(v, order with { ReturnTag = "ComponentSheet" });
                ReachRound(v);
                Ring.Battle.enemyTeam.status.activeCharaVarStatusRef.health = 1;
                Play(v, ArtsType.Strike);
                Until(v, b => b.currentFlowRole == FlowRole.Result);
                v.Frames(84);
            }
        );

    /// <summary>
    /// The cast throws when another screen is active, so the helpers built on it work only from the
    /// moment the battle scene has come until it is left.
    /// </summary>
    private static BattleScene Scene => (BattleScene)SceneRoot.Instance.activeScene!;
    /// <summary>
    /// May be null while the scene is still being made, which is why the waits ask for Ring.Session
    /// before this is used.
    /// </summary>
    private static BattleRing Ring => Scene.Ring!;

    /// <summary>
    /// Gestures go straight to the controller, so a tap or flick needs no place on the screen.
    /// </summary>
    private static LocalPlayerController Hand(Visitor v) => Scene.Hud.Hands.Controller;

    /// <summary>
    /// Leads only as far as Enter does; the battle may still be loading on return, which
    /// battle-versus uses to show both teams.
    /// </summary>
    private static void Begin(Visitor v, params int[] own)
    {
        var order = BattleStart.Between(own, [5, 11, 8], seed: 5, stage: 3) with { ReturnTag = "ComponentSheet" };
        // The first opponent gets up again once.
        var members = order.Setting.enemyTeam.battleCharacters;
        // Both copies start from the sheet as it was: the outer one stays the first form and gains
        // a list with the inner one, whose form_id 1 battle-form waits for.
        members[0] = members[0] with
        {
            furtherForms =
            [
                members[0] with
                {
                    form_id = 1,
                    isInitialForm = false,
                    miasma_type = 3,
                    form_change_condition = FormChangeCondition.Dead_BlowAwayAction,
                    form_change_effect_param = 45,
                },
            ],
        };
        Enter(v, order);
    }

    /// <summary>
    /// Closes what is open, runs the order and waits until the request is done. That is not yet a
    /// battle that can be used, so callers go on waiting for the scene and its session. Changes to
    /// the order must be made before this call.
    /// </summary>
    private static void Enter(Visitor v, BattleOrder order)
    {
        // Held to the end of the method, so closing, starting and waiting happen inside the
        // entered world.
        using var _ = v.Host.World.Enter();
        v.CloseAll();
        var request = BattleStart.Run(order);
        v.Until(() => request.IsDone, "the way to the battle", 60);
    }

    /// <summary>To the moment from which on both can act.</summary>
    private static void ReachRound(Visitor v)
    {
        v.Until(static () => SceneRoot.Instance.activeScene is BattleScene { Ring.Session: not null }, "the battle", 60);
        // Reads Ring, which is why the session is awaited above.
        SkipIntro(v);
    }

    /// <summary>
    /// Leaves the opponent without an input source. A stop that wants him to fight must set the
    /// source after this call, not before.
    /// </summary>
    private static void SkipIntro(Visitor v)
    {
        // The entrance is given two taps, and the frames between them let the first be handled.
        v.Tap(.5f, .5f);
        v.Frames(4);
        v.Tap(.5f, .5f);
        Until(v, b => b.currentFlowRole == FlowRole.Round);
        // The player's own moments come first; the opponent answers later.
        Ring.Battle.enemyTeam.inputSource = null;
    }

    private static void Play(Visitor v, ArtsType type) => Play(v, Ring.Battle.playerTeam, type);

    /// <summary>
    /// Waits for both active fighters, whichever team plays, then adds the energy and reserves the
    /// art. It returns 2 frames later, when the art has hardly begun, so callers wait themselves
    /// for what they want to see.
    /// </summary>
    private static void Play(Visitor v, TeamManager team, ArtsType type)
    {
        Until(v, b => !b.playerTeam.activeChara.isActionInProgress && !b.enemyTeam.activeChara.isActionInProgress);
        team.status.gauges.AddEnergy(100);
        team.arts.ReserveArtsType(type);
        v.Frames(2);
    }

    /// <summary>Fells the player's fighter, and looks on for so long.</summary>
    private static void FallDown(Visitor v, int frames)
    {
        // Deals no blow itself: the hit has to come from the fight, and the wait ends with the
        // finish of the round.
        Ring.Battle.playerTeam.status.activeCharaVarStatusRef.health = 1;
        Until(v, b => b.currentFlowRole == FlowRole.RoundFinish);
        v.Frames(frames);
    }

    /// <summary>
    /// Ring.Battle is read at each check, so the condition sees the battle that is on the screen at
    /// that time. A wait that leads out of the battle scene must use v.Until, because Scene would
    /// throw there.
    /// </summary>
    private static void Until(Visitor v, Func<BattleManager, bool> condition, int mostFrames = 1800) =>
        v.Until(() => condition(Ring.Battle), "a moment of the battle", mostFrames);

    private static void UntilHit(Visitor v)
    {
        var hits = 0;
        // A named function, so that the same handler can be taken off again after the wait.
        void Count(FighterView a, FighterView b, DamageReactionType c, bool d) => hits++;
        Ring.Hit += Count;
        v.Until(() => hits > 0, "a hit");
        Ring.Hit -= Count;
    }

    /// <summary>Nobody is at its other end.</summary>
    private sealed class WeakLine : IBattleLink
    {
        /// <summary>
        /// Gives fixed answers, so the state of the line stays the same through the whole film.
        /// </summary>
        public bool IsConnected => false;
        public bool IsWeak => true;

        /// <summary>
        /// Dropped without an error, so the battle can send as it would to a real opponent.
        /// </summary>
        public void SendInputs(in InputMessage message) { }

        public void SendInputs(in MultiPlayerInputMessage message) { }

        public void SendMove(in CharacterMoveMessage message) { }

        public void SendComboMode(in ComboModeMessage message) { }

        public void SendDokabaki(in DokabakiMessage message) { }

        public void SendStart(bool isResponse) { }

        public void SendSurrender(bool isResponse, int key) { }

        public void ForceDisconnect(bool isLocalCause) { }

        /// <summary>
        /// Leaves the receiver untouched, so no input or answer reaches the battle through this
        /// link.
        /// </summary>
        public void Poll(IBattleLinkReceiver receiver) { }
    }
}
