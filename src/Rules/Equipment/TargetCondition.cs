using Vortan.Data.Master;

namespace Vortan.Data.Rules;

/// <summary>Whom an effect of an ability reaches.</summary>
public static class TargetCondition
{
    private const int OwnerOnly = 0;

    /// <summary>Of each group of tags one suffices, but every group must be met. With equipment it is the other way round, see <see cref="WearCondition"/>.</summary>
    public static bool Reaches(ability_effect_master.Data effect, int owner, int target, IReadOnlyCollection<int> elements)
    {
        if (effect.target == OwnerOnly && owner != target)
            return false;
        return Meets(effect.target_cond_element_id_a1, effect.target_cond_element_id_a2, effect.target_cond_element_id_a3)
            && Meets(effect.target_cond_element_id_b1, effect.target_cond_element_id_b2, effect.target_cond_element_id_b3)
            && Meets(effect.target_cond_element_id_c1, effect.target_cond_element_id_c2, effect.target_cond_element_id_c3);

        bool Meets(int first, int second, int third) =>
            first < 0 && second < 0 && third < 0 || elements.Contains(first) || elements.Contains(second) || elements.Contains(third);
    }
}
