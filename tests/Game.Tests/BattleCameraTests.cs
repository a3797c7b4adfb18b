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
    /// <summary>Wherever blows have thrown the two, both stand in the free part of the picture, and a view that shows them stays as it is.</summary>
    [Theory]
    [InlineData(.4f, 1.6f, -.3f, 1.5f, true)] // side by side
    [InlineData(.4f, .2f, -.3f, 1.5f, false)] // one lies on the ground, where the cards are
    [InlineData(1.8f, 1, -.3f, 1.5f, false)] // one flies out at the left
    [InlineData(1.2f, 1, -1.2f, 2.2f, false)] // both do, to either side
    public void BothFightersStayInThePicture(float x, float y, float otherX, float otherY, bool isGoodAlready)
    {
        using var world = new World();
        using var _ = world.Enter();
        var camera = new SceneObject("camera").Add(new Camera());
        var view = new CameraFrame(new(0, 1.5f, -4.5f), Quaternion.Identity, 44);
        Vector3[] people = [new(x, y, 0), new(otherX, otherY, 2)];
        var shown = new Framing().Include(view, camera.Aspect, [.. people.Select(static place => new Limb(place))], 1 / 60f, isCut: true);
        (camera.Transform.Position, camera.Transform.Rotation, camera.FieldOfView) = (shown.Position, shown.Rotation, shown.FieldOfView);
        foreach (var place in people.Select(camera.WorldToViewport))
            Assert.True(place is { X: > .05f and < .95f, Y: > .24f and < .85f }, $"somebody is at {place}");
        if (isGoodAlready)
            Assert.Equal((view.Rotation, view.FieldOfView), (shown.Rotation, MathF.Round(shown.FieldOfView, 3)));
    }

    /// <summary>A blow throws somebody further in one picture than a calm camera follows: on slow machines, metres.</summary>
    [Fact]
    public void WhoeverIsThrownTakesThePictureAlong()
    {
        using var world = new World();
        using var _ = world.Enter();
        var camera = new SceneObject("camera").Add(new Camera());
        var view = new CameraFrame(new(0, 1.5f, -4.5f), Quaternion.Identity, 44);
        var framing = new Framing();
        framing.Include(view, camera.Aspect, [new(new(.4f, 1.6f, 0)), new(new(-.3f, 1.5f, 0))], 1 / 60f, isCut: true);
        Vector3[] thrown = [new(.4f, 1.6f, 0), new(-2.2f, 1.8f, 0)];
        var shown = framing.Include(view, camera.Aspect, [.. thrown.Select(static place => new Limb(place))], 1 / 60f, isCut: false);
        (camera.Transform.Position, camera.Transform.Rotation, camera.FieldOfView) = (shown.Position, shown.Rotation, shown.FieldOfView);
        foreach (var place in thrown.Select(camera.WorldToViewport))
            Assert.True(place is { X: > .03f and < .97f, Y: > .03f and < .97f }, $"somebody is at {place}");
    }

    /// <summary>A team that comes in is large, whole, and has the sky above it rather than bare ground below, also from far away.</summary>
    [Fact]
    public void ATeamFillsThePictureOfItsEntrance()
    {
        using var world = new World();
        using var _ = world.Enter();
        var camera = new SceneObject("camera").Add(new Camera());
        var view = new CameraFrame(new(0, 2.2f, -7), Quaternion.Identity, 44);
        Limb[] people = [new(new(-.8f, .3f, 0)), new(new(.8f, .3f, 0)), new(new(-.8f, 1.5f, 0)), new(new(.8f, 1.5f, 0))];
        var shown = new Framing { IsFree = true, Fills = true }.Include(view, camera.Aspect, people, 1 / 60f, isCut: true);
        (camera.Transform.Position, camera.Transform.Rotation, camera.FieldOfView) = (shown.Position, shown.Rotation, shown.FieldOfView);
        var places = people.Select(limb => camera.WorldToViewport(limb.Place)).ToArray();
        Assert.All(places, static place => Assert.True(place is { X: > .05f and < .95f, Y: > .05f and < .95f }, $"somebody is at {place}"));
        Assert.True(shown.FieldOfView < view.FieldOfView);
        Assert.InRange(places.Average(static place => place.Y), .1f, .5f);
    }

    /// <summary>
    /// Whoever steps around the other one in a blink, or is thrown past him, finds his own fighter where he was, and the ring doesn't whirl.
    /// </summary>
    [Theory]
    [InlineData(40)]
    [InlineData(-80)]
    [InlineData(120)]
    public void ThePictureFollowsStepsAtLeisure(float degrees)
    {
        const float FastestTurn = 90,
            Frame = 1 / 60f;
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
            session.Step(Frame);
        var (own, other) = ((CharacterBase)battle.playerTeam.activeChara, (CharacterBase)battle.enemyTeam.activeChara);
        var camera = new PlayerCamera(battle);
        (own.position, other.position) = (default, new(0, 0, 1.5f));
        var before = See().Front;
        for (var frame = 0; frame < 300; frame++)
        {
            if (frame == 60)
                other.position = Vector3.Transform(other.position, Turn.Degrees(0, degrees, 0));
            var now = See();
            var turn = float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(before, now.Front), -1, 1))) / Frame;
            Assert.True(turn < FastestTurn, $"{turn:0} degrees a second in frame {frame}");
            before = now.Front;
            if (frame is < 60 or > 240)
                Assert.True(now.Own < -.1f && now.Other > .1f, $"they are seen at {now.Own:0.0} and {now.Other:0.0} in frame {frame}");
        }

        (Vector3 Front, float Own, float Other) See()
        {
            var view = camera.CalcCameraParam(Frame, isWide: false);
            view = camera.From(camera.PastOwn(view.Position, other.position - own.position, Frame));
            // Seen along +z, the picture's right hand side is -x.
            float Place(Vector3 of) => -Vector3.Transform(of - view.Position, Quaternion.Conjugate(view.Rotation)).X;
            return (
                Vector3.Normalize(Vector3.Transform(Vector3.UnitZ, view.Rotation) with { Y = 0 }),
                Place(own.position),
                Place(other.position)
            );
        }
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
                    camera.Transform.Position = KelvoCamera.InTheRing(foot + Vector3.Transform(frame.Position, rotation));
                    (camera.Transform.Rotation, camera.FieldOfView) = (rotation * frame.Rotation, frame.FieldOfView);
                    var hidden = around.Before(camera, Vector3.Distance(camera.Transform.Position, foot + Vector3.UnitY));
                    Assert.True(hidden < MostHidden, $"{hidden:0%} of {film.Name} is hidden at {time:0.0} s, at {foot}");
                }
            }
    }

    public static TheoryData<string> Places => [.. StageDesign.All.Select(static design => design.Name)];
}
