/*
 * Checks how an Animator plays states, loops them, raises their events and mixes walking, and how
 * curves and camera films are read. Most tests add a Shift clip as a state, play it, move time on
 * with World.Step or Animator.Advance, and then read the object's position or the events heard.
 * Shift writes its time into X, so the position tells which moment is shown.
 */
using Vortan.Engine;
using Vortan.Engine.Animation;

namespace Vortan.Tests;

public sealed class AnimatorTests
{
    /// <summary>
    /// Without a place, X shows the time in the clip; with one, the clip holds that place, which
    /// lets mixed clips be told apart.
    /// </summary>
    private sealed class Shift(float seconds, Vector3? place = null) : Clip
    {
        public override float Duration => seconds;

        public override IBoundClip Bind(SceneObject root) => new Bound(root.Transform, place);

        private sealed class Bound(Transform target, Vector3? place) : IBoundClip
        {
            /// <summary>
            /// Moves from the present position by the weight: 1 replaces it, and less keeps a part
            /// of what was there before.
            /// </summary>
            public void Apply(float time, float weight) =>
                target.LocalPosition = Vector3.Lerp(target.LocalPosition, place ?? new Vector3(time, 0, 0), weight);
        }
    }

    [Fact]
    public void MissingAndFinishedStatesReadAsOver()
    {
        using var world = new World();
        var animator = new SceneObject("animated").Add(new Animator());
        Assert.True(animator.IsOver());
        animator.AddState("in", new Shift(1));
        animator.Play("in");
        Assert.False(animator.IsOver());
        // One step of .1 seconds now covers 9999.9 seconds of a clip that lasts 1. It must stop at
        // its end, so X reads exactly 1.
        animator.Speed = 99999;
        world.Step(.1f);
        Assert.True(animator.IsOver());
        Assert.Equal(1, animator.Transform.LocalPosition.X);
        animator.Play("unknown");
        Assert.True(animator.IsOver());
    }

    [Fact]
    public void LoopedEventsComeOnceARound()
    {
        using var world = new World();
        var count = 0;
        var animator = new SceneObject("animated").Add(new Animator());
        animator.AddState("loop", new Shift(1) { Loops = true, Events = [new ClipEvent(0, "start"), new ClipEvent(.5f, "step")] });
        animator.Event += e => count++;
        animator.Play("loop");
        for (var i = 0; i < 30; i++)
            world.Step(.1f);
        // Three seconds are three rounds of two events, so 6. Thirty steps of .1 don't add up
        // exactly, and an event at the edge of a round may fall on either side.
        Assert.InRange(count, 5, 7);
    }

    /// <summary>A blow jumps into the middle of a reaction: the face still has to change.</summary>
    [Fact]
    public void SettingsOfAnEventReachLateListeners()
    {
        using var world = new World();
        var events = new List<string>();
        var animator = new SceneObject("animated").Add(new Animator());
        // Only events with a third argument are settings. A start at .4 has passed "calm", "pain"
        // and "step": "pain" is the last setting among them and is still delivered, while "calm"
        // is outdated and "step" is no setting.
        ClipEvent[] all = [new(0, "calm", 1), new(.2f, "pain", 2), new(.3f, "step"), new(.5f, "calm again", 3)];
        animator.AddState("struck", new Shift(1) { Events = all });
        animator.Event += e => events.Add(e.Name);
        animator.CrossFade("struck", 0, startSeconds: .4f);
        // A body that has just been built cannot listen yet.
        Assert.Equal("pain", animator.LastSet()?.Name);
        // Goes from .4 to .6 and so passes "calm again" at .5.
        animator.Advance(.2f);
        Assert.Equal(["pain", "calm again"], events);
    }

