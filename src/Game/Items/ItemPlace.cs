/*
 * Finds where an item can be got and leads the player there. Rows of item_get_correlation that
 * match the item and the present time become places through StageAt or StallAt, which return null
 * for what cannot be shown. Of picks a few, All gives the whole list, and both rely on the story
 * data that Load fetches. Nothing opens until Go runs Visit or VisitStall, which check again,
 * since the state may have changed since the list was made. WayBack then tells the opened page
 * where to return.
 */
using Vortan.Game.Growth;
using Vortan.Game.Home;
using Vortan.Game.Shop;
using Vortan.Game.Stories;
using Vortan.Game.Tandem;
using Category = Vortan.Rules.Master.ItemCategory.Type;
using Unlock = Vortan.Data.Player.UserData.TutorialData.UNLOCK_TYPE;

namespace Vortan.Game.Items;

/// <summary>A source of an item, and the way there. The way checks first whether the player can go, and says why not.</summary>
public sealed record ItemPlace(string Name, string Detail, Action<SceneRoot> Go)
{
    /// <summary>
    /// The first three are values of a row's mode, and Always is a value of its dates. Rows with a
    /// further mode get no place, as StageAt returns null for them.
    /// </summary>
    private const string Stage = "0",
        Tandem = "3",
        Stall = "4",
        Always = "-1";
    /// <summary>
    /// Counted for stages and stalls apart, so Of gives at most four places. It is applied after
    /// the nulls are dropped, so a row that cannot be shown takes no room from the next.
    /// </summary>
    private const int MostOfKind = 2;

    /// <summary>What the places depend on. Ask for it before they are shown.</summary>
    public static IEnumerator Load(SceneRoot root)
    {
        // One list after the other, as both main stories and events can be sources.
        yield return root.DownloadStoryInfoList(StoryType.Main, isMaintenanceSkip: true);
        yield return root.DownloadStoryInfoList(StoryType.Event, isMaintenanceSkip: true);
    }

    /// <summary>The two best stages that the player can play now, and the two stalls that close first.</summary>
    public static List<ItemPlace> Of(World world, Category type, int id) =>
        [
            .. RowsOf(type, id)
                .Where(static row => row.mode != Stall)
                .OrderByDescending(static row => row.advice_rate)
                .ThenByDescending(static row => row.story_id)
                .DistinctBy(static row => row.story_id)
                .Where(CanPlay)
                .Select(row => StageAt(world, row))
                .OfType<ItemPlace>()
                .Take(MostOfKind),
            .. StallsOf(type, id).Select(row => StallAt(world, row)).OfType<ItemPlace>().Take(MostOfKind),
        ];

    /// <summary>Every source, also those that are closed for the player. A stage may give the thing in several ways.</summary>
    public static IEnumerable<ItemPlace> All(World world, Category type, int id) =>
        RowsOf(type, id)
            .Where(static row => row.mode != Stall)
            .GroupBy(static row => row.story_id)
            .OrderByDescending(static ways => ways.Sum(static row => row.advice_rate))
            .ThenBy(static ways => ways.Key)
            .Select(static ways => ways.First())
            .Select(row => StageAt(world, row))
            .Concat(StallsOf(type, id).Select(row => StallAt(world, row)))
            .OfType<ItemPlace>();

    /// <summary>
    /// Runs through the whole table each time it is enumerated, and compares the dates with the
    /// time at that moment.
    /// </summary>
    private static IEnumerable<item_get_correlation.Data> RowsOf(Category type, int id) =>
        Master.item_get_correlation.data.Where(row => row.item_category == (int)type && row.item_id == id && IsInTime(row));

    /// <summary>
    /// In rows of this mode story_id is the number of a medal group. Sorting comes before
    /// DistinctBy, so of several rows for one stall the first in this order stays. The dates are
    /// compared as text, not parsed.
    /// </summary>
    private static IEnumerable<item_get_correlation.Data> StallsOf(Category type, int id) =>
        RowsOf(type, id)
            .Where(static row => row.mode == Stall)
            .OrderBy(static row => row.end_date, StringComparer.Ordinal)
            .ThenByDescending(static row => row.story_id)
            .DistinctBy(static row => row.story_id);

