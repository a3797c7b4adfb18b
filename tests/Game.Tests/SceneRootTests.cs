/*
 * Drives SceneRoot frame by frame and checks which screen is shown, in what order the screens are
 * called and whether input comes free again. Small screens inside the class write their calls to a
 * shared static list, or fail at a step named in a static field. The constructor leaves screen A
 * shown and the list empty. From there a test asks for changes, openings and closings, steps the
 * world until the request is done or the root is idle, and then looks at the result.
 */
using System.Collections;
using Vortan.Engine;
using Vortan.Engine.Input;
using Vortan.Engine.UI;
using Vortan.Game;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;

namespace Vortan.Tests;

public sealed class SceneRootTests : IDisposable
{
    /// <summary>
    /// Static, because the screens are made by static methods that know nothing of the test. xUnit
    /// runs the tests of one class one after another, so their entries don't mix.
    /// </summary>
    private static readonly List<string> calls = [];

    /// <summary>
    /// Writes a call down before passing it on to the base, so the list shows the order in which
    /// the root calls, even if the base sets off more in turn.
    /// </summary>
    private sealed class Probe(string name) : SceneBase
    {
        /// <summary>
        /// Stays refuses to be left. Asks first opens a question and waits until it has closed.
        /// With both set, the question comes before the refusal.
        /// </summary>
        public bool Stays,
            Asks;

        /// <summary>
        /// The pool keeps this screen's object for the next visit. The test of the arrow keys
        /// depends on that, since it expects the very same object to have the focus after a return.
        /// </summary>
        [Screen("A", Pool = true)]
        private static SceneObject A(UiKit ui) => View(ui, "A", SceneType.Menu);

        /// <summary>
        /// Two tags lead to this screen. The root reports the one that was asked for, so Go("Bee")
        /// ends at "Bee", while the list says B in both cases.
        /// </summary>
        [Screen("B", "Bee")]
        private static SceneObject B(UiKit ui) => View(ui, "B", SceneType.Menu);

        /// <summary>
        /// The back button leads to B and not to the screen before, so a test can tell its click
        /// from a plain return. The second button gives the arrow keys somewhere to go.
        /// </summary>
        [Screen("Inner")]
        private static SceneObject Inner(UiKit ui)
        {
            var back = ui.IconButton("back");
            back.seType = ButtonExpansion.SeType.Back;
            back.onClick += static () => SceneRoot.Instance.ChangeScene("B");
            var beside = UiKit.At(ui.IconButton("next"), .5f, .5f, 300);
            return ui.Screen(animation => new Probe("Inner") { sceneType = SceneType.Menu, animationContller = animation }, back, beside);
        }

        [Screen("Ask")]
        private static SceneObject Ask(UiKit ui) => View(ui, "Ask", SceneType.Dialog);

        private static SceneObject View(UiKit ui, string name, SceneType type) =>
            ui.Screen(animation => new Probe(name) { sceneType = type, animationContller = animation });

        private void Note(string call) => calls.Add($"{name}.{call}");

        public override IEnumerator ChangeSceneCheckProc()
        {
            Note("Check");
            // A request to open is done only when the opened screen has closed, so the check rests
            // here until the question is answered.
            if (Asks)
                yield return Root.OpenScene("Ask");
            if (Stays)
                isChangeSceneEnable = false;
        }

        public override void SetUpScene()
        {
            Note("SetUp");
            base.SetUpScene();
        }

        public override void BeforeLoad(Action loadEvent)
        {
            Note("Load");
            base.BeforeLoad(loadEvent);
        }

        public override void FadeinStart()
        {
            Note("In");
            base.FadeinStart();
        }

        public override void DoneStart()
        {
            Note("Start");
            base.DoneStart();
        }

        public override void FadeoutStart()
        {
            Note("Out");
            base.FadeoutStart();
        }

        public override void DoneEnd()
        {
            Note("End");
            base.DoneEnd();
        }

        public override void Dispose()
        {
            Note("Dispose");
            base.Dispose();
        }
    }

    /// <summary>Asks one thing after the other.</summary>
    private sealed class Errand : FlowScene
    {
        [Screen("Errand")]
        private static SceneObject View(UiKit ui) => Build(ui, new Errand());

        /// <summary>
        /// Each step holds the flow until its dialog is gone, so the second question can't come
        /// before the first is answered.
        /// </summary>
        protected override IEnumerator Steps()
        {
            yield return Root.OpenScene("Ask");
            yield return Root.OpenScene("Ask");
        }
    }

    /// <summary>Finds nothing to say.</summary>
    private sealed class Silence : FlowScene
    {
        [Screen("Silence")]
        private static SceneObject View(UiKit ui) => Build(ui, new Silence());

        protected override IEnumerator Steps()
        {
            yield return Wait.Seconds(.2f);
        }
    }

