/*
 * Shows events as pages of a looping pager and leads on to Tandem. Load fetches the events but
 * displays nothing; a later call of Show chooses which of them become pages and sets up the pager.
 * The pager then has each TandemPage fill itself by its index in the shared list of shown events.
 * Touches use the same list together with the pager's current page to find the event that is
 * meant.
 */
using Vortan.Assets.Holders;
using Vortan.Game.Home;

namespace Vortan.Game.Tandem;

/// <summary>Tandem's banner above lists: the running events in turn, with today's rewards and new stages.</summary>
public sealed class DopBannerObject : Component
{
    private const int Width = 1024,
        Height = 190,
        DotsHeight = 40;

    /// <summary>Seconds for which one of several events is seen.</summary>
    private const float Stay = 6;

    /// <summary>
    /// What Load found stays in events, while shown holds just the rows on display. Page numbers
    /// are indexes into shown, so it has to be replaced before the pager is set up.
    /// </summary>
    private IReadOnlyList<story_event.Data> events = [],
        shown = [];
    private Action<story_event.Data>? press;
    private bool isOnlySeen;
    /// <summary>
    /// Filled in by Make right after construction, because the pager's page factory already needs
    /// the banner.
    /// </summary>
    private FeedPager pager = null!;

    private static bool IsOpen => !SceneRoot.Instance.IsShut<DopHub>();

    /// <summary>The player chooses among the real stages. Before that, the banner has a picture of its own.</summary>
    private static bool HasEvents => IsOpen && DopMenuTutorial.GetTutorialPart(DopType.Normal) >= DopMenuTutorial.eTutorialPart.Part3After;

    /// <param name="press">What a touch does, if not open Tandem.</param>
    /// <param name="isOnlySeen">A touch does nothing.</param>
    public static DopBannerObject Make(UiKit ui, Action<story_event.Data>? press = null, bool isOnlySeen = false)
    {
        var banner = new DopBannerObject { press = press, isOnlySeen = isOnlySeen };
        var pages = ui.Pages(Width, Height, () => banner.Page(ui), isLoop: true, Stay, hasArrows: false);
        banner.pager = pages.Pager;
        return ui.Node("tandem banner", Width, Height, UiKit.TopLeft(pages.Root, 0, 0)).Add(banner);
    }

    public IEnumerator Load()
    {
        // The list is taken even while Tandem is shut, so that the banner can still appear. Only
        // the play status, which needs a request, waits until it is open.
        events = DopUserData.Rounds.GetStoryEventList();
        if (IsOpen)
            yield return DopUserData.UpdatePlayStatus(events.Select(static row => row.story_event_group_id));
    }

    /// <summary>All events in turn, once the lessons are over. Without an event nothing is left of the banner.</summary>
    public void Show(bool isWanted) =>
        Show(
            !isWanted ? []
            : IsOpen && DopMenuTutorial.IsTutorialDone(DopType.Normal) ? events
            : [.. events.Take(1)]
        );

    /// <summary>One event, still.</summary>
    public void Show(params IReadOnlyList<story_event.Data> events)
    {
        // Another tab of the same list doesn't start it again.
        var isSame = Owner.Active && shown.SequenceEqual(events);
        (shown, Owner.Active) = (events, events.Count > 0);
        // One event takes 190, several take 230, which leaves room for the dots.
        Owner.Rect.Height = Height + (events.Count > 1 ? DotsHeight : 0);
        // The same events keep the page that the player is on, and others start at page 0. An
        // empty list leaves the pager as it was, which is why Seen has to allow for a page number
        // without a row.
        if (Owner.Active)
            pager.Setup(events.Count, isSame ? pager.fixedScrollRect.nowPage : 0);
    }

