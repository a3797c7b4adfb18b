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

    /// <param name="Value">What decides; the largest comes first, unless the player turns the order round.</param>
    /// <param name="Shows">What the icon says while the list stands in this order; the level when nothing.</param>
    public sealed record Key(
        SortingCondition Condition,
        TextId Words,
        Func<UnitInfo, IComparable> Value,
        Func<UnitInfo, string>? Shows = null
    );

    /// <summary>
    /// What the player can choose from. Fighters who are missing, chosen, tired or of no use come last in any order, see
    /// <see cref="CharacterListUse.Group"/>.
    /// </summary>
    public static IReadOnlyList<Key> Menu { get; } =
    [
        // Fighters that came within one second count as equally new.
        new(SortingCondition.DateOffset, Texts.Com.SortNewest, static unit => (unit.Owned?.createTime ?? 0) / 1000),
        Count(SortingCondition.Level, Texts.Com.SortLevel, static unit => unit.Level),
        new(SortingCondition.Rarity, Texts.Com.SortRarity, static unit => unit.Row.character_rarity),
        Count(SortingCondition.Rank, Texts.Com.SortStars, static unit => unit.Rank),
        new(SortingCondition.Attribute, Texts.Com.SortWind, static unit => unit.Row.character_attribute_id),
        Count(SortingCondition.Class, Texts.Com.SortClass, static unit => unit.Owned?.boost.Count ?? 0),
        Shown(SortingCondition.Combat, Texts.Com.SortPower, static unit => unit.ValuesWithoutTitles.TotalPower),
        Shown(SortingCondition.Health, Texts.Com.SortHealth, static unit => unit.ValuesWithoutTitles.Health),
        Shown(SortingCondition.HitAttack, Texts.Com.SortStrikeAttack, static unit => unit.ValuesWithoutTitles.HitAttack),
        Shown(SortingCondition.SpiritAttack, Texts.Com.SortShotAttack, static unit => unit.ValuesWithoutTitles.SpiritAttack),
        Shown(SortingCondition.HitDefence, Texts.Com.SortStrikeDefence, static unit => unit.ValuesWithoutTitles.HitDefence),
        Shown(SortingCondition.SpiritDefence, Texts.Com.SortShotDefence, static unit => unit.ValuesWithoutTitles.SpiritDefence),
        Shown(SortingCondition.Luck, Texts.Com.SortLuck, static unit => unit.ValuesWithoutTitles.Luck),
        Shown(SortingCondition.SpRecoverySpeed, Texts.Com.SortEnergy, static unit => unit.ValuesWithoutTitles.EnergyRecovery),
        Shown(SortingCondition.StrikeSkillCount, Texts.Com.SortStrikeCards, static unit => CardsOf(unit, ArtsType.Strike)),
        Shown(SortingCondition.ShotSkillCount, Texts.Com.SortShotCards, static unit => CardsOf(unit, ArtsType.Shot)),
        Shown(SortingCondition.SpecialSkillCount, Texts.Com.SortSpecialCards, static unit => CardsOf(unit, ArtsType.Special)),
        Shown(SortingCondition.ExtraSkillCount, Texts.Com.SortExtraCards, static unit => CardsOf(unit, ArtsType.Extra)),
        Count(SortingCondition.ExpRewardRatio, Texts.Com.SortTeaching, static unit => unit.Spec?.training_exp ?? 0),
        new(
            SortingCondition.FriendPoint,
            Texts.Com.SortFriendship,
            static unit => FriendshipOf(unit),
            static unit => $"{unit.Owned?.friendshipLap}"
        ),
        new(
            SortingCondition.BoostOpen,
            Texts.Com.SortBoards,
            static unit => unit.Panels.Open,
            static unit => $"{unit.Panels.Open}/{unit.Panels.All}"
        ),
        Count(SortingCondition.PlentyRank, Texts.Com.SortAwakening, static unit => unit.AwakeningRank),
    ];

    /// <summary>Lists begin with the lowest level until the player chooses an order. One that the menu lacks becomes the newest.</summary>
    public static int IndexOf(int condition) =>
        Math.Max(
            0,
            Menu.ToList()
                .FindIndex(key =>
                    (int)key.Condition == (condition == (int)SortingCondition.Total ? (int)SortingCondition.Combat : condition)
                )
        );

    /// <summary>How many of the fighter's cards are of a kind.</summary>
    private static int CardsOf(UnitInfo unit, ArtsType kind) =>
        unit.Spec is not { } spec ? 0 : spec.artscard_ids.Count(id => Master.artscard_master.GetData(id)?.artscard_category == (short)kind);

    private static (int Lap, int Level, int Points) FriendshipOf(UnitInfo unit) =>
        (unit.Owned?.friendshipLap ?? 0, unit.Owned?.friendshipLevel ?? 0, unit.Owned?.friendshipPoint ?? 0);

    private static Key Count(SortingCondition condition, TextId words, Func<UnitInfo, long> value) =>
        new(condition, words, unit => value(unit));

    private static Key Shown(SortingCondition condition, TextId words, Func<UnitInfo, long> value) =>
        Count(condition, words, value) with
        {
            Shows = unit => Numbers.Grouped(value(unit)),
        };
}
