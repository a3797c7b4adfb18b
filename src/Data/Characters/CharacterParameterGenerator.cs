/*
 * Builds a fighter's stat block from level, rank, awakening rank and boards. The public Parameter
 * overloads settle the master row in Complete, let SoulBoost work out the boards as two blocks,
 * then pass all of it to the private Parameter, which applies the steps in a fixed order: level
 * growth, boards, base values, rank, form, awakening, awakened boards. Most steps cut to whole
 * numbers, so swapping two of them changes results. The Get methods turn a unit's experience and
 * shard counts into the level and ranks that go in.
 */
using Vortan.Data.Player;
using Vortan.Data.Rules;
using Vortan.Rules.Master;
using BoostInfo = Vortan.Data.Player.UserData.UserUnit.UnitInfo.BoostInfo;

namespace Vortan.Data.Characters;

/// <summary>
/// Computes a fighter's stats from their growth and their master rows. Both players of a battle compute them, so every operation stays
/// in single precision and in its order, and each truncation cuts towards zero.
/// </summary>
public static partial class CharacterParameterGenerator
{
    /// <summary>
    /// The level at which the straight part of Growth has covered the whole way from min to max.
    /// </summary>
    public const int LevelMax = 9999;
    /// <summary>
    /// Each hundred of levels is worth 0.2 / 100 of the highest value, so the hundred steps
    /// credited at LevelMax add 20% of it.
    /// </summary>
    private const float LEVEL_ADD_COUNT_MAX = 100f,
        LEVEL_ADD_RATIO = 0.2f;

    /// <summary>What a rank adds to a stat, by rank.</summary>
    private static readonly float[] RANK_RATIO =
    [
        0f,
        0.05f,
        0.1f,
        0.1f,
        0.15f,
        0.17f,
        0.17f,
        0.2f,
        0.23f,
        0.28f,
        0.3f,
        0.32f,
        0.34f,
        0.36f,
        0.36f,
    ];

    /// <summary>A fighter's growth. Without a row the fighter is looked up by its id.</summary>
    public record struct Data(
        int level,
        int rank,
        int plentyRank,
        IReadOnlyList<BoostInfo>? boostList,
        character_spec_master.Data? characterSpec = null
    );

    /// <summary>Stats of one of the player's own fighters in its base form.</summary>
    public static SCharacterParameter Parameter(UserData.UserUnit.UnitInfo unit, character_spec_master.Data spec) =>
        Parameter(new Data(GetLevel(unit), GetRank(unit), GetPlentyRank(unit), unit.boost, spec));

    /// <exception cref="InvalidDataException">A master row is missing.</exception>
    public static SCharacterParameter Parameter(Data data, int characterId = -1, int form_id = 0)
    {
        // Must run before SoulBoost and the private overload, because it may lower
        // data.plentyRank, which both of them read.
        var spec = Complete(ref data, characterId);
        SoulBoost(data.boostList, spec, out var boost, out var awakenedBoost, data.plentyRank, form_id);
        return Parameter(data, spec, boost, awakenedBoost, form_id);
    }

    /// <summary>The same, with what comes of the boards alone and what is left without them.</summary>
    public static SCharacterParameter Parameter(
        Data data,
        out SCharacterParameter boostOnly,
        out SCharacterParameter noneBoost,
        int characterId = -1,
        int form_id = 0
    )
    {
        var spec = Complete(ref data, characterId);
        SoulBoost(data.boostList, spec, out var boost, out var awakenedBoost, data.plentyRank, form_id);
        // Holds what the boards give before rank, form or awakening touch it.
        boostOnly = new SCharacterParameter();
        boostOnly.ApplySoulBoost(boost);
        boostOnly.ApplySoulBoost(awakenedBoost);
        var result = Parameter(data, spec, boost, awakenedBoost, form_id);
        // Only the plain board values are taken off, so what the rank adds on top of the boards
        // stays in noneBoost.
        noneBoost = result;
        noneBoost.Add(boostOnly, -1);
        noneBoost.equipment_count -= boostOnly.equipment_count;
        return result;
    }

    /// <summary>
    /// The sum stays in floating point and is cut once, at the end. At level 100 with 1500 health,
    /// 100 in each of the four attack and defence stats, and 50 for the last three together, it is
    /// 100 + 400 + 50 * 0.01 * 100 = 550.
    /// </summary>
    public static int GetTotalPower(
        int level,
        int health,
        int strikeAtk,
        int shotAtk,
        int strikeDef,
        int shotDef,
        int cri,
        int enelgy,
        int vanishGauge
    ) => (int)((float)health / 15 + strikeAtk + shotAtk + strikeDef + shotDef + (cri + enelgy + vanishGauge) * 0.01f * level);

