using Vortan.Data.Characters;
using Vortan.Data.Player;
using Vortan.Rules.Master;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Data.Rules;

/// <summary>Awakening: the growth of a fighter after rank 7, by shards of its own.</summary>
public static partial class PlentyFunction
{
    public const int Z_RANK_MAX = 14,
        PLENTY_ABLE_RANK = Awakening.NeededRank,
        PLENTY_RANK_MAX = Awakening.Most;

    public const int PLENTY_CORE_ID = Awakening.Core,
        ONDRI_DEFFAULT_SLEEVE_ID = 100000;

    public static bool IsPlentySettingChara(int characterId) => Awakening.IsPossible(Here.Master, characterId);

    public static bool IsAvailablePlentyRank(int rank) => rank >= PLENTY_ABLE_RANK;

    public static bool IsAvailablePlentyRank(UserData.UserUnit.UnitInfo? unit) =>
        unit != null && IsAvailablePlentyRank(CharacterParameterGenerator.GetRank(unit));

    /// <summary>The first fighter of the player who can awaken: the introduction of awakening is about that one.</summary>
    public static int GetBeforeTutorialCharacterId() =>
        Here.Player.unit.unitInfo.FirstOrDefault(static unit => IsAvailablePlentyRank(unit) && IsPlentySettingChara(unit.id))?.id ?? -1;

    /// <summary>The shards that each awakening rank takes.</summary>
    public static IReadOnlyList<int> GetPlentyCosts(int characterId) => Awakening.CostsOf(Here.Master, characterId);

    /// <summary>The awakening rank that a number of shards reaches.</summary>
    public static int GetPlentyRank(int characterId, int plentyShardCount) => Awakening.RankOf(Here.Master, characterId, plentyShardCount);

    public static int GetRequiredPlentyShard(int characterId, int plentyRank) =>
        plentyRank >= 1 && IsPlentySettingChara(characterId) ? GetPlentyCosts(characterId).ElementAtOrDefault(plentyRank - 1) : 0;

    /// <summary>Ranks after the seventh start again at 1, with a plus.</summary>
    public static string GetRankString(int rank) => rank <= PLENTY_ABLE_RANK ? $"{rank}" : $"{rank - PLENTY_ABLE_RANK}+";

    /// <summary>The fighter has awakened far enough for their picture to appear on the player's cards.</summary>
    public static bool IsSleeveActivePlentyRank(int characterId) =>
        UserDataRoot.Instance.characterParameter.GetPlentyRank(characterId)
        >= RankupMasterUtil.GetBonusPlentyRank(RankupMasterUtil.eBonusType.PlentySleeve);

    /// <summary>
    /// Name of a card face: those of fighters have the fighter's name; -1 and <see cref="ONDRI_DEFFAULT_SLEEVE_ID"/> are the common
    /// ones.
    /// </summary>
    /// <param name="isShort">Without the fighter's title.</param>
    public static string GetSleeveName(int characterId, bool isShort)
    {
        if (characterId == ONDRI_DEFFAULT_SLEEVE_ID)
            return Text(Texts.Cha.CourierCards);
        if (characterId < 0 || Here.Master.character_property_master.GetData(characterId) is not { } row)
            return Text(Texts.Cha.PlainCards);
        var name = Text(new(Kind.CHARACTER_NAME, row.character_standard_name_id));
        return isShort
            ? $"{name} {row.character_card_number}"
            : $"{Text(new(Kind.CHARACTER_STATNAME, row.character_status_name_id))} {name}\n{row.character_card_number}";
    }

    private static string Text(TextId text) => Engine.World.Current.Service<LanguageMasterData>().Text(text);

    public static character_plenty_spec.Data? GetCharacterPlentyMasterData(int characterId, int formId) =>
        Here.Master.character_plenty_spec.Rows(static row => row.character_id, characterId).FirstOrDefault(row => row.form_id == formId);

    /// <summary>The special art of one of the player's fighters, 0 for none.</summary>
    public static int GetSpecialArtsSpecId(int characterId) =>
        OwnAwakening(characterId) is { special_arts_spec_id: > 0 and var awakened }
            ? awakened
            : OriginalMasterCharacter.Get_character_spec_master(characterId)?.special_arts_spec_id ?? 0;

    /// <summary>The number under which one of the player's fighters lends that art to the hero, 0 for none.</summary>
    public static int GetInheritArtsId(int characterId) =>
        OwnAwakening(characterId) is { inherit_arts_id: > 0 and var awakened }
            ? awakened
            : Math.Max(0, OriginalMasterCharacter.Get_character_spec_master(characterId)?.inherit_arts_id ?? 0);

    private static character_plenty_spec.Data? OwnAwakening(int characterId) =>
        UserDataRoot.Instance.characterParameter.GetPlentyRank(characterId) > 0 ? GetCharacterPlentyMasterData(characterId, 0) : null;

    /// <summary>From which rank on a fighter has what.</summary>
    public static class RankupMasterUtil
    {
        public enum eRankType
        {
            Normal,
            Plenty,
        }

        public enum eBonusType
        {
            None = -1,
            ZAbility1 = 1,
            ZAbility2,
            ZAbility3,
            ZAbility4,
            StatusUp,
            PAbility1,
            PAbility2,
            PAbility3,
            PAbility4,
            CardIllust,
            HomeIllust,
            ChangeCharaSpec,
            PlentySleeve,
            PlentyIconEffect1,
            PlentyIconEffect2,
            PlentyIconEffect3,
        }

        public static int GetBonusRank(eBonusType bonusType) =>
            bonusType is >= eBonusType.ZAbility1 and <= eBonusType.ZAbility4 ? RankOf(eRankType.Normal, bonusType) : 0;

        public static int GetBonusPlentyRank(eBonusType bonusType) =>
            bonusType is >= eBonusType.PAbility1 and <= eBonusType.PlentyIconEffect3 ? RankOf(eRankType.Plenty, bonusType) : 0;

        /// <summary>Some awakenings only make stronger, and the player is told nothing more.</summary>
        public static bool IsShowablePlentyRewardDialog(int plentyRank) =>
            !Here.Master.rankup_master.data.Exists(row =>
                row.rank_type == (int)eRankType.Plenty && row.bonus_type == (int)eBonusType.None && row.chara_rank == plentyRank
            );

        private static int RankOf(eRankType rankType, eBonusType bonusType) =>
            Here.Master.rankup_master.data.Find(row => row.rank_type == (int)rankType && row.bonus_type == (int)bonusType)?.chara_rank ?? 0;
    }
}
