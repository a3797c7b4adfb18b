/*
 * Checks how items are counted, limited, named, merged and rated, and which events and refetches a
 * change of counts sets off. Create builds a world with a small set of master data, and the
 * expected numbers in most tests follow from it, so changing a row there can break several of
 * them. Tests change the stock through UserData or through ItemParameter and read it back from the
 * same world. Handlers on PlayerEvents.Current write what they hear into a list, which makes the
 * order of events part of the check.
 */
using Vortan.Api;
using Vortan.Core;
using Vortan.Data.Player;
using Vortan.Engine;
using Vortan.Rules;
using Vortan.Rules.Master;
using Category = Vortan.Rules.Master.ItemCategory.Type;
using Kind = Vortan.Rules.Master.LanguageMasterData.Kind;

namespace Vortan.Tests.Player;

public class ItemTests
{
    /// <summary>One fighter (11) with shards for three ranks, and a few items.</summary>
    private static PlayerWorld Create()
    {
        // The caller owns the world and has to dispose of it.
        var world = new PlayerWorld();
        var master = world.Master;
        master.character_property_master.data.Add(new character_property_master.Data(11));
        // Shards are counted as a total: 10 are needed for rank 0, 30 for rank 1 and 60 for rank
        // 2. The last number is also the most that a fighter can hold, as the own limit of -1 sets
        // none.
        master.shard_master.data.AddRange([
            new() { chara_rank = 0, shard_num = 10 },
            new() { chara_rank = 1, shard_num = 30 },
            new() { chara_rank = 2, shard_num = 60 },
        ]);
        master.item_shard.data.Add(new item_shard.Data(11) { num_limit = -1 });
        master.item_soul.data.Add(new item_soul.Data(5) { name_id = 1, num_limit = 100 });
        // Medal 1 counts at any time. Medal 2 has a period with a beginning, which the test of
        // former periods relies on.
        master.item_medal.data.AddRange([
            new item_medal.Data(1) { num_limit = 999 },
            new item_medal.Data(2)
            {
                span_type = 1,
                begin_date = "2026/5/2 0:00:00",
                num_limit = 999,
            },
        ]);
        master.item_title.data.Add(new item_title.Data(3) { title_type = 1 });
        master.common_setting.data.AddRange([
            new common_setting.Data("max_equipment_num") { value = "500" },
            new common_setting.Data("default_chara_exp") { value = "0" },
        ]);
        // Names are looked up by kind and id. The soul points to text 1, the medals set no name id
        // and share text 0, and text 100 is the name of the whole soul category.
        var texts = new LanguageMasterData();
        texts.AddData(new LanguageData(Kind.ITEM_SOUL_NAME, [new LanguageInfo(1, "Red soul")]));
        texts.AddData(new LanguageData(Kind.ITEM_MEDAL_NAME, [new LanguageInfo(0, "Medal")]));
        texts.AddData(new LanguageData(Kind.ITL, [new LanguageInfo(100, "Souls")]));
        world.World.AddService(texts);
        return world;
    }

    /// <summary>
    /// Builds the line that tells a new total: count is what the player has afterwards, highest
    /// byte first, and added is what came in. A count of 130 becomes 0, 0, 0, 130.
    /// </summary>
    private static ItemIns Insert(Category type, int id, int count, int added) =>
        new(0, (short)type, id, [(byte)(count >> 24), (byte)(count >> 16), (byte)(count >> 8), (byte)count], added, added);

    /// <summary>
    /// An empty component, needed only because a listener is tied to an owner.
    /// </summary>
    private sealed class Page : Component;

    /// <summary>A closed screen must not answer any more, also when another's answer closes it.</summary>
    [Fact]
    public void AListenerEndsWithItsOwner()
    {
        using var world = Create();
        var first = new SceneObject("first").Add(new Page());
        var second = new SceneObject("second").Add(new Page());
        var heard = new List<string>();
        var events = PlayerEvents.Current;
        // The first listener destroys the owner of the second while the event is still being
        // handed round. The second must then miss this very event, not just the next one.
        events.On(
            first,
            (StonesChanged e) =>
            {
                heard.Add($"first {e.Count}");
                second.Owner.Destroy();
            }
        );
        events.On(second, (StonesChanged e) => heard.Add($"second {e.Count}"));
        events.Raise(new StonesChanged(1));
        first.Owner.Destroy();
        // By now both owners are gone, so this event is heard by nobody.
        events.Raise(new StonesChanged(2));
        Assert.Equal(["first 1"], heard);
    }

