using Vortan.Data.Master;

namespace Vortan.Content.World;

/// <summary>The cards of a hand; their numbers are also those of the kinds of arts.</summary>
internal static class Cards
{
    public const int Strike = 1, Shot = 2, Special = 3, Extra = 4, Ultimate = 5;
}

/// <summary>What abilities do. Assets are named after the part of the battle that carries them out.</summary>
internal static class Abilities
{
    private const int Own = 0, Other = 10, Owner = 0, Active = 2, All = 3, EffectCounts = 15, Buff = 0, Debuff = 1;

    /// <summary>Effects that special arts alone have; they follow those of the boons.</summary>
    private const int SpecialEffects = 50;

    private const int Golden = 1 + (int)Boon.Ultimate;

    /// <summary>One effect for each boon; the second name tells apart effects that the same part carries out.</summary>
    private static readonly Dictionary<Boon, (string Function, int Target)> functions = new()
    {
        [Boon.Draw] = ("AbilityEffect_DrawHand", Own),
        [Boon.Guard] = ("AbilityEffect_StatusVariation_DamageCut", Own + All),
        [Boon.DrainEnergy] = ("AbilityEffect_ReduceEnergy", Other),
        [Boon.RefillDodge] = ("AbilityEffect_VanishRateRecovery", Own),
        [Boon.StrikeUp] = ("AbilityEffect_StatusVariation_StrikeDamage", Own + Owner),
        [Boon.ShotUp] = ("AbilityEffect_StatusVariation_ShotDamage", Own + Owner),
        [Boon.Heal] = ("AbilityEffect_HealthRateRecovery", Own + Owner),
        [Boon.HealTeam] = ("AbilityEffect_HealthRateRecovery", Own + All),
        [Boon.SwitchSooner] = ("AbilityEffect_SpendCoolTime", Own + All),
        [Boon.DropCard] = ("AbilityEffect_DisposeHand", Other),
        [Boon.WeakenShots] = ("AbilityEffect_StatusVariation_ShotDamage_Down", Other + All),
        [Boon.WeakenStrikes] = ("AbilityEffect_StatusVariation_StrikeDamage_Down", Other + All),
        [Boon.Energy] = ("AbilityEffect_EnergyRecovery", Own),
        [Boon.DodgeUp] = ("AbilityEffect_StatusVariation_VanishRecovery", Own + Owner),
        [Boon.Pennant] = ("AbilityEffect_AddRisingRushBallAtRandom", Own),
        [Boon.SwitchLater] = ("AbilityEffect_AddChangeCoolTime", Other + All),
        [Boon.Endure] = ("AbilityEffect_AttachEnhancement_Immortal", Own + Owner),
        [Boon.NewHand] = ("AbilityEffect_ReloadHand", Own),
        [Boon.DodgeDown] = ("AbilityEffect_StatusVariation_VanishRecovery_Down", Other + Active),
        [Boon.Ultimate] = ("AbilityEffect_DisguiseNextArtsCard", Own),
    };

    public static int Main(int character) => character * 10 + 1;
    public static int Extra(Style style) => 200_000 + (int)style;
    public static int Special(Wind wind) => 200_100 + (int)wind;

    /// <summary>Fighters of one home help each other, more so with each step of rank.</summary>
    public static int Team(Home home, int step) => 210_000 + (int)home * 10 + step;

    public static int Equipment(EquipmentLine line, int step) => 220_000 + (int)line * 10 + step;

    /// <summary>
    /// What each wind's special arts leave behind. The first four bring an ailment along with this chance in percent; the others
    /// weaken whoever is hit by so many percent.
    /// </summary>
    private static readonly (Wind Wind, string Function, int Value)[] specials =
    [
        (Wind.Ember, "AbilityEffect_ArtsStatusVariation_Bleeding", 60), (Wind.Spark, "AbilityEffect_ArtsStatusVariation_Paralyze", 50), (Wind.Tide, "AbilityEffect_ArtsStatusVariation_Poison", 60),
        (Wind.Swirl, "AbilityEffect_ArtsStatusVariation_Faint", 30), (Wind.Leaf, "AbilityEffect_StatusVariation_Defence_Down", 10),
        (Wind.Dawn, "AbilityEffect_StatusVariation_StrikeDamage_Down", 15), (Wind.Dusk, "AbilityEffect_StatusVariation_ShotDamage_Down", 15),
    ];

