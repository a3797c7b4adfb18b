using Vortan.Api;
using Vortan.Backend.Wire;
using Vortan.Content;
using Vortan.Data.Master;

namespace Vortan.Tests;

/// <summary>Lists without pages must fit into one answer, or the last entries would be lost.</summary>
public sealed class FullListTests
{
    [Fact]
    public void EveryFriendIsInTheList()
    {
        var master = new ContentPack().Master;
        var friend = new UserInfo
        {
            PlayerName = "そらまめのともだちたち"[..10],
            GoodFightPointList =
            [
                .. master.message_category.data.Select(static praise => new GoodFightPoint(praise.message_category_id, 30)),
            ],
        };
        var answer = new GetFriendListResponse
        {
            FriendList = [.. Enumerable.Repeat(friend, master.common_setting.Number("max_friend_and_recv_num"))],
        };
        Assert.InRange(answer.ToByteString().Length, 2000, Pages.MostBytes);
    }
}
