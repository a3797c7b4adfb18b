/*
 * Puts two fighters a set distance apart, asks the battle's camera for its view and projects a
 * point on each fighter into the picture. The session runs until its round begins; only then are
 * the positions set by hand, so that no later step moves the fighters. The computed view is copied
 * to an engine camera, whose projection decides the result.
 */
using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Content.Battle;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Roster = Vortan.Content.Fighters.Roster;

namespace Vortan.Tests;

public class BattleCameraTests
{
    /// <summary>Both fighters are in the picture, near and far, on either side.</summary>
    [Theory]
    [InlineData(1.2f, 1)]
    [InlineData(1.2f, -1)]
    [InlineData(3, 1)]
    [InlineData(5, -1)]
    public void BothFightersAreSeen(float distance, int side)
    {
        using var world = new World();
        using var _ = world.Enter();
        var fighter = new FighterSheet { character_id = 1, health_nonboost = 100 };
        var session = BattleSession.Create(
            new()
            {
                playerTeam = new() { battleCharacters = [fighter] },
                enemyTeam = new() { battleCharacters = [fighter] },
            },
            new(FighterSequences.Tuning, []),
            new BattleField(static _ => Roster.All[0].ToBattle())
        );
        var battle = session.Manager;
        while (battle.currentFlowRole != FlowRole.Round)
            session.Step(1 / 60f);
        var (own, other) = ((CharacterBase)battle.playerTeam.activeChara, (CharacterBase)battle.enemyTeam.activeChara);
        (own.position, other.position) = (default, new(0, 0, distance));
        var controller = new PlayerCamera(battle);
        var camera = new SceneObject("camera").Add(new Camera { Aspect = 9 / 16f });
        controller.externalGoalX = side * PlayerCamera.cameraLimitX;
        // The first result is dropped: what is judged is the view one frame after the goal was
        // set.
        controller.CalcCameraParam(1 / 60f, camera.Aspect);
        var view = controller.CalcCameraParam(1 / 60f, camera.Aspect);
        (camera.Transform.Position, camera.Transform.Rotation, camera.FieldOfView) = (view.Position, view.Rotation, view.FieldOfView);
        // A point 1.6 above the feet stands for the upper body. It needs a margin of .05 at the
        // left and right, and a height between .3 and .85.
        foreach (var place in new[] { own.position, other.position }.Select(foot => camera.WorldToViewport(foot + Vector3.UnitY * 1.6f)))
            Assert.True(place is { X: > .05f and < .95f, Y: > .3f and < .85f }, $"somebody is at {place}");
    }
}
