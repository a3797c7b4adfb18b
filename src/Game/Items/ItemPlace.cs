using System.Globalization;
using Vortan.Game.Equipment;
using Vortan.Game.Missions;
using Vortan.Game.Shop;
using Vortan.Game.Stories;
using Vortan.Game.Tandem;
using Vortan.Net;
using Category = Vortan.Data.Master.ItemCategory.Type;

namespace Vortan.Game.Items;

/// <summary>A source of an item, and the way there.</summary>
public sealed record ItemPlace(string Name, string Detail, Action<SceneRoot> Go)
{
    /// <summary>Still locked: <see cref="Detail"/> tells why.</summary>
    public bool IsLocked { get; init; }

    private const string Stage = "0",
        Stall = "4",
        Always = "-1";
    private const int MostOfKind = 2;

    private static OriginalMasterData Master => DataBaseRoot.Original;

    /// <summary>What the places depend on. Ask for it before they are shown.</summary>
    public static IEnumerator Load(SceneRoot root)
    {
        yield return root.DownloadStoryInfoList(StoryType.Main, isMaintenanceSkip: true);
        yield return root.DownloadStoryInfoList(StoryType.Event, isMaintenanceSkip: true);
        yield return ClientRequest.Instance.GetMedalShopItemList();
    }

    /// <summary>The workshop for what is made there, the best two stages that the player can play, the two stalls that close first, and a mission.</summary>
    public static List<ItemPlace> Of(World world, Category type, int id)
    {
        var missions = MissionsFor(world, type, id);
        if (type == Category.STONE)
            return
            [
                .. missions,
                new(Words.Of(world, Texts.Com.Shop), Words.Of(world, Texts.Shp.ForPocketMoney), static root => root.Open<Shop.Shop>()),
            ];
        var rows = Master
            .item_get_correlation.data.Where(row => row.item_category == (int)type && row.item_id == id && IsInTime(row))
            .ToArray();
        var stages = rows.Where(static row => row.mode == Stage)
            .OrderByDescending(static row => row.advice_rate)
            .ThenByDescending(static row => row.story_id)
            .DistinctBy(static row => row.story_id)
            .Select(row => StageAt(row.story_id));
        var stalls = rows.Where(static row => row.mode == Stall)
            .OrderBy(static row => row.end_date, StringComparer.Ordinal)
            .ThenByDescending(static row => row.story_id)
            .DistinctBy(static row => row.story_id)
            .Select(row => StallAt(world, row.story_id, type, id));
        var plans = Master
            .super_equipment_blueprint.data.Where(plan =>
                type == Category.EQUIPMENT && plan.super_equipment_item_id == id && plan.show_flag == 1 && plan.release_flag == 1
            )
            .Select(plan => new ItemPlace(
                Words.Of(world, Texts.Cha.Workshop),
                Words.Of(world, Texts.Cha.MadeFromPlans),
                root => root.Open<SyntheticEquipmentEdit>(edit => edit.Setting(plan))
            ));
        List<ItemPlace> open =
        [
            .. plans.Take(1),
            .. stages.OfType<ItemPlace>().Take(MostOfKind),
            .. stalls.OfType<ItemPlace>().Take(MostOfKind),
            .. missions,
        ];
        if (open.Count > 0)
            return open;
        // Still locked, but the player learns its source.
        var later = rows.Where(static row => row.mode == Stage)
            .OrderBy(static row => row.story_id)
            .Select(row => StageAt(row.story_id, StoryFunction.StartType.Locked, StoryFunction.StartType.TooEarly));
        var hidden = rows.Where(static row => row.mode == Stall).Select(row => WithoutPins(world, row.story_id));
        return [.. later.OfType<ItemPlace>().Concat(hidden).Take(1)];
    }

    /// <summary>The first mission that pays with it, on its own list: beginners' missions have the lowest numbers.</summary>
    private static IEnumerable<ItemPlace> MissionsFor(World world, Category type, int id) =>
        MissionManager
            .Instance.MissionInfoList.Where(mission =>
                !mission.IsLocked && mission.Rewards.Any(reward => reward.ItemType == type && reward.ItemId == id)
            )
            .OrderByDescending(static mission => mission.is_complete)
            .ThenBy(static mission => mission.MissionId)
            .Take(1)
            .Select(mission => new ItemPlace(
                Words.Of(world, Texts.Mis.Missions),
                MissionFunction.GetMissionDetail(world, mission.Mission),
                root => root.Open<MissionList>(list => list.Setting(mission.mission_type))
            ));

