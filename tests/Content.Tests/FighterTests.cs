/*
 * Builds fighters, motions, camera films and stages and measures the result: the size of meshes,
 * the outline of chins, how far feet slide, what a camera sees. Tests that need scene nodes create
 * a `World`, enter it and only then call `Build` on a model; those about movement step that world
 * by sixtieths of a second and read transforms in between. Films, stages and the motions of the
 * blow pass through their file form first, so a loss in writing or reading shows up as a wrong
 * movement or shape.
 */
using Vortan.Content;
using Vortan.Content.Fighters;
using Vortan.Content.Motions;
using Vortan.Content.Portraits;
using Vortan.Content.Stages;
using Vortan.Content.World;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Tests;

public sealed class FighterTests
{
    private static Fighter Wren => People.All[0];

    [Fact]
    public void EveryFighterIsWholeAndLight() =>
        Assert.All(
            People.All,
            fighter =>
            {
                var model = fighter.Model;
                Assert.InRange(model.Skeleton.Count, Rig.Count, 256);
                Assert.InRange(model.Parts.Sum(p => p.Indices.Length / 3), 5000, 16100);
                foreach (var part in model.Parts)
                {
                    // The ground is at Y 0, and a hundredth below it is tolerated. A coordinate
                    // that is not a number fails too, since comparisons with NaN are false.
                    Assert.All(part.Positions, p => Assert.True(p.Length() < 4 && p.Y > -.01f, $"{part.Name} reaches {p}"));
                    Assert.All(part.Normals, n => Assert.InRange(n.Length(), .99f, 1.01f));
                    // The bones that move a vertex have to share it out completely; with a sum of
                    // .5 the posed vertex would be drawn halfway to the origin.
                    Assert.All(part.Weights, w => Assert.InRange(w.Shares.X + w.Shares.Y + w.Shares.Z + w.Shares.W, .99f, 1.01f));
                }
            }
        );

    /// <summary>The first words after a draw, and three sentences of the introduction.</summary>
    [Fact]
    public void EveryDrawnFighterSpeaks() =>
        Assert.All(
            Cast.Playable.Where(static card => card.IsDrawn)
                .SelectMany(static card =>
                    Enumerable.Range(0, 3).Select(i => (Kind.TRL, 22000 + 10 * card.Id + i)).Prepend((Kind.GAS, 7000 + card.Id))
                ),
            static text => Assert.True(ContentPack.Book.Has(text.Item1, text.Item2), $"{text} is missing")
        );

    /// <summary>
    /// Builds the design a second time, so anything that differs from run to run, such as an
    /// unseeded random number, changes the bytes. `People.All` and `Roster.All` have to begin with
    /// the same person.
    /// </summary>
    [Fact]
    public void SameDesignGivesSameBytes() => Assert.Equal(FigureFile.Write(Wren.Model), FigureFile.Write(Roster.All[0].Build().Model));

    /// <summary>
    /// Paths are spelled out node by node, so a bone that gets another name or another parent is
    /// missed.
    /// </summary>
    [Theory]
    [InlineData("b_C_Base/b_C_Pelvis/b_C_Spine1/b_C_Spine2/b_C_Chest/b_C_Neck1/b_C_Head/g_C_Head")]
    [InlineData("b_C_Base/b_C_Pelvis/b_C_Spine1/b_C_Spine2/b_C_Chest/b_L_Shoulder/b_L_Arm1/b_L_Arm2/b_L_ArmRoll")]
    [InlineData("b_C_Base/b_C_Pelvis/b_C_Spine1/b_C_Spine2/b_C_Chest/b_R_Shoulder/b_R_ArmHelper")]
    [InlineData("b_C_Base/b_C_Pelvis/b_C_Spine1/b_C_Spine2/b_C_Chest/b_R_Shoulder/b_R_Arm1/b_R_Arm2/b_R_Hand/g_ShotGUN")]
    [InlineData(
        "b_C_Base/b_C_Pelvis/b_C_Spine1/b_C_Spine2/b_C_Chest/b_L_Shoulder/b_L_Arm1/b_L_Arm2/b_L_Hand/h_L_Ring1/h_L_Ring2/h_L_Ring3"
    )]
    [InlineData("b_C_Base/b_C_Pelvis/b_L_Leg1/b_L_Leg2/b_L_Foot/g_L_Foot")]
    [InlineData("b_C_Base/b_C_Pelvis/X_T_TAIL1/X_T_TAIL2/X_T_TAIL3/X_T_TAIL4/X_T_TAIL5/X_T_TAIL6/X_T_TAIL7/X_T_TAIL8/X_T_TAIL9/X_T_TAIL10")]
    [InlineData("b_C_Base/b_C_Pelvis/b_C_Spine1/b_C_Spine2/b_C_Chest/a_x_sword1")]
    public void ActionsFindTheirNodes(string path)
    {
        using var world = new World();
        using var entered = world.Enter();
        Assert.NotNull(Wren.Model.Build().Find(path));
    }