    /// <summary>Fails in one of its steps.</summary>
    private sealed class Broken : SceneBase
    {
        /// <summary>
        /// The screen is made without arguments, so the name of the failing step comes through this
        /// field. The value outlives a test, so a test that opens this screen has to set it first.
        /// </summary>
        public static string Step = "";

        protected override BackSceneInfo Behind => new("A");

        [Screen("Broken")]
        private static SceneObject View(UiKit ui) =>
            ui.Screen(animation => new Broken { sceneType = SceneType.Menu, animationContller = animation });

        /// <summary>
        /// Whether a method calls this before or after its base decides how far the screen has come
        /// when it fails.
        /// </summary>
        private static void Reach(string step)
        {
            if (step == Step)
                throw new InvalidOperationException("on purpose");
        }

        public override void SetUpScene()
        {
            base.SetUpScene();
            Reach("SetUp");
        }

        /// <summary>
        /// "Load" fails while the root is still calling. "Loading" fails a frame later inside a
        /// coroutine, where the caller of BeforeLoad can't catch it, and the base never gets
        /// loadEvent. The root has to notice that failure in another way.
        /// </summary>
        public override void BeforeLoad(Action loadEvent)
        {
            Reach("Load");
            Run(Steps());

            IEnumerator Steps()
            {
                yield return null;
                Reach("Loading");
                base.BeforeLoad(loadEvent);
            }
        }

        public override void FadeinStart()
        {
            Reach("In");
            base.FadeinStart();
        }

        /// <summary>
        /// "Start" fails before the base has done its part, "Started" after it.
        /// </summary>
        public override void DoneStart()
        {
            Reach("Start");
            base.DoneStart();
            Reach("Started");
        }

        public override IEnumerator ChangeSceneCheckProc()
        {
            yield return null;
            Reach("Check");
        }

        public override void FadeoutStart()
        {
            Reach("Out");
            base.FadeoutStart();
        }

        public override void DoneEnd()
        {
            Reach("End");
            base.DoneEnd();
        }
    }

    private sealed class Host : ScreenHost
    {
        /// <summary>
        /// Waits for nothing, but leaves its mark in the list, so a test sees that saving comes
        /// between the end of the old screen and the setup of the new one.
        /// </summary>
        public override IEnumerator Save()
        {
            calls.Add("save");
            yield break;
        }
    }

    private readonly World world = new();
    private readonly World.Scope scope;
    private readonly SceneRoot root;

    /// <summary>
    /// xUnit makes a new object for each test, so no test inherits the world or the open pages of
    /// another.
    /// </summary>
    public SceneRootTests()
    {
        scope = world.Enter();
        var ui = new UiKit(world);
        GeneralRoot.Build(ui);
        // The game's own assembly is searched as well, because the tests also reach its Home and
        // its error dialogs.
        root = new SceneObject("screens").Add(
            new SceneRoot
            {
                Screens = Screens.Of(typeof(GameStart).Assembly, typeof(Probe).Assembly),
                Ui = ui,
                Host = new Host(),
            }
        );
        Finish(root.ChangeScene("A"));
        calls.Clear();
    }

    public void Dispose()
    {
        scope.Dispose();
        world.Dispose();
    }

    /// <summary>
    /// A refused request is done too, so this alone doesn't prove that the screen was reached. If
    /// it never ends, the message shows the calls that did come.
    /// </summary>
    private void Finish(SceneRequest request) =>
        Assert.True(world.StepUntil(() => request.IsDone), $"Still waiting after {string.Join(" ", calls)}");

    /// <summary>
    /// Only what is written before the action returns is counted, so the action must itself wait
    /// for its requests.
    /// </summary>
    private string Calls(Action act)
    {
        calls.Clear();
        act();
        return string.Join(" ", calls);
    }

    /// <summary>
    /// A request can be done while input is still blocked. After an opening, whose request lasts
    /// until the page closes, this is also how a test waits for the page to have come.
    /// </summary>
    private void AssertIdle()
    {
        Assert.True(
            world.StepUntil(() => !GeneralRoot.Instance.UIRay.display && !root.isChange && !root.isOpenSceneNow && !root.isCloseSceneNow),
            "Input stays blocked."
        );
    }

    [Fact]
    public void AFullChangeCallsBothScreensInTheAgreedOrder()
    {
        // A is asked, fades, ends and is disposed before anything of B is called, with the save in
        // between. onLoad comes when B is set up but not yet loading, and onFinish comes last.
        var order = Calls(() => Finish(root.ChangeScene("B", () => calls.Add("onLoad"), () => calls.Add("onFinish"))));
        Assert.Equal("A.Check A.Out A.End A.Dispose save B.SetUp onLoad B.Load B.In B.Start onFinish", order);
        Assert.Equal(("B", "A"), (root.CurrentSceneTag, root.beforeSceneTag));
        AssertIdle();
    }

