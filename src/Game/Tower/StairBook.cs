/*
 * Shows a stair under three tabs: opponents and tasks by landing, split into pages, and rewards in
 * one list. Make builds the tabs, the list and the folds, and Show decides which of them is seen
 * and fills it. Show must be called again after a change of stair or tab, while a change of page
 * calls it by itself. The rows are built as Line records first, and Fill then draws each of them
 * into a reused cell.
 */
using Vortan.Battle.Setting;
using Vortan.Engine.Animation;

namespace Vortan.Game.Tower;

/// <summary>All there is to know about a stair: who waits on its landings, what each of them counts, and what its points bring.</summary>
public sealed class StairBook
{
    /// <summary>
    /// The order must match the captions given to the tabs in Make and the places in pages, because
    /// the tab's index is cast to this type and back.
    /// </summary>
    private enum Tab
    {
        Foes,
        Tasks,
        Rewards,
    }

    private const int MostIcons = 6,
        PageSize = 30,
        Height = 204,
        Icon = 104;

    private const string On = "TotalBattleIconList_On",
        Off = "TotalBattleIconList_Off";

    /// <param name="Hint">The landing about which there is more to know, or -1.</param>
    private sealed record Line(string Title, string Words, bool IsDone = false, bool IsNext = false, int Hint = -1)
    {
        /// <summary>
        /// Zero means that the row gets no badge.
        /// </summary>
        public int Rank { get; init; }
        public total_battle_character.Data[] Foes { get; init; } = [];
        public ItemParamData[] Things { get; init; } = [];
    }

    public required TabButtonGroup tabs { get; init; }

    /// <summary>Below the lists of a stair with more landings than one page holds.</summary>
    public required TabButtonGroup underTabButton { get; init; }
    private AnimationContller underTabAnimator = null!;
    private ThingList<Line> list = null!;

    /// <summary>The tasks of each landing.</summary>
    private FoldList folds = null!;

    /// <summary>What a page puts below each other. Arranges them again after <see cref="Show"/>.</summary>
    public Element[] Parts => [tabs, list, folds, underTabButton];

    /// <summary>
    /// No stair has been shown yet. Show compares with this to start another stair on its first
    /// pages, while the same stair keeps the pages that were open.
    /// </summary>
    private int stair = -1;

    /// <summary>Of opponents and of tasks, from 0. Rewards have a single one.</summary>
    private readonly int[] pages = [0, 0, 0];

    public static StairBook Make(UiKit ui)
    {
        var tabs = ui.TabGroup(1024, 88, Texts.Total.Landings, Texts.Str.TaskTab, Texts.Total.Rewards);
        // The page tabs are built once, so there must be enough for the stair with the most
        // landings. Without a database the count is 0, and the Max below still makes one tab.
        var most = DataBaseRoot.IsExist
            ? Master.total_battle_layer.data.GroupBy(static landing => landing.total_battle_level_id).Max(static stair => stair.Count())
            : 0;
        var under = ui.TabGroup(1024, 88, [.. Enumerable.Repeat((Phrase)"", Math.Max(1, PagesOf(most)))]);
        // The book has to exist before its list, because the cells of the list look up their lines
        // through book.list when they are filled.
        var book = new StairBook
        {
            tabs = tabs,
            underTabButton = under,
            underTabAnimator = ui.States(
                under.Owner,
                (On, Move.Fade(0, 1, .2f).With(Move.Scale(.9f, 1, .2f, Eases.OutBack))),
                (Off, Move.Fade(1, 0, .15f))
            ),
            folds = ui.Folds(1024, width => LandingTasks.Make(ui, width)),
        };
        book.list = ui.Things<Line>(
            () =>
            {
                // Each cell owns its icons and passes them to Fill, which reuses them for whatever
                // line the cell shows next.
                FrameIcon[] icons = [.. Enumerable.Range(0, MostIcons).Select(_ => ui.FrameIcon(Icon))];
                var cell = ui.RowCell(1024, Height, (i, row) => Fill(row, icons, book.list[i]));
                // Counted from the right edge: the first icon sits at -130, the second at -242,
                // and so on in steps of 112.
                foreach (var (i, icon) in icons.Index())
                    UiKit.At(icon, 1, .5f, -130 - i * (Icon + 8)).Owner.SetParent(cell.Owner);
                cell.onPress = true;
                return cell;
            },
            static line =>
            {
                if (line.Hint >= 0)
                    SceneRoot.Instance.Open<TotalBattleSpecialFeatureDialog>(dialog => dialog.SetLayerID(line.Hint));
            }
        );
        return book;
    }

