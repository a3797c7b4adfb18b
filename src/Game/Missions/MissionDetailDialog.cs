using Vortan.Game.Items;

namespace Vortan.Game.Missions;

/// <summary>One mission in full: what it asks, how far the player is, what it brings, and the way to the place where it is done.</summary>
public sealed class MissionDetailDialog(BoxFrame frame) : BoxDialog(frame)
{
    private MissionInfoData? mMissionInfo;

    public required Text DetailText { get; init; }
    public required CommonGage gauge { get; init; }
    public required Text MissionPoint { get; init; }
    public required ThingList<ItemParamData> NodeList { get; init; }
    public required ButtonExpansion goButton { get; init; }

    /// <summary>The player wants to go where the mission is done.</summary>
    public bool IsChosen { get; private set; }

    [Screen("MissionDetailDialog")]
    private static SceneObject View(UiKit ui)
    {
        var words = ui.Paragraph("", BoxDialogs.Inner, new TextStyle(42, 800));
        var gauge = ui.GaugeBar(BoxDialogs.Inner, 26, (Tint.LimeHigh, Tint.Lime));
        var points = ui.Label("", Style.Caption, Tint.Soft, BoxDialogs.Inner);
        var rewards = ui.Rewards();
        var (close, go) = (ui.CancelButton(Texts.Com.Close), ui.Button(Texts.Hom.Go, width: 400, height: 112));
        return ui.Box(
            Texts.Mis.Missions,
            frame => new MissionDetailDialog(frame)
            {
                DetailText = words,
                gauge = gauge,
                MissionPoint = points,
                NodeList = rewards,
                goButton = go,
                buttons = [close, go],
            },
            words,
            gauge,
            points,
            rewards,
            ui.Answers(close, go)
        );
    }

    /// <param name="isPreview">The mission isn't the player's yet, so there is no way to its place.</param>
    public void Setting(MissionInfoData mission, bool isPreview = false)
    {
        (mMissionInfo, IsChosen) = (mission, false);
        goButton.Owner.Active = !isPreview;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        goButton.onClick += () => IsChosen = true;
    }

    protected override void Show()
    {
        if (mMissionInfo is not { } mission)
            return;
        var done = Math.Min(mission.Current, mission.Need);
        DetailText.Content = MissionFunction.GetMissionDetail(World, mission.Mission);
        gauge.Setup((float)done / mission.Need);
        MissionPoint.Content = $"{Numbers.Grouped(done)}/{Numbers.Grouped(mission.Need)}   {mission.PointWords(World)}";
        NodeList.Show(mission.Rewards);
    }
}
