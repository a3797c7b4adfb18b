using Vortan.Api;
using Vortan.Game.Items;
using Vortan.Game.Stories;
using Vortan.Net;

namespace Vortan.Game.Results;

/// <summary>
/// Shortcuts through one stage. They are taken in blocks of a full gauge of stamina, and each block is paid when it is played:
/// who stops in between keeps the other tickets.
/// </summary>
/// <param name="goesOnWhenFull">What does not fit any more is no reason to stop.</param>
public sealed class SkipRun(story_master.Data stage, int tickets, bool goesOnWhenFull)
{
    private const int FullGauge = 10,
        CoinsAtLimit = 11007,
        Nobody = -1;
    private const byte Won = 1;

    public enum End
    {
        Done,
        Stopped,
        ChestIsFull,
    }

    /// <summary>One request for several victories.</summary>
    /// <param name="Until">So many tickets are used after it.</param>
    public sealed record Block(int From, int Until)
    {
        public GetResultStoryBattleResponse? Answer { get; set; }
        public IEnumerable<RewardResult> Rewards =>
            Answer == null
                ? []
                :
                [
                    .. Answer.StoryBattleFirstReward.Rewards,
                    .. Answer.StoryBattleBasicExReward.Rewards,
                    .. Answer.StoryBattleBasicReward.Rewards,
                    // Fighters thank for each new level of friendship.
                    .. Answer.FriendshipPoint.SelectMany(static friend => friend.Reawrds),
                ];
    }

    public story_master.Data Stage => stage;
    public int Tickets => tickets;
    public IReadOnlyList<Block> Blocks { get; } = BlocksOf(tickets, CostOf(stage));
    public IEnumerable<Block> Played => Blocks.Where(static block => block.Answer != null);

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
    public IEnumerator Run(SceneRoot root, Action<Block> begun, Action<End> ended)
    {
        var (items, cost, end) = (UserDataRoot.Instance.ItemParameter, CostOf(stage), End.Done);
        foreach (var block in Blocks)
        {
            end = End.Stopped;
            if (items.GetItemNum(ItemCategory.Type.EQUIPMENT, -1) >= items.GetItemCountLimit(ItemCategory.Type.EQUIPMENT, -1))
            {
                end = End.ChestIsFull;
                break;
            }
            begun(block);
            var stamina = root.NeedStamina(cost * (block.Until - block.From + 1));
            yield return stamina;
            if (!stamina.IsYes)
                break;
            yield return Play(root, block);
            if (block.Answer == null)
                break;
            var hasOverflown =
                items.GetItemInsAdd(ItemParameter.TAG_STORY_REWARD) is { } gained
                    && gained.overflowItemList.Count + gained.changeItemList.Count + gained.sendItemList.Count > 0
                || block.Answer.QuibGainInfo.ResultCode == CoinsAtLimit;
            if (goesOnWhenFull)
                items.GetItemInsAdd(ItemParameter.TAG_STORY_REWARD)?.ForgetWhatDidNotFit();
            yield return root.ItemGetProc(ItemParameter.TAG_STORY_REWARD, isShown: true);
            if (hasOverflown && !goesOnWhenFull)
                break;
            end = End.Done;
        }
        ended(end);
    }

    private IEnumerator Play(SceneRoot root, Block block)
    {
        var (isOpen, parties, now) = (false, UserDataRoot.Instance.UserData.party, TimeFunction.NowUnixTime);
        var (party, tickets) = ((byte)parties.partyInfo[parties.activePartyIndex].id, block.Until - block.From + 1);
        yield return ClientRequest.Instance.PlayStoryBattle(
            new PlayStoryBattleRequest(0, stage.story_master_id, party, Nobody, Nobody, Nobody, Nobody, Nobody, Nobody, 0, tickets, now),
            _ => isOpen = true
        );
        if (!isOpen)
            yield break;
        // The same in every attempt, so that the server knows a result that it has already taken.
        var (session, nonce) = (UserDataRoot.Instance.sessionInfo, TimeFunction.NowUnixTime);
        var report = new BattleReport<GetResultStoryBattleResponse>
        {
            Send = (pages, taken, refused) =>
                ClientRequest.Instance.GetResultStoryBattle(
                    new GetResultStoryBattleRequest(0, Won, 0, session, pages, nonce),
                    taken,
                    refused
                ),
            Ask = root.AskToSendAgain,
        };
        yield return report.Run();
        block.Answer = report.Answer;
    }
}