    public void Show(World world, int stair)
    {
        if (this.stair != stair)
            Array.Clear(pages);
        this.stair = stair;
        var tab = (Tab)tabs.currentIndex;
        var all = TotalBattleFunction.GetAllLayerInfo(stair);
        // The page tabs stay in place for rewards but fade out and take no presses, since rewards
        // are not split into pages.
        ShowPages(world, PagesOf(all.Count), isOn: tab != Tab.Rewards);
        folds.Owner.Active = tab == Tab.Tasks;
        // Exactly one of the two is seen: folds for tasks, the list for opponents and rewards.
        list.Owner.Active = !folds.Owner.Active;
        // From the top down, as one looks at a tower.
        var landings = all.Skip(pages[(int)tab] * PageSize).Take(PageSize).Reverse();
        var next = TotalBattleFunction.NextLanding(stair);
        if (tab == Tab.Tasks)
        {
            // Fixed as an array because a fold is filled only when it opens, and its place must
            // then still point to the landing in the same row.
            total_battle_layer.Data[] shown = [.. landings];
            folds.Opened = (place, content) =>
                content.GetInChildren<LandingTasks>()!.Show(TotalBattleFunction.TasksOf(world, shown[place]));
            folds.Show(shown.Select(landing => (TotalBattleFunction.GetLayerName(world, landing), "")));
        }
        else if (tab == Tab.Rewards)
            list.Show([.. next == null ? [] : Spoils(world, next).SelectMany(InRows), .. Rewards(world, stair)]);
        else
            list.Show(
                landings.Select(landing => new Line(
                    TotalBattleFunction.GetLayerName(world, landing),
                    Words.Of(world, Texts.Total.Strength, TotalBattleFunction.StrengthOf(world, landing))
                        + (landing == next ? PointsBefore(world, stair) : ""),
                    IsWon(landing),
                    landing == next,
                    landing.total_battle_text_id >= 0 || StageFavour.OfTower(landing.id).Count > 0 ? landing.id : -1
                )
                {
                    Foes =
                    [
                        .. TotalBattleFunction.EnemiesOf(landing).Select(TotalBattleFunction.FoeOf).OfType<total_battle_character.Data>(),
                    ],
                })
            );
    }

    /// <summary>
    /// Rounds up: 30 landings make one page, 31 make two, and none make zero.
    /// </summary>
    private static int PagesOf(int landings) => (landings + PageSize - 1) / PageSize;

    private void ShowPages(World world, int count, bool isOn)
    {
        // With one page or none there is nothing to choose, so the tabs are hidden and the rest is
        // skipped.
        underTabButton.Owner.Active = count > 1;
        if (count < 2)
            return;
        // Each tab carries the number of its first landing: 1, 31, 61.
        foreach (var (i, tab) in underTabButton.tabButtons.Index())
            tab.words.Content = Words.Of(world, Texts.Total.FirstLanding, 1 + i * PageSize);
        // The group was made for the longest stair, so only the first tabs are turned on for this
        // one.
        underTabButton.SetupActiveTabButton([.. Enumerable.Range(0, count)]);
        underTabButton.Setup(pages[tabs.currentIndex]);
        underTabButton.SetInteractable(isOn);
        // The page is stored under the tab that is open at the time of the press, so opponents and
        // tasks each remember their own. Show then reads it from there.
        underTabButton.SetOnTabChangeEvent(page =>
        {
            pages[tabs.currentIndex] = page;
            Show(world, stair);
        });
        var state = isOn ? On : Off;
        // Show runs again on each change of page. Without this check the tabs would fade in anew
        // every time.
        if (underTabAnimator.NowState != state)
            underTabAnimator.Play(state);
    }

    /// <summary>A second line for the next landing, if it was won in an earlier climb.</summary>
    private static string PointsBefore(World world, int stair) =>
        TotalBattleFunction.PointsOfNext(stair) is (var now, > 0 and var best)
            ? $"\n{Words.Of(world, Texts.Total.Points, Numbers.Grouped(now), Numbers.Grouped(best))}"
            : "";

    /// <summary>Things that don't fit into one row go on in the next.</summary>
    private static IEnumerable<Line> InRows(Line line) => line.Things.Chunk(MostIcons).Select(things => line with { Things = things });