    [Fact]
    public void BlackCoversAChange()
    {
        var isCovered = false;
        Finish(root.ChangeScene("B", () => isCovered = GeneralRoot.Instance.UIFade.IsCovered));
        Assert.Equal((true, "B", false), (isCovered, root.CurrentSceneTag, GeneralRoot.Instance.UIFade.display));
        AssertIdle();
    }

    /// <summary>A sign for the few frames that most changes take would flash, and one that fades out must not keep the player waiting.</summary>
    [Fact]
    public void TouchesAreKeptAwayForTheWholeWaitAndASignComesLateAndFades()
    {
        var overlay = GeneralRoot.Instance.UILoading;
        var waiting = overlay.Hold(isConnect: true);
        // For 20 frames, a third of a second, the overlay already takes the touches but shows
        // nothing.
        for (var frame = 0; frame < 20; frame++)
        {
            world.Step(1 / 60f);
            Assert.Equal((true, true, false), (overlay.display, overlay.touches.IsTouchTarget, overlay.IsSeen));
        }
        Assert.True(world.StepUntil(() => overlay.group.Alpha == 1));
        // After this, display turns false while the sign is still seen, so its fading no longer
        // counts as waiting.
        waiting.Dispose();
        Assert.True(world.StepUntil(() => !overlay.display));
        Assert.Equal((true, true), (overlay.IsSeen, overlay.connectTop.ActiveInHierarchy));
        Assert.True(world.StepUntil(() => !overlay.IsSeen));
    }

    /// <summary>Also where a page refuses to be left: then the way is free again.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void PagesThatCloseTogetherAreNotSeenOneByOne(bool stays)
    {
        var (full, fade) = ((Probe)root.activeScene!, GeneralRoot.Instance.UIFade);
        full.Stays = stays;
        foreach (var tag in new[] { "Ask", "Inner", "Ask" })
        {
            root.OpenScene(tag);
            AssertIdle();
        }
        var top = root.piledScene!;
        var going = root.Go("B");
        Assert.True(
            world.StepUntil(() =>
            {
                // In each frame one of these must hold: the top page is still there, the cover
                // hides everything, the request is over, or another full screen has taken A's
                // place. When A refuses, the cover may also be lifting already. Otherwise a lower
                // page would show for a moment.
                Assert.True(root.piledScene == top || fade.IsCovered || going.IsDone || root.activeScene != full || stays && fade.display);
                Assert.DoesNotContain(root.Piled, piled => piled.IsSeen && piled.defalutCanvas!.Owner.Layer > GeneralRoot.PanelLayer);
                return going.IsDone;
            })
        );
        AssertIdle();
        Assert.True(world.StepUntil(() => !fade.display), "The page stays covered.");
        // The pages over A are gone even when A itself refuses to be left.
        Assert.Equal((stays ? "A" : "B", 0), (root.CurrentSceneTag, root.Piled.Count));
    }

    [Fact]
    public void APageIsSeenWhileItAsksWhetherToLeaveIt()
    {
        var (full, fade) = ((Probe)root.activeScene!, GeneralRoot.Instance.UIFade);
        (full.Asks, full.Stays) = (true, true);
        root.OpenScene("Ask");
        AssertIdle();
        var menu = root.piledScene;
        var going = root.Go("B");
        // The first dialog has the same tag as the question, so only comparing the two objects
        // shows that the question has come.
        Assert.True(world.StepUntil(() => root.piledScene is { isSceneEnable: true } top && top != menu && !fade.display));
        // Higher up, it would darken the picture that stays while the page is left.
        Assert.Equal(GeneralRoot.AdditiveLayer, root.piledScene!.defalutCanvas!.Owner.Layer);
        // Closing the question is the answer. A then refuses, and the cover must not appear even
        // for one frame.
        root.CloseScene();
        Assert.True(
            world.StepUntil(() =>
            {
                Assert.False(fade.display);
                return going.IsDone;
            })
        );
        Assert.Equal("A", root.CurrentSceneTag);
    }