    public static int GetLevel(UserData.UserUnit.UnitInfo? unit) => unit == null ? 1 : GetLevel(unit.exp, unit.reality);

    public static int GetLevel(long exp, int rarity) => ExpTable.LevelOf(rarity, exp);

    public static int GetRank(UserData.UserUnit.UnitInfo? unit) => unit == null ? 0 : GetRank(unit.shardCount, unit.reality);

    /// <summary>-1 when nothing is known of this rarity.</summary>
    public static int GetRank(int shardCount, int rarity) => Ranks.RankOf(Here.Master, rarity, shardCount);

    /// <summary>
    /// Relies on the availability check to turn away a null unit, since the other branch
    /// dereferences it.
    /// </summary>
    public static int GetPlentyRank(UserData.UserUnit.UnitInfo? unit) =>
        PlentyFunction.IsAvailablePlentyRank(unit) ? PlentyFunction.GetPlentyRank(unit!.id, unit.plentyShardCount) : 0;

    /// <summary>
    /// Ranks outside the table give 0: a negative one, such as the -1 of GetRank, reads the first
    /// entry, and 15 or more lies past the last.
    /// </summary>
    public static float GetRankRate(int rank) => rank < RANK_RATIO.Length ? RANK_RATIO[Math.Max(rank, 0)] : 0;

    /// <summary>The name of a way to fight.</summary>
    public static string GetBattleStyle(int styleId) =>
        Engine.World.Current.Service<LanguageMasterData>().Text(LanguageMasterData.Kind.ELEMENT_NAME, CharacterInfo.FirstStyle + styleId);

    /// <summary>
    /// Finds the master row and corrects the growth in place, hence the ref. A row inside data wins
    /// over characterId, which is read only without one; -1 then means that no fighter was named,
    /// and throws.
    /// </summary>
    private static character_spec_master.Data Complete(ref Data data, int characterId)
    {
        var spec =
            data.characterSpec
            ?? (
                characterId == -1
                    ? throw new InvalidDataException("キャラクターが指定されていない")
                    : OriginalMasterCharacter.Get_character_spec_master(characterId)
                        ?? throw new InvalidDataException($"想定外のキャラクターID:{characterId}")
            );
        // Awakening needs a high enough rank. Without it a positive plentyRank drops to 0, so the
        // later tests for 1 or more skip the awakening steps; a negative one stays as it is.
        if (!PlentyFunction.IsAvailablePlentyRank(data.rank))
            data.plentyRank = Math.Min(data.plentyRank, 0);
        return spec;
    }

    /// <summary>
    /// Takes boost by value because the awakening step replaces it with a scaled one before adding
    /// it back.
    /// </summary>
    private static SCharacterParameter Parameter(
        in Data data,
        character_spec_master.Data spec,
        SCharacterParameter boost,
        in SCharacterParameter awakenedBoost,
        int formId
    )
    {
        var result = new SCharacterParameter();
        // Adds only the growth above the lowest values, which follow below. Levels under 1 count
        // as 1.
        Level(Math.Max(data.level, 1), spec, ref result);
        result.ApplySoulBoost(boost);
        result.health += spec.health_min;
        result.strike_atk += spec.strike_atk_min;
        result.shot_atk += spec.shot_atk_min;
        result.strike_def += spec.strike_def_min;
        result.shot_def += spec.shot_def_min;
        result.cri += spec.luck_min;
        result.energy_gauge_recovery += spec.energy_gauge_recovery;
        result.guard_strike_prob += spec.guard_strike_prob;
        result.guard_shot_prob += spec.guard_shot_prob;
        // Multiplies all that has been gathered so far, boards included, so it has to come after
        // the boards and the base values.
        Rank(data.rank, ref result);

        if (formId >= 1 || data.plentyRank >= 1)
        {
            // A form scales the fighter but not what its boards give; awakening scales both.
            result.Add(boost, -1);
            // Form comes before awakening and each cuts its own result: with both ratios at 15000,
            // a value of 5 becomes 7 and then 10, while a single step of 2.25 would give 11.
            if (formId >= 1)
                Scale(FormRatio(spec.character_id, formId), ref result);
            if (data.plentyRank >= 1)
            {
                var ratio = PlentyRatio(spec.character_id, formId);
                Scale(ratio, ref result);
                // The boards grow by the same ratio, but are cut separately from the rest. With a
                // form alone they go back unscaled.
                Scale(ratio, ref boost);
            }
            result.Add(boost, 1);
        }
        // Added last, so that neither rank, form nor awakening multiplies these values.
        if (data.plentyRank >= 1)
            result.ApplySoulBoost(awakenedBoost);
        return result;
    }

