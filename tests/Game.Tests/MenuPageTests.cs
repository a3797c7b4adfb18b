/*
 * Opens, covers, leaves and closes pages through one SceneRoot and checks what the player would
 * find afterwards. The constructor enters a world, builds the general root and then the scene
 * root, and ends with the shop open, so each test starts from there. Small pages declared here
 * stand beside the game's own dialog. Reach steps the world until the scene root is at rest; tests
 * that care about the time in between step the world themselves.
 */
using System.Collections;
using Vortan.Engine;
using Vortan.Engine.Drawing;
using Vortan.Game;
using Vortan.Game.Shell;
using Vortan.Game.Ui;
using Vortan.Game.Widgets;

namespace Vortan.Tests;

/// <summary>Pages that are opened, left and seen again.</summary>
public sealed class MenuPageTests : IDisposable
{
    /// <summary>
    /// A page with state of three kinds, a plain number, a chosen tab and a scroll offset, to show
    /// what survives a round trip.
    /// </summary>
    private sealed class Shop(PageFrame frame) : MenuPage(frame)
    {
        public required TabButtonGroup tabs { get; init; }
        public required ThingList<int> things { get; init; }
        public int Shelf { get; set; }

        [Screen("TestShop")]
        private static SceneObject View(UiKit ui)
        {
            // The tab handler needs the page, which comes into being only in the factory below. It
            // therefore captures the variable, which must be set before a tab changes.
            Shop shop = null!;
            var tabs = ui.TabGroup(1024, 80, "few", "many");
            var things = ui.Rows<int>((i, row) => row.Show($"{i}"));
            tabs.SetOnTabChangeEvent(_ => shop.Show());
            return ui.Page("Shop", frame => shop = new Shop(frame) { tabs = tabs, things = things }, tabs, things);
        }

        /// <summary>
        /// The second tab has enough rows to scroll to 4000, which the first with its five could
        /// not hold.
        /// </summary>
        protected override void Show() => things.Show(Enumerable.Range(0, tabs.currentIndex == 0 ? 5 : 100));
    }

    private sealed class Thing(PageFrame frame) : OverPage(frame)
    {
        public int Id { get; set; }

        [Screen("TestThing")]
        private static SceneObject View(UiKit ui) => ui.Page(PageKind.Over, "Thing", frame => new Thing(frame));
    }

    /// <summary>A full page that usually leads back to the shop.</summary>
    private sealed class Stage(PageFrame frame) : MenuPage(frame)
    {
        protected override BackSceneInfo Behind => BackSceneInfo.To<Shop>();

        [Screen("TestStage")]
        private static SceneObject View(UiKit ui) => ui.Page("Stage", frame => new Stage(frame));
    }

    private readonly World world = new();
    private readonly World.Scope scope;
    private readonly SceneRoot root;

    public MenuPageTests()
    {
        // The world is entered before anything is built in it, and the general root exists before
        // the first Reach, which asks its instance.
        scope = world.Enter();
        var ui = new UiKit(world);
        GeneralRoot.Build(ui);
        // Screens come from both assemblies, so the test pages and the game's own can be opened
        // side by side.
        root = new SceneObject("screens").Add(
            new SceneRoot { Screens = Screens.Of(typeof(GameStart).Assembly, typeof(Shop).Assembly), Ui = ui }
        );
        Reach(root.Open<Shop>(shop => shop.Shelf = 7));
    }

    public void Dispose()
    {
        // The scope is left before its world goes, the reverse of the constructor.
        scope.Dispose();
        world.Dispose();
    }

    /// <summary>
    /// The type must match exactly: a page of a derived type would fail too.
    /// </summary>
    private T Reach<T>(SceneRequest request)
        where T : SceneBase
    {
        Reach(request);
        return Assert.IsType<T>(root.currentScene);
    }

    /// <summary>
    /// The request is already under way when it is passed in and isn't looked at. What counts is
    /// the scene root: nothing changing, opening or closing, the current scene enabled and touches
    /// no longer blocked.
    /// </summary>
    private void Reach(SceneRequest _) =>
        Assert.True(
            world.StepUntil(() =>
                root is { isChange: false, isOpenSceneNow: false, isCloseSceneNow: false, currentScene.isSceneEnable: true }
                && !GeneralRoot.Instance.UIRay.display
            )
        );

