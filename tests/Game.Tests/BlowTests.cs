/*
 * Plays real duels and measures them on the models. The main test lets each fighter attack at
 * every distance, gathers the hits of each step and compares the striking limbs with the bones of
 * the struck body while both still stand as they did at the hit. The others watch a thrown hat
 * during a pause and the stance after a broken guard. All use Duels, whose Begin makes a ring and
 * whose Step moves it on by a frame.
 */
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Teams;
using Vortan.Content.Stages;
using Vortan.Engine.Animation;
using Vortan.Game.Battle;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Tests;

/// <summary>What strikes, meets: measured on the bodies that a player sees.</summary>
public sealed class BlowTests
{
    /// <summary>
    /// Metres that may be left between what strikes and a body, also where a Finisher's blows are cut together, and from the bones of that
    /// body to its surface.
    /// </summary>
    private const float Most = .3f,
        MostInFinisher = .4f,
        Surface = .13f;

    /// <summary>
    /// Bones as lines between two nodes: trunk, head, legs and upper arms. Forearms and hands are
    /// not among them, so a blow that meets only those is measured to the nearest other bone.
    /// </summary>
    private static readonly (Node From, Node To)[] body =
    [
        (Node.b_C_Pelvis, Node.b_C_Chest),
        (Node.b_C_Chest, Node.b_C_Head),
        (Node.b_L_Leg1, Node.b_L_Leg2),
        (Node.b_R_Leg1, Node.b_R_Leg2),
        (Node.b_L_Leg2, Node.b_L_Foot),
        (Node.b_R_Leg2, Node.b_R_Foot),
        (Node.b_L_Arm1, Node.b_L_Arm2),
        (Node.b_R_Arm1, Node.b_R_Arm2),
    ];

    /// <summary>Attacks with hands and feet, by the beginning of their names.</summary>
    private static readonly string[] blows = ["Attack", "Tackle", "StrikeArts", "RisingRush", "ComboModeOffenseStrike", "ExtraCounter"];

    /// <summary>It flies in the time of the battle, not in that of its fighter, as an action may pause the fighter.</summary>
    [Fact]
    public void AHatHangsInTheAirWhileTheBattleIsPaused()
    {
        using var duels = new Duels();
        var ring = duels.Begin(Duels.Get("Joss"), Duels.Get("Kesh"), StageDesign.All[0].ToModel());
        var hat = ring.Player!.Model.accesories.Single();
        hat.Play();
        Assert.NotEqual(Vector3.Zero, Way());
        ring.Battle.SetPause(true, PauseFlag.Logic, PauseOwner.Menu);
        duels.Step();
        Assert.Equal(Vector3.Zero, Way());
        ring.Battle.SetPause(false, PauseFlag.Logic, PauseOwner.Menu);
        duels.Step();
        Assert.NotEqual(Vector3.Zero, Way());

        // How far the hat flies in five steps. One step goes before, so that a pause set or ended
        // just now has taken effect.
        Vector3 Way()
        {
            duels.Step();
            var from = hat.Transform.Position;
            for (var i = 0; i < 5; i++)
                duels.Step();
            return hat.Transform.Position - from;
        }
    }

