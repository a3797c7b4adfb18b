/*
 * Checks the engine's scene objects, components, routines, transforms, rectangles and touch input
 * without a window or a real clock. Tests that build objects first enter the world, because new
 * SceneObject takes no world and has to find the current one. Time then passes only through Step
 * or StepUntil, so the lengths given there decide what a routine or hook has seen. xUnit builds a
 * new instance for each test, so no world is shared, and Dispose ends it after the scope from
 * Enter has closed.
 */
using System.Collections;
using Vortan.Engine;
using Vortan.Engine.Input;

namespace Vortan.Tests;

public sealed class WorldTests : IDisposable
{
    private readonly World world = new();

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Writes down its hooks in the order they are called, so one list shows both a missing call
    /// and one too many.
    /// </summary>
    private sealed class Recorder : Component
    {
        public List<string> Seen = [];
        /// <summary>
        /// Gives the clone test a reference from one component to another within the same tree.
        /// </summary>
        public Recorder? Friend;
        public event Action? Called;

        public void Call() => Called?.Invoke();

        protected override void OnEnable() => Seen.Add("enable");

        protected override void OnStart() => Seen.Add("start");

        protected override void OnUpdate() => Seen.Add("update");

        protected override void OnDisable() => Seen.Add("disable");

        protected override void OnDestroy() => Seen.Add("destroy");
    }

    [Fact]
    public void HooksFollowTheLifeOfTheObject()
    {
        using var _ = world.Enter();
        var parent = new SceneObject("parent");
        var recorder = new SceneObject("child", parent).Add(new Recorder());
        world.Step(.1f);
        // Only the parent is switched, so the child's recorder has to hear of it through the tree.
        // The step that follows must add no second "update".
        parent.Active = false;
        world.Step(.1f);
        // Switching on again gives a second "enable" but no second "start". Destroying an active
        // object then gives "disable" before "destroy".
        parent.Active = true;
        parent.Destroy();
        Assert.False(recorder.Exists());
        world.Step(.1f);
        Assert.Equal(["enable", "start", "update", "disable", "enable", "disable", "destroy"], recorder.Seen);
        Assert.Empty(world.Scenes.Active.Roots);
    }

    [Fact]
    public void RoutineStepsAtOnceNestsAndWaits()
    {
        using var _ = world.Enter();
        var owner = new SceneObject("owner").Add(new Recorder());
        var seen = new List<string>();
        IEnumerator Inner()
        {
            seen.Add("inner");
            yield return Wait.Seconds(.25f);
            seen.Add("waited");
        }
        IEnumerator Outer()
        {
            seen.Add("first");
            yield return null;
            yield return Inner();
            seen.Add("last");
        }

        // Run goes to the first yield before it returns, so "first" is there without a step.
        var routine = owner.Run(Outer());
        Assert.Equal(["first"], seen);
        world.Step(.1f);
        // The first step resumes the outer routine and starts the inner one, whose wait of .25
        // begins there. This step brings it to .2, which is too little; the next makes .3, and
        // both routines finish in it.
        world.Step(.2f);
        Assert.Equal(["first", "inner"], seen);
        world.Step(.1f);
        Assert.Equal(["first", "inner", "waited", "last"], seen);
        Assert.True(routine.IsDone);
    }

    [Fact]
    public void AFailingRoutineEndsAloneAndCompletesItsWaiters()
    {
        using var _ = world.Enter();
        var owner = new SceneObject("owner").Add(new Recorder());
        IEnumerator Fails()
        {
            // The yield puts the throw into a later step, so Run returns normally and the second
            // routine can begin to wait while this one is still going.
            yield return null;
            throw new InvalidOperationException("broken");
        }
        var failing = owner.Run(Fails());
        var reached = false;
        IEnumerator Waits()
        {
            yield return failing;
            reached = true;
        }
        owner.Run(Waits());
        Assert.True(world.StepUntil(() => reached, 10));
        Assert.NotNull(failing.Error);
    }

