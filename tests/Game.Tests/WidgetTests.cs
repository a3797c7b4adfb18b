/*
 * Drives real widgets on a simulated stage and checks what a player would see or trigger. A
 * typical test builds a widget through stage.Ui, puts it on the stage with Show, feeds it touches
 * or keys, lets a number of frames pass and then compares the widget's state. Callbacks often
 * write words into the shared list, so one comparison covers which events came, how often and in
 * what order. The frame counts belong to the conditions: many are chosen to land inside or just
 * after an animation. A few tests call plain calculations and need no frames.
 */
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Engine;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game.Menus;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;
using Vortan.Look;
using Vortan.Rules.Master;
using Vortan.Sound;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Tests;

public sealed class WidgetTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each case, so neither the stage nor the list
    /// below carries anything over from one case to the next.
    /// </summary>
    private readonly Stage stage = new();
    private readonly List<string> seen = [];

    public void Dispose() => stage.Dispose();

    // Held for half a second it is a long press, and never a click as well. Sliding off cancels the press.
    [
        Theory,
        InlineData(3, 0, true, "click"),
        InlineData(40, 0, true, "long"),
        InlineData(40, 0, false, "click"),
        InlineData(3, 300, true, "")
    ]
    public void APressMeansOneThing(int frames, float slide, bool listensToLong, string expected)
    {
        // The button lies at the middle of the stage, where a touch at the default position meets
        // it.
        var button = stage.Show(stage.Ui.Button("Go"));
        button.onClick += () => seen.Add("click");
        // The third case holds just as long as the second but adds no listener for long presses. A
        // long hold must then still count as a click.
        if (listensToLong)
            button.onLongPress += () => seen.Add("long");
        // The sliding finger goes 300 units aside, rests there and comes back, so it is lifted
        // where it began. The cancelled press must not come to life again on the return.
        if (slide > 0)
            stage.Touch(default, frames, new(slide, 0), new(slide, 0), default);
        else
            stage.Touch(default, frames);
        Assert.Equal(expected, string.Join(" ", seen));
    }

    /// <summary>
    /// Takes the test's own list, so that sounds and callbacks are counted together. The cue is
    /// ignored, because only the number of sounds matters here.
    /// </summary>
    private sealed class HeardSound(List<string> seen) : ISystemSound
    {
        public void Play(SystemCue cue) => seen.Add("sound");

        public void Stop(SystemCue cue) { }
    }

    /// <summary>Only the row itself is quiet. Its buttons lead somewhere by themselves.</summary>
    [Fact]
    public void ButtonsOfARowThatOnlyInformsStillAnswer()
    {
        // The sound service is in place before the row exists, so no press can miss it.
        stage.World.AddService<ISystemSound>(new HeardSound(seen));
        var row = stage.Ui.RowCell(
            1000,
            244,
            (_, row) => row.Show("Gift").OnlyRead(true).Action("Collect").Other("Leave", () => seen.Add("left"))
        );
        row.SetOnActionEvent(_ => seen.Add("collected"));
        stage.Show(row);
        row.UpdateItem(0);
        stage.Frames(2);
        // Picks out only what currently takes touches, so a row that merely informs is not pressed
        // as a button of its own.
        foreach (var button in row.Owner.AllInChildren<ButtonExpansion>().Where(button => button.raycastField!.IsTouchTarget))
        {
            var (box, place) = (button.Owner.Rect.Box, button.Owner.Rect);
            // Aims 40 units inside the left edge at half height, then turns this from the button's
            // own space into stage space. A box of height 60 would be touched 30 above its lower
            // edge.
            var at = place.TransformPoint(new(box.Min + new Vector2(40, box.Height / 2), 0));
            stage.Touch(new(at.X, at.Y));
        }
        // Sorting makes the order of the buttons in the tree irrelevant. Two buttons give two
        // sounds, so a third sound, for instance from the row itself, would fail the test.
        Assert.Equal(["collected", "left", "sound", "sound"], seen.Order());
    }

    /// <summary>Lists fill their icons again at any moment, also while one label gives way to the next.</summary>
    [Fact]
    public void ALabelThatIsLeftAloneStaysVisible()
    {
        var icon = stage.Show(stage.Ui.FrameIcon(150));
        // Two labels make the icon alternate between them by fading, which is the state the second
        // call has to interrupt.
        icon.Labels([("Worn", Tint.Aqua), ("Needs coins", Tint.Mist)]);
        var group = icon.label.Owner.Get<CanvasGroup>()!;
        stage.Frames(80);
        // Guards the test itself: frame 80 has to fall into a fade. If the timing of the labels
        // changes, this line fails first and the frame count above needs a new value.
        Assert.InRange(group.Alpha, 0, .99f);
        // With one label left there is no next one to fade in, so a fade that was merely stopped
        // would leave the text half visible.
        icon.Labels([("Worn", Tint.Aqua)]);
        stage.Frames(30);
        Assert.Equal(1, group.Alpha);
    }

    [Fact]
    public void AButtonThatWasSwitchedOffWhileHiddenLooksSo()
    {
        var button = stage.Show(stage.Ui.Button("Go"));
        var face = button.Owner.Get<Image>()!;
        // Remembers the sprite of the enabled state, because the test asks only that the look
        // changes, not which sprite replaces it.
        var bright = face.Sprite;
        button.Owner.Active = false;
        // Switched off while the owner is inactive. The new look has to be there once the owner is
        // active again, even if no transition could run in between.
        button.Enable(false);
        button.Owner.Active = true;
        stage.Frames(2);
        Assert.NotEqual(bright, face.Sprite);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AButtonThatItsClickSwitchesHasItsFullSize(bool isOn)
    {
        // Three ways of building a button, since each could handle its press animation
        // differently.
        ButtonExpansion[] buttons =
        [
            stage.Ui.Button("Go"),
            stage.Ui.IconButton("plus"),
            stage.Ui.Pressable(stage.Ui.Surface(Surfaces.White(20), 100, 100)),
        ];
        foreach (var button in buttons)
        {
            // The click changes the button in the middle of its own press animation. Switching it
            // off here must not leave it at the pressed size.
            button.onClick += () => button.Enable(isOn);
            stage.Show(button);
            stage.Touch(default);
            stage.Frames(20);
            // Compares both at once: the scale is back at exactly 1, and the button takes touches
            // only if the click left it enabled.
            Assert.Equal((1, isOn), (button.Transform.LocalScale.X, button.raycastField!.IsTouchTarget));
            // All three are touched at the same place, so each one is removed before the next is
            // shown.
            button.Owner.Active = false;
        }
    }

    [Fact]
    public void WhateverLeavesFirstFindsBack()
    {
        var part = UiKit.At(stage.Ui.Node("part", 100, 40), .5f, 1, 30, -20);
        // Both slides are offsets from the place of the part, not absolute positions: "out" ends
        // 200 above it and "in" starts there.
        var movement = stage.Ui.States(part, ("in", Move.Slide(new(0, 200), default, .1f)), ("out", Move.Slide(default, new(0, 200), .1f)));
        stage.Show(part);
        // Read before anything moves, as it is the reference for both comparisons.
        var home = part.Rect.AnchoredPosition;
        movement.Play("out");
        // At sixty frames a second this is a third of a second, well beyond the .1 seconds of the
        // slide.
        stage.Frames(20);
        Assert.Equal(home + new Vector2(0, 200), part.Rect.AnchoredPosition);
        movement.Play("in");
        stage.Frames(20);
        // An exact comparison: had the way out been taken for the new home, the part would now
        // stand 200 too high.
        Assert.Equal(home, part.Rect.AnchoredPosition);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APictureComesAlsoWhenThePageWasLeftBeforeUnlessItsPlaceWasCleared(bool isCleared)
    {
        // The completion source keeps the picture pending until the test hands it over, which
        // fixes the order of leaving and loading.
        var (view, loading, picture) = (stage.Ui.Art(100, 100), new TaskCompletionSource<Sprite?>(), Surfaces.White(4));
        stage.Show(view.Owner);
        view.Show(loading.Task);
        // Clearing gives up the pending picture, so its later arrival must not fill the place
        // again.
        if (isCleared)
            view.Clear();
        view.Owner.Active = false;
        // The picture arrives while the page is inactive. It has to be shown after the return,
        // although nobody calls Show a second time.
        loading.SetResult(picture);
        view.Owner.Active = true;
        stage.Frames(20);
        // The opacity is 1 in both cases: a cleared place may not stay faded out either, or the
        // next picture would be invisible.
        Assert.Equal((isCleared ? null : picture, 1f), (view.Image.Sprite, view.Image.Alpha));
    }

    [Fact]
    public void ATapEndsTheCountOfThePower()
    {
        var power = stage.Ui.PowerUp(900);
        stage.Show(power);
        // Counts from 1234 to 1534, a gain of 300.
        power.Setup(1234, 1534);
        var count = power.Run(power.CountupCombatProc());
        stage.Frames(3);
        // Shows that the count is still under way, as the gain is not visible yet. Without this
        // check a count that was already over would pass as well.
        Assert.Equal(0, power.addNumGroup.Alpha);
        stage.Touch(default, 2);
        Assert.True(count.IsDone);
        // The tap jumps to the end instead of breaking off: the final number stands there and the
        // gain is fully visible.
        Assert.Equal((1534, 1), (power.afterNum.num, power.addNumGroup.Alpha));
    }

    [Fact]
    public void ScreenshotsReplaceNoFile()
    {
        var folder = Directory.CreateTempSubdirectory("shots");
        try
        {
            // The first free name has no number, and counting then begins at 0.
            foreach (var name in new[] { "ScreenShot.png", "ScreenShot_0.png", "ScreenShot_1.png" })
            {
                var path = Game.Debug.ScreenCapture.FreePath(folder.FullName, "ScreenShot");
                Assert.Equal(Path.Combine(folder.FullName, name), path);
                // The file must exist before the next round, because it is what makes the name
                // taken. Without it the same name would come back.
                File.WriteAllText(path, "");
            }
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    /// <summary>
    /// Writes down each gesture the touch system reports, in the order of arrival.
    /// </summary>
    private sealed class Witness(List<string> seen)
        : Component,
            ITouchStartHandler,
            ITouchEndHandler,
            IFlickHandler,
            IHoldHandler,
            ISwipeHandler
    {
        public void OnTouchStart(ExtraTouchEventData touch) => seen.Add("start");

        public void OnTouchEnd(ExtraTouchEventData touch) => seen.Add("end");

        public void OnFlick(ExtraTouchEventData touch) => seen.Add("flick");

        public void OnHold(ExtraTouchEventData touch) => seen.Add("hold");

        public void OnSwipe(ExtraTouchEventData touch)
        {
            // One movement can report a swipe several times, so only the first is noted. This
            // keeps the expected words independent of the number of steps.
            if (!seen.Contains("swipe"))
                seen.Add("swipe");
        }
    }

    /// <summary>
    /// The numbers enclose the limits: a hold begins somewhere between 6 and 15 frames of rest. A
    /// way of 150 after a short rest is a flick, while 50 is too short and a rest of 25 frames too
    /// long for one. The flick is told after the end of the touch.
    /// </summary>
    [Theory]
    [InlineData(6, 0, "start end"), InlineData(15, 0, "start hold end")]
    [InlineData(3, 150, "start swipe end flick"), InlineData(25, 150, "start hold swipe end"), InlineData(3, 50, "start swipe end")]
    public void GesturesAreToldApartByTimeAndWay(int rest, float way, string expected)
    {
        var field = stage.Ui.Node("field", 800, 800);
        field.Add(new TouchArea());
        field.Add(new Witness(seen));
        stage.Show(field);
        // The way is covered in two steps, for example 75 and then 150. Without a way the finger
        // only rests and is lifted.
        stage.Touch(default, rest, way > 0 ? [new(way / 2, 0), new(way, 0)] : []);
        Assert.Equal(expected, string.Join(" ", seen));
    }

    [Theory, InlineData(false, "left"), InlineData(true, "left right")]
    public void TwoFingersOpenTwoScreensOnlyWhereBothAreWanted(bool isMultiTouch, string expected)
    {
        stage.Input.AllowFingers(stage, isMultiTouch);
        Vector2[] places = [new(-250, 0), new(250, 0)];
        foreach (var (i, name) in new[] { "left", "right" }.Index())
        {
            var button = stage.Show(stage.Ui.Button(name, width: 300));
            button.Owner.Rect.AnchoredPosition = places[i];
            // Each round has its own name variable, so each click reports its own button.
            button.onClick += () => seen.Add(name);
        }
        // Both fingers go down before either is lifted, so the two presses overlap. Pressed one
        // after the other, both buttons would answer in either mode.
        foreach (var phase in new[] { TouchPhase.Began, TouchPhase.Ended })
            for (var finger = 0; finger < 2; finger++)
            {
                // The places are measured from the middle of the screen, but the input expects
                // them from its corner, hence half the screen size is added.
                stage.Input.Touch(finger, phase, places[finger] + stage.Input.ScreenSize / 2);
                stage.Frames(1);
            }
        Assert.Equal(expected, string.Join(" ", seen));
    }

    [Fact]
    public void ASearchWaitsUntilThePlayerStopsTyping()
    {
        var search = stage.Show(stage.Ui.Search("Who?", 600));
        search.textInputField.Owner.Add(new InputSupport { check = text => !text.Contains('<') });
        search.onSearch += seen.Add;
        search.textInputField.Edit(true);
        // The third piece contains a forbidden sign and is refused as a whole, including its "n".
        // What stays is "W", "re" and the last "n", together "Wren".
        foreach (var typed in new[] { "W", "re", "<n", "n" })
        {
            stage.Input.Type(typed);
            // These pauses are too short to count as the end of typing.
            stage.Frames(5);
        }
        Assert.Empty(seen);
        stage.Frames(60);
        stage.Press(Key.Enter);
        // The long pause and the Enter key after it together give exactly one search, so the same
        // words are not searched for twice.
        Assert.Equal(["Wren"], seen);
    }

    [Fact]
    public void AnOldNameWithForbiddenSignsGivesWayToANewOne()
    {
        var field = stage.Ui.Field("", 600);
        // Set before the check is attached, which is how a name from older rules can be in the
        // field at all.
        field.Text = "<Wren>";
        field.Owner.Add(new InputSupport { check = text => !text.Contains('<') });
        stage.Show(field);
        field.Edit(true);
        // The "!" disappears together with the old name, "I" is accepted, "<" is refused without
        // harming the "I", and "o" is added.
        foreach (var typed in new[] { "!", "I", "<", "o" })
        {
            stage.Input.Type(typed);
            stage.Frames(5);
        }
        Assert.Equal("Io", field.Text);
    }

    [Fact]
    public void ALockedTabIsToldButNotChosen()
    {
        // Collects the reported tabs apart from the chosen one, since the two differ for a locked
        // tab.
        var told = new List<int>();
        var tabs = stage.Show(stage.Ui.TabGroup(900, 90, "A", "B", "C"));
        tabs.SetOnTabChangeEvent(told.Add);
        tabs.SetLockTab(2);
        // Three tabs share a width of 900, so their middles lie at -300, 0 and 300. The touches
        // meet the locked C and then B twice.
        foreach (var x in new[] { 300, 0, 0 })
            stage.Touch(new(x, 0));
        // The locked tab is reported, so that a page can explain it. The second touch on B is not,
        // as B is already chosen.
        Assert.Equal([2, 1], told);
        Assert.Equal(1, tabs.currentIndex);
    }

    //          owned limit each budget cost tradable traded
    [Theory]
    [
        InlineData(990, 1000, 3, 100, 10, -1, 0, 4),
        InlineData(0, 1000, 1, 95, 10, -1, 0, 9),
        InlineData(0, 1000, 1, 1000, 1, 5, 3, 2),
        InlineData(1000, 1000, 1, 1000, 1, -1, 0, 0),
        InlineData(0, 1000, 1, 1000, 1, -1, 0, 100, 100)
    ]
    public void AnExchangeStopsWhereStoreOrPurseEnds(
        long owned,
        long limit,
        int each,
        long budget,
        int cost,
        int tradable,
        int traded,
        int most,
        int? atOnce = null
    ) => Assert.Equal(most, ItemChangeSlider.MostOf(new(owned, limit, each, tradable, traded, 0, atOnce), new(budget, cost)));

    [Fact]
    public void WhatIsNearMovesFurtherAndGlidesBack()
    {
        var picture = stage.Show(stage.Ui.Illustration(3, 600, 800));
        stage.Input.Touch(0, TouchPhase.Began, stage.Input.ScreenSize / 2);
        stage.Frames(2);
        // The finger moves 200 to the right and stays down, so the layers can settle in their
        // shifted places.
        stage.Input.Touch(0, TouchPhase.Moved, stage.Input.ScreenSize / 2 + new Vector2(200, 0));
        stage.Frames(60);
        float[] places = [.. picture.layers.Select(static layer => layer.Rect.AnchoredPosition.X)];
        Assert.Equal(0, places[0]);
        // The layer behind moves against the finger, the ones in front move with it, and the
        // nearest goes more than twice as far as the one before it. The places are joined as the
        // message for a failure.
        Assert.True(places[1] < 0 && places[2] > 0 && places[3] > places[2] * 2, string.Join(" ", places));
        stage.Input.Touch(0, TouchPhase.Ended, stage.Input.ScreenSize / 2 + new Vector2(200, 0));
        stage.Frames(90);
        // The layers glide towards their places, so a small rest of up to .1 is allowed.
        Assert.All(picture.layers, static layer => Assert.InRange(layer.Rect.AnchoredPosition.Length(), 0, .1f));
    }

    /// <summary>The wind blows the way of the drag, and each further flick spins the sky faster.</summary>
    [Fact]
    public void TheLargePictureFollowsTheHand()
    {
        var picture = stage.Show(stage.Ui.Illustration(3, 600, 800));
        float SpeedOf(int layer) => picture.layers[layer].GetInChildren<Animator>()!.Speed;
        var middle = stage.Input.ScreenSize / 2;
        stage.Input.Touch(0, TouchPhase.Began, middle);
        stage.Frames(2);
        // Left first and then right without lifting the finger, so the wind also has to turn round
        // during one drag.
        foreach (var side in new[] { -1, 1 })
        {
            stage.Input.Touch(0, TouchPhase.Moved, middle + new Vector2(side * 500, 0));
            stage.Frames(60);
            Assert.Equal((side, side), (MathF.Sign(SpeedOf(1)), MathF.Sign(SpeedOf(3))));
        }
        stage.Input.Touch(0, TouchPhase.Ended, middle + new Vector2(500, 0));
        stage.Frames(60);
        // After the release the wind calms down to its usual speed of 1 and does not keep the last
        // direction's strength.
        Assert.Equal(1, SpeedOf(1), .1f);
        List<float> speeds = [SpeedOf(0)];
        for (var flick = 0; flick < 5; flick++)
        {
            stage.Touch(default, 1, new(100, 0), new(200, 0));
            stage.Frames(25);
            speeds.Add(SpeedOf(0));
        }
        // The speeds are equal to their own sorted order, so no flick and no pause between two
        // flicks slows the sky down.
        Assert.Equal(speeds.Order(), speeds);
        // Six readings with five different values mean that just one flick left the speed as it
        // was. The last reading is 14.
        Assert.Equal((5, 14), (speeds.Distinct().Count(), speeds[^1]));
    }

    [Fact]
    public void AMapGrowsAroundTheFingers()
    {
        var content = stage.Ui.Node("map", 1200, 1200);
        content.Rect.Pin(new(0, 1), default, new(1200, 1200));
        var window = stage.Ui.Node("window", 600, 600, content);
        window.Add(new TouchArea());
        var view = window.Add(new ScrollView { Content = content.Rect, Horizontal = true });
        window.Add(new PinchControll { target = content.Rect, Scroll = view });
        stage.Show(window);
        // Scrolls away from the corner first, so that the map has room to move in while it grows.
        view.Offset = new(-300, 300);
        var middle = new Vector2(90, -40);
        // The point of the map that lies between the fingers, in the map's own space. It is taken
        // before the pinch and must still be there afterwards.
        var before = content.Rect.InversePoint(new(middle, 0));
        for (var step = 0; step < 6; step++)
        {
            // The sides -1 and 1 give the finger numbers 0 and 2. Each finger starts 60 from the
            // middle and ends 110 from it, so their distance grows from 120 to 220 in five moves.
            foreach (var side in new[] { -1, 1 })
                stage.Input.Touch(
                    side + 1,
                    step == 0 ? TouchPhase.Began : TouchPhase.Moved,
                    middle + new Vector2(side * (60 + step * 10), 0) + stage.Input.ScreenSize / 2
                );
            stage.Frames(1);
        }
        // The scale is not simply the ratio of the distances, which would be about 1.83.
        Assert.Equal(2, content.Rect.LocalScale.X, .001f);
        Assert.InRange(Vector3.Distance(before, content.Rect.InversePoint(new(middle, 0))), 0, .01f);
    }

    /// <summary>Only the map is scaled, but a button beside it lies under one of the fingers. The back key still presses others.</summary>
    [Theory]
    [InlineData(0, 400)]
    [InlineData(400, 0)]
    public void AFingerOfAPinchPressesNothing(float first, float second)
    {
        var page = stage.Ui.Node("page", 1000, 1000);
        var (button, back, map) = (stage.Ui.Button("Go"), stage.Ui.Button("Back"), stage.Ui.Node("map", 100, 100));
        var (clicks, steps) = (0, 0);
        button.onClick += () => clicks++;
        back.onClick += () => steps++;
        map.Add(new PinchControll { target = map.Rect });
        stage.Show(page);
        foreach (var part in new[] { back.Owner, button.Owner, map })
            part.SetParent(page);
        // Both fingers are down before the first is lifted. The two cases swap which of them meets
        // the button, as the first finger touches it before there is any pinch.
        foreach (var phase in new[] { TouchPhase.Began, TouchPhase.Ended })
        foreach (var (finger, place) in new[] { first, second }.Index())
        {
            stage.Input.Touch(finger, phase, stage.Input.ScreenSize / 2 + new Vector2(0, place));
            stage.Frames(2);
        }
        // Calls the click directly and without a finger, so it may not be held back by the pinch.
        back.OnPointerClick(new PointerEvent());
        Assert.Equal((0, 1), (clicks, steps));

        // A single finger afterwards presses again, so the pinch may not block the button beyond
        // its own end.
        foreach (var phase in new[] { TouchPhase.Began, TouchPhase.Ended })
        {
            stage.Input.Touch(0, phase, stage.Input.ScreenSize / 2);
            stage.Frames(2);
        }
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void ARunningNumberEndsOnItsOwnValue()
    {
        var ended = 0;
        var number = stage.Show(stage.Ui.CountUp(0));
        number.Play(0, 1_284_609, () => ended++, animationTime: 1);
        stage.Frames(30);
        // Halfway the number must lie strictly between its ends, which shows that it really runs.
        Assert.InRange(number.num, 1, 1_284_608);
        stage.Frames(40);
        // The end is the exact value and not a rounded step, written with separators, and the
        // callback has come once.
        Assert.Equal((1_284_609, "1,284,609", 1), (number.num, number.Get<TextExpansion>()!.Content, ended));
    }

    /// <summary>Another count takes the place of the first one, also where there is nothing to count.</summary>
    [Fact]
    public void ADigitCountRollsUpAndDownAndCanBeReplaced()
    {
        List<string> ended = [];
        var digits = stage.Show(stage.Ui.Digits(0, Style.Number));
        var count = digits.Owner.Add(new CountUp { countTime = .5f });
        count.Play(0, 100, () => ended.Add("up"));
        stage.Frames(15);
        Assert.InRange(digits.value, 1, 99);
        // Replaces the running count. Its callback "up" must never come, or the caller would take
        // the first count for finished.
        count.Play(100, 0, () => ended.Add("down"));
        // The new start value is visible at once, before another frame has passed.
        Assert.Equal(100, digits.value);
        stage.Frames(40);
        // Start and end are equal, yet the callback still has to come, because callers wait for
        // it.
        count.Play(5, 5, () => ended.Add("still"));
        stage.Frames(2);
        Assert.Equal((5, "down still"), (digits.value, string.Join(' ', ended)));
    }

    /// <summary>
    /// Counts how often a sound is stopped, to find out whether a gauge silences a sound that
    /// others may be using.
    /// </summary>
    private sealed class CountingSound : ISystemSound
    {
        public int Stops { get; private set; }

        public void Play(SystemCue cue) { }

        public void Stop(SystemCue cue) => Stops++;
    }

    [Fact]
    public void ExperienceRunsThroughEveryLevelThatWasWon()
    {
        var master = new OriginalMasterData();
        // A simple table: level n begins at (n - 1) * 100, so level 2 begins at 100 and level 3 at
        // 200.
        for (var level = 1; level <= ExpTable.LevelMax; level++)
            master.exp_master.data.Add(
                new()
                {
                    id = level,
                    chara_level = (short)level,
                    exp_num = (level - 1) * 100,
                }
            );
        new SceneObject("master").Add(new DataBaseRoot(new MasterFiles(Path.GetTempPath(), "a key for tests."), host: null!, master));
        var sounds = new CountingSound();
        stage.World.AddService<ISystemSound>(sounds);
        var gauge = stage.Show(stage.Ui.ExpGauge(800));
        var levels = new List<int>();
        var ended = 0;
        // Without a gain it only shows its place: others may be counting up to the same sound.
        gauge.SetupExpGage(0, 150, 150, () => ended++);
        // 150 lies halfway between 100 and 200, hence .5. The callback has already come without a
        // single frame.
        Assert.Equal((.5f, 1, 0), (gauge.gauge.GageValue, ended, sounds.Stops));
        ended = 0;
        gauge.SetupExpGage(0, 50, 250, () => ended++, levels.Add);
        // 50 to the next level both before and after the gain: 100 - 50 and 300 - 250.
        Assert.Equal(50, gauge.Missing);
        stage.Frames(120);
        // From 50 to 250 the gauge passes 100 and 200, and each level is reported in turn instead
        // of only the last one.
        Assert.Equal([2, 3], levels);
        Assert.Equal((.5f, 50, 1), (gauge.gauge.GageValue, gauge.Missing, ended));

        // An amount far beyond the table has no next level to measure against, so the gauge ends
        // up full.
        gauge.SetupExpGage(0, 250, long.MaxValue, null);
        stage.Frames(120);
        Assert.Equal((1, ""), (gauge.gauge.GageValue, gauge.expGaugeText.Content));
        gauge.SetupAddExpGage(0, 250, 280);
        // Level 3 reaches from 200 to 300: 250 fills .5, 280 with the gain fills .8, and 20 are
        // missing.
        Assert.Equal((.5f, .8f, 20), (gauge.gauge.GageValue, gauge.addExpGauge!.GageValue, gauge.Missing));
    }

    [Fact]
    public void BoundWordsFollowTheLanguageAndFreeOnesStay()
    {
        // Builds a table with a single text, so that two languages differ in nothing but this
        // entry.
        LanguageMasterData Language(string text)
        {
            var data = new LanguageMasterData();
            data.AddData(new LanguageData(Kind.COM, [new LanguageInfo(52, text)]));
            return data;
        }
        stage.World.AddService(Language("{0} days left"));
        var (bound, free) = (stage.Ui.Label("", Style.Body), stage.Ui.Label("Wren", Style.Body));
        // Binds the label to the entry and keeps the 3, which the label needs again when the
        // language changes.
        bound.UpdateLocalize(Kind.COM, 52, 3);
        Assert.Equal("3 days left", bound.Content);
        stage.World.AddService(Language("あと{0}日"));
        // The free label was never bound, so the refresh has to leave its word alone.
        foreach (var text in new[] { bound, free })
            text.UpdateDefaultLocalize();
        Assert.Equal(("あと3日", "Wren"), (bound.Content, free.Content));
    }

    [Fact]
    public void BonusesTakeTurns()
    {
        var ticker = stage.Show(stage.Ui.Ticker(600));
        ticker.Setup("A", "B");
        var shown = new List<string>();
        for (var i = 0; i < 5; i++)
        {
            shown.Add(ticker.buffText.Content);
            // The pause lets exactly one change happen between two readings. It has to be adapted
            // if the ticker gets another rhythm.
            stage.Frames(125);
        }
        Assert.Equal(["A", "B", "A", "B", "A"], shown);
        // Without any bonus the whole ticker disappears instead of showing an empty line.
        ticker.Setup();
        Assert.False(ticker.Owner.Active);
    }

    [Fact]
    public void ScriptsMoveTheHolesOfAMask()
    {
        var mask = stage.Ui.Node("mask", 1000, 800).Add(new Image()).Owner.Add(new CircleMask());
        stage.Show(mask);
        // A time of 0 applies a command at once, so the first comparisons need no frames.
        void Play(string command, string param, float time = 0) => mask.PlayAnimation(command, time, param, Eases.Linear);
        // The number after the dash chooses the hole, and a command without one means hole 0.
        Play("MoveTo-1", "(20, 30)");
        Play("MoveOffsetTo-1", "5");
        // Measured from the lower edge: at a height of 800 it lies at -400, and 100 above it is
        // -300.
        Play("MoveToBottom", "0, 100");
        // A parameter that cannot be read leaves the size at 0 and does not throw.
        Play("SizeTo-2", "broken");
        Play("FadeTo", "0.5");
        Assert.Equal(
            (new Vector2(20, 30), new Vector2(5), new Vector2(0, -300), 0f, .5f),
            (mask.GetPosition(1), mask.GetOffset(1), mask.GetPosition(0), mask.GetSize(2), mask.Color.A)
        );
        // The material gets position and offset added up: 20 + 5 and 30 + 5.
        Assert.Equal((25f, 35f), (mask.Get<Image>()!.Material!.Float("_Pos1X"), mask.Get<Image>()!.Material!.Float("_Pos1Y")));

        Play("SizeTo", "80", time: .5f);
        Assert.True(mask.IsAnimation);
        stage.Frames(40);
        Assert.Equal((false, 80f), (mask.IsAnimation, mask.GetSize(0)));
        Play("SizeTo", "10", time: .5f);
        Play("MoveTo", "10", time: .5f);
        // Ends only the change of size. The move goes on, and a stop for a name that is not
        // running does not end it either.
        Play("StopByName", "SizeTo");
        Play("Stop", "shake");
        Assert.True(mask.IsAnimation);
        Play("Stop", "");
        Assert.False(mask.IsAnimation);
    }

    [Fact]
    public void WordsOfAButtonComeUpAgainAfterEveryPress()
    {
        var button = stage.Show(stage.Ui.Button("Go"));
        button.onClick += static () => { };
        // The presses follow each other without a pause, so a small error in the way back would
        // add up.
        for (var i = 0; i < 3; i++)
            stage.Touch(default);
        stage.Frames(30);
        Assert.Equal(default, button.Owner.Find("face")!.Rect.AnchoredPosition);
    }

    /// <summary>
    /// At least 30 days must have passed: 29 are too few and 30 are enough. A count of 0 is too
    /// early and 4 is too many, however long ago the last time was. A last choice of 1 rules out
    /// asking again, while -1 and 2 allow it.
    /// </summary>
    [
        Theory,
        InlineData(0, -1, 99, false),
        InlineData(1, 2, 29, false),
        InlineData(1, 2, 30, true),
        InlineData(3, -1, 30, true),
        InlineData(4, 2, 99, false),
        InlineData(2, 1, 99, false)
    ]
    public void AKindWordIsAskedForSeldom(int count, int last, long days, bool isAgain) =>
        Assert.Equal(isAgain, ReviewDialog.IsAgain(count, (ReviewDialog.Choice)last, days, 30));

    [Theory, InlineData(DiffusionFilter.Quality.QUARTER, .877953f, .061003f), InlineData(DiffusionFilter.Quality.HALF, .460659f, .236510f)]
    public void SoftLightAddsUpToTheWholePicture(DiffusionFilter.Quality quality, float middle, float next)
    {
        var weights = DiffusionFilter.GaussParam(3, quality);
        Assert.Equal(middle, weights[0], 1e-5f);
        Assert.Equal(next, weights[1], 1e-5f);
        // The first weight is for the middle and each further one is used on both sides, so it
        // counts twice. For HALF the further weights must add up to (1 - .460659) / 2, about
        // .26967. A sum other than 1 would brighten or darken the picture.
        Assert.Equal(1, weights[0] + 2 * weights[1..].Sum(), 1e-5f);
    }

    /// <summary>The first number stands until a second has begun to pass, and 0 is seen during the last one.</summary>
    [Fact]
    public void ACountdownEndsOnce()
    {
        var timer = stage.Ui.Label("", Style.Cell).Owner.Add(new CountDownTimer());
        stage.Show(timer);
        void Start() => timer.StartCountDown(3, () => seen.Add("over"));
        Start();
        stage.Frames(30);
        Assert.Equal(2, timer.value);
        // A second start begins at the start, and a stop ends it for good.
        Start();
        stage.Frames(170);
        // The first start is 200 frames old by now, 3.3 seconds at sixty frames a second, and
        // would have ended. The second one has had 170 and is still in its last second.
        Assert.Equal((0, 0), (timer.value, seen.Count));
        stage.Frames(60);
        Assert.Equal(["over"], seen);
        Start();
        timer.StopCountDown();
        // Longer than the whole countdown, so a stopped timer that secretly ran on would add a
        // second "over".
        stage.Frames(240);
        Assert.Equal(["over"], seen);
    }
}
