using Vortan.Api;
using Vortan.Game.Growth;
using Vortan.Game.Items;
using Vortan.Game.Stories;
using Vortan.Rules;

namespace Vortan.Game.Results;

/// <summary>Shortcuts at work: a row for each block while they run, then everything that all of them brought.</summary>
public sealed class SkipTicketResult(PageFrame frame) : MenuPage(frame), IToldOnce
{
    private const int MostFighters = 6;

    private SkipRun? run;
    private bool isTold;

    public required ThingList<SkipRun.Block> blocks { get; init; }
    public required UnitExpElement[] unitExpElementList { get; init; }
    public required SceneObject quib { get; init; }
    public required TextCountUp quibText { get; init; }
    public required ThingList<ItemParamData> rewards { get; init; }
    public required SceneObject answers { get; init; }
    public required ButtonExpansion replayButton { get; init; }
    public required ButtonExpansion closeButton { get; init; }

    /// <summary>The stage can be played once more.</summary>
    private bool IsOpen => run != null && StoryFunction.Mine.GetStartType(run.Stage.story_master_id) == StoryFunction.StartType.Open;

    [Screen("SkipTicketResult")]
    private static SceneObject View(UiKit ui)
    {
        SkipTicketResult page = null!;
        var blocks = ui.Rows<SkipRun.Block>((block, row) => page.Fill(block, row), height: 132);
        UnitExpElement[] fighters = [.. Enumerable.Range(0, MostFighters).Select(_ => UnitExpElement.Build(ui))];
        var coins = ui.CountUp(0, new TextStyle(64, 900) { Lean = .16f }, Tint.Gold, 560, Align.Right, "+{0:N0}");
        var purse = ui.ResultLine(Texts.Btl.CoinsGained, coins, 104);
        var rewards = ui.Icons<ItemParamData>(static (reward, icon) => icon.ShowItem(reward), areNamed: true);
        var (again, close) = (
            ui.Button(Texts.Btl.Again, ButtonLook.Light, 330, 112, "fast"),
            ui.Button(Texts.Btl.Continue, ButtonLook.Primary, 658, 112, "next")
        );
        again.onClick += () => page.Run(page.Repeat());
        close.onClick += () => page.GoBack();
        var answers = ui.Answers(again, close);
        return ui.Page(
            PageKind.Actions,
            Texts.Str.UseShortcuts,
            frame =>
                page = new SkipTicketResult(frame)
                {
                    blocks = blocks,
                    unitExpElementList = fighters,
                    quib = purse.Owner,
                    quibText = coins,
                    rewards = rewards,
                    answers = answers,
                    replayButton = again,
                    closeButton = close,
                    isCheckReturnTitle = false,
                    bgmState = (int)MenuSounds.BgmState.BattleResult_Win,
                },
            [blocks, .. fighters.Select(static fighter => (Element)fighter), purse, rewards, answers]
        );
    }

    public void Setting(SkipRun run) => this.run = run;

    protected override IEnumerator Load() =>
        Root.DownloadStoryInfoList(StoryFunction.Mine.GetNumber(run?.Stage.story_master_id ?? -1)?.storyType ?? StoryType.Main);

    protected override void Show()
    {
        if (run != null && StoryFunction.Mine is var stories && stories.GetNumber(run.Stage.story_master_id) is { } number)
            (Title, Count) = (
                stories.GetEpisodeTitleName(number),
                StoryWords.Line(stories.GetEpisodeNumberName(number), stories.GetDifficultyName(number.difficulty))
            );
        Turn(isTold);
        if (!isTold)
            blocks.Show(run?.Blocks ?? [], Words.Of(World, Texts.Str.NoShortcuts));
    }

    public override void DoneStart()
    {
        base.DoneStart();
        Run(SetupFlow());
    }

    public override void Dispose()
    {
        isTold = false;
        base.Dispose();
    }

    /// <summary>On, as the device's way back does, too: to the stage while it can be played, otherwise to its list.</summary>
    protected override void GoBack()
    {
        // Nobody leaves shortcuts that are still running.
        if (run != null && !answers.Active)
            return;
        answers.Active = false;
        if (run == null)
            Root.Back();
        else if (IsOpen)
            Root.Open<StoryDetail>(page => page.Setting(run.Stage.story_master_id));
        else
            Root.Open<StoryList>(list => list.Setting(run.Stage));
    }

    private IEnumerator SetupFlow()
    {
        var end = SkipRun.End.Done;
        if (run != null)
        {
            isTold = false;
            Show();
            yield return run.Run(
                Root,
                block =>
                {
                    blocks.Refresh();
                    blocks.ScrollTo(block);
                },
                how => end = how
            );
            General.UIHeader.Refresh();
            blocks.Refresh();
        }
        isTold = true;
        Turn(isTold);
        yield return ShowAll();
        answers.Active = true;
        if (IsOpen)
            replayButton.Active(isForce: true);
        else
            replayButton.Disable(isForce: true);
        Arrange();
        if (end != SkipRun.End.ChestIsFull)
            yield break;
        var question = Root.Confirm(Texts.Str.ChestIsFull);
        yield return question;
        if (question.IsYes)
            yield return BattleStartFlow.Follow(Root, BattleStartFlow.Result.EQUIP, run!.Stage.story_master_id);
    }

