/*
 * Builds each place and tests the space around its onlookers' feet, and checks that each wind has
 * exactly one realm named after it. FeetOf finds the onlookers in the finished mesh by their
 * texture coordinates: Y is 1 for their corners, and X tells one person from another.
 */
using Vortan.Content.Stages;
using Vortan.Content.World;

namespace Vortan.Tests;

/// <summary>All onlookers stand on something, and in nothing.</summary>
public sealed class PlaceTests
{
    [Fact]
    public void SpectatorsStandOnTheGroundAndClearOfThings()
    {
        var faults = new List<string>();
        // Designs that borrow the place of another are left out, so each place is built once.
        foreach (var place in StageDesign.All.Where(static design => design.Id == design.Place))
        {
            var stage = new StageBuilder();
            place.Build(stage);
            foreach (var foot in FeetOf(stage))
            {
                // For a foot at height 0, something must lie between -.06 and .06.
                if (!stage.Touches(foot - new Vector3(.1f, .06f, .1f), foot + new Vector3(.1f, .06f, .1f)))
                    faults.Add($"{place.Name}: somebody floats or is sunk at {foot:0.00}");
                // The box starts at .6, well above the ground, so that the floor itself doesn't
                // count.
                if (stage.Touches(foot + new Vector3(-.15f, .6f, -.15f), foot + new Vector3(.15f, 1.2f, .15f)))
                    faults.Add($"{place.Name}: somebody stands in something at {foot:0.00}");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The best who come from a draw are met there, and would stand in nothing.</summary>
    [Fact]
    public void EveryWindIsAtHomeSomewhere() =>
        Assert.Equal(
            Enum.GetValues<Wind>().Select(static wind => $"Realm{Cast.Code(wind)}").Order(),
            WindRealms.All.Select(static realm => realm.Name).Order()
        );

    /// <summary>Onlookers jump, each at a different time. Children on shoulders don't count.</summary>
    private static IEnumerable<Vector3> FeetOf(StageBuilder stage) =>
        stage
            .ToSurroundings("")
            .SelectMany(static part => part.Positions.Zip(part.Uvs))
            .Where(static corner => corner.Second.Y == 1)
            .GroupBy(static corner => corner.Second.X, static corner => corner.First)
            .Select(static person =>
            {
                var low = person.Min(static at => at.Y);
                // Averaging all corners near the lowest one gives a point between both soles.
                var soles = person.Where(at => at.Y < low + .02f).ToArray();
                return soles.Aggregate(Vector3.Zero, static (sum, at) => sum + at) / soles.Length;
            })
            .Where(static foot => foot.Y < 1);
}
