/*
 * Shows rows of tutorial_guide_master as pages that can be tapped through or pulled. SetCategory
 * has to choose the rows first; BeforeLoad then waits for their pictures, sets up the pager and
 * the first title, and only after that lets the base class go on. From there the scroll list alone
 * knows the current page: TapNext moves it, and SceneUpdate calls UpdatePage to make title and
 * button follow. TutorialPopupItem fills a single page, reading its row from the dialog through
 * PageOf.
 */
using Vortan.Assets;
using Vortan.Assets.Holders;
using Vortan.Engine.Animation;
using Vortan.Engine.Drawing;

namespace Vortan.Game.Tutorial;

/// <summary>Explains a few subjects, page by page. Each touch turns to the next page, the last one closes.</summary>
public sealed class TutorialPopupDialog : DialogBase
{
    private const float Width = 900,
        PictureHeight = 491,
        Height = 800;

    /// <summary>
    /// One row for each page, in reading order; the page number is the index.
    /// </summary>
    private List<tutorial_guide_master.Data> guidDataList = [];
    /// <summary>
    /// The page that title and button were last written for, or -1 when they have yet to be
    /// written.
    /// </summary>
    private int shownPage;

    /// <summary>Held while the dialog is open, so that no page waits for its picture.</summary>
    private Task<Sprite?[]>? pictures;

    public required IconScrollList pageScrollList { get; init; }
    public required FixedScrollRect scrollView { get; init; }
    public required FeedPager feedPager { get; init; }
    public required Text tapText { get; init; }
    /// <summary>
    /// The unseen area around and behind the box, not the button that is drawn; that one is wired
    /// in View.
    /// </summary>
    public required ButtonExpansion tapButton { get; init; }

    /// <summary>An arrow while pages follow, and a cross on the last one.</summary>
    public required Image sign { get; init; }
    public required Sprite tapSprite { get; init; }
    public required Sprite closeSprite { get; init; }

    /// <summary>The button that asks for a touch breathes until the dialog closes.</summary>
    public required AnimationContller tapObj { get; init; }

    [Screen("TutorialPopupDialog")]
    private static SceneObject View(UiKit ui)
    {
        // The handlers below need the dialog before it is made. They read this variable only when
        // they run, so none of them may be called before the last statement has set it.
        TutorialPopupDialog dialog = null!;
        var pages = ui.Pages(
            Width,
            Height,
            () =>
            {
                // In the page itself, so that a finger that pulls can also turn back.
                var turn = ui.Node("turn", Width, Height).Add(new Image { Color = Color.Clear });
                var press = ui.Pressable(turn);
                press.onClick += () => dialog.TapNext();
                press.restsFirst = true;
                return TutorialPopupItem.Build(ui, Width, Height, PictureHeight, page => dialog.guidDataList[page], turn);
            }
        );
        pages.Dots.RestColor = Tint.Soft;
        // The whole page turns; the button says so.
        const int NextHeight = 92;
        var next = ui.Button("", out var tap, width: 460, height: NextHeight, icon: "next");
        // The image is found by its node's name. Its first sprite, the arrow, is kept as tapSprite
        // further down.
        var (sign, (_, _, words, accent)) = (next.Owner.FindDeep("sign")!.Get<Image>()!, Surfaces.Colors(ButtonLook.Primary));
        next.onClick += () => dialog.TapNext();
        var touch = ui.TouchAnywhere();
        // A touch at the moment of opening was meant for the page behind, and would close this one unread.
        next.restsFirst = touch.restsFirst = true;
        var mark = ui.Node("tap", 460, NextHeight, next);
        // A breath goes from 1 to 1.07 and back in two halves of .45, so it ends where it began
        // and repeats without a jump.
        var breath = ui.States(
            mark,
            ("in", Move.Scale(1, 1.07f, .45f, Eases.InOutSine).Then(Move.Scale(1.07f, 1, .45f, Eases.InOutSine)).Repeat()),
            ("out", Move.Scale(1, .7f, .14f, Eases.InCubic).With(Move.Fade(1, 0, .14f)))
        );
        // Beside the box, too.
        touch.Owner.Rect.SizeDelta = new(2 * Width);
        var (box, title) = ui.DialogBox(980, 1160, touch, UiKit.At(pages.Root, .5f, .5f, 0, 34), UiKit.At(mark, .5f, 0, 0, 84));
        return ui.Dialog(
            box,
            dialog = new TutorialPopupDialog
            {
                animationContller = ui.DialogStates(box),
                dialogTitle = title,
                pageScrollList = pages.List,
                scrollView = pages.View,
                feedPager = pages.Pager,
                tapText = tap,
                tapButton = touch,
                sign = sign,
                tapSprite = sign.Sprite!,
                closeSprite = Surfaces.Icon("close", NextHeight / 2, words, accent),
                tapObj = breath,
            }
        );
    }

