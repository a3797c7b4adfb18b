using Vortan.Data.Master;
using Vortan.Game.Versus;

namespace Vortan.Tests;

public sealed class VersusTests
{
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