    /// <summary>The title is not seen before its letters come in: it would be gone for a moment.</summary>
    [Fact]
    public void ATitleComesOnlyOnce()
    {
        const int Rest = 40;
        // Three ways to a page: opened, gone back to, and changed to without any transition.
        Watch(root.Open<Stage>());
        Watch(root.Back());
        Watch(root.ChangeScene("TestStage", type: SceneRoot.SceneChangeProductionType.None));

        void Watch(SceneRequest change)
        {
            var (left, fade, seen) = (root.activeScene, GeneralRoot.Instance.UIFade, new List<float>());
            // Frames count only once the change is done, so the whole change is watched and then
            // 40 frames more.
            for (var frame = 0; frame < Rest; frame += change.IsDone ? 1 : 0)
            {
                world.Step(1 / 60f);
                // How much of the page is hidden: the strength of the still picture if there is
                // one, otherwise the fade's own alpha, and 0 without a fade.
                var cover = fade.display ? SceneView.Of(world).Still?.Strength ?? fade.image.Color.A : 0;
                // Only the new page is measured. A title half written under a cover of .25 counts
                // as .75 * .5 = .375.
                if (root.activeScene is { } page && page != left)
                    seen.Add((1 - cover) * page.Owner.GetInChildren<TypefaceAnimator>()!.progress);
            }
            // A title that showed and vanished again would make a later value smaller than an
            // earlier one. It has to rise from fully unseen to fully there.
            Assert.Equal(seen.Order(), seen);
            Assert.Equal((0, 1), (seen[0], seen[^1]));
        }
    }

    [Fact]
    public void APageIsAsThePlayerLeftItWhenTheWayLeadsBackThere()
    {
        var shop = (Shop)root.activeScene!;
        shop.tabs.Choose(1);
        shop.things.View.Offset = new(0, 4000);
        Reach(root.Open<Stage>());
        // The very same page object comes back, so its number, tab and offset are still there
        // without being stored elsewhere.
        Assert.Same(shop, Reach<Shop>(root.Back()));
        Assert.Equal((7, 1, 4000), (shop.Shelf, shop.tabs.currentIndex, shop.things.View.Offset.Y));

        // Any other way leads to a new page.
        Reach(root.Open<Stage>());
        Assert.NotSame(shop, Reach<Shop>(root.Open<Shop>()));
        // After a change to a place outside this way, the shop that was kept must be unloaded too.
        Reach(root.ChangeScene("B"));
        Assert.False(root.IsLoaded("TestShop"));
    }

    /// <summary>Each page leads back to its opener, and still the player gets out.</summary>
    [Fact]
    public void ARoundTripEndsWhereItBegan()
    {
        for (var i = 0; i < 2; i++)
        {
            // Both pages are told to lead to their opener, which taken literally would send the
            // player round between them for ever. After two rounds the shop must lead home.
            Reach(root.Open<Stage>(static stage => stage.ReturnToOpener()));
            Reach(root.Open<Shop>(static shop => shop.ReturnToOpener()));
        }
        Assert.Equal(BackSceneInfo.Home, root.activeScene!.PlaceBehind);
    }

    [Fact]
    public void AListStaysWhereThePlayerHasJustDoneSomething()
    {
        var shop = (Shop)root.activeScene!;
        shop.tabs.Choose(1);
        shop.things.View.Offset = new(0, 4000);

        // Staying holds for the next filling only: the list of 99 keeps the offset, the list of 98
        // starts at the top again.
        shop.things.Stay();
        shop.things.Show(Enumerable.Range(0, 99));
        Assert.Equal(4000, shop.things.View.Offset.Y);

        shop.things.Show(Enumerable.Range(0, 98));
        Assert.Equal(0, shop.things.View.Offset.Y);
    }

    [Fact]
    public void APageCanLieOverItself()
    {
        Reach(root.Open<Thing>(thing => thing.Id = 1));
        // Both pages are of one type, so only the number tells that the second was really made and
        // not the first shown again.
        var second = Reach<Thing>(root.Open<Thing>(thing => thing.Id = 2));
        Assert.Equal((2, 2), (second.Id, root.Piled.Count));

        var going = root.Go("B");
        Assert.True(world.StepUntil(() => going.IsDone));
        Assert.Equal(("B", 0), (root.CurrentSceneTag, root.Piled.Count));
    }

    [Fact]
    public void LeavingAPageCancelsItsNextSteps()
    {
        // The steps run on the shop and would open five pages in turn. The shop is left once the
        // first is up, so the other four must not appear on the new screen.
        root.activeScene!.Run(Menu());
        Assert.True(world.StepUntil(() => root.currentScene is Thing { isSceneEnable: true }));

        var going = root.Go("B");
        Assert.True(world.StepUntil(() => going.IsDone));

        Assert.Equal(("B", 0), (root.CurrentSceneTag, root.Piled.Count));

        IEnumerator Menu()
        {
            for (var i = 0; i < 5; i++)
                yield return root.Open<Thing>();
        }
    }

