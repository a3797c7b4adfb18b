using Vortan.Engine;
using Vortan.Engine.Animation;

namespace Vortan.Tests;

public sealed class AnimatorTests
{
    private sealed class Shift(float seconds) : Clip
    {
        public override float Duration => seconds;
        public override IBoundClip Bind(SceneObject root) => new Bound(root.Transform);
        private sealed class Bound(Transform target) : IBoundClip
        {
            public void Apply(float time, float weight) => target.LocalPosition = Vector3.Lerp(target.LocalPosition, new Vector3(time, 0, 0), weight);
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
        for (var i = 0; i < 30; i++) world.Step(.1f);
        Assert.InRange(count, 5, 7);
    }

    [Theory]
    [InlineData(-1, 0), InlineData(0, 0), InlineData(.5, .5), InlineData(1, 1), InlineData(9, 1)]
    public void CurvesHoldTheirEnds(float time, float value) => Assert.Equal(value, Curve.Linear(0, 0, 1, 1).Evaluate(time), 4);
}
