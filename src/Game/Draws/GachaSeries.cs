/*
 * Turns the rows that the server sends for its draws into one record per draw, and answers from
 * master data what a page has to show of it. Of groups the rows by series, drops hidden series and
 * those without a master row, and sorts the rest. The properties are worked out again at each
 * reading, so the end of a draw follows the clock and the keys that the player holds. The info
 * with the lowest pack id speaks for the whole draw: its end, its line-up and its unlock status
 * are used. LockIn turns the opening condition into words, and null means that the draw isn't
 * locked.
 */
using Vortan.Api;
using Vortan.Rules.Draws;

namespace Vortan.Game.Draws;

/// <summary>Why a draw is locked: a short line for the page, a sentence for the notice, and the fighter or thing it needs.</summary>
public sealed record DrawLock(string Short, string Sentence, ItemCategory.Type? Type = null, int Id = 0);

/// <summary>One draw with all ways to make it, as the server offers them now.</summary>
public sealed record GachaSeries(gasha_series.Data Row, IReadOnlyList<GashaInfo> Infos)
{
    /// <summary>
    /// Of sorts the infos by pack id before it cuts them to this number, so a fourth pack is left
    /// out of the sale check and the line-up too.
    /// </summary>
    public const int MostPacks = 3;
    private const int FeaturedPart = 2;

    public int Id => Row.gasha_series_id;
    public bool HasSteps => Row.stepup_gasha_flag == 1;
    public bool IsPlenty => GachaFunction.IsPlentyGasha(Id);

    /// <summary>
    /// One pack on sale is enough. Packs without a master row don't count.
    /// </summary>
    public bool IsOnSale =>
        Infos.Any(info => Master.gasha_pack.GetData(info.GashaPackId) is { } pack && DrawTerms.IsOnSale(pack, HasSteps));

    /// <summary>The first pack, whose banner, end and featured fighters stand for the draw.</summary>
    public GashaInfo Main => Infos[0];
    public gasha_pack.Data? MainPack => Master.gasha_pack.GetData(Main.GashaPackId);
    public long End
    {
        get
        {
            // The key counts only while it still runs. With a draw that ends at 200 and a key that
            // ends at 150, the end is 150 at time 100, but 200 again at time 160.
            var end = Main.StartDashFlag == 1 ? Main.StartDashLimit : Main.EndDate;
            // A draw opened by a key item closes with it.
            return Key is { } key && TimeFunction.NowUnixTime < key.EndDate && key.EndDate < end ? key.EndDate : end;
        }
    }

    private gasha_open_trigger.Data? Condition =>
        Master.gasha_open_trigger.Rows(static row => row.gasha_series_id, Id) is [var first, ..] ? first : null;
    private bool NeedsKey =>
        Condition
            is {
                condition_id: (short)GachaFunction.GachaOpenTriggerType.ItemCount,
                condition_param1: (int)ItemCategory.Type.CONTENTS_TRIGGER_KEY
            };
    /// <summary>
    /// Null while the draw is still locked, even if it needs a key. The condition can't be null at
    /// the search, because NeedsKey has matched it by then.
    /// </summary>
    private UserUnlockItem? Key =>
        !NeedsKey || Infos[0].UnlockStatus != (byte)TypeInfoUnlockStatus.Unlocked
            ? null
            : Player.Item.UnlockItems.Find(item => item.ItemId == Condition!.condition_param2);

    /// <summary>Hours that the label of a limited draw shows; 0 without a label.</summary>
    public int LimitedHours
    {
        get
        {
            const int Hours = 1024,
                NoLimit = -1;
            // Other labels don't count hours, so they give 0 like a draw without a condition.
            if (Condition is not { label_flag: 1, label_title_id: Hours } condition)
                return 0;
            if (!NeedsKey)
                return HoursBetween(Row.begin_date, Row.end_date);
            // A key with its own running time gives that number. With -1 the hours come from the
            // key's begin and end dates, and a key without a master row gives 0.
            return Master.item_open_trigger.GetData(condition.condition_param2) is not { } key ? 0
                : key.limit_time != NoLimit ? key.limit_time
                : HoursBetween(key.begin_date, key.end_date);

            // Part hours are cut off: 36.5 hours give 36. An end before the begin gives 0 instead
            // of a negative number.
            static int HoursBetween(string begin, string end) =>
                (int)Math.Max(0, (TimeFunction.GetUnixDateDateTime(end, true) - TimeFunction.GetUnixDateDateTime(begin, true)).TotalHours);
        }
    }