    /// <summary>
    /// With -1 the first UpdatePage sees a change. A 0 would pass for page 0 already written, and
    /// its title would be missing.
    /// </summary>
    public void SetCategory(params TutorialFunction.eTutorialCategory[] categories) =>
        (guidDataList, shownPage) = ([.. PagesOf(categories)], -1);

    /// <summary>
    /// Subjects keep the order in which they were asked for, and pages within a subject the order
    /// of the table. A subject without rows adds no page.
    /// </summary>
    private static IEnumerable<tutorial_guide_master.Data> PagesOf(TutorialFunction.eTutorialCategory[] categories) =>
        categories.SelectMany(static id => Master.tutorial_guide_master.data.Where(page => page.category_id == (int)id));

    /// <summary>Holding them opens the dialog without a wait.</summary>
    public static Task<Sprite?[]> PicturesOf(params TutorialFunction.eTutorialCategory[] categories) => PicturesOf(PagesOf(categories));

    /// <summary>
    /// Done when the last picture is there; a failed one fails the whole task. Without pages it is
    /// done at once.
    /// </summary>
    private static Task<Sprite?[]> PicturesOf(IEnumerable<tutorial_guide_master.Data> pages) =>
        Task.WhenAll(pages.Select(static page => AssetLoader.Take<Sprite>(TutorialHolder.GetTutorialBannerSprite(page.id))));

    /// <summary>
    /// The base class gets loadEvent only at the end of the steps, so the dialog doesn't go on
    /// loading before its pictures and first title are ready.
    /// </summary>
    public override void BeforeLoad(Action loadEvent)
    {
        Run(Steps());

        IEnumerator Steps()
        {
            yield return pictures = PicturesOf(guidDataList);
            feedPager.Setup(guidDataList.Count);
            UpdatePage();
            base.BeforeLoad(loadEvent);
        }
    }

    /// <summary>
    /// Looks every time because a finger can turn the pages as well, without passing through
    /// TapNext.
    /// </summary>
    public override void SceneUpdate() => UpdatePage();

    public override void DoneStart()
    {
        base.DoneStart();
        tapObj.Play("in", isLoop: true);
    }

    public override void FadeoutStart()
    {
        tapObj.Play("out");
        base.FadeoutStart();
    }

    public override bool isTurnedByBackKey => true;

    /// <summary>The back key reads on, too.</summary>
    public override void SceneCloseAction(
        SceneRoot.SceneChangeProductionType type = SceneRoot.SceneChangeProductionType.None,
        Action? customAction = null
    ) => base.SceneCloseAction(type, TapNext);

    /// <summary>
    /// Pages, button, surrounding area and SceneCloseAction all come here, so they turn and close
    /// alike.
    /// </summary>
    public void TapNext()
    {
        // Touches during a turn are dropped. Otherwise a quick second one could skip a page or
        // close the dialog before the last page was read.
        if (scrollView.isMoving)
            return;
        if (IsLastPage)
            Root.CloseScene(closeTargetScene: this);
        else
            scrollView.ForceNext();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tapButton.onClick += TapNext;
    }

