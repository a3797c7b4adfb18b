using Vortan.Api;
using Vortan.Game.Items;

namespace Vortan.Game.Results;

/// <summary>What a battle brought, as the server's answer tells it. Every result page shows this.</summary>
public sealed record Gains(QuibGainInfo? Coins, IReadOnlyList<RewardIconParam> Things)
{
    public IReadOnlyList<FighterGain> Fighters { get; init; } = [];

    /// <summary>Friendship that was gained, for the dialogs that list the gifts of each level.</summary>
    public IReadOnlyList<FriendshipPointStatus> Friends { get; init; } = [];

    /// <summary>The part of the coins that only the first victory brings.</summary>
    public long FirstCoins { get; init; }

    public long AllCoins => Coins?.QuibExpect ?? 0;
    public long BonusCoins => Coins == null ? 0 : Coins.QuibExpect - Coins.QuibBase;

    /// <summary>The purse was full: the coins went to the gifts.</summary>
    public bool IsPurseFull => Coins is { ResultCode: ThingResult.CoinsAtLimit };

    public static Gains Of(GetResultStoryBattleResponse answer) =>
        new(
            answer.QuibGainInfo,
            Sorted(
                answer.StoryBattleFirstReward.Rewards.Things(RewardItemType.First),
                WithBonus(answer.StoryBattleBasicExReward.Rewards.Things(RewardItemType.LimitedTime), answer.ExRewardItemBonusInfo),
                WithBonus(answer.StoryBattleBasicReward.Rewards.Things(RewardItemType.Normal), answer.RewardItemBonusInfo)
            )
        )
        {
            Fighters = [.. answer.StoryBattleBasicReward.ExperienceInfoList.Select(gain => FighterGain.Of(gain, answer))],
            Friends = answer.FriendshipPoint,
        };

    /// <summary>The Tower pays no coins.</summary>
    public static Gains Of(GetResultTotalBattleResponse answer) =>
        new(
            null,
            Sorted(
                answer.FirstClearRewards.Rewards.Things(RewardItemType.First),
                WithBonus(answer.DropRewards.Rewards.Things(RewardItemType.Normal), answer.RewardItemBonusInfo)
            )
        );

    public static Gains Of(GetResultCooperateBattleResponse answer) =>
        new(
            answer.QuibGainInfo,
            Sorted(
                answer.FirstClearRewards.Rewards.Things(RewardItemType.First),
                WithBonus(answer.DropClearRewards.Rewards.Things(RewardItemType.Normal), answer.RewardItemBonusInfo)
            )
        );

    public static Gains Of(GetResultCoopRaidBattleResponse answer) =>
        new(
            answer.Rewards.QuibGainInfo,
            Sorted(
                answer.Rewards.FirstClearRewards.Rewards.Things(RewardItemType.First),
                answer.Rewards.SuppressedReward.Rewards.Things(RewardItemType.Contribution),
                WithBonus(answer.Rewards.DropClearRewards.Rewards.Things(RewardItemType.Normal), answer.Rewards.RewardItemBonusInfo)
            )
        );

    public static Gains Of(GetResultRatingBattleResponse answer) =>
        new(
            answer.QuibGainInfo,
            Sorted(WithBonus(answer.RatingBattleBasicReward.Things(RewardItemType.Normal), answer.RewardItemBonusInfo))
        );

    /// <summary>The gains of several victories as one. Things lose their reason, as it may be true of a part only.</summary>
    public static Gains Sum(IReadOnlyCollection<Gains> all) =>
        new(
            new QuibGainInfo(0, 0, all.Sum(static gains => gains.AllCoins - gains.BonusCoins), all.Sum(static gains => gains.AllCoins), 0),
            Sorted([
                .. all.SelectMany(static gains => gains.Things)
                    .GroupBy(static thing => (thing.itemParam.ItemType, thing.itemParam.ItemId, Math.Max(0, thing.itemParam.InstanseId)))
                    .Select(static parts => Merge([.. parts])),
            ])
        )
        {
            Fighters =
            [
                .. all.SelectMany(static gains => gains.Fighters)
                    .GroupBy(static gain => gain.Fighter)
                    .Select(static gains => gains.Aggregate(static (all, next) => all.Then(next))),
            ],
        };

    private static RewardIconParam Merge(RewardIconParam[] parts)
    {
        var (first, reasons) = (parts[0].itemParam, parts.Select(static part => part.rewardItemType));
        var whole = new ItemParamData(first.ItemType, first.ItemId, parts.Sum(static part => part.itemParam.Count), first.InstanseId)
        {
            BonusCount = parts.Sum(static part => part.itemParam.BonusCount),
        };
        // What comes for a limited time only is told at each run.
        return new(reasons.FirstOrDefault(static why => why is not (RewardItemType.Normal or RewardItemType.LimitedTime)), whole);
    }

    private static List<RewardIconParam> WithBonus(IEnumerable<RewardIconParam> things, IEnumerable<RewardItemBonusInfo> bonuses)
    {
        var all = things.ToList();
        all.Select(static thing => thing.itemParam).MarkBonus(bonuses);
        return all;
    }

    /// <summary>Things with the most marks come first.</summary>
    private static IReadOnlyList<RewardIconParam> Sorted(params IEnumerable<IEnumerable<RewardIconParam>> lists) =>
        [
            .. lists
                .SelectMany(static list => list)
                .OrderByDescending(static thing =>
                    (thing.rewardItemType == RewardItemType.Normal ? 0 : 1) + (thing.itemParam.BonusCount > 0 ? 1 : 0)
                ),
        ];
}

/// <summary>What a fighter has gained in experience and friendship.</summary>
/// <param name="Bonus">The part of the experience that bonuses have added.</param>
/// <param name="HasFriendshipBonus">Bonuses have added to the friendship, too.</param>
public sealed record FighterGain(
    int Fighter,
    long Before,
    long After,
    long Bonus,
    Closeness FriendshipBefore,
    Closeness FriendshipAfter,
    bool HasFriendshipBonus
)
{
    public static FighterGain Of(ExperienceInfo gain, GetResultStoryBattleResponse answer)
    {
        var friend = answer.FriendshipPoint.Find(friend => friend.CharacterId == gain.Id);
        var unit = Player.unit.GetUnit(gain.Id);
        var now = friend == null ? new Closeness(unit?.friendshipLap ?? 1, unit?.friendshipPoint ?? 0) : new(friend.LapNum, friend.Point);
        return new(
            gain.Id,
            gain.Experience,
            gain.Experience + gain.ExperienceReal,
            gain.ExperienceEffect - gain.ExperienceBase,
            friend == null ? now : Friendship.Before(Master, friend),
            now,
            friend != null && answer.FriendshipPointGainInfo.BasePoint < answer.FriendshipPointGainInfo.EffectPoint
        );
    }

    /// <summary>Two gains after each other as one.</summary>
    public FighterGain Then(FighterGain next) =>
        this with
        {
            After = next.After,
            Bonus = Bonus + next.Bonus,
            FriendshipAfter = next.FriendshipAfter,
            HasFriendshipBonus = HasFriendshipBonus || next.HasFriendshipBonus,
        };
}
