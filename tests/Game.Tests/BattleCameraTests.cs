using Vortan.Battle;
using Vortan.Battle.Actors;
using Vortan.Battle.Btl;
using Vortan.Battle.Setting;
using Vortan.Content.Battle;
using Vortan.Content.Motions;
using Vortan.Content.Stages;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Roster = Vortan.Content.Fighters.Roster;

namespace Vortan.Tests;

public class BattleCameraTests
{
    /// <summary>Near and far, on either side of his own fighter, the player sees both of them.</summary>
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
        controller.CalcCameraParam(1 / 60f, camera.Aspect);
        var view = controller.CalcCameraParam(1 / 60f, camera.Aspect);
        (camera.Transform.Position, camera.Transform.Rotation, camera.FieldOfView) = (view.Position, view.Rotation, view.FieldOfView);
        foreach (var place in new[] { own.position, other.position }.Select(foot => camera.WorldToViewport(foot + Vector3.UnitY * 1.6f)))
            Assert.True(place is { X: > .05f and < .95f, Y: > .3f and < .85f }, $"somebody is at {place}");
    }

    /// <summary>Wherever somebody stands in the ring, in every place and every film, nothing comes between him and the camera.</summary>
    [Theory]
    [MemberData(nameof(Places))]
    public void NothingStandsBeforeWhoeverIsFilmed(string stage)
    {
        const float MostHidden = .02f,
            Seconds = .5f,
            FromMiddle = 4;
        const int Ways = 16;
        using var world = new World();
        using var _ = world.Enter();
        var camera = new SceneObject("camera").Add(new Camera { Aspect = 9 / 16f });
        var around = new Surroundings(StageDesign.All.First(design => design.Name == stage).ToModel());
        var films = Roster
            .All.SelectMany(static fighter => CameraMotions.Bake(fighter.Temper, height: 1))
            .DistinctBy(static film => (film.Name, film.Frames[0]));
        foreach (var film in films)
            for (var way = 0; way < Ways; way++)
            {
                // He looks at the ring's middle, where his opponent is.
                var rotation = Turn.Degrees(0, way * 360f / Ways, 0);
                var foot = Vector3.Transform(-Vector3.UnitZ * FromMiddle, rotation);
                for (var time = 0f; time < film.Duration; time += Seconds)
                {
                    var frame = film.Frames[(int)(time * 60)];
                    camera.Transform.Position = foot + Vector3.Transform(frame.Position, rotation);
                    (camera.Transform.Rotation, camera.FieldOfView) = (rotation * frame.Rotation, frame.FieldOfView);
                    var hidden = around.Before(camera, Vector3.Distance(camera.Transform.Position, foot + Vector3.UnitY));
                    Assert.True(hidden < MostHidden, $"{hidden:0%} of {film.Name} is hidden at {time:0.0} s, at {foot}");
                }
            }
    }

    public static TheoryData<string> Places => [.. StageDesign.All.Select(static design => design.Name)];
}