    /// <summary>
    /// Only the first table of the main pack is read, so that items of its other tables don't
    /// appear among the featured fighters.
    /// </summary>
    public IEnumerable<gasha_table_item.Data> Items =>
        Master
            .gasha_table.Rows(static row => row.gasha_pack_id, Main.GashaPackId)
            .Take(1)
            .SelectMany(static table => Master.gasha_table_item.Rows(table.gasha_table_id));
    /// <summary>
    /// An item can stand in the table several times with different numbers. Each id is kept once,
    /// in table order.
    /// </summary>
    public IReadOnlyList<gasha_table_item.Data> Featured =>
        [.. Items.Where(static item => item.featured_flag is 1 or FeaturedPart).DistinctBy(static item => item.item_id)];

    /// <summary>Sorted by display order, begin date and id. Hidden draws have no page, and the tabs don't count them.</summary>
    public static List<GachaSeries> Of(IEnumerable<GashaInfo> infos, bool isTutorial) =>
        [
            .. infos
                .Where(info => info.GashaSeriesId == GachaFunction.TutorialSeries || !isTutorial)
                .GroupBy(static info => info.GashaSeriesId)
                .Select(static group =>
                    (
                        Row: Master.gasha_series.GetData(group.Key),
                        Infos: group.OrderBy(static info => info.GashaPackId).Take(MostPacks).ToArray()
                    )
                )
                .Where(static series => series.Row != null)
                .Where(static series => series.Infos[0].UnlockStatus != (byte)TypeInfoUnlockStatus.Hidden)
                .Select(static series => new GachaSeries(series.Row!, series.Infos))
                .OrderByDescending(static series => series.Row.display_order)
                .ThenByDescending(static series => series.Infos[0].BeginDate)
                .ThenByDescending(static series => series.Id),
        ];

    public DrawLock? LockIn(World world)
    {
        if (Infos[0].UnlockStatus != (byte)TypeInfoUnlockStatus.Locked)
            return null;
        // A condition of a type that isn't handled here leaves the switch and goes on to the
        // checks below, so a locked draw gets some words in any case.
        if (Condition is { } key)
            switch ((GachaFunction.GachaOpenTriggerType)key.condition_id)
            {
                case GachaFunction.GachaOpenTriggerType.CharacterShardCount:
                    return Fighter(key.condition_param1, Texts.Gas.OpensWithFighter, Texts.Gas.OpensWithFighterSentence);
                case GachaFunction.GachaOpenTriggerType.ItemCount:
                    var type = (ItemCategory.Type)key.condition_param1;
                    var name = Things.GetItemName(type, key.condition_param2);
                    return new(
                        Text(Texts.Gas.OpensWith, name, key.condition_param3),
                        Text(Texts.Gas.OpensWithSentence, name, key.condition_param3),
                        type,
                        key.condition_param2
                    );
                case GachaFunction.GachaOpenTriggerType.ClearedStory:
                    // A stage without a number gives an empty title; the lock itself stays.
                    var title = StoryFunction.Mine.GetNumber(key.condition_param1) is { } number
                        ? StoryFunction.Mine.GetStoryTitle(number)
                        : "";
                    return new(Text(Texts.Gas.OpensAfterStage, title), Text(Texts.Gas.OpensAfterStageSentence, title));
            }
        if (GachaFunction.GetPlentyGacha(Id) is > 0 and var fighter)
            return Fighter(fighter, Texts.Gas.OpensWithSevenStars, Texts.Gas.OpensWithSevenStars);
        return new(Words.Of(world, Texts.Gas.DrawIsLocked), Words.Of(world, Texts.Gas.DrawIsLocked));

        string Text(TextId text, params object[] values) => Words.Of(world, text, values);

        // The lock carries the shard type and the fighter's id, by which the page knows to show a
        // face instead of an item.
        DrawLock Fighter(int id, TextId shortText, TextId sentence)
        {
            var (name, number) = (
                Words.Of(world, Kind.CHARACTER_NAME, id),
                Master.character_property_master.GetData(id)?.character_card_number ?? ""
            );
            return new(Text(shortText, name, number), Text(sentence, name, number), ItemCategory.Type.SHARD, id);
        }
    }
}
