using Vortan.Api;
using Vortan.Game.Items;
using Vortan.Game.Missions;

namespace Vortan.Game.Crews;

/// <summary>The words of what a crew works for together.</summary>
internal static class CargoMissions
{
    public static guild_mission.Data? GoalOf(GuildMissionInfo mission) =>
        DataBaseRoot.Original.guild_mission.data.Find(row => row.mission_id == mission.MissionId);

    public static string TextOf(World world, GuildMissionInfo mission) =>
        GoalOf(mission) is not { } goal ? ""
        : goal.mission_detail_id > 0 ? Words.Of(world, Kind.MISSION_DETAIL, goal.mission_detail_id)
        : Words.Of(world, Kind.MISSION_CONDITION, goal.mission_condition_text_id, Numbers.Grouped(goal.param1_value));
}

/// <summary>One of them: how far all are, what it gives, and where to go for it.</summary>
public sealed class CargoMissionDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    private GuildMissionInfo? mission;
    private List<ItemParamData> prizes = [];

    public required Text words { get; init; }
    public required CommonGage gauge { get; init; }
    public required Text points { get; init; }
    public required ItemShelf items { get; init; }

    public void Setting(GuildMissionInfo shown, List<ItemParamData> given) => (mission, prizes) = (shown, given);

    [Screen("CargoMissionDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        CargoMissionDetailDialog dialog = null!;
        var words = ui.Paragraph("", BoxDialogs.Inner, Style.Cell, Tint.Text, Align.Center);
        var gauge = ui.GaugeBar(760, 34, (Tint.LimeHigh, Tint.Lime));
        var points = ui.Paragraph("", BoxDialogs.Inner, Style.Body, Tint.LimeText, Align.Center);
        var items = ItemShelf.Make(ui);
        var (close, go) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Cargo.GoThere, width: 400, height: 112));
        go.onClick += () => dialog.Close(dialog.Go);
        return ui.Box(
            Texts.Cargo.Tasks,
            frame =>
                dialog = new CargoMissionDetailDialog(frame)
                {
                    words = words,
                    gauge = gauge,
                    points = points,
                    items = items,
                    buttons = [close],
                },
            words,
            gauge,
            points,
            items,
            ui.Answers(close, go)
        );
    }

    protected override void Show()
    {
        if (mission == null || CargoMissions.GoalOf(mission) is not { } goal)
            return;
        var (count, target) = (Numbers.Grouped(mission.MissionCurrentCount), Numbers.Grouped(goal.param1_value));
        words.Content = $"{CargoMissions.TextOf(World, mission)}\n{count} / {target}";
        gauge.Setup((float)mission.MissionCurrentCount / Math.Max(1, goal.param1_value));
        points.Content = Words.Of(World, Kind.CARGO, 507, Numbers.Grouped(goal.reward_guild_point));
        items.Show(prizes);
        items.Owner.Rect.Height = ItemShelf.HeightOf(prizes.Count);
    }

    private void Go()
    {
        if (mission != null && CargoMissions.GoalOf(mission) is { } goal)
            Root.Run(Root.MissionJump((MissionJumpScene)goal.jump_type, goal.jump_param));
    }
}
