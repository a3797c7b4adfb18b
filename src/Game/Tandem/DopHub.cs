/*
 * Lists the running Tandem events and sends the player on to their stages, to code entry or to the
 * medal stall. Load downloads the event data and stores the result in running; Show fills the list
 * from there, and DoneStart then decides whether the page stays, goes back, opens the Tandem top
 * or leaves a closed Tandem. View builds the parts before the page, so its handlers reach the page
 * through a captured variable that is set last.
 */
using Vortan.Game.Items;
using Vortan.Game.Shop;
using Vortan.Game.Stories;

namespace Vortan.Game.Tandem;

/// <summary>The running Tandem events. Where there is only one, and during the lessons, the list of stages opens at once.</summary>
public sealed class DopHub(PageFrame frame) : MenuPage(frame)
{
    /// <summary>
    /// Filled by Load, read by Show and DoneStart. DoneStart takes an empty list to mean that
    /// Tandem is closed.
    /// </summary>
    private IReadOnlyList<story_event.Data> running = [];

    public required DopBannerObject dopBannerObject { get; init; }
    public required ThingList<StoryListPart> events { get; init; }
    public required ExchangeMedalCount bondsMedalCount { get; init; }

    protected override BackSceneInfo Behind => BackSceneInfo.To<StoryList>(static list => list.Setting(StoryType.Event));

    [Screen("DopHub", "ExtraBattleMenu")]
    private static SceneObject View(UiKit ui)
    {
        DopHub page = null!;
        var events = ui.Things<StoryListPart>(
            () => Stories.StoryPartCell.Build(ui, i => page.events[i]),
            part => page.Root.Open<DopEpisodeList>(list => list.Setting(part.number.partId))
        );
        var banner = DopBannerObject.Make(ui, row => page.Root.Open<DopEpisodeList>(list => list.Setting(row.story_event_group_id)));
        var code = ui.Button(Texts.Dop.EnterCode, ButtonLook.Light, 500, 100, "search");
        code.onClick += () =>
            page.Root.Open<DopCodeEntry>(static entry =>
            {
                entry.Setting(DopType.Normal);
                entry.ReturnToOpener();
            });
        var stall = ui.Button(Texts.Str.ToTheStall, ButtonLook.Light, 500, 100, "bag");
        stall.onClick += () =>
            page.Root.Open<ExchangeShop>(static shop => shop.Setting(ExchangeOffer.StallOf(DopFunction.BONDS_MEDAL_ID) ?? 0));
        var (pinRow, pins) = ExchangeMedalCount.Row(ui, kinds: 1);
        return ui.Page(
            Texts.GameModeName.Tandem,
            frame =>
            {
                page = new DopHub(frame)
                {
                    dopBannerObject = banner,
                    events = events,
                    bondsMedalCount = pins[0],
                };
                page.StandBelowTitle(pinRow);
                return page;
            },
            banner,
            ui.Row(24, code, stall),
            events
        );
    }

    protected override IEnumerator Load()
    {
        // The event list is read only after this wait, so that it can hold what was downloaded.
        yield return Root.DownloadStoryInfoList(StoryType.Event, isMaintenanceSkip: true);
        running = DopUserData.Rounds.GetStoryEventList();
        yield return dopBannerObject.Load();
    }

    protected override void Show()
    {
        // Without a choice DoneStart moves on by itself, so the contents stay hidden instead of
        // flashing up.
        ShowContents(TandemExtensions.HasChoice);
        dopBannerObject.Show(running.Count > 1);
        Arrange();
        bondsMedalCount.Setup(DopFunction.BONDS_MEDAL_ID);
        events.Show(running.Select(Describe));
    }

    public override void DoneStart()
    {
        base.DoneStart();
        // The order matters. An empty list wins over the rest. With no choice, a player who
        // returns from the stages must go one page further back; opening the Tandem top again
        // would trap them between the two pages.
        if (running.Count == 0)
            Run(Root.LeaveClosedTandem());
        else if (!TandemExtensions.HasChoice && Root.IsReturning)
            Root.Back();
        else if (!TandemExtensions.HasChoice)
            Root.OpenDopTop();
    }

    private StoryListPart Describe(story_event.Data row)
    {
        var levels = DopUserData.Rounds.GetLevels(row.story_event_group_id);
        // OfType drops levels whose progress is null, so they add nothing to the sums: 2 of 3,
        // null and 1 of 3 give 3 of 6.
        var tasks = levels.Select(DopUserData.GetChallengeProgress).OfType<StoryFunction.ChallengeProgress>().ToArray();
        var isNew = levels.Exists(DopUserData.IsNew);
        // For an event without levels TrueForAll holds and the sums are 0, so it counts as all
        // clear, 0 of 0 and not new.
        return new StoryListPart
        {
            number = StoryFunction.Number.CreateEvent(row.story_event_group_id, 1, DifficultyType.NORMAL),
            titleName = Words.Of(World, Kind.STORY_GROUP_NAME, row.story_event_group_name_id),
            creativeId = row.creative_image_id,
            effect = (StoryPartGlint)row.story_part_effect,
            isAllClear = levels.TrueForAll(DopUserData.IsCleared),
            challengeClearCount = tasks.Sum(static task => task.clearCount),
            challengeMax = tasks.Sum(static task => task.maxCount),
            isViewChallengeCount = true,
            isNew = isNew,
            existsNewStory = isNew,
            limitTime = Rules.Period.Moment(row.event_display_end_date),
            note = DopUserData.RewardsLeftOf(World, row),
        };
    }
}