    /// <summary>
    /// Always is tested first, so that it is not read as a date. Otherwise the beginning belongs to
    /// the period and the end does not: a row that ends at noon is gone at noon.
    /// </summary>
    private static bool IsInTime(item_get_correlation.Data row) =>
        row.begin_date == Always
        || row.end_date == Always
        || TimeFunction.GetUnixDateDateTime(row.begin_date, true) <= TimeFunction.NowDateTime
            && TimeFunction.NowDateTime < TimeFunction.GetUnixDateDateTime(row.end_date, true);

    /// <summary>
    /// Tandem rows need a running session, and then either nothing left to open for a raid or the
    /// finished tutorial for the other types. Any other row is looked up as a story stage, so
    /// stalls must be filtered out before.
    /// </summary>
    private static bool CanPlay(item_get_correlation.Data row) =>
        row.mode == Tandem
            ? DopUserData.Rounds.IsInSession(row.story_id)
                && (
                    DopUserData.Rounds.GetDopTypeByDopId(row.story_id) == DopType.Raid
                        ? RoomWays.WhatOpens(row.story_id) == null
                        : DopMenuTutorial.IsTutorialDone(DopType.Normal)
                )
            : StoryFunction.Mine.GetStartType(row.story_id) == StoryFunction.StartType.Open;

    /// <summary>
    /// Null drops the row from the lists: a tandem level that is not known, a mode other than stage
    /// or tandem, or a story without a number or a master row. Visit later opens the master row
    /// without a check and depends on this one.
    /// </summary>
    private static ItemPlace? StageAt(World world, item_get_correlation.Data row)
    {
        var (stories, id) = (StoryFunction.Mine, row.story_id);
        if (row.mode == Tandem)
            return DopUserData.Rounds.LevelOf(id) is { } level
                ? new(DopUserData.TitleOf(world, level), TandemDetail(world, id), root => root.Run(Visit(root, row)))
                : null;
        if (row.mode != Stage || stories.GetNumber(id) is not { } number || Master.story_master.GetData(id) == null)
            return null;
        // A postcard event can be entered only with the postcard before it begins.
        if (new QRCodeStoryFunction(stories).IsActivePreRelease(id))
            return null;
        return new(
            stories.GetHeading(number),
            number.storyType == StoryType.Event
                ? $"{stories.GetPartTitleName(number)}   {stories.GetStoryEventSubName(number)}"
                : Words.Of(
                    world,
                    Texts.Cha.EpisodeAndDifficulty,
                    number.partId,
                    number.chapterId,
                    number.episodeId,
                    stories.GetDifficultyName(number.difficulty)
                ),
            root => root.Run(Visit(root, row))
        );
    }

    /// <summary>Giants belong to a stage of an event.</summary>
    private static string TandemDetail(World world, int dopId) =>
        DopUserData.Rounds.RaidStageOf(dopId) is { } giant && StoryFunction.Mine.GetNumber(giant.story_master_id) is { } number
            ? StoryFunction.Mine.GetStoryEventSubName(number)
            : Words.Of(world, Texts.Dop.Tandem);

    /// <summary>
    /// Missing lessons come first, then any other refusal. When CanPlay is false but WhyNot has no
    /// reason, the page opens all the same and explains itself.
    /// </summary>
    private static IEnumerator Visit(SceneRoot root, item_get_correlation.Data row)
    {
        if (row.mode == Tandem && !DopMenuTutorial.IsTutorialDone(DopUserData.Rounds.GetDopTypeByDopId(row.story_id)))
            yield return root.Notice(Texts.Dop.LessonsFirst);
        else if (!CanPlay(row) && WhyNot(root, row) is { } refusal)
            yield return root.Notice(refusal);
        else if (row.mode == Tandem)
        {
            // Taken before Open, while the boards can still be found among the piled scenes.
            var setWayBack = WayBack(root);
            root.Open<DopBattleDetail>(page =>
            {
                page.Setting(row.story_id);
                setWayBack(page);
            });
        }
        else
            root.OpenStage(Master.story_master.GetData(row.story_id)!, WayBack(root));
    }

    /// <summary>Sets the way back of a place: to the boards whose price led there, else to its opener, else home.</summary>
    private static Action<SceneBase> WayBack(SceneRoot root)
    {
        // Boards may lie over a fighter's page, and close now.
        var boards = root.Piled.OfType<SoulBoostBoardScene>().FirstOrDefault()?.BackHere;
        // The boards were looked up when WayBack was called, but the opener is read only when the
        // new page is set up.
        return page => page.backSceneInfo = boards ?? root.Opener ?? BackSceneInfo.Home;
    }