    /// <summary>
    /// Builds the empty parts of one page. Their contents come later, from UpdateItem.
    /// </summary>
    private TandemPage Page(UiKit ui)
    {
        var picture = ui.Art(Width, Height, 40);
        var title = ui.Label("", new TextStyle(42, 900) { Lean = .14f, Outline = 3 }, Tint.White, 760);
        var (limit, rest) = (
            ui.Label("", new TextStyle(28, 800) { Outline = 2 }, Tint.White, 600),
            ui.Label("", new TextStyle(28, 800) { Outline = 2 }, Tint.Gold, 600)
        );
        foreach (var text in new[] { title, limit, rest })
            text.Overflow = Overflow.Fit;
        var bonuses = ui.Ticker(420, 48);
        var news = ui.Tag(Texts.Str.NewEpisodes, (Tint.Coral, Tint.CoralDeep), Tint.White);
        var sign = ui.Icon("lock", 64, Tint.Mist, Tint.Night800);
        var ground = ui.Surface(
            Surfaces.Side("tandem banner", (0x6C3FD8, 0x24124A)),
            Width,
            Height,
            picture,
            ui.Shade(Width, Height),
            UiKit.TopLeft(title, 36, 50),
            UiKit.TopLeft(limit, 36, 104),
            UiKit.TopLeft(rest, 36, 142),
            UiKit.TopLeft(news, 36, 10),
            UiKit.TopLeft(bonuses, 500, 134),
            UiKit.At(sign, 1, 0, -52, 48)
        );
        // A banner that is only seen gets no press handler on its ground, but the info button
        // below still answers.
        if (!isOnlySeen)
            ui.Pressable(ground).onClick += Open;
        var info = UiKit.At(ui.IconButton("info", size: 72), 1, 1, -52, -48);
        info.onClick += Explain;
        info.Owner.SetParent(ground.Owner);
        return ground.Owner.Add(
            new TandemPage
            {
                bannerImage = picture,
                title = title,
                limit = limit,
                todayRestCountText = rest,
                newObject = news,
                buffController = bonuses,
                lockSign = sign,
                banner = this,
            }
        );
    }

    /// <summary>
    /// Null when the current page number has no row in shown, as with an empty list.
    /// </summary>
    private story_event.Data? Seen => shown.ElementAtOrDefault(pager.fixedScrollRect.nowPage);

    /// <summary>
    /// A shut Tandem comes first, so the caller's own press action isn't reached until the hub is
    /// open. Without such an action the touch leads to Tandem's top page.
    /// </summary>
    private void Open()
    {
        var root = SceneRoot.Instance;
        if (!IsOpen)
            Run(root.Enter<DopHub>());
        else if (press == null)
            root.OpenDopTop();
        else if (Seen is { } row)
            press(row);
    }

    /// <summary>The notice of the event's first stage that has one.</summary>
    private void Explain()
    {
        // The stages of an event share its group id as coop_level_id. Rows with a negative
        // coop_info_id are passed over: of -1, 7 and 9 the 7 is taken. If none is left, -1 is
        // handed on.
        if (Seen is { } row)
            SceneRoot.Instance.ExplainTandem(
                Master
                    .coop_level.data.Find(level => level.coop_level_id == row.story_event_group_id && level.coop_info_id >= 0)
                    ?.coop_info_id
                    ?? -1
            );
    }

    private sealed class TandemPage : IconBase
    {
        public required ArtView bannerImage { get; init; }
        public required Text title { get; init; }
        public required Text limit { get; init; }
        public required Text todayRestCountText { get; init; }
        public required Image newObject { get; init; }
        public required BuffController buffController { get; init; }
        public required Image lockSign { get; init; }
        public required DopBannerObject banner { get; init; }

        /// <summary>
        /// Here count is the index of the page in the banner's shown list, not an amount.
        /// </summary>
        public override void UpdateItem(int count)
        {
            base.UpdateItem(count);
            var (row, hasEvents, mode) = (banner.shown[count], HasEvents, Words.Of(World, Texts.GameModeName.Tandem));
            // Before the real stages are offered the list is empty, which also turns off the mark
            // for new episodes further down.
            var levels = hasEvents ? DopUserData.Rounds.GetLevels(row.story_event_group_id) : [];
            bannerImage.Show(
                StoryHolder.GetListSpriteAsset(StoryHolder.Type.Event, hasEvents ? row.creative_image_id : DopFunction.TutorialPicture)
            );
            title.Content = hasEvents
                ? Words.Named(World, mode, Words.Of(World, Kind.STORY_GROUP_NAME, row.story_event_group_name_id))
                : mode;
            // Stays empty for an event without a known end as well as during the lessons.
            limit.Content =
                hasEvents && StoryFunction.Mine.GetEventEnd(row.story_event_group_id) is { } end
                    ? Stories.StoryWords.RestOf(World, end)
                    : "";
            todayRestCountText.Content = hasEvents ? DopUserData.RewardsLeftOf(World, row) : "";
            // Stricter than the other texts: those appear from Part3After on, the bonuses only
            // when the lessons are done.
            buffController.Setup(
                hasEvents && DopMenuTutorial.IsTutorialDone(DopType.Normal)
                    ? BuffFunction.GetBuffNameList(World, BuffFunction.GameMode.EventStory)
                    : []
            );
            newObject.Owner.Active = levels.Exists(DopUserData.IsNew);
            lockSign.Enabled = !IsOpen;
        }
    }
}