    /// <summary>What all blocks brought together.</summary>
    private IEnumerator ShowAll()
    {
        GetResultStoryBattleResponse[] answers = [.. run?.Played.Select(static block => block.Answer!) ?? []];
        var fighters = answers
            .SelectMany(static answer => answer.StoryBattleBasicReward.ExperienceInfoList)
            .GroupBy(static gain => gain.Id)
            .Take(MostFighters)
            .ToArray();
        Root.NoteCapped(fighters.SelectMany(static gains => gains));
        foreach (var (place, gains) in fighters.Index())
        {
            var friendship = answers
                .SelectMany(static answer => answer.FriendshipPoint)
                .Where(friend => friend.CharacterId == gains.Key)
                .ToArray();
            unitExpElementList[place]
                .Setting(
                    new ExperienceInfo(
                        gains.Key,
                        gains.First().Experience,
                        gains.Sum(static gain => gain.ExperienceBase),
                        gains.Sum(static gain => gain.ExperienceEffect),
                        gains.Sum(static gain => gain.ExperienceReal)
                    ),
                    friendship.Sum(static friend => friend.GainPoint),
                    friendship.SelectMany(static friend => Friendship.Reached(DataBaseRoot.Original, friend)).LastOrDefault()
                );
        }
        List<ItemParamData> things =
        [
            .. run?.Played.SelectMany(static block => block.Rewards).Where(static reward => !reward.IsCoins()).Things() ?? [],
        ];
        ItemParamFunction.SummarizeSameItem(things);
        things.MarkBonus(answers.SelectMany(static answer => answer.RewardItemBonusInfo.Concat(answer.ExRewardItemBonusInfo)));
        ItemParamFunction.SortRewardListByCategory(things);
        rewards.Show(things, Words.Of(World, Texts.Btl.NothingFound));
        var coins =
            answers.Sum(static answer => answer.QuibGainInfo.QuibExpect) + (run?.Played.Sum(static block => block.Rewards.Coins()) ?? 0);
        yield return new ResultShow(this).Run(
            UnitExpElement.Step(unitExpElementList[..fighters.Length]),
            new(done => quibText.Play(0, coins, done), () => quibText.Setting(coins))
        );
        yield return BattleResultFriendshipUp.Celebrate(Root, answers.SelectMany(static answer => answer.FriendshipPoint));
    }

    private IEnumerator Repeat()
    {
        if (run == null || !answers.Active)
            yield break;
        var (stage, next, result) = (run.Stage, (SkipRun?)null, BattleStartFlow.Result.CANCEL);
        yield return BattleStartFlow.SettingFlow(
            BattleStartFlow.Data.CreateStory(stage.story_master_id, isTicket: true),
            (outcome, tickets, isLossy) =>
            {
                result = outcome;
                if (outcome == BattleStartFlow.Result.RESULT)
                    next = new SkipRun(stage, tickets, isLossy);
            }
        );
        if (next != null)
            Root.Open<SkipTicketResult>(page => page.Setting(next));
        else
            yield return BattleStartFlow.Follow(Root, result, stage.story_master_id);
    }

    private void Fill(SkipRun.Block block, RowCell row)
    {
        var runs = block.From == block.Until ? $"{block.From}" : $"{block.From}–{block.Until}";
        var things = block.Rewards.ToArray();
        row.Show(
            Words.Of(World, Texts.Str.RunOf, runs, run!.Tickets),
            Words.Of(
                World,
                block.Answer == null ? Texts.Str.OnTheWay : Texts.Str.ThingsFound,
                things.Sum(static thing => thing.Item.ItemCount)
            ),
            block.Answer == null ? Surfaces.Cell.Locked : Surfaces.Cell.Normal
        );
        if (things is [var first, ..])
            row.Picture(icon => icon.ShowThing((ItemCategory.Type)first.Item.CategoryId, first.Item.ItemId));
        if (block.Answer != null)
            row.Count(Words.Of(World, Texts.Str.Done));
    }

    private void Turn(bool isTold)
    {
        blocks.Owner.Active = !isTold;
        var fighters =
            run?.Played.SelectMany(static block => block.Answer!.StoryBattleBasicReward.ExperienceInfoList)
                .Select(static gain => gain.Id)
                .Distinct()
                .Count()
            ?? 0;
        foreach (var (place, fighter) in unitExpElementList.Index())
            fighter.Owner.Active = isTold && place < fighters;
        quib.Active = rewards.Owner.Active = isTold;
        answers.Active = false;
        Arrange();
    }
}