    [Fact]
    public void GrantsAreStoredAndShownOnce()
    {
        using var world = Create();
        var (data, items) = (world.Data, world.Root.ItemParameter);
        data.unit.AddUnit(11);
        // Twenty shards are rank 0 with 10 to go. The grant lifts them to 40, which crosses the 30
        // for rank 1.
        data.Item.UpdateCharacterShard(11, 20);
        data.Item.UpdateOtherItem(Category.SOUL, 5, 90);
        // The handlers come after the setup, so the list holds only what the grant itself raises.
        var got = new List<string>();
        PlayerEvents.Current.On((CharacterRankUpped up) => got.Add($"rank {up.Rank}"));
        PlayerEvents.Current.On((EnergyTankChanged tank) => got.Add($"tank {tank.Value}"));
        // Marks the shop as fetched; the assertion that it is due again would otherwise prove
        // nothing about the grant.
        data.UpdateApiRequest(new GetMedalShopItemListRequest().CmdId, 1);

        // One call mixes ordinary items with odd ones: category 999, which isn't declared, and
        // results without any line of what was added. Neither may throw or stop the others from
        // being stored.
        items.Grant(
            ItemParameter.TAG_STORY_REWARD,
            [
                new(0, new Item((short)Category.SHARD, 11, 30), [Insert(Category.SHARD, 11, 40, 20), Insert(Category.EXCHANGE, 1, 10, 10)]),
                new(0, new Item((short)Category.SOUL, 5, 5), [Insert(Category.SOUL, 5, 80, 5)]),
                new(0, new Item((short)Category.GENERAL, 1, 3), [Insert(Category.GENERAL, 1, 3, 3)]),
                new(0, new Item((short)Category.ENERGY_TANK, 0, 2), [Insert(Category.ENERGY_TANK, 0, 2, 2)]),
                // Told in another order than they were given.
                new(0, new Item((short)Category.QUIB, 0, 20), [Insert(Category.QUIB, 0, 130, 20)]),
                new(0, new Item((short)Category.QUIB, 0, 10), [Insert(Category.QUIB, 0, 110, 10)]),
                new(0, new Item((short)Category.CREATE_UNIT, 12, 1), [Insert(Category.CREATE_UNIT, 12, 1, 1)]),
                new(0, new Item(999, 1, 1), [Insert((Category)999, 1, 1, 1)]),
                new(11001, new Item((short)Category.SOUL, 5, 5), []),
                new(11009, new Item((short)Category.SOUL, 5, 5), []),
                new(11001, new Item((short)Category.SOUL, 5, 5), []),
            ]
        );

        Assert.Equal(["rank 1", "tank 2"], got);
        // Soul 5 stays at 90 although its line says 80.
        Assert.Equal(
            (40, 10, 90),
            (data.Item.GetShard(11)!.count, data.Item.GetOtherItemNum(Category.EXCHANGE, 1), data.Item.GetOtherItemNum(Category.SOUL, 5))
        );
        // The total of 130 is told before the 110. The later, lower one must not undo it.
        Assert.Equal(130, data.Item.quib);
        Assert.NotNull(data.unit.GetUnit(12));
        Assert.True(data.isUpdateRequestTime(new GetMedalShopItemListRequest().CmdId));
        // The base of 500 from the settings, raised by the 3 of the general item.
        Assert.Equal(503, items.GetItemCountLimit(Category.EQUIPMENT, -1));

        var result = items.GetItemInsResult(ItemParameter.TAG_STORY_REWARD)!;
        // The old value is the new total less what was added: 40 - 20 = 20.
        Assert.Equal((20, 40), (result.resultCharacterList.Single().oldZpower, result.resultCharacterList[0].currentZpower));
        var add = items.GetItemInsAdd(ItemParameter.TAG_STORY_REWARD)!;
        // Thirty shards were given but only 20 stored. The other 10 became medals, and the display
        // tells all three facts: 30 given, 10 changed, 3 more places for equipment.
        Assert.Equal(
            (30, 10, 3),
            (add.addCharacterList.Single().addZpower, add.addCharacterList[0].changeMedalNum, add.equipCountLimitAdd)
        );
        // Two results with 11001 name the same soul, yet it is listed once.
        Assert.Equal(["Red soul"], add.overflowItemList.Select(item => item.itemName));
        Assert.Equal(["Medal"], add.sendItemList);
        Assert.DoesNotContain(add.addItemList, item => item.category is Category.GENERAL or Category.CREATE_UNIT);
        // The results are kept under their tag until they are reset; after that the tag has none.
        items.ResetItemInsList(ItemParameter.TAG_STORY_REWARD);
        Assert.Null(items.GetItemInsAdd(ItemParameter.TAG_STORY_REWARD));
    }

