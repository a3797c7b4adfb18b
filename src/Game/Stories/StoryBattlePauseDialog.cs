/*
 * Shows what a running battle is about, with its tasks, and lets the player go on or give up. View
 * builds the widgets and ties the give-up button to isRetire. One of the two Setting overloads
 * gathers the words and task rows into fields, and Show copies these to the widgets, so Setting
 * has to run before the dialog is shown. Whoever opened it reads isRetire afterwards.
 */
using Vortan.Battle;
using Vortan.Game.Tower;

namespace Vortan.Game.Stories;

/// <summary>A fight rests: the player reads what it is about, and goes on or gives up.</summary>
public sealed class StoryBattlePauseDialog(BoxFrame frame) : BoxDialog(frame)
{
    private (string Number, string Title, string Condition) about = ("", "", "");
    private TaskLine[] tasks = [];

    public required Text StoryNumber { get; init; }
    public required Text StoryTitle { get; init; }
    public required Text ConditionsDetail { get; init; }
    public required ThingList<TaskLine> ChallengeList { get; init; }

    public bool isRetire { get; private set; }

    [Screen("StoryBattlePauseDialog")]
    private static SceneObject View(UiKit ui)
    {
        // Assigned when ui.Box calls the factory below. The click handler captures the variable,
        // not its value, so it finds the finished dialog.
        StoryBattlePauseDialog dialog = null!;
        var (number, title) = (
            ui.Label("", Style.Caption, Tint.Text, BoxDialogs.Inner, Align.Center),
            ui.Label("", Style.Number, Tint.Text, BoxDialogs.Inner, Align.Center)
        );
        title.Overflow = Overflow.Fit;
        var condition = ui.Paragraph("", BoxDialogs.Inner, align: Align.Center);
        var tasks = ui.Rows<TaskLine>(TaskLine.Show, height: 104, width: BoxDialogs.Inner);
        var (retire, resume) = (
            ui.Button(Texts.Btl.GiveUp, ButtonLook.Night, 340, 112),
            ui.Button(Texts.Btl.Continue, ButtonLook.Primary, 460, 112, "play")
        );
        retire.onClick += () =>
        {
            // Set before Close, so that code which runs on closing already sees the decision.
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

    /// <param name="battle">Tasks that are already done in it are ticked.</param>
    public void Setting(story_master.Data stage, BattleManager battle)
    {
        var stories = StoryFunction.Mine;
        isRetire = false;
        // For a stage without a number the words and tasks keep their last values, but isRetire is
        // already reset.
        if (stories.GetNumber(stage.story_master_id) is not { } number)
            return;
        about = (
            stories.GetEpisodeNumberName(number),
            stories.GetEpisodeTitleName(number),
            stories.GetClearConditionName(stage.story_master_id)
        );
        // The lazy sequence is read to its end here, so the ticks show the battle as it stands at
        // this call.
        tasks = [.. TaskLine.Of(stories.GetChallengeProgress(stage.story_master_id), battle)];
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
        // With no reward and IsDone false, TaskLine.Show writes the points: 3 points become "+3",
        // and 0 points leave the count out.
        tasks =
        [
            .. TotalBattleFunction
                .TasksOf(World, landing)
                .Select(static task => new TaskLine(task.Name, Reward: null, IsDone: false, task.Points)),
        ];
    }

    protected override void Show()
    {
        (StoryNumber.Content, StoryTitle.Content, ConditionsDetail.Content) = about;
        ChallengeList.Show(tasks, Words.Of(World, Texts.Str.NoTasks));
    }
}
