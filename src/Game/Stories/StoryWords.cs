using Vortan.Game.Items;

namespace Vortan.Game.Stories;

/// <summary>Sentences that several story screens say.</summary>
internal static class StoryWords
{
    /// <summary>Short words side by side, each clearly a thing of its own.</summary>
    public static string Line(params IEnumerable<string> parts) => string.Join(" · ", parts.Where(static part => part != ""));

    /// <summary>The recommended strength of a party.</summary>
    public static string StrengthOf(World world, story_master.Data stage) =>
        stage.display_difficulty_type < 1 ? Words.Of(world, Texts.Str.NoStrength) : Numbers.Grouped(stage.display_difficulty_type);

    /// <summary>How long something still lasts; nothing while its end is far away, or without an end.</summary>
    public static string RestOf(World world, long end)
    {
        if (end == Period.Always.End)
            return "";
        var rest = TimeFunction.FromUnixTime(end) - TimeFunction.NowDateTime;
        return GeneralFunction.GetIsViewTimeSpan(rest)
            ? GeneralFunction.MakeTimeSpanText(world, rest, GeneralFunction.TimeSpanTextOption.Limit)
            : "";
    }

    /// <summary>The first condition that keeps a stage closed: the stage before, what its event asks for, or its own.</summary>
    public static string WhatOpens(StoryFunction stories, int storyMasterId)
    {
        var (conditions, number) = (new StoryPlayableConditionFunction(stories), stories.GetNumber(storyMasterId));
        var isEarly = stories.StageBefore(storyMasterId) is { } before && !stories.IsCleared(before);
        var isSpecial = number != null && stories.GetPlayableType(number) == StoryFunction.PlayableType.NotArchivedSpecialCondition;
        var words =
            isEarly ? conditions.GetUnlockConditionName(storyMasterId)
            : isSpecial ? StorySpecialConditionsNotAchieved.Waits(World.Current, stories, number!.partId)
            : conditions.GetPlayableConditionName(storyMasterId);
        return words == "" ? Words.Of(World.Current, Texts.Com.ClearStageBefore) : words;
    }

    /// <summary>How often something may still be played, today and in total; nothing without a limit.</summary>
    public static string LimitsOf(World world, UsageLimit limit) =>
        Line(
            limit.LeftToday == int.MaxValue ? "" : Words.Of(world, Texts.Str.LeftToday, limit.LeftToday),
            limit.LeftInTotal == int.MaxValue ? "" : Words.Of(world, Texts.Str.LeftInTotal, limit.LeftInTotal)
        );

    /// <summary>Who may enter a stage, one entry for each kind of condition. What the party doesn't meet is red.</summary>
    public static IEnumerable<(string Title, string Words)> LinesOf(StoryFunction.SortieData conditions)
    {
        var world = World.Current;
        foreach (var limit in new[] { conditions.SortiePartyLimitData, conditions.SortieBattleLimitData })
            if (limit != null)
                yield return (Words.Of(world, Texts.Str.WhoMayCome), Line(limit));
        foreach (var group in conditions.GroupList)
        {
            // Where several conditions belong together, another way to meet them has a line of its own.
            var gap = group.OrList.All(static way => way.ParamList.Count == 1) ? ' ' : '\n';
            yield return (
                group.GetSortieTitleText(),
                string.Join(
                    $"{gap}{Words.Of(world, Texts.Str.Or)} ",
                    group.OrList.Select(way => Words.Listed(world, way.ParamList.Select(Line)))
                )
            );
        }

        static string Line(StoryFunction.SortieData.Param condition) =>
            condition.IsClear ? condition.SortieText : $"<color=#FF2929>{condition.SortieText}</color>";
    }

    /// <summary>A reward as every list of a stage's rewards shows it.</summary>
    public static void ShowReward(this FrameIcon icon, RewardIconParam reward)
    {
        icon.ShowItem(reward.itemParam);
        icon.Labels(reward.Reasons(icon.World));
    }

    /// <summary>Why it is or was won, as labels.</summary>
    public static (string Words, uint Color)[] Reasons(this RewardIconParam reward, World world) =>
        [
            .. reward
                .LabelTypes.Concat(reward.itemParam.BonusCount > 0 ? [RewardItemType.Bonus] : [])
                .Select(why => (Words.Of(world, WordsOf(why)), ColorOf(why))),
        ];

    private static TextId WordsOf(RewardItemType why) =>
        why switch
        {
            RewardItemType.First => Texts.Str.FirstTime,
            RewardItemType.LimitedTime => Texts.Str.ForNow,
            RewardItemType.LimitedReward => Texts.Dop.Partner,
            RewardItemType.Contribution => Texts.Dop.ForDamage,
            _ => Texts.Com.Bonus,
        };

    private static uint ColorOf(RewardItemType why) =>
        why switch
        {
            RewardItemType.First => Tint.Lime,
            RewardItemType.LimitedTime or RewardItemType.LimitedReward => Tint.Gold,
            _ => Tint.Aqua,
        };

    /// <summary>Why an event can be played no more, or not now.</summary>
    public static string UsedUp(World world, UsageLimit limit) =>
        Words.Of(world, limit.IsLimitedToday ? Texts.Com.PlayedEnoughToday : Texts.Com.PlayedAsOftenAsPossible);
}
