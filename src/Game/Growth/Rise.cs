using Vortan.Data.Characters;
using Vortan.Data.Rules;
using ParamType = Vortan.Data.Rules.BoostFunction.ParamType;

namespace Vortan.Game.Growth;

/// <summary>One value of a fighter before and after growing.</summary>
public readonly record struct Rise(TextId Name, int Before, int After)
{
    /// <summary>As many values can differ.</summary>
    public const int Most = 18;

    /// <summary>In place of the numbers, for example the names of classes.</summary>
    public (string Before, string After)? Names { get; init; }

    /// <summary>The values are winds, which have signs.</summary>
    public bool IsWind { get; init; }

    private static readonly ParamType[] kinds =
    [
        ParamType.Health,
        ParamType.StrikeAtk,
        ParamType.StrikeDef,
        ParamType.ShotAtk,
        ParamType.ShotDef,
        ParamType.Critical,
        ParamType.EnergyGaugeRecovery,
        ParamType.StrikeArts,
        ParamType.ShotArts,
        ParamType.ExtraArts,
        ParamType.SpecialArts,
        ParamType.UltimateArts,
        ParamType.GuardStrikeProb,
        ParamType.GuardShotProb,
    ];

    /// <summary>What has changed, the most important first.</summary>
    public static Rise[] Between(CharacterMasterProxy before, CharacterMasterProxy after)
    {
        Rise[] all =
        [
            new(Texts.Slb.RiseClass, before.boostSkills.Count, after.boostSkills.Count) { Names = (ClassOf(before), ClassOf(after)) },
            new(Texts.Com.SortWind, before.character_attribute_id, after.character_attribute_id) { IsWind = true },
            new(Texts.Slb.RiseLevelCap, before.level_max, after.level_max),
            new(Texts.Slb.RiseSlots, before.equipment_count, after.equipment_count),
            .. kinds.Select(kind => new Rise(BoostFunction.GetParamName(kind), before.ValueOf(kind), after.ValueOf(kind))),
        ];
        return [.. all.Where(static rise => rise.Before != rise.After)];
    }

    /// <summary>What one panel adds to a fighter. Stars make it more than the tables say.</summary>
    /// <param name="number">The panel's board.</param>
    public static int GainOf(boost_param_master.Table panel, UserData.UserUnit.UnitInfo unit, int number)
    {
        var boards = SoulBoostBoardScene.BoardsWith(unit, [(number, [panel.boost_id])]);
        var with = Fighter(unit, boards);
        boards[number - 1].RemoveReleaseFlag(panel.boost_id);
        var gain = ValueOf(panel, with) - ValueOf(panel, Fighter(unit, boards));
        // Panels of an awakening that is still to come add nothing yet.
        return gain > 0 ? gain : BoostFunction.AmountOf(panel);
    }

    /// <summary>The fighter's value before and after opening a panel that adds so much.</summary>
    public static Rise Of(boost_param_master.Table panel, CharacterMasterProxy fighter, int gain)
    {
        var before = ValueOf(panel, fighter);
        return new(BoostFunction.GetParamName((ParamType)panel.boost_status1_id), before, before + gain);
    }

    private static int ValueOf(boost_param_master.Table panel, CharacterMasterProxy fighter) =>
        fighter.ValueOf((ParamType)panel.boost_status1_id);

    private static string ClassOf(CharacterMasterProxy fighter) => StoryFunction.Mine.GetClassName(fighter.boostSkills.Count);

    /// <summary>The player's fighter now, or with other boards or ribbons. Titles don't count here.</summary>
    public static CharacterMasterProxy Fighter(
        UserData.UserUnit.UnitInfo unit,
        IEnumerable<UserData.UserUnit.UnitInfo.BoostInfo>? boards = null,
        int? rank = null,
        int? awakening = null,
        int? level = null
    ) =>
        new(
            unit.id,
            level ?? unit.level,
            rank ?? UserDataRoot.Instance.characterParameter.GetRank(unit.id),
            awakening ?? UserDataRoot.Instance.characterParameter.GetPlentyRank(unit.id),
            boards ?? unit.boost
        );
}
