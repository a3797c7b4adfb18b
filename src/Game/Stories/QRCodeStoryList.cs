using System.Globalization;

namespace Vortan.Game.Stories;

/// <summary>The episodes of an event that only its postcard opens.</summary>
public sealed class QRCodeStoryList(PageFrame frame) : MenuPage(frame), IBannerTarget
{
    private int groupId,
        calledStage = -1;
    private QRCodeStoryFunction codes = null!;

    public required EventHeader header { get; init; }
    public required ThingList<StoryListEpisode> episodes { get; init; }

    [Screen("QRCodeStoryList")]
    private static SceneObject View(UiKit ui)
    {
        QRCodeStoryList screen = null!;
        var header = EventHeader.Build(ui);
        var episodes = ui.Rows<StoryListEpisode>(
            (episode, row) => screen.Show(episode, row),
            episode => screen.Run(screen.Root.OpenEpisode(episode)),
            height: 168
        );
        return ui.Page(
            Texts.Str.Postcard,
            frame => screen = new QRCodeStoryList(frame) { header = header, episodes = episodes },
            header,
            episodes
        );
    }

    /// <param name="stage">One that opens at once.</param>
    public void Setting(int groupId, int stage = -1) => (this.groupId, calledStage) = (groupId, stage);

    /// <param name="place">The event.</param>
    public void Setting(string[] place)
    {
        if (int.TryParse(place.FirstOrDefault(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var group))
            Setting(group);
    }

    protected override IEnumerator Load() => Root.DownloadStoryInfoList(StoryType.Event);

    protected override void Show()
    {
        var stories = StoryFunction.Mine;
        codes = new(stories);
        header.Setting(stories, groupId);
        var numbers = codes.GetNumberList(groupId);
        Count = numbers is [var first, ..] ? StoryWords.LeftOf(World, stories.UsageOf(first)) : "";
        var rows = new StoryListEpisodeDataHelper(stories);
        episodes.Show(
            numbers
                .Where(number => !codes.IsClearRisingBattle(number))
                .Select(number => rows.CreateEpisodeItemData(number, []))
                .Select(row => row.isLock ? row with { playableCondition = stories.GetPlayableConditionName(row.storyMasterId) } : row),
            Words.Of(World, Texts.Str.NothingOpenYet)
        );
    }

    /// <summary>All difficulties stand in one list.</summary>
    private void Show(StoryListEpisode episode, RowCell row)
    {
        row.Show(episode, isNext: episode == EpisodeRows.Next(episodes.Model.Shown));
        if (episode.number is { difficulty: not DifficultyType.NORMAL and var difficulty })
            row.Note(StoryFunction.Mine.GetDifficultyName(difficulty));
    }

    /// <summary>A postcard that has run out leads home, and says so.</summary>
    public override void DoneStart()
    {
        base.DoneStart();
        if (groupId > 0 && codes.GetSeasonState(groupId) != QRCodeStoryFunction.SeasonState.QRStoryEvent)
            Run(Leave());
        else if (episodes.Model.Shown.FirstOrDefault(episode => calledStage > 0 && episode.storyMasterId == calledStage) is { } called)
            Run(Root.OpenEpisode(called));

        IEnumerator Leave()
        {
            yield return Root.Notice(Words.Of(World, Texts.Str.ClosedNow));
            Root.ChangeScene("Home");
        }
    }
}
