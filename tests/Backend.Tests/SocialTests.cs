/*
 * Tests what players do with each other: showing parties, making friends, swapping stamps by code,
 * and inviting. Most tests open a Harbour, ask it through clients and move its clock by hand, so
 * days pass at once; one uses an OwnWorld instead, and the last two call the code parser directly.
 * AddEvents is handed over when a harbour opens and adds the stamp event, the invite event and a
 * friend mission to its master. Friends are often residents, players of the game's own, whose
 * codes come from ResidentNumbers.
 */
using Vortan.Api;
using Vortan.Backend.Players;
using Vortan.Backend.Rules;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Tests;

/// <summary>Codes that friends show each other. They come from pictures, so the servers believe nothing of them.</summary>
public sealed class SocialTests
{
    /// <summary>
    /// The event's days. The clock must stay inside them, also after a test has moved it on by
    /// several days.
    /// </summary>
    private const string Begin = "2026/07/01 00:00:00",
        End = "2026/10/01 00:00:00";
    private const int Dummy = 2;

    /// <summary>
    /// Shared by the tests of this class, and therefore raised with Interlocked. Each request takes
    /// a new number, so a repeated request, such as the second wish for the same reward, is a new
    /// one and not a resend.
    /// </summary>
    private static long s_nonce = 1;

    private static void AddEvents(OriginalMasterData master)
    {
        // Three swaps a day is the number that makes the fourth friend of the same day fail below.
        master.anniversary_event_master.data.Add(
            new()
            {
                event_id = 1,
                daily_item_max = 3,
                box_table_id = 1,
                wish_group_id = 1,
                begin_date = Begin,
                end_date = End,
            }
        );
        // The chest holds this gift twice. After that a swap brings a stamp alone, and once the
        // wish is granted, nothing.
        master.anniversary_box_master.data.Add(
            new()
            {
                box_table_id = 1,
                box_item_id = 5,
                item_type = (short)Category.STONE,
                item_num = 4,
                limit_count = 2,
            }
        );
        // Seven stamps, numbered 0 to 6, of which a player can hold one each. That is why the test
        // below counts the kinds held and not a sum.
        for (var stamp = 0; stamp < 7; stamp++)
            master.item_wishorb.data.Add(
                new()
                {
                    item_id = stamp,
                    num_limit = 1,
                    release_flag = 1,
                }
            );
        // Both wishes belong to the event's group and offer the same, so the dummy flag is the one
        // reason for the second to be refused.
        foreach (var id in new[] { 1, Dummy })
            master.anniversary_wish_master.data.Add(
                new()
                {
                    wish_reward_id = id,
                    wish_group_id = 1,
                    dummy_flag = (short)(id == Dummy ? 1 : 0),
                    wish_item_category1 = (short)Category.STONE,
                    item_num1 = 1000,
                }
            );
        master.invite_event.data.Add(
            new()
            {
                invite_event_id = 1,
                event_begin_date = Begin,
                event_end_date = End,
            }
        );
        master.mission_set_master.data.Add(new(9) { mission_type = 0, release_flag = 1 });
        master.mission_master.data.Add(
            new(900)
            {
                mission_set_id = 9,
                mission_condition_id = (int)MissionCondition.FriendAdded,
                param1_value = 1,
                reward_item1_category_id = (short)Category.STONE,
                reward_item1_count = 1,
            }
        );
    }

    [Fact]
    public async Task AStandShowsThePartiesOfAPlayer()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        var code = client.Ask(new GetUserCodeRequest()).PlayerId;
        // With the region's digit in front, stands read it from a card.
        Assert.Matches("^[0-9]{9}$", code.ToString());
        Assert.Equal((short)Status.NotFound, client.Ask(new GetConventionPartyListRequest(0, "nobody")).ResultStatus);
        var shown = client.Ask(new GetConventionPartyListRequest(0, code));
        var party = client
            .Ask(new GetPartyRequest())
            .PartyInfos.First(party => party.PartyCharacters.Exists(member => member.CharacterId > 0));
        Assert.Contains(shown.PartyList, known => known.PartyId == party.PartyId);
        var member = party.PartyCharacters.First(member => member.CharacterId > 0);
        // Party and place travel as bytes. The place 200 asked for below still fits, but no party
        // has it, so the answer must be NotFound.
        GetConventionCharacterResponse Show(int place) =>
            client.Ask(new GetConventionCharacterRequest(0, shown.UserId, (byte)party.PartyId, (byte)place));
        Assert.Equal(member.CharacterId, Show(member.PartyMemberId).CharacterInfo.CharacterId);
        Assert.Equal((short)Status.NotFound, Show(200).ResultStatus);

