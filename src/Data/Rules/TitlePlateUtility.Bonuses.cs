using Vortan.Rules.Master;

namespace Vortan.Data.Rules;

// What titles add, and how far a player has come in each group of them.
public static partial class TitlePlateUtility
{
    public readonly record struct Status(int statusId, int value);

    /// <summary>What a grade adds, in the order of the stats.</summary>
    public static Status[] StatusesOf(item_title_param.Data title) =>
        [
            .. title
                .title_statuses_id.Zip(title.title_statuses_param, static (id, value) => new Status(id, value))
                .Where(static status => status.statusId >= 0)
                .OrderBy(static slot => slot.statusId),
        ];

    public static int TotalOf(item_title_param.Data title) => StatusesOf(title).Sum(static status => status.value);

    public static int GetBonusTotalValue() => GetValidTitleItemsByUserData().Sum(TotalOf);

    public static Status[] GetBonusTotalStatus() =>
        [
            .. GetValidTitleItemsByUserData()
                .SelectMany(static title => StatusesOf(title).DistinctBy(static status => status.statusId))
                .GroupBy(static status => status.statusId)
                .Select(static group => new Status(group.Key, group.Sum(static status => status.value)))
                .OrderBy(static status => status.statusId),
        ];

    /// <summary>The condition is shown only once the player has the title.</summary>
    public static bool IsSecret(int title) =>
        Here.Master.item_title_param.GetData(title) is { item_secret_flag: 1 } row && !IsPossession(row);

    /// <summary>A better grade includes the lower ones.</summary>
    public static bool IsPossession(item_title_param.Data title)
    {
        var held = UserTitleItemIds.ToHashSet();
        return Here.Master.item_title_param.data.Exists(grade =>
            grade.title_group_id == title.title_group_id
            && grade.title_status_rank >= title.title_status_rank
            && held.Contains(grade.title_id)
        );
    }

    /// <summary>The grades of a group that the player may see, the best first.</summary>
    public static item_title_param.Data[] GetGroupParams(int group) =>
        [
            .. Here
                .Master.item_title_param.data.Where(grade =>
                    grade.title_group_id == group
                    && Here.Master.item_title.GetData(grade.title_id) != null
                    && (grade.item_invisible_flag == 0 || grade.item_invisible_flag == 1 && IsPossession(grade))
                )
                .OrderByDescending(static grade => grade.title_status_rank),
        ];

    /// <summary>The player has the highest grade of the title's group.</summary>
    public static bool IsBestGrade(item_title_param.Data title) => IsPossession(BestOf(title));

    /// <summary>All grades are listed where the best one belongs.</summary>
    public static int CategoryOf(item_title_param.Data title) => BestOf(title).title_category;

    private static item_title_param.Data BestOf(item_title_param.Data title) =>
        Here
            // A grade that no list names doesn't count until the player has it.
            .Master.item_title_param.data.Where(grade =>
                grade.title_group_id == title.title_group_id && (grade.item_invisible_flag == 0 || IsPossession(grade))
            )
            .MaxBy(static grade => grade.title_status_rank)!;

    /// <summary>Every group by one grade, the rarest first: the best that the player has, or the first to earn.</summary>
    public static item_title_param.Data[] GetCatalog() =>
        [
            .. Here
                .Master.item_title_param.data.Select(static title => title.title_group_id)
                .Distinct()
                .Select(GetGroupParams)
                .Where(static grades => grades.Length > 0)
                .Select(static grades => Array.Find(grades, IsPossession) ?? grades[^1])
                .OrderByDescending(static title => title.title_rarity)
                .ThenByDescending(static title => title.title_status_rank),
        ];
}
