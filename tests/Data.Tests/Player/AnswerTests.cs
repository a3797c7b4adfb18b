/*
 * Feeds hand-made server answers to the static Answers.Take and reads the outcome from the
 * player's data. Take gets only a request and its answer, not a world, so a PlayerWorld has to
 * exist before the first call and live until the last assertion. Several tests send a chain in
 * which a later answer builds on an earlier one: pages, ribbons spent in turn, the start and the
 * result of a battle. The first and the last test search the assembly by reflection, so a new
 * request or answer type is covered without a new line here.
 */
using Glyphset.Runtime;
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;

namespace Vortan.Tests.Player;

public class AnswerTests
{
    private static readonly CommonResponse common = new(TimeFunction.ToUnixTime(PlayerWorld.Noon), 5);

    [Fact]
    public void AServerWithNothingToSayBreaksNothing()
    {
        using var world = new PlayerWorld();
        var answered = 0;
        foreach (
            var type in typeof(GetHomeInfoRequest)
                .Assembly.GetTypes()
                .Where(type => type.IsAssignableTo(typeof(Request)) && !type.IsAssignableTo(typeof(Response)) && !type.IsAbstract)
        )
        {
            // CreateInstance needs a public constructor without parameters; a request type that
            // lacks one fails the test here with an exception.
            var request = (Request)Activator.CreateInstance(type)!;
            // Null means that the request has no empty answer to offer. It is passed over and not
            // counted.
            if (request.EmptyAnswer(common) is not { } answer)
                continue;
            Answers.Take(request, answer);
            answered++;
        }
        // Both ends are inclusive. The lower one keeps the test from passing when the filter or
        // EmptyAnswer yields next to nothing.
        Assert.InRange(answered, 200, 400);
        Assert.False(world.Data.isUpdateRequestTime(new GetHomeInfoRequest().CmdId));
    }

    /// <summary>
    /// Shards show up page by page, while the medal shop stays null until its last page is in. Both
    /// start from nothing when page 1 comes again or for the first time.
    /// </summary>
    [Fact]
    public void PagesAddUpAndANewFirstPageBeginsAgain()
    {
        using var world = new PlayerWorld();
        void Page(byte page, params int[] shards) =>
            Answers.Take(
                new GetUserShardRequest(),
                new GetUserShardResponse
                {
                    Common = common,
                    Page = page,
                    LastPage = 2,
                    Items = [.. shards.Select(id => new UserItem(id, 7))],
                }
            );
        Page(1, 11, 12);
        Page(2, 13);
        Assert.Equal([11, 12, 13], world.Data.Item.characterShards.Select(shard => shard.characterType));
        // Page 1 throws away 11, 12 and 13 from the earlier round, so only the 12 it brings is
        // left.
        Page(1, 12);
        Assert.Equal([12], world.Data.Item.characterShards.Select(shard => shard.characterType));

        void Medals(byte page, int id) =>
            Answers.Take(
                new GetMedalShopItemListRequest(),
                new GetMedalShopItemListResponse
                {
                    Common = common,
                    Page = page,
                    LastPage = 2,
                    MedalShopItemList = [new() { MedalShopItemId = id }],
                }
            );
        Medals(1, 1);
        // Page 1 of 2 is held back, so nobody sees half a shop.
        Assert.Null(world.Data.Exchange.ShopInfo);
        Medals(2, 2);
        // A TradedCount of 0 takes the traded item out of the list: of items 1 and 2 only 2
        // remains.
        Answers.Take(new TradeMedalItemRequest { MedalShopItemId = 1 }, new TradeMedalItemResponse { Common = common, TradedCount = 0 });
        Assert.Equal([2], world.Data.Exchange.ShopInfo!.MedalShopItemList.Select(item => item.MedalShopItemId));
    }