    /// <summary>The bar on Rook's back is wider than the body; Wren's ponytail takes no room from others.</summary>
    [Fact]
    public void PeopleReachAsFarAsWhatTheyCarry()
    {
        using var world = new World();
        using var scope = world.Enter();
        var cob = People.Of(Roster.Get("Cob")).Model;
        var figure = cob.Build();
        // The turn stands on the left of the product and so acts about the world's Z axis, however
        // the bone is twisted. An arm held straight out then reaches half as far to the side, as
        // cos 60° is .5.
        foreach (var (arm, turn) in new[] { ("b_L_Arm1", -60), ("b_R_Arm1", 60) })
            figure.FindDeep(arm)!.Transform.Rotation = Turn.Degrees(0, 0, turn) * figure.FindDeep(arm)!.Transform.Rotation;
        var (left, right) = cob.Reach(figure);
        // `FigurePart` values are indices into `Parts`, so the parts have to keep the order of the
        // enum. These are positions of the bind pose; they compare with the posed figure because
        // only its arms were turned.
        var peel = cob.Parts[(int)FigurePart.Weapon].Positions;
        Assert.Equal(-peel.Min(static at => at.X), left, 2);
        Assert.InRange(right, peel.Max(static at => at.X), left);
        (left, right) = Wren.Model.Reach(Wren.Model.Build());
        Assert.Equal(left, right, .05f);
    }

    [Fact]
    public void StoredFigureIsTheSamePerson()
    {
        var stored = FigureFile.Read(FigureFile.Write(Wren.Model));
        Assert.Equal(Wren.Model.Skeleton.Names, stored.Skeleton.Names);
        Assert.Equal(Wren.Model.FacePicture.Pixels, stored.FacePicture.Pixels);
        Assert.Equal(Wren.Model.ClothesPicture.Pixels, stored.ClothesPicture.Pixels);
        foreach (var (before, after) in Wren.Model.Parts.Zip(stored.Parts))
        {
            Assert.Equal(before.Indices, after.Indices);
            // Positions may be rounded in the file, but indices may not: one wrong index ties a
            // triangle to another vertex.
            Assert.All(before.Positions.Zip(after.Positions), p => Assert.True((p.First - p.Second).Length() < .0002f));
        }
    }

    /// <summary>
    /// The face picture is a grid with a cell for each mood. Without visor glow all cells have to
    /// differ; with it, eight different ones are enough.
    /// </summary>
    [Fact]
    public void EveryMoodHasAFaceOfItsOwn() =>
        Assert.All(
            People.All,
            fighter =>
            {
                var face = fighter.Model.FacePicture;
                var (width, height) = (face.Width / Toon.FaceColumns, face.Height / Toon.FaceRows);
                var cells = Enum.GetValues<Expression>()
                    .Select(mood =>
                    {
                        // Cells fill a row before the next one begins: with four columns, mood 5
                        // would lie in column 1 of row 1.
                        var (x, y) = ((int)mood % Toon.FaceColumns * width, (int)mood / Toon.FaceColumns * height);
                        // Arrays equal only themselves, so `Distinct` would count copies as
                        // different. As text, the hashes of cells with the same pixels are equal.
                        return Convert.ToHexString(
                            System.Security.Cryptography.SHA256.HashData([
                                .. Enumerable
                                    .Range(y, height)
                                    .SelectMany(row => face.Pixels.Skip((row * face.Width + x) * 4).Take(width * 4)),
                            ])
                        );
                    })
                    .ToArray();
                // Two lit slits in a visor cannot say everything.
                Assert.InRange(cells.Distinct().Count(), fighter.Design.Face.VisorGlow == 0 ? cells.Length : 8, cells.Length);
            }
        );

