/*
 * Compares lists as a client receives them with what they should hold. The friend list is built at
 * its largest and measured in bytes, without a server. The other test fills an account through
 * Chest, then asks for fighters page by page and for parties and souls in one answer each.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Backend.Wire;
using Vortan.Content;
using Vortan.Rules.Master;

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
        // The lower bound keeps the test honest: a list that came out empty would fit as well, but
        // stays below 2000 bytes.
        Assert.InRange(answer.ToByteString().Length, 2000, Pages.MostBytes);
    }

    /// <summary>A player with everything, down to the last party, title and jar.</summary>
    [Fact]
    public void EverythingOwnedIsInTheLists()
    {
        using var world = new OwnWorld(seed: 1);
        var uid = world.Create(StartProfile.New);
        // The chest is closed before the game looks the player up.
        using (var chest = new Chest(world.Folder, new ContentPack(), world.Clock, seed: 1))
            chest.Fill(uid, isFull: true);
        var player = world.Game.Find(uid);
        var (holdings, fighters) = (player.Holdings, 0);
        // Starting with last at 1 asks for the first page in any case; each answer then sets the
        // bound. With a LastPage of 3, pages 1, 2 and 3 are added up.
        for (byte page = 1, last = 1; page <= last; page++)
        {
            var answer = world.Ask(uid, new GetUserCharacterRequest(0, page));
            (last, fighters) = (answer.LastPage, fighters + answer.Items.Count);
        }
        Assert.Equal(
            (player.Fighters.All.Count, player.Parties.All.Count, holdings.Of(ItemCategory.Type.SOUL).Count),
            (fighters, world.Ask(uid, new GetPartyRequest(0)).PartyInfos.Count, world.Ask(uid, new GetUserSoulRequest(0)).Items.Count)
        );
        // Shows that the account really was filled, since equal counts would also hold for a poor
        // one.
        Assert.Contains(player.Fighters.All, static fighter => fighter.CharaRank >= Awakening.NeededRank);
    }
}
