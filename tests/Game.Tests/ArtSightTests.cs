using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using Vortan.Battle.Teams;
using Vortan.Content.Stages;
using Vortan.Content.World;
using Vortan.Engine.Drawing;
using Vortan.Game.Battle;
using Node = Vortan.Battle.Actors.CharacterNode.Id;

namespace Vortan.Tests;

/// <summary>
/// Plays all fighters' arts, and asks in each frame where the bodies are in the picture. A player can't follow when a body is suddenly
/// elsewhere, a view only flashes up, or nobody is seen.
/// </summary>
public sealed class ArtSightTests
{
    /// <summary>Frames.</summary>
    private const int ShortestView = 12;

    /// <summary>A light one and a heavy one.</summary>
    private static readonly string[] opponents = ["Pim", "Gorse"];

    /// <summary>The second art waits for the end of the first. Cards that are played often have several films, of which one is drawn.</summary>
    private static readonly (ArtsType First, ArtsType Second, int Film)[] plays =
    [
        (ArtsType.Special, ArtsType.Strike, 0),
        (ArtsType._Ultimate, ArtsType.Strike, 0),
        (ArtsType.Strike, ArtsType.Shot, 0),
        (ArtsType.Strike, ArtsType.Shot, 1),
        (ArtsType.Strike, ArtsType.Shot, 2),
    ];

    /// <summary>What is so on purpose, and why.</summary>
    private static readonly (string Fault, string Why)[] exceptions =
    [
        (@"leaps .*\(StrikeArts, Held\)", "A grip is as quick as a blow."),
        (@"^Okka .* Special .* nobody", "She puts out the light, and only her eyes are seen."),
    ];

