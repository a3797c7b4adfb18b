/*
 * Turns a list of drawn name and value pairs into the outcome of a production, its section of
 * music and the phases to play, and turns the flags of a draw into the rows of weights to try.
 * Nothing is kept between calls: every answer is worked out anew from the list through ValueOf.
 * GetProdResult and GetProdRoute test the values in the same order of precedence, so a change to
 * one usually needs the same change in the other, or outcome and phases drift apart.
 */
namespace Vortan.Rules.Draws.Production;

/// <summary>How a production ends, as its music and its people know it.</summary>
public enum ProductionResult
{
    /// <summary>
    /// The first four members must stay 0 to 3, because GetProdResult casts SecondBattle straight
    /// to them.
    /// </summary>
    Lose,
    Draw,
    Win,
    Reversal,
    Skyflare,
    Teleport,
    StunMorvax,
    Torvik,
    Dorvell,
    Garrowe,
    Valmist,
    Selvane,
    Hallendor,
}

/// <summary>What the drawn values mean: the outcome, and the way through the phases.</summary>
public static class GachaProductionFunction
{
    /// <summary>
    /// Order is precedence: the pair of flags stands before MultiFlarion alone, and the entry with
    /// 0 matches any flags, so it must stay last as the fallback.
    /// </summary>
    private static readonly (ProductionSwitchFlag Flags, ProductionSwitchType Type)[] types =
    [
        (ProductionSwitchFlag.MytharaLimited, ProductionSwitchType.MytharaLimited),
        (ProductionSwitchFlag.MultiFlarion | ProductionSwitchFlag.FeaturedFlarion, ProductionSwitchType.MultiFeaturedFlarion),
        (ProductionSwitchFlag.NewFlarion, ProductionSwitchType.NewFlarion),
        (ProductionSwitchFlag.FeaturedFlag, ProductionSwitchType.FeaturedFlag),
        (ProductionSwitchFlag.MultiFlarion, ProductionSwitchType.MultiFlarion),
        (0, ProductionSwitchType.None),
    ];

    /// <summary>All that apply, the most special first.</summary>
    public static IEnumerable<ProductionSwitchType> GetPsTypeList(ProductionSwitchFlag flags)
    {
        // Flags 5, MultiFlarion with FeaturedFlarion, give MultiFeaturedFlarion, MultiFlarion,
        // None. GimicRateInfo.DrawLots takes the first of these whose weight isn't negative.
        foreach (var (needed, type) in types)
            if ((flags & needed) == needed)
                yield return type;
    }

    public static ProductionSwitchFlag ToPsFlag(ProductionSwitchType type) => types.FirstOrDefault(pair => pair.Type == type).Flags;

    /// <summary>Unset names are 0.</summary>
    public static int ValueOf(IReadOnlyList<GachaGimicParam> list, string name)
    {
        // With duplicate names the first one wins.
        foreach (var param in list)
            if (param.name == name)
                return param.value;
        return 0;
    }

    public static ProductionResult GetProdResult(IReadOnlyList<GachaGimicParam> list)
    {
        int Value(string name) => ValueOf(list, name);
        // The first matching arm decides, so Torvik 1 beats any battle value. An unset Text reads
        // as 0, so an empty list gives Teleport.
        return (Value("Torvik"), Value("FirstBattle"), Value("Skyflare"), Value("Text"), Value("SecondBattle")) switch
        {
            (1, _, _, _, _) => ProductionResult.Torvik,
            (2, _, _, _, _) => ProductionResult.Dorvell,
            (_, 6, _, _, _) => ProductionResult.Garrowe,
            (_, _, 1, _, _) => ProductionResult.Skyflare,
            (_, _, _, 0, _) => ProductionResult.Teleport,
            (_, 4 or 5, _, _, _) => ProductionResult.StunMorvax,
            (_, _, _, _, >= 0 and <= 3 and var second) => (ProductionResult)second,
            (_, _, _, _, 4 or 5) => ProductionResult.Valmist,
            (_, _, _, _, 6) => ProductionResult.Selvane,
            (_, _, _, _, 7) => ProductionResult.Hallendor,
            _ => ProductionResult.Lose,
        };
    }

    /// <summary>The section of the music that a phase asks for, moved by how the production ends.</summary>
    public static int BlockOf(int block, IReadOnlyList<GachaGimicParam> list)
    {
        var (result, form) = (GetProdResult(list), ValueOf(list, "Form"));
        // In the third form only block 4 moves: to 5 for Hallendor, to 3 for Reversal.
        if (form == 3)
            return (result, block) switch
            {
                (ProductionResult.Hallendor, 4) => block + 1,
                (ProductionResult.Reversal, 4) => block - 1,
                _ => block,
            };
        var offset = (form == 2 && block >= 1) || (form == 1 && block >= 3) ? 4 : 0;
        // Form 2 with Reversal at block 3 gives 3 + 4 + 8 = 15. Garrowe replaces the offset
        // instead of adding to it: form 2 at block 2 gives 6.
        return block
            + result switch
            {
                ProductionResult.Reversal when block >= 3 => offset + 8,
                ProductionResult.Garrowe when block >= 2 => 4,
                ProductionResult.Torvik when block >= 1 => offset + 8,
                _ => offset,
            };
    }

    /// <summary>The phases that these values lead through.</summary>
    public static IReadOnlyList<string> GetProdRoute(IReadOnlyList<GachaGimicParam> list)
    {
        int Value(string name) => ValueOf(list, name);
        // The order of adding doesn't matter, since PhasesOf makes a set of the names and sorts
        // the phases ordinally; Phase99_00 thus comes last.
        List<string> route = ["Phase00", "Phase08", "Phase99_00"];
        if (list.Count == 0)
            return route;
        var (torvik, first, second) = (Value("Torvik"), Value("FirstBattle"), Value("SecondBattle"));
        route.Add($"Phase01_{torvik:00}");
        if (torvik > 0)
            return route;
        // Values 2 and 4 share Phase02_02, and 3 and 5 share Phase02_03; they part only after
        // Phase04.
        route.Add(
            first switch
            {
                6 => "Phase02_04",
                5 => "Phase02_03",
                4 => "Phase02_02",
                _ => $"Phase02_{first:00}",
            }
        );
        if (first == 6)
            return route;
        if (Value("Skyflare") == 1)
            return [.. route, "Phase03_05", "Phase03_06"];
        route.AddRange(["Phase03_00", "Phase03_01"]);
        if (Value("Text") == 0)
            return [.. route, "Phase03_02"];
        route.Add("Phase04");
        if (first is 4 or 5)
            return [.. route, "Phase05_01", "Phase07_03"];
        route.AddRange(["Phase05_00", "Phase06"]);
        // For 6, Phase03_07 and Phase03_08 are added late but play before Phase04, by their names.
        route.AddRange(
            second switch
            {
                3 => ["Phase07_04"],
                4 => ["Phase07_00", "Phase07_05"],
                5 => ["Phase07_01", "Phase07_05"],
                6 => ["Phase03_07", "Phase03_08", "Phase07_00", "Phase07_06"],
                7 => ["Phase07_07"],
                _ => new[] { $"Phase07_{second:00}" },
            }
        );
        return route;
    }
}