    /// <summary>Plays a movement once, and then its loop for as long as the figure is shown.</summary>
    [Fact]
    public void TheBeginningOfALoopMayComeOnlyOnce()
    {
        using var world = new World();
        var events = new List<string>();
        var animator = new SceneObject("animated").Add(new Animator());
        animator.AddState(
            "loop",
            new Shift(1)
            {
                Loops = true,
                LoopsFrom = .5f,
                Events = [new ClipEvent(.25f, "up"), new ClipEvent(.75f, "hop")],
            }
        );
        animator.Event += e => events.Add(e.Name);
        animator.Play("loop");
        var lowest = 1f;
        // 32 steps of .125 are 4 seconds: one full round, then six of half a second from .5 to 1.
        // That gives "up" once and "hop" 1 + 6 = 7 times. The step is exact in binary, so no
        // rounding shifts an event.
        for (var i = 1; i <= 32; i++)
        {
            animator.Advance(.125f);
            // The fourth step reaches .5; from there on the time must never fall below the loop's
            // beginning.
            if (i >= 4)
                lowest = MathF.Min(lowest, animator.Transform.LocalPosition.X);
        }
        Assert.Equal(.5f, lowest, .001f);
        Assert.Equal(["up", .. Enumerable.Repeat("hop", 7)], events);
    }

    /// <summary>Each direction mixes standing and the two nearest gaits.</summary>
    [Theory]
    [InlineData(0, .75f, 0, 0), InlineData(1, .75f, 0, 1), InlineData(1, .5f, -1, 0), InlineData(1, 0, 1, 0), InlineData(1, 1, 1, 0)]
    [InlineData(.5f, .25f, 0, -.5f), InlineData(.5f, .875f, .25f, .25f), InlineData(1, -.125f, .5f, .5f)]
    public void WalkIsMixedOfItsGaits(float speed, float direction, float left, float front)
    {
        using var world = new World();
        var animator = new SceneObject("walker").Add(new Animator());
        // A start far from every gait shows up in the result if the mixture leaves any of the old
        // position.
        animator.Transform.LocalPosition = new(7, 7, 7);
        // After standing come the gaits for directions 0, .25, .5 and .75, and the circle closes
        // at 1. Direction .875 lies halfway between the last and the first, (.5, .5), and speed .5
        // mixes in half of standing: (.25, .25). Direction -.125 is the same point of the circle.
        animator.AddState(
            "Idle",
            new WalkClip(
                new Shift(2, Vector3.Zero),
                new Shift(.5f, Vector3.UnitX),
                new Shift(.5f, -Vector3.UnitZ),
                new Shift(.5f, -Vector3.UnitX),
                new Shift(.5f, Vector3.UnitZ)
            )
        );
        animator.SetFloat(WalkClip.Speed, speed);
        animator.SetFloat(WalkClip.Direction, direction);
        // No step follows, so Play itself must set the pose, and speed and direction have to be
        // set before it.
        animator.Play("Idle");
        Assert.True(Vector3.Distance(new(left, 0, front), animator.Transform.LocalPosition) < .001f, $"{animator.Transform.LocalPosition}");
    }

    /// <summary>
    /// Before the first key and after the last one, the curve keeps that key's value: -1 gives 0
    /// and 9 gives 1.
    /// </summary>
    [Theory]
    [InlineData(-1, 0), InlineData(0, 0), InlineData(.5, .5), InlineData(1, 1), InlineData(9, 1)]
    public void CurvesHoldTheirEnds(float time, float value) => Assert.Equal(value, Curve.Linear(0, 0, 1, 1).Evaluate(time), 4);

    /// <summary>
    /// A frame without near and far distances, as version 1 of the film format holds it.
    /// </summary>
    private readonly record struct EarlierFrame(Vector3 Position, Quaternion Rotation, float FieldOfView);

    [Fact]
    public void FilmsOfOlderServersSeeFromAsNearAsBefore()
    {
        const uint Film = 0x4D_41_43_4F;
        // Written by hand, since CameraClip.Write is used below for the present format. The calls
        // must keep the order in which CameraClip.Read takes the values.
        using var file = new PackedWriter(Film, version: 1);
        file.Number(1);
        file.Text("Film");
        file.Float(60);
        file.Vectors<EarlierFrame>([new(new(1, 2, 3), Quaternion.Identity, 42), new(new(4, 5, 6), Quaternion.Identity, 50)]);
        var read = CameraClip.Read(file.ToArray()).Single();
        // The file names no distances, so the reader has to supply .1 and 200 for both frames.
        Assert.Equal([(.1f, 200f), (.1f, 200f)], read.Frames.Select(static frame => (frame.Near, frame.Far)));
        Assert.Equal(50, read.Frames[^1].FieldOfView, .01f);
        // Written anew and read again, the frames must keep the distances that were supplied.
        Assert.Equal(read.Frames, CameraClip.Read(CameraClip.Write([read])).Single().Frames);
    }
}
