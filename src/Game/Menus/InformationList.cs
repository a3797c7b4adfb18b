/*
 * Lists the current notices under three tabs and lets the reader go from one to the next. Load
 * fetches them through InformationFunction.GetJson, and Show filters that same list again whenever
 * the tab changes. A tap on a line runs OpenDetail, which opens one InformationDetail after
 * another and learns from its callback where to go. InfomationListNode draws a line; a cell can be
 * given another notice later, so UpdateItem must set everything that depends on the notice. Its
 * MakeHeader and ShowHeader also serve the detail page, which keeps both headers alike.
 */
using System.Globalization;
using Vortan.Assets.Holders;
using Vortan.Game.Missions;

namespace Vortan.Game.Menus;

/// <summary>What the harbour office has pinned up: everything, what goes on, and what is new in the game.</summary>
public sealed class InformationList(PageFrame frame) : OverPage(frame)
{
    private const int CellWidth = 1024,
        CellHeight = 196;

    /// <summary>By tab. The first one lists all.</summary>
    private static readonly int[][] tabCategories =
    [
        [],
        [2, 3, 6],
        [4],
    ];

    /// <summary>Null when the servers sent none that can be read.</summary>
    private List<InfomationData>? notices;
    private Action<string>? mCloseEvent;
    private bool mIsMission;

    public required TabButtonGroup TabButtonContent { get; init; }
    public required ThingList<InfomationData> NodeList { get; init; }

    [Screen("InformationList", "InfomationList")]
    private static SceneObject View(UiKit ui)
    {
        // The lambdas below capture these variables, not their present null. They may run only
        // after ui.Things has returned and the factory has made the page.
        InformationList page = null!;
        ThingList<InfomationData> list = null!;
        var tabs = ui.TabGroup(CellWidth, 88, Texts.Com.All, Texts.Com.Event, Texts.Com.Update);
        list = ui.Things<InfomationData>(
            () => InfomationListNode.Make(ui, CellWidth, CellHeight, i => list[i]),
            notice => page.Run(page.OpenDetail(notice))
        );
        return ui.Page(
            PageKind.Over,
            Texts.Com.News,
            frame => page = new InformationList(frame) { TabButtonContent = tabs, NodeList = list },
            tabs,
            list
        );
    }

    /// <param name="isMission">Reading the news counts for a mission.</param>
    /// <param name="closeEvent">Gets the screen to which a notice led.</param>
    public void Setting(bool isMission, Action<string> closeEvent) => (mIsMission, mCloseEvent) = (isMission, closeEvent);

    protected override void OnCreate()
    {
        base.OnCreate();
        TabButtonContent.SetOnTabChangeEvent(_ => Show());
    }

    protected override IEnumerator Load()
    {
        // An unreadable answer leaves notices null, which Show tells apart from an empty list. The
        // mission request follows in either case.
        yield return InformationFunction.GetJson(found => notices = found);
        if (mIsMission)
            yield return MissionManager.Instance.RequestInfomation();
    }

    protected override void Show()
    {
        var tab = TabButtonContent.currentIndex;
        // Tab 0 skips the category check, so its empty row doesn't hide everything. On tab 1 a
        // notice of category 3 stays and one of category 4 drops out. The order is the one that
        // Parse gave.
        NodeList.Show(
            (notices ?? []).Where(notice => notice.isVisibleOnList && (tab == 0 || tabCategories[tab].Contains(notice.category))),
            notices == null ? Texts.Err.NoAnswer : Texts.Com.NoNewsOfThisKind
        );
    }

    public override void Dispose()
    {
        (mIsMission, mCloseEvent) = (false, null);
        // UpdateItem requests its banners from this world's holder, so their textures go when the
        // list does.
        WWWTextureHolder.Of(World).DestroyAll();
        base.Dispose();
    }

    /// <summary>Follows the links from notice to notice. A link to a screen closes the list as well.</summary>
    private IEnumerator OpenDetail(InfomationData first)
    {
        for (var notice = first; notice != null; )
        {
            // Both are new in each round, because the lambda and Hear capture them while notice
            // moves on. If the page closes without calling Hear, path stays empty, the loop ends
            // and the reader is back on the list.
            var (open, path) = (notice, "");
            yield return Root.Ask<InformationDetail>(page => page.Setting(open, Hear));

            // A link to notice 12 arrives as (false, "12") and only sets the path for the next
            // round. A screen's tag arrives with true: the list's opener hears of it, the list
            // closes, and the loop ends because the tag is no number. The close button sends true
            // with an empty path, so it closes the list too.
            void Hear(bool isClose, string to)
            {
                path = to;
                if (!isClose)
                    return;
                // The list goes first, unseen behind the notice.
                mCloseEvent?.Invoke(to);
                Root.CloseScene(closeTargetScene: this);
            }

            // The search asks for isListed, not isVisibleOnList, so links also reach notices that
            // the list itself hides. An unknown number gives null and ends the loop. notices can't
            // be null here, since the first notice was picked from it.
            notice = int.TryParse(path, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id)
                ? notices!.Find(other => other.id == id && other.isListed)
                : null;
        }
    }
}

/// <summary>One notice of the list: its kind, what it says in a line, and its picture.</summary>
public sealed class InfomationListNode : IconSelectableBase
{
    /// <summary>
    /// By category, in the same order as categoryTexts in InformationFunction; a new category needs
    /// an entry in both.
    /// </summary>
    private static readonly Blend2[] colors =
    [
        (0x8A7FA8, 0x5E5280),
        (0x5BA0F0, 0x2C66C8),
        (0xFF8A70, 0xD92E5C),
        (0xB48CFF, 0x6C3FD8),
        (0x3CC98C, 0x11865C),
        (0x8A7FA8, 0x5E5280),
        (0xFFC94A, 0xE08A10),
    ];

