using Vortan.Game.Results;
using static Vortan.Game.Results.Defeat;

namespace Vortan.Tests;

/// <summary>After a lost fight the page gives one reason, and steps that follow from it and can be taken at once.</summary>
public sealed class DefeatTests
{
    /// <param name="facts">What the player has done: h a lesson, H a grave one, w he was weaker, l he has left.</param>
    /// <param name="can">What he can do now, by the steps' first letters but for tAkeAlong and tRain.</param>
    [Theory]
    // Nothing is wrong with the party, so nobody speaks of another one.
    [InlineData("", "GR", Cause.Even, "GR")]
    [InlineData("", "", Cause.Even, "")]
    [InlineData("l", "R", Cause.Left, "R")]
    // Somebody better stood by.
    [InlineData("", "AGR", Cause.Choice, "AG")]
    [InlineData("h", "TAGR", Cause.Choice, "AG")]
    [InlineData("l", "AR", Cause.Choice, "AR")]
    // The others were stronger: more strength comes before more skill.
    [InlineData("w", "AGR", Cause.Strength, "AG")]
    [InlineData("hw", "TAR", Cause.Strength, "AT")]
    [InlineData("hw", "TR", Cause.Strength, "TR")]
    [InlineData("wl", "R", Cause.Strength, "R")]
    // Whoever hardly plays a card loses with the strongest party, too.
    [InlineData("hHw", "TAGR", Cause.Hand, "TA")]
    [InlineData("h", "TGR", Cause.Hand, "TG")]
    // He is too tired to fight again, and has nothing to grow with.
    [InlineData("h", "R", Cause.Hand, "R")]
    [InlineData("h", "", Cause.Hand, "")]
    public void ADefeatTellsOneStory(string facts, string can, Cause why, string steps)
    {
        const string Letters = "TAGR";
        var defeat = new Defeat
        {
            HasLesson = facts.Contains('h'),
            IsLessonGrave = facts.Contains('H'),
            IsWeaker = facts.Contains('w'),
            IsLeft = facts.Contains('l'),
            Possible = can.Select(static letter => (Step)Letters.IndexOf(letter)).ToHashSet(),
        };
        Assert.Equal((why, steps), (defeat.Why, string.Concat(defeat.Steps.Select(static step => Letters[(int)step]))));
    }
}
