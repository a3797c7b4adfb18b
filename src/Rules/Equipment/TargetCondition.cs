using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>Which fighters an ability's effect reaches.</summary>
public static class TargetCondition
{
    private const int OwnerOnly = 0;

    /// <summary>Of each group of tags one suffices, but every group must be met. With equipment it is the other way round, see <see cref="WearCondition"/>.</summary>
    public static bool Reaches(ability_effect_master.Data effect, int owner, int target, IReadOnlyCollection<int> elements)
    {
        if (effect.target == OwnerOnly && owner != target)
            return false;
        return Meets(effect.target_cond_element_id_a) && Meets(effect.target_cond_element_id_b) && Meets(effect.target_cond_element_id_c);

        bool Meets(int[] asked) => Array.TrueForAll(asked, static id => id < 0) || Array.Exists(asked, elements.Contains);
    }
}
