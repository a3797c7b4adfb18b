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
        if (id == CharacterID.Ondri_01_9000 && formId > 0 && Here.Master.avatar_form_change.GetData(formId) is { } form)
            return ZAbility(rank, form.z_ability_ids);
        return Get_character_spec_master(id) is { } spec ? ZAbility(rank, spec.z_ability_ids) : -1;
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
                var grade => spec.p_ability_ids[grade - 1],
            }
            : -1;

    internal static int ZAbility(int rank, int[] grades) =>
        grades[
            Reached(rank, Ranks.GetBonusRank(Bonus.ZAbility2), Ranks.GetBonusRank(Bonus.ZAbility3), Ranks.GetBonusRank(Bonus.ZAbility4))
        ];

    /// <summary>How many steps the rank has reached; the highest one decides.</summary>
    private static int Reached(int rank, params ReadOnlySpan<int> steps)
    {
        for (var i = steps.Length; i > 0; i--)
            if (rank >= steps[i - 1])
                return i;
        return 0;
    }
}