    /// <summary>Blank ribbons are spent one by one. A star that one of them brings is told when all are spent.</summary>
    [Fact]
    public void RibbonsThatWereSpentInTurnAreToldTogether()
    {
        const int Fighter = 11;
        using var world = new PlayerWorld();
        // The count travels with its highest byte first, hence the Reverse on a little-endian
        // machine: 5 becomes 0, 0, 0, 5. Each answer adds 5 and names the new total.
        foreach (var now in new[] { 5, 10, 15 })
            Answers.Take(
                new ConvertMultiShardToShardRequest(),
                new ConvertMultiShardToShardResponse
                {
                    Common = common,
                    ComposedItem = new(
                        0,
                        new Item((short)Category.SHARD, Fighter, 5),
                        [new ItemIns(0, (short)Category.SHARD, Fighter, [.. BitConverter.GetBytes(now).Reverse()], 0, 5)]
                    ),
                }
            );
        var told = Assert.Single(
            UserDataRoot.Instance.ItemParameter.GetItemInsResult(ItemParameter.TAG_CONVERT_MULTISHARD_TO_SHARD)!.resultCharacterList
        );
        // Three steps, 0 to 5, 5 to 10 and 10 to 15, become one entry that keeps the first old
        // value and the last new one.
        Assert.Equal((0, 15), (told.oldZpower, told.currentZpower));
    }

    [Fact]
    public void AWishIsThePlayersWithItsAnswer()
    {
        using var world = new PlayerWorld();
        // Only the lowest byte of the count is filled, so this helper works for counts from 0 to
        // 255.
        static ItemIns Held(Category type, int id, short count) => new(0, (short)type, id, [0, 0, 0, (byte)count], count, count);
        Answers.Take(
            new CooperateRequest(),
            new CooperateResponse
            {
                Common = common,
                GaveItemList = [new(0, new Item((short)Category.WISHORB, 6, 1), [Held(Category.WISHORB, 6, 1)])],
            }
        );
        Assert.Equal(1, world.Data.Item.GetOtherItemNum(Category.WISHORB, 6));
        // The consumed list names what is left, not what was used: the 0 here brings the one orb
        // down to none.
        Answers.Take(
            new GrantWishRequest(),
            new GrantWishResponse
            {
                Common = common,
                GaveItemList = [new(0, new Item((short)Category.SOUL, 5, 3), [Held(Category.SOUL, 5, 3)])],
                ConsumedItemList = [new(0, Held(Category.WISHORB, 6, 0))],
            }
        );
        Assert.Equal(
            (0, 3, true),
            (
                world.Data.Item.GetOtherItemNum(Category.WISHORB, 6),
                world.Data.Item.GetOtherItemNum(Category.SOUL, 5),
                world.Data.Align.IsGranted
            )
        );
    }

