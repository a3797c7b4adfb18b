/*
 * Serves two purposes by mode: DisplayMode shows the player's code with changing hints, ScanMode
 * plays a search and then shows what a scan brought. Setup chooses the mode and hands over the
 * response, and has to come before Show and DoneStart, which go by them. Show switches between the
 * two blocks and draws the code. DoneStart begins the endless hints or Discover, which runs
 * Search, opens a dialog for each thing to view and leaves for the next page.
 */
using Vortan.Api;
using Vortan.Engine.Animation;
using Vortan.Game.Friends;
using Vortan.Game.Items;
using Vortan.Game.Results;

namespace Vortan.Game.Wishes;

/// <summary>Both sides of a swap: the player's code for a friend, and the stamp from a friend's code.</summary>
public sealed class AlignSearch(PageFrame frame) : MenuPage(frame)
{
    public enum Mode
    {
        ScanMode,
        DisplayMode,
    }

    /// <summary>
    /// RingTime is also how long Search waits for the falling light, so with a longer DropTime the
    /// light would still be falling when the search ends.
    /// </summary>
    private const float HintTime = 5,
        RingTime = .4f,
        DropTime = .4f;
    /// <summary>
    /// Rings before the step that may bring the find. With that step the search takes 3 * .4 = 1.2
    /// seconds if nobody touches the screen.
    /// </summary>
    private const int Rings = 2;
    private static readonly TextId[] hints = [Texts.Hom.HintShow, Texts.Hom.HintFresh, Texts.Hom.HintFriends];

    private Mode mode = Mode.DisplayMode;
    /// <summary>
    /// Null when there is no find; Discover then opens no dialogs and goes straight on to the next
    /// page.
    /// </summary>
    private CooperateResponse? response;

    public required CodeView displayQRCodeImage { get; init; }
    public required Text itemCountText { get; init; }
    public required Text tipsText { get; init; }
    public required SceneObject displayModeParent { get; init; }
    public required SceneObject scanModeParent { get; init; }

    /// <summary>Goes out from the kite as often as it is played.</summary>
    public required AnimationContller ring { get; init; }