    /// <summary>Bones under a face that do not run into each other make it look like melted wax, most of all when it looks down or shouts.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1.2f)]
    public void ChinsHaveNoDents(float shout)
    {
        // Applies after division by the fighter's scale, so one limit serves big and small heads.
        const float Deepest = .0045f;
        Assert.All(
            People.All,
            fighter =>
            {
                var (face, head) = (fighter.Model.Parts[(int)FigurePart.Face], fighter.Rig.BindPosition(Rig.Head));
                var jaw = face.Shapes.First(static shape => shape.Name == "Jaw.F").Ways;
                var scale = fighter.Design.Proportions.Height * fighter.Design.Proportions.Head;
                foreach (var nod in (int[])[-10, 0, 12, 24])
                {
                    var turn = Turn.Degrees(nod, 0, 0);
                    // Only the height of the turned mouth is kept. A nod of 24 degrees lowers it
                    // from .04 to .04 cos 24° - .05 sin 24°, about .016.
                    var mouth = Vector3.Transform(new Vector3(0, .04f, .05f), turn).Y * Vector3.UnitY;
                    // The jaw's offsets are in the units of the model, so they are added before
                    // the division by the scale. The head's bone is moved to the origin before the
                    // turn, which makes it the pivot of the nod.
                    var points = face.Positions.Select((at, i) => Vector3.Transform((at + jaw[i] * shout - head) / scale, turn) - mouth);
                    Assert.InRange(Dent(Outline([.. points], face.Indices)), 0, Deepest);
                }
            }
        );

        // As far as the face reaches from the mouth, from one side below it to the other.
        static Vector2[] Outline(Vector3[] points, IReadOnlyList<int> indices) =>
            [
                .. Enumerable
                    .Range(-18, 37)
                    .Select(step =>
                    {
                        // Zero degrees is straight down; the 37 steps cover -72 to 72 degrees.
                        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(4 * step));
                        var reach = 0f;
                        for (var i = 0; i < indices.Count; i++)
                        {
                            var (a, b) = (points[indices[i]], points[indices[i % 3 == 2 ? i - 2 : i + 1]]);
                            var (left, right) = (a.X * cos + a.Y * sin, b.X * cos + b.Y * sin);
                            // An edge counts when its ends lie on different sides of the line
                            // along this direction, or touch it: with .01 and -.03 it crosses a
                            // quarter of the way from `a` to `b`. An edge that lies on the line is
                            // left out, as it would divide 0 by 0. Crossings beyond the mouth give
                            // negative distances, which lose against the initial 0.
                            if (left * right <= 0 && left != right && Vector3.Lerp(a, b, left / (left - right)) is var edge)
                                reach = MathF.Max(reach, edge.X * sin - edge.Y * cos);
                        }
                        return new Vector2(sin, -cos) * reach;
                    }),
            ];