        client.Ask(new SetAvatarBattleStyleRequest(0, member.CharacterId, 7));
        Assert.Equal(7, client.Ask(new GetAvatarBattleStyleRequest(0, member.CharacterId)).BattleStyle);
    }

    [Fact]
    public async Task SevenStampsOfFriendsGrantOneWish()
    {
        await using var harbour = await Harbour.Open(extend: AddEvents);
        using var client = harbour.Create();
        // A function and not a value, since the test moves the clock and each code must carry the
        // moment at which it is shown.
        long Now() => harbour.Clock.Now.ToUnixTimeMilliseconds();
        CooperateResponse Swap(string code, long shownAt) =>
            client.Ask(new CooperateRequest(0, 1, code, shownAt, Interlocked.Increment(ref s_nonce)));
        GrantWishResponse Wish(int wish) => client.Ask(new GrantWishRequest(0, 1, wish, Interlocked.Increment(ref s_nonce)));
        // Four residents, counted downwards from the first number. Three fill the day's swaps and
        // the fourth goes beyond them.
        var friends = Enumerable.Range(0, 4).Select(i => ResidentNumbers.First(1) - i).ToArray();
        Assert.Equal((short)Status.SwapNoFriend, Swap(ResidentNumbers.CodeOf(friends[0]), Now()).ResultStatus);
        foreach (var friend in friends)
            client.Ask(
                new SendFriendRequestRequest(0, client.Ask(new SearchUserRequest(0, ResidentNumbers.CodeOf(friend))).UserInfo.UserId)
            );
        // Residents answer a friend request by themselves, but not at once. Without these ten
        // seconds the list could still lack some of the four.
        harbour.Clock.Now += TimeSpan.FromSeconds(10);
        var accepted = client.Ask(new GetFriendListRequest()).FriendList;
        Assert.Equal(4, accepted.Count);
        Assert.All(accepted, friend => Assert.InRange(friend.LastAccess, Now() - 10_000, Now()));

        // A code from 11 minutes ago and one from 5 minutes ahead get the same refusal, so a
        // moment in the future does not help.
        foreach (var minutes in new[] { -11, 5 })
            Assert.Equal((short)Status.SwapCodeOld, Swap(ResidentNumbers.CodeOf(friends[0]), Now() + minutes * 60_000).ResultStatus);
        Assert.Equal(
            [Category.WISHORB, Category.STONE],
            Swap(ResidentNumbers.CodeOf(friends[0]), Now()).GaveItemList.Select(gift => (Category)gift.Item.CategoryId)
        );
        // This refusal does not use up a swap: friends 1 and 2 still succeed after it, which makes
        // three with friend 0, and then friend 3 is turned away.
        Assert.Equal((short)Status.SwappedToday, Swap(ResidentNumbers.CodeOf(friends[0]), Now()).ResultStatus);
        Assert.Equal((short)Status.WishTooFewStamps, Wish(1).ResultStatus);
        foreach (var friend in friends[1..3])
            Assert.Equal(0, Swap(ResidentNumbers.CodeOf(friend), Now()).ResultStatus);
        Assert.Equal((short)Status.SwapsUsedUp, Swap(ResidentNumbers.CodeOf(friends[3]), Now()).ResultStatus);
        int Stamps() => client.Ask(new GetUserWishorbRequest()).Items.Count(stamp => stamp.ItemNum == 1);
        // One swap a day, until seven are held. The count goes up by one each round without asking
        // again, so the check after the loop fails if a swap ever brings a stamp that the player
        // already has.
        for (var held = Stamps(); held < 7; held++)
        {
            harbour.Clock.Now += TimeSpan.FromDays(1);
            Assert.Single(Swap(ResidentNumbers.CodeOf(friends[0]), Now()).GaveItemList);
        }
        Assert.Equal(7, Stamps());

        // All seven stamps are there now, so the refusal is due to the wish itself.
        Assert.Equal((short)Status.NotFound, Wish(Dummy).ResultStatus);
        var granted = Wish(1);
        Assert.Equal((1000, 7), (granted.GaveItemList.Single().Item.ItemCount, granted.ConsumedItemList.Count));
        // The stamps are spent, yet the answer is WishGranted and not WishTooFewStamps: the
        // earlier grant is looked at first.
        Assert.Equal((short)Status.WishGranted, Wish(1).ResultStatus);
        harbour.Clock.Now += TimeSpan.FromDays(1);
        // The chest is empty, and no stamps are needed any more.
        Assert.Equal((short)Status.SwapChestEmpty, Swap(ResidentNumbers.CodeOf(friends[0]), Now()).ResultStatus);
        // The refused swap of today left TodayCount at 0, and the 2 is the chest's limit_count.
        var state = client.Ask(new GetCooperateEventRequest());
        Assert.Equal((1, 0, 2), (state.IsGranted, state.TodayCount, state.AcquiredItemList.Single().Count));
    }

    [Fact]
    public async Task AResidentAndThePlayerAreFriendsOnce()
    {
        await using var harbour = await Harbour.Open(extend: AddEvents);
        using var client = harbour.Create();
        List<UserInfo> Visitors() => client.Ask(new GetRequestListRequest()).RequestList;
        // Asking a player who has already asked makes both friends, and leaves no open request.
        var visitor = Assert.Single(Visitors()).UserId;
        client.Ask(new SendFriendRequestRequest(0, visitor));
        Assert.Equal(visitor, Assert.Single(client.Ask(new GetFriendListRequest()).FriendList).UserId);
        Assert.Empty(Visitors());
        // A day later another player comes.
        harbour.Clock.Now += TimeSpan.FromDays(1);
        var next = Assert.Single(Visitors()).UserId;
        Assert.NotEqual(visitor, next);
        client.Ask(new ApproveFriendRequestRequest(0, next));
        Assert.Equal(2, client.Ask(new GetFriendListRequest()).FriendList.Count);
        client.Ask(new DissolveFriendRequest(0, next));
        Assert.Equal(visitor, Assert.Single(client.Ask(new GetFriendListRequest()).FriendList).UserId);
    }

    [Fact]
    public void ANeighbourWhoInvitesIsThereNow()
    {
        using var world = new OwnWorld(1);
        var uid = world.Create(StartProfile.Ready);
        world.Ask(uid, new ApproveFriendRequestRequest(0, world.Ask(uid, new GetRequestListRequest()).RequestList.Single().UserId));
        // Ten hours first, so that an old last visit would show. No time passes after the second
        // request, so the neighbour's last access must equal the present moment exactly.
        world.Clock.Now += TimeSpan.FromHours(10);
        for (var invitation = 0; invitation < 2; invitation++)
        {
            world.Clock.Now += TimeSpan.FromMinutes(10);
            world.Ask(uid, new GetNotificationStatusRequest());
        }
        Assert.Equal(world.Game.Now, world.Ask(uid, new GetFriendListRequest()).FriendList.Single().LastAccess);
    }

    [Fact]
    public async Task FriendsSeeWhenAPlayerWasLastThere()
    {
        await using var harbour = await Harbour.Open();
        using var client = harbour.Create();
        using var friend = harbour.Create();
        client.Ask(new SendFriendRequestRequest(0, friend.Uid));
        friend.Ask(new ApproveFriendRequestRequest(0, client.Uid));
        TimeSpan Away() =>
            harbour.Clock.Now
            - DateTimeOffset.FromUnixTimeMilliseconds(client.Ask(new GetFriendListRequest()).FriendList.Single().LastAccess);
        // The friend's client stays open during these hours, so being connected must count as
        // being there, even without a request.
        harbour.Clock.Now += TimeSpan.FromHours(8);
        Assert.Equal(TimeSpan.Zero, Away());
        // Ends the connection early; the using disposes it once more at the end. From here the
        // time away must start near zero: staying under 60 minutes shows that the eight hours
        // before are not counted.
        friend.Dispose();
        // The servers notice it a little later.
        Patience.Until(
            () => Away().TotalMinutes is > 0 and < 60,
            () => $"Away for {Away()}",
            () => harbour.Clock.Now += TimeSpan.FromSeconds(1)
        );
    }

    [Fact]
    public async Task OnlyWhoKnowsTheGameInvites()
    {
        await using var harbour = await Harbour.Open(
            StartProfile.New,
            extend: static master =>
            {
                // With room for a single guest, the second one already meets a full host.
                AddEvents(master);
                master.common_setting.data.Add(new() { keyname = "max_invite_player_num", value = "1" });
            }
        );
        using var host = harbour.Create();
        using var guest = harbour.Create();
        using var late = harbour.Create();
        string CodeOf(Client client) => client.Ask(new GetUserCodeRequest()).FriendCode.ToString();
        int Invite(Client invited, string code) => invited.Ask(new InviteNewPlayerRequest(0, code)).ResultStatus;
        // Refused as long as the host is new. Between this and the next try with the same code,
        // the host makes a friend and claims mission 900, and then it is accepted.
        Assert.Equal((int)Status.InviterTooNew, Invite(guest, CodeOf(host)));
        Assert.Equal(1, host.Ask(new GetInviteTopInfoRequest()).IsInviteEnable);

        host.Ask(new SendFriendRequestRequest(0, guest.Uid));
        guest.Ask(new SendFriendRequestRequest(0, host.Uid));
        // A friendship counts for both, also for who only asked.
        Assert.Equal(0, host.Ask(new GetMissionRewardRequest(0, [900], Interlocked.Increment(ref s_nonce))).ResultStatus);

        // A made-up guest comes first, and makes room for a real one.
        Assert.Equal(1, host.Ask(new GetInviteTopInfoRequest()).InvitedCount);
        Assert.Equal((int)Status.InviteOneself, Invite(guest, CodeOf(guest)));
        Assert.Equal((int)Status.InviterUnknown, Invite(guest, "zzzzzzzz"));
        // The same code twice is no error, and the count at the end is still 1. A code of somebody
        // else, tried after this, gives InvitedAlready.
        Assert.Equal((0, 0), (Invite(guest, CodeOf(host)), Invite(guest, CodeOf(host))));
        Assert.Equal((int)Status.InviterFull, Invite(late, CodeOf(host)));
        Assert.Equal((int)Status.InvitedAlready, Invite(guest, ResidentNumbers.CodeOf(ResidentNumbers.First(1))));
        Assert.Equal((int)Status.InviteTooLate, Invite(host, ResidentNumbers.CodeOf(ResidentNumbers.First(1))));
        var top = host.Ask(new GetInviteTopInfoRequest());
        Assert.Equal((0, 1), (top.IsInviteEnable, top.InvitedCount));
    }

    [Theory]
    [InlineData("7,abcdefgh", 7, "abcdefgh")]
    [InlineData("7", 7, null)]
    [InlineData("2,token,more", 2, "token")]
    [InlineData("https://example.com/1,2", null, null)]
    [InlineData("", null, null)]
    public void CodesAreReadAsTheyAreWritten(string text, int? type, string? token)
    {
        // The part before the first comma must be a number, or there is no code at all; a web
        // address fails there although it has a comma. The token is the second part, so "more" is
        // left out, and a type without a token gives null.
        var code = QRCodeAnalyzer.Parse(text);
        Assert.Equal((type, token), (code?.contentType, code == null ? null : QRCodeAnalyzer.ParseToken(code)));
    }

    [Fact]
    public void ACodeForStampsKeepsItsMoment()
    {
        // The moment must not be readable in the code, yet come back to the millisecond. The type
        // also decides who may read a code: the same room fields are accepted after a 5 and give
        // null after a 4.
        var code = QRCodeAnalyzer.CreateAlignSearch("abcdefgh", 1_785_000_123_456);
        Assert.DoesNotContain("1785", code, StringComparison.Ordinal);
        Assert.Equal(new("abcdefgh", 1_785_000_123_456), QRCodeAnalyzer.ParseAlignSearch(QRCodeAnalyzer.Parse(code)!));
        Assert.Equal(new(true, "room", 12), QRCodeAnalyzer.ParseDopBattle(QRCodeAnalyzer.Parse("5,room,12")!));
        Assert.Null(QRCodeAnalyzer.ParseDopBattle(QRCodeAnalyzer.Parse("4,room,12")!));
    }
}