    private static bool IsInTime(item_get_correlation.Data row) =>
        row.begin_date == Always
        || row.end_date == Always
        || TimeFunction.GetUnixDateDateTime(row.begin_date, true) <= TimeFunction.NowDateTime
            && TimeFunction.NowDateTime < TimeFunction.GetUnixDateDateTime(row.end_date, true);

    private static ItemPlace? StageAt(int id) => StageAt(id, StoryFunction.StartType.Open);

    private static ItemPlace? StageAt(int id, params ReadOnlySpan<StoryFunction.StartType> wanted)
    {
        var stories = StoryFunction.Mine;
        if (
            stories.GetNumber(id) is not { } number
            // Only its postcard leads there.
            || new QRCodeStoryFunction(stories).IsActivePreRelease(id)
            || !wanted.Contains(IsOpenForTwo(id) ? StoryFunction.StartType.Open : stories.GetStartType(id))
            || Master.story_master.GetData(id) is not { } stage
        )
            return null;
        var part = number.storyType == StoryType.Event ? stories.GetPartTitleName(number) : $"{number.chapterId}-{number.episodeId}";
        var (title, place) = (stories.GetEpisodeTitleName(number), $"{part}   {stories.GetDifficultyName(number.difficulty)}");
        if (wanted[0] == StoryFunction.StartType.Open)
            return new(title, place, root => root.OpenStage(stage, isVisit: true));
        var condition = StoryWords.WhatOpens(stories, id);
        return new($"{title}   {place}", condition, root => root.Run(root.Notice(condition))) { IsLocked = true };
    }

    /// <summary>Tandem stages aren't in any list of stories.</summary>
    private static bool IsOpenForTwo(int id) =>
        DopUserData.Rounds.IsInSession(id)
        && DopUserData.Rounds.GetDopTypeByDopId(id) == DopType.Normal
        && UserDataRoot.Instance.UserData.Tutorial.isGameModeUnlockClear(UserData.TutorialData.UNLOCK_TYPE.DOP);

    /// <summary>A stall shows items for pins that the player knows. Until then, the source of the pins is listed.</summary>
    private static ItemPlace WithoutPins(World world, int stall)
    {
        if (ClosedEvents(stall) is { } mode)
            return new(
                Words.Of(world, Texts.GameModeName.Events),
                Words.Of(world, Texts.Exc.PinsComeFromHere, SceneRoot.Instance.WhatOpens(mode)),
                root => root.Run(root.OpenUnlockDialog(mode))
            )
            {
                IsLocked = true,
            };
        var spares = Words.Of(world, Texts.Exc.ForSparePins);
        return new(Words.Of(world, Texts.Com.PinStall), spares, root => root.Run(root.Notice(spares))) { IsLocked = true };
    }

    /// <summary>The events whose pins a stall takes, while they are closed.</summary>
    private static UserData.TutorialData.UNLOCK_TYPE? ClosedEvents(int stall)
    {
        var stories = StoryFunction.Mine;
        var kind = stories.GetEventStoryData(stall)?.story_event_tab_group_id ?? (int)EventCategory.Bonus;
        return (UserData.TutorialData.UNLOCK_TYPE?)stories.GetClosedEventMode(kind);
    }

    /// <summary>Leaves out stalls that have sold out, or whose pins can't be won yet.</summary>
    private static ItemPlace? StallAt(World world, int id, Category type, int item) =>
        Master.medal_group_master.GetData(id) == null
        || ExchangeOffer.Of(id).Find(offer => (offer.Goods.ItemType, offer.Goods.ItemId) == (type, item)) is not { } offer
        || !offer.IsAffordable && ClosedEvents(id) != null
            ? null
            : new(
                Words.Of(world, Texts.Com.PinStall),
                StoryWords.Line(Words.Of(world, Kind.MEDAL_GROUP_NAME, id), offer.PriceWords(world)),
                root => root.Open<ExchangeShop>(shop => shop.Setting(id, (type, item)))
            );
}
