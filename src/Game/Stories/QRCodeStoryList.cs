/*
 * Lists the episodes that a postcard has opened, together with those still to come. A Setting
 * method stores the event, the difficulty and perhaps an episode to begin at; Load fetches the
 * player's story data, and Show builds rows and header from both. A change of difficulty runs Show
 * again. Show also creates codes, which IsClosed reads, so for a chosen event IsClosed may be
 * asked only after Show.
 */
using System.Globalization;
using Vortan.Game.Growth;
using Number = Vortan.Rules.Stories.StoryFunction.Number;

namespace Vortan.Game.Stories;

/// <summary>The episodes of an event that only its postcard opens.</summary>
public sealed class QRCodeStoryList(PageFrame frame) : MenuPage(frame), IBannerTarget
{
    /// <summary>
    /// Stays 0 until a Setting method names an event; IsClosed does not count 0 as closed.
    /// </summary>
    private int groupId;
    private DifficultyType difficulty;

    /// <summary>The list begins at this episode; null for its top.</summary>
    private Number? first;
    private QRCodeStoryFunction codes = null!;

    public required EventHeader header { get; init; }
    public required UIDifficultyTab difficulties { get; init; }
    public required ThingList<StoryListEpisode> episodes { get; init; }

    [Screen("QRCodeStoryList")]
    private static SceneObject View(UiKit ui)
    {
        // The rows' handler captures this variable before it is set; that works because the page
        // is created below, before anyone can press a row.
        QRCodeStoryList screen = null!;
        var (header, difficulties) = (EventHeader.Build(ui), ui.Difficulties(1024));
        var episodes = ui.Rows<StoryListEpisode>(
            (episode, row) => row.Show(episode),
            episode => screen.Run(screen.Root.OpenEpisode(episode, repeatsScenes: true)),
            height: 168
        );
        return ui.Page(
            Texts.Str.Postcard,
            frame =>
                screen = new QRCodeStoryList(frame)
                {
                    header = header,
                    difficulties = difficulties,
                    episodes = episodes,
                },
            header,
            difficulties,
            episodes
        );
    }

    public void Setting(int groupId) => (this.groupId, difficulty, first) = (groupId, DifficultyType.NORMAL, null);

    /// <summary>Opens the list at an episode.</summary>
    /// <param name="isNewClear">It was just cleared for the first time: the newest episode comes next.</param>
    public void Setting(Number number, bool isNewClear = false) =>
        (groupId, difficulty, first) = (number.partId, number.difficulty, isNewClear ? null : number);

    /// <param name="place">The event.</param>
    public void Setting(string[] place)
    {
        // A missing or unreadable number changes nothing, and the page keeps the event it had.
        if (int.TryParse(place.FirstOrDefault(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var group))
            Setting(group);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // The choice is stored first because Show reads it to pick the rows.
        difficulties.SetOnTabChangeEvent(chosen =>
        {
            difficulty = chosen;
            Show();
        });
    }

    protected override IEnumerator Load() => Root.DownloadStoryInfoList(StoryType.Event);

    protected override void Show()
    {
        var stories = StoryFunction.Mine;
        codes = new(stories);
        var open = codes.GetNumberList(groupId);
        var upcoming = stories.GetSuggestEpisodeList(groupId, difficulty);
        // An episode that is already open must not appear twice. The shortened list is also what
        // the rows receive below as upcoming.
        upcoming.RemoveAll(soon => open.Exists(number => Number.Equal(number, soon)));
        // The highest episode comes first, whether open or still to come.
        Number[] numbers = [.. open.Concat(upcoming).OrderByDescending(static number => number.episodeId)];
        // The tabs see the episodes before any filtering and answer with the difficulty to use,
        // which may differ from the one asked for. The filter below depends on that answer.
        difficulty = difficulties.Setup(numbers, difficulty);
        Arrange();
        var rows = new StoryListEpisodeDataHelper(stories);
        // Cleared rising battles are left out. A locked row with a playable maximum above 0 shows
        // its stage's condition in place of the helper's text.
        episodes.Show(
            numbers
                .Where(number => number.difficulty == difficulty && !codes.IsClearRisingBattle(number))
                .Select(number => rows.CreateWithEventLimit(number, upcoming))
                .Select(row =>
                    row with
                    {
                        playableCondition = row is { isLock: true, playableMaxValue: > 0 }
                            ? stories.GetPlayableConditionName(row.storyMasterId)
                            : row.playableCondition,
                        // A cleared scene can always be seen again.
                        isLimitOver = row is { isLimitOver: true } and not { isDemoStory: true, isClear: true },
                        isNew = !stories.Facts.HasSeen(row.storyMasterId),
                    }
                ),
            Words.Of(World, Texts.Str.NothingOpenYet)
        );
        // The header receives the stages from before the filter, so its pins can include other
        // difficulties and cleared rising battles.
        header.Setting(stories, groupId, stories.UsageOf(groupId).TodayWithinTotal(), numbers.Select(stories.GetStoryMasterId));
        // Comparing episode ids is enough, as the rows all share one difficulty. If the episode is
        // not among them, the list does not scroll.
        if (episodes.Model.Shown.FirstOrDefault(episode => first != null && episode.number?.episodeId == first.episodeId) is { } place)
            episodes.ScrollTo(place);
        // Used once, so that a later change of difficulty does not jump back to this episode.
        first = null;
        // When it ends while the player looks, or a difficulty has nothing left, no notice comes that leads on.
        if (sceneState != SceneState.Wait)
            ShowContents(!IsClosed);
    }

    /// <summary>
    /// Closed means that the season is no longer the postcard's, or that the list has no rows, for
    /// instance when all that is left are cleared rising battles.
    /// </summary>
    private bool IsClosed =>
        groupId > 0 && (codes.GetSeasonState(groupId) != QRCodeStoryFunction.SeasonState.QRStoryEvent || episodes.Model.All.Count == 0);

    /// <summary>A postcard that has run out leads home, and says so.</summary>
    public override void DoneStart()
    {
        base.DoneStart();
        if (IsClosed)
            Run(Leave());
        else
            Run(Root.CappedProc());

        IEnumerator Leave()
        {
            // Waits for the notice to finish, so that the player has read it before the page goes
            // away.
            yield return Root.Notice(Texts.Str.ClosedNow);
            Root.GoHome();
        }
    }
}