    public static void AddTo(OriginalMasterData master)
    {
        foreach (var (index, (wind, function, value)) in specials.Index())
        {
            var isAilment = function.Contains("Arts");
            Effect(master, SpecialEffects + index, SpecialEffects + index, function, isAilment ? Own + Owner : Other + Active);
            Ability(master, Special(wind), 10_100 + (int)wind, 10_100 + (int)wind, isAilment ? "" : "AbilityTrigger_AttackHit_Special", EffectCounts, (SpecialEffects + index, value));
        }
        foreach (var (boon, (function, target)) in functions) Effect(master, 1 + (int)boon, 1 + (int)boon, function, target);
        foreach (var home in Enum.GetValues<Home>())
        {
            Effect(master, 100 + (int)home, 100, "AbilityEffect_StatusVariation_AllStats", Own + All, (int)home);
            for (var step = 1; step <= 4; step++)
                Ability(master, Team(home, step), 20_000 + (int)home, 20_000 + (int)home * 10 + step, "", 0, (100 + (int)home, 5 + 4 * step));
        }
        foreach (var member in Cast.All)
        {
            var card = Cast.Get(member.Name).Id;
            // Shares are written in hundredths of a percent, and who endures does so a number of times instead of seconds.
            var (value, counts) = member.Ability switch
            {
                Boon.Heal or Boon.HealTeam or Boon.RefillDodge => (member.Strength * 100, EffectCounts), Boon.Endure => (1, member.Strength), _ => (member.Strength, EffectCounts),
            };
            // The best bring the golden card, too, once in a fight.
            (int, int)[] effects = [.. member.Rarity == 2 ? new[] { (Golden, 0) } : [], (1 + (int)member.Ability, value)];
            Ability(master, Main(member.Id), card, card, "AbilityTrigger_MainAbilityButton", counts, effects);
        }
        Ability(master, Extra(Style.Balance), 10_000, 10_000, "AbilityTrigger_ArtsEnd_Extra", EffectCounts, (1 + (int)Boon.Draw, 1), (1 + (int)Boon.Energy, 15));
        Ability(master, Extra(Style.Guard), 10_001, 10_001, "AbilityTrigger_ArtsEnd_Extra", EffectCounts, (1 + (int)Boon.Guard, 20));
        Ability(master, Extra(Style.Strike), 10_002, 10_002, "AbilityTrigger_ArtsEnd_Extra", EffectCounts, (1 + (int)Boon.StrikeUp, 20));
        Ability(master, Extra(Style.Shot), 10_003, 10_003, "AbilityTrigger_ArtsEnd_Extra", EffectCounts, (1 + (int)Boon.ShotUp, 20));

        foreach (var line in Enum.GetValues<EquipmentLine>())
        {
            Effect(master, 200 + (int)line, 200 + (int)line, $"AbilityEffect_StatusVariation_{line}", Own + Owner);
            master.ability_effect_master.data.Add(new ability_effect_master.Data
            {
                ability_effect_id = 210 + (int)line, base_ability_effect_id = 200 + (int)line, effect_equipment_param_min = 1, effect_equipment_param_max = 40,
                name_id = 200 + (int)line, detail_id = 200 + (int)line, target = Own + Owner, release_flag = 1,
            }.FillConditions([]));
            for (var step = 1; step <= 3; step++) Ability(master, Equipment(line, step), 30_000 + (int)line, 30_000 + (int)line, "", 0, (210 + (int)line, 0));
        }
        for (short card = Cards.Strike; card <= Cards.Ultimate; card++)
            master.artscard_master.data.Add(new() { artscard_id = card, artscard_category = (short)(card - 1), artscard_name_id = card, artscard_detail_id = card, ability_id = -1, release_flag = 1 });
    }

    private static void Effect(OriginalMasterData master, int id, int text, string function, int target, int onlyTag = -1) => master.ability_effect_master.data.Add(
        new ability_effect_master.Data { ability_effect_id = id, base_ability_effect_id = -1, name_id = text, detail_id = text, target = (short)target, group = (short)(target >= Other ? Debuff : Buff), function_asset_name = function, release_flag = 1 }
            .FillConditions(onlyTag < 0 ? [] : [onlyTag]));

    private static ability_effect_master.Data FillConditions(this ability_effect_master.Data row, int[] tags) =>
        row.Fill("target_cond_element_id_a#", tags).Fill("target_cond_element_id_b#", []).Fill("target_cond_element_id_c#", []).Fill("function_cond_element_id_a#", []);

    private static void Ability(OriginalMasterData master, int id, int name, int detail, string trigger, int counts, params (int Effect, int Value)[] effects)
    {
        var row = new ability_master.Data
        {
            ability_id = id, ability_name_id = name, ability_detail_id = detail, effect1_trigger_asset_name = trigger, effect2_trigger_asset_name = effects.Length > 1 ? trigger : "",
            server_effect_id = -1, release_flag = 1,
        };
        master.ability_master.data.Add(row.Fill("ability_effect#_id", [.. effects.Select(e => e.Effect)]).Fill("effect#_param", [.. effects.Select(e => e.Value)], 0)
            .Fill("effect#_time_count", [.. effects.Select(_ => counts)], 0).Fill("effect#_invokable_count", [.. effects.Select(e => e.Effect == Golden ? 1 : -1)], 0));
    }
}