    [Fact]
    public void EveryNewRankIsToldAlsoTheFirst()
    {
        using var world = Create();
        var heard = new List<string>();
        PlayerEvents.Current.On((CharacterGot got) => heard.Add($"got {got.CharacterId}"));
        PlayerEvents.Current.On((CharacterRankUpped up) => heard.Add($"rank {up.Rank}"));
        // The fighter has no shards yet, so only its arrival is told.
        world.Data.unit.AddUnit(11);
        // Forty shards pass the marks for rank 0 and rank 1 in one go, and only the rank reached
        // is told.
        world.Data.Item.UpdateCharacterShard(11, 40);
        Assert.Equal(["got 11", "rank 1"], heard);
        // Seventy pass the 60 for rank 2 and add exactly one more event.
        world.Data.Item.UpdateCharacterShard(11, 70);
        Assert.Equal(3, heard.Count);
    }

    [Fact]
    public void MedalsOfAFormerPeriodDoNotCount()
    {
        using var world = Create();
        // No server time has been told yet, and the count is returned as stored.
        world.Data.Item.UpdateOtherItem(Category.EXCHANGE, 2, 7);
        Assert.Equal(7, world.Data.Item.GetOtherItemNum(Category.EXCHANGE, 2));
        // The period begins on 1 May at 15:00 UTC.
        world.Data.UpdateApiRequest(new GetUserItemAndPointRequest().CmdId, TimeFunction.ToUnixTime(PlayerWorld.Noon));
        Assert.Equal(0, world.Data.Item.GetOtherItemNum(Category.EXCHANGE, 2));
        world.Data.UpdateApiRequest(new GetUserItemAndPointRequest().CmdId, TimeFunction.ToUnixTime(PlayerWorld.Noon.AddHours(3)));
        // The 7 was hidden and not erased. The period is checked on reading, against the last
        // server time, so the count is back once the period has begun.
        Assert.Equal(7, world.Data.Item.GetOtherItemNum(Category.EXCHANGE, 2));
    }

    [Fact]
    public void StoriesThatShardsOpenAreFetchedAgain()
    {
        using var world = Create();
        var (story, items) = (world.Data.Story, world.Root.ItemParameter);
        world.Data.Login.UpdateLastResponseReceiveTime(TimeFunction.ToUnixTime(PlayerWorld.Noon));
        // The story opens for fighter 11 at 30 shards.
        world.Master.story_event_open_trigger.data.Add(
            new()
            {
                condition_id = 0,
                condition_param1 = 11,
                condition_param2 = 30,
            }
        );
        // The steps build on each other, since a count is compared with the one before. Stories
        // are asked for again only when the mark of 30 is crossed, upwards (29 to 30) or downwards
        // (30 to 29). Moving from 30 to 31 and back changes nothing.
        foreach (var (count, isAsked) in new[] { (29, false), (30, true), (31, false), (30, false), (29, true) })
        {
            // Counts as a fresh fetch and clears the request of the previous round.
            story.AddStoryInfo(StoryType.Event, [new StoryInfo()]);
            items.UpdateItem(Category.SHARD, 11, count);
            Assert.Equal(isAsked, story.isStoryInfoRequest(StoryType.Event));
            // Until then, an earlier stage can be played again.
            Assert.NotEmpty(story.GetStoryInfoList(StoryType.Event));
        }
    }

    /// <summary>
    /// The limit comes from a different place in each case: the shards of the highest rank, the
    /// item's own row, and for the hair a fixed 1, as Create adds no row for it.
    /// </summary>
    [Theory]
    [InlineData(Category.SHARD, 11, 60)]
    [InlineData(Category.SOUL, 5, 100)]
    [InlineData(Category.AVATAR_HAIR, 1, 1)]
    public void EachCategoryHasItsLimit(Category type, int id, int limit)
    {
        using var world = Create();
        var items = world.Root.ItemParameter;
        Assert.Equal(limit, items.GetItemCountLimit(type, id));
        // Having exactly the limit already counts as over: with a limit of 60, 59 is false and 60
        // is true.
        Assert.Equal((false, true), (items.isItemCountOver(type, id, limit - 1), items.isItemCountOver(type, id, limit)));
    }

    [Fact]
    public void EveryCategoryIsDeclared()
    {
        using var world = Create();
        var items = world.Root.ItemParameter;
        // Only an ArgumentException fails the test. Id 0 has no master row in many categories, and
        // the KeyNotFoundException that this may cause isn't an ArgumentException and is let
        // through.
        foreach (var type in Enum.GetValues<Category>())
            Assert.False(Record.Exception(() => items.GetItemName(type, 0)) is ArgumentException, $"ItemCategoryInfo lacks {type}.");
        // With an id the item's own name is returned, without one the name of the category, and an
        // empty text where there is none.
        Assert.Equal(
            ("Red soul", "Souls", ""),
            (items.GetItemName(Category.SOUL, 5), items.GetItemName(Category.SOUL), items.GetItemName(Category.GENERAL))
        );
        Assert.Throws<KeyNotFoundException>(() => items.GetItemName(Category.SOUL, 6));
    }