    /// <summary>Also when an error over it goes in the same frame in which the next dialog comes.</summary>
    [Fact]
    public void ADialogComesBackAfterAllThatLayOverIt()
    {
        var (camera, ui) = (GeneralRoot.Instance.finalCamera, new UiKit(world));
        var (lowest, error, next) = (Cover(), Cover(), Cover());
        Do(() => camera.PlayMenuFadein(lowest));
        Do(() => camera.PlayMenuFadein(error));
        // No frame passes between the two calls. For a moment nothing lies over the lowest one,
        // and it must not come back for that.
        Do(() =>
        {
            camera.PlayMenuFadeOut(error);
            camera.PlayMenuFadein(next);
        });
        Assert.Equal(0, lowest.Get<CanvasGroup>()!.Alpha);
        Do(() => camera.PlayMenuFadeOut(next));
        Assert.Equal(1, lowest.Get<CanvasGroup>()!.Alpha);
        // The one below it may go while it comes back.
        Do(() => camera.PlayMenuFadein(error));
        Do(() => camera.PlayMenuFadein(next));
        // Called without Do, so that only one frame passes: the error is still coming back when
        // the lowest one goes.
        camera.PlayMenuFadeOut(next);
        world.Step(1 / 60f);
        Do(() => camera.PlayMenuFadeOut(lowest));
        Assert.Equal(1, error.Get<CanvasGroup>()!.Alpha);

        Canvas Cover()
        {
            var canvas = ui.Node("cover").Add(new Canvas());
            canvas.Owner.Add(new CanvasGroup());
            return canvas;
        }

        // 30 frames are half a second, enough for a fade to end before the result is looked at.
        void Do(Action act)
        {
            act();
            for (var frame = 0; frame < 30; frame++)
                world.Step(1 / 60f);
        }
    }

    /// <summary>Errors lie above everything else, but for a page that opens by itself meanwhile.</summary>
    [Fact]
    public void APageOverAnErrorCanBeUsed()
    {
        var error = Tell<CommonErrorDialog>("error");
        root.OpenScene("Inner");
        AssertIdle();
        Assert.True(root.piledScene!.defalutCanvas!.Owner.Layer >= error.defalutCanvas!.Owner.Layer);
        root.CloseScene();
        AssertIdle();
        Assert.Equal((1, GeneralRoot.ErrorLayer), (error.defaultGroup!.Alpha, error.defalutCanvas!.Owner.Layer));
    }

    /// <summary>
    /// Waits half a second beyond idle, so that fades are over, and returns the top page. The cast
    /// fails if something else has come to lie there.
    /// </summary>
    private T Tell<T>(string words)
        where T : CommonDialog
    {
        root.Over<T>(dialog => dialog.SetupNotice(words));
        AssertIdle();
        for (var frame = 0; frame < 30; frame++)
            world.Step(1 / 60f);
        return (T)root.piledScene!;
    }

    [Fact]
    public void AskingForTheScreenThatIsShownSetsItUpAnew()
    {
        Assert.Equal("A.Check A.Out A.End A.Dispose save A.SetUp A.Load A.In A.Start", Calls(() => Finish(root.ChangeScene("A"))));
        AssertIdle();
    }

    [Fact]
    public void ADialogLeavesTheScreenBelowAndReportsWhenItHasClosed()
    {
        // closeReady comes after the dialog's end but before it is disposed, closeFinish after the
        // save. A gets no call, since it stays below.
        var request = root.OpenScene("Ask", unloadReady: () => calls.Add("closeReady"), closeFinish: () => calls.Add("closeFinish"));
        world.StepUntil(() => root.currentScene is { isSceneEnable: true, sceneTag: "Ask" });
        Assert.False(request.IsDone);
        Assert.Equal(
            "Ask.Check Ask.Out Ask.End closeReady Ask.Dispose save closeFinish",
            Calls(() =>
            {
                root.CloseScene();
                Finish(request);
            })
        );
        Assert.Equal("A", root.CurrentSceneTag);
        AssertIdle();
    }

    /// <summary>Otherwise news from the servers could swallow what the player has just begun.</summary>
    [Fact]
    public void ScreensThatOpenInTheSameMomentBothCome()
    {
        var (news, own) = (root.OpenScene("Ask"), root.OpenScene("Inner"));
        Assert.True(world.StepUntil(() => root is { isChange: false, isOpenSceneNow: false, Piled.Count: 2 }), "One of them is lost.");
        Assert.False(news.IsDone || own.IsDone);
        // The page opened second lies on top, so it closes first. In the other order, Finish would
        // wait in vain.
        root.CloseScene();
        Finish(own);
        root.CloseScene();
        Finish(news);
        AssertIdle();
    }

    /// <summary>Otherwise it could be hidden behind the one over which it opens.</summary>
    [Fact]
    public void ANewScreenLiesAboveTheTopOneAlsoWhenALowerOneHasClosed()
    {
        foreach (var tag in new[] { "Inner", "Ask" })
        {
            root.OpenScene(tag);
            AssertIdle();
        }
        // An index counted from the open pages would repeat here: of two pages with 1 and 2, the
        // second stays, and with one page left the new one would get 2 again.
        root.CloseScene(closeTargetScene: root.Piled[0]);
        AssertIdle();
        root.OpenScene("Inner");
        AssertIdle();
        Assert.True(root.Piled[1].piledSceneIndex > root.Piled[0].piledSceneIndex);
    }