        // Lays a chord between two outline points and measures how far those between stand off it.
        // The outline runs counterclockwise, so the chord's normal points towards the mouth: a
        // hollow is positive, a bulge negative. `Math.Max` keeps the count for `Range` from going
        // negative; for the last of 37 points it would be 37 - 36 - 2 = -1.
        static float Dent(Vector2[] outline) =>
            (
                from i in Enumerable.Range(0, outline.Length)
                from k in Enumerable.Range(i + 2, Math.Max(0, outline.Length - i - 2))
                let line = Vector2.Normalize(outline[k] - outline[i])
                from between in outline[(i + 1)..k]
                select Vector2.Dot(between - outline[i], new Vector2(-line.Y, line.X))
            ).Max();
    }

    [Fact]
    public void DamagedFilesAreRefused()
    {
        var file = FigureFile.Write(Wren.Model);
        Assert.Throws<InvalidDataException>(() => FigureFile.Read(file.AsSpan(0, file.Length / 2)));
        Assert.Throws<InvalidDataException>(() => FigureFile.Read(MotionFile.Write([])));
        // Comes last, because it changes the array that the first check reads.
        file[4]++;
        Assert.Throws<InvalidDataException>(() => FigureFile.Read(file));
    }

    [Fact]
    public void StandingFeetStayWhereTheyAre()
    {
        // One buffer serves all poses: each sample copies both toes out of it before the next pose
        // overwrites it.
        var world = new Matrix4x4[Rig.Count];
        Assert.All(
            People.All,
            fighter =>
            {
                var idle = MotionLibrary.For(fighter.Design.Temper).First(m => m.Name == "Idle");
                var places = Enumerable
                    .Range(0, 20)
                    .Select(i =>
                    {
                        fighter.Rig.Pose(PoseSolver.Solve(fighter.Rig, idle.At(idle.Length * i / 20), out var hips), hips, world);
                        return (world[Side.Left.Toe].Translation, world[Side.Right.Toe].Translation);
                    })
                    .ToArray();
                // Compares with the first sample and not with the previous one, so a slow drift
                // adds up and is noticed.
                Assert.All(
                    places,
                    p =>
                        Assert.True(
                            (p.Item1 - places[0].Item1).Length() + (p.Item2 - places[0].Item2).Length() < .01f,
                            $"{fighter.Design.Name} slides"
                        )
                );
            }
        );
    }

    [Fact]
    public void BlowsArriveAtTheEnemyWithinFiveFrames()
    {
        using var world = new World();
        using var entered = world.Enter();
        var figure = Wren.Model.Build();
        var animator = figure.Add(new Animator());
        // Stays 0 until the blow lands; the loop below stops as soon as the event has set it.
        var arrived = 0f;
        animator.Event += e =>
        {
            if (e.Name == MotionBaker.BlowEvent)
                arrived = animator.NormalizedTime();
        };
        foreach (var clip in MotionFile.Read(MotionFile.Write(Wren.Bake())))
            animator.AddState(clip.Name, clip);
        var fist = figure.FindDeep("g_R_Hand")!.Transform;
        animator.Play("Attack1");
        var start = fist.Position.Z;
        var path = new List<float>();
        for (var i = 0; i < 20 && arrived == 0; i++)
        {
            world.Step(1 / 60f);
            path.Add(fist.Position.Z);
        }
        Assert.True(path[^1] > start + .25f, "the fist does not reach forwards");
        // From `[^6]` to `[^1]` are five steps, a twelfth of a second, so the path needs at least
        // six entries.
        Assert.True(path[^1] - path[^6] > .4f, "the fist is slow");
        Assert.Equal(Expression.Shout, figure.Get<Figure>()!.Expression);
    }

    [Fact]
    public void ScarfFollowsARunnerAndForgetsAJump()
    {
        using var world = new World();
        using var entered = world.Enter();
        var figure = Wren.Model.Build();
        // Nodes of a chain carry its index in `Chains`, so the first chain that hangs from the
        // chest is looked up instead of naming a fixed number.
        var tip = figure.FindDeep($"x_Chain{Wren.Model.Chains.ToList().FindIndex(c => c.Parent == Rig.Chest)}_6")!.Transform;
        for (var i = 0; i < 30; i++)
            world.Step(1 / 60f);
        var still = tip.Position;
        for (var i = 0; i < 20; i++)
        {
            figure.Transform.LocalPosition += new Vector3(0, 0, .08f);
            world.Step(1 / 60f);
        }
        // `still` was measured before the figure moved, so taking off the figure's position as
        // well leaves what the scarf lags behind. The run goes towards positive Z, which makes
        // trailing negative.
        var trailing = tip.Position - figure.Transform.Position - still;
        Assert.True(trailing.Z < -.08f, $"the scarf moved by {trailing}");
        // A link that kept its place in the world would now hang about 50 away, far beyond the
        // limit of 3.
        figure.Transform.LocalPosition += new Vector3(50, 0, 0);
        world.Step(1 / 60f);
        Assert.True((tip.Position - figure.Transform.Position).Length() < 3);
    }

    [Fact]
    public void PortraitsHaveAFighterAndNoGround()
    {
        var icon = Wren.Icon(64);
        Assert.Equal(0, icon.Pixels[3]);
        // Alpha is the last of four bytes per pixel. This is row 40, column 32, at byte 10371.
        Assert.Equal(255, icon.Pixels[(40 * 64 + 32) * 4 + 3]);
        Assert.NotEqual(icon.Pixels, Wren.Icon(64, Expression.Shout).Pixels);
    }

    /// <summary>Fighters go down in different ways.</summary>
    private static IEnumerable<string> Shared(IEnumerable<string> names) =>
        names.Where(static name => name is KnockOuts.Plain or KnockOuts.Flying || !Enum.GetNames<Ending>().Any(name.EndsWith));

    [Fact]
    public void EveryTemperHasEveryMotion() =>
        Assert.All(
            (Temper[])[Temper.Steady, Temper.Heavy, Temper.Elegant, Temper.Lively, Temper.Sly],
            temper =>
            {
                var names = MotionLibrary.For(temper).Select(m => m.Name).ToArray();
                Assert.Equal(names.Distinct(), names);
                // The order is compared as well as the names.
                Assert.Equal(Shared(MotionLibrary.For(Temper.Steady).Select(m => m.Name)), Shared(names));
                // One way to go down would be seen again and again.
                Assert.True(names.Count(static name => name.StartsWith(KnockOuts.Plain)) > 3);
            }
        );

    [Fact]
    public void NeighboursBeginTheirGreatArtsInDifferentWays()
    {
        var tempers = Cast.Playable.Select(member => Roster.Get(member.Name).Temper).ToArray();
        Assert.All(tempers, temper => Assert.NotSame(temper.Special, temper.Ultimate));
        // Pairs each fighter with the next in the order of `Cast.Playable`; the last is not paired
        // with the first.
        Assert.All(tempers.Zip(tempers.Skip(1)), pair => Assert.NotSame(pair.First.Special, pair.Second.Special));
        Assert.All(tempers.Zip(tempers.Skip(1)), pair => Assert.NotSame(pair.First.Ultimate, pair.Second.Ultimate));
        Assert.True(tempers.Select(temper => temper.Special).Distinct().Count() >= 8);
    }

    [Fact]
    public void EveryFighterStandsInTheirOwnWay() =>
        Assert.Distinct(Cast.Playable.Select(static member => Roster.Get(member.Name).Temper.Stance.Pose));

    [Fact]
    public void CamerasKeepTheFighterInThePicture()
    {
        using var world = new World();
        using var entered = world.Enter();
        var camera = new SceneObject("camera").Add(new Camera());
        Assert.All(
            CameraClip.Read(
                CameraClip.Write([
                    .. Roster.All.SelectMany(static fighter => CameraMotions.Bake(fighter.Temper, 1)).DistinctBy(static film => film.Name),
                ])
            ),
            clip =>
            {
                // Some films follow the opponent.
                var opponent = new Vector3(0, 0, 3.8f);
                var bound = clip.Bind(camera.Owner);
                for (var time = 0f; time < clip.Duration; time += .1f)
                {
                    bound.Apply(time, 1);
                    // Those who push against each other are seen in turn.
                    if (clip.Name == "ClashCamera" && IsSeen(camera.WorldToViewport(new Vector3(0, 1.5f, 1.25f))))
                        continue;
                    // Of a close face the chest may be out of the picture.
                    var (chest, head) = (camera.WorldToViewport(new Vector3(0, 1.1f, 0)), camera.WorldToViewport(new Vector3(0, 1.5f, 0)));
                    if (IsSeen(camera.WorldToViewport(opponent + new Vector3(0, 1.1f, 0))))
                        continue;
                    Assert.True(IsSeen(chest) || IsSeen(head), $"{clip.Name} loses its fighter at {time:0.0} s: {chest}, {head}");
                }
            }
        );

        // The picture spans 0 to 1 in both directions. A point may lie a little outside, as with X
        // at -.2, but has to be more than .5 in front of the camera.
        static bool IsSeen(Vector3 place) => place.Z > .5f && place.X is > -.25f and < 1.25f && place.Y is > -.3f and < 1.3f;
    }

    [Fact]
    public void StagesAreLightAndLeaveRoomToFight() =>
        Assert.All(
            StageDesign.All,
            design =>
            {
                var stage = StageModel.FromFile(design.ToModel().ToFile());
                Assert.InRange(stage.Ground.Indices.Length / 3, 500, 12000);
                // Onlookers have hands and faces. What lies behind the camera is left out of each picture.
                Assert.InRange(stage.Surroundings.Sum(static part => part.Indices.Length) / 3, 5000, 100_000);
                // A point is in the way between .45 and 3.4 high and less than 8 from the middle:
                // (6, 1, 5) is 7.8 away and fails, (6, 1, 6) is 8.5 away and passes.
                var all = stage.Ground.Positions.Concat(stage.Surroundings.SelectMany(static part => part.Positions)).ToArray();
                // Fighters and cameras move freely within the ring: the way from one to the other is free as well.
                var inTheWay = all.Where(p => p.Y is > .45f and < 3.4f && new Vector2(p.X, p.Z).Length() < 8).ToArray();
                // The message is put together even when nothing is in the way, so `First` would
                // throw on the empty array.
                Assert.True(
                    inTheWay.Length == 0,
                    $"{design.Name} has {inTheWay.Length} points in the camera's way, such as {inTheWay.FirstOrDefault()}"
                );
            }
        );
}
