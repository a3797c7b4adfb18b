using Vortan.Api;
using Vortan.Battle.Record;
using Vortan.Battle.Setting;
using Vortan.Game.Growth;
using Vortan.Game.Items;
using Vortan.Matches;

namespace Vortan.Game.Results;

/// <summary>A block of shortcuts whose rewards were not collected, kept on this device.</summary>
public sealed class SkippedBattle
{
    public int StoryId { get; set; }
    public int Tickets { get; set; }
}

/// <summary>
/// Shortcuts through one stage. They are taken in blocks of a full gauge of stamina, and each block is paid when it is played: after a
/// stop the other tickets are left.
/// </summary>
/// <param name="goesOnWhenFull">Things that don't fit are no reason to stop.</param>
public sealed class SkipRun(story_master.Data stage, int tickets, bool goesOnWhenFull)
{
    private const int FullGauge = 10,
        Nobody = -1;
    private const byte Won = 1;

    public enum End
    {
        Done,

        /// <summary>Refused, or something did not fit: the page leads on.</summary>
        Stopped,

        /// <summary>The player wants to make room in the equipment chest.</summary>
        Equipment,
    }

    /// <summary>One request for several victories.</summary>
    /// <param name="Until">The tickets that are used after it.</param>
    public sealed record Block(int From, int Until)
    {
        public Gains? Gains { get; set; }
    }

    /// <summary>The program ended before the rewards came. The block is open on the server and paid for.</summary>
    public bool IsResumed { get; init; }

    /// <summary>What the last block has put into the shop.</summary>
    public IReadOnlyList<LimitedShopItem> Offers { get; private set; } = [];

    public story_master.Data Stage => stage;
    public int Tickets => tickets;
    public IReadOnlyList<Block> Blocks { get; } = BlocksOf(tickets, CostOf(stage));

    private static int CostOf(story_master.Data stage) =>
        StoryFunction.Mine is var stories && stories.GetNumber(stage.story_master_id) is { } number
            ? stories.GetCostStamina(number, stage)
            : 0;

    /// <summary>As many in each block as one gauge of stamina pays for, and at least one.</summary>
    public static IReadOnlyList<Block> BlocksOf(int tickets, int cost)
    {
        var most = cost <= 0 ? tickets : Math.Max(1, FullGauge / cost);
        return
        [
            .. Enumerable
                .Range(0, (tickets + most - 1) / Math.Max(1, most))
                .Select(block => new Block(block * most + 1, Math.Min(tickets, (block + 1) * most))),
        ];
    }

    /// <param name="begun">Hears of each block before it is played.</param>
    /// <param name="played">Shows what a block has brought.</param>
    public IEnumerator Run(SceneRoot root, Action<Block> begun, Func<Block, IEnumerator> played, Action<End> ended)
    {
        var cost = CostOf(stage);
        foreach (var block in Blocks)
        {
            if (
                !IsResumed
                && Things.GetItemNum(ItemCategory.Type.EQUIPMENT, -1) >= Things.GetItemCountLimit(ItemCategory.Type.EQUIPMENT, -1)
            )
            {
                var question = root.Confirm(Texts.Str.ChestIsFull);
                yield return question;
                ended(question.IsYes ? End.Equipment : End.Stopped);
                yield break;
            }
            begun(block);
            if (IsResumed)
                yield return Collect(root, block);
            else
            {
                var stamina = root.NeedStamina(cost * (block.Until - block.From + 1), isBattle: false);
                yield return stamina;
                if (stamina.IsYes)
                    yield return Play(root, block);
            }
            if (block.Gains is not { } gains)
            {
                ended(End.Stopped);
                yield break;
            }
            var showing = root.Run(played(block));
            var gained = Things.GetItemInsAdd(ItemParameter.TAG_STORY_REWARD);
            var hasOverflown =
                gained is { } all && all.overflowItemList.Count + all.changeItemList.Count + all.sendItemList.Count > 0
                || gains.IsPurseFull;
            if (goesOnWhenFull)
                gained?.ForgetWhatDidNotFit();
            yield return root.ItemGetProc(ItemParameter.TAG_STORY_REWARD, isShown: true, presentBoxWords: Texts.Str.SentToGifts);
            if (hasOverflown && !goesOnWhenFull)
            {
                if (gains.IsPurseFull)
                    yield return root.Notice(Texts.Str.PurseIsFull, Things.GetItemName(ItemCategory.Type.QUIB, 0));
                ended(End.Stopped);
                yield break;
            }
            yield return showing;
        }
        ended(End.Done);
    }

    private IEnumerator Play(SceneRoot root, Block block)
    {
        var (isOpen, parties) = (false, Player.party);
        var party = (byte)parties.partyInfo[parties.activePartyIndex].id;
        yield return Server.PlayStoryBattle(
            new PlayStoryBattleRequest(
                0,
                stage.story_master_id,
                party,
                Nobody,
                Nobody,
                Nobody,
                Nobody,
                Nobody,
                Nobody,
                0,
                block.Until - block.From + 1,
                TimeFunction.NowUnixTime
            ),
            _ => isOpen = true
        );
        if (!isOpen)
            yield break;
        Saved.storyBattleCash.SetBattleSetting(
            UserDataRoot.Instance.sessionInfo,
            new BattleSetting(),
            new SkippedBattle { StoryId = stage.story_master_id, Tickets = block.Until - block.From + 1 }
        );
        Saved.storyBattleCash.SetResotreVersion(new BattleRecordData { version = BattleRecordData.Version.Now });
        yield return Saved.storyBattleCash.SaveProc();
        yield return Collect(root, block);
    }

    private IEnumerator Collect(SceneRoot root, Block block)
    {
        // The same in every attempt, so that the server knows a result that it has already taken.
        var (session, nonce) = (UserDataRoot.Instance.sessionInfo, TimeFunction.NowUnixTime);
        var report = new BattleReport<GetResultStoryBattleResponse>
        {
            Send = (pages, taken, refused) =>
                Server.GetResultStoryBattle(new GetResultStoryBattleRequest(0, Won, 0, session, pages, nonce), taken, refused),
            Ask = root.AskToSendAgain,
        };
        yield return report.Run();
        if (report.Answer is not { } answer)
            yield break;
        Saved.storyBattleCash.Delete();
        (block.Gains, Offers) = (Gains.Of(answer), answer.ConditionStoryShopItemEndTime);
        root.NoteCapped(answer.StoryBattleBasicReward.ExperienceInfoList);
    }
}
