using Vortan.Data.Save;

namespace Vortan.Game.StartUp;

/// <summary>Chooses the fighters on the title. New ones come first; after that, none comes twice in a row.</summary>
public static class TitleChoice
{
    private const int IsPriority = 1,
        NobodyId = 0;

    /// <summary>Chooses among the rows that are valid now and remembers the choice.</summary>
    public static int GetTitleCharacterId(IReadOnlyList<title_setting.Data> rows, LocalSaveData.TitleCharacter seen, Random random)
    {
        var active = rows.Where(static row => TimeFunction.IsNow(row.begin_date, row.end_date)).ToList();
        if (active.Count == 0)
            return NobodyId;
        var others = active.FindAll(row => row.id != seen.TitleSettingCacheId);
        // On the first start, and when no others are left, the first one comes.
        if (others.Count is 0 || others.Count == active.Count)
            return Take(active.MinBy(static row => row.id)!);

        var fresh = active.FindAll(row => row.priority == IsPriority && !seen.PriorityIdList.Contains(row.id));
        if (random.Draw(fresh.Count > 0 ? fresh : others, static row => row.probability) is not { } chosen)
            return NobodyId;
        if (fresh.Count > 0)
            seen.AddPriorityIdList(chosen.id);
        return Take(chosen);

        int Take(title_setting.Data row)
        {
            seen.UpdateTitleSettingCacheId(row.id);
            return row.id;
        }
    }
}
