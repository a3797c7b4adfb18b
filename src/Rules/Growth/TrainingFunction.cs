using Vortan.Rules.Master;

namespace Vortan.Rules;

/// <summary>The Yard: who can train where, and what they learn. Events can make lessons shorter or richer.</summary>
public static class TrainingFunction
{
    /// <summary>Most is learnt towards the end.</summary>
    private const float Bend = 1.2f;

    /// <summary>What a lesson raises.</summary>
    public enum RisingType
    {
        Exp,
        Proficiency,
    }

    public static RisingType GetRisingType(training_master.Data spot) =>
        spot.training_tradition_proficiency > 0 ? RisingType.Proficiency : RisingType.Exp;

    /// <param name="isNow">Whether the time lies between two dates of the tables.</param>
    public static int GetSeconds(OriginalMasterData master, training_master.Data spot, Func<string, string, bool> isNow) =>
        (int)(BuffOf(master, EventBuffs.EffectType.TRANING, isNow) * (spot.training_time * 60));

    /// <summary>How much more is learnt now, 1 without an event.</summary>
    public static float GetExpRate(OriginalMasterData master, Func<string, string, bool> isNow) =>
        BuffOf(master, EventBuffs.EffectType.EXP, isNow);

    private static float BuffOf(OriginalMasterData master, EventBuffs.EffectType type, Func<string, string, bool> isNow) =>
        EventBuffs.RateOf(master, EventBuffs.Yard, type, isNow) / 10000f;

    /// <summary>Experience from a lesson without helpers.</summary>
    public static int BasisOf(training_master.Data spot) =>
        spot.training_chara_exp > 0 ? spot.training_chara_exp : Math.Max(0, spot.training_tradition_proficiency);

    /// <param name="progress">The part of the lesson that has passed.</param>
    /// <param name="partners">Their help counts by the spot's own value, not by each other's.</param>
    public static int GetTrainingValue(
        OriginalMasterData master,
        training_master.Data spot,
        int trainee,
        IEnumerable<int> partners,
        double progress = 1
    )
    {
        var byExperience = spot.training_chara_exp > 0;
        var basis = BasisOf(spot);
        var total = basis;
        foreach (var partner in partners.Select(master.character_spec_master.GetData).OfType<character_spec_master.Data>())
            total += (int)((byExperience ? partner.training_exp : partner.training_inherit) / 100f * basis);
        if (IsFavoured(master, spot, trainee))
            total = (int)(spot.training_bonus_param / 10000f * total);
        return (int)((float)Math.Pow(Math.Clamp(progress, 0, 1), Bend) * total);
    }

    /// <summary>The fighter is at home with what the spot teaches.</summary>
    public static bool IsFavoured(OriginalMasterData master, training_master.Data spot, int fighter) =>
        GetBonusElementHit(master, spot, fighter) >= 0;

    public static IEnumerable<int> GetBonusElementIds(training_master.Data spot) =>
        spot.bonus_character_elements_id.Where(static id => id >= 0);

    /// <summary>The first of the spot's favourites that the fighter is; -1 for a stranger.</summary>
    public static int GetBonusElementHit(OriginalMasterData master, training_master.Data spot, int fighter)
    {
        var own = ElementsOf(master, fighter);
        return GetBonusElementIds(spot).Where(id => own.Contains(id)).FirstOrDefault(-1);
    }

    /// <summary>Level, race and gender are those that the spot asks for.</summary>
    public static bool GetEnableTraining(OriginalMasterData master, training_master.Data spot, int fighter, int level)
    {
        if (spot.training_level_condition_min >= 0 && level < spot.training_level_condition_min)
            return false;
        if (spot.training_level_condition_max >= 0 && level >= spot.training_level_condition_max)
            return false;
        var elements = ElementsOf(master, fighter);
        var races = spot.training_race_conditions_id.Where(static id => id >= 0).ToArray();
        return (races.Length == 0 || elements.Overlaps(races))
            && (spot.training_gender_condition_id < 0 || elements.Contains(spot.training_gender_condition_id));
    }

    public static HashSet<int> ElementsOf(OriginalMasterData master, int fighter) =>
        [
            .. master
                .character_element_correlation_master.Rows(static row => row.character_id, fighter)
                .Where(static row => row.form_id == 0)
                .Select(static row => row.element_id),
        ];
}
