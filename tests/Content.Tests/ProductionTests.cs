/*
 * Checks how a gacha production follows from a list of named numbers such as Form=3 or Torvik=1.
 * The small theories build such lists from text with Values and compare the result, route, music
 * block, clean-up and guests that come of them. The weight test does the same for the rate table
 * that numbers are drawn from. The last test joins the steps: it generates a list for each of 3000
 * nights, turns it into phases and checks rules that must hold whatever was drawn.
 */
using Vortan.Content;
using Vortan.Content.Pack;
using Vortan.Core;
using Vortan.Rules.Draws.Production;

namespace Vortan.Tests;

public class ProductionTests
{
    /// <summary>
    /// Order is kept, and an empty text gives an empty list because empty entries are dropped. A
    /// pair without "=" or with no whole number behind it throws, so a typing error in a case
    /// cannot pass unnoticed.
    /// </summary>
    private static List<GachaGimicParam> Values(string text) =>
        [
            .. text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Select(static pair => pair.Split('='))
                .Select(static pair => new GachaGimicParam(pair[0], int.Parse(pair[1]))),
        ];

    /// <summary>
    /// Routes are compared in order. Phase99_00 stands third here, though PhasesOf puts it last in
    /// EveryNightIsWhole. Names left out of a case are simply missing from the list.
    /// </summary>
    [Theory]
    [InlineData("", ProductionResult.Teleport, "Phase00 Phase08 Phase99_00")]
    [InlineData("Torvik=1", ProductionResult.Torvik, "Phase00 Phase08 Phase99_00 Phase01_01")]
    [InlineData("Torvik=2", ProductionResult.Dorvell, "Phase00 Phase08 Phase99_00 Phase01_02")]
    [InlineData("FirstBattle=6", ProductionResult.Garrowe, "Phase00 Phase08 Phase99_00 Phase01_00 Phase02_04")]
    [InlineData("Skyflare=1 Text=0", ProductionResult.Skyflare, "Phase00 Phase08 Phase99_00 Phase01_00 Phase02_00 Phase03_05 Phase03_06")]
    [InlineData(
        "FirstBattle=2 Text=1 SecondBattle=3",
        ProductionResult.Reversal,
        "Phase00 Phase08 Phase99_00 Phase01_00 Phase02_02 Phase03_00 Phase03_01 Phase04 Phase05_00 Phase06 Phase07_04"
    )]
    public void ValuesDecideTheWay(string values, ProductionResult result, string route)
    {
        Assert.Equal(result, GachaProductionFunction.GetProdResult(Values(values)));
        Assert.Equal(route.Split(' '), GachaProductionFunction.GetProdRoute(Values(values)));
    }

    /// <summary>
    /// Block 4 shows that two values decide together: SecondBattle=3 leads to 3 with Form=3, but to
    /// 16 with Form=2.
    /// </summary>
    [Theory]
    [InlineData("Form=3 Text=1 SecondBattle=7", 4, 5)]
    [InlineData("Form=3 Text=1 SecondBattle=3", 4, 3)]
    [InlineData("Form=2 Text=1 SecondBattle=3", 4, 16)]
    [InlineData("Form=1 Text=1", 2, 2)]
    [InlineData("FirstBattle=6", 4, 8)]
    [InlineData("Torvik=1", 1, 9)]
    public void TheOutcomeMovesTheMusic(string values, int block, int played) =>
        Assert.Equal(played, GachaProductionFunction.BlockOf(block, Values(values)));

    /// <summary>
    /// In the second case SecondBattle takes the 6 of its override, and the override itself stays
    /// in the list.
    /// </summary>
    [Theory]
    [InlineData("Form=3 Torvik=2", "Form=0 Torvik=2")]
    [InlineData(
        "Form=3 FirstBattle=5 Text=0 SecondBattle=1 SecondBattleOverride=6",
        "Form=3 FirstBattle=3 Text=4 SecondBattle=6 SecondBattleOverride=6"
    )]
    [InlineData("Form=1 Text=0", "Form=0 Text=0")]
    public void WhatDoesNotGoTogetherIsTakenOut(string before, string after)
    {
        var values = Values(before);
        // The list is changed in place, so the same one is compared afterwards, entry by entry and
        // in order.
        GachaGimicParamGenerator.ParametorControl(values);
        Assert.Equal(Values(after), values);
    }