    /// <summary>What hides the screens below a dialog once lay over the dialog itself, and nothing could be touched any more.</summary>
    [Fact]
    public void ADialogThatComesDuringAChangeCanBeTouchedAfterwards()
    {
        // The dialog opens while the fade is up, and the fade is then taken away at once. The
        // shield has to follow to the dialog's layer, one step below its canvas: close enough to
        // block the rest, never the dialog.
        GeneralRoot.Instance.UIFade.PlayFadeIn();
        var dialog = Reach<CommonDialog>(root.Over<CommonDialog>(static dialog => dialog.SetupYesNo("", "Well?", null, null)));
        GeneralRoot.Instance.UIFade.ForceHide();
        dialog.SceneActive(true, true);
        world.Step(1 / 60f);

        var (shield, canvas) = (GeneralRoot.Instance.finalCamera.Shield, dialog.defalutCanvas!);
        Assert.Equal((canvas.Owner.Layer, canvas.SortingOrder - 1), (shield.Owner.Layer, shield.SortingOrder));
    }

    [Fact]
    public void APageFromADialogIsSeen()
    {
        var dialog = Reach<CommonDialog>(root.Open<CommonDialog>());
        // The page is opened only once the veil is frozen, so it meets a finished picture of what
        // lies below the dialog.
        Assert.True(world.StepUntil(() => SceneView.Of(world).Veil is { IsFrozen: true }));
        var page = Reach<Thing>(root.Open<Thing>());

        Assert.False(SceneView.Of(world).Veil!.IsOver(page.defalutCanvas!));
        Assert.True(page.defalutCanvas!.SortingOrder > dialog.defalutCanvas!.SortingOrder);

        // Closing shortens the pile, so a copy sets how often to close. A page opened afterwards
        // must be on the ordinary layer again, not on the raised one.
        foreach (var _ in root.Piled.ToArray())
        {
            root.CloseScene();
            Assert.True(world.StepUntil(() => !root.isCloseSceneNow));
        }
        Assert.Equal(GeneralRoot.PageLayer, Reach<Thing>(root.Open<Thing>()).defalutCanvas!.Owner.Layer);
    }

    /// <summary>The other dialog may have been opened by a page that lies between both.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void OnlyTheTopDialogIsSeenAndTheLowerOneComesBack(bool hasPageBetween)
    {
        var lower = Reach<CommonDialog>(root.Open<CommonDialog>());
        Assert.True(world.StepUntil(IsAtRest));
        var page = hasPageBetween ? Reach<Thing>(root.Open<Thing>()) : null;
        Reach<CommonDialog>(root.Open<CommonDialog>());
        Assert.True(world.StepUntil(() => IsAtRest() && lower.defaultGroup!.Alpha == 0));

        // Closes all but the lowest: two in the pile need one round, three with the page between
        // need two. While that page is still there, the veil must not cover it.
        for (var left = root.Piled.Count() - 1; left > 0; left--)
        {
            root.CloseScene();
            Assert.True(world.StepUntil(() => !root.isCloseSceneNow && IsAtRest()));
            if (page != null && root.Piled.Contains(page))
                Assert.False(SceneView.Of(world).Veil!.IsOver(page.defalutCanvas!));
        }
        Assert.Equal(1, lower.defaultGroup!.Alpha);
        Assert.False(SceneView.Of(world).Veil!.IsOver(lower.defalutCanvas!));

        bool IsAtRest() => SceneView.Of(world).Veil is { IsFrozen: true };
    }

    /// <summary>The second page has been opened from a dialog, which is hidden meanwhile.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void ThePageDoesNotFlashUpBetweenTwoDialogs(bool isOverDialog)
    {
        if (isOverDialog)
        {
            Reach(root.Open<CommonDialog>());
            Reach(root.Open<Thing>());
        }
        var first = root.Open<CommonDialog>();
        Reach(first);
        root.CloseScene();
        // The second dialog is opened as soon as the first request is done, the moment at which
        // the page could show through.
        Assert.True(world.StepUntil(() => first.IsDone));
        var second = root.Open<CommonDialog>();
        for (var frame = 0; frame < 30; frame++)
        {
            world.Step(1 / 60f);
            // The veil stays nearly at full strength for half a second; a dip below .8 would be
            // the flash.
            Assert.InRange(SceneView.Of(world).Veil!.Filters[0].Float("_Strength"), .8f, 1);
        }
        Assert.False(second.IsDone);
    }

    [Fact]
    public void AListShowsWhatPassesItsFilterInItsOrder()
    {
        var model = new ListModel<int> { MostChosen = 2 };
        model.Show([3, 1, 4, 1, 5]);
        // The filter leaves 3, 4 and 5, and the order puts the largest first.
        model.Accept(static number => number > 1);
        model.Sort(new ListOrder<int>("size", static number => number));
        Assert.Equal([5, 4, 3], model.Shown);
        // Two may be chosen, so the third choice is refused, not exchanged for an older one. New
        // contents then drop what they lack: 3 is gone, 5 stays chosen.
        Assert.Equal((true, true, false), (model.Choose(3), model.Choose(5), model.Choose(4)));
        model.Show([5, 6]);
        Assert.Equal([5], model.Chosen);
    }
}
