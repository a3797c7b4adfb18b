using Vortan.Game.Items;
using Vortan.Game.Tower;

namespace Vortan.Game.Stories;

/// <summary>A fight rests: the player reads what it is about, and goes on or gives up.</summary>
public sealed class StoryBattlePauseDialog(BoxFrame frame) : BoxDialog(frame)
{
    private sealed record ChallengeItem(string Name, ItemParamData? Reward, int Points, bool IsDone);

    private (string Number, string Title, string Condition) about = ("", "", "");
    private List<ChallengeItem> tasks = [];

    public required Text StoryNumber { get; init; }
    public required Text StoryTitle { get; init; }
    public required Text ConditionsDetail { get; init; }
    public required ThingList<object> ChallengeList { get; init; }

    public bool isRetire { get; private set; }

    [Screen("StoryBattlePauseDialog")]
    private static SceneObject View(UiKit ui)
    {
        StoryBattlePauseDialog dialog = null!;
        var (number, title) = (
            ui.Label("", Style.Caption, Tint.Text, BoxDialogs.Inner, Align.Center),
            ui.Label("", Style.Number, Tint.Text, BoxDialogs.Inner, Align.Center)
        );
        title.Overflow = Overflow.Fit;
        var condition = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var tasks = ui.Rows<object>(static (task, row) => Show((ChallengeItem)task, row), height: 104, width: BoxDialogs.Inner);
        var (retire, resume) = (
            ui.Button(Texts.Btl.GiveUp, ButtonLook.Night, 340, 112),
            ui.Button(Texts.Btl.Continue, ButtonLook.Primary, 460, 112, "play")
        );
        retire.onClick += () =>
        {
            dialog.isRetire = true;
            dialog.Close();
        };
        return ui.Box(
            Texts.Btl.Pause,
            frame =>
                dialog = new StoryBattlePauseDialog(frame)
                {
                    buttons = [resume],
                    StoryNumber = number,
                    StoryTitle = title,
                    ConditionsDetail = condition,
                    ChallengeList = tasks,
                },
            number,
            title,
            condition,
            tasks,
            ui.Answers(retire, resume)
        );
    }

    public void Setting(story_master.Data stage)
    {
        var stories = StoryFunction.Mine;
        isRetire = false;
        if (stories.GetNumber(stage.story_master_id) is not { } number)
            return;
        about = (
            stories.GetEpisodeNumberName(number),
            stories.GetEpisodeTitleName(number),
            stories.GetClearConditionName(stage.story_master_id)
        );
        tasks = [];
        if (stories.GetChallengeProgress(stage.story_master_id) is not { } progress)
            return;
        foreach (var task in progress.infoList)
            if (task.id >= 0)
                tasks.Add(new(stories.GetChallengeName(task.id, task.param1, task.param2), task.rewardItem, 0, task.isClear));
        if (progress.infoList[^1].rewardItem is { ItemType: >= 0 } prize)
            tasks.Add(new(Words.Of(World, Texts.Str.AllTasks), prize, 0, progress.isAllClear));
    }

    /// <summary>The same for a landing of the Tower, which pays in points and starts each task again.</summary>
    public void Setting(total_battle_layer.Data landing)
    {
        isRetire = false;
        about = (
            Words.Of(World, Texts.Total.Tower),
            TotalBattleFunction.GetRushTitleName(World, landing),
            Words.Of(World, Texts.Total.WinRound)
        );
        tasks =
        [
            .. TotalBattleFunction.TasksOf(World, landing).Select(static task => new ChallengeItem(task.Name, null, task.Points, false)),
        ];
    }

    protected override void Show()
    {
        (StoryNumber.Content, StoryTitle.Content, ConditionsDetail.Content) = about;
        ChallengeList.Show(tasks, Words.Of(World, Texts.Str.NoTasks));
    }

    private static void Show(ChallengeItem task, RowCell row)
    {
        row.Show(task.Name, "", task.IsDone ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
        if (task.Reward is { } reward)
            row.Picture(icon => icon.ShowItem(reward));
        if (task.IsDone)
            row.Done();
        else if (task.Points > 0)
            row.Count($"+{Numbers.Grouped(task.Points)}");
    }
}
