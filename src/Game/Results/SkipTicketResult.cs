/*
 * Plays a SkipRun on one page and shows what it brings. Setting must hand over the run before the
 * page is shown; Show then lays out an empty row for each block and one for the sum, and DoneStart
 * starts SetupFlow. SkipRun.Run calls back into the page before and after each block, and the way
 * it ends leads to the sale, off the page, or to ShowAll with the sum and the answers. Repeat puts
 * another run into the same field and goes through Show and SetupFlow again, so what Show builds
 * has to be cleared there too.
 */
using Vortan.Engine.Animation;
using Vortan.Game.Equipment;
using Vortan.Game.Home;
using Vortan.Game.Stories;

namespace Vortan.Game.Results;

/// <summary>Plays shortcuts: each block shows its rewards, then come the sum of all, experience and coins.</summary>
public sealed class SkipTicketResult(PageFrame frame) : MenuPage(frame), IGoesOn
{
    /// <summary>
    /// Seconds that a revealed row stands before the next block may begin, as SkipRun waits for
    /// Reveal to end.
    /// </summary>
    private const float AfterBlock = .4f;

    /// <summary>
    /// Null until Setting is called. Begin then lays out no rows and leaves the back button, and
    /// GoBack leaves at once.
    /// </summary>
    private SkipRun? run;

    /// <summary>Tells that everything is won.</summary>
    private SceneObject? word;

    public required SkipTicketRows rows { get; init; }
    public required FighterGains unitExpElementList { get; init; }
    public required CoinLine quib { get; init; }
    public required SceneObject answers { get; init; }
    public required ButtonExpansion replayButton { get; init; }
    public required ButtonExpansion closeButton { get; init; }

    /// <summary>
    /// Asked after the run and not before it, because the shortcuts just taken may have changed
    /// whether the stage can be started.
    /// </summary>
    private bool IsOpen => run != null && StoryFunction.Mine.GetStartType(run.Stage.story_master_id) == StoryFunction.StartType.Open;

    [Screen("SkipTicketResult")]
    private static SceneObject View(UiKit ui)
    {
        // The buttons are built before the page, so their handlers capture this variable and find
        // the page in it once the callback below has run.
        SkipTicketResult page = null!;
        var (rows, fighters, coins) = (SkipTicketRows.Build(ui), FighterGains.Build(ui), CoinLine.Build(ui));
        var (again, close) = (
            ui.Button(Texts.Btl.Again, ButtonLook.Light, 330, 112, "fast"),
            ui.Button(Texts.Btl.Continue, ButtonLook.Primary, 658, 112, "next")
        );
        again.onClick += () => page.Run(page.Repeat());
        close.onClick += () => page.GoBack();
        var answers = ResultShow.Buttons(ui, ui.Answers(again, close));
        return ui.Page(
            PageKind.Actions,
            Texts.Str.UseShortcuts,
            frame =>
                page = new SkipTicketResult(frame)
                {
                    rows = rows,
                    unitExpElementList = fighters,
                    quib = coins,
                    answers = answers,
                    replayButton = again,
                    closeButton = close,
                    isCheckReturnTitle = false,
                    bgmState = (int)MenuSounds.BgmState.BattleResult_Win,
                },
            rows,
            fighters,
            coins,
            ResultShow.Foot(ui, answers)
        );
    }

    public void Setting(SkipRun run) => this.run = run;

    protected override void Show()
    {
        ShowStage();
        Begin();
    }

    private void ShowStage()
    {
        // Repeat comes through here again. Without this the word of the last run would still stand
        // in the title line while the next one is played.
        word?.Destroy();
        word = null;
        var stories = StoryFunction.Mine;
        if (run == null || stories.GetNumber(run.Stage.story_master_id) is not { } number)
            return;
        Title = stories.GetEpisodeTitleName(number);
        Count = StoryWords.Line(stories.GetEpisodeNumberName(number), stories.GetDifficultyName(number.difficulty));
    }

    private void DropWord()
    {
        var clear = Root.Ui.BigWord(Texts.Btl.Clear, width: 260, size: 88);
        EndTitleLine(clear);
        // The word falls from 1.7 times its size to its own within a quarter of a second.
        Tween.Between(this, 1.7f, 1, .25f, scale => clear.Transform.LocalScale = new(scale, scale, 1), Eases.InCubic);
        word = clear.Owner;
    }

    private void Begin()
    {
        // Both lines stay away until ShowAll knows the sums. Arrange below has to come after the
        // switches, so that it lays out what is visible now.
        unitExpElementList.Owner.Active = quib.Owner.Active = false;
        // With a run there is no way out by button until ShowAll brings the answers.
        backButton.Owner.Active = answers.Active = run == null;
        rows.View.Owner.Get<CanvasGroup>()!.BlocksTouches = false;
        Arrange();
        // One row more than blocks, for the sum. 25 tickets at a cost of 1 make the blocks 1-10,
        // 11-20 and 21-25, and so four rows.
        rows.Fill(run == null ? 0 : run.Blocks.Count + 1);
        // Zip ends with the blocks, so the row of the sum is left over for the next step. In the
        // example the rows are named with 10, 20 and 25 of 25.
        foreach (var (row, block) in rows.Items.Zip(run?.Blocks ?? []))
            row.Name(Words.Of(World, Texts.Str.RunOf, block.Until, run!.Tickets));
        rows.Items.LastOrDefault()?.Name(Words.Of(World, Texts.Str.AllRewards));
    }

    public override void DoneStart()
    {
        base.DoneStart();
        if (run != null)
            Run(SetupFlow());
    }

