/*
 * Shows a looping row of pictures for story parts or events, with a ticker of active bonuses on
 * top. Build joins the pager and the ticker, and Setup supplies the ids and decides on size and
 * visibility. Pages hold no ids of their own but read them from the banner, so Setup must store
 * them before the pager fills its pages. Each page change runs ShowBonuses again.
 */
using Vortan.Assets.Holders;

namespace Vortan.Game.Stories;

/// <summary>Above a list of parts or events: their pictures, one after the other.</summary>
public sealed class UICreativeBannerView : Component
{
    private const int Width = 1024,
        Height = 200,
        DotsHeight = 40;

    /// <summary>Seconds for which one of several pictures is seen.</summary>
    private const float Stay = 4;

    private IReadOnlyList<int> ids = [];
    private IReadOnlyCollection<int> plain = [];
    private StoryHolder.Type type;
    private bool hasBonuses;
    private FeedPager pager = null!;

    public required BuffController buffController { get; init; }

    public static UICreativeBannerView Build(UiKit ui)
    {
        // The page factory reads this variable only when called, so pages can be made only after
        // the assignment below.
        UICreativeBannerView banner = null!;
        var pages = ui.Pages(Width, Height, () => BannerPage.Build(ui, banner), isLoop: true, Stay, hasArrows: false);
        var bonuses = ui.Ticker(420, 48);
        banner = ui.Node("creative banner", Width, Height, UiKit.TopLeft(pages.Root, 0, 0), UiKit.TopLeft(bonuses, 36, 24))
            .Add(new UICreativeBannerView { buffController = bonuses, pager = pages.Pager });
        pages.Pager.PageChanged += banner.ShowBonuses;
        return banner;
    }

    /// <summary>Nothing is left of it without pictures.</summary>
    /// <param name="plain">The pictures of events where the bonuses don't count.</param>
    public void Setup(StoryHolder.Type type, IReadOnlyList<int> ids, IReadOnlyCollection<int> plain)
    {
        // Must be compared before the next statement overwrites the old values.
        var isSame = this.type == type && this.ids.SequenceEqual(ids);
        (this.type, this.ids, this.plain, Owner.Active) = (type, ids, plain, ids.Count > 0);
        // Room for the dots is added only for several pictures: one takes 200, two take 240.
        Owner.Rect.Height = Height + (ids.Count > 1 ? DotsHeight : 0);
        if (ids.Count == 0)
            return;
        var bonuses = BuffFunction.GetBuffNameList(
            World,
            type == StoryHolder.Type.Event ? BuffFunction.GameMode.EventStory : BuffFunction.GameMode.MainStory
        );
        hasBonuses = bonuses.Count > 0;
        buffController.Setup(bonuses);
        // An unchanged list keeps the page the player is on.
        if (!isSame)
            pager.Setup(ids.Count);
        // Needed even without a page change, since bonuses or plain events may differ.
        ShowBonuses(pager.fixedScrollRect.nowPage);
    }

    /// <summary>
    /// A page beyond the list yields 0 here instead of an exception.
    /// </summary>
    private void ShowBonuses(int page) => buffController.Owner.Active = hasBonuses && !plain.Contains(ids.ElementAtOrDefault(page));

    private sealed class BannerPage : IconBase
    {
        public required ArtView picture { get; init; }
        public required UICreativeBannerView banner { get; init; }

        public static BannerPage Build(UiKit ui, UICreativeBannerView banner)
        {
            var picture = ui.Art(Width, Height, 40);
            return ui.Node("page", Width, Height, picture).Add(new BannerPage { picture = picture, banner = banner });
        }

        public override void UpdateItem(int count)
        {
            base.UpdateItem(count);
            picture.Show(StoryHolder.GetListSpriteAsset(banner.type, banner.ids[count]));
        }
    }
}