    /// <summary>All fighters strike from near and far, tap, answer a blow and end with a Finisher.</summary>
    [Fact]
    public void WhatStrikesMeets()
    {
        using var duels = new Duels();
        var (people, stage) = (Duels.Everybody, StageDesign.All[0].ToModel());
        // Misses are collected and not asserted at once, so that one run names them all.
        var missed = new List<string>();
        var seen = new HashSet<string>();
        // The opponent stands five places further in the list, counted round its end, so the last
        // fighter meets the one at index 4.
        foreach (var (i, own) in people.Index())
            Fight(own, people[(i + 5) % people.Length]);
        Assert.Equal("", string.Join("\n", missed));
        // Each kind of blow must have been judged at least once; otherwise an attack that no
        // longer starts or hits would pass unnoticed.
        Assert.All(blows, blow => Assert.Contains(seen, action => action.StartsWith(blow)));

        void Fight(BattleCast own, BattleCast other)
        {
            var ring = duels.Begin(own, other, stage);
            var (battle, hits) = (ring.Battle, new List<(FighterView By, FighterView Struck)>());
            var (team, enemy) = (battle.playerTeam, battle.enemyTeam);
            ring.Hit += (by, struck, _, _) => hits.Add((by, struck));
            // The opponent does nothing of its own accord and acts only where the test tells it
            // to.
            enemy.inputSource = null;
            var hand = new LocalPlayerController(team);
            foreach (var distance in Enum.GetValues<Distance.State>())
            {
                Watch(
                    distance,
                    110,
                    frame =>
                    {
                        if (frame == 0)
                            team.arts.ReserveArtsType(ArtsType.Strike);
                    }
                );
                // Taps on every eighth frame, twelve times in 90 frames, so that a row of attacks
                // can follow on from one another.
                Watch(
                    distance,
                    90,
                    frame =>
                    {
                        if (frame % 8 == 0)
                            hand.OnTap();
                    }
                );
            }
            Watch(
                Distance.State.Close,
                120,
                frame =>
                {
                    if (frame == 0)
                        enemy.LaunchArts(ArtsType.Strike);
                    // The blow falls three quarters of a second later.
                    if (frame == 30)
                        team.LaunchArts(ArtsType.Extra);
                }
            );
            // Fills all balls so that the rush can start, then picks a card whenever the combo
            // mode takes input. The card is made a strike, as the other kinds are not judged here.
            Watch(
                Distance.State.Middle,
                460,
                frame =>
                {
                    if (frame == 0)
                    {
                        team.status.varTeamStatus.risingRushBallFlag = VarTeamStatus.AllRisingRushBalls;
                        team.OnStartRisingRush();
                    }
                    if (!battle.comboModeManager.isInput)
                        return;
                    team.status.hand.DisguiseArtsCardHand(1, ArtsType.Strike);
                    battle.comboModeManager.SelectCard(0);
                }
            );
            // The ring goes before the next pair begins, as all fights share one Duels.
            ring.Owner.Destroy();

            // Brings both fighters to rest, sets the distance, refills them and then plays the
            // given frames, calling act before each step.
            void Watch(Distance.State distance, int frames, Action<int> act)
            {
                // An action may still run from the watch before. The wait ends after 240 frames
                // even if a fighter is still busy.
                for (var frame = 0; frame < 240 && (team.activeChara.isActionInProgress || enemy.activeChara.isActionInProgress); frame++)
                    duels.Step();
                team.distanceState = distance;
                // Gives the fighters 40 frames to reach the new distance.
                for (var frame = 0; frame < 40; frame++)
                    duels.Step();
                // So much health that no blow ends the fight, and energy for the next arts.
                foreach (var side in battle.Sides())
                    side.status.activeCharaVarStatusRef.health = 99_999_999;
                team.status.gauges.AddEnergy(100);
                // Hits from the time of waiting belong to no watched attack.
                hits.Clear();
                for (var frame = 0; frame < frames; frame++)
                {
                    act(frame);
                    duels.Step();
                    // Judged right after the step that brought the hit, as another step would move
                    // the limbs.
                    foreach (var (by, struck) in hits)
                        Judge(by, struck, distance);
                    hits.Clear();
                }
            }
        }

        void Judge(FighterView by, FighterView struck, Distance.State distance)
        {
            // Without an action the name is empty, begins like none of the blows and is skipped.
            // AttackShot begins like one but is left out by name, as it does not strike with a
            // limb.
            var action = by.Chara.kelvoEngine.currentAction?.name ?? "";
            if (action == "AttackShot" || !blows.Any(action.StartsWith))
                return;
            seen.Add(action);
            // The shortest way from any striking limb to any bone, less the depth of the body. A
            // limb .40 from a bone leaves .27 and meets; one at .45 leaves .32, a miss unless the
            // combo mode is active.
            var left =
                Limbs.Striking.Min(node => body.Min(bone => Limbs.Away(At(by, node), At(struck, bone.From), At(struck, bone.To))))
                - Surface;
            if (left > (by.Chara.field.battle.comboModeManager.isActive ? MostInFinisher : Most))
                missed.Add($"{by.Cast.Name}'s {action} misses {struck.Cast.Name} by {left:0.00} m, from {distance}");
        }
    }

    /// <summary>A guard that was beaten down leaves the fighter out of breath until the next action.</summary>
    [Fact]
    public void ExhaustionEndsWithTheNextAction()
    {
        using var duels = new Duels();
        var ring = duels.Begin(Duels.Get("Wren"), Duels.Get("Sela"), StageDesign.All[0].ToModel());
        ring.Battle.enemyTeam.inputSource = null;
        // The order counts: BackStep must end the tired stance that the first call left behind in
        // the same fighter.
        Assert.Equal("IdleTired", StandsAfter("AutoGuardEnd"));
        Assert.Equal("Idle", StandsAfter("BackStep"));

        // Forces the action and lets 60 frames pass, then reads the stance that the fighter has
        // come to.
        string? StandsAfter(string action)
        {
            ring.Enemy!.Chara.PlayAction(action, "", isForce: true);
            for (var frame = 0; frame < 60; frame++)
                duels.Step();
            return ring.Enemy.Body.Get<Animator>()!.StateName();
        }
    }

    private static Vector3 At(FighterView view, Node node) => view.Model.GetNodeTransform(node)!.Position;
}
