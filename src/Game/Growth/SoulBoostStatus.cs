using Vortan.Data.Characters;

namespace Vortan.Game.Growth;

/// <summary>The values of a fighter, each with the part that boards have added.</summary>
public sealed class SoulBoostStatus : Component
{
    private const int RowHeight = 46;

    private static readonly (TextId Name, Func<CharacterMasterProxy, (int Total, int Boost)> Of)[] values =
    [
        (Texts.Slb.RiseHealth, static fighter => (fighter.health, fighter.health_boostonly)),
        (Texts.Slb.RiseStrikeAtk, static fighter => (fighter.strike_atk, fighter.strike_atk_boostonly)),
        (Texts.Slb.RiseShotAtk, static fighter => (fighter.shot_atk, fighter.shot_atk_boostonly)),
        (Texts.Slb.RiseStrikeDef, static fighter => (fighter.strike_def, fighter.strike_def_boostonly)),
        (Texts.Slb.RiseShotDef, static fighter => (fighter.shot_def, fighter.shot_def_boostonly)),
        (Texts.Slb.RiseCritical, static fighter => (fighter.cri, fighter.cri_boostonly)),
        (Texts.Slb.RiseEnergy, static fighter => (fighter.energy_gauge_recovery, fighter.energy_gauge_recovery_boostonly)),
        // Every fighter has the first place.
        (Texts.Slb.RiseSlots, static fighter => (fighter.equipment_count, fighter.equipment_count_boostonly - 1)),
    ];

    public required Text[] totals { get; init; }

    public static SoulBoostStatus Make(UiKit ui, float width)
    {
        var half = (width - 30) / 2;
        var totals = values.Select(_ => ui.Label("", new TextStyle(26, 800), Tint.Text, half * .56f, Align.Right)).ToArray();
        var root = ui.Node("status", width, (values.Length + 1) / 2 * RowHeight);
        foreach (var (i, value) in values.Index())
        {
            var name = ui.Label(value.Name, new TextStyle(25, 700), Tint.Soft, half * .43f);
            name.Overflow = totals[i].Overflow = Overflow.Fit;
            var (x, y) = (i % 2 * (half + 30), i / 2 * RowHeight);
            UiKit.TopLeft(name, x, y).SetParent(root, keepWorld: false);
            UiKit.TopLeft(totals[i], x + half * .44f, y).SetParent(root, keepWorld: false);
        }
        return root.Add(new SoulBoostStatus { totals = totals });
    }

    public void Setting(CharacterMasterProxy fighter)
    {
        foreach (var (text, value) in totals.Zip(values))
        {
            var (total, boost) = value.Of(fighter);
            text.Content = $"{Numbers.Grouped(total)} ({Numbers.Grouped(boost)})";
        }
    }
}
