using System.Runtime.CompilerServices;
using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;

namespace Vortan.Data.Rules;

/// <summary>Awakening: the growth of a fighter after rank 7, by shards of its own.</summary>
public static partial class PlentyFunction
{
    public const int Z_RANK_MAX = 14, PLENTY_ABLE_RANK = 7, PLENTY_RANK_MAX = 7;

    /// <summary>The panel of each board whose cost is the price of an awakening rank.</summary>
    public const int PLENTY_CORE_ID = 61;

    // Goes with its rows when the tables are loaded again.
    private static readonly ConditionalWeakTable<boost_param_master.Data, int[]> costs = [];

    public static bool IsPlentySettingChara(int characterId) => OriginalMasterCharacter.Get_property_master(characterId)?.awake_available_flag >= 1;
    public static bool IsAvailablePlentyRank(int rank) => rank >= PLENTY_ABLE_RANK;
    public static bool IsAvailablePlentyRank(UserData.UserUnit.UnitInfo? unit) => unit != null && IsAvailablePlentyRank(CharacterParameterGenerator.GetRank(unit));

    /// <summary>The shards that each awakening rank takes.</summary>
    public static IReadOnlyList<int> GetPlentyCosts(int characterId) =>
        OriginalMasterCharacter.Get_character_spec_master(characterId) is { } spec && DataBaseRoot.Original.boost_param_master.GetData(spec.boost_param_master_id) is { } row
            ? costs.GetValue(row, Costs) : [];

    /// <summary>The awakening rank that a number of shards reaches.</summary>
    public static int GetPlentyRank(int characterId, int plentyShardCount) =>
        IsPlentySettingChara(characterId) ? GetPlentyCosts(characterId).TakeWhile(cost => cost <= plentyShardCount).Count() : 0;

    public static int GetRequiredPlentyShard(int characterId, int plentyRank) =>
        plentyRank >= 1 && IsPlentySettingChara(characterId) ? GetPlentyCosts(characterId).ElementAtOrDefault(plentyRank - 1) : 0;

    public static character_plenty_spec.Data? GetCharacterPlentyMasterData(int characterId, int formId) =>
        DataBaseRoot.Original.character_plenty_spec.Rows(static row => row.character_id, characterId).FirstOrDefault(row => row.form_id == formId);

    /// <summary>Ends before a board without its core: a rank that costs nothing would be everybody's.</summary>
    private static int[] Costs(boost_param_master.Data row) =>
    [
        .. Enumerable.Range(1, PLENTY_RANK_MAX).Select(classId => row.table.Find(panel => panel.boost_id == PLENTY_CORE_ID && panel.character_class_id == classId))
            .TakeWhile(static core => core != null).Select(static core => core!.awaken_cost),
    ];

    /// <summary>From which rank on a fighter has what.</summary>
    public static class RankupMasterUtil
    {
        public enum eRankType { Normal, Plenty }

        public enum eBonusType
        {
            None = -1, ZAbility1 = 1, ZAbility2, ZAbility3, ZAbility4, StatusUp, PAbility1, PAbility2, PAbility3, PAbility4, CardIllust, HomeIllust,
            ChangeCharaSpec, PlentySleeve, PlentyIconEffect1, PlentyIconEffect2, PlentyIconEffect3,
        }

        public static int GetBonusRank(eBonusType bonusType) =>
            bonusType is >= eBonusType.ZAbility1 and <= eBonusType.ZAbility4 ? RankOf(eRankType.Normal, bonusType) : 0;

        public static int GetBonusPlentyRank(eBonusType bonusType) =>
            bonusType is >= eBonusType.PAbility1 and <= eBonusType.PlentyIconEffect3 ? RankOf(eRankType.Plenty, bonusType) : 0;

        private static int RankOf(eRankType rankType, eBonusType bonusType) =>
            DataBaseRoot.Original.rankup_master.data.Find(row => row.rank_type == (int)rankType && row.bonus_type == (int)bonusType)?.chara_rank ?? 0;
    }
}