    /// <summary>Falls to where the stamp was.</summary>
    public required AnimationContller drop { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<AlignMenuDialog>();

    [Screen("AlignSearch")]
    private static SceneObject View(UiKit ui)
    {
        // Filled by the factory below; the click handler reads it when pressed.
        AlignSearch page = null!;
        var (code, count) = (CodeView.Make(ui, 760), ui.Label("", Style.Cell, Tint.White, 900, Align.Center));
        var tips = ui.Label("", Style.Name, Tint.LimeHigh, 960, Align.Center);
        tips.Overflow = Overflow.Fit;
        var scan = ui.Button(Texts.Hom.ScanFriend, width: 640, height: 124, icon: "search");
        scan.onClick += () => page.Run(WishEvent.Scan(page.Root));
        const int Wide = 900,
            Small = 150;
        var (circle, spark) = (
            ui.Picture(
                Surfaces.Paint(
                    "search ring",
                    Wide,
                    Wide,
                    default,
                    0,
                    static (p, r) => p.Ring(r.MidX, r.MidY, Wide * .47f, 16, Tint.LimeHigh)
                ),
                Wide,
                Wide
            ),
            ui.Picture(
                Surfaces.Paint(
                    "search light",
                    Small,
                    Small,
                    default,
                    0,
                    static (p, r) =>
                    {
                        p.Orb(r.MidX, r.MidY, Small * .5f, Tint.GoldHigh, .95f);
                        p.Disc(r.MidX, r.MidY, Small * .15f, Tint.White);
                    }
                ),
                Small,
                Small
            )
        );
        UiKit.At(circle, .5f, .5f);
        UiKit.At(spark, .5f, .5f);
        var ring = ui.States(
            circle.Owner,
            ("out", Move.Scale(.2f, 1, RingTime, Eases.OutCubic).With(Move.Fade(1, 0, RingTime, Eases.InCubic)))
        );
        // The light falls by 310 and is fully visible after the first .4 * .3 = .12 seconds.
        var drop = ui.States(
            spark.Owner,
            ("fall", Move.Slide(new(0, -90), new(0, -400), DropTime, Eases.InCubic).With(Move.Fade(0, 1, DropTime * .3f)))
        );
        var display = ui.Column(36, code, tips, scan);
        var found = ui.Node("found", 1000, 1000, circle, spark, UiKit.At(ui.Icon("kite", 240, Tint.White, Tint.Gold), .5f, .5f));
        return ui.Page(
            Texts.Com.SevenStamps,
            frame =>
                page = new AlignSearch(frame)
                {
                    displayQRCodeImage = code,
                    itemCountText = count,
                    tipsText = tips,
                    displayModeParent = display,
                    scanModeParent = found,
                    ring = ring,
                    drop = drop,
                },
            count,
            display,
            found
        );
    }

    /// <param name="response">What a scan has just brought.</param>
    public void Setup(Mode mode, CooperateResponse? response = null)
    {
        (this.mode, this.response) = (mode, response);
        // The player can't leave while the gifts are being shown.
        sceneType = mode == Mode.ScanMode ? SceneType.Standalone : SceneType.Menu;
        // Set both ways, so a page set up again for DisplayMode gets its button back.
        backButton.Owner.Active = mode != Mode.ScanMode;
    }

    protected override void StepBack()
    {
        // Together with the hidden button this keeps the player here until Discover leads on.
        if (mode != Mode.ScanMode)
            base.StepBack();
    }

    protected override void Show()
    {
        displayModeParent.Active = mode == Mode.DisplayMode;
        scanModeParent.Active = mode == Mode.ScanMode;
        // Hidden until Search switches them on, or they would lie still around the kite.
        ring.Owner.Active = drop.Owner.Active = false;
        if (!UserDataRoot.IsExist)
            return;
        itemCountText.Content = WishEvent.SwapsToday(World);
        // The time of drawing goes into the code, so it is made here and not in View.
        if (mode == Mode.DisplayMode)
            DrawCode();
        Arrange();
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (UserDataRoot.IsExist)
            Run(mode == Mode.DisplayMode ? NaviTips() : Discover());
    }

    /// <summary>Each visit shows a fresh code, because codes expire.</summary>
    private void DrawCode() =>
        displayQRCodeImage.Show(QRCodeAnalyzer.CreateAlignSearch(CommonQRCodeShareDialog.FriendCode, TimeFunction.NowUnixTime));

    private IEnumerator NaviTips()
    {
        for (var shown = 0; ; shown++)
        {
            // Hint 3 is hint 0 again, so a cycle takes 3 * 5 = 15 seconds.
            tipsText.Content = Words.Of(World, hints[shown % hints.Length]);
            yield return Wait.Seconds(HintTime);
        }
    }

    /// <summary>Rings go out, and a light falls if there is a find. A touch shows it at once.</summary>
    private IEnumerator Search()
    {
        var isTouched = false;
        // Runs beside the loops below, which read isTouched once a frame. A touch during the first
        // ring therefore skips the remaining steps too, the falling light and its sound included.
        var touch = Run(this.WaitForTap(() => isTouched = true));
        for (var step = 0; step <= Rings && !isTouched; step++)
        {
            // With a response the steps are ring, ring, light; without one they are three rings.
            var isFind = step == Rings && response != null;
            var next = isFind ? drop : ring;
            next.Owner.Active = true;
            next.Play(isFind ? "fall" : "out");
            if (isFind)
                World.Play(SystemCue.sys_Orbseeker_blink);
            // Counted frame by frame rather than with Wait.Seconds, so that a touch ends the wait
            // at once.
            for (var waited = 0f; waited < RingTime && !isTouched; waited += World.Clock.Delta)
                yield return null;
        }
        // If nobody touched the screen, the waiting routine is still running and would outlast the
        // search.
        Stop(touch);
    }

    /// <summary>Shows the things one by one, then leads to the next scan, or to the menu when the day's swaps are used up.</summary>
    private IEnumerator Discover()
    {
        yield return Search();
        if (response != null)
        {
            // A gift can hold several changes, which are strung into one sequence here; kinds that
            // isViewItem turns down get no dialog. The yield holds the next dialog back until the
            // present one is done.
            foreach (var change in response.GaveItemList.SelectMany(static gift => gift.ItemInsList))
                if (ItemCategory.isViewItem(change.ItemType))
                    yield return Root.Open<BattleResultChallengeComplete>(dialog =>
                        dialog.SettingAlignSearch(new((ItemCategory.Type)change.ItemType, change.ItemId, change.ItemVar))
                    );
            // Comes once for the whole response, after the last dialog.
            yield return Root.ItemGetProc(ItemParameter.TAG_COOPERATE_WISHORB, isShown: true);
        }
        if (WishEvent.IsUsedUp)
            Root.Open<AlignMenuDialog>();
        else
            Root.Open<QRCodeScanTop>();
    }
}