    [Fact]
    public void TheMostSpecialWeightCounts()
    {
        // One-sided weights make the draws certain: 1, 0 gives 0 and 0, 1 gives 1, whatever the
        // random numbers are.
        static GimicRate Row(params int[] weights) => new() { rate = weights };
        var none = Row(-1, -1);
        var info = new GimicRateInfo { rates = [Row(1, 0), Row(0, 1), Row(1, 0), none, none, Row(0, 1), none, Row(0, -1)] };
        var random = new Random(1);
        Assert.Equal([0, 1, 0], Enumerable.Range(0, 3).Select(rarity => info.DrawLots(rarity, 0, random)));
        // Row 2 alone would give 0 for this rarity, as it did without flags above, so the 1 shows
        // that the flags led to another row.
        Assert.Equal(1, info.DrawLots(2, ProductionSwitchFlag.NewFlarion | ProductionSwitchFlag.MytharaLimited, random));
        // A table that lacks the row it needs says nothing.
        Assert.Equal(
            0,
            new GimicRateInfo { rates = [Row(0, 1), Row(0, 1), Row(0, 1)] }.DrawLots(1, ProductionSwitchFlag.FeaturedFlag, random)
        );
    }

    /// <summary>
    /// Torvik=2 means the result Dorvell, which joinScene asks for, and Torvik=1 does not. The
    /// condition -2 on Form lets 1 in and keeps 2 out. Stage 0 also holds when no Stage is listed.
    /// </summary>
    [Theory]
    [InlineData("Torvik=2 Form=1", true)]
    [InlineData("Torvik=2 Form=2", false)]
    [InlineData("Torvik=2 Form=1 Stage=1", false)]
    [InlineData("Torvik=1 Form=1", false)]
    public void GuestsJoinSomeNights(string values, bool isThere) =>
        Assert.Equal(
            isThere,
            new ProductionCharacter { joinScene = [ProductionResult.Dorvell], joinCondition = [new("Form", -2), new("Stage", 0)] }.Joins(
                Values(values)
            )
        );

    /// <summary>
    /// Whatever is drawn, a letter appears and is released, and the production ends. It never promises more than comes. Each result
    /// occurs, and a night of the third form ends brightly.
    /// </summary>
    [Fact]
    public void EveryNightIsWhole()
    {
        var recipe = BundleRecipe.All(new ContentPack()).Single(static recipe => recipe.Name == "gacha/production_01");
        Assert.NotEmpty(recipe.Make());
        // The data goes through JSON and back, so the nights run on what survives storing.
        var data = StoredFields.FromJson<GachaProductionData>(StoredFields.ToJson(Content.World.Productions.Letter));
        var (random, values, results) = (new Random(7), new List<GachaGimicParam>(), new HashSet<ProductionResult>());
        var brightNights = 0;
        for (var night = 0; night < 3000; night++)
        {
            var rarity = night % 3;
            // The highest rarity meets all 32 combinations of the five lowest flags, the others
            // only 0 or 2.
            data.gimicParamGenerator.Generate(
                values,
                rarity,
                (ProductionSwitchFlag)(rarity == 2 ? random.Next(32) : random.Next(2) * 2),
                random
            );
            var phases = data.PhasesOf(values).ToArray();
            var shown = GachaProductionFunction.ValueOf(values, "GradeUp");
            Assert.InRange(shown, 0, rarity);
            Assert.Equal("Phase00", phases[0].name);
            Assert.Single(phases, static phase => phase.prompt == HudType.Swipe);
            Assert.Equal("Phase99_00", phases[^1].name);
            Assert.True(shown == 2 || !phases.Any(static phase => phase.isAurora));
            results.Add(GachaProductionFunction.GetProdResult(values));
            if (GachaProductionFunction.ValueOf(values, "Form") != 3)
                continue;
            brightNights++;
            // Last throws if no such phase exists, so a night of the third form must also reach a
            // Phase07.
            Assert.Equal(1, phases.Last(static phase => phase.name.StartsWith("Phase07")).shine);
        }
        // A set has no order of its own, so it is sorted to match the values of the enum.
        Assert.Equal(Enum.GetValues<ProductionResult>(), results.Order());
        // Without a night of the third form, the check of its shine would pass without having run.
        Assert.NotEqual(0, brightNights);
    }
}