    /// <summary>Impatient fingers ask twice, and answer before the page has quite come.</summary>
    [Fact]
    public void SomethingIsAlwaysSeen()
    {
        // Tries 24 × 30 pairs of moments, one frame apart, within half a second of the first
        // request. If both fall in one frame, the second page is asked for before the closing.
        for (var again = 0; again < 24; again++)
        for (var close = 0; close < 30; close++)
        {
            List<SceneRequest> requests = [root.OpenScene("Inner")];
            for (var frame = 0; frame < 30; frame++)
            {
                if (frame == again)
                    requests.Add(root.OpenScene("Inner"));
                if (frame == close)
                    root.piledScene?.SceneCloseAction();
                world.Step(1 / 60f);
            }
            AssertIdle();
            while (root.Piled.Count > 0)
            {
                Assert.True(IsSeen(root.piledScene), $"again {again}, close {close}: {root.Piled.Count} pages, and none is seen.");
                root.CloseScene();
                AssertIdle();
            }
            Assert.True(IsSeen(root.activeScene), $"again {again}, close {close}: the page below is not seen.");
            Assert.All(requests, static request => Assert.True(request.IsDone));
        }

        static bool IsSeen(SceneBase? screen) => screen is { Enabled: true, defaultGroup: { Alpha: 1, BlocksTouches: true } };
    }

    /// <summary>News, impatient fingers and screens that end by themselves, all in the same moments.</summary>
    [Fact]
    public void WhateverComesTogetherEnds()
    {
        string[] over = ["Ask", "Inner", "Errand", "Broken"],
            full = ["A", "B", "Inner"];
        Broken.Step = "";
        // The same seed gives the same acts again, and the messages name it, so a failure can be
        // repeated.
        for (var seed = 0; seed < 400; seed++)
        {
            var (random, requests, acts) = (new Random(seed), new List<SceneRequest>(), new List<string>());
            for (var act = 0; act < 12; act++)
            {
                // Kinds 0 to 2 open a page, 3 and 4 close one, 5 and 6 change the full screen, and
                // 7 lets the top page close in its own way. The target may lie anywhere in the
                // pile, and is null if the pile is empty.
                var (kind, tag, place) = (random.Next(8), over[random.Next(over.Length)], full[random.Next(full.Length)]);
                var target = root.Piled.Count > 0 ? root.Piled[random.Next(root.Piled.Count)] : null;
                acts.Add($"{kind} {(kind < 3 ? tag : kind < 5 ? target?.sceneTag : place)}");
                if (kind < 3)
                    requests.Add(root.OpenScene(tag));
                else if (kind < 5)
                    root.CloseScene(closeTargetScene: target);
                else if (kind == 5)
                    requests.Add(root.Go(place));
                else if (kind == 6)
                    requests.Add(root.ChangeScene(place));
                else
                    root.piledScene?.SceneCloseAction();
                // Up to 13 frames pass, or none, so two acts can fall in the same frame.
                Step(random.Next(14));
            }
            var told = $"seed {seed}: {string.Join(", ", acts)}";
            // Each round waits until the root is idle and still idle ten frames later, checks the
            // page that should be seen, and closes it.
            for (var closed = 0; ; closed++)
            {
                // News may follow by themselves.
                do Assert.True(world.StepUntil(IsIdle), $"{told}. It stays busy.");
                while (!Step(10));
                // A flow is passed over, since the dialogs that it opens do the showing.
                var seen = root.Piled.LastOrDefault(static piled => piled.sceneType != SceneType.Flow) ?? root.activeScene;
                Assert.True(
                    seen is { Enabled: true, sceneState: SceneBase.SceneState.Wait, defaultGroup: { Alpha: 1, BlocksTouches: true } },
                    $"{told}. {seen?.key} is not seen: {seen?.sceneState} {seen?.Enabled} {seen?.defaultGroup?.Alpha} {seen?.defaultGroup?.BlocksTouches} of {string.Join(" ", root.Piled.Select(static piled => piled.key))}."
                );
                if (root.Piled.Count == 0)
                    break;
                // A flow opens its second question after the first has closed, so there can be
                // more rounds than pages at the start. The limit catches pages that keep coming
                // back.
                Assert.True(closed < 50, $"{told}. There is no end.");
                root.CloseScene(closeTargetScene: seen);
            }
            // Openings are done only when their pages have closed, so this can be asked only after
            // the pile is empty.
            Assert.True(world.StepUntil(() => requests.TrueForAll(static request => request.IsDone)), $"{told}. Somebody still waits.");
        }

        bool IsIdle() => root is { isChange: false, isOpenSceneNow: false, isCloseSceneNow: false } && !GeneralRoot.Instance.UIRay.display;

        bool Step(int frames)
        {
            for (; frames > 0; frames--)
                world.Step(1 / 60f);
            return IsIdle();
        }
    }