    /// <summary>
    /// Luck, energy recovery and the guard chances do not grow with the level.
    /// </summary>
    private static void Level(int level, character_spec_master.Data spec, ref SCharacterParameter result)
    {
        if (level == 1)
            return;
        result.health += Growth(level, spec.health_min, spec.health_max);
        result.strike_atk += Growth(level, spec.strike_atk_min, spec.strike_atk_max);
        result.shot_atk += Growth(level, spec.shot_atk_min, spec.shot_atk_max);
        result.strike_def += Growth(level, spec.strike_def_min, spec.strike_def_max);
        result.shot_def += Growth(level, spec.shot_def_min, spec.shot_def_max);
    }

    /// <summary>A stat at a level, without anything else that makes it grow.</summary>
    public static int StatAt(int level, int min, int max) => level <= 1 ? min : min + Growth(level, min, max);

    /// <summary>Straight from the lowest to the highest value, and a little more for each full hundred of levels.</summary>
    private static int Growth(int level, int min, int max)
    {
        // Whole division would give 99 at level 9999, so the top level is credited with the full
        // 100.
        var hundreds = level == LevelMax ? LEVEL_ADD_COUNT_MAX : level / 100;
        // At level 5000 with min 1000 and max 11000, the straight part is 0.5 * 10000 = 5000 and
        // the fifty hundreds add 22 each, 1100 in all, which makes 6100 above min.
        return (int)((float)(level - 1) / (LevelMax - 1) * (max - min) + max * LEVEL_ADD_RATIO / LEVEL_ADD_COUNT_MAX * hundreds);
    }

    /// <summary>
    /// Raises each stat by its share and cuts it: at rank 2, 1000 becomes 1100. Energy recovery and
    /// the guard chances are left alone.
    /// </summary>
    private static void Rank(int rank, ref SCharacterParameter result)
    {
        var rate = GetRankRate(rank);
        result.health = (int)(rate * result.health + result.health);
        result.strike_atk = (int)(rate * result.strike_atk + result.strike_atk);
        result.shot_atk = (int)(rate * result.shot_atk + result.shot_atk);
        result.strike_def = (int)(rate * result.strike_def + result.strike_def);
        result.shot_def = (int)(rate * result.shot_def + result.shot_def);
        result.cri = (int)(rate * result.cri + result.cri);
    }

    /// <summary>Ratios in ten-thousandths.</summary>
    private readonly record struct Ratio(int Health, int StrikeAtk, int ShotAtk, int StrikeDef, int ShotDef, int Luck, int EnergyRecovery);

    /// <summary>
    /// A missing row throws instead of leaving the fighter unscaled, which would pass wrong stats
    /// on unnoticed.
    /// </summary>
    private static Ratio FormRatio(int characterId, int formId) =>
        OriginalMasterCharacter.Get_form_spec_master(characterId, formId) is { } row
            ? new Ratio(row.health, row.strike_atk, row.shot_atk, row.strike_def, row.shot_def, row.luck, row.energy_gauge_recovery)
            : throw new InvalidDataException($"変身倍率データが見つかりません。キャラクターID:{characterId}、変身段階:{formId}、");

    /// <summary>
    /// Rows are kept per form, and the base form 0 needs one too once the fighter has awakened.
    /// </summary>
    private static Ratio PlentyRatio(int characterId, int formId) =>
        PlentyFunction.GetCharacterPlentyMasterData(characterId, formId) is { } row
            ? new Ratio(row.health, row.strike_atk, row.shot_atk, row.strike_def, row.shot_def, row.luck, row.energy_gauge_recovery)
            : throw new InvalidDataException($"覚醒倍率データが見つかりません。キャラクターID:{characterId}、変身段階:{formId}、");

    /// <summary>
    /// Unlike Rank, this scales energy recovery as well; the guard chances stay.
    /// </summary>
    private static void Scale(in Ratio ratio, ref SCharacterParameter result)
    {
        result.health = Scaled(ratio.Health, result.health);
        result.strike_atk = Scaled(ratio.StrikeAtk, result.strike_atk);
        result.shot_atk = Scaled(ratio.ShotAtk, result.shot_atk);
        result.strike_def = Scaled(ratio.StrikeDef, result.strike_def);
        result.shot_def = Scaled(ratio.ShotDef, result.shot_def);
        result.cri = Scaled(ratio.Luck, result.cri);
        result.energy_gauge_recovery = Scaled(ratio.EnergyRecovery, result.energy_gauge_recovery);
    }

    /// <summary>
    /// 10000 leaves a value as it is; 12500 turns 801 into 1001.25, cut to 1001. The ratio becomes
    /// a factor before it meets the value, and that order is part of the single-precision result.
    /// </summary>
    private static int Scaled(int ratio, int value) => (int)((float)ratio * 0.0001f * value);
}