    /// <summary>All fighters, or with <c>ARTS_OF=Wren,Okka</c> only these.</summary>
    [Fact]
    public void EachArtCanBeFollowed()
    {
        var who =
            Environment.GetEnvironmentVariable("ARTS_OF")?.Split(',') ?? Cast.Playable.Select(static member => member.Name).Distinct();
        // Without petals in the air: a shaking camera draws from the same luck, and a body that is thrown nearly leaps.
        var (stage, faults) = (StageDesign.All[0].ToModel() with { AirEffect = "" }, new ConcurrentBag<string>());
        Parallel.ForEach(
            from own in who
            from other in opponents
            where other != own
            from play in plays
            select (own, other, play),
            // Tests beside this one wait for servers.
            new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) },
            fight => Watch(fight.own, fight.other, fight.play, stage, faults)
        );
        var found = faults.Where(static fault => !exceptions.Any(one => Regex.IsMatch(fault, one.Fault))).Order().ToArray();
        Assert.True(found.Length == 0, string.Join('\n', found));
    }

    /// <summary>The film of a fall comes after the art's last view, and two who attack at once don't take turns in the picture.</summary>
    [Theory]
    [InlineData("Starch", ArtsType._Ultimate, true)]
    [InlineData("Cob", ArtsType.Special, true)]
    [InlineData("Brill", ArtsType.Special, false)]
    public void FilmsOfTwoFightersFollowEachOther(string own, ArtsType art, bool isKnockOut)
    {
        using var duels = new Duels();
        var ring = duels.Begin(Duels.Get(own), Duels.Get("Pim"), StageDesign.All[0].ToModel(), Duels.Get("Kesh"));
        var (enemy, eye, sinceCut, views) = (ring.Battle.enemyTeam, new Eye(ring.Camera), ShortestView, 0);
        enemy.inputSource = null;
        ring.Battle.playerTeam.LaunchArts(art);
        if (!isKnockOut)
            enemy.LaunchArts(art);
        for (var frame = 1; frame < 300; frame++)
        {
            enemy.status.activeCharaVarStatusRef.health = isKnockOut ? 1 : 99_999_999;
            duels.Step();
            if (eye.Follow() == Cut.Far)
            {
                Assert.True(sinceCut >= ShortestView, $"Frame {frame}: a view of {sinceCut} frames.");
                (sinceCut, views) = (0, views + 1);
            }
            sinceCut++;
        }
        Assert.True(views > 2);
        Assert.Equal(isKnockOut, enemy.status.varCharaStatus[0].isDead);
    }

    private static void Watch(
        string own,
        string other,
        (ArtsType First, ArtsType Second, int Film) play,
        StageModel stage,
        ConcurrentBag<string> faults
    )
    {
        const int SecondCard = 60,
            Rest = 20,
            MostFrames = 900,
            MostEmpty = 15;
        // Of the picture's height.
        const float MostLeap = .15f;
        using var duels = new Duels();
        duels.World.Random = new Draws(play.Film);
        var ring = duels.Begin(Duels.Get(own), Duels.Get(other), stage);
        var (team, enemy, eye) = (ring.Battle.playerTeam, ring.Battle.enemyTeam, new Eye(ring.Camera));
        var (bodies, acts) = (new Dictionary<FighterView, Vector2>(), new HashSet<string>());
        var (sinceCut, empty, rest) = (ShortestView, 0, 0);
        enemy.inputSource = null;
        team.LaunchArts(play.First);
        for (var frame = 1; rest < Rest; frame++)
        {
            Assert.True(frame < MostFrames, $"{own} never ends {play}.");
            if (frame == SecondCard)
            {
                team.status.gauges.AddEnergy(100);
                team.arts.ReserveArtsType(play.Second);
            }
            foreach (var side in ring.Battle.Sides())
                side.status.activeCharaVarStatusRef.health = 99_999_999;
            duels.Step();
            acts.Add(ActOf(team));
            rest = frame > SecondCard && !team.activeChara.isActionInProgress && !enemy.activeChara.isActionInProgress ? rest + 1 : 0;

            var cut = eye.Follow();
            if (cut == Cut.Far && sinceCut < ShortestView)
                Complain($"a view of {sinceCut} frames");
            sinceCut = cut == Cut.Far ? 1 : sinceCut + 1;

            var before = bodies;
            bodies = ring.Seen.Where(eye.Sees).ToDictionary(static view => view, eye.Place);
            foreach (var (view, place) in bodies)
                if (cut == Cut.None && before.TryGetValue(view, out var last) && Vector2.Distance(place, last) is > MostLeap and var way)
                    Complain($"{view.Cast.Name} leaps over {way:0%} of the picture");
            empty = bodies.Count == 0 ? empty + 1 : 0;
            if (empty == MostEmpty + 1)
                Complain("nobody is in the picture");

            void Complain(string fault) =>
                faults.Add(
                    $"{own} against {other}, {play.First} and {play.Second}, film {play.Film}, frame {frame}: {fault} ({ActOf(team)}, {ActOf(enemy)})"
                );
        }
        foreach (var art in new[] { play.First, play.Second })
            Assert.Contains($"{art}Arts".TrimStart('_'), acts);

        string ActOf(TeamManager side) => ring.ViewOf(side)!.Chara.kelvoEngine.currentAction?.name ?? "";
    }

    /// <summary>Always draws the same of three films.</summary>
    private sealed class Draws(int film) : Random(1)
    {
        public override int Next(int count) => count == 3 ? film : base.Next(count);
    }

    private enum Cut
    {
        None,

        /// <summary>Films cut to a place nearby between two blows. Nobody would call that another view.</summary>
        Near,
        Far,
    }

    /// <summary>What the camera of a fight sees, in a picture that is 1 high.</summary>
    private sealed class Eye
    {
        private readonly KelvoCamera camera;
        private (Vector3 Place, Quaternion Way) last;
        private float moved,
            turned;

        public Eye(KelvoCamera camera)
        {
            (this.camera, camera.sceneCamera.Aspect) = (camera, 9 / 16f);
            Follow();
        }

        /// <summary>A cut moves the camera far more than the frame before it.</summary>
        public Cut Follow()
        {
            var (way, movedBefore, turnedBefore) = (camera.Transform.Rotation, moved, turned);
            moved = Vector3.Distance(camera.Transform.Position, last.Place);
            turned = 2 * float.RadiansToDegrees(MathF.Acos(MathF.Min(1, MathF.Abs(Quaternion.Dot(way, last.Way)))));
            last = (camera.Transform.Position, way);
            return moved > 1.5f || turned > 40 ? Cut.Far
                : moved > .25f + 4 * movedBefore || turned > 5 + 4 * turnedBefore ? Cut.Near
                : Cut.None;
        }

        public bool Sees(FighterView view) => IsIn(view, Node.b_C_Pelvis) || IsIn(view, Node.b_C_Head);

        public Vector2 Place(FighterView view)
        {
            var hips = At(view, Node.b_C_Pelvis);
            return new(hips.X * camera.sceneCamera.Aspect, hips.Y);
        }

        private bool IsIn(FighterView view, Node node) => At(view, node) is { X: > -.05f and < 1.05f, Y: > -.05f and < 1.05f, Z: > .1f };

        private Vector3 At(FighterView view, Node node) => camera.Place(view.Model.GetNodeTransform(node)!.Position);
    }
}
