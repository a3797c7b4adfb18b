using Vortan.Data.Master;
using Vortan.Game.Venue;
using Vortan.Game.Versus;

namespace Vortan.Tests;

public sealed class VersusTests
{
    /// <summary>A card of another event is passed over; anything else that is no card is a mistake.</summary>
    [Theory]
    [InlineData("1234567890,English,Japanese", true, false)]
    [InlineData("1k7m2p9qxyz,english,2", true, false)]
    [InlineData("12345678923,English,Japanese", true, false)]
    [InlineData("123456789,English,Japanese", false, true)]
    [InlineData("k7m2p9qxyz,English,Japanese", false, false)]
    [InlineData("1k7m2p9-xyz,English,Japanese", false, false)]
    public void AVenueTakesItsOwnNumbersAndPlayersIds(string text, bool isCard, bool isOfOtherKind) =>
        Assert.Equal((isCard, isOfOtherKind), (VenueCode.Parse(text) != null, VenueCode.IsOfOtherKind(text)));

    private static message_content.Data Words(int id, short type, int place) =>
        new()
        {
            message_content_id = id,
            message_type = type,
            sort_param = place,
        };

    [Fact]
    public void PlayersPraiseWithFreeWordsAndWithThoseThatTheyOwn()
    {
        message_content.Data[] all = [Words(5, 1, 2), Words(6, 1, 3), Words(7, 2, 4), Words(8, 0, 2), Words(9, 0, 1)];

        Assert.Equal([9, 8], PvPMessageFunction.GetUsableMessageContents(all, []).Select(static words => words.message_content_id));
        // Free words come first where the order leaves it open; those of the third kind are never said.
        Assert.Equal([9, 8, 5], PvPMessageFunction.GetUsableMessageContents(all, [5, 7]).Select(static words => words.message_content_id));
    }
}
