using Vortan.Data.Items;

namespace Vortan.Game.Tower;

/// <summary>A whole stair: its landings with their goals, and what its points bring.</summary>
public sealed class TotalBattleDetail(PageFrame frame) : OverPage(frame)
{
    private sealed record Line(string Title, string Words, bool IsDone, int Points, ItemParamData? Thing);

    private int tower, stair;
    private ThingList<Line> list = null!;

    public required TabButtonGroup tabs { get; init; }

    private static OriginalMasterData Master => DataBaseRoot.Original;

    public void Setting(int shownTower, int shownStair)
    {
        tower = shownTower;
        stair = shownStair;
    }

    [Screen("TotalBattleDetail")]
    private static SceneObject View(UiKit ui)
    {
        TotalBattleDetail page = null!;
        var tabs = ui.TabGroup(1024, 88, Texts.Total.Landings, ui.Of(Kind.TOTAL, 39));
        var list = ui.Rows<Line>(static (line, row) => Fill(row, line), height: 190);
        return ui.Page(PageKind.Over, ui.Of(Kind.TOTAL, 0), frame => page = new TotalBattleDetail(frame) { tabs = tabs, list = list }, tabs, list);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        tabs.SetOnTabChangeEvent(_ => Show());
    }

    protected override void Show()
    {
        Title = Words.Of(World, Kind.TOTAL, 1, Master.total_battle_level.data.Find(row => row.total_battle_level_id == stair)?.total_battle_level ?? 0);
        list.Show(tabs.currentIndex == 0 ? Landings() : Rewards());
    }

    private static void Fill(RowCell row, Line line)
    {
        row.Show(line.Title, line.Words, line.IsDone ? Surfaces.Cell.Selected : Surfaces.Cell.Normal);
        if (line.Thing is { } thing) row.Picture(icon => Items.ItemIcons.ShowItem(icon, thing));
        if (line.Points > 0) row.Count($"+{line.Points}");
        if (line.IsDone) row.Note(Words.Of(row.World, Texts.Total.Won));
    }

    private IEnumerable<Line> Landings()
    {
        var answers = UserDataRoot.Instance.UserData.Total.GetLevelInfoResponse(tower, stair);
        return TotalBattleFunction.GetAllLayerInfo(stair).Select(landing =>
        {
            var goals = TotalBattleFunction.ChallengesOf(landing).Where(static task => task.Kind >= 0).Select(task => $"{Words.Of(World, Kind.CHALLENGE_NAME, task.Kind, task.Target)} +{task.Points}");
            var isDone = answers?.LayerInfoList.Find(info => info.TotalBattleLayerId == landing.total_battle_layer_id) is { Challenge1Cleared: not 0 };
            return new Line(TotalBattleFunction.GetLayerName(World, landing), string.Join("\n", goals), isDone, landing.total_battle_point, null);
        });
    }

    private IEnumerable<Line> Rewards()
    {
        var best = UserDataRoot.Instance.UserData.Total.GetLevelListInfo(tower, stair)?.BestPoint ?? 0;
        var items = UserDataRoot.Instance.ItemParameter;
        return Master.total_battle_point_reward.data.Where(row => row.total_battle_level_id == stair).OrderBy(static row => row.total_battle_point).Select(row =>
        {
            var things = (Master.total_battle_reward.GetData(row.total_battle_reward_id)?.table ?? [])
                .Select(static thing => new ItemParamData((ItemCategory.Type)thing.item_type, thing.item_id, thing.item_num)).ToArray();
            return new Line(Words.Of(World, Texts.Total.PointsNeeded, row.total_battle_point), string.Join("\n", things.Select(thing => $"{items.GetItemName(thing.ItemType, thing.ItemId)} ×{thing.Count}")),
                best >= row.total_battle_point, 0, things.FirstOrDefault());
        });
    }
}