    /// <summary>Shortcuts that are running can't be left.</summary>
    protected override void GoBack()
    {
        // With a run, a press counts only while the answers are offered. ExitScene withdraws them
        // first, which also ends the offer for a second press.
        if (run == null)
            Root.Back();
        else if (ResultShow.IsOffered(answers))
            Run(ExitScene());
    }

    private IEnumerator ExitScene()
    {
        ResultShow.Withdraw(answers);
        // A resumed run was taken up after a restart of the program, so it leads home and not to
        // the stage.
        if (run!.IsResumed)
            Root.ComeHome();
        else
            Root.OpenAfterBattle(run!.Stage);
        // Leaving gets one frame to begin. If the page is still the active one after it, the
        // answers come back, also after a stop, where they had not been shown yet.
        yield return null;
        // A dialog that opened in the moment of the press keeps the player here.
        if (Root.isLeaving || Root.activeScene != this)
            yield break;
        answers.Active = true;
        yield return ResultShow.Offer(answers);
    }

    private IEnumerator SetupFlow()
    {
        // Overwritten by the last callback. SkipRun.Run reports an end on each of its ways out,
        // before it returns.
        var end = SkipRun.End.Done;
        yield return run!.Run(
            Root,
            block =>
            {
                // Runs before the block is requested: its row is brought into view and its name
                // beats until Reveal.
                var place = PlaceOf(block);
                rows.ScrollTo(place);
                rows.Items[place].Wait();
            },
            Reveal,
            how => end = how
        );
        General.UIHeader.Refresh();
        // Not waited for: the offers are told while the download below goes on. They are those of
        // the last block that was collected.
        Root.Run(Root.TellOffers(run.Offers));
        yield return Root.DownloadStoryInfoList(
            StoryFunction.Mine.GetNumber(run.Stage.story_master_id)?.storyType ?? StoryType.Main,
            isMaintenanceSkip: true
        );
        // Asked after the header and the stories are up to date, since all three ways lead to
        // something that may show them.
        if (end == SkipRun.End.Equipment)
            MakeRoom();
        else if (end == SkipRun.End.Stopped)
            yield return ExitScene();
        else
            yield return ShowAll();
    }

    /// <summary>After the sale the player can start again from the stage's page.</summary>
    private void MakeRoom()
    {
        // Copied out of the run, so that the way back keeps this stage whatever the field holds
        // later.
        var stage = run!.Stage.story_master_id;
        Root.OpenSale(BackSceneInfo.To<StoryDetail>(page => page.Setting(stage)));
    }

    /// <summary>
    /// Blocks are records and compare by value, but no two of a run start at the same ticket, so
    /// the first match is the block itself.
    /// </summary>
    private int PlaceOf(SkipRun.Block block) => run!.Blocks.Index().First(one => one.Item == block).Index;

    private IEnumerator Reveal(SkipRun.Block block)
    {
        // SkipRun calls this once the block has its gains, and shows its item messages at the same
        // time. The row keeps the name that Begin gave it.
        var row = rows.Items[PlaceOf(block)];
        row.Reveal(row.nameText.Content, block.Gains!.Things);
        World.Play(SystemCue.sys_result_pve_get);
        yield return Wait.Seconds(AfterBlock);
    }

    private IEnumerator ShowAll()
    {
        // Reached only when the run ended as Done, and then each block has passed the check for
        // its gains.
        var gains = Gains.Sum([.. run!.Blocks.Select(static block => block.Gains!)]);
        unitExpElementList.Owner.Active = gains.Fighters.Count > 0;
        quib.Owner.Active = true;
        unitExpElementList.Show(gains.Fighters, []);
        quib.Show(gains);
        Arrange();
        rows.ScrollTo(rows.Items.Count - 1);
        rows.Items[^1].Reveal(Words.Of(World, Texts.Str.AllRewards), gains.Things);
        DropWord();
        World.Play(SystemCue.sys_result_pve_clear);
        // Fighters and coins are played as steps, and the answers wait for their end. Offering
        // them earlier would let the player leave in the middle of the count.
        yield return new ResultShow(this).Run(unitExpElementList.Step(), quib.Step());
        answers.Active = true;
        replayButton.Enable(IsOpen);
        Arrange();
        yield return ResultShow.Offer(answers);
        // Touches and page buttons are held back until here, so that nobody scrolls or turns pages
        // while the flow itself moves the list.
        rows.View.Owner.Get<CanvasGroup>()!.BlocksTouches = true;
        foreach (var row in rows.Items)
            row.FreePages();
    }

    private IEnumerator Repeat()
    {
        if (run == null || !ResultShow.IsOffered(answers))
            yield break;
        // CANCEL stands if the flow ends without an answer; with no next run the page then stays
        // as it is.
        var (stage, next, result) = (run.Stage, (SkipRun?)null, BattleStartFlow.Result.CANCEL);
        yield return BattleStartFlow.SettingFlow(
            BattleStartFlow.Data.CreateStory(stage.story_master_id, isTicket: true),
            flow => (result, next) = (flow.result, flow.RunOf(stage))
        );
        if (next == null)
        {
            if (result == BattleStartFlow.Result.EQUIP)
                MakeRoom();
            yield break;
        }
        // Has to be set before the change is played, because Show builds title and rows from it.
        run = next;
        yield return ListChange.Play(this, Seen, Show, isBack: false);
        // Started by hand, since the page is already open and DoneStart belongs to its opening.
        yield return SetupFlow();

        // Parts that are hidden, such as the fighters when none gained anything, are left out of
        // the change.
        IEnumerable<SceneObject> Seen() =>
            new[] { rows.Owner, unitExpElementList.Owner, quib.Owner, answers }.Where(static part => part.Active);
    }
}