    [Fact]
    public void AFlowLeadsFromOneQuestionToTheNextAndEndsWithThem()
    {
        var whole = root.OpenScene("Errand");
        for (var i = 0; i < 2; i++)
        {
            Assert.True(
                world.StepUntil(() => root.currentScene is { isSceneEnable: true, sceneTag: "Ask" }),
                "The next question is missing."
            );
            root.CloseScene();
            // Otherwise the next round could find the first question, still on its way out, and
            // take it for the second.
            Assert.True(world.StepUntil(() => !root.isCloseSceneNow));
        }
        Finish(whole);
        Assert.Equal("A", root.CurrentSceneTag);
        AssertIdle();

        // Leaving ends the question, and the caller is told.
        var left = root.OpenScene("Errand");
        world.StepUntil(() => root.currentScene is { isSceneEnable: true, sceneTag: "Ask" });
        // The open question and the flow under it both go, although the flow had a step left.
        Finish(root.Go("Bee"));
        Assert.Equal((true, "Bee", 0), (left.IsDone, root.CurrentSceneTag, root.Piled.Count));
        AssertIdle();
    }

    [Fact]
    public void APageThatCouldNotLoadSaysSoAndLeadsBack()
    {
        Broken.Step = "Loading";
        Finish(root.ChangeScene("Broken"));
        Assert.True(world.StepUntil(() => root.currentScene is ErrorDialog { isSceneEnable: true }), "Nobody tells the player.");
        ((ErrorDialog)root.currentScene!).buttons[0].OnPointerClick(new());
        Assert.True(world.StepUntil(() => root.currentScene is { isSceneEnable: true, sceneTag: "A" }), root.CurrentSceneTag);
    }

    /// <summary>The footer takes touches while the cover still lifts.</summary>
    [Fact]
    public void APageThatWasLeftAtOnceIsNotTakenForBroken()
    {
        Finish(root.ChangeScene("B"));
        root.ChangeScene("A");
        Assert.True(world.StepUntil(() => root is { isChange: false, CurrentSceneTag: "A" }), "The page never comes.");
        Finish(root.ChangeScene("B"));
        Finish(root.ChangeScene("A"));
        // One more second, in which a mistaken error or return would change the screen.
        for (var frame = 0; frame < 60; frame++)
            world.Step(1 / 60f);
        Assert.Equal("A", root.CurrentSceneTag);
    }

    /// <summary>Whatever fails, all that was held is free again, and the player gets on.</summary>
    [Theory]
    [InlineData("SetUp"), InlineData("onLoad"), InlineData("Load"), InlineData("In"), InlineData("Start"), InlineData("Started")]
    [InlineData("Check"), InlineData("Out"), InlineData("End"), InlineData("onClose")]
    public void APageThatFailsCanBeLeft(string step)
    {
        Broken.Step = step;
        // The page is tried once over A and once as a full screen. Only this opening has an
        // onClose, so that case goes through the second round without a failure.
        var opened = root.OpenScene("Broken", () => Fail("onLoad"), () => Fail("onClose"));
        Leave(() => root.CloseScene());
        Finish(opened);
        Finish(root.ChangeScene("Broken", () => Fail("onLoad")));
        Leave(() => root.ChangeScene("B"));
        Assert.Empty(root.Piled);

        void Fail(string here)
        {
            if (here == step)
                throw new InvalidOperationException("on purpose");
        }

        // Closes an error, if there is one.
        void Leave(Action leave)
        {
            Assert.True(
                world.StepUntil(() => root.currentScene is { isSceneEnable: true, sceneTag: "Broken" or "ErrorDialog" }),
                "It never came."
            );
            // A failure may come some frames after the page is shown, so a second passes before
            // the test looks at which of the two is there.
            for (var frame = 0; frame < 60; frame++)
                world.Step(1 / 60f);
            AssertIdle();
            // If the page failed on its way in, the error's button is the way out. Steps such as
            // "Check" or "Out" fail only inside leave, and the page must then go without another
            // press.
            if (root.currentScene is ErrorDialog error)
                error.buttons[0].OnPointerClick(new());
            else
                leave();
            AssertIdle();
            Assert.True(
                world.StepUntil(() => root.currentScene is { isSceneEnable: true, sceneTag: not ("Broken" or "ErrorDialog") }),
                root.CurrentSceneTag
            );
        }
    }