    private static void Fill(RowCell row, FrameIcon[] icons, Line line)
    {
        row.Show(line.Title, line.Words, line.IsDone ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
        if (line.Rank > 0)
            row.Picture(icon => icon.ShowPainted(TowerBell.Badge(line.Rank, icon.size)));
        // Next comes before the other two words, so a next landing that also counts as done is
        // still marked as next. Among done lines, those with things say received and the others
        // won.
        if (line.IsDone || line.IsNext)
            row.Tag(
                Words.Of(
                    row.World,
                    line.IsNext ? Texts.Total.Next
                        : line.Things.Length > 0 ? Texts.Total.Received
                        : Texts.Total.Won
                )
            );
        row.OnlyRead(line.Hint < 0);
        // A line holds either opponents or things. The index below is not shifted from one to the
        // other, so a line with both would skip the first things.
        var count = Math.Min(icons.Length, line.Foes.Length + line.Things.Length);
        foreach (var (i, icon) in icons.Index())
        {
            icon.Owner.Active = i < count;
            // The last one stands at the edge, so that they are read in their order.
            var at = count - 1 - i;
            // A press on an opponent opens the landing's hint, like the rest of the row.
            icon.button!.raycastField!.IsTouchTarget = line.Foes.Length == 0;
            // With three to show, icon 0 at the edge gets number 2 and icon 2 gets number 0. Icons
            // past the count have a negative index, are turned off above and keep their old
            // content.
            if (at >= 0 && at < line.Foes.Length)
                icon.ShowFighter(
                    line.Foes[at].base_character_id,
                    line.Foes[at].total_battle_character_level,
                    line.Foes[at].total_battle_character_star,
                    line.Foes[at].attribute_id
                );
            else if (at >= 0)
                Items.ItemIcons.ShowItem(icon, line.Things[at]);
        }
    }

    /// <summary>In this climb, which goes from the first landing up.</summary>
    private static bool IsWon(total_battle_layer.Data landing) =>
        TotalBattleFunction.LevelOf(landing.total_battle_level_id) is { } level
        && (level.IsAllLayerCleared != 0 || landing.total_battle_layer_id < level.TargetTotalBattleLayerId);

    /// <summary>What the next victory brings: something once, and something each time.</summary>
    private static IEnumerable<Line> Spoils(World world, total_battle_layer.Data landing)
    {
        // Both lines carry the landing's name. A drop table that is not found simply gives no
        // line, and InRows later drops a line that has no things.
        var name = TotalBattleFunction.GetLayerName(world, landing);
        if (Master.story_first_drop.GetData(landing.total_battle_first_drop_table_id) is { } first)
            yield return new(
                name,
                Words.Of(world, Texts.Total.FirstVictory),
                // Older climbs have no points by landing.
                IsDone: TotalBattleFunction.PointsOfNext(landing.total_battle_level_id).Best > 0
                    || TotalBattleFunction.LevelOf(landing.total_battle_level_id) is { IsCleared: not 0 }
            )
            {
                Things = [.. StoryFunction.GetRewardItemParamsByStoryFirstDrop(first)],
            };
        // The same thing can appear in several drops. Only the first of each type and id is kept,
        // so the row shows what can be won and not how often it is listed.
        if (Master.story_item_drop.GetData(landing.total_battle_item_drop_table_win_id) is { } drops)
            yield return new(name, Words.Of(world, Texts.Total.EachVictory))
            {
                Things =
                [
                    .. StoryFunction.GetRewardItemParamsByStoryItemDrop(drops).DistinctBy(static thing => (thing.ItemType, thing.ItemId)),
                ],
            };
    }

    /// <summary>Rewards for the best points, and one for the first climb of the whole stair.</summary>
    private static IEnumerable<Line> Rewards(World world, int stair)
    {
        // A stair without its own data has no rewards, not even the one for the first climb.
        if (TotalBattleFunction.GetRushInfo(stair) is not { } row)
            yield break;
        yield return new(
            Words.Of(world, Texts.Total.StaircaseNumber, row.total_battle_level),
            Words.Of(world, Texts.Total.FirstVictory),
            TotalBattleFunction.LevelOf(stair) is { IsCleared: not 0 }
        )
        {
            Things = Things(row.total_battle_reward_id),
        };
        // Read once and compared with each step. Reaching the needed points exactly already counts
        // as received.
        var best = TotalBattleFunction.BestOf(stair);
        foreach (var step in TotalBattleFunction.GetPointRewardList(stair))
            yield return new(
                Words.Of(world, Texts.Total.PointsNeeded, Numbers.Grouped(step.total_battle_point)),
                "",
                best >= step.total_battle_point
            )
            {
                Rank = TotalBattleFunction.RankOf(step),
                Things = Things(step.total_battle_reward_id),
            };
    }

    /// <summary>
    /// An unknown reward gives an empty array instead of null, so the lines can read its length
    /// without a check.
    /// </summary>
    private static ItemParamData[] Things(int reward) =>
        [
            .. (Master.total_battle_reward.GetData(reward)?.table ?? []).Select(static thing => new ItemParamData(
                (ItemCategory.Type)thing.item_type,
                thing.item_id,
                thing.item_num
            )),
        ];
}
