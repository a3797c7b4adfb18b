/*
 * Draws in a hidden window and reports what pictures cost: a thousand moving objects, ten thousand
 * quads, a fight of two. Run opens one host at full size and one fifteen times smaller, closes
 * both, and then has SpriteGame draw the same quads with MonoGame, laid out by the shared PlaceOf.
 * Processor gives processor time per picture, Median elapsed time and Allocated bytes per call;
 * each warms its work up before it measures.
 */
using System.Diagnostics;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using Vortan.Desktop;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Engine.UI;
using Vortan.Tour;
using Texture = Vortan.Engine.Drawing.Texture;
using Vector2 = System.Numerics.Vector2;
using Vector3 = System.Numerics.Vector3;

namespace Vortan.Bench;

/// <summary>Pictures per second: quads beside a well-known sprite batch, moving objects, two fighters.</summary>
public static class DrawingBench
{
    private const int Quads = 10_000,
        Width = 540,
        Height = 960;

    /// <summary>What slow machines draw.</summary>
    private const int LightRows = 720,
        MiddleRows = 800;

    // Without a graphics card nearly all time goes into filling pixels, which is the same work for both. In a
    // picture so small that each quad is one pixel, the rest remains: what it costs to make and send the quads.
    private const int Small = 15;

    public static void Run(bool quick)
    {
        var frames = quick ? 60 : 400;
        double filled,
            sent;
        using (var host = new GameHost(new Options { Profile = "bench", Size = (Width, Height) }, isHidden: true))
        {
            MoveObjects(host.World, frames);
            (filled, var calls) = DrawQuads(host, frames);
            Console.WriteLine($"drawing.quads {filled:0.00} ms");
            Console.WriteLine($"drawing.quads.calls {calls} calls");
            DrawFighters(host, frames);
        }
        // 540 by 960 becomes 36 by 64 here, while the canvas keeps its reference size, so a quad
        // of 16 units covers about one pixel.
        using (var host = new GameHost(new Options { Profile = "bench", Size = (Width / Small, Height / Small) }, isHidden: true))
            (sent, _) = DrawQuads(host, frames);
        Console.WriteLine($"drawing.quads.sent {sent:0.00} ms");
        // Two libraries cannot share a thread's OpenGL context, so ours is closed first.
        Compare("drawing.quads.monogame", filled, 1);
        Compare("drawing.quads.sent.monogame", sent, Small);

        // A ratio above 1 means that ours took longer: 3 ms against 2 ms gives 1.50. Nothing is
        // printed here when the other library gave no time.
        void Compare(string name, double ours, int part)
        {
            if (DrawQuadsWithMonoGame(frames, part) is { } yardstick)
                Console.WriteLine($"{name} {yardstick:0.00} ms ratio {ours / yardstick:0.00}");
        }
    }

    private static void MoveObjects(World world, int frames)
    {
        using var _ = world.Enter();
        var root = new SceneObject("moving");
        for (var i = 0; i < 1000; i++)
            new SceneObject($"{i}", root).Add(new Mover());
        var time = Median(frames, () => world.Step(1 / 60f));
        Console.WriteLine($"scene.1000-moving {time:0.000} ms");
        Console.WriteLine($"scene.1000-moving.allocated {Allocated(() => world.Step(1 / 60f))} bytes/frame");
        root.Destroy();
        world.Step(1 / 60f);
    }

    private sealed class Mover : Component
    {
        protected override void OnUpdate()
        {
            Transform.LocalPosition += new Vector3(.01f, 0, 0);
            // Reading the position after each change makes the mover pay for that too, and the sum
            // gives the read a use.
            sum += Transform.Position.X;
        }

        private float sum;
    }

    private static (double Milliseconds, int Calls) DrawQuads(GameHost host, int frames)
    {
        using var _ = host.World.Enter();
        var canvas = new SceneObject("canvas", null, new RectTransform()).Add(new Canvas { Reference = new(Width, Height) });
        var quads = new SceneObject("quads", canvas.Owner, new RectTransform()).Add(new ManyQuads());
        var time = Processor(
            frames,
            () =>
            {
                // Each round moves the quads, so that their mesh is built again, and ends with
                // Finish, so that the drawing counts in the round that asked for it.
                quads.Move();
                host.Frame(1 / 60f);
                host.Renderer.Finish();
            }
        );
        // Read before the canvas is destroyed, while the last picture is still one with the quads.
        var calls = host.Renderer.Statistics.DrawCalls;
        canvas.Owner.Destroy();
        host.Frame(1 / 60f);
        return (time, calls);
    }