    /// <summary>Something that ends by itself asks only once to be closed.</summary>
    [Fact]
    public void TwoThatCloseAtOnceBothGo()
    {
        root.OpenScene("Inner");
        AssertIdle();
        root.OpenScene("Ask");
        AssertIdle();
        var (lower, upper) = (root.Piled[0], root.Piled[1]);
        // Both are asked for in one frame and not again. If the second were dropped because the
        // first is still running, a page would be left behind.
        root.CloseScene(closeTargetScene: upper);
        root.CloseScene(closeTargetScene: lower);
        AssertIdle();
        Assert.Empty(root.Piled);
        Assert.True(root.activeScene is { Enabled: true, defaultGroup: { Alpha: 1, BlocksTouches: true } });
    }

    /// <summary>While several things are told, the screen below waits, but not the pages that tell them.</summary>
    [Fact]
    public void APageOfNewsAnswersTouches()
    {
        new SceneObject("input").Add(new ExtraTouchInputModule());
        Finish(root.ChangeScene("Inner"));
        // The scope lasts until the test ends, so the second page is tried while it still holds.
        using var _ = GeneralRoot.Instance.SubCast.ActiveScope();
        AssertIdle();
        Assert.Null(Finger.FreePlace(Finger.Find("back"), out var _));
        root.OpenScene("Inner");
        AssertIdle();
        Assert.True(world.StepUntil(static () => Finger.FreePlace(Finger.Find("back"), out var _) != null));
    }

    [Fact]
    public void ArrowKeysGoOnWhereTheyWereBeforeADialogOrAPage()
    {
        var keys = new SceneObject("input").Add(new ExtraTouchInputModule());
        Finish(root.ChangeScene("Inner"));
        AssertIdle();
        var input = InputQueue.Of(world);
        input.PressKey(Key.Down);
        input.NextFrame();
        world.Step(1 / 60f);
        input.NextFrame();
        var chosen = keys.Focus = Finger.Find("back").Owner;
        root.OpenScene("Ask");
        AssertIdle();
        Assert.Null(keys.Focus);
        root.CloseScene();
        AssertIdle();
        Assert.Same(chosen, keys.Focus);

        Broken.Step = "";
        Finish(root.ChangeScene("A"));
        chosen = keys.Focus = root.activeScene!.Owner;
        Finish(root.ChangeScene("Broken"));
        Assert.Null(keys.Focus);
        Finish(root.Back());
        Assert.Equal("A", root.CurrentSceneTag);
        Assert.Same(chosen, keys.Focus);

        // Here a dialog has already put the focus aside when the page changes. The focus must be
        // remembered through both, although nobody closes the dialog first.
        root.OpenScene("Ask");
        AssertIdle();
        Finish(root.ChangeScene("Broken"));
        Finish(root.Back());
        Assert.Same(chosen, keys.Focus);
    }

    [Fact]
    public void EnterPressesWhatTheGuidePointsAt()
    {
        new SceneObject("input").Add(new ExtraTouchInputModule());
        Finish(root.ChangeScene("Inner"));
        AssertIdle();
        var (back, guide, input) = (Finger.Find("back"), GeneralRoot.Instance.uiTutorial, InputQueue.Of(world));
        guide.Show();
        guide.UpdateMask(isTouchable: true, () => back.Owner.Rect);
        for (var frame = 0; frame < 5; frame++)
            world.Step(1 / 60f);
        input.PressKey(Key.Enter);
        world.Step(1 / 60f);
        input.NextFrame();
        input.ReleaseKey(Key.Enter);
        world.Step(1 / 60f);
        input.NextFrame();
        Assert.True(world.StepUntil(() => root.currentScene is { isSceneEnable: true, sceneTag: "B" }), root.CurrentSceneTag);
    }

    [Fact]
    public void TheGuidesHandFollowsTheKeys()
    {
        new SceneObject("input").Add(new ExtraTouchInputModule());
        Finish(root.ChangeScene("Inner"));
        AssertIdle();
        var (back, next, guide, input) = (Finger.Find("back"), Finger.Find("next"), GeneralRoot.Instance.uiTutorial, InputQueue.Of(world));
        guide.Show();
        guide.UpdateMask(isTouchable: true, () => back.Owner.Rect, () => next.Owner.Rect);
        for (var frame = 0; frame < 5; frame++)
            world.Step(1 / 60f);
        // Of several places, the first is pointed at until a key moves the hand.
        Assert.Equal(back.Owner.Rect.Area.Center, guide.Pointed);
        input.PressKey(Key.Right);
        input.NextFrame();
        world.Step(1 / 60f);
        Assert.Equal(next.Owner.Rect.Area.Center, guide.Pointed);
    }

    /// <summary>Otherwise nothing at all could be touched.</summary>
    [Fact]
    public void AGuideWhoPointsAtNothingLetsThePlayerGoOn()
    {
        new SceneObject("input").Add(new ExtraTouchInputModule());
        Finish(root.ChangeScene("Inner"));
        AssertIdle();
        var (back, guide) = (Finger.Find("back"), GeneralRoot.Instance.uiTutorial);
        guide.Show();
        guide.UpdateMask(isTouchable: true, static () => null);
        // This wait makes sure that the guide does hold touches back at first, or the next one
        // would prove nothing.
        Assert.True(world.StepUntil(() => !IsFree()), "Nothing has to wait.");
        Assert.True(world.StepUntil(IsFree), "He waits for ever.");

        bool IsFree() => Finger.FreePlace(back, out var _) != null;
    }