    /// <summary>Null for a stage whose own tries are used up: its page says so.</summary>
    private static string? WhyNot(SceneRoot root, item_get_correlation.Data row)
    {
        // Called when CanPlay has said no. The checks go from the general to the particular: a
        // closed event mode, then the period, then what is special to tandem or story stages. The
        // first that applies gives the words.
        var (world, stories, id) = (root.World, StoryFunction.Mine, row.story_id);
        // A giant is judged by the period of its event stage. Other tandem fights have no such
        // stage, so this is null and the check of the period is skipped.
        var stage = row.mode == Tandem ? DopUserData.Rounds.RaidStageOf(id)?.story_master_id : id;
        if (
            row.mode != Tandem
            && stories.GetNumber(id) is { storyType: StoryType.Event } episode
            && stories.GetEventStoryData(episode.partId) is { } tale
            && stories.GetClosedEventMode(tale.story_event_tab_group_id) is { } mode
        )
            return root.WhatOpens((Unlock)mode);
        if (stage is { } known && stories.GetNumber(known) is { } place && !stories.PeriodOf(place).Contains(stories.Now))
            return Words.Of(world, Texts.Str.ClosedNow);
        // If nothing is left to open, the fight itself is taken to be over.
        if (row.mode == Tandem)
            return RoomWays.WhatOpens(id) ?? Words.Of(world, Texts.Dop.Over);
        // A used-up limit of the episode itself gives null, while one shared by a group gives
        // words, which stop the visit. A stage without a number fails the guard and falls to the
        // last arm.
        return stories.GetStartType(id) switch
        {
            StoryFunction.StartType.TooEarly => root.WhatOpens(Unlock.ARCHIVE),
            StoryFunction.StartType.OtherBranch => Words.Of(world, Texts.Str.OtherWay),
            StoryFunction.StartType.NotPlayable when stories.GetNumber(id) is { } number => stories.GetPlayableType(number) switch
            {
                StoryFunction.PlayableType.OverTodayEpisode or StoryFunction.PlayableType.OverTotalEpisode => null,
                StoryFunction.PlayableType.OverTodayGroup => Words.Of(world, Texts.Com.PlayedEnoughToday),
                StoryFunction.PlayableType.OverTotalGroup => Words.Of(world, Texts.Com.PlayedAsOftenAsPossible),
                _ => StoryWords.WhatOpens(stories, id),
            },
            _ => StoryWords.WhatOpens(stories, id),
        };
    }

    /// <summary>
    /// A group missing from the master data gives no place.
    /// </summary>
    private static ItemPlace? StallAt(World world, item_get_correlation.Data row) =>
        Master.medal_group_master.GetData(row.story_id) == null
            ? null
            : new(
                Words.Of(world, Kind.MEDAL_GROUP_NAME, row.story_id),
                Words.Of(world, Texts.Com.PinStall),
                root => root.Run(VisitStall(root, row))
            );

    /// <summary>
    /// The stock is asked for anew on each visit, since what is left there decides between a notice
    /// and the shop.
    /// </summary>
    private static IEnumerator VisitStall(SceneRoot root, item_get_correlation.Data row)
    {
        yield return Server.GetMedalShopItemList();
        // Keeps the offers of this very item at this very stall. An offer without a master row
        // fails the comparison with the group, so the row is not null in the last step. A missing
        // list counts as empty.
        ExchangeOffer[] offers =
        [
            .. (Player.Exchange.ShopInfo?.MedalShopItemList ?? [])
                .Where(info => (info.ItemType, info.ItemId) == (row.item_category, row.item_id))
                .Select(static info => (Info: info, Row: Master.medal_shop_master.GetData(info.MedalShopItemId)))
                .Where(offer => offer.Row?.medal_group_id == row.story_id)
                .Select(static offer => new ExchangeOffer(offer.Info, offer.Row!)),
        ];
        // Must come before the test for sold-out offers, because TrueForAll is also true for an
        // empty array. If one offer has 0 left and another 3, the shop opens.
        if (offers.Length == 0)
            yield return root.Notice(Texts.Cha.NotAtThisStall);
        else if (Array.TrueForAll(offers, static offer => offer.Left == 0))
            yield return root.Notice(Texts.Cha.SoldOutAtStall);
        else
        {
            var setWayBack = WayBack(root);
            root.Open<ExchangeShop>(shop =>
            {
                shop.Setting(row.story_id);
                setWayBack(shop);
            });
        }
    }
}