    private sealed class ManyQuads : Graphic
    {
        /// <summary>
        /// 1024 bytes are 16 by 16 pixels of four bytes. All are 200, so the order of the channels
        /// makes no difference.
        /// </summary>
        private readonly Texture texture = new("square", 16, 16, [.. Enumerable.Repeat((byte)200, 1024)]);
        private int step;

        public void Move()
        {
            // The step changes the places, and marking the mesh is what brings Build back to use
            // them.
            step++;
            MarkMesh();
        }

        protected override void Build(UiMesh mesh, Box area, AtlasSet atlas)
        {
            var place = atlas.Place(texture);
            for (var i = 0; i < Quads; i++)
            {
                var at = PlaceOf(i, step);
                // PlaceOf counts from the upper left corner downwards, the box from the centre
                // upwards. Quad 1 at step 0 lies at (37, 53), so its corner is 37 - 270 = -233
                // across and 480 - 53 - 16 = 411 up.
                mesh.Quad(place.Texture, new Box(at.X - Width / 2f, Height / 2f - at.Y - 16, 16, 16), place.Uv, uint.MaxValue);
            }
        }
    }

    /// <summary>
    /// Spreads the quads and shifts them with each step. The remainders leave 16 free at the far
    /// edges, so no quad sticks out: quad 100 at step 1 gets 3701 % 524 = 33 and 5302 % 944 = 582.
    /// Both libraries have to use it, or their pictures would differ.
    /// </summary>
    private static Vector2 PlaceOf(int i, int step) => new((i * 37 + step) % (Width - 16), (i * 53 + step * 2) % (Height - 16));

    /// <summary>Null where the other library cannot open its window.</summary>
    private static double? DrawQuadsWithMonoGame(int frames, int part)
    {
        try
        {
            using var game = new SpriteGame(part);
            // The first frame brings LoadContent, which makes the batch, square and target that
            // DrawOnce takes for granted.
            game.RunOneFrame();
            return Processor(frames, game.DrawOnce);
        }
        catch (Exception error)
        {
            Console.WriteLine($"# no yardstick: {error.Message.Split('\n')[0]}");
            return null;
        }
    }

    private sealed class SpriteGame : Microsoft.Xna.Framework.Game
    {
        private readonly Microsoft.Xna.Framework.Color[] pixel = new Microsoft.Xna.Framework.Color[1];
        private SpriteBatch? batch;
        private Texture2D? square;
        private RenderTarget2D? target;
        private readonly int part;
        private int step;

        public SpriteGame(int part)
        {
            this.part = part;
            new GraphicsDeviceManager(this) { SynchronizeWithVerticalRetrace = false }.ApplyChanges();
        }

        protected override void LoadContent()
        {
            batch = new SpriteBatch(GraphicsDevice);
            square = new Texture2D(GraphicsDevice, 16, 16);
            square.SetData(Enumerable.Repeat((byte)200, 1024).ToArray());
            // An unseen window keeps its first size and would cut off half of the quads.
            target = new RenderTarget2D(GraphicsDevice, Width / part, Height / part);
        }

        public void DrawOnce()
        {
            step++;
            GraphicsDevice.SetRenderTarget(target);
            GraphicsDevice.Clear(Microsoft.Xna.Framework.Color.Black);
            // Shrinks places and quads by the same factor as the target, so one layout serves both
            // sizes.
            batch!.Begin(transformMatrix: Matrix.CreateScale(1f / part));
            for (var i = 0; i < Quads; i++)
            {
                var at = PlaceOf(i, step);
                batch.Draw(square, new Microsoft.Xna.Framework.Vector2(at.X, at.Y), Microsoft.Xna.Framework.Color.White);
            }
            batch.End();
            GraphicsDevice.SetRenderTarget(null);
            // Reading one pixel back makes the processor wait until the picture is drawn. It is
            // the counterpart of Finish in DrawQuads.
            target!.GetData(0, new Rectangle(0, 0, 1, 1), pixel, 0, 1);
        }
    }