    /// <summary>
    /// The highest byte comes first, and no bytes at all mean 0. Four bytes are read with their
    /// sign, so four times 255 is -1 and not 4294967295. Eight bytes hold larger counts: a 1 in the
    /// fourth of them is 2 to the power of 32.
    /// </summary>
    [Theory]
    [InlineData(0L)]
    [InlineData(256L, 0, 0, 1, 0)]
    [InlineData(-1L, 255, 255, 255, 255)]
    [InlineData(4294967296L, 0, 0, 0, 1, 0, 0, 0, 0)]
    public void CountsTravelAsBytes(long count, params int[] bytes) =>
        Assert.Equal(count, ItemParameter.GetItemNum([.. bytes.Select(b => (byte)b)]));

    [Fact]
    public void RewardListsAreMergedAndSorted()
    {
        List<ItemParamData> list =
        [
            new(Category.QUIB, 0, 9),
            new(Category.SOUL, 3, 5),
            new(Category.SHARD, 9, 1),
            new(Category.STONE, 0, 1),
            new(Category.SOUL, 1, 1),
            new(Category.SOUL, 3, -1),
        ];
        // Equal items are added up within the list itself, negative counts included: soul 3 has 5
        // and -1, which leaves 4. Merging goes first here, and sorting then orders by category
        // and, within one, by id.
        ItemParamFunction.SummarizeSameItem(list);
        ItemParamFunction.SortRewardListByCategory(list);
        Assert.Equal(
            [(Category.STONE, 0, 1), (Category.SHARD, 9, 1), (Category.SOUL, 1, 1), (Category.SOUL, 3, 4), (Category.QUIB, 0, 9)],
            list.Select(item => (item.ItemType, item.ItemId, item.Count))
        );
    }

    /// <summary>
    /// A slot is worth at most 33.3, scaled by the sum of its values over the sum of the best ones.
    /// In the first case that is (30 + 10) / (60 + 40) = 0.4, so 13.3. In the second the value 40
    /// is the worst of its range from 10 to 40 and counts as 10: 70 / 100 gives 23.3. Values of -1
    /// add nothing.
    /// </summary>
    [Theory]
    // The values of two effects, the best ones, and the group of the second effect: of group 11 less is better.
    [InlineData(30, 10, 60, 40, 2, 13.3, 1)]
    [InlineData(60, 40, 60, 40, 11, 23.3, 2)]
    [InlineData(60, 40, 60, 40, 2, 33.3, 3)]
    [InlineData(-1, -1, 60, 40, 2, 0, 0)]
    public void EquipmentIsWorthWhatItsAbilitiesReach(
        short first,
        short second,
        short firstMax,
        short secondMax,
        short secondGroup,
        double score,
        int rank
    )
    {
        using var world = Create();
        var master = world.Master;
        // Only the first slot has a table. The -1 in the others leaves them out of the score.
        master.item_equipment.data.Add(
            new item_equipment.Data(1)
            {
                slot1_ability_table_id = 1,
                slot2_ability_table_id = -1,
                slot3_ability_table_id = -1,
            }
        );
        master.equipment_ability_table.data.Add(
            new equipment_ability_table.Data(1)
            {
                table =
                [
                    new()
                    {
                        // Has to equal the Slot1AbilityId of the piece below and the id of the
                        // ability row, which tie the values to their best ones and to their
                        // effects.
                        equipment_ability_id = 8,
                        equipment_effect1_param_max = firstMax,
                        equipment_effect2_param_min = 10,
                        equipment_effect2_param_max = secondMax,
                    },
                ],
            }
        );
        master.ability_master.data.Add(
            new ability_master.Data(8)
            {
                ability_effect1_id = 1,
                ability_effect2_id = 2,
                ability_effect3_id = -1,
                ability_effect4_id = -1,
                ability_effect5_id = -1,
            }
        );
        master.ability_effect_master.data.AddRange([
            new ability_effect_master.Data(1) { group = 2 },
            new ability_effect_master.Data(2) { group = secondGroup },
        ]);
        // The bounds are in tenths of a point: 13.3 is compared as 133 and falls between 100 and
        // 200, which is rank 1.
        for (var i = 0; i < 4; i++)
            master.equipment_rank.data.Add(new equipment_rank.Data(i) { score_min = i * 100, score_max = i * 100 + 100 });
        var item = new UserData.OwnItemInfo.EquipItem(
            new EquipmentInfo
            {
                EquipmentInsId = 1,
                EquipmentId = 1,
                Slot1AbilityId = 8,
                Slot1Effect1Param = first,
                Slot1Effect2Param = second,
                Slot2AbilityId = -1,
                Slot3AbilityId = -1,
            }
        );
        // The score is compared exactly, so it has to be rounded to one decimal already.
        Assert.Equal((score, rank), (item.score, item.rank));
    }
}
