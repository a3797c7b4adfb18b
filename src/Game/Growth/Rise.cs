using Vortan.Data.Characters;
using Vortan.Data.Rules;
using Vortan.Game.Fighters;

namespace Vortan.Game.Growth;

/// <summary>One value of a fighter before and after growing.</summary>
public readonly record struct Rise(TextId Name, int Before, int After)
{
    /// <summary>As many values can differ.</summary>
    public const int Most = 18;

    /// <summary>In place of the numbers, for example the names of classes.</summary>
    public (string Before, string After)? Names { get; private init; }

    private static readonly (TextId Name, Func<CharacterMasterProxy, int> Value)[] values =
    [
        (Texts.Slb.RiseLevelCap, static fighter => fighter.level_max),
        (Texts.Slb.RiseSlots, static fighter => fighter.equipment_count),
        (Texts.Slb.RiseHealth, static fighter => fighter.health),
        (Texts.Slb.RiseStrikeAtk, static fighter => fighter.strike_atk),
        (Texts.Slb.RiseStrikeDef, static fighter => fighter.strike_def),
        (Texts.Slb.RiseShotAtk, static fighter => fighter.shot_atk),
        (Texts.Slb.RiseShotDef, static fighter => fighter.shot_def),
        (Texts.Slb.RiseCritical, static fighter => fighter.cri),
        (Texts.Slb.RiseEnergy, static fighter => fighter.energy_gauge_recovery),
        (Texts.Slb.RiseStrikeArts, static fighter => fighter.strike_arts_level),
        (Texts.Slb.RiseShotArts, static fighter => fighter.shot_arts_level),
        (Texts.Slb.RiseExtraArts, static fighter => fighter.extra_arts_level),
        (Texts.Slb.RiseSpecialArts, static fighter => fighter.special_arts_level),
        (Texts.Slb.RiseUltimateArts, static fighter => fighter.ultimate_arts_level),
        (Texts.Slb.RiseGuardStrike, static fighter => fighter.guard_strike_prob),
        (Texts.Slb.RiseGuardShot, static fighter => fighter.guard_shot_prob),
    ];

    /// <summary>What has changed, the most important first.</summary>
    public static Rise[] Between(CharacterMasterProxy before, CharacterMasterProxy after) => [.. new[]
            {
                new Rise(Texts.Slb.RiseClass, before.boostSkills.Count, after.boostSkills.Count)
                {
                    Names = (
                        StoryFunction.Mine.GetClassName(before.boostSkills.Count),
                        StoryFunction.Mine.GetClassName(after.boostSkills.Count)
                    ),
                },
                new Rise(Texts.Com.SortWind, before.character_attribute_id, after.character_attribute_id)
                {
                    Names = (WindOf(before), WindOf(after)),
                },
            }.Concat(values.Select(value => new Rise(value.Name, value.Value(before), value.Value(after)))).Where(static rise => rise.Before != rise.After)];

    /// <summary>What one panel adds to a fighter. Stars make it more than the tables say.</summary>
    /// <param name="number">The panel's board.</param>
    public static int GainOf(boost_param_master.Table panel, UserData.UserUnit.UnitInfo unit, int number)
    {
        var boards = SoulBoostBoardScene.BoardsWith(unit, [(number, [panel.boost_id])]);
        var with = Fighter(unit, boards);
        boards[number - 1].RemoveReleaseFlag(panel.boost_id);
        var value = ValueOf(panel);
        var gain = value(with) - value(Fighter(unit, boards));
        // Panels of an awakening that is still to come add nothing yet.
        return gain > 0 ? gain : BoostFunction.AmountOf(panel);
    }

    /// <summary>The fighter's value before and after opening a panel that adds so much.</summary>
    public static Rise Of(boost_param_master.Table panel, CharacterMasterProxy fighter, int gain)
    {
        var before = ValueOf(panel)(fighter);
        return new(NameOf(panel), before, before + gain);
    }

    private static TextId NameOf(boost_param_master.Table panel) =>
        BoostFunction.GetParamName((BoostFunction.ParamType)panel.boost_status1_id);

    private static Func<CharacterMasterProxy, int> ValueOf(boost_param_master.Table panel) =>
        Array.Find(values, value => value.Name == NameOf(panel)).Value;

    private static string WindOf(CharacterMasterProxy fighter) =>
        Words.Of(World.Current, Kind.ELEMENT_NAME, FighterWords.FirstWind + fighter.character_attribute_id);

    /// <summary>The player's fighter now, or with other boards or ribbons.</summary>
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