    private static void DrawFighters(GameHost host, int frames)
    {
        var fight = new TestFight(host.World, "Wren", "Bram");
        fight.Attacker.Play("Attack1");
        // Goes twenty frames, a third of a second, into the attack before anything is measured.
        for (var i = 0; i < 20; i++)
            host.Frame(1 / 60f);
        void Draw()
        {
            host.Frame(1 / 60f);
            host.Renderer.Finish();
        }
        var whole = Processor(frames, Draw);
        Console.WriteLine($"drawing.two-fighters {whole:0.0} ms");
        // Smooth edges cost the whole less a run without them: 12 ms and 9 ms print 3.0 ms. They
        // go back on before the runs that follow.
        host.Renderer.HasSmoothEdges = false;
        Console.WriteLine($"drawing.two-fighters.edges {whole - Processor(frames, Draw):0.0} ms");
        host.Renderer.HasSmoothEdges = true;
        var view = SceneView.Of(host.World);
        // Each limit holds for the run after it. int.MaxValue lifts it again, so the allocation
        // figures come from full pictures.
        view.MostRows = LightRows;
        Console.WriteLine($"drawing.two-fighters.light {Processor(frames, Draw):0.0} ms");
        view.MostRows = MiddleRows;
        Console.WriteLine($"drawing.two-fighters.middle {Processor(frames, Draw):0.0} ms");
        view.MostRows = int.MaxValue;
        Console.WriteLine(
            $"drawing.two-fighters.allocated {Allocated(() => host.Frame(1 / 60f))} bytes/frame, {Allocated(() => host.World.Step(1 / 60f))} of them by its step"
        );
        var (steps, pictures) = (Median(frames, () => host.World.Step(1 / 60f)), host.Renderer.Statistics);
        Console.WriteLine($"drawing.two-fighters.step {steps:0.0} ms");
        Console.WriteLine($"drawing.two-fighters.calls {pictures.DrawCalls} calls");
        fight.End();
    }

    /// <summary>
    /// The first call goes uncounted, as it may make things that stay. Counts this thread's bytes
    /// and drops the fraction: 1990 bytes over 20 frames give 99.
    /// </summary>
    private static long Allocated(Action frame)
    {
        const int Frames = 20;
        frame();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Frames; i++)
            frame();
        return (GC.GetAllocatedBytesForCurrentThread() - before) / Frames;
    }

    /// <summary>Milliseconds of all cores together, which other programs on a busy machine change little. Drawing in software uses many.</summary>
    private static double Processor(int rounds, Action work)
    {
        // The compiler and the opening game, which makes its song, work beside the first pictures. Their time would count.
        const int Before = 150;
        for (var i = 0; i < Before; i++)
            work();
        // Waits until the whole process uses no more than 5 ms of processor time during a pause of
        // 100 ms. The first comparison is with zero, so that a first reading is taken.
        for (var used = TimeSpan.Zero; Environment.CpuUsage.TotalTime - used > TimeSpan.FromMilliseconds(5); Thread.Sleep(100))
            used = Environment.CpuUsage.TotalTime;
        // This reading adds up all threads: two cores busy for 3 ms each make 6 ms, even if only 3
        // ms went by.
        var start = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < rounds; i++)
            work();
        return (Environment.CpuUsage.TotalTime - start).TotalMilliseconds / rounds;
    }

    /// <summary>
    /// Takes the middle of the sorted elapsed times: index 200 of 400. A few rounds held up by
    /// other programs hardly move it, while they would raise an average. Needs at least one round.
    /// </summary>
    private static double Median(int rounds, Action work)
    {
        for (var i = 0; i < 5; i++)
            work();
        var times = new double[rounds];
        for (var i = 0; i < rounds; i++)
        {
            var start = Stopwatch.GetTimestamp();
            work();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Array.Sort(times);
        return times[rounds / 2];
    }
}