    [Fact]
    public void SwitchingTheObjectOffEndsItsRoutines()
    {
        using var _ = world.Enter();
        var owner = new SceneObject("owner").Add(new Recorder());
        var ended = false;
        IEnumerator Endless()
        {
            try
            {
                while (true)
                    yield return null;
            }
            finally
            {
                // The loop has no exit, so this is reached only when the engine disposes of the
                // enumerator.
                ended = true;
            }
        }
        owner.Run(Endless());
        // Disabling the component alone leaves its routine running. Switching off the object that
        // owns it ends the routine at once, without a step.
        owner.Enabled = false;
        world.Step(.1f);
        Assert.False(ended);
        owner.Owner.Active = false;
        Assert.True(ended);
    }

    [Fact]
    public void ACloneRefersToItsOwnPartsAndHandlers()
    {
        using var _ = world.Enter();
        var root = new SceneObject("model");
        var first = root.Add(new Recorder());
        var second = new SceneObject("part", root).Add(new Recorder { Friend = first });
        // The handler holds second in its closure. In the clone it has to point to the copied
        // part, whose Seen must be a list of its own, or the call would show up in the original.
        first.Called += () => second.Seen.Add("called");

        var copy = root.Clone().Get<Recorder>()!;
        copy.Call();
        var part = copy.Owner.Find("part")!.Get<Recorder>()!;
        Assert.Same(copy, part.Friend);
        Assert.Contains("called", part.Seen);
        Assert.DoesNotContain("called", second.Seen);
    }

    [Fact]
    public void WorldPlacesFollowTheParents()
    {
        using var _ = world.Enter();
        var parent = new SceneObject("parent");
        var child = new SceneObject("child", parent);
        child.Transform.LocalPosition = new Vector3(0, 0, 2);
        Assert.Equal(2, child.Transform.Position.Z, 4);
        // The child lies 2 ahead along Z. Once the parent looks along X, the same local position
        // puts it at X = 2 in the world.
        parent.Transform.LookAt(Vector3.UnitX);
        Assert.Equal(2, child.Transform.Position.X, 4);
        child.SetParent(null, keepWorld: true);
        Assert.Equal(2, child.Transform.Position.X, 4);
    }

    [Fact]
    public void ARotationKnowsItsAngles()
    {
        var angles = new Vector3(20, -130, 75);
        // Different angles can describe one rotation, so this asks for the same three back, with
        // -130 rather than 230.
        var again = Turn.Angles(Turn.Degrees(angles.X, angles.Y, angles.Z));
        Assert.True(Vector3.Distance(angles, again) < .01f, $"{again}");
    }

    [Fact]
    public void RectanglesFollowAnchorsAndParentSize()
    {
        using var _ = world.Enter();
        var parent = new SceneObject("parent", null, new RectTransform { SizeDelta = new(1000, 500) });
        var child = new SceneObject("child", parent, new RectTransform());
        // The margins leave 1000 - 100 - 300 = 600 by 500 - 50 - 150 = 300. The middle moves by
        // (100 - 300) / 2 = -100 across and (150 - 50) / 2 = 50 up.
        child.Rect.Stretch(left: 100, right: 300, top: 50, bottom: 150);
        Assert.Equal(new Vector2(600, 300), child.Rect.Size);
        Assert.Equal(new Vector3(-100, 50, 0), child.Rect.Position);
        parent.Rect.SizeDelta = new(2000, 500);
        Assert.Equal(new Vector2(1600, 300), child.Rect.Size);
    }

    [Fact]
    public void ATapWithinOneFrameBeginsAndEnds()
    {
        var input = new InputQueue();
        input.Touch(0, TouchPhase.Began, new(10, 10));
        input.Touch(0, TouchPhase.Moved, new(12, 10));
        input.Touch(0, TouchPhase.Ended, new(12, 10));
        var phases = new List<TouchPhase>();
        // Phases are gathered over several frames, so a repeated or late one would be found too.
        // The move between them must not appear as a phase of its own.
        for (var i = 0; i < 5; i++)
        {
            input.NextFrame();
            phases.AddRange(input.Touches.Select(t => t.Phase));
        }
        Assert.Equal([TouchPhase.Began, TouchPhase.Ended], phases);
    }
}
