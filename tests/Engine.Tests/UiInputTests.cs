using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Input;
using Vortan.Engine.UI;

namespace Vortan.Tests;

public sealed class UiInputTests : IDisposable
{
    private readonly World world = new();
    private readonly SceneObject root;
    private readonly InputQueue input;

    public UiInputTests()
    {
        new SceneObject("input").Add(new PointerInput());
        root = new SceneObject("canvas", null, new RectTransform());
        root.Add(new Canvas()).Prepare(new(1080, 1920));
        input = InputQueue.Of(world);
        input.ScreenSize = new(1080, 1920);
    }

    public void Dispose() => world.Dispose();

    private sealed class Pressable : Component, IPressHandler
    {
        public readonly List<string> Seen = [];
        public void OnPointerDown(PointerEvent pointer) => Seen.Add("down");
        public void OnPointerUp(PointerEvent pointer) => Seen.Add("up");
        public void OnPointerExit(PointerEvent pointer) => Seen.Add("exit");
        public void OnPointerClick(PointerEvent pointer) => Seen.Add("click");
    }

    private Pressable Target(float x, float y, SceneObject? parent = null)
    {
        var target = new SceneObject("target", parent ?? root, new RectTransform());
        target.Rect.AnchoredPosition = new(x, y);
        target.Add(new TouchArea());
        return target.Add(new Pressable());
    }

    /// <summary>A finger's way in canvas units, a step each frame.</summary>
    private void Drag(params Vector2[] way)
    {
        for (var i = 0; i <= way.Length; i++)
        {
            var phase = i == 0 ? TouchPhase.Began : i == way.Length ? TouchPhase.Ended : TouchPhase.Moved;
            input.Touch(0, phase, way[Math.Min(i, way.Length - 1)] + new Vector2(540, 960));
            Step();
        }
    }

    private void Step() { input.NextFrame(); world.Step(1 / 60f); }

    [Fact]
    public void TheTopmostTargetIsClicked()
    {
        var below = Target(0, 0);
        var above = Target(20, 0);
        Drag(new Vector2(10, 0));
        Assert.Equal(["down", "up", "click"], above.Seen);
        Assert.Empty(below.Seen);
    }

    [Fact]
    public void ABlockedGroupLetsTouchesThrough()
    {
        var below = Target(0, 0);
        var group = new SceneObject("group", root, new RectTransform());
        group.Add(new CanvasGroup { BlocksTouches = false });
        Target(0, 0, group);
        Drag(Vector2.Zero);
        Assert.Contains("click", below.Seen);
    }

    [Fact]
    public void AListTakesTheFingerFromItsButtonAndGlidesOn()
    {
        var window = new SceneObject("window", root, new RectTransform { SizeDelta = new(400, 400) });
        var content = new SceneObject("content", window, new RectTransform { AnchorMin = new(.5f, 1), AnchorMax = new(.5f, 1), Pivot = new(.5f, 1), SizeDelta = new(400, 2000) });
        var list = window.Add(new ScrollView { Content = content.Rect });
        var button = Target(0, 0, content);
        button.Owner.Rect.AnchoredPosition = new(0, 800);

        Drag(new(0, 0), new(0, 30), new(0, 60), new(0, 90));
        Assert.Equal(["down", "exit", "up"], button.Seen);
        var released = list.Offset.Y;
        Assert.InRange(released, 60, 130);
        for (var i = 0; i < 30; i++) Step();
        Assert.True(list.Offset.Y > released + 50);
        list.Offset = new(0, -200);
        for (var i = 0; i < 60; i++) Step();
        Assert.Equal(0, list.Offset.Y);
    }

    [Fact]
    public void KeysReachEveryButton()
    {
        var (left, right) = (Target(-200, 0), Target(200, 0));
        foreach (var key in new[] { Key.Up, Key.Right, Key.Enter })
        {
            input.PressKey(key);
            Step();
            input.ReleaseKey(key);
            Step();
        }
        Assert.Contains("click", right.Seen);
        Assert.Empty(left.Seen);
    }

    [Fact]
    public void ChainsRunOneAfterAnother()
    {
        var box = new SceneObject("box", root, new RectTransform());
        var animator = box.Add(new Animator());
        animator.AddState("in", Move.Fade(0, 1, .2f).With(Move.Scale(.5f, 1, .2f, Eases.Linear)).Then(Move.Slide(default, new(100, 0), .2f, Eases.Linear)));
        animator.Play("in");
        Assert.Equal(0, box.Get<CanvasGroup>()!.Alpha);
        animator.Advance(.1f);
        Assert.Equal(.75f, box.Transform.LocalScale.X, 3);
        animator.Advance(.2f);
        Assert.Equal(50, box.Rect.AnchoredPosition.X, 1);
        animator.Advance(1);
        Assert.True(animator.IsOver());
        Assert.Equal(100, box.Rect.AnchoredPosition.X, 3);
    }

    [Fact]
    public void TypingFillsAFieldUpToItsLimit()
    {
        var field = new SceneObject("field", root, new RectTransform());
        field.Add(new TouchArea());
        var label = new SceneObject("label", field, new RectTransform()).Add(new Engine.Text.Text { Style = new(30) });
        var input = field.Add(new InputField { Label = label, MostCharacters = 4 });
        Drag(Vector2.Zero);
        this.input.Type("Wren!");
        Step();
        this.input.PressKey(Key.Backspace);
        Step();
        Assert.Equal("Wre", input.Text);
        Assert.Equal("Wre", label.Content);
    }
}
