using System.Globalization;
using Number = Vortan.Rules.Stories.StoryFunction.Number;

namespace Vortan.Game.Stories;

/// <summary>The episodes of an event that only its postcard opens.</summary>
public sealed class QRCodeStoryList(PageFrame frame) : MenuPage(frame), IBannerTarget
{
    private int groupId,
        calledStage = -1;
    private DifficultyType difficulty;
    private QRCodeStoryFunction codes = null!;

    public required EventHeader header { get; init; }
    public required UIDifficultyTab difficulties { get; init; }
    public required ThingList<StoryListEpisode> episodes { get; init; }

    [Screen("QRCodeStoryList")]
    private static SceneObject View(UiKit ui)
    {
        QRCodeStoryList screen = null!;
        var (header, difficulties) = (EventHeader.Build(ui), ui.Difficulties(1024));
        var episodes = ui.Rows<StoryListEpisode>(
            (episode, row) => row.Show(episode, isNext: episode == EpisodeRows.Next(screen.episodes.Model.Shown)),
            episode => screen.Run(screen.Root.OpenEpisode(episode)),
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

    /// <param name="stage">One that opens at once.</param>
    public void Setting(int groupId, int stage = -1, DifficultyType difficulty = DifficultyType.NORMAL) =>
        (this.groupId, calledStage, this.difficulty) = (groupId, stage, difficulty);

    /// <param name="place">The event.</param>
    public void Setting(string[] place)
    {
        if (int.TryParse(place.FirstOrDefault(), NumberStyles.Integer, CultureInfo.InvariantCulture, out var group))
            Setting(group);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        difficulties.SetOnTabChangeEvent(chosen =>
        {
            difficulty = chosen;
            Show();
        });
    }

    protected override void GoBack() => Root.ChangeScene("Home");

    protected override IEnumerator Load() => Root.DownloadStoryInfoList(StoryType.Event);

    protected override void Show()
    {
        var stories = StoryFunction.Mine;
        codes = new(stories);
        header.Setting(stories, groupId);
        var open = codes.GetNumberList(groupId);
        var upcoming = stories.GetSuggestEpisodeList(groupId, difficulty);
        upcoming.RemoveAll(soon => open.Exists(number => Number.Equal(number, soon)));
        Number[] numbers = [.. open.Concat(upcoming).OrderByDescending(static number => number.episodeId)];
        difficulty = difficulties.Setup(numbers, difficulty);
        Arrange();
        var rows = new StoryListEpisodeDataHelper(stories);
        episodes.Show(
            numbers
                .Where(number => number.difficulty == difficulty && !codes.IsClearRisingBattle(number))
                .Select(number => rows.CreateWithEventLimit(number, upcoming))
                .Select(row =>
                    row is { isLock: true, playableMaxValue: > 0 }
                        ? row with
                        {
                            playableCondition = stories.GetPlayableConditionName(row.storyMasterId),
                        }
                        : row
                ),
            Words.Of(World, Texts.Str.NothingOpenYet)
        );
    }

    /// <summary>A postcard that has run out leads home, and says so.</summary>
    public override void DoneStart()
    {
        base.DoneStart();
        if (groupId > 0 && (codes.GetSeasonState(groupId) != QRCodeStoryFunction.SeasonState.QRStoryEvent || episodes.Model.All.Count == 0))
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
