/*
 * Runs the engine's effects in a World and reads back what they leave behind: particle counts and
 * ages, mesh sizes, material values, trail times and pooled copies. Each test makes its own World
 * and enters it before it creates scene objects. Time passes through World.Step or an effect's own
 * Simulate, so a count of frames stands for a known time: 60 steps of 1/60 make one second. Steps
 * on one world add up, so later expectations in a test build on the earlier ones.
 */
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.Drawing.Effects;

namespace Vortan.Tests;

public class EffectTests
{
    [Fact]
    public void ParticlesFollowTheirClockAndEndWithTheLastOne()
    {
        using var world = new World();
        // The variable is called _ but is a real one: it holds what Enter returns until the test
        // ends, and is disposed before the world because locals go in reverse order.
        using var _ = world.Enter();
        var speed = 0f;
        var system = new SceneObject("sparks").Add(
            new ParticleSystem
            {
                Burst = 10,
                Life = .5f,
                Duration = .1f,
                Clock = () => world.Clock.Delta * speed,
            }
        );
        // Two seconds pass for the world, more than the .6 in which the burst would run out. With
        // speed at 0 the system's own clock yields 0, so nothing may age.
        for (var i = 0; i < 120; i++)
            world.Step(1 / 60f);
        Assert.Equal(10, system.Count); // its battle is paused

        speed = 1;
        // 20 frames are .33 seconds, within the particles' life of .5. The next 20 make it .67,
        // past duration and life together (.6).
        for (var i = 0; i < 20; i++)
            world.Step(1 / 60f);
        Assert.True(system.IsPlaying);
        for (var i = 0; i < 20; i++)
            world.Step(1 / 60f);
        Assert.False(system.IsPlaying);

        // Simulate takes its time as an argument and starts the ended system again. The array is
        // longer than the burst, so the count of 10 can't come from its length.
        system.Simulate(.2f);
        var particles = new Particle[20];
        Assert.Equal(10, system.GetParticles(particles));
        Assert.All(particles[..10], p => Assert.InRange(p.Age, .19f, .21f));
    }

    /// <summary>Hits are drawn in every fight: no shape may cost more triangles than the star.</summary>
    [Fact]
    public void EveryBurstIsAsCheapAsTheStar()
    {
        using var world = new World();
        using var _ = world.Enter();
        var camera = new SceneObject("camera").Add(new Camera());
        camera.Transform.LocalPosition = new Vector3(0, 0, -5);
        // Builds one burst of the shape at .1 seconds into a fresh mesh, so counts of different
        // shapes don't add up.
        int Cost(BurstShape shape)
        {
            var burst = new SceneObject("burst").Add(new HitBurst { Shape = shape });
            burst.Simulate(.1f);
            var mesh = new FreeMesh();
            burst.Build(mesh, camera);
            return mesh.Count;
        }
        // The floor of 100 catches a shape that builds next to nothing, which an upper bound alone
        // would let pass.
        Assert.All(Enum.GetValues<BurstShape>(), shape => Assert.InRange(Cost(shape), 100, Cost(BurstShape.Star)));
    }

    [Fact]
    public void SpectatorsCalmDownAfterWhatTheySaw()
    {
        using var world = new World();
        using var _ = world.Enter();
        var people = new Material("people");
        var crowd = new SceneObject("crowd").Add(new Spectators(people));
        // Continues from where the last call stopped, so the first three readings lie .1, 1 and 3
        // seconds after the cheers.
        float After(int frames)
        {
            for (var i = 0; i < frames; i++)
                world.Step(1 / 60f);
            return people.Float("_Cheer");
        }
        crowd.Cheer(1);
        crowd.Cheer(.3f); // a small blow takes nothing from a great one
        Assert.InRange(After(6), .85f, 1);
        Assert.InRange(After(54), .3f, .6f);
        Assert.Equal(0, After(120));
        crowd.Flinch(); // they duck first, and cheer when it is over
        // At .05 seconds the flinch still holds the cheer down. At .5 seconds the flinch must be
        // exactly 0 and the cheer up.
        Assert.InRange(After(3), 0, .3f);
        Assert.InRange(After(27), .6f, 1);
        Assert.Equal(0, people.Float("_Flinch"));
    }

