using Vortan.Battle.Teams;
using UnitInfo = Vortan.Game.Fighters.CharacterSelectList.UnitInfo;

namespace Vortan.Game.Fighters;

/// <summary>The orders in which fighters can stand. Their numbers are stored with the player's settings.</summary>
public static class CharacterSorting
{
    public enum SortingCondition
    {
        Level,
        Rank,
        Total,
        Rarity,
        Attribute,
        DateOffset,
        CharaId,
        Party,
        Acquisition,
        Health,
        HitAttack,
        HitDefence,
        SpiritAttack,
        SpiritDefence,
        Luck,
        SpRecoverySpeed,
        StrikeSkillCount,
        ShotSkillCount,
        SpecialSkillCount,
        ExtraSkillCount,
        ExpRewardRatio,
        LearnRewardRatio,
        Red,
        Yel,
        Pur,
        Grn,
        Blu,
        Lgt,
        Drk,
        Class,
        Combat,
        FriendPoint,
        FriendExp,
        BoostOpen,
        TotalBattleEntried,
        Selected,
        AbilityBonus,
        MultiZPowerUsable,
        PlentyRank,
    }

    /// <param name="Shows">What the icon says while the list stands in this order; the level when nothing.</param>
    public sealed record Key(
        SortingCondition Condition,
        TextId Words,
        Func<UnitInfo, IComparable> Value,
        Func<UnitInfo, string>? Shows = null
    );

    private static readonly Key[] keys =
    [
        new(SortingCondition.DateOffset, Texts.Com.SortNewest, static unit => unit.Owned?.createTime ?? 0),
        new(SortingCondition.Level, Texts.Com.SortLevel, static unit => unit.Owned?.exp ?? 0),
        new(SortingCondition.Rarity, Texts.Com.SortRarity, static unit => unit.Master.character_rarity),
        new(SortingCondition.Rank, Texts.Com.SortStars, static unit => unit.Rank),
        new(SortingCondition.Attribute, Texts.Com.SortWind, static unit => -unit.Master.character_attribute_id),
        Number(SortingCondition.Class, Texts.Com.SortClass, static unit => unit.Owned?.boost.Count ?? 0),
        Number(SortingCondition.Combat, Texts.Com.SortPower, static unit => unit.Values.TotalPower),
        Number(SortingCondition.Health, Texts.Com.SortHealth, static unit => unit.Values.Health),
        Number(SortingCondition.HitAttack, Texts.Com.SortStrikeAttack, static unit => unit.Values.HitAttack),
        Number(SortingCondition.SpiritAttack, Texts.Com.SortShotAttack, static unit => unit.Values.SpiritAttack),
        Number(SortingCondition.HitDefence, Texts.Com.SortStrikeDefence, static unit => unit.Values.HitDefence),
        Number(SortingCondition.SpiritDefence, Texts.Com.SortShotDefence, static unit => unit.Values.SpiritDefence),
        Number(SortingCondition.Luck, Texts.Com.SortLuck, static unit => unit.Values.Luck),
        Number(SortingCondition.SpRecoverySpeed, Texts.Com.SortEnergy, static unit => unit.Values.EnergyRecovery),
        Number(SortingCondition.StrikeSkillCount, Texts.Com.SortStrikeCards, static unit => CardsOf(unit, ArtsType.Strike)),
        Number(SortingCondition.ShotSkillCount, Texts.Com.SortShotCards, static unit => CardsOf(unit, ArtsType.Shot)),
        Number(SortingCondition.SpecialSkillCount, Texts.Com.SortSpecialCards, static unit => CardsOf(unit, ArtsType.Special)),
        Number(SortingCondition.ExtraSkillCount, Texts.Com.SortExtraCards, static unit => CardsOf(unit, ArtsType.Extra)),
        Number(SortingCondition.ExpRewardRatio, Texts.Com.SortTeaching, static unit => SpecOf(unit)?.training_exp ?? 0),
        Number(SortingCondition.LearnRewardRatio, Texts.Com.SortLearning, static unit => SpecOf(unit)?.training_inherit ?? 0),
        Number(
            SortingCondition.FriendPoint,
            Texts.Com.SortFriendship,
            static unit => (unit.Owned?.friendshipLap ?? 0) * 100 + (unit.Owned?.friendshipLevel ?? 0)
        ),
        Number(SortingCondition.BoostOpen, Texts.Com.SortBoards, static unit => unit.Owned?.totalBoostReleaseCount ?? 0),
        Number(SortingCondition.PlentyRank, Texts.Com.SortAwakening, static unit => unit.AwakeningRank),
        new(SortingCondition.CharaId, Texts.Com.SortCard, static unit => unit.Master.character_card_number),
        new(
            SortingCondition.Party,
            Texts.Com.SortParties,
            static unit =>
                UserDataRoot.Instance.UserData.party.partyInfo.Count(party => party.characters.Any(member => member.characterId == unit.Id))
        ),
    ];

    /// <summary>What the player can choose from. Who is chosen, tired or of use comes first by <see cref="CharacterListUse.Group"/>.</summary>
    public static IReadOnlyList<Key> Menu => keys;

    /// <summary>The newest come first until the player chooses another order.</summary>
    public static int IndexOf(int condition) => Math.Max(0, Array.FindIndex(keys, key => (int)key.Condition == condition));

    private static character_spec_master.Data? SpecOf(UnitInfo unit) => DataBaseRoot.Original.character_spec_master.GetData(unit.Id);

    /// <summary>How many of his cards are of a kind.</summary>
    private static int CardsOf(UnitInfo unit, ArtsType kind) =>
        SpecOf(unit) is not { } spec
            ? 0
            : Numbered
                .Column(spec, "artscard_id#")
                .Count(id => DataBaseRoot.Original.artscard_master.GetData((int)id)?.artscard_category == (short)kind);

    private static Key Number(SortingCondition condition, TextId words, Func<UnitInfo, int> value) =>
        new(condition, words, unit => value(unit), unit => Numbers.Grouped(value(unit)));
}
