/*
 * Shows the current event banners as a looping carousel and reports a touched one through onGo.
 * Make builds the pager, which gets its pages from Page; Setup hands over the list, and each page
 * fills itself in UpdateItem from the index it is given. The pages hold no list of their own but
 * read the carousel's banners, so that list and the pager's count must change together.
 */
using Vortan.Assets.Holders;

namespace Vortan.Game.Home;

/// <summary>What goes on at the moment: pictures that turn by themselves and lead to their screens.</summary>
public sealed class EventBanner : Component
{
    // The pictures' own shape, so that nothing is cut off.
    public const float Width = 648,
        Height = 208;
    private const float TurnTime = 8;

    private List<Api.EventBanner> banners = [];
    private FeedPager pager = null!;

    /// <summary>Called with the banner that was touched.</summary>
    public Action<Api.EventBanner>? onGo { get; set; }

    public static EventBanner Make(UiKit ui)
    {
        // The carousel exists before the pages because the page factory captures it, and each page
        // keeps it as its source of data.
        var carousel = new EventBanner();
        var pages = ui.Pages(Width, Height, () => carousel.Page(ui), isLoop: true, TurnTime, hasArrows: false);
        carousel.pager = pages.Pager;
        return pages.Root.Add(carousel);
    }

    public void Setup(List<Api.EventBanner> list)
    {
        Owner.Active = list.Count > 0;
        if (list.Count == 0)
            return;
        // The list comes before the count, since a page looks up carousel.banners by index when it
        // is filled.
        banners = list;
        pager.Setup(list.Count);
    }

    private EventBannerItem Page(UiKit ui)
    {
        var picture = ui.Art(Width - 16, Height - 8, 34);
        var words = ui.Label("", new TextStyle(28, 900) { Lean = .12f, Shadow = new(0, 4) }, Tint.White, 290, height: Height - 84);
        words.Overflow = Overflow.Wrap;
        var edge = ui.Picture(
            Surfaces.Paint(
                "banner edge",
                (int)Width - 16,
                (int)Height - 8,
                default,
                0,
                static (p, box) =>
                {
                    using var kite = Shapes.Kite(box, 34);
                    p.Edge(kite, 5, Tint.White);
                }
            )
        );
        foreach (var part in new[] { UiKit.TopLeft(words, 32, 62), edge.Owner })
            part.SetParent(picture.Owner);
        var button = ui.Pressable(picture.Image);
        var item = ui.Node("banner", Width, Height, picture.Image)
            .Add(
                new EventBannerItem
                {
                    picture = picture,
                    words = words,
                    carousel = this,
                }
            );
        button.onClick += item.OnBannerPressed;
        return item;
    }

    private sealed class EventBannerItem : IconBase
    {
        private Api.EventBanner? bannerData;

        public required ArtView picture { get; init; }
        public required Text words { get; init; }
        public required EventBanner carousel { get; init; }

        public override void UpdateItem(int count)
        {
            base.UpdateItem(count);
            var before = bannerData;
            bannerData = carousel.banners[count];
            // A page that gets the same banner again keeps its picture, while the words are set
            // anew each time.
            if (before != bannerData)
                picture.Show(EventBannerHolder.GetBanner(bannerData));
            // No row, or a negative detail id, leaves the words empty.
            words.Content = Master.event_recommend.GetData(bannerData.BannerId) is { event_recommend_detail_id: >= 0 and var detail }
                ? Words.Of(World, Kind.RECOMMEND_DETAIL, detail)
                : "";
        }

        public void OnBannerPressed()
        {
            // The touched banner is found by the pager's current page, not by the item's own data.
            // An index outside the list gives null, and the touch does nothing.
            if (carousel.banners.ElementAtOrDefault(carousel.pager.fixedScrollRect.nowPage) is { } banner)
                carousel.onGo?.Invoke(banner);
        }
    }
}
