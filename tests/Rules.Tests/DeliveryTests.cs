/*
 * Checks that a delivery's grade weighs suited fighters against places: one in one earns 3, one in
 * five only 2.
 */
namespace Vortan.Tests.Rules;

public sealed class DeliveryTests
{
    [Theory]
    [InlineData(0, 3, 1)]
    [InlineData(1, 1, 3)]
    [InlineData(1, 5, 2)]
    [InlineData(3, 5, 3)]
    public void SuitedFightersMakeADeliveryBetter(int suited, int places, int grade) =>
        Assert.Equal(grade, DeliveryTerms.Grade(suited, places, isLucky: false));
}
