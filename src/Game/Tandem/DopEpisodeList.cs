using Vortan.Game.Stories;

namespace Vortan.Game.Tandem;

/// <summary>The stages of one Tandem event. All of them are open: who is strong enough may begin at the top.</summary>
public sealed class DopEpisodeList(PageFrame frame) : MenuPage(frame)
{
    private const int NoGroup = -1;

    private int groupId = NoGroup;
    private DifficultyType difficulty;

    public required EventHeader header { get; init; }
    public required TabButtonGroup difficulties { get; init; }
    public required Text rewardsText { get; init; }
    public required ButtonExpansion codeButton { get; init; }
    public required ThingList<coop_level.Data> episodes { get; init; }

    [Screen("DopEpisodeList")]
    private static SceneObject View(UiKit ui)
    {
        DopEpisodeList page = null!;
        var header = EventHeader.Build(ui);
        var difficulties = ui.TabGroup(1024, 88, Texts.Str.Normal, Texts.Str.Hard, Texts.Str.Extreme, Texts.Str.Tempest);
        var rewards = ui.Label("", Style.Cell, Tint.Gold, 1000, Align.Center);
        rewards.Overflow = Overflow.Fit;
        var episodes = ui.Rows<coop_level.Data>((level, row) => page.Fill(level, row), level => page.Choose(level), height: 168);
        var code = ui.Button(Texts.Dop.EnterCode, ButtonLook.Light, 1024, 100, "search");
        code.onClick += () => page.Root.Open<DopCodeEntry>(static entry => entry.Setting(DopType.Normal));
        return ui.Page(
            Texts.GameModeName.Tandem,
            frame =>
                page = new DopEpisodeList(frame)
                {
                    codeButton = code,
                    header = header,
                    difficulties = difficulties,
                    rewardsText = rewards,
                    episodes = episodes,
                },
            header,
            difficulties,
            rewards,
            code,
            episodes
        );
    }

    public void Setting(int groupId, DifficultyType difficulty = DifficultyType.NORMAL) =>
        (this.groupId, this.difficulty) = (groupId, difficulty);

    protected override void OnCreate()
    {
        base.OnCreate();
        difficulties.SetOnTabChangeEvent(chosen =>
        {
            difficulty = (DifficultyType)chosen;
            Show();
        });
    }

    protected override IEnumerator Load()
    {
        yield return Root.DownloadStoryInfoList(StoryType.Event);
        var running = DopUserData.Rounds.GetStoryEventList();
        // What was chosen may be over by now.
        if (!running.Any(row => row.story_event_group_id == groupId))
            groupId = running.FirstOrDefault()?.story_event_group_id ?? NoGroup;
        if (groupId != NoGroup)
            yield return DopUserData.UpdatePlayStatus([groupId]);
    }

    protected override void Show()
    {
        var levels = groupId == NoGroup ? [] : DopUserData.Rounds.GetLevels(groupId);
        header.Owner.Active = groupId != NoGroup;
        if (groupId != NoGroup)
            header.Setting(StoryFunction.Mine, groupId);
        int[] offered = [.. levels.Select(static level => (int)level.difficulty_type).Distinct().Order()];
        if (offered.Length > 0 && !offered.Contains((int)difficulty))
            difficulty = (DifficultyType)offered[0];
        difficulties.Owner.Active = offered.Length > 1;
        difficulties.SetupActiveTabButton([.. offered]);
        difficulties.Setup((int)difficulty);
        rewardsText.Content = levels is [var first, ..] ? DopUserData.RewardsLeft(World, first) : "";
        codeButton.Enable(DopMenuTutorial.IsTutorialDone(DopType.Normal));
        Arrange();
        episodes.Show(levels.Where(level => level.difficulty_type == (int)difficulty), Words.Of(World, Texts.Dop.Over));
    }

    private void Choose(coop_level.Data level) => Root.Open<DopBattleDetail>(detail => detail.Setting(level.id));

    private void Fill(coop_level.Data level, RowCell row)
    {
        var (opponent, tasks) = (DopUserData.OpponentOf(level), DopUserData.GetChallengeProgress(level));
        string[] lines =
        [
            tasks is { maxCount: > 0 } ? Words.Of(World, Texts.Dop.TasksDone, tasks.clearCount, tasks.maxCount) : "",
            DopUserData.Rounds.HasAnyLimitedReward(level) ? "" : Words.Of(World, Texts.Dop.NoRewards),
        ];
        row.Show(DopUserData.TitleOf(World, level), string.Join('\n', lines).Trim());
        if (opponent != null)
            row.Picture(icon =>
                icon.ShowFighter(
                    opponent.base_character_id,
                    opponent.coop_character_level,
                    opponent.coop_character_star,
                    opponent.attribute_id
                )
            );
        if (level.coop_beginner_type == 1)
            row.Note(Words.Of(World, Texts.Dop.Beginner));
        if (DopUserData.IsCleared(level))
            row.Count(Words.Of(World, Texts.Str.Done));
        else if (DopUserData.IsNew(level))
            row.Tag(Words.Of(World, Texts.Str.New));
    }
}
