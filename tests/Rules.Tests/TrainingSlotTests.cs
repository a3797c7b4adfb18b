namespace Vortan.Tests.Rules;

public sealed class TrainingSlotTests
{
    /// <summary>Touches on fighters of the list by their numbers, on the trainee by "t", and on helpers by "a" to "c".</summary>
    [Theory]
    [InlineData("1", "1 - - -")]
    [InlineData("1 2 3", "1 2 3 -")]
    // The marked place takes the next fighter who is tapped, or swaps with them.
    [InlineData("1 2 t 3", "3 2 - -")]
    [InlineData("1 2 t 2", "2 1 - -")]
    [InlineData("1 2 3 a b", "1 3 2 -")]
    [InlineData("1 2 a 4", "1 4 - -")]
    [InlineData("1 2 c 3", "1 2 - 3")]
    // A second touch frees the place; without a trainee there are no helpers.
    [InlineData("1 2 a a", "1 - - -")]
    [InlineData("1 2 3 2 2", "1 - 3 -")]
    [InlineData("1 2 t t", "- - - -")]
    // With all places taken, a fighter is marked first and then put into a place.
    [InlineData("1 2 3 4 5 b", "1 2 5 4")]
    [InlineData("1 2 3 4 5 t", "5 2 3 4")]
    public void TouchesFillAndSwapPlaces(string touches, string expected)
    {
        var slots = new TrainingSlots(3);
        foreach (var touch in touches.Split(' '))
            if (touch == "t")
                slots.TouchTrainee();
            else if (int.TryParse(touch, out var fighter))
                slots.TouchFighter(fighter);
            else
                slots.TouchPartner(touch[0] - 'a');
        Assert.Equal(expected, string.Join(' ', slots.Partners.Prepend(slots.Trainee).Select(static id => id < 0 ? "-" : $"{id}")));
    }
}
