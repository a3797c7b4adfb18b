using Vortan.Data.Items;

namespace Vortan.Game.Tower;

/// <summary>All there is to know about a stair: who waits on its landings, what each of them counts, and what its points bring.</summary>
public sealed class StairBook
{
    private enum Tab
    {
        Foes,
        Tasks,
        Rewards,
    }

    private const int MostFoes = 6,
        Height = 190,
        Icon = 118;

    private sealed record Line(
        string Title,
        string Words,
        bool IsDone,
        int Points = 0,
        ItemParamData? Thing = null,
        total_battle_layer.Data? Landing = null
    );

    public required TabButtonGroup tabs { get; init; }
    private ThingList<Line> list = null!;

    /// <summary>What a page puts below each other.</summary>
    public Element[] Parts => [tabs, list];

    private static OriginalMasterData Master => DataBaseRoot.Original;

    public static StairBook Make(UiKit ui)
    {
        var tabs = ui.TabGroup(1024, 88, Texts.Total.Landings, Texts.Str.TaskTab, ui.Of(Kind.TOTAL, 39));
        var book = new StairBook { tabs = tabs };
        book.list = ui.Things<Line>(() =>
        {
            FrameIcon[] foes = [.. Enumerable.Range(0, MostFoes).Select(_ => ui.FrameIcon(Icon))];
            var cell = ui.RowCell(1024, Height, (i, row) => Fill(row, foes, book.list[i]));
            foreach (var (i, foe) in foes.Index())
                UiKit.At(foe, 1, .5f, -84 - i * (Icon + 8)).Owner.SetParent(cell.Owner, keepWorld: false);
            return cell;
        });
        return book;
    }

    public void Show(World world, int tower, int stair) =>
        list.Show(
            (Tab)tabs.currentIndex switch
            {
                Tab.Foes => TotalBattleFunction
                    .GetAllLayerInfo(stair)
                    .Select(landing => new Line(
                        TotalBattleFunction.GetLayerName(world, landing),
                        Words.Of(world, Texts.Total.Strength, Numbers.Grouped(landing.display_difficulty_type)),
                        IsWon(tower, landing),
                        Landing: landing
                    )),
                Tab.Tasks => TotalBattleFunction
                    .GetAllLayerInfo(stair)
                    .Select(landing => new Line(
                        TotalBattleFunction.GetLayerName(world, landing),
                        string.Join(
                            "\n",
                            TotalBattleFunction.TasksOf(world, landing).SkipLast(1).Select(static task => $"{task.Name} +{task.Points}")
                        ),
                        IsWon(tower, landing),
                        landing.total_battle_point
                    )),
                _ => Rewards(world, tower, stair),
            }
        );

    private static void Fill(RowCell row, FrameIcon[] icons, Line line)
    {
        row.Show(line.Title, line.Words, line.IsDone ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
        if (line.Thing is { } thing)
            row.Picture(icon => Items.ItemIcons.ShowItem(icon, thing));
        if (line.Points > 0)
            row.Count($"+{line.Points}");
        if (line.IsDone && line.Landing == null)
            row.Note(Words.Of(row.World, Texts.Total.Won));
        if (line.IsDone && line.Landing != null)
            row.Tag(Words.Of(row.World, Texts.Total.Won));
        int[] ids = line.Landing == null ? [] : TotalBattleFunction.EnemiesOf(line.Landing);
        // The last one stands at the edge, so that they are read in their order.
        var foes = ids.Reverse().Select(TotalBattleFunction.FoeOf).OfType<total_battle_character.Data>().ToArray();
        foreach (var (i, icon) in icons.Index())
        {
            icon.Owner.Active = i < foes.Length;
            if (i < foes.Length)
                icon.ShowFighter(foes[i].base_character_id, foes[i].total_battle_character_level, 0);
        }
    }

    private static bool IsWon(int tower, total_battle_layer.Data landing) =>
        UserDataRoot
            .Instance.UserData.Total.GetLevelInfoResponse(tower, landing.total_battle_level_id)
            ?.LayerInfoList.Find(info => info.TotalBattleLayerId == landing.total_battle_layer_id)
            is { Challenge1Cleared: not 0 };

    private static IEnumerable<Line> Rewards(World world, int tower, int stair)
    {
        var best = UserDataRoot.Instance.UserData.Total.GetLevelListInfo(tower, stair)?.BestPoint ?? 0;
        var items = UserDataRoot.Instance.ItemParameter;
        var steps = Master.total_battle_point_reward.data.Where(row => row.total_battle_level_id == stair);
        return steps
            .OrderBy(static row => row.total_battle_point)
            .Select(row =>
            {
                var things = (Master.total_battle_reward.GetData(row.total_battle_reward_id)?.table ?? [])
                    .Select(static thing => new ItemParamData((ItemCategory.Type)thing.item_type, thing.item_id, thing.item_num))
                    .ToArray();
                return new Line(
                    Words.Of(world, Texts.Total.PointsNeeded, row.total_battle_point),
                    string.Join("\n", things.Select(thing => $"{items.GetItemName(thing.ItemType, thing.ItemId)} ×{thing.Count}")),
                    best >= row.total_battle_point,
                    Thing: things.FirstOrDefault()
                );
            });
    }
}