    /// <summary>
    /// With three pages this holds from page 2 on. With none the limit is -1, so it holds at once
    /// and the first touch closes.
    /// </summary>
    private bool IsLastPage => pageScrollList.page >= guidDataList.Count - 1;

    private void UpdatePage()
    {
        // The button's states bring the arrow back.
        sign.Sprite = IsLastPage ? closeSprite : tapSprite;
        // The rest is written once for each turn, not on every update.
        if (shownPage == pageScrollList.page)
            return;
        shownPage = pageScrollList.page;
        tapText.Content = Words.Of(World, IsLastPage ? Texts.Com.Close : Texts.Com.TapToGoOn);
        // A page without a row or a known category leaves the title as it was.
        if (
            guidDataList.ElementAtOrDefault(shownPage) is { } page
            && Master.tutorial_category_master.GetData(page.category_id) is { } category
        )
            Setting(Words.Of(World, Kind.TUTORIAL_NAME, category.title_id), "");
    }
}

/// <summary>One page: a text, with a picture above it unless it stands alone.</summary>
public sealed class TutorialPopupItem : IconBase
{
    /// <summary>
    /// The numbers are those of view_type in the table: 0, 1 and 2. The order of the names must
    /// therefore stay as it is.
    /// </summary>
    private enum ViewType
    {
        Text,
        Picture,
        /// <summary>
        /// Lets a second text go with the same picture; it counts on the two pages having ids that
        /// follow each other.
        /// </summary>
        PictureOfThePageBefore,
    }

    public required ArtView image { get; init; }
    public required Text messageText { get; init; }
    /// <summary>
    /// Asks the dialog's list at the time of the call, so it also finds rows that SetCategory put
    /// there after the page was built.
    /// </summary>
    public required Func<int, tutorial_guide_master.Data> PageOf { get; init; }

    /// <summary>
    /// The picture hangs from the top and the text is centred in the strip below it. For 800 and
    /// 491 that strip is 309 high and the text 249, which leaves 30 above and below.
    /// </summary>
    internal static TutorialPopupItem Build(
        UiKit ui,
        float width,
        float height,
        float pictureHeight,
        Func<int, tutorial_guide_master.Data> pageOf,
        Image turn
    )
    {
        var picture = ui.Art(width - 40, pictureHeight);
        var text = ui.Label("", new TextStyle(40, 700), Tint.Text, width - 80, Align.Center, height - pictureHeight - 60);
        text.Overflow = Overflow.Wrap;
        return ui.Node(
                "page",
                width,
                height,
                UiKit.At(picture, .5f, 1, 0, -pictureHeight / 2),
                UiKit.At(text, .5f, 0, 0, (height - pictureHeight) / 2),
                turn
            )
            .Add(
                new TutorialPopupItem
                {
                    image = picture,
                    messageText = text,
                    PageOf = pageOf,
                }
            );
    }

    /// <summary>
    /// Takes the page number, which has to lie within the dialog's list.
    /// </summary>
    public override void UpdateItem(int count)
    {
        var page = PageOf(count);
        messageText.Content = Words.Of(World, Kind.TUTORIAL_DETAIL, page.detail_id);
        var type = (ViewType)page.view_type;
        // A view_type outside the enum hides the text, and the next line hides the picture as
        // well.
        messageText.Owner.Active = Enum.IsDefined(type);
        image.Owner.Active = type is ViewType.Picture or ViewType.PictureOfThePageBefore;
        // A page with id 12 and view_type 2 shows the picture of page 11.
        var picture = type == ViewType.PictureOfThePageBefore ? page.id - 1 : page.id;
        image.Show(TutorialHolder.GetTutorialBannerSprite(picture));
    }
}
