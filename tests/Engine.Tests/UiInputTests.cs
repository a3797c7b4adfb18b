/*
 * Drives the UI as a player would, with touches, keys, typed text and gamepad strokes, and checks
 * what was pressed, scrolled, marked or written. Input goes into the InputQueue, and Step makes it
 * the current frame's input and then runs the world for 1/60 second. The helpers Keys, Drag, Write
 * and Wait are built on Step. Targets record the pointer events they get, and the PointerInput
 * service tells which object has the focus. Canvas and screen are both 1080 by 1920, so canvas
 * units equal pixels, with the origin in the middle and y upwards.
 */
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Input;
using Vortan.Engine.UI;

namespace Vortan.Tests;

/// <summary>
/// xUnit makes a new instance for each test and each row of a theory, so no focus, queue or object
/// is carried over.
/// </summary>
public sealed class UiInputTests : IDisposable
{
    private readonly World world = new();
    private readonly SceneObject root;
    private readonly InputQueue input;

    public UiInputTests()
    {
        new SceneObject("input").Add(new PointerInput());
        root = new SceneObject("canvas", null, new RectTransform());
        // Prepare gives the canvas its size by hand. It must match ScreenSize below, or touches
        // would land beside their targets.
        root.Add(new Canvas()).Prepare(new(1080, 1920));
        input = InputQueue.Of(world);
        input.ScreenSize = new(1080, 1920);
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Notes pointer events in the order of their arrival, so a test can tell a full click (down,
    /// up, click) from a press that was taken away (down, exit, up).
    /// </summary>
    private sealed class Pressable : Component, IPressHandler
    {
        public readonly List<string> Seen = [];

        public bool LeadsNowhere { get; set; }

        public void OnPointerDown(PointerEvent pointer) => Seen.Add("down");

        public void OnPointerUp(PointerEvent pointer) => Seen.Add("up");

        public void OnPointerExit(PointerEvent pointer) => Seen.Add("exit");

        public void OnPointerClick(PointerEvent pointer) => Seen.Add("click");
    }

    private sealed class Tabs : Component, IChoice
    {
        public SceneObject? Chosen { get; set; }
    }

    /// <summary>
    /// x and y count from the parent's middle. The size stays at the default unless a test sets it,
    /// and targets added later lie above earlier ones.
    /// </summary>
    private Pressable Target(float x, float y, SceneObject? parent = null)
    {
        var target = new SceneObject("target", parent ?? root, new RectTransform());
        target.Rect.AnchoredPosition = new(x, y);
        target.Add(new TouchArea());
        return target.Add(new Pressable());
    }

    /// <summary>
    /// A window of 400 by 400 in the middle of the canvas, with content that hangs from its upper
    /// edge. Offset.Y grows as the content moves up and ends at length - 400, so 1600 for 2000. In
    /// content of that length a child at y = 900 lies 100 below the top, which is y = 100 on the
    /// canvas.
    /// </summary>
    private (ScrollView List, SceneObject Content) List(float length)
    {
        var window = new SceneObject("window", root, new RectTransform { SizeDelta = new(400, 400) });
        window.Add(new TouchArea());
        window.Add(new RectMask());
        var content = new SceneObject(
            "content",
            window,
            new RectTransform
            {
                AnchorMin = new(.5f, 1),
                AnchorMax = new(.5f, 1),
                Pivot = new(.5f, 1),
                SizeDelta = new(400, length),
            }
        );
        return (window.Add(new ScrollView { Content = content.Rect }), content);
    }

    /// <summary>
    /// Each key takes two frames, one down and one up, so a list that glides gets little time
    /// between keys. Tests that need it at rest step on by themselves.
    /// </summary>
    private void Keys(params Key[] keys)
    {
        foreach (var key in keys)
        {
            input.PressKey(key);
            Step();
            input.ReleaseKey(key);
            Step();
        }
    }

    /// <summary>A finger's way in canvas units, a step each frame.</summary>
    private void Drag(params Vector2[] way)
    {
        // Runs one step past the last point, where the finger lifts without moving. A single point
        // is therefore a tap: began and ended at one place.
        for (var i = 0; i <= way.Length; i++)
        {
            var phase =
                i == 0 ? TouchPhase.Began
                : i == way.Length ? TouchPhase.Ended
                : TouchPhase.Moved;
            // Points count from the canvas's middle, touches from the screen's corner.
            input.Touch(0, phase, way[Math.Min(i, way.Length - 1)] + new Vector2(540, 960));
            Step();
        }
    }

    private void Step()
    {
        // The queue must advance first, or the world would run with the input of the frame before.
        input.NextFrame();
        world.Step(1 / 60f);
    }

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
        // This target lies above the other and would take the tap if its group blocked touches.
        Target(0, 0, group);
        Drag(Vector2.Zero);
        Assert.Contains("click", below.Seen);
    }

    [Fact]
    public void AListTakesTheFingerFromItsButtonAndGlidesOn()
    {
        var (list, content) = List(2000);
        var button = Target(0, 0, content);
        // 800 above the content's middle is 200 below its top, the middle of the window, where the
        // finger goes down.
        button.Owner.Rect.AnchoredPosition = new(0, 800);

        Drag(new(0, 0), new(0, 30), new(0, 60), new(0, 90));
        // The button gets its exit before the up, and no click, because the list took the finger
        // over.
        Assert.Equal(["down", "exit", "up"], button.Seen);
        var released = list.Offset.Y;
        Assert.InRange(released, 60, 130);
        for (var i = 0; i < 30; i++)
            Step();
        Assert.True(list.Offset.Y > released + 50);
        // An offset outside the range springs back, here to exactly 0.
        list.Offset = new(0, -200);
        for (var i = 0; i < 60; i++)
            Step();
        Assert.Equal(0, list.Offset.Y);
    }

    [Fact]
    public void ATouchThatStopsAListPressesNothing()
    {
        var (list, content) = List(2000);
        var button = Target(0, 0, content);
        // The button fills the whole content, so the tap hits it wherever the moving list has got
        // to.
        button.Owner.Rect.Stretch();
        list.Velocity = new(0, 2000);
        // The first tap stops the list and is used up by that. The second finds it at rest and
        // goes through to the button.
        Drag(new Vector2(0, 0));
        Assert.Equal(default, list.Velocity);
        Assert.Empty(button.Seen);
        Drag(new Vector2(0, 0));
        Assert.Contains("click", button.Seen);
    }

    /// <summary>Two fingers that scale its content switch a list off for a while. One of them may drag on.</summary>
    [Fact]
    public void AListThatWasSwitchedOffFollowsTheSameFingerAgain()
    {
        var (list, _) = List(2000);
        for (var y = 0; y <= 200; y += 20)
        {
            // Assigns from left to right: off, then on again within one frame, which makes the
            // list lose its hold on the finger.
            if (y == 100)
                (list.Enabled, list.Enabled) = (false, true);
            var before = list.Offset.Y;
            input.Touch(0, y == 0 ? TouchPhase.Began : TouchPhase.Moved, new(540, 960 + y));
            Step();
            // One lost frame is allowed. After that the list must follow by the finger's full 20
            // again, without a jump to make up for it.
            if (y > 100)
                Assert.Equal(20, list.Offset.Y - before, .01f);
        }
    }

    [Fact]
    public void AListMovesOnAsFastAsTheFingerThatLifts()
    {
        const int Last = 400,
            Way = 40;
        var (list, _) = List(2000);
        for (var y = 0; y <= Last; y += Way)
        {
            var before = list.Offset.Y;
            input.Touch(0, y == 0 ? TouchPhase.Began : TouchPhase.Moved, new(540, 960 + y));
            // The last move and the lift arrive in the same frame. The list may still go no
            // further than the finger's 40, and must keep its speed.
            if (y == Last)
                input.Touch(0, TouchPhase.Ended, new(540, 960 + y));
            Step();
            Assert.InRange(list.Offset.Y - before, 0, Way + .01f);
        }
        Assert.True(list.Velocity.Y > 0);
    }

    [Fact]
    public void AFingerThatRestsBeforeItLiftsThrowsNothing()
    {
        var (list, _) = List(2000);
        // Seven moves of 20, then 30 frames at rest. Half a second without movement must wear off
        // the speed that a throw would use.
        Drag([.. Enumerable.Range(0, 8).Select(i => new Vector2(0, i * 20)), .. Enumerable.Repeat(new Vector2(0, 140), 30)]);
        var released = list.Offset.Y;
        for (var i = 0; i < 60; i++)
            Step();
        // A whole number as third argument means decimals, so this compares offsets rounded to
        // full units. A float there, as in other tests, is a tolerance.
        Assert.Equal(released, list.Offset.Y, 0);
    }

    [Fact]
    public void ADragGoesToTheListThatMovesThatWay()
    {
        var (outer, content) = List(2000);
        var strip = new SceneObject("strip", content, new RectTransform { SizeDelta = new(400, 400) });
        // Puts the strip in the middle of the window, so the finger starts on both lists at once
        // and the direction has to decide.
        strip.Rect.AnchoredPosition = new(0, 800);
        strip.Add(new TouchArea());
        var row = new SceneObject(
            "row",
            strip,
            new RectTransform
            {
                SizeDelta = new(2000, 400),
                Pivot = new(0, .5f),
                AnchorMin = new(0, .5f),
                AnchorMax = new(0, .5f),
            }
        );
        var inner = strip.Add(
            new ScrollView
            {
                Content = row.Rect,
                Horizontal = true,
                Vertical = false,
            }
        );
        Drag(new(0, 0), new(0, 60), new(0, 120));
        Assert.True(outer.Offset.Y > 50 && inner.Offset.X == 0);
        // Position and speed are both reset, or the glide from the first drag would spoil the
        // second check.
        outer.Offset = default;
        outer.Velocity = default;
        Drag(new(0, 0), new(-60, 0), new(-120, 0));
        // Sideways the offset follows the finger's sign, so a drag to the left gives a negative X.
        Assert.True(inner.Offset.X < -50 && outer.Offset.Y == 0);
    }

    [Fact]
    public void KeysReachEveryButton()
    {
        var (left, right) = (Target(-200, 0), Target(200, 0));
        // The first arrow only sets the focus, the second moves it, and Enter presses. The left
        // target is passed without any pointer event.
        Keys(Key.Up, Key.Right, Key.Enter);
        Assert.Equal(["down", "up", "click"], right.Seen);
        Assert.Empty(left.Seen);
    }

    /// <summary>Arrows lead where one looks.</summary>
    /// <param name="page">Each element's name, its middle from the top left, and its size. Keys begin at one with "!".</param>
    /// <param name="ways">From where which arrow leads where.</param>
    [Theory]
    [InlineData(
        "field 540 700 900 90, cancel 300 900 400 112, ok 740 900 400 112",
        "cancel Right ok, ok Left cancel, ok Up field, cancel Up field, field Down ok"
    )]
    [InlineData(
        "task 540 700 920 104, give-up 270 900 340 112, go-on 710 900 460 112",
        "go-on Left give-up, give-up Right go-on, go-on Up task"
    )]
    [InlineData(
        "versus 487 1603 330 206, story 843 1603 438 206, draws 540 1790 208 260, shop 756 1839 216 162, menu 972 1839 216 162",
        "story Left versus, story Down shop, versus Down draws, draws Right shop, shop Left draws, shop Up story"
    )]
    // A small button in a card's corner lies above its middle, and not in the way to the next card.
    [InlineData(
        "card 300 400 400 300, info 460 290 60 60, next 740 400 400 300, below 300 720 400 300",
        "card Right next, next Left card, card Up info, info Down card, info Right next, card Down below, below Up card"
    )]
    // A coin on a button's edge isn't the nearest below the card.
    [InlineData(
        "card 540 860 680 940, one 280 1630 500 144, ten 810 1630 500 144, coin 590 1662 88 88",
        "card Down one, one Up card, ten Up card"
    )]
    // The page's main button doesn't reach as far to the side as the arrow above and the tab below it.
    [InlineData("arrow 75 947 96 96, draw 541 1629 630 144, tab 107 1840 200 140", "arrow Down draw, draw Down tab, tab Up draw")]
    // Fingers may miss these lines a little, so their edges overlap.
    [InlineData(
        "first 540 600 840 120, second 540 692 840 120, third 540 784 840 120",
        "first Down second, second Down third, third Up second"
    )]
    // Two lines of filters whose touch areas overlap.
    [InlineData(
        "ranked 256 300 270 112, ring 540 300 270 112, cup 256 384 270 112, story 540 384 270 112",
        "cup Right story, story Left cup, ring Left ranked, story Up ring"
    )]
    // Of a party, the fighters stand below its middle.
    [InlineData("party 540 400 1000 300, fourth 460 440 150 150, fifth 620 440 150 150", "fifth Left fourth, fourth Right fifth")]
    // The buttons lie on something that fills the window.
    [InlineData(
        "page 540 960 1080 1920, log 480 1500 168 72, skip 720 1500 206 72",
        "page Up log, page Left log, page Right log, page Down log, log Right skip, skip Up page"
    )]
    // What stands above the end of a wide row isn't beside it.
    [InlineData("home 76 92 96 96, row 540 552 1024 176, go 904 570 230 88", "row Left row, row Right go, row Up home")]
    // The last line is shorter than the others.
    [InlineData("one 300 300 200 200, two 540 300 200 200, three 300 520 200 200", "three Right three, two Down three, three Up one")]
    // Nothing stands beside it, and what is far above lies in no row with it.
    [InlineData("back 76 92 96 96, help 1004 220 96 96, only 540 1700 400 112", "only Left only, only Right only, only Up help")]
    // Both answers are equally near.
    [InlineData("terms 540 700 900 90, no 300 900 400 112, yes! 780 900 400 112", "terms Down yes!, yes! Left no, no Up terms")]
    public void ArrowsLeadWhereOneLooks(string page, string ways)
    {
        // Builds the page, then tries each way by itself: the focus is set to the starting
        // element, so a wrong step can't mislead the ones after it.
        var keys = world.Service<PointerInput>();
        foreach (var element in page.Split(", ").Select(static words => words.Split(' ')))
        {
            var size = element[1..].Select(float.Parse).ToArray();
            // Turns a place measured from the top left into one from the middle with y upwards:
            // "540 700" becomes (0, 260).
            var owner = Target(size[0] - 540, 960 - size[1]).Owner;
            (owner.Name, owner.Rect.SizeDelta) = (element[0], new(size[2], size[3]));
            if (element[0].EndsWith('!'))
                owner.Add(new FirstFocus());
        }
        var led = ways.Split(", ")
            .Select(way =>
            {
                var words = way.Split(' ');
                // Names keep their "!", so the ways must write it as well, as in "no Down yes!".
                keys.Focus = root.Children.First(child => child.Name == words[0]);
                Keys(Enum.Parse<Key>(words[1]));
                return $"{words[0]} {words[1]} {keys.Focus.Name}";
            });
        // The ways are rebuilt as one string, so a failure shows where all arrows of the page led.
        Assert.Equal(ways, string.Join(", ", led));
    }

    /// <summary>What fills the window has no mark, so the player wouldn't see what Enter presses.</summary>
    [Fact]
    public void TheFirstArrowLeadsToWhatCanBeMarked()
    {
        var anywhere = Target(0, 0);
        // Covers the whole canvas, and with FirstFocus it would be the place to begin. The arrow
        // must still choose the small target in the corner.
        anywhere.Owner.Rect.Stretch();
        anywhere.Owner.Add(new FirstFocus { ActsAtOnce = true });
        var gear = Target(450, 850);
        Keys(Key.Down, Key.Enter);
        Assert.Contains("click", gear.Seen);
        Assert.Empty(anywhere.Seen);
    }

    /// <summary>An upgrade is done, and can't be paid again.</summary>
    [Fact]
    public void ArrowsGoOnFromAButtonThatHasTurnedGrey()
    {
        var (keys, clear, upgrade) = (world.Service<PointerInput>(), Target(-200, -500), Target(200, -500));
        // Where the focus would begin anew. If the grey button lost its place, Left would lead
        // here and not to its neighbour.
        Target(0, 500).Owner.Add(new FirstFocus());
        keys.Focus = upgrade.Owner;
        // Set after the focus, so the focused object itself stops being a target.
        upgrade.Get<TouchArea>()!.IsTouchTarget = false;
        Keys(Key.Left);
        Assert.Same(clear.Owner, keys.Focus);
    }

    /// <summary>A gift stands on the left edge of a button, and the other button beside that edge.</summary>
    [Fact]
    public void AButtonComesBeforeTheSmallOneOnIt()
    {
        var (keys, one, ten) = (world.Service<PointerInput>(), Target(-265, 0).Owner, Target(265, 0).Owner);
        one.Rect.SizeDelta = ten.Rect.SizeDelta = new(510, 136);
        ten.Add(new FirstFocus());
        // Its parent is ten, so it stands at x = 50 and reaches from 15 to 85, just inside ten's
        // left edge at 10. On the way left it comes between the two buttons, but on the way back
        // the larger one must win.
        var gift = Target(-215, -34, ten).Owner;
        gift.Rect.SizeDelta = new(70, 70);
        foreach (var (key, next) in new[] { (Key.Down, ten), (Key.Left, gift), (Key.Left, one), (Key.Right, ten) })
        {
            Keys(key);
            Assert.Same(next, keys.Focus);
        }
    }

    /// <summary>Down and Enter collect one reward after the other.</summary>
    [Fact]
    public void ArrowsLeadFromARowsButtonToTheNextRowsButton()
    {
        var (_, content) = List(400);
        // Content as long as the window doesn't scroll, so places in it equal places on the
        // canvas. The buttons lie within their rows, at 120 to the right.
        SceneObject[] rows = [Sized(0, 100, 380, 180), Sized(0, -90, 380, 180)],
            buttons = [Sized(120, 60, 100, 60), Sized(120, -130, 100, 60)];
        var keys = world.Service<PointerInput>();
        // From a row the arrow must pass the button on it, and from a button the row beneath it,
        // and each must come back the same way.
        foreach (var column in new[] { rows, buttons })
        {
            keys.Focus = column[0];
            Keys(Key.Down);
            Assert.Same(column[1], keys.Focus);
            Keys(Key.Up);
            Assert.Same(column[0], keys.Focus);
        }

        SceneObject Sized(float x, float y, float width, float height)
        {
            var target = Target(x, y, content).Owner;
            target.Rect.SizeDelta = new(width, height);
            return target;
        }
    }

    /// <summary>A shop's cards bear their price at the foot. One of them can't be paid.</summary>
    [Fact]
    public void UpLeadsToTheCardAboveAndNotToThePriceBesideIt()
    {
        var keys = world.Service<PointerInput>();
        SceneObject Card(float x, float y)
        {
            var card = Target(x, y).Owner;
            card.Rect.SizeDelta = new(500, 320);
            return card;
        }
        var (paid, above, below) = (Card(-260, 170), Card(260, 170), Card(260, -170));
        // On the canvas this is (-260, 60), inside the paid card. It is nearer in height to the
        // lower card than the upper card's middle is, but not in its column.
        var price = Target(0, -110, paid).Owner;
        price.Rect.SizeDelta = new(460, 82);
        keys.Focus = below;
        foreach (var (key, next) in new[] { (Key.Up, above), (Key.Left, paid), (Key.Down, price), (Key.Up, paid) })
        {
            Keys(key);
            Assert.Same(next, keys.Focus);
        }
        // After it was paid, there may be nothing left to buy.
        Keys(Key.Down);
        // The price turns grey while it has the focus. Enter then moves the focus to the card
        // around it and presses nothing, so no second purchase follows.
        price.Get<TouchArea>()!.IsTouchTarget = false;
        Keys(Key.Enter);
        Assert.Same(paid, keys.Focus);
        Assert.Empty(paid.Get<Pressable>()!.Seen);
    }

    [Fact]
    public void KeysBeginOnThePageAndNotAroundIt()
    {
        var bar = new SceneObject("bar", root, new RectTransform());
        bar.Add(new LastFocus());
        var plus = Target(-400, 900, bar);
        // What lies under LastFocus isn't pressed by Enter alone; an arrow has to choose it first.
        Keys(Key.Enter, Key.Enter);
        Assert.Empty(plus.Seen);
        Keys(Key.Up, Key.Enter);
        Assert.Contains("click", plus.Seen);

        // The second lies higher, at the card's side, so the highest place alone doesn't decide
        // where keys begin.
        var (card, info) = (Target(-200, 300), Target(-100, 350));
        // Without a focus the next Enter has to look for a starting place, as on a new page.
        world.Service<PointerInput>().Focus = null;
        Keys(Key.Enter, Key.Enter);
        Assert.Contains("click", card.Seen);
        Assert.Empty(info.Seen);
    }

    [Fact]
    public void KeysBeginWhereTheScreenWantsThem()
    {
        var (above, wanted) = (Target(0, 500), Target(0, -500));
        var mark = wanted.Owner.Add(new FirstFocus());
        // Enter without a focus sets it and presses nothing; the second Enter presses.
        Keys(Key.Enter);
        Assert.Empty(wanted.Seen);
        Keys(Key.Enter);
        Assert.Contains("click", wanted.Seen);

        // Not at what only shows something.
        mark.Owner.Active = false;
        above.LeadsNowhere = true;
        var close = Target(0, 100);
        Keys(Key.Enter, Key.Enter);
        Assert.Contains("click", close.Seen);
        close.Owner.Active = false;

        // Of tabs, at the chosen one.
        var tabs = new SceneObject("tabs", root, new RectTransform());
        var (first, chosen) = (Target(-200, 200, tabs), Target(200, 200, tabs));
        // The chosen tab is the second one, so neither order nor place can lead to it by chance.
        tabs.Add(new Tabs { Chosen = chosen.Owner });
        world.Service<PointerInput>().Focus = null;
        Keys(Key.Enter, Key.Enter);
        Assert.Contains("click", chosen.Seen);
        Assert.Empty(first.Seen);
        tabs.Active = false;

        // Where a touch anywhere goes on, Enter does so at once.
        var anywhere = Target(0, -400);
        anywhere.Owner.Add(new FirstFocus { ActsAtOnce = true });
        // One Enter is enough here, unlike in the cases above.
        Keys(Key.Enter);
        Assert.Contains("click", anywhere.Seen);
        Assert.Empty(above.Seen);
    }

    /// <summary>The player may still be pressing Enter to leave the page before.</summary>
    [Theory]
    [InlineData("Enter Enter", true, false)]
    [InlineData("Enter wait", true, false)]
    [InlineData("wait", true, false)]
    [InlineData("wait Enter", true, true)]
    [InlineData("Enter wait Enter", true, true)]
    // An arrow chooses at once, and a touch wants no mark.
    [InlineData("Down Enter", true, true)]
    [InlineData("touch wait", false, false)]
    public void ANewPageHasItsMarkBeforeEnterPressesAnythingThere(string way, bool isMarked, bool isPressed)
    {
        var keys = world.Service<PointerInput>();
        // A key on an earlier page makes keys the way of input, so the new page has a reason to
        // show a mark. The old target is then switched off, and the new one appears before
        // BeginPage.
        Target(0, 0);
        Keys(Key.Up);
        root.Children[0].Active = false;
        var first = Target(0, 200);
        keys.BeginPage();
        foreach (var step in way.Split(' '))
            if (step == "touch")
                Drag(new Vector2(400, 800));
            else if (step == "wait")
                Wait(.35f);
            else
                Keys(Enum.Parse<Key>(step));
        Assert.Equal((isMarked, isPressed), (keys.IsFocusVisible && keys.Focus == first.Owner, first.Seen.Contains("click")));
    }

    [Fact]
    public void AnArrowBeforeAnythingCanBeChosenLeavesThePageItsMark()
    {
        var keys = world.Service<PointerInput>();
        Target(0, 0);
        Keys(Key.Up);
        root.Children[0].Active = false;
        keys.BeginPage();
        // There is no target yet. The arrow finds nothing, and must not use up the mark that the
        // page sets later.
        Keys(Key.Down);
        var late = Target(0, 200);
        Wait(.35f);
        Assert.Equal(late.Owner, keys.Focus);
    }

    [Fact]
    public void APictureTakesNoMarkFromTheButtonThatComesAfterIt()
    {
        var keys = world.Service<PointerInput>();
        Target(0, 0);
        Keys(Key.Up);
        root.Children[0].Active = false;
        // Leads nowhere, so it may not take the mark, even in the whole second in which nothing
        // else is there.
        Target(0, 200).LeadsNowhere = true;
        keys.BeginPage();
        Wait(1);
        var close = Target(0, 0);
        Wait(.35f);
        Assert.Equal(close.Owner, keys.Focus);
    }

    /// <summary>One press after a pause or an arrow begins a fight, and many begin none.</summary>
    [Fact]
    public void ImpatientEntersDontPressWhatWaitsForAPause()
    {
        var fight = Target(0, 0);
        // Here Enter counts only after a long enough pause since the last one, or after an arrow.
        fight.Owner.Add(new EnterAfterPause());
        for (var press = 0; press < 6; press++)
        {
            Keys(Key.Enter);
            // Half a second between presses is too short. The .4 below makes it .9 since the last
            // Enter, and that is long enough.
            Wait(.5f);
        }
        Assert.Empty(fight.Seen);
        Wait(.4f);
        Keys(Key.Enter);
        Assert.Contains("click", fight.Seen);
        // The click from before would satisfy the next check by itself.
        fight.Seen.Clear();
        // The arrow does instead of a pause, although the last Enter was just before.
        Keys(Key.Down, Key.Enter);
        Assert.Contains("click", fight.Seen);
    }

    private void Wait(float seconds)
    {
        // Goes on until at least the given time has passed, so a wait may be up to a frame too
        // long but isn't too short.
        for (var time = 0f; time < seconds; time += 1 / 60f)
            Step();
    }

    [Fact]
    public void KeysNeverPressWhatADialogCovers()
    {
        var covered = Target(0, 0);
        var marks = new SceneObject("marks", null, new RectTransform()).Add(new Canvas());
        var mark = new SceneObject("mark", marks.Owner, new RectTransform());
        mark.Add(new Image());
        mark.Add(new FocusMark());
        Keys(Key.Up);
        var dialog = new SceneObject("dialog", null, new RectTransform());
        dialog.Add(new Canvas { SortingOrder = 100 }).Prepare(new(1080, 1920));
        // Fills the dialog's canvas, so it covers the target below for touches and keys alike.
        new SceneObject("backdrop", dialog, new RectTransform()).Add(new TouchArea()).Owner.Rect.Stretch();
        var answer = Target(100, -300, dialog);
        dialog.SetLayer(5);
        // The focus was on the covered target. This Enter moves it into the dialog and presses
        // neither.
        Keys(Key.Enter);
        Assert.Empty(covered.Seen);
        // The mark's canvas has to come after the dialog, which sorts at 100, or the mark would be
        // hidden behind it.
        Assert.Same(marks, CanvasList.Of(world).InOrder[^1]);
        Keys(Key.Enter);
        Assert.Contains("click", answer.Seen);

        // Nor what it covers between a press and its release.
        dialog.Active = false;
        // With the dialog away, the arrow sets the focus back on the target beneath.
        Keys(Key.Up);
        input.PressKey(Key.Enter);
        Step();
        // The dialog opens while Enter is held. The release must still reach the target as an up,
        // so it doesn't stay pressed, but without a click.
        dialog.Active = true;
        input.ReleaseKey(Key.Enter);
        Step();
        Assert.Equal(["down", "up"], covered.Seen);
    }

    /// <summary>Nothing can be pressed while a page turns, but its mark doesn't flicker.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(.6f, false)]
    public void TheMarkGoesBelowAShadeOnly(float shade, bool isMarked)
    {
        Target(0, 0);
        var marks = new SceneObject("marks", null, new RectTransform()).Add(new Canvas());
        var picture = new SceneObject("mark", marks.Owner, new RectTransform()).Add(new Image());
        picture.Owner.Add(new FocusMark());
        Keys(Key.Up);
        Assert.True(picture.Enabled);
        var cover = new SceneObject("cover", null, new RectTransform());
        cover.Add(new Canvas { SortingOrder = 100 }).Prepare(new(1080, 1920));
        // The shade takes touches in both cases, so the target can't be pressed either way. The
        // alpha alone decides whether the mark is hidden.
        new SceneObject("shade", cover, new RectTransform()).Add(new Image { Alpha = shade, IsTouchTarget = true }).Owner.Rect.Stretch();
        Step();
        Assert.Equal(isMarked, picture.Enabled);
    }

    [Fact]
    public void KeysScrollToWhatIsOutOfSight()
    {
        var (list, content) = List(2000);
        var cells = Enumerable.Range(0, 10).Select(i => Target(0, 900 - i * 200, content)).ToArray();
        // The first Down chooses the top cell and the other five lead to the sixth. It lies 1100
        // below the content's top, so the list has to scroll by 700 to 1100 to show its middle.
        Keys(Key.Down, Key.Down, Key.Down, Key.Down, Key.Down, Key.Down);
        // Lets the list come to rest, because Enter doesn't press what is still out of sight.
        for (var i = 0; i < 60; i++)
            Step();
        Keys(Key.Enter);
        Assert.Contains("click", cells[5].Seen);
        Assert.InRange(list.Offset.Y, 700, 1200);
    }

    /// <summary>A history that only shows something, or a list of prices.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void KeysBeginAtTheTopOfAListWithoutAnythingBetter(bool isHistory)
    {
        var (_, content) = List(2000);
        var cells = Enumerable.Range(0, 10).Select(i => Target(0, 900 - i * 200, content)).ToArray();
        // LeadsNowhere and LastFocus both make a cell a poor place to begin. If all are alike in
        // that, the topmost is taken.
        foreach (var cell in cells)
            if (isHistory)
                cell.LeadsNowhere = true;
            else
                cell.Owner.Add(new LastFocus());
        Keys(Key.Down);
        Assert.Same(cells[0].Owner, world.Service<PointerInput>().Focus);
    }

    [Fact]
    public void KeysPassNoListWhoseRowIsShort()
    {
        var (_, content) = List(400);
        // Stands at the left of the list while both outer targets stand 300 to the right, so
        // nothing in the list lies straight above or below them.
        var only = Target(-150, 150, content);
        var (above, below) = (Target(150, 300), Target(150, -400));
        var keys = world.Service<PointerInput>();
        foreach (var (from, key) in new[] { (above, Key.Down), (below, Key.Up) })
        {
            keys.Focus = from.Owner;
            Keys(key);
            Assert.Same(only.Owner, keys.Focus);
        }
    }

    /// <summary>Lists show other things in the same rows as they move on.</summary>
    [Theory]
    [InlineData(Key.PageDown, 2)]
    [InlineData(Key.End, 8)]
    public void KeysGoOnWithWhatIsSeenOfAListThatWasScrolled(Key page, int first)
    {
        var (_, content) = List(2000);
        var cells = Enumerable.Range(0, 10).Select(i => Target(0, 900 - i * 200, content)).ToArray();
        var keys = world.Service<PointerInput>();
        foreach (var next in new[] { Key.Down, Key.Enter })
        {
            // Back to the top with a cell in focus, so the second round starts like the first.
            Keys(Key.Home);
            Rest();
            Keys(Key.Down);
            // The second key comes while the list is still moving. It must not choose a cell, as
            // the rows may come to show other things.
            Keys(page, next);
            Assert.DoesNotContain(cells, cell => cell.Owner == keys.Focus);
            Rest();
            Keys(next);
            // Cells lie 100, 300, 500 and so on below the top. At the end the window shows 1600 to
            // 2000, which begins with the cell at 1700, index 8; one page down passes the first
            // two.
            Assert.Same(cells[first].Owner, keys.Focus);
        }
        // Enter is one of the two keys and, after scrolling, it only set the focus.
        Assert.All(cells, static cell => Assert.Empty(cell.Seen));

        void Rest()
        {
            for (var i = 0; i < 60; i++)
                Step();
        }
    }

    /// <param name="height">A guide may leave free the one button that it wants to be pressed.</param>
    [Theory]
    [InlineData(400)]
    [InlineData(80)]
    public void KeysScrollNoListThatIsCovered(float height)
    {
        var (list, content) = List(2000);
        Target(0, 900, content);
        Keys(Key.Down);
        // Added last, so it lies on the list. At 400 it covers the whole window; at 80 it reaches
        // from -40 to 40 and leaves the cell at y = 100 free. Neither an arrow nor End may scroll
        // then.
        new SceneObject("words", root, new RectTransform { SizeDelta = new(400, height) }).Add(new TouchArea());
        Keys(Key.Down, Key.End);
        for (var i = 0; i < 30; i++)
            Step();
        Assert.Equal(0, list.Offset.Y);
    }

    /// <summary>A text can have a link further down. The player reads on to it.</summary>
    [Theory]
    [InlineData(900, 0)]
    [InlineData(-700, 240)]
    public void ArrowsFromAButtonScrollNoListThatHasSomethingToChoose(float place, float offset)
    {
        var (list, content) = List(2000);
        Target(0, place, content);
        var below = Target(0, -600);
        world.Service<PointerInput>().Focus = below.Owner;
        // At 900 the target is in sight, so the list stays. At -700 it lies 1700 below the top, so
        // the arrow scrolls one step of 240 and doesn't rush to it.
        Keys(Key.Down);
        for (var i = 0; i < 60; i++)
            Step();
        Assert.Equal(offset, list.Offset.Y);
    }

    [Fact]
    public void EnterPressesNothingOutOfSight()
    {
        var (list, content) = List(2000);
        var cell = Target(0, 900, content);
        // The cell keeps the focus while End scrolls it away.
        Keys(Key.Down, Key.End);
        Rest();
        // This Enter brings the cell back into sight. Its middle is 100 below the top, so an
        // offset up to 100 still shows it.
        Keys(Key.Enter);
        Rest();
        Assert.Empty(cell.Seen);
        Assert.InRange(list.Offset.Y, 0, 100);
        Keys(Key.Enter);
        Assert.Contains("click", cell.Seen);

        void Rest()
        {
            for (var i = 0; i < 60; i++)
                Step();
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void KeysScrollATextThatHasNothingToChoose(bool hasHeading)
    {
        var (text, content) = List(2000);
        text.Owner.Rect.AnchoredPosition = new(0, -600);
        // Either a heading within the text or a button above the window. The Down that follows
        // chooses it, so scrolling starts with a focus on something else.
        Target(0, hasHeading ? 900 : -300, hasHeading ? content : root);
        Keys(Key.Down);
        // Offsets add up: a page, then a page and a line, then PageUp takes the page back and
        // leaves about the line.
        foreach (var (key, from, to) in new[] { (Key.PageDown, 300, 400), (Key.Down, 500, 650), (Key.PageUp, 150, 300) })
        {
            Keys(key);
            for (var i = 0; i < 60; i++)
                Step();
            Assert.InRange(text.Offset.Y, from, to);
        }
    }

    [Fact]
    public void AHeldPageKeyGoesOn()
    {
        var (list, _) = List(2000);
        // Pressed once and not released, for four seconds. The list must run on and stop at its
        // end, 2000 - 400.
        input.PressKey(Key.PageDown);
        for (var i = 0; i < 240; i++)
            Step();
        Assert.Equal(1600, list.Offset.Y, 1f);
    }

    [Fact]
    public void KeysThatAreFasterThanAListStayInIt()
    {
        var (list, content) = List(2000);
        var cells = Enumerable.Range(0, 10).Select(i => Target(0, 900 - i * 200, content)).ToArray();
        var below = Target(0, -900);
        var focus = world.Service<PointerInput>();
        // One key to enter the list and nine to its last cell. The two that are left come while it
        // still glides, and must not leap out to the button below.
        Keys([.. Enumerable.Repeat(Key.Down, 12)]);
        Assert.Same(cells[9].Owner, focus.Focus);
        for (var i = 0; i < 60; i++)
            Step();
        Keys(Key.Down);
        Assert.Same(below.Owner, focus.Focus);
    }

    /// <summary>The button covers the place of the rows that are still hidden.</summary>
    [Fact]
    public void KeysPassNoRowOfAListAboveAButton()
    {
        var (_, content) = List(1000);
        // Row i starts at y = 150 - i * 100 on the canvas, so the fifth row's place is -250, below
        // the window's edge at -200 and right where the button stands.
        var rows = Enumerable.Range(0, 10).Select(i => Target(0, 450 - i * 100, content).Owner).ToArray();
        var below = Target(0, -260).Owner;
        var keys = world.Service<PointerInput>();
        // An iterator, so the keys are pressed while Assert.Equal reads the results. The way down
        // is therefore complete before the way up begins. After each key the list gets a second to
        // rest.
        IEnumerable<SceneObject> Way(Key key, int count)
        {
            for (var i = 0; i < count; i++)
            {
                Keys(key);
                for (var frame = 0; frame < 60; frame++)
                    Step();
                yield return keys.Focus!;
            }
        }
        Assert.Equal([.. rows, below], Way(Key.Down, 11));
        Assert.Equal(rows.Reverse(), Way(Key.Up, 10));
    }

    [Fact]
    public void KeysLeadThroughAStripBeforeTheyLeaveIt()
    {
        var (strip, content) = List(400);
        (strip.Horizontal, strip.Vertical) = (true, false);
        (content.Rect.Pivot, content.Rect.AnchorMin, content.Rect.AnchorMax) = (new(0, .5f), new(0, .5f), new(0, .5f));
        content.Rect.SizeDelta = new(1200, 400);
        var pages = Enumerable.Range(0, 3).Select(i => Target(-400 + i * 400, 0, content).Owner).ToArray();
        foreach (var page in pages)
            page.Rect.SizeDelta = new(400, 400);
        // Stands just right of the window, where the second page would be if it weren't cut off.
        // Right must still go through all pages first.
        var beside = Target(300, 0).Owner;
        var keys = world.Service<PointerInput>();
        keys.Focus = pages[0];
        foreach (var next in new[] { pages[1], pages[2], beside })
        {
            Keys(Key.Right);
            Assert.Same(next, keys.Focus);
            for (var frame = 0; frame < 60; frame++)
                Step();
        }
    }

    [Fact]
    public void SlidersFollowFingersAndKeys()
    {
        var line = Target(0, 0).Owner;
        line.Rect.SizeDelta = new(200, 50);
        var slider = line.Add(new Slider { Max = 10, WholeNumbers = true });
        var values = new List<float>();
        slider.Changed += values.Add;
        // The line reaches from -100 to 100 for values up to 10: its middle gives 5, and 40 to the
        // right gives 140 / 200 * 10 = 7.
        Drag(new(0, 0), new(40, 0));
        slider.Value = 7;
        Keys(Key.Right);
        // The second 7 shows that Changed can be raised without a new value. The key adds one.
        Assert.Equal([5, 7, 7, 8], values.Select(v => (int)v));
    }

    [Fact]
    public void ChainsRunOneAfterAnother()
    {
        var box = new SceneObject("box", root, new RectTransform());
        var animator = box.Add(new Animator());
        animator.AddState(
            "in",
            Move.Fade(0, 1, .2f).With(Move.Scale(.5f, 1, .2f, Eases.Linear)).Then(Move.Slide(default, new(100, 0), .2f, Eases.Linear))
        );
        animator.Play("in");
        // Play applies the first moment at once, without waiting for a frame. The box was given no
        // CanvasGroup here, so the fade brings it along.
        Assert.Equal(0, box.Get<CanvasGroup>()!.Alpha);
        animator.Advance(.1f);
        // Half of .2 seconds: .5 + .5 * .5 = .75.
        Assert.Equal(.75f, box.Transform.LocalScale.X, 3);
        animator.Advance(.2f);
        // At .3 in all the first part ended at .2, and the slide is half done. The rest of a step
        // must go over into the next part of the chain.
        Assert.Equal(50, box.Rect.AnchoredPosition.X, 1);
        animator.Advance(1);
        Assert.True(animator.IsOver());
        Assert.Equal(100, box.Rect.AnchoredPosition.X, 3);
    }

    /// <summary>
    /// Stands for the window system: it keeps the clipboard as a plain string and remembers whether
    /// text input was asked for.
    /// </summary>
    private sealed class Desktop : IPlatform
    {
        public bool IsTyping;
        public string Clipboard { get; set; } = "";
        public string DataFolder => "";

        public bool OpenExternal(Uri address) => false;

        public void SetTextInput(bool isOn, Box area) => IsTyping = isOn;

        public bool IsAway => false;

        public void CallAttention(string title, string message) { }
    }

    /// <summary>
    /// The letters that a gamepad can choose are few and include a blank in the middle, so the
    /// tests can reach the blank and both ends in a few strokes.
    /// </summary>
    private InputField Field(int mostCharacters, bool isSecret = false)
    {
        var field = new SceneObject("field", root, new RectTransform { SizeDelta = new(400, 60) });
        field.Add(new TouchArea());
        var label = new SceneObject("label", field, new RectTransform { SizeDelta = new(400, 60) }).Add(
            new Engine.Text.Text { Style = new(30) }
        );
        return field.Add(
            new InputField
            {
                Label = label,
                MostCharacters = mostCharacters,
                IsSecret = isSecret,
                Letters = static () => "AB ab12",
            }
        );
    }

    // ^ v < > are a gamepad's directions and x its west button; all else comes from the keyboard.
    [Theory]
    [
        InlineData("^", "A"),
        InlineData("v", "A"),
        InlineData("^^", "B"),
        InlineData("^v", "2"),
        InlineData("^>^", "Aa"),
        InlineData("^>>^", "Aa"),
        InlineData("^^>^>^", "Bbb"),
        // Changes the first letter, then puts one before it.
        InlineData("^>^<^", "Ba"),
        InlineData("^>^<<^", "AAa"),
        // A text neither begins with a blank nor has two in a row.
        InlineData("^^^", "a"),
        InlineData("^>^v>^", "A a"),
        // What was removed leaves room for a new letter.
        InlineData("^>^x", "A"),
        InlineData("^^>^x^", "Bb"),
        InlineData("xx^", "A"),
        // Keyboard and gamepad by turns.
        InlineData("^n1", "An1"),
        InlineData("Wb^", "Wbb"),
        InlineData("Wb^n^", "WbbnA"),
        InlineData("🙂<^", "A"),
        InlineData("Wreni^", "Wreni"),
        InlineData("Wreni<v", "Wren2"),
    ]
    public void AGamepadWritesByChoosingLetters(string strokes, string expected)
    {
        var field = Field(mostCharacters: 5);
        // Judges the text as it would become. In "^^^" the third Up would bring the blank, which
        // can't stand first, so the next letter, a, is taken.
        field.Fits = static text => !text.StartsWith(' ') && !text.Contains("  ");
        field.Edit(true);
        Write(strokes);
        Assert.Equal(expected, field.Text);
    }

    [Fact]
    public void AGamepadWritesNumbersAndSecrets()
    {
        var (number, secret) = (Field(mostCharacters: 4), Field(mostCharacters: 9, isSecret: true));
        number.Accepts = char.IsAsciiDigit;
        number.Edit(true);
        // Letters that aren't accepted are skipped: Up gives 1, Right goes on to a new place, and
        // two more give 1 and then 2.
        Write("^>^^");
        number.Edit(false);
        Assert.Equal("12", number.Text);

        // Only the letter that is being chosen is visible.
        secret.Edit(true);
        var seen = new List<string>();
        foreach (var stroke in "Wr^^<>>^nx")
        {
            Write($"{stroke}");
            seen.Add(secret.Label.Content);
        }
        // W and r are typed and hidden. The next two strokes show A and B as they are chosen, and
        // moving away hides the B. A new letter then starts at A, where the plain field above
        // starts with b after a B. The typed n hides that A as well, and x removes the n.
        Assert.Equal(["•", "••", "••A", "••B", "•••", "•••", "•••", "•••A", "•••••", "••••"], seen);
        Assert.Equal("WrBA", secret.Text);
    }

    private void Write(string strokes)
    {
        // Runes keep a sign made of two chars in one stroke, so the emoji is typed and replaced as
        // a whole.
        foreach (var letter in strokes.EnumerateRunes())
        {
            // x and 1 share the key D1 and differ in their device, which the next call tells.
            // Letters without a key of their own go as N and count as keyboard.
            var key = letter.Value switch
            {
                '^' => Key.Up,
                'v' => Key.Down,
                '<' => Key.Left,
                '>' => Key.Right,
                'x' or '1' => Key.D1,
                _ => Key.N,
            };
            input.PressKey(key, isOfGamepad: key != Key.N && letter.Value != '1');
            // Read after the key, since that key decides which device is in use. Only the keyboard
            // also sends the text itself.
            if (!input.IsGamepadInUse)
                input.Type($"{letter}");
            Step();
            input.ReleaseKey(key);
            Step();
        }
    }

    [Fact]
    public void AFieldIsEditedLikeAnyOther()
    {
        var desktop = new Desktop();
        // Added before the field is touched, so that the field finds it when editing starts.
        world.AddService<IPlatform>(desktop);
        var edit = Field(mostCharacters: 6);
        var label = edit.Label;
        var submitted = "";
        edit.Submitted += t => submitted = t;

        Drag(Vector2.Zero);
        Assert.True(desktop.IsTyping);
        // Eight characters for a field of six: the last two are dropped, and what looks like
        // markup stays as it was typed.
        input.Type("Wre<b>!!");
        Step();
        Assert.Equal("Wre<b>", edit.Text);

        // All in one picture, as where pictures take long.
        foreach (var key in new[] { Key.Backspace, Key.Backspace, Key.Backspace })
        {
            input.PressKey(key);
            input.ReleaseKey(key);
        }
        // Keys and text of one frame must keep their order: three characters go, then the n comes.
        // The other way round the n would be removed.
        input.Type("n");
        Step();
        Assert.Equal("Wren", edit.Text);
        input.Compose("か");
        Step();
        // Text still being composed is seen in the label but isn't part of the field's text yet.
        Assert.Equal(("Wren", "Wrenか"), (edit.Text, label.Content));
        input.Compose("");
        input.Type("蚊");
        Step();
        // Held over both arrows, so each one widens the selection from the end: first the last
        // character, then the n as well.
        input.PressKey(Key.Shift);
        Keys(Key.Left, Key.Left);
        input.ReleaseKey(Key.Shift);
        Assert.Equal("n蚊", edit.SelectedText);
        input.PressKey(Key.Control);
        // Cuts the two characters, goes to the start and pastes them. The caret is then behind
        // them, where the "!" goes in.
        Keys(Key.X, Key.Home, Key.V);
        input.ReleaseKey(Key.Control);
        Assert.Equal(("n蚊Wre", "n蚊"), (edit.Text, desktop.Clipboard));
        input.Type("!");
        Keys(Key.Enter);
        Assert.Equal(("n蚊!Wre", false, false), (submitted, edit.IsEditing, desktop.IsTyping));

        // A touch elsewhere only leaves the field.
        submitted = "";
        edit.Text = "ウ";
        edit.Edit(true);
        input.Compose("レン");
        Step();
        // Leaving keeps what was being composed as text and empties the queue's composition, but
        // submits nothing.
        edit.Edit(false);
        Assert.Equal(("", "ウレン", ""), (submitted, edit.Text, input.Composition));

        // Digits of a Japanese keyboard count as digits, and a pasted blank takes no room.
        edit.Accepts = char.IsAsciiDigit;
        edit.Text = "";
        edit.Edit(true);
        // The wide digits become plain ones. Four of them and the two below fill the six places
        // exactly, so a counted blank would push out the last.
        input.Type(" ２００１");
        input.Type("12");
        Step();
        Assert.Equal("200112", edit.Text);
    }

    [Fact]
    public void TweensTurnBackAndStopByObject()
    {
        var (owner, other) = (Target(0, 0), Target(0, 0));
        var (swing, end, isDone) = (0f, 0f, false);
        Tween.Between(owner, 0, 1, .5f, v => swing = v, Eases.Linear, WrapMode.PingPong, "swing");
        Tween.Between(other, 0, 10, .1f, v => end = v, Eases.Named("easeOutBounce"), done: () => isDone = true);
        for (var i = 0; i < 45; i++)
            Step();
        // 45 frames are .75 seconds: .5 up to 1 and .25 back down, which is half way.
        Assert.Equal(.5f, swing, 1);
        Assert.Equal((10f, true), (end, isDone));
        // A name that doesn't fit the owner's tween. The later Stop without a name ends whatever
        // runs on the object, and the value must then stand still.
        Tween.Stop(owner.Owner, "other");
        Step();
        var before = swing;
        Tween.Stop(owner.Owner);
        Step();
        Assert.Equal(before, swing);
    }
}
