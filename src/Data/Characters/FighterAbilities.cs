/*
 * Lists the abilities a fighter has, and those still to be had with the condition that opens them.
 * Of joins the sources in display order: Ranked for the main, support, Z and awakening abilities,
 * Bound for rows tied to the character, the opponent abilities, Taught for classes and panels, and
 * Bound again for abilities with a time limit. The sources may yield ids below 0 or locked entries
 * for computer fighters, and Of drops both at the end.
 */
using Vortan.Core;
using Vortan.Data.Rules;
using Vortan.Rules.Master;
using Vortan.Rules.Stories;
using static Vortan.Data.Rules.PlentyFunction.RankupMasterUtil;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Data.Characters;

/// <summary>Why a fighter has an ability.</summary>
public enum AbilityType
{
    Main,
    Support,
    Z,
    Plenty,
    /// <summary>
    /// Shared by abilities bound to the character, those in opponent_ability_list, and those from
    /// classes and panels.
    /// </summary>
    Uniqe,
}

/// <summary>An ability that a fighter has or can still get.</summary>
/// <param name="Condition">What opens it; nothing when the fighter has it.</param>
/// <param name="Value">For the text of the condition: a number, or the name of a class.</param>
public readonly record struct FighterAbility(AbilityType Type, int Id, TextId? Condition = null, object? Value = null)
{
    /// <summary>
    /// Condition alone decides this; Value only fills in its text.
    /// </summary>
    public bool IsOpen => Condition == null;
}

/// <summary>
/// The sources are iterators, so the fighter, the master rows and the clock are read while the
/// result is enumerated, not when Of is called.
/// </summary>
public static class FighterAbilities
{
    /// <summary>
    /// Each text goes with its own kind of Value: atRank with a rank as text, withStars with a
    /// number, the other two with the name of a class.
    /// </summary>
    private static readonly TextId atRank = Texts.Cha.NextAt,
        withStars = Texts.Cha.OpensAtStars,
        withClass = Texts.Cha.OpensWithPanel,
        withAwakenedBoard = Texts.Cha.OpensWithAwakeningBoard;

    /// <summary>All abilities of a fighter, and the next one of each kind to learn.</summary>
    /// <param name="eventGroups">The events that run now. Some abilities exist only there.</param>
    public static IEnumerable<FighterAbility> Of(CharacterMasterProxy fighter, IEnumerable<int>? eventGroups = null) =>
        Ranked(fighter)
            .Concat(Bound(fighter, [.. eventGroups ?? []], isLimited: false))
            .Concat(fighter.opponent_ability_list.Select(static id => new FighterAbility(AbilityType.Uniqe, id)))
            .Concat(Taught(fighter))
            .Concat(Bound(fighter, [.. eventGroups ?? []], isLimited: true))
            // Fighters of the computer learn nothing.
            .Where(ability => ability.Id >= 0 && (ability.IsOpen || !fighter.isNpcChara));

    /// <summary>
    /// Current abilities are yielded even when their id is negative, and rely on the filter in Of.
    /// </summary>
    private static IEnumerable<FighterAbility> Ranked(CharacterMasterProxy fighter)
    {
        var spec = fighter.Spec;
        yield return new(AbilityType.Main, fighter.main_ability_id);
        yield return new(AbilityType.Support, fighter.support_ability_id);
        // In another form, players' fighters keep these abilities on their page, but not in a battle.
        yield return new(
            AbilityType.Z,
            fighter.isNpcChara ? fighter.z_ability_id : OriginalMasterCharacter.ZAbility(fighter.rank, fighter.z_ability_ids)
        );
        // The first Z ability has no entry here, which is why the ids below skip one: ZAbility2
        // pairs with the second id, and so on. Zip stops at the shorter list.
        eBonusType[] ranks = [eBonusType.ZAbility2, eBonusType.ZAbility3, eBonusType.ZAbility4];
        foreach (var (bonus, next) in ranks.Zip(fighter.z_ability_ids.Skip(1)))
            if (GetBonusRank(bonus) is var rank && fighter.rank < rank)
            {
                // Only the nearest locked one is shown. Were the needed ranks 3, 6 and 9, a
                // fighter of rank 4 would get the one for 6 and the loop would end.
                yield return new(AbilityType.Z, next, atRank, PlentyFunction.GetRankString(rank));
                break;
            }

        // Characters without awakening data end here, before p_ability_ids is read.
        if (!PlentyFunction.IsPlentySettingChara(fighter.character_id))
            yield break;
        yield return new(
            AbilityType.Plenty,
            fighter.isNpcChara ? fighter.p_ability_id : OriginalMasterCharacter.GetPAbilityId(fighter.character_id, fighter.plentyRank)
        );
        // The array is built whole before the loop, so p_ability_ids must hold at least four
        // entries whatever the fighter's rank. The order runs from the lowest step up, since the
        // first one not reached ends the loop.
        foreach (
            var (bonus, next, condition) in new[]
            {
                (eBonusType.PAbility1, spec.p_ability_ids[0], 2008),
                (eBonusType.PAbility2, spec.p_ability_ids[1], 2009),
                (eBonusType.PAbility3, spec.p_ability_ids[2], 2010),
                (eBonusType.PAbility4, spec.p_ability_ids[3], 2011),
            }
        )
            if (fighter.plentyRank < GetBonusPlentyRank(bonus))
            {
                yield return new(AbilityType.Plenty, next, new(Kind.CHA, condition));
                break;
            }
    }