    [Fact]
    public void FieldsMoveParticlesAroundTheirObject()
    {
        using var world = new World();
        using var _ = world.Enter();
        // Puts one resting particle a unit along x from its object, lets the field act for .1
        // seconds, and returns the particle relative to that object. The object stands at x = 10,
        // so a field that worked around the world's origin would give other numbers.
        Particle After(Space space, ParticleField field)
        {
            var owner = new SceneObject("field");
            owner.Transform.Position = new(10, 0, 0);
            var system = owner.Add(
                new ParticleSystem
                {
                    Burst = 1,
                    Life = 9,
                    StartSpeed = 0,
                    Radius = 0,
                    Space = space,
                }
            );
            owner.Add(field);
            // Simulating no time emits the burst without moving it, so there is a particle to
            // place.
            system.Simulate(0);
            var particle = new Particle[1];
            system.GetParticles(particle);
            particle[0].Position += Vector3.UnitX;
            system.SetParticles(particle);
            world.Step(.1f);
            system.GetParticles(particle);
            // In world space the position includes the object's 10, which is taken off here; in
            // the other case nothing is subtracted.
            return particle[0] with { Position = particle[0].Position - (space == Space.World ? owner.Transform.Position : default) };
        }

        foreach (var space in Enum.GetValues<Space>())
        {
            // Around y from +x goes towards -z, and inwards.
            var swirled = After(space, new ParticleField { vortex_enable = true, vortex_magnitude = 2 }).Velocity;
            // A magnitude of 2 over .1 seconds changes the velocity by .2 both along the swirl and
            // inwards. Rounding to three decimals keeps float noise out of the exact comparison.
            Assert.Equal((-.2f, 0f, -.2f), (MathF.Round(swirled.X, 3), MathF.Round(swirled.Y, 3), MathF.Round(swirled.Z, 3)));
            // Here the magnitude acts as a speed: 1 - 3 * .1 = .7.
            Assert.Equal(.7f, After(space, new ParticleField { radial_enable = true, radial_magnitude = -3 }).Position.X, .001f);
            // An axis of zero length can't be turned around, so y takes its place.
            Assert.Equal(
                Vector3.UnitY,
                After(space, new ParticleField { fix_rotation_axis_enable = true, fix_rotation_axis = default }).AxisOfRotation
            );
            var turned = After(
                space,
                new ParticleField
                {
                    drag_enable = true,
                    drag_attach_root_translate = true,
                    moving_direction_enable = true,
                }
            );
            var faces = Vector3.Transform(Vector3.UnitZ, Quaternion.CreateFromAxisAngle(turned.AxisOfRotation, turned.Rotation));
            // Normalizing a zero velocity gives NaN, and NaN is not greater than .99, so this also
            // demands that the particle moves.
            Assert.True(Vector3.Dot(faces, Vector3.Normalize(turned.Velocity)) > .99f);
        }
    }

    [Fact]
    public void TrailFadesWithItsLifeAndTakesItsObjectAlong()
    {
        using var world = new World();
        using var _ = world.Enter();
        var (owner, looping) = (new SceneObject("trail"), new SceneObject("looping"));
        var (trail, other) = (owner.Add(new Trail { Time = 1 }), looping.Add(new Trail { Time = 1 }));
        owner.Add(new TrailSupport { life_time = 1, life_fade_time = 5 });
        looping.Add(
            new TrailSupport
            {
                life_time = 1,
                life_fade_time = .5f,
                life_loop = true,
            }
        );
        for (var i = 0; i < 4; i++)
            world.Step(.125f);
        // After .5 seconds the first trail has half its life left. Its fade of 5 is longer than
        // its life of 1, and the value .5 shows that the fade is spread over the life; over 5
        // seconds it would be .1. The other's fade is just about to begin. Steps of .125 add up
        // exactly in binary, so floats can be compared without a tolerance.
        Assert.Equal((.5f, 1f), (trail.Time, other.Time));
        for (var i = 0; i < 6; i++)
            world.Step(.125f);
        // At 1.25 seconds the first object is gone with its trail, while the looping one is .25
        // into its second round and has its full time again.
        Assert.Equal((false, true, 1f), (owner.IsAlive, looping.IsAlive, other.Time));
    }