    [Fact]
    public void RefusedRequestsEndToo()
    {
        ((Probe)root.activeScene!).Stays = true;
        var refused = root.ChangeScene("B");
        Finish(refused);
        Assert.True(refused.IsRefused);
        AssertIdle();

        ((Probe)root.activeScene!).Stays = false;
        // Both are asked for in one frame. The first wins and the second is refused, not queued,
        // so the way ends at B and not back at A.
        var (first, second) = (root.ChangeScene("B"), root.ChangeScene("A"));
        Finish(first);
        Finish(second);
        Assert.Equal((false, true, "B"), (first.IsRefused, second.IsRefused, root.CurrentSceneTag));
        AssertIdle();
    }

    /// <summary>
    /// The numbers of frames interrupt the work at several stages, from before the first frame to
    /// two thirds of a second later.
    /// </summary>
    [Theory, InlineData(0), InlineData(3), InlineData(9), InlineData(20), InlineData(40)]
    public void AForcedReturnEndsWhateverIsUnderWay(int frames)
    {
        var (dialog, change) = (root.OpenScene("Ask"), root.ChangeScene("B"));
        for (var i = 0; i < frames; i++)
            world.Step(1 / 60f);
        var home = root.ForceHomeBack();
        // No frame has passed since the call, so the forced return itself must end the older
        // requests.
        Assert.True(dialog.IsDone && change.IsDone);
        Finish(home);
        Assert.Equal("Home", root.CurrentSceneTag);
        Assert.Empty(root.Piled);
        AssertIdle();
    }

    /// <summary>A story scene that still runs opens the cover when one of its performances begins or ends.</summary>
    [Fact]
    public void AReturnArrivesAlsoWhenTheCoverIsOpenedMeanwhile()
    {
        var home = root.ForceHomeBack();
        for (var i = 0; i < 3; i++)
            world.Step(1 / 60f);
        GeneralRoot.Instance.UIFade.PlayFadeOut();
        Finish(home);
        AssertIdle();
    }

    /// <summary>The player gives up while something else that failed leads back as well.</summary>
    [Fact]
    public void TwoReturnsAtOnceArrive()
    {
        for (var frames = 0; frames < 60; frames++)
        {
            // Each round starts from B, or the Home left by the round before would hide a return
            // that failed.
            Finish(root.ChangeScene("B"));
            var first = root.ForceHomeBack();
            for (var i = 0; i < frames && !first.IsDone; i++)
                world.Step(1 / 60f);
            Finish(root.ForceHomeBack());
            // The number of frames stands on both sides only to appear in the message if the tags
            // differ.
            Assert.Equal((frames, "Home"), (frames, root.CurrentSceneTag));
            AssertIdle();
        }
    }

    [Fact]
    public void TheBackKeyTakesTheScreensOwnWay()
    {
        Finish(root.ChangeScene("Inner"));
        Assert.True(world.StepUntil(() => root.currentScene is { isSceneEnable: true } && !GeneralRoot.Instance.UIRay.display));
        // A finger has slid off the button before.
        root.currentScene!.Owner.AllInChildren<ButtonExpansion>()
            .Single(static button => button.seType == ButtonExpansion.SeType.Back)
            .CancelPress();
        // Inner was reached from A, but its button leads to B, so arriving at B proves that the
        // key used the button.
        GeneralRoot.Instance.Get<AndroidBackButton>()!.OnKeyBack();
        Assert.True(world.StepUntil(() => root.currentScene is { isSceneEnable: true, sceneTag: "B" }), root.CurrentSceneTag);
    }

    // A finger that was already down when the news came must not send them away unread.
    [Fact]
    public void OnlyAWholeTapLeadsOn()
    {
        root.OpenScene("Ask");
        AssertIdle();
        var (input, isOver) = (InputQueue.Of(world), false);
        void Touch(TouchPhase phase)
        {
            input.Touch(0, phase, default);
            input.NextFrame();
            world.Step(1 / 60f);
        }
        Touch(TouchPhase.Began);
        // The waiting begins between the two halves of the first touch, so isOver stays false
        // until the second touch, which is seen whole.
        root.piledScene!.Run(root.piledScene!.WaitForTap(() => isOver = true));
        Touch(TouchPhase.Ended);
        Assert.False(isOver);
        Touch(TouchPhase.Began);
        Touch(TouchPhase.Ended);
        Assert.True(isOver);
    }
}
