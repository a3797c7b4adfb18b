using Vortan.Data.Master;
using Vortan.Data.Player;
using Bonus = Vortan.Data.Rules.PlentyFunction.RankupMasterUtil.eBonusType;
using Ranks = Vortan.Data.Rules.PlentyFunction.RankupMasterUtil;

namespace Vortan.Data.Characters;

// A fighter has four grades of two abilities, of which its ranks choose one.
public static partial class OriginalMasterCharacter
{
    /// <summary>The Z ability at a rank. Forms of the avatar have their own.</summary>
    public static int GetZAbilityId(int id, int rank, int formId)
    {
        if (id == CharacterID.Ondri_01_9000 && formId > 0 && DataBaseRoot.Original.avatar_form_change.GetData(formId) is { } form)
            return ZAbility(rank, form.z_ability_id1, form.z_ability_id2, form.z_ability_id3, form.z_ability_id4);
        return Get_character_spec_master(id) is { } spec
            ? ZAbility(rank, spec.z_ability_id1, spec.z_ability_id2, spec.z_ability_id3, spec.z_ability_id4)
            : -1;
    }

    /// <summary>The ability of the awakening, -1 before the first grade.</summary>
    public static int GetPAbilityId(int id, int plentyRank) =>
        Get_character_spec_master(id) is { } spec
            ? Reached(
                plentyRank,
                Ranks.GetBonusPlentyRank(Bonus.PAbility1),
                Ranks.GetBonusPlentyRank(Bonus.PAbility2),
                Ranks.GetBonusPlentyRank(Bonus.PAbility3),
                Ranks.GetBonusPlentyRank(Bonus.PAbility4)
            ) switch
            {
                0 => -1,
                1 => spec.p_ability_id1,
                2 => spec.p_ability_id2,
                3 => spec.p_ability_id3,
                _ => spec.p_ability_id4,
            }
            : -1;

    internal static int ZAbility(int rank, int first, int second, int third, int fourth) =>
        Reached(rank, Ranks.GetBonusRank(Bonus.ZAbility2), Ranks.GetBonusRank(Bonus.ZAbility3), Ranks.GetBonusRank(Bonus.ZAbility4)) switch
        {
            0 => first,
            1 => second,
            2 => third,
            _ => fourth,
        };

    /// <summary>How many steps the rank has reached; the highest one decides.</summary>
    private static int Reached(int rank, params ReadOnlySpan<int> steps)
    {
        for (var i = steps.Length; i > 0; i--)
            if (rank >= steps[i - 1])
                return i;
        return 0;
    }
}