    [Fact]
    public void EndedCopiesServeTheSameOwnerAgain()
    {
        using var world = new World();
        using var _ = world.Enter();
        var template = new SceneObject("hit") { Active = false };
        template.Add(new HitBurst { Duration = .1f });
        var pool = new SceneObject("effects").Add(new TemplateInstanceGenerator<Effect>());
        var (goesOn, mayVanish) = (true, false);
        // The two callbacks read goesOn and mayVanish when the pool calls them, so the test steers
        // copies that already exist by changing those variables.
        SceneObject Spawn(object owner, SceneObject? parent = null) =>
            pool.GenerateTemplateInstance(
                template,
                owner,
                default,
                Quaternion.Identity,
                parent,
                onUpdate: (_, _) => goesOn,
                onWaitTerminate: (_, _) => mayVanish,
                customId: 7
            );

        static bool IsVisible(SceneObject copy) => copy.Get<HitBurst>()!.Enabled;

        var (first, other) = (Spawn("him"), Spawn("her"));
        pool.SetVisibilityByOwner("him", false);
        Assert.Equal((false, true), (IsVisible(first), IsVisible(other)));

        pool.SetVisibilityByOwner("him", true);

        // An effect may end slowly, and isn't given away until it has.
        pool.TerminateByCustomId(7, "him");
        world.Step(1 / 60f);
        Assert.True(first.Active);
        mayVanish = true;
        world.Step(1 / 60f);
        Assert.False(first.Active);
        // The ended copy stays reserved for its owner: another owner gets a different one, and the
        // same owner gets this one back.
        Assert.NotSame(first, Spawn("her"));
        Assert.Same(first, Spawn("him"));
        Assert.True(IsVisible(first));

        // A copy that went with its parent is replaced.
        goesOn = false;
        // mayVanish is still true, so a false from onUpdate ends and frees the copy within this
        // one step.
        world.Step(1 / 60f);
        var fighter = new SceneObject("fighter");
        Assert.Same(first, Spawn("him", fighter));
        fighter.Destroy();
        Assert.NotSame(first, Spawn("him"));
    }

    [Fact]
    public void LinesReachEveryCornerAndStandStillUntilTheyJump()
    {
        using var world = new World();
        using var _ = world.Enter();
        var camera = new SceneObject("camera").Add(new Camera());
        var lines = new SceneObject("lines").Add(
            new IntensiveLine
            {
                _data = new() { _radiusRand = .5f, _rebuildTime = .1f },
            }
        );
        lines.Transform.Position = new(1, 0, 5);
        world.Step(1 / 60f);

        var first = Build();
        Assert.Equal(40 * 3, first.Length);
        // The farther of the two upper corners of the view, at the depth of the lines. They stand
        // off the middle in x, so left and right differ, but not in y, so the lower corners would
        // give the same distances.
        var corner = new[] { 0, 1 }.Max(x =>
            Vector3.Distance(
                lines.Transform.Position,
                camera.ViewportToWorld(new(x, 1, Vector3.Distance(lines.Transform.Position, default)))
            )
        );
        // Three vertices make a line: the first is its inner tip, between .1 and .6 from the
        // middle because of the random .5, and the other two lie out at the corner's distance.
        for (var i = 0; i < first.Length; i++)
            Assert.InRange(
                Vector3.Distance(first[i], lines.Transform.Position),
                i % 3 == 0 ? .099f : corner - .001f,
                i % 3 == 0 ? .601f : corner + .001f
            );

        world.Step(1 / 60f);
        Assert.Equal(first, Build());
        // With these six frames .117 seconds have passed since the first build, more than the
        // rebuild time of .1; after one frame it was .017.
        for (var i = 0; i < 6; i++)
            world.Step(1 / 60f);
        Assert.NotEqual(first, Build());

        Vector3[] Build()
        {
            var mesh = new FreeMesh();
            lines.Build(mesh, camera);
            return [.. mesh.Vertices.ToArray().Select(v => v.Position)];
        }
    }
}
