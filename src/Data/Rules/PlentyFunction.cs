using Vortan.Data.Characters;
using Vortan.Data.Master;
using Vortan.Data.Player;
using Vortan.Rules;

namespace Vortan.Data.Rules;

/// <summary>Awakening: the growth of a fighter after rank 7, by shards of its own.</summary>
public static partial class PlentyFunction
{
    public const int Z_RANK_MAX = 14, PLENTY_ABLE_RANK = Awakening.NeededRank, PLENTY_RANK_MAX = Awakening.Most;

    public const int PLENTY_CORE_ID = Awakening.Core;

    public static bool IsPlentySettingChara(int characterId) => Awakening.IsPossible(DataBaseRoot.Original, characterId);
    public static bool IsAvailablePlentyRank(int rank) => rank >= PLENTY_ABLE_RANK;
    public static bool IsAvailablePlentyRank(UserData.UserUnit.UnitInfo? unit) => unit != null && IsAvailablePlentyRank(CharacterParameterGenerator.GetRank(unit));

    /// <summary>The shards that each awakening rank takes.</summary>
    public static IReadOnlyList<int> GetPlentyCosts(int characterId) => Awakening.CostsOf(DataBaseRoot.Original, characterId);

    /// <summary>The awakening rank that a number of shards reaches.</summary>
    public static int GetPlentyRank(int characterId, int plentyShardCount) => Awakening.RankOf(DataBaseRoot.Original, characterId, plentyShardCount);

    public static int GetRequiredPlentyShard(int characterId, int plentyRank) =>
        plentyRank >= 1 && IsPlentySettingChara(characterId) ? GetPlentyCosts(characterId).ElementAtOrDefault(plentyRank - 1) : 0;

    public static character_plenty_spec.Data? GetCharacterPlentyMasterData(int characterId, int formId) =>
        DataBaseRoot.Original.character_plenty_spec.Rows(static row => row.character_id, characterId).FirstOrDefault(row => row.form_id == formId);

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