    [Fact]
    public void AWonStoryFillsEveryPocket()
    {
        using var world = new PlayerWorld();
        // Level n needs (n - 1) * 10 experience, so the 100 points at the end of this test mean
        // level 11.
        for (var level = 1; level <= 9999; level++)
            world.Master.exp_master.data.Add(new() { chara_level = level, exp_num = (level - 1) * 10 });
        world.Master.character_property_master.data.Add(new character_property_master.Data(11));
        Answers.Take(
            new GetUserCharacterRequest(),
            new GetUserCharacterResponse
            {
                Common = common,
                Page = 1,
                LastPage = 1,
                Items = [new CharacterInfo { CharacterId = 11 }],
            }
        );
        world.Data.UpdateNeedMasterUserData(isLocalUserLatest: false);
        var missions = 0;
        // Subscribed after the setup, so only the events of the two battle answers are counted.
        PlayerEvents.Current.On((MissionCheckDue _) => missions++);
        // It opens a place, and stalls then have what is used there.
        world.Master.game_mode_introduction.data.Add(new() { game_mode_id = 1, mode_unlock_param = 100 });
        var stalls = new GetMedalShopItemListRequest().CmdId;
        // Marks the stalls as just fetched. Without this, the last assertion couldn't show that
        // the won story made them due again.
        world.Data.UpdateApiRequest(stalls, common.ServerTime);

        // The start of the battle brings the session key "s", which the assertions look for after
        // the result has come in as well.
        Answers.Take(
            new PlayStoryBattleRequest { StoryId = 100 },
            new PlayStoryBattleResponse { Common = common, SessionInfo = new SessionInfo("s") }
        );
        Answers.Take(
            new GetResultStoryBattleRequest { BattleResultKbn = 1 },
            new GetResultStoryBattleResponse
            {
                Common = common,
                StoryBattleBasicReward = new(
                    [
                        new ExperienceInfo
                        {
                            // Both amounts count: 90 and 10 give the 100 that the unit has
                            // afterwards. Quibs work the same way, 1000 and 50 giving 1050.
                            Id = 11,
                            Experience = 90,
                            ExperienceReal = 10,
                        },
                    ],
                    [new(0, new Item((short)Category.SOUL, 5, 3), [new(0, (short)Category.SOUL, 5, [0, 0, 0, 3], 3, 3)])]
                ),
                QuibGainInfo = new QuibGainInfo { Quib = 1000, QuibEffect = 50 },
                FriendshipPoint = [new FriendshipPointStatus { CharacterId = 11, Level = 2 }],
                StoryModeStatus = new StoryModeStatus { StoryMasterId = 100, CurrentStoryProgressStatus = 2 },
                AfterSkipTicketCount = 4,
            }
        );

        var unit = world.Data.unit.GetUnit(11)!;
        Assert.Equal((100, 11, 2), (unit.exp, unit.level, unit.friendshipLevel));
        Assert.Equal(
            (1050, 3, 4),
            (
                world.Data.Item.quib,
                world.Data.Item.GetOtherItemNum(Category.SOUL, 5),
                world.Data.Item.GetOtherItemNum(Category.SKIP_TICKET, 0)
            )
        );
        Assert.Equal(
            ("s", 1, true, true),
            (
                world.Root.sessionInfo.SessionKey.ToString(),
                missions,
                world.Data.Story.GetStatusData(100)!.IsClear,
                world.Root.localSaveData.newParam.isDirty
            )
        );
        Assert.Single(world.Root.ItemParameter.GetItemInsAdd(ItemParameter.TAG_STORY_REWARD)!.addItemList);
        // Mode 1 opens with story 100, which this answer reports as cleared, and so the stalls
        // have to be asked for again.
        Assert.True(world.Data.isUpdateRequestTime(stalls));
    }

    /// <summary>Without a line for such an answer, no dialog tells what has come, and counts stay old.</summary>
    [Fact]
    public void AnswersThatGiveThingsAreTaken()
    {
        // Two answer types are exempt by name. Another one that carries either reward type must be
        // known to Answers, or it is listed by name in the failure.
        Type[] given = [typeof(RewardResult), typeof(PbRewardResult)],
            neverAskedFor = [typeof(GetResultFreeBattleResponse), typeof(GiveTournamentRewardResponse)];
        var forgotten =
            from type in typeof(RewardResult).Assembly.GetTypes()
            where type.IsSubclassOf(typeof(Response)) && Gives(type) && !Answers.Knows(type) && !neverAskedFor.Contains(type)
            select $"{type.Name} gives things; {nameof(Answers)} has to take them.";
        Assert.Empty(forgotten);

        // Looks through generic arguments, such as the element type of a list, and through the
        // properties of types from the same assembly. Types already visited aren't remembered, so
        // the search relies on those properties not leading back to where they began.
        bool Gives(Type type) =>
            given.Contains(type)
            || type.GetGenericArguments().Any(Gives)
            || type.Assembly == typeof(RewardResult).Assembly && type.GetProperties().Any(field => Gives(field.PropertyType));
    }
}