    /// <summary>The fighter's own abilities, of which some need enough stars.</summary>
    /// <param name="isLimited">Those that work for a limited time, or all others.</param>
    private static IEnumerable<FighterAbility> Bound(CharacterMasterProxy fighter, HashSet<int> eventGroups, bool isLimited)
    {
        // Rows know just two stages, before and after awakening, however high plentyRank is.
        var (master, stage) = (Here.Master, fighter.plentyRank > 0 ? 1 : 0);
        foreach (var row in master.character_ability_correlation_master.Rows(static row => row.character_id, fighter.character_id))
        {
            // A negative event group means that the row needs no event, and a plenty_id of -1 fits
            // both stages. Without event groups from the caller, rows tied to an event drop out.
            if (
                row.form_id != fighter.form_id
                || row.show_flag != 1
                || row.event_group_id >= 0 && !eventGroups.Contains(row.event_group_id)
                || row.plenty_id is not -1 && row.plenty_id != stage
            )
                continue;
            // An ability has a time limit when its server_effect_id is 0 or more. Each row passes
            // for one value of isLimited only, so the two calls in Of never yield the same row
            // twice. Dates are checked for limited ones alone.
            if (
                master.ability_master.GetData(row.ability_id) is not { } ability
                || isLimited != ability.server_effect_id >= 0
                || isLimited && !IsNow(master, ability.server_effect_id)
            )
                continue;
            // Unlike in Ranked, all locked abilities are listed here, not just the next.
            yield return fighter.rank < ability.chara_rank_cond
                ? new(AbilityType.Uniqe, row.ability_id, withStars, ability.chara_rank_cond)
                : new(AbilityType.Uniqe, row.ability_id);
        }
    }

    /// <summary>
    /// An effect without a row counts as not running.
    /// </summary>
    private static bool IsNow(OriginalMasterData master, int effect) =>
        master.server_effect.GetData(effect) is { } time
        && Period.Of(time.effect_start_date, time.effect_end_date).Contains(TimeFunction.NowUnixTime);

    /// <summary>What classes and panels teach. Panels of the awakening count once the fighter has awakened.</summary>
    private static IEnumerable<FighterAbility> Taught(CharacterMasterProxy fighter)
    {
        // An ability is open when boost_ability_list already holds its id; otherwise it carries
        // the condition and the name of the class that teaches it.
        var (master, spec, known) = (Here.Master, fighter.Spec, fighter.boost_ability_list);
        IEnumerable<FighterAbility> Group(int group, TextId condition, int classId) =>
            BoostFunction
                .GetUniqueAbilityIDListByGroupID(group, fighter.plentyRank, fighter.form_id, BoostFunction.FilterOutShowFlag.ShowOnly)
                .Select(id =>
                    known.Contains(id)
                        ? new FighterAbility(AbilityType.Uniqe, id)
                        : new FighterAbility(AbilityType.Uniqe, id, condition, new TextId(Kind.COM, StoryFunction.FirstClass + classId))
                );
        // The two status lists run in parallel, and a parameter is an ability group only where its
        // kind is UniqueAbility. A character without a row teaches nothing here.
        foreach (var row in master.boost_class_up_master.GetData(spec.boost_class_up_master_id)?.table ?? [])
        foreach (var (kind, group) in row.boost_statuses_id.Zip(row.boost_statuses_param))
            if (kind == (int)BoostFunction.ClassupParamtype.UniqueAbility)
                foreach (var ability in Group(group, withClass, row.character_class_id))
                    yield return ability;
        foreach (var row in master.boost_param_master.GetData(spec.boost_param_master_id)?.table ?? [])
        {
            // Panel ids from PLENTY_CORE_ID upwards belong to the awakening. Before the fighter
            // awakens their abilities are left out entirely, while those of other panels show as
            // locked.
            var isAwakened = row.boost_id >= PlentyFunction.PLENTY_CORE_ID;
            if (row.boost_status1_id == (int)BoostFunction.ParamType.UniqueAbility && (!isAwakened || fighter.plentyRank > 0))
                foreach (var ability in Group(row.boost_status1_param, isAwakened ? withAwakenedBoard : withClass, row.character_class_id))
                    yield return ability;
        }
    }
}
