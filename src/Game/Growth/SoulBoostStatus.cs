/*
 * Lays out a two-column table of fighter values and fills it on demand. Make creates the labels
 * once, and Setting rewrites only the number texts. Both follow the order of kinds with the slot
 * count last, and that shared order is all that ties a number to its name.
 */
using Vortan.Data.Characters;
using Vortan.Data.Rules;
using ParamType = Vortan.Data.Rules.BoostFunction.ParamType;

namespace Vortan.Game.Growth;

/// <summary>The values of a fighter, each with the part that boards have added.</summary>
public sealed class SoulBoostStatus : Component
{
    private const int RowHeight = 46;

    private static readonly ParamType[] kinds =
    [
        ParamType.Health,
        ParamType.StrikeAtk,
        ParamType.ShotAtk,
        ParamType.StrikeDef,
        ParamType.ShotDef,
        ParamType.Critical,
        ParamType.EnergyGaugeRecovery,
    ];

    public required Text[] totals { get; init; }

    public static SoulBoostStatus Make(UiKit ui, float width)
    {
        // At a width of 760 a column is 365 wide. Eight names make four rows, and the fourth (i =
        // 3) stands at x 395, y 46.
        var half = (width - 30) / 2;
        TextId[] names = [.. kinds.Select(BoostFunction.GetParamName), Texts.Slb.RiseSlots];
        var totals = names.Select(_ => ui.Label("", new TextStyle(26, 800), Tint.Text, half * .56f, Align.Right)).ToArray();
        var root = ui.Node("status", width, (names.Length + 1) / 2 * RowHeight);
        foreach (var (i, words) in names.Index())
        {
            var name = ui.Label(words, new TextStyle(25, 700), Tint.Soft, half * .43f);
            name.Overflow = totals[i].Overflow = Overflow.Fit;
            var (x, y) = (i % 2 * (half + 30), i / 2 * RowHeight);
            UiKit.TopLeft(name, x, y).SetParent(root);
            UiKit.TopLeft(totals[i], x + half * .44f, y).SetParent(root);
        }
        return root.Add(new SoulBoostStatus { totals = totals });
    }

    /// <summary>
    /// A value of 1250 that is 1100 without boards shows 1250 with 150 in brackets. Zip stops at
    /// the shortest list, so a missing value would leave its text unchanged without an error.
    /// </summary>
    public void Setting(CharacterMasterProxy fighter)
    {
        // A fighter without boards has one slot, so it isn't part of the difference.
        foreach (var (text, whole, plain) in totals.Zip(ValuesOf(fighter), ValuesOf(fighter.WithoutBoards())))
            text.Content = $"{Numbers.Grouped(whole)} ({Numbers.Grouped(whole - plain)})";

        static IEnumerable<int> ValuesOf(CharacterMasterProxy fighter) => kinds.Select(fighter.ValueOf).Append(fighter.equipment_count);
    }
}