    private const int Left = 40,
        TitleTop = 62,
        TextTop = 110,
        TimeTop = 150;

    /// <summary>
    /// The banner address that this cell showed last, or empty. UpdateItem compares it to see
    /// whether the old picture has to go.
    /// </summary>
    private string shownPicture = "";

    public required Text HeaderText { get; init; }
    public required Engine.UI.Image HeaderImage { get; init; }
    public required SceneObject NewText { get; init; }
    public required Text TimeText { get; init; }
    public required Text Title { get; init; }
    public required Text MainText { get; init; }
    public required ArtView BannerImage { get; init; }
    public required Func<int, InfomationData> NoticeAt { get; init; }

    /// <summary>The badge of the kind, the mark of what is new, and the date.</summary>
    internal static (Engine.UI.Image Field, Text Words, SceneObject New, Text Time) MakeHeader(UiKit ui)
    {
        // Texts start empty and the badge plain white; ShowHeader must run before the header says
        // anything.
        var words = ui.Label("", new TextStyle(24, 900), Tint.White, 150, Align.Center);
        return (
            ui.Surface(Surfaces.White(40), 176, 40, words),
            words,
            ui.Tag(Texts.Hom.New, (Tint.LimeHigh, Tint.Lime), height: 40).Owner,
            ui.Label("", new TextStyle(26, 700), Tint.Soft, 480)
        );
    }

    internal static void ShowHeader(InfomationData notice, Engine.UI.Image field, Text words, SceneObject isNew, Text time)
    {
        // An unknown category gets an empty badge instead of failing.
        words.Content = InformationFunction.GetInfomationType(notice.category) is { } id ? Words.Of(words.World, id) : "";
        // Clamping keeps unknown categories inside the table: 9 takes the last colour and -1 the
        // first. The category is part of the sprite's name, so kinds of different colours don't
        // share one.
        field.Sprite = Surfaces.Slat($"news kind {notice.category}", 40, colors[Math.Clamp(notice.category, 0, colors.Length - 1)]);
        (isNew.Active, time.Content) = (notice.isNew, notice.Date);
    }

    public static InfomationListNode Make(UiKit ui, int width, int height, Func<int, InfomationData> noticeAt)
    {
        // The picture is laid out 540 wide, but the mask lets only its right 340 through. In a
        // cell of 1024 it starts at 474 and is seen from 674 on.
        const int PictureWidth = 540,
            SeenWidth = 340;
        var (header, word, isNew, time) = MakeHeader(ui);
        var (title, text) = (
            ui.Label("", new TextStyle(36, 900), Tint.Text, width - Left - 60),
            ui.Label("", new TextStyle(28, 600), Tint.Soft, width - Left - 60)
        );
        foreach (var line in new[] { title, text })
            line.Overflow = Overflow.Fit;
        var picture = ui.Art(PictureWidth, height - 20);
        // Banners have their people on the right and room for words on the left, which is not needed here.
        picture.Image.Owner.Add(
            new Engine.UI.ImageMask
            {
                MaskTexture = Surfaces
                    .Paint(
                        $"news mask {height}",
                        PictureWidth,
                        height - 20,
                        default,
                        0,
                        static (p, box) =>
                        {
                            using var shape = Shapes.Kite(box, 26, 22);
                            p.Inside(
                                shape,
                                () =>
                                {
                                    // The slat runs 60 past the right edge, so inside the kite
                                    // only its left side cuts the picture; the kite shapes the
                                    // rest.
                                    using var slat = Shapes.Slat(
                                        Shapes.Area(box.Right - SeenWidth, box.Top, SeenWidth + 60, box.Height),
                                        1
                                    );
                                    p.Fill(slat, Tint.White);
                                }
                            );
                        }
                    )
                    .Texture,
            }
        );
        SceneObject[] parts =
        [
            UiKit.TopLeft(picture, width - PictureWidth - 10, 10),
            UiKit.TopLeft(header, Left, 16),
            UiKit.TopLeft(isNew, Left + 190, 16),
            UiKit.TopLeft(title, Left, TitleTop),
            UiKit.TopLeft(text, Left, TextTop),
            UiKit.TopLeft(time, Left, TimeTop),
        ];
        return ui.Cell(
            new InfomationListNode
            {
                HeaderText = word,
                HeaderImage = header,
                NewText = isNew,
                TimeText = time,
                Title = title,
                MainText = text,
                BannerImage = picture,
                NoticeAt = noticeAt,
            },
            width,
            height,
            [.. parts.Select(static part => (Element)part)]
        );
    }

    public override void UpdateItem(int count)
    {
        base.UpdateItem(count);
        var notice = NoticeAt(count);
        ShowHeader(notice, HeaderImage, HeaderText, NewText, TimeText);
        (Title.Content, MainText.Content) = (notice.simpleTitle, notice.simpleText);
        var banner = notice.Banner;
        foreach (var (line, top) in new[] { (Title, TitleTop), (MainText, TextTop), (TimeText, TimeTop) })
        {
            // With a banner, a cell of 1024 leaves lines of 624 that end at 664, just before the
            // visible part of the picture at 674. Without one they are 924 wide. The lines are
            // then placed again, since their width may have changed.
            line.Owner.Rect.Width = Owner.Rect.Width - (banner != "" ? 400 : 100);
            UiKit.TopLeft(line, Left, top);
        }
        // Another notice's picture must not stay while the new one loads, or when there is none.
        // For the same banner it stays up during the new request.
        if (shownPicture != banner)
            BannerImage.Clear();
        shownPicture = banner;
        // Also for the same notice: its picture may have failed before.
        if (banner != "")
            BannerImage.Show(WWWTextureHolder.Of(World).RequestSprite(banner));
    }
}
